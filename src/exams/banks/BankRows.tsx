/*
 * Draws question banks in two shapes, as columns of a table and as a compact card, along with the
 * menu of actions for one bank. Each piece gets the bank and a shared context that says who is
 * looking, what is allowed and which callbacks to run. `bankRights` turns bank and viewer into the
 * rights that choose badges, labels and actions. Nothing here changes a bank itself: clicks are
 * handed to the callbacks of the context.
 */
import { CalendarPlus, Copy, Pencil, RotateCcw, Trash2, Users } from 'lucide-react'

import { useIsMobile } from '@/core/breakpoints'
import { isCollaborativeBank } from '@/exams/bank-duties/rules'
import { formatBankSoalTitle, toRomanTingkat } from '@/exams/exam-kinds/rules'
import { isSharedBank, type BankSoal } from '@/exams/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { RowActions } from '@/ui/data/RowActions'
import { RowCard } from '@/ui/data/RowCard'
import type { TableColumn } from '@/ui/data/Table'
import { Badge } from '@/ui/feedback/Badge'

import { bankRights, isMgmpMasterBank, shortName } from './rules'

export type BankDialog = 'questions' | 'edit' | 'schedule' | 'remedial' | 'recipients'

export type BankContext = {
  /**
   * An empty id means no particular teacher is looking: the master badge then drops its text
   * addressed to 'Anda', and cards show the author's name.
   */
  guruId: string
  /**
   * Passed to `bankRights` for labels and management, and it hides the remedial action. Scheduling
   * doesn't look at it: there `maySchedule` decides, so a caller has to set both.
   */
  readOnly?: boolean
  maySchedule: boolean
  /**
   * Marks duplicating and deleting as loading, while the other actions stay as they are.
   */
  isBusy: boolean
  open: (dialog: BankDialog, bank: BankSoal) => void
  duplicate: (bank: BankSoal) => void
  remove: (bank: BankSoal) => void
}

type Props = { bank: BankSoal; context: BankContext }

/**
 * Decides in both places that offer the list of recipients, the table column and the phone menu,
 * so the two agree.
 */
const hasRecipients = (bank: BankSoal, { guruId }: BankContext) =>
  bankRights(bank, guruId).isColleagues || isMgmpMasterBank(bank)

const titleOf = (bank: BankSoal) => formatBankSoalTitle(bank.judul, bank.kode_bank)

/**
 * Shows at most one badge, and the order matters: a colleague's bank is marked 'MGMP' before the
 * test for a master bank is reached, so the title calling the viewer its main author isn't shown
 * to colleagues.
 */
function Ownership({ bank, context }: Props) {
  if (bankRights(bank, context.guruId).isColleagues) {
    return (
      <Badge variant="info" title={`Paket ujian MGMP disusun oleh rekan: ${bank.Guru?.nama_guru || 'Rekan Pengampu'}`}>
        MGMP
      </Badge>
    )
  }
  if (isMgmpMasterBank(bank))
    return (
      <Badge
        variant="primary"
        title={context.guruId ? 'Paket Soal MGMP Terpusat (Anda adalah Penyusun Utamanya)' : undefined}
      >
        Master MGMP
      </Badge>
    )
  // For a bank that isn't shared this returns false, which React renders as nothing.
  return isSharedBank(bank) && <Badge variant="success">Dibagikan</Badge>
}

/**
 * A function rather than a constant, because the cells need the viewer and the callbacks. Each
 * call builds a new array.
 */
export const bankColumns = (context: BankContext): TableColumn<BankSoal>[] => [
  {
    key: 'kode_bank',
    label: 'Kode & Judul Bank Soal',
    // The grade badge is left out when the title already contains 'tingkat' or 'kelas' in any
    // case: a title with 'Kelas X' gets none. The test looks for the word, not for the grade
    // itself.
    render: (code, bank) => (
      <div className="grid gap-1 py-1.5">
        <span className="line-clamp-2 whitespace-normal" title={bank.judul}>
          {titleOf(bank)}
        </span>
        <div className="flex flex-wrap gap-1">
          <Badge className="font-mono">{code}</Badge>
          {bank.tingkat && !/tingkat|kelas/i.test(titleOf(bank)) && (
            <Badge>Tingkat {toRomanTingkat(bank.tingkat)}</Badge>
          )}
          {bank.kolaborasi_badge && <Badge>{bank.kolaborasi_badge}</Badge>}
          {bank.UnitPengajaran?.nama_unit && <Badge>Unit: {bank.UnitPengajaran.nama_unit}</Badge>}
          <Ownership bank={bank} context={context} />
        </div>
      </div>
    ),
  },
  {
    key: 'display_mapel',
    label: 'Mata Pelajaran',
    className: 'whitespace-normal',
    // The teacher of the unit gets a line of its own, apart from the bank's author in the 'Guru'
    // column.
    render: (mapel, { UnitPengajaran: unit }) => (
      <>
        {mapel || '-'}
        {unit?.Guru && <p className="text-sm text-muted">Pengampu Unit: {unit.Guru.nama_guru}</p>}
      </>
    ),
  },
  {
    key: 'jumlah_soal',
    label: 'Jumlah Soal',
    align: 'center',
    className: 'whitespace-nowrap',
    render: (count) => `${count} Soal`,
  },
  {
    key: 'alokasi_menit',
    label: 'Durasi Default',
    align: 'center',
    className: 'whitespace-nowrap',
    // A missing duration reads '0 Menit'.
    render: (minutes) => `${minutes ?? 0} Menit`,
  },
  {
    key: 'Guru',
    label: 'Guru Pengampu',
    className: 'whitespace-normal',
    // A bank without a teacher shows '-', yet may still offer its recipients, since that depends
    // on the rights and not on the name.
    render: (guru, bank) => (
      <>
        <p title={guru?.nama_guru}>{guru?.nama_guru ?? '-'}</p>
        {hasRecipients(bank, context) && (
          <AppButton
            variant="ghost"
            size="xs"
            className="-ml-2"
            title="Lihat rekan guru yang menerima / berbagi naskah ini (Aman & Read-Only)"
            onClick={() => context.open('recipients', bank)}
          >
            Lihat Rekan Penerima
          </AppButton>
        )}
      </>
    ),
  },
]

/** What opening a bank's questions is called: by who may change them, and whether there are any. */
function questionsLabel({ bank, context }: Props) {
  // The right to edit is tested first, so a colleague who may not change the questions gets 'Lihat
  // Soal' and not 'Kontribusi Soal'.
  const { isColleagues, mayEditQuestions } = bankRights(bank, context.guruId, context.readOnly)
  if (!mayEditQuestions) return 'Lihat Soal'
  return isColleagues ? 'Kontribusi Soal' : 'Kelola Soal'
}

/** On a phone the card itself opens the questions. */
export function BankActions({ bank, context }: Props) {
  // As a hook, this has to run on every render, so it stays ahead of any condition.
  const isMobile = useIsMobile()
  const { open, isBusy: isLoading } = context
  // Guards duplicating, editing and deleting alike. An action whose condition fails leaves false
  // in the array, so RowActions has to accept such entries.
  const { mayManage } = bankRights(bank, context.guruId, context.readOnly)
  // A bank with 0 questions offers neither scheduling nor a remedial session.
  const hasQuestions = bank.jumlah_soal > 0
  return (
    <>
      {!isMobile && (
        <AppButton variant="outline" size="sm" onClick={() => open('questions', bank)}>
          {questionsLabel({ bank, context })}
        </AppButton>
      )}
      <RowActions
        name={bank.kode_bank}
        buttons={0}
        actions={[
          context.maySchedule &&
            hasQuestions && {
              label: 'Aktifkan',
              icon: CalendarPlus,
              hint: 'Jadwalkan & Aktifkan Ujian untuk Kelas Binaan Anda',
              onClick: () => open('schedule', bank),
            },
          !context.readOnly &&
            hasQuestions && {
              label: 'Remedial Akbar',
              icon: RotateCcw,
              hint: 'Aktivasi Sesi Remedial Akbar Terpadu Seluruh Rombel Binaan (1-Click)',
              onClick: () => open('remedial', bank),
            },
          isMobile &&
            hasRecipients(bank, context) && {
              label: 'Lihat Rekan Penerima',
              icon: Users,
              // Offered on phones because BankCard has no button for it. In the table the teacher
              // column carries one.
              onClick: () => open('recipients', bank),
            },
          mayManage && { label: 'Duplikat Bank Soal', icon: Copy, isLoading, onClick: () => context.duplicate(bank) },
          mayManage && { label: 'Edit Informasi Bank Soal', icon: Pencil, onClick: () => open('edit', bank) },
          mayManage && {
            label: 'Hapus Bank Soal',
            icon: Trash2,
            isDanger: true,
            isLoading,
            onClick: () => context.remove(bank),
          },
        ]}
      />
    </>
  )
}

/**
 * Puts the facts of a bank on one truncated line. Parts that are false or empty are filtered out
 * before joining, so no stray separators remain: '20 soal • MGMP • Tingkat X' and then the code.
 */
export function BankCard({ bank, context }: Props) {
  const { isColleagues } = bankRights(bank, context.guruId, context.readOnly)
  // Built even for a bank without a grade, but the line below uses it just when `bank.tingkat` is
  // set.
  const grade = `Tingkat ${toRomanTingkat(bank.tingkat)}`
  // Tells whether the title already says something, ignoring case, so the card doesn't repeat it.
  // Missing text becomes '', which any string includes, so it counts as said and is left out.
  const isIn = (text?: string | null) =>
    titleOf(bank)
      .toLowerCase()
      .includes((text ?? '').toLowerCase())
  return (
    <RowCard
      title={titleOf(bank)}
      label={`${questionsLabel({ bank, context })} ${titleOf(bank)}`}
      onOpen={() => context.open('questions', bank)}
    >
      <p className="truncate">
        {[
          `${bank.jumlah_soal} soal`,
          (isColleagues || isCollaborativeBank(bank)) && 'MGMP',
          bank.tingkat && !isIn(grade) && grade,
          !isIn(bank.display_mapel) && bank.display_mapel,
          (isColleagues || !context.guruId) && shortName(bank.Guru?.nama_guru),
          bank.kode_bank,
        ]
          .filter(Boolean)
          .join(' • ')}
      </p>
    </RowCard>
  )
}
