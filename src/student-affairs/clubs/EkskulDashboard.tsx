/*
 * Joins the sections for clubs into one desk and decides which data each gets. The period filter
 * gives the ids, from which the year, the semester and whether they are over are derived. The club
 * lists are read once and shared by the home, the schedules and the papers, while the sections for
 * members and grades are not given them. Presses on the home come back through open, which also
 * remembers the club asked for.
 */
import { CalendarDays, House, Printer, Star, Users } from 'lucide-react'
import { lazy, useState, type ReactNode } from 'react'

import { useSemesterOptions, useTahunPelajaranOptions } from '@/academic/periods/queries'
import { isOver } from '@/academic/periods/rules'
import { DeskFrame } from '@/desk/DeskFrame'
import { useDesk } from '@/desk/useDesk'
import { NilaiEskulPage } from '@/grades/entry/embeds'
import { useAcademicFilter } from '@/pickers/period/useAcademicFilter'
import { Reading } from '@/ui/feedback/Feedback'

import { ClubOverviewPanel } from './ClubOverviewPanel'
import { useClubLists } from './queries'
import { clubOverview, type ClubLists } from './rules'

const AnggotaKegiatanEskulPage = lazy(() => import('./AnggotaKegiatanEskulPage'))
const ClubPapers = lazy(() => import('./ClubPapers'))
const Practices = lazy(() => import('./Practices'))

/**
 * The ids must match the keys of sections below and the names the home passes to open.
 */
const menu = [
  { id: 'ringkasan', label: 'Beranda Ekskul', icon: House },
  { id: 'anggota', label: 'Anggota Siswa', icon: Users },
  { id: 'nilai', label: 'Nilai Rapor', icon: Star },
  { id: 'jadwal', label: 'Jadwal', icon: CalendarDays },
  { id: 'rekap', label: 'Cetak', icon: Printer },
]

/** The desk of the clubs and their coaches. */
export default function EkskulDashboard() {
  const { values, toolbarProps } = useAcademicFilter({ enableTp: true, enableSemester: true })
  const { tahunPelajaranId, semesterId } = values
  const year = useTahunPelajaranOptions().rawList.find(({ id }) => id === tahunPelajaranId)
  const semesters = useSemesterOptions().allRawList
  const semester = semesters.find(({ id }) => id === semesterId)
  // Spread into both the home and the papers. The home sets its own tpTahun after the spread, and
  // that order matters, as the later prop wins.
  const period = { tahunPelajaranId, semesterId, tpTahun: year?.tahun, semesterNama: semester?.nama_semester }
  // Compared with false on purpose: while the year is not found the value is undefined, and it
  // must not count as past.
  const isPast = year?.is_active === false
  // Decides over for the papers: a semester not yet ended gives undefined, an ended one gives
  // 'semester' in the active year and 'year' in a past one.
  const hasEnded = isOver(semesterId, semesters)
  const desk = useDesk({ ecosystem: 'ekskul', menu })
  const { lists, unread } = useClubLists()
  // Each press on the home shows the members anew: all of them, or a club's.
  const [asked, ask] = useState({ club: '', times: 0 })
  // The raised count is the key of the members page, so it mounts again and takes the club as its
  // first filter. Pressing the same club twice gives 1 and then 2, and so clears whatever was
  // filtered in between.
  function open(section: string, club = '') {
    if (section === 'anggota') ask(({ times }) => ({ club, times: times + 1 }))
    desk.open(section)
  }
  // Takes a function rather than an element, so that a section is built only once lists is there
  // and needs no check of its own.
  const whenRead = (section: (read: ClubLists) => ReactNode) =>
    lists ? section(lists) : <Reading query={unread} name="Data ekstrakurikuler" />
  return (
    <DeskFrame
      desk={desk}
      title="Dashboard Ekstrakurikuler"
      period={toolbarProps}
      sections={{
        // Clubs and members are those of now, whichever year the grades are of.
        ringkasan: whenRead((read) => (
          <ClubOverviewPanel
            stats={clubOverview(read)}
            {...period}
            tpTahun={isPast ? undefined : year?.tahun}
            onSelectTab={open}
          />
        )),
        anggota: <AnggotaKegiatanEskulPage key={asked.times} hideLayout club={asked.club} />,
        nilai: <NilaiEskulPage hideLayout />,
        jadwal: whenRead((read) => <Practices lists={read} tahunPelajaranId={tahunPelajaranId} />),
        rekap: whenRead((read) => (
          <ClubPapers lists={read} {...period} over={hasEnded ? (isPast ? 'year' : 'semester') : undefined} />
        )),
      }}
    />
  )
}
