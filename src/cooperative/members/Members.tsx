/*
 * Shows the member register with its figures above the table, and lays the dialogs for adding and
 * for one member's profile over it. The list is read here once: the query goes down to the table,
 * and its data is summed up into the figures. The table reports back through callbacks, which
 * either set the kind of adding in local state or write a member's id into the address. Because
 * the open profile lives in the address, a reload or a shared link brings it back, while an adding
 * dialog is forgotten.
 */
import { lazy, useState } from 'react'
import { useSearchParams } from 'react-router'

import { formatCoopCompactRupiah } from '@/cooperative/rules'
import { useLiveQuery } from '@/core/live'
import { useRights } from '@/core/rights'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { MembersList, type Adding } from './MembersList'
import { memberQueries } from './queries'
import { isActiveMember, payoutOf, type CoopMember } from './rules'

/**
 * The four dialogs are loaded when they are first rendered, so the register itself appears without
 * waiting for their code.
 */
const AddMemberModal = lazy(() => import('./AddMemberModal'))
const ImportMembersModal = lazy(() => import('./ImportMembersModal'))
const MemberBulkAddModal = lazy(() => import('./MemberBulkAddModal'))
const MemberDetailModalProxy = lazy(() => import('./MemberDetailModalProxy'))

const codes = {
  view: 'cooperative.members.view.list',
  create: 'cooperative.members.create',
  update: 'cooperative.members.update',
  activate: 'cooperative.members.activate',
  manage: 'cooperative.members.manage',
} as const

/** The register of the cooperative's members. The one whose profile is open stands in the address. */
export default function Members() {
  const may = useRights(codes)
  // Whoever enrols or verifies members looks for them here.
  const canView = Object.values(may).some(Boolean)
  // Its reports add up the savings, which a busy counter changes every few seconds.
  const members = useLiveQuery({ ...memberQueries.list(), enabled: canView }, { shortestPause: 15_000 })
  const [adding, add] = useState<Adding>()
  const [params, setParams] = useSearchParams()
  // Both names for the profile are taken out and the rest is kept. From
  // `?status=PENDING&openId=7`, opening member 9 gives `?status=PENDING&id=9`, and closing gives
  // `?status=PENDING`. If `openId` stayed behind, closing would show its member again.
  const others = [...params].filter(([name]) => name !== 'id' && name !== 'openId')
  // With `||` an empty `id=` falls through to `openId`.
  const openId = params.get('id') || params.get('openId')
  // `replace` keeps opened and closed profiles out of the browser's history, so Back does not step
  // through them.
  const show = (id?: string) => setParams(id ? [...others, ['id', id]] : others, { replace: true })
  const close = () => add(undefined)
  return (
    <AcademicPageLayout
      title="Data Anggota"
      instruction={guide}
      canView={canView}
      isLoadingStats={members.isLoading}
      stats={figuresOf(members.data)}
    >
      <MembersList
        // A link may ask for another status while the register is open.
        key={params.get('status')}
        members={members}
        onOpen={({ id }) => show(id)}
        onAdd={may.create && add}
        canVerify={may.manage || may.activate}
      />
      <OnDemand>
        {adding === 'one' && <AddMemberModal onClose={close} />}
        {adding === 'import' && <ImportMembersModal onClose={close} />}
        {adding === 'many' && <MemberBulkAddModal onClose={close} />}
        {openId && (
          <MemberDetailModalProxy
            memberId={openId}
            canUpdate={may.manage || may.update}
            canDelete={may.manage}
            onClose={() => show()}
          />
        )}
      </OnDemand>
    </AcademicPageLayout>
  )
}

function figuresOf(members?: CoopMember[]) {
  // Before the list has been read the figure is '-', whereas an empty list gives '0'.
  const count = (isMeant: (member: CoopMember) => boolean) =>
    members?.filter(isMeant).length.toLocaleString('id-ID') ?? '-'
  // Stays undefined until the list is there. The test further down compares with undefined because
  // a sum of 0 is a real figure and must not turn into '-'.
  const savings = members?.reduce((sum, member) => sum + payoutOf(member).total, 0)
  return [
    { title: 'Total Anggota', value: count(() => true) },
    { title: 'Anggota Aktif', value: count(isActiveMember) },
    { title: 'Pendaftar Baru', value: count(({ status }) => status === 'PENDING') },
    { title: 'Total Simpanan', value: savings === undefined ? '-' : formatCoopCompactRupiah(savings) },
  ]
}

const guide = {
  title: 'Panduan Data Anggota',
  description: 'Setiap simpanan, pinjaman dan belanja anggota bermula dari daftar ini.',
  items: [
    { text: 'Daftarkan siswa dan guru satu per satu, per kelas lewat Tambah Massal, atau dari Excel.' },
    { text: 'Buka Detail untuk mencetak kartu, mengganti PIN atau memberhentikan anggota.' },
    { text: 'Ekspor dan Cetak Kartu Massal mengikuti pencarian dan saringan yang sedang dipakai.' },
  ],
}
