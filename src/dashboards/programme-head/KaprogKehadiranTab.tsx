import { useState } from 'react'
import { useNavigate } from 'react-router'

import { RekapKolektifView } from '@/attendance/recap/embeds'
import { TrackingSiswaModal } from '@/attendance/tracking/embeds'
import { shareOf } from '@/dashboards/rules'
import { HubCard } from '@/ui/cards/Hub'
import { AppButton } from '@/ui/controls/AppButton'
import { Table } from '@/ui/data/Table'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'
import { OnDemand } from '@/ui/form/OnDemand'

import type { AtRiskStudent, KelasKehadiran, ProgrammeScope } from './rules'

type Props = ProgrammeScope & { kelasKehadiranList: KelasKehadiran[]; atRiskStudents: AtRiskStudent[] }

export default function KaprogKehadiranTab({ kelasKehadiranList, atRiskStudents, ...scope }: Props) {
  const navigate = useNavigate()
  const [showsRecap, showRecap] = useState(false)
  const [tracked, track] = useState<{ siswaId: string; siswaNama?: string }>()
  const closeRecap = () => showRecap(false)
  return (
    <>
      <ul className="grid grid-cols-1 gap-2 sm:grid-cols-2 lg:gap-4 xl:grid-cols-3">
        {kelasKehadiranList.map((kelas) => (
          <ClassCard key={kelas.id} {...kelas} />
        ))}
      </ul>
      <HubCard
        title="Flag Presensi"
        subtitle="Monitoring ketidakhadiran hari ini dan akumulasi semester berjalan (< 85% atau Alfa ≥ 3 hari)."
        actionLabel="Rekapitulasi Lengkap"
        onAction={() => showRecap(true)}
        noPadding
      >
        <Table
          data={atRiskStudents}
          emptyMessage="Semua siswa memiliki kehadiran baik di atas 85%."
          columns={[
            {
              key: 'nama',
              label: 'Siswa',
              render: (nama, { nis }) => (
                <>
                  {nama}
                  <p className="text-xs font-normal text-muted">{nis || '-'}</p>
                </>
              ),
            },
            { key: 'kelas', label: 'Kelas' },
            {
              key: 'persentase',
              label: 'Kehadiran Semester',
              sortable: true,
              render: (share) => <b className={share < 85 ? 'text-warning-ink' : 'text-success-ink'}>{share}%</b>,
            },
            {
              key: 'alfaCount',
              label: 'Total Alfa',
              sortable: true,
              render: (days) => <Badge variant="danger">{days} Alpa</Badge>,
            },
            {
              key: 'statusHariIni',
              label: 'Status Hari Ini',
              render: (status, { isTodayAlfa }) => <Badge variant={isTodayAlfa ? 'danger' : 'neutral'}>{status}</Badge>,
            },
            {
              key: 'actions',
              label: 'Tindak Lanjut',
              render: (_, { id, nama }) => (
                <AppButton
                  variant="outline"
                  size="sm"
                  title={`Lihat linimasa tracking presensi ${nama}`}
                  onClick={() => track({ siswaId: id, siswaNama: nama })}
                >
                  Tracking
                </AppButton>
              ),
            },
          ]}
        />
      </HubCard>
      {showsRecap && (
        <Modal
          size="full"
          title={
            <>
              Hasil Rekapitulasi Kolektif <Badge variant="info">{scope.jurusanNama ?? 'Kejuruan'}</Badge>
            </>
          }
          description="Laporan kehadiran kolektif bulanan seluruh rombel pada jurusan ini."
          onClose={closeRecap}
        >
          <OnDemand>
            <RekapKolektifView
              isModal
              {...scope}
              kelasKehadiranList={kelasKehadiranList}
              onClose={closeRecap}
              onStudentTrackingClick={(siswaId, siswaNama) => track({ siswaId, siswaNama })}
            />
          </OnDemand>
          <ModalFooter>
            <AppButton
              variant="outline"
              onClick={() =>
                void navigate(`/attendance/rekap/kelas-bulanan?jurusanId=${encodeURIComponent(scope.jurusanId ?? '')}`)
              }
            >
              Buka Halaman Rekapitulasi Penuh
            </AppButton>
            <AppButton onClick={closeRecap}>Tutup</AppButton>
          </ModalFooter>
        </Modal>
      )}
      <OnDemand>{tracked && <TrackingSiswaModal {...scope} {...tracked} onClose={() => track(undefined)} />}</OnDemand>
    </>
  )
}

function ClassCard({ namaKelas, waliKelas, totalSiswa, hadirCount, ...counts }: KelasKehadiran) {
  // Interns are expected elsewhere, and whoever is away on the school's behalf nowhere.
  const expected = Math.max(hadirCount, totalSiswa - counts.pklCount - (counts.dispenCount ?? 0))
  const share = expected ? (shareOf(hadirCount, expected) ?? 0) : 100
  return (
    <li className="grid card gap-2 p-3">
      <div className="flex justify-between gap-2">
        <p className="min-w-0 font-semibold">
          {namaKelas}
          <span className="block truncate text-sm font-normal text-muted">Wali: {waliKelas}</span>
        </p>
        <b className={share < 88 ? 'text-warning-ink' : 'text-success-ink'}>{share}%</b>
      </div>
      <div className="h-2 rounded-full bg-sunken">
        <div
          className={`h-full rounded-full ${share < 88 ? 'bg-amber-solid' : 'bg-emerald-solid'}`}
          style={{ width: `${share}%` }}
        />
      </div>
      <p className="flex flex-wrap gap-x-2 text-sm text-muted">
        Hadir: {hadirCount}/{expected}
        {counts.isPkl && <span>• {counts.pklCount} di DUDI</span>}
        {counts.izinCount > 0 && <span>I: {counts.izinCount}</span>}
        {counts.sakitCount > 0 && <span>S: {counts.sakitCount}</span>}
        {counts.alfaCount > 0 && <span className="text-danger-ink">A: {counts.alfaCount}</span>}
      </p>
    </li>
  )
}
