/*
 * Shows a teacher which question banks they owe and how far each one is, with a button to create
 * or open it. The duties are read for the viewer's own teacher id, and each duty's status picks
 * one entry of a shared table of labels and colours. The same duties are drawn twice over: as
 * table columns with full names, and as a compact card with shortened ones. Small components below
 * the card draw the subject, the bank and its recipients for both layouts. Clicks go out through
 * the two callbacks, while a failed read offers a refetch.
 */
import { useTeacherCbtDutyStatus } from '@/exams/bank-duties/queries'
import { isCollaborativeBank, type DutyItem } from '@/exams/bank-duties/rules'
import { formatBankSoalTitle } from '@/exams/exam-kinds/rules'
import type { BankSoal } from '@/exams/rules'
import { useExamViewer } from '@/exams/viewer'
import { AppButton } from '@/ui/controls/AppButton'
import { Table } from '@/ui/data/Table'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'

import { useRecipients } from './Recipients'
import { shortName } from './rules'

/**
 * Both callbacks are optional, and leaving one out removes the buttons that would have called it,
 * so a caller can show the duties as plain information.
 */
type Props = {
  onCreate?: (mapelId: string, tingkat: string, jurusan?: string) => void
  onManage?: (bank: BankSoal) => void
}

/**
 * Keyed by the first word of a duty's status. `row` and `action` are worded for the table, `card`
 * and `cardAction` for the compact card. `as const` keeps each variant a literal type, which a
 * plain string would lose.
 */
const states = {
  COVERED: {
    variant: 'success',
    tint: 'bg-success-tint',
    row: 'Siap Diuji',
    card: 'Siap Diuji',
    action: 'Lihat',
    cardAction: 'Lihat Naskah',
  },
  DRAFT: {
    variant: 'warning',
    tint: 'bg-warning-tint',
    row: 'Perlu Diisi (0 Soal)',
    card: 'Draf (0 Soal)',
    action: 'Kelola Soal',
    cardAction: 'Kelola Butir Soal',
  },
  PENDING: {
    variant: 'danger',
    tint: 'bg-danger-tint',
    row: 'Belum Dibuat',
    card: 'Belum Dibuat',
    action: 'Buat',
    cardAction: '+ Buat Bank Soal',
  },
} as const

/**
 * Cuts the status at its first underscore, so every status that begins with `COVERED_` shares the
 * COVERED entry, and `PENDING` stays whole. The cast silences the compiler: a status with a new
 * first word needs its own entry in `states`, or the callers read a property of undefined.
 */
const stateOf = ({ status }: DutyItem) => states[status.split('_')[0] as keyof typeof states]
/**
 * Joining no names gives an empty string, which is falsy and so leads to the fallback. Classes "X
 * 1" and "X 2" read "X 1, X 2"; no classes in grade X reads "Semua Rombel Tingkat X".
 */
const classesOf = (duty: DutyItem) => duty.rombelNames.join(', ') || `Semua Rombel Tingkat ${duty.tingkatRoman}`

/** The banks that a teacher has to write for the coming exams. */
export default function TeacherCbtDutyCard({ onCreate, onManage }: Props) {
  const duties = useTeacherCbtDutyStatus(useExamViewer().guruId)
  // The card disappears only when there is nothing owed and the read did not fail. After an error
  // the section must stay, since it holds the retry button; the table below has its own check, so
  // an empty list is not drawn next to the alert.
  if (duties.hasNoDuties && !duties.isError) return null

  // Builds the button for either layout; only the label differs between them. Without a matching
  // callback `run` is undefined, and that is what gets rendered: nothing.
  function action(duty: DutyItem, label: string) {
    const { bankSoal, mapelName } = duty
    // An existing bank is managed, even one with no questions yet, and a missing one is created
    // from the duty's subject, grade and major. The check on the callback comes before the arrow
    // function is made, because a function is always truthy and would show a button that does
    // nothing.
    const run = bankSoal
      ? onManage && (() => onManage(bankSoal))
      : onCreate && (() => onCreate(duty.mapelId, duty.tingkatRoman, duty.targetJurusan))
    // Three cases: no bank asks for one to be made, a bank with 0 questions asks for them to be
    // filled in, and any other count only offers a look.
    const hint = !bankSoal
      ? `Buat Bank Soal untuk ${mapelName}`
      : duty.soalCount
        ? 'Lihat Butir Soal'
        : `Isi Butir Soal untuk ${mapelName}`
    return (
      run && (
        <AppButton variant="outline" size="sm" title={hint} onClick={run}>
          {label}
        </AppButton>
      )
    )
  }

  return (
    <section aria-label="Tugas penyusunan soal" className="border-b">
      {duties.isError && (
        <AppAlert variant="destructive" size="sm" className="m-3">
          Tugas penyusunan soal gagal dimuat.{' '}
          <AppButton variant="outline" size="sm" onClick={() => void duties.refetch()}>
            Coba lagi
          </AppButton>
        </AppAlert>
      )}
      {!duties.hasNoDuties && (
        <details open={duties.pendingDuties > 0}>
          <summary className="cursor-pointer px-gutter py-3 lg:px-3">
            <b>Tugas Penyusunan Soal</b>{' '}
            <span className="text-sm text-muted">
              {/* Without an event, its name is what this device remembers, or begins with. */}
              {duties.hasActiveEvent && `${duties.activeEventName} • `}
              {duties.coveredDuties} dari {duties.totalDuties} siap ({duties.completionPercentage}%)
            </span>
          </summary>
          <Table
            data={duties.items}
            rowClassName={(duty) => stateOf(duty).tint}
            columns={[
              {
                key: 'mapelName',
                label: 'Mata Pelajaran',
                // `n` counts from 0, so the first row is numbered 1.
                render: (_, duty, n) => (
                  <div className="flex items-center gap-3">
                    <span className="text-muted">{n + 1}</span>
                    <Subject duty={duty} />
                  </div>
                ),
              },
              {
                key: 'bankSoal',
                label: 'Bank Soal',
                className: 'min-w-52',
                render: (_, duty) => <Script duty={duty} />,
              },
              { key: '_shared', label: 'Dibagikan ke', render: (_, duty) => <SharedWith duty={duty} /> },
              {
                key: 'status',
                label: 'Status',
                // Badge, row tint and button label all come from `stateOf`, so they cannot
                // disagree about a duty.
                render: (_, duty) => <Badge variant={stateOf(duty).variant}>{stateOf(duty).row}</Badge>,
              },
            ]}
            actions={(duty) => <span className="max-lg:hidden">{action(duty, stateOf(duty).action)}</span>}
            card={(duty) => (
              <div className="grid justify-items-start gap-1.5">
                <p className="font-semibold">
                  {duty.mapelName} <Badge>{duty.tingkatRoman}</Badge>{' '}
                  {duty.targetJurusan && <Badge>{duty.targetJurusan}</Badge>}
                </p>
                <p className="text-sm text-muted">Kelas: {classesOf(duty)}</p>
                <Badge variant={stateOf(duty).variant}>{stateOf(duty).card}</Badge>
                <Script duty={duty} isShort />
                <SharedWith duty={duty} isShort />
                {action(duty, stateOf(duty).cardAction)}
              </div>
            )}
          />
        </details>
      )}
    </section>
  )
}

/**
 * The compact card sets `isShort`; the table leaves it out and gets the full wording.
 */
type Part = { duty: DutyItem; isShort?: boolean }

/**
 * The italic line is reached only without class names, so there `classesOf` gives its sentence
 * about the whole grade. With names, each class has its own badge, keyed by its name, which
 * therefore has to be unique within a duty.
 */
const Subject = ({ duty }: Part) => (
  <div className="py-1.5 whitespace-normal">
    {duty.mapelName}
    <div className="flex flex-wrap gap-1">
      <Badge variant="primary">Tingkat {duty.tingkatRoman}</Badge>
      {duty.targetJurusan && <Badge variant="primary">Jurusan {duty.targetJurusan}</Badge>}
      {duty.rombelNames.map((name) => (
        <Badge key={name}>{name}</Badge>
      ))}
      {!duty.rombelNames.length && <i className="text-sm">{classesOf(duty)}</i>}
    </div>
  </div>
)

/**
 * Title, question count and author of the duty's bank. The early return covers a duty without a
 * bank, so the rest can read the bank freely.
 */
function Script({ duty, isShort }: Part) {
  const { bankSoal: bank, soalCount } = duty
  if (!bank) return <p className="text-sm text-muted">Belum ada naskah bank soal</p>
  // `||` rather than `??`, so that an empty name also falls through to the next source, and at
  // last to "Rekan".
  const author = duty.masterAuthorName || bank.Guru?.nama_guru || 'Rekan'
  return (
    <div className="text-sm whitespace-normal">
      <p className="line-clamp-2" title={bank.judul}>
        {isShort ? formatBankSoalTitle(bank.judul, bank.kode_bank) : bank.judul}
      </p>
      <Badge variant={stateOf(duty).variant}>
        {soalCount} Soal ({soalCount ? 'Siap' : 'Draf'})
      </Badge>{' '}
      <span className="text-muted">
        {duty.ownBank ? 'Mandiri (Anda)' : `MGMP (Oleh: ${isShort ? shortName(author) : author})`}
      </span>
    </div>
  )
}

/**
 * The hook runs before any return, and also for a duty without a bank, because React needs the
 * same hooks in the same order on each render.
 */
function SharedWith({ duty: { bankSoal: bank, tingkat }, isShort }: Part) {
  const { teachers } = useRecipients(bank, useExamViewer().guruId, tingkat)
  // Has the same order and length as `teachers`; the badges below pick their text by index, so
  // filtering or sorting one without the other would put names on the wrong people.
  const names = teachers.map(({ nama, isSelf }) => `${isShort ? shortName(nama) : nama}${isSelf ? ' (Anda)' : ''}`)
  // Without recipients this yields `false`, which React renders as nothing, so the compact card
  // has no empty line.
  if (isShort) return names.length > 0 && <p className="text-sm text-muted">Dibagikan ke: {names.join(', ')}</p>
  // An empty list means one of three things: a dash where no bank exists, all colleagues of the
  // major for a collaborative bank, and otherwise the teacher alone.
  if (!names.length) return !bank ? '-' : isCollaborativeBank(bank) ? 'Semua Rekan Se-Jurusan' : 'Mandiri (Hanya Anda)'
  return (
    <div className="flex flex-wrap gap-1 py-1.5">
      {teachers.map(({ id, kelasNames }, n) => (
        <Badge key={id} title={kelasNames.length ? `Kelas Ajar: ${kelasNames.join(', ')}` : undefined}>
          {names[n]}
        </Badge>
      ))}
      <p className="w-full text-xs text-muted">{names.length} rekan guru terhubung otomatis</p>
    </div>
  )
}
