/*
 * Gives a grade monitor its filtered page of rows, the cells to draw them with, and the dialogs
 * for reminders and claims. Rows are narrowed by teacher and search text, then cut into a page for
 * the table. Buttons in the cells only set the reminder or the claimed row; `dialogs` shows what
 * is set, so the caller has to render it as well as the table. The caller can also pass a reminder
 * of its own to `remind`, built with the returned `sender`.
 */
import { useQuery } from '@tanstack/react-query'
import { MessageCircle, TriangleAlert, UserX } from 'lucide-react'
import { lazy, useState, type ReactNode } from 'react'

import { UniversalSendWaModal } from '@/communication/sending/embeds'
import { whatsappQueries } from '@/communication/whatsapp/queries'
import { pageOf } from '@/core/records'
import { useRoleFlags } from '@/core/rights'
import { getServerOrigin } from '@/core/server'
import {
  getPklExemption,
  standingOf,
  type GradeKind,
  type GradePeriod,
  type NilaiPkl,
} from '@/internship/grading/rules'
import { useGradeRights } from '@/internship/grading/useGradeRights'
import type { GradesQuery } from '@/internship/queries'
import { IconButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import type { TableColumn } from '@/ui/data/Table'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { useListFilter } from '@/ui/data/useListFilter'
import { Badge } from '@/ui/feedback/Badge'
import { OnDemand } from '@/ui/form/OnDemand'

import { matchesSearch, studentReminder, teacherOf, UNPLOTTED, type PeriodNames, type Reminder } from './rules'

const PklSanggahModal = lazy(() => import('@/internship/grading/PklSanggahModal'))

export type MonitorProps = {
  /** Those that the user oversees. */
  rows: NilaiPkl[]
  /** From which they were read. */
  grades: GradesQuery
  period: GradePeriod
  /**
   * The period in words, in the form that `allHeadsReminder` prints.
   */
  names: PeriodNames
  /** The user's own, for a head of programme. */
  major?: { id: string; nama?: string }
  /** Tells what a paper leaves out, as scores that are typed in another tab. */
  onPrint: () => void
}

/**
 * Lets names match despite different case or outer spaces. Spaces inside a name and academic
 * titles still count.
 */
const plain = (name: string) => name.trim().toLowerCase()

/** What both monitors have: a list by teacher, reminders and claims. */
export function useMonitor(kind: GradeKind, rows: NilaiPkl[], major = '') {
  // One state holds the search, the teacher and the paging, so the row numbers below can read
  // `filter.limit` from it.
  const { filter, narrow, paging } = useListFilter({ search: '', teacher: 'ALL' })
  const [reminder, remind] = useState<Reminder>()
  const [claimed, claim] = useState<NilaiPkl>()
  const { user } = useRoleFlags()
  const { isHead } = useGradeRights()
  // Source of the phone numbers. The reminder dialog waits until this has loaded, as `proposal`
  // would otherwise find nobody. If the read fails, the dialog still opens, with the reminder's
  // own phone or none.
  const teachers = useQuery(whatsappQueries.recipients({ type: 'GURU', limit: 1000 }))
  // Links in a chat must be absolute, so the page's own origin steps in when no server origin is
  // set.
  const origin = getServerOrigin() || location.origin
  // Anybody who is not a head of programme signs as the office.
  const sender = { name: user?.full_name ?? '', major, origin, isOffice: !isHead }

  // The last of a teacher's interns may have been given to another since.
  const chosen = rows.some((row) => teacherOf(row, kind).nama === filter.teacher) ? filter.teacher : 'ALL'
  // The array holds 'ALL' and the row's own teacher: it contains `chosen` either when no teacher
  // is chosen or when this row is that teacher's.
  const listed = rows.filter(
    (row) => ['ALL', teacherOf(row, kind).nama].includes(chosen) && matchesSearch(row, filter.search),
  )
  const page = pageOf<NilaiPkl>(filter)(listed)

  // Turns a reminder into the defaults of the sending dialog, and finds the number to send to.
  function proposal({ title, subtitle, lines, to: { label, teacher } }: Reminder) {
    // The id is tried first; the name serves only when no recipient has that id, as when the
    // reminder carries none.
    const known =
      teachers.data?.find(({ id }) => id === teacher?.id) ??
      teachers.data?.find((one) => plain(one.name) === plain(label))
    // A phone on the reminder wins over the one looked up. Groups stay without a target, even if a
    // teacher's name should equal the group's label.
    const target = (teacher && (teacher.phone || known?.normalizedPhone)) || ''
    // No teacher gives 'GROUP', a teacher with a number 'GURU', and a teacher without one
    // 'MANUAL', with the target left empty. `as const` keeps these as literal types instead of
    // plain strings.
    return {
      title,
      subtitle,
      defaultMessage: lines.join('\n'),
      defaultRecipientType: !teacher ? 'GROUP' : target ? 'GURU' : 'MANUAL',
      defaultRecipientTarget: target,
      defaultRecipientLabel: label,
    } as const
  }

  // Uses `about`, which is declared further down. That works because cells are drawn only after
  // the hook has run through.
  const student = (row: NilaiPkl, mark?: ReactNode) => (
    <div className="min-w-40 py-0.5 whitespace-normal">
      <p className="font-medium">
        {row.nama_siswa} {mark}
      </p>
      {about(row)}
    </div>
  )

  // For an exempted student the reason is itself a button that opens the claim again. Its tooltip
  // prefers the note written with the claim.
  const about = (row: NilaiPkl) => {
    const { exempted, reasonLabel } = getPklExemption(row)
    return (
      <>
        <p className="text-xs whitespace-nowrap text-muted">
          NIS: {row.nis || '-'} • {row.nama_kelas || '-'}
        </p>
        {exempted && (
          <button
            type="button"
            className="target inline-flex items-center gap-1 rounded-sm bg-warning-soft px-1.5 text-xs font-semibold text-warning-ink"
            title={row.pkl_sanggah?.catatan || reasonLabel}
            onClick={() => claim(row)}
          >
            <TriangleAlert className="size-3" aria-hidden /> {reasonLabel}
          </button>
        )}
      </>
    )
  }

  const teacher = (row: NilaiPkl) => {
    const { nama } = teacherOf(row, kind)
    const { isComplete, missingItems } = standingOf(row, kind)
    // A complete grade or an exemption ends the debt, and both buttons go. An owed grade without a
    // teacher keeps the claim button but has no one to remind.
    const isOwed = !isComplete && !getPklExemption(row).exempted
    const role = kind === 'dudi' ? 'Pembimbing' : 'Penguji'
    return (
      <div className="flex min-w-40 items-center whitespace-normal">
        <span className={nama === UNPLOTTED ? 'grow text-warning-ink italic' : 'grow'}>{nama}</span>
        {isOwed && (
          <IconButton
            small
            icon={UserX}
            label={`Sanggah ${row.nama_siswa}`}
            title="Sanggah / Tandai siswa sudah keluar agar tidak terjaring Colek WA"
            onClick={() => claim(row)}
          />
        )}
        {isOwed && nama !== UNPLOTTED && (
          <IconButton
            small
            icon={MessageCircle}
            label={`Colek ${role} ${row.nama_siswa}`}
            title={`Colek ${role} (${nama}) via WhatsApp untuk melengkapi ${missingItems.join(', ')}`}
            onClick={() => remind(studentReminder(row, kind, sender))}
          />
        )}
      </div>
    )
  }

  /** A phone's row: how far the grade is, and whose it is to give. */
  const card = (row: NilaiPkl, { badge, score }: { badge: ReactNode; score: string }) => (
    <UnfoldingCard
      title={row.nama_siswa}
      badge={
        getPklExemption(row).exempted ? <Badge variant="warning">{getPklExemption(row).reasonLabel}</Badge> : badge
      }
      line={[score, row.nama_kelas, teacherOf(row, kind).nama].filter(Boolean).join(' • ')}
    >
      <div>{about(row)}</div>
      <p>{row.mitra_nama}</p>
      {!standingOf(row, kind).isComplete && (
        <p className="text-muted">Belum diisi: {standingOf(row, kind).missingItems.join(', ')}</p>
      )}
      {teacher(row)}
    </UnfoldingCard>
  )

  const number: TableColumn<NilaiPkl> = {
    key: '_no',
    label: 'No',
    // Counts through all pages: on page 3 with 20 rows a page, the row at index 4 gets 2 × 20 + 4
    // + 1 = 45.
    render: (_, __, index) => (page.page - 1) * filter.limit + index + 1,
  }

  return {
    sender,
    remind,
    listed,
    chosen,
    // Choosing the same teacher a second time lifts the filter.
    choose: (nama: string) => narrow({ teacher: nama === chosen ? 'ALL' : nama }),
    cells: { number, student, teacher, card },
    /** For `Table`. */
    table: {
      ...paging,
      data: page.rows,
      rowKey: ({ siswa_pkl_id }: NilaiPkl) => siswa_pkl_id,
      pagination: { ...paging, currentPage: page.page, totalPages: page.pages, totalItems: page.total },
      compact: true,
      emptyMessage: 'Tidak ada data siswa pada filter ini.',
      toolbarLeft: (
        <DebouncedSearchInput
          placeholder="Cari siswa, kelas, mitra..."
          value={filter.search}
          onChange={(search) => narrow({ search })}
        />
      ),
    },
    dialogs: (
      <OnDemand>
        {reminder && !teachers.isLoading && (
          <UniversalSendWaModal {...proposal(reminder)} onClose={() => remind(undefined)} />
        )}
        {claimed && <PklSanggahModal student={claimed} canReview onClose={() => claim(undefined)} />}
      </OnDemand>
    ),
  }
}
