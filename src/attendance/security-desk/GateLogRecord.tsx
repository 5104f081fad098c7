/*
 * Shows an entry of the gate log in three forms: table columns, an unfolding card and a dialog
 * with the details. They share the helpers for kind, origin, purpose and direction, and take name
 * and time from `loggedNameOf` and `momentOf`, so a change there reaches all three.
 */
import type { ReactNode } from 'react'

import { formatJam, formatTanggal, formatTanggalJam } from '@/core/dates'
import { formatTanggalJamZona } from '@/core/zoned'
import { DetailRow } from '@/ui/cards/SectionCard'
import type { TableColumn } from '@/ui/data/Table'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { Modal, ModalBody } from '@/ui/dialog/Modal'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'

import { gateLogKindLabel, loggedNameOf, momentOf, type GateAccessLog, type GateLogKind } from './rules'

/**
 * `satisfies` makes the compiler refuse a missing kind, so a new `GateLogKind` needs its colour
 * here.
 */
const colours = {
  SISWA: 'blue',
  GURU: 'purple',
  'ORANG TUA': 'emerald',
  ALUMNI: 'cyan',
  TAMU: 'amber',
} satisfies Record<GateLogKind, BadgeVariant>

function Kind({ row }: { row: GateAccessLog }) {
  const kind = gateLogKindLabel(row)
  return <Badge variant={colours[kind]}>{kind}</Badge>
}

const originOf = (row: GateAccessLog) => row.kelas_snapshot || row.instansi_tamu || '-'
/**
 * May come back empty, and callers handle that differently: the table shows `-`, the card falls
 * back to the origin, and the detail drops the line.
 */
const purposeOf = (row: GateAccessLog) => row.keperluan_tamu || row.alasan_non_sekolah

/**
 * Null means not yet arrived. Any value other than null and `MASUK` reads as `Keluar`.
 */
const wayOf = ({ arah }: GateAccessLog) => (arah === null ? 'Belum datang' : arah === 'MASUK' ? 'Masuk' : 'Keluar')

export const gateLogColumns: TableColumn<GateAccessLog>[] = [
  { key: '_nama', label: 'Nama', render: (_, row) => loggedNameOf(row) },
  { key: '_jenis', label: 'Jenis', render: (_, row) => <Kind row={row} /> },
  { key: '_asal', label: 'Kelas / Instansi', className: 'max-w-44 truncate', render: (_, row) => originOf(row) },
  { key: '_keperluan', label: 'Keperluan', className: 'max-w-52 truncate', render: (_, row) => purposeOf(row) || '-' },
  { key: 'arah', label: 'Arah', render: (_, row) => wayOf(row) },
  {
    key: '_waktu',
    label: 'Waktu',
    className: 'whitespace-nowrap',
    render: (_, row) => formatTanggalJam(momentOf(row)),
  },
]

/**
 * The folded line joins direction and time with the purpose. Without a purpose the origin stands
 * there, and appears again once unfolded.
 */
export function GateLogCard({ row, actions }: { row: GateAccessLog; actions: ReactNode }) {
  const moment = momentOf(row)
  return (
    <UnfoldingCard
      title={loggedNameOf(row)}
      badge={<Kind row={row} />}
      line={[`${wayOf(row)} ${formatJam(moment)}`, purposeOf(row) || originOf(row)].join(' · ')}
    >
      <p className="text-muted">
        {formatTanggal(moment)} · {originOf(row)} · {row.metode_verifikasi || 'MANUAL'}
      </p>
      <div className="flex gap-2">{actions}</div>
    </UnfoldingCard>
  )
}

export function GateLogDetail({ row, onClose }: { row: GateAccessLog; onClose: () => void }) {
  // Keys are the labels shown, in the order written here. Any `titik_pencatat` but `TATA_USAHA`
  // reads as `Gerbang`.
  const facts = {
    Jenis: <Kind row={row} />,
    Waktu: formatTanggalJamZona(momentOf(row)),
    Arah: wayOf(row),
    'Dicatat di': row.titik_pencatat === 'TATA_USAHA' ? 'Tata Usaha' : 'Gerbang',
    'Instansi / Asal': row.instansi_tamu,
    Kelas: row.kelas_snapshot,
    Jabatan: row.jabatan_tamu,
    'Nomor Telepon': row.kontak_tamu,
    Keperluan: purposeOf(row),
    'Pejabat Dituju': row.pejabat_dituju,
    'No. Surat Tugas': row.nomor_surat_tugas,
    'Pesan & Kesan': row.pesan_kesan,
    Catatan: row.catatan,
    Buku: row.kategori_buku,
    Verifikasi: row.metode_verifikasi || 'MANUAL',
  }
  // Empty facts are skipped, so an entry without `kelas_snapshot` has no `Kelas` line.
  return (
    <Modal title={loggedNameOf(row)} size="xl" onClose={onClose}>
      <ModalBody>
        {Object.entries(facts).map(([label, value]) => value && <DetailRow key={label} label={label} value={value} />)}
      </ModalBody>
    </Modal>
  )
}
