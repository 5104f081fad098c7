import { CalendarPlus, Copy, Pencil, RotateCcw, Trash2 } from 'lucide-react'

import { isCollaborativeBank } from '@/exams/bank-duties/rules'
import { formatBankSoalTitle, toRomanTingkat } from '@/exams/exam-kinds/rules'
import { isSharedBank, type BankSoal } from '@/exams/rules'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { RowActions } from '@/ui/data/RowActions'
import type { TableColumn } from '@/ui/data/Table'
import { Badge } from '@/ui/feedback/Badge'

import { bankRights, isMgmpMasterBank, shortName } from './rules'

export type BankDialog = 'questions' | 'edit' | 'schedule' | 'remedial' | 'recipients'

export type BankContext = {
  guruId: string
  readOnly?: boolean
  maySchedule: boolean
  isBusy: boolean
  open: (dialog: BankDialog, bank: BankSoal) => void
  duplicate: (bank: BankSoal) => void
  remove: (bank: BankSoal) => void
}

type Props = { bank: BankSoal; context: BankContext }

const titleOf = (bank: BankSoal) => formatBankSoalTitle(bank.judul, bank.kode_bank)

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
  return isSharedBank(bank) && <Badge variant="success">Dibagikan</Badge>
}

export const bankColumns = (context: BankContext): TableColumn<BankSoal>[] => [
  {
    key: 'kode_bank',
    label: 'Kode & Judul Bank Soal',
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
    render: (minutes) => `${minutes ?? 0} Menit`,
  },
  {
    key: 'Guru',
    label: 'Guru Pengampu',
    className: 'whitespace-normal',
    render: (guru, bank) => (
      <>
        <p title={guru?.nama_guru}>{guru?.nama_guru ?? '-'}</p>
        {(bankRights(bank, context.guruId).isColleagues || isMgmpMasterBank(bank)) && (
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

export function BankActions({ bank, context }: Props) {
  const { open, isBusy: isLoading } = context
  const { isColleagues, mayEditQuestions, mayManage } = bankRights(bank, context.guruId, context.readOnly)
  const hasQuestions = bank.jumlah_soal > 0
  return (
    <>
      <AppButton variant="outline" size="sm" onClick={() => open('questions', bank)}>
        {mayEditQuestions ? (isColleagues ? 'Kontribusi Soal' : 'Kelola Soal') : 'Lihat Soal'}
      </AppButton>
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

export function BankCard({ bank, context }: Props) {
  const { isColleagues, mayManage } = bankRights(bank, context.guruId, context.readOnly)
  const grade = `Tingkat ${toRomanTingkat(bank.tingkat)}`
  const isIn = (text?: string | null) =>
    titleOf(bank)
      .toLowerCase()
      .includes((text ?? '').toLowerCase())
  return (
    <div className="grid min-w-0 grow gap-1.5">
      <p className="line-clamp-2 font-semibold" title={bank.judul}>
        {titleOf(bank)}
      </p>
      <p className="text-sm text-muted">
        {[
          bank.kode_bank,
          bank.tingkat && !isIn(grade) && grade,
          !isIn(bank.display_mapel) && bank.display_mapel,
          `${bank.jumlah_soal} soal`,
          (isColleagues || !context.guruId) && shortName(bank.Guru?.nama_guru),
        ]
          .filter(Boolean)
          .join(' • ')}{' '}
        {(isColleagues || isCollaborativeBank(bank)) && <Badge variant="info">MGMP</Badge>}
      </p>
      <div className="flex flex-wrap gap-2">
        <AppButton variant="outline" size="sm" onClick={() => context.open('questions', bank)}>
          {context.readOnly
            ? 'Lihat Soal'
            : isColleagues
              ? 'Kontribusi Soal'
              : bank.jumlah_soal
                ? 'Kelola Soal'
                : 'Mulai Buat'}
        </AppButton>
        {mayManage && (
          <IconButton small icon={Pencil} label="Edit Bank Soal" onClick={() => context.open('edit', bank)} />
        )}
        {mayManage && (
          <IconButton
            small
            icon={Trash2}
            label="Hapus Bank Soal"
            disabled={context.isBusy}
            onClick={() => context.remove(bank)}
          />
        )}
        {bank.jumlah_soal > 0 && !context.readOnly && (
          <AppButton
            variant="ghost"
            size="sm"
            title="Sesi Remedial Akbar (Multi-Rombel)"
            onClick={() => context.open('remedial', bank)}
          >
            Remedial Akbar
          </AppButton>
        )}
      </div>
    </div>
  )
}
