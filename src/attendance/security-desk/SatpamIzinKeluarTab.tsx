import { useQuery } from '@tanstack/react-query'
import { DoorOpen, RefreshCw, SearchX } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { gatePace } from '@/attendance/gate/queries'
import { useWrite } from '@/core/cache'
import { formatJam } from '@/core/dates'
import { useLiveRefresh } from '@/core/events'
import { mentions } from '@/core/search'
import { clockText, getTenantNow, getTenantToday } from '@/core/time'
import { formatJamZona } from '@/core/zoned'
import { piketApi } from '@/student-affairs/discipline/api'
import { piketQueries } from '@/student-affairs/discipline/queries'
import type { ExitPermit } from '@/student-affairs/discipline/rules'
import { useGateExitStore } from '@/student-affairs/discipline/state'
import { AppButton } from '@/ui/controls/AppButton'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Notice, Reading } from '@/ui/feedback/Feedback'

import { noFilter, PostList, PostRow } from './PostList'
import { permitAtGate, type PermitAtGate } from './rules'

const rowOf = (permit: ExitPermit, exitedGateIds: string[]) => ({
  permit,
  nama_siswa: permit.SiswaAkademik.siswa.nama_siswa || 'Siswa',
  kelas: permit.SiswaAkademik.kelas.nama_kelas || '-',
  alasan: permit.alasan || 'Izin Keluar Lingkungan Sekolah',
  guru_piket_nama: permit.GuruPiket?.nama_guru || 'Guru Piket',
  status: permitAtGate(permit, exitedGateIds),
})

type SatpamPermitRow = ReturnType<typeof rowOf>

/** Today's exit permits: the officer lets each student out, and confirms the return. */
export default function SatpamIzinKeluarTab({ onPermitChange }: { onPermitChange: () => void }) {
  const permits = useQuery({ ...piketQueries.dailyPermits({ date: getTenantToday() }), staleTime: 0 })
  useLiveRefresh(['piket'], 'izin_keluar_update', 'gerbang_tap_update', 'attendance_update', gatePace)
  const { exitedGateIds, confirmGateExit } = useGateExitStore()
  const [exits, setExits] = useState<Record<string, Date>>({})
  const [filter, setFilter] = useState(noFilter)
  const rows = (permits.data ?? []).map((permit) => rowOf(permit, exitedGateIds))
  const shown = rows.filter(
    (row) =>
      ['ALL', row.status].includes(filter.status) &&
      mentions(filter.search, row.nama_siswa, row.kelas, row.alasan, row.guru_piket_nama),
  )
  const open = rows.filter(({ status }) => status === 'DI_LUAR' || status === 'DISETUJUI')

  function letOut({ permit, nama_siswa }: SatpamPermitRow) {
    confirmGateExit(permit.id)
    setExits({ ...exits, [permit.id]: getTenantNow() })
    toast.success(`Siswa ${nama_siswa} terverifikasi keluar gerbang (${clockText()}).`, { icon: '🚪' })
    onPermitChange()
  }

  return (
    <PostList
      title="Validasi Izin Keluar Gerbang Siswa"
      count={permits.data && `${open.length} Siswa di Luar / Izin`}
      subtitle="Sinkronisasi tiket surat izin piket dengan pos penjagaan gerbang utama"
      search={{ placeholder: 'Cari nama siswa izin, rombel/kelas, alasan...', 'aria-label': 'Cari tiket izin keluar' }}
      statuses={{ DISETUJUI: 'Menunggu Keluar', DI_LUAR: 'Sedang di Luar', KEMBALI: 'Sudah Kembali' }}
      filter={filter}
      onFilter={setFilter}
      actions={
        <AppButton variant="outline" isLoading={permits.isFetching} onClick={() => void permits.refetch()}>
          {!permits.isFetching && <RefreshCw aria-hidden />} Segarkan Tiket
        </AppButton>
      }
    >
      {permits.data ? (
        <FailedRead query={permits} name="Tiket terbaru" />
      ) : (
        <Reading query={permits} name="Izin keluar" />
      )}
      {permits.data && !rows.length && (
        <Notice
          icon={DoorOpen}
          title="Tidak Ada Izin Keluar Hari Ini"
          text="Tiket izin siswa yang disetujui Guru Piket akan otomatis muncul di pos gerbang."
        />
      )}
      {rows.length > 0 && !shown.length && <Notice icon={SearchX} title="Tidak ada izin yang cocok" />}
      <ul className="divide-y">
        {shown.map((row) => (
          <Permit key={row.permit.id} row={row} leftAt={exits[row.permit.id]} onLetOut={() => letOut(row)} />
        ))}
      </ul>
    </PostList>
  )
}

const badges = {
  MENUNGGU: ['Menunggu Persetujuan', 'warning'],
  DISETUJUI: ['Izin Disetujui', 'info'],
  DI_LUAR: ['Sedang di Luar', 'danger'],
  KEMBALI: ['Sudah Kembali', 'success'],
  LAINNYA: ['Izin Disetujui', 'neutral'],
} satisfies Record<PermitAtGate, [string, BadgeVariant]>

type PermitProps = { row: SatpamPermitRow; leftAt?: Date; onLetOut: () => void }

function Permit({ row: { permit, status, ...row }, leftAt, onLetOut }: PermitProps) {
  const back = useWrite(
    async () => {
      await piketApi.markReturned(permit.id)
      toast.success(`Siswa ${row.nama_siswa} telah kembali ke area sekolah (${clockText()}).`, { icon: '🏫' })
    },
    ['piket'],
    { failed: 'Gagal mencatat konfirmasi siswa kembali.' },
  )
  const [label, variant] = badges[status]
  const goesHome = permit.tipe_izin === 'PULANG_AWAL'
  // A dismissal is closed with the same mark as a return, but nobody has come back.
  const isBack = status === 'KEMBALI' && !goesHome
  return (
    <PostRow
      name={row.nama_siswa}
      isOver={status === 'KEMBALI'}
      badges={
        <>
          <span className="text-sm text-muted">{row.kelas}</span>
          {(isBack || status !== 'KEMBALI') && <Badge variant={variant}>{label}</Badge>}
          {goesHome && <Badge variant="purple">Pulang Awal</Badge>}
        </>
      }
      times={
        <>
          {(status === 'DI_LUAR' || status === 'KEMBALI') && (
            <p>Keluar: {formatJamZona(leftAt ?? permit.jam_keluar)}</p>
          )}
          {isBack && permit.jam_kembali && <p>Kembali: {formatJamZona(permit.jam_kembali)}</p>}
        </>
      }
      action={
        status === 'DISETUJUI' ? (
          <AppButton variant="outline" onClick={onLetOut}>
            Verifikasi Keluar
          </AppButton>
        ) : (
          status === 'DI_LUAR' && (
            <AppButton variant="outline" isLoading={back.isPending} onClick={() => back.mutate(undefined)}>
              Konfirmasi Kembali
            </AppButton>
          )
        )
      }
    >
      <p>Alasan: {row.alasan}</p>
      <p>
        {status !== 'MENUNGGU' && `Disetujui: ${row.guru_piket_nama} • `}
        Rencana: {formatJam(permit.jam_keluar)} - {formatJamZona(permit.jam_kembali)}
      </p>
    </PostRow>
  )
}
