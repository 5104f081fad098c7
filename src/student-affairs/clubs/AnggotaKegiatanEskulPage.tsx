/*
 * Puts the members, the coaches and the class-by-club matrix behind three tabs. The activity types
 * are read once here and narrowed to those whose tipe is ESKUL, and whichever view is open gets
 * that same list. The path settles the first tab, after which the tab is local state. With
 * hideLayout the views come bare, for a desk that brings its own frame.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useLocation } from 'react-router'

import { useIsReader } from '@/core/rights'
import { jenisKegiatanQueries } from '@/student-affairs/activity-types/queries'
import { readsClubs } from '@/student-affairs/readers'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Reading } from '@/ui/feedback/Feedback'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card } from '@/ui/frame/Page'

import { CoachList } from './CoachList'
import { MemberList } from './MemberList'
import { MemberMatrix } from './MemberMatrix'

const views = [
  { id: 'members', label: 'Anggota Siswa' },
  { id: 'coaches', label: 'Guru Pembina' },
  { id: 'matrix', label: 'Matriks' },
] as const

/** Who is in which club, and who coaches it. */
export default function AnggotaKegiatanEskulPage({
  hideLayout = false,
  club,
}: {
  hideLayout?: boolean
  club?: string
}) {
  const canView = useIsReader(readsClubs)
  const { pathname } = useLocation()
  // The path is also the key: useState reads its first value only on mounting, so without a new
  // key a move to or from /matrix would leave the old tab open.
  const content = <Views key={pathname} first={pathname.endsWith('/matrix') ? 'matrix' : 'members'} club={club} />
  if (hideLayout) return content
  return (
    <AcademicPageLayout title="Anggota Ekstrakurikuler" canView={canView}>
      {content}
    </AcademicPageLayout>
  )
}

function Views({ first, club }: { first: (typeof views)[number]['id']; club?: string }) {
  const [view, setView] = useState(first)
  const types = useQuery(jenisKegiatanQueries.all())
  const clubs = types.data?.filter(({ tipe }) => tipe === 'ESKUL')
  // The three views are drawn by one element with the same props, though only MemberList reads
  // club.
  const View = { members: MemberList, coaches: CoachList, matrix: MemberMatrix }[view]
  return (
    <div className="grid grid-cols-1 gap-2 lg:gap-3">
      <TabSwitcher className="max-lg:mx-gutter max-lg:mt-2" options={views} value={view} onChange={setView} />
      <Card>
        {clubs ? <View clubs={clubs} club={club} /> : <Reading query={types} name="Daftar ekstrakurikuler" />}
      </Card>
    </div>
  )
}
