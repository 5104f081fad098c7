/*
 * Shows a programme head how the major's classes are attended today and which students are at
 * risk. The class list becomes a grid of cards, each working out its own share, while the at-risk
 * students fill a table. Two pieces of state steer the dialogs: one opens the collective recap,
 * the other holds the student whose timeline is shown. Table rows and the recap both set that
 * student, so the timeline has one dialog, kept outside the recap. The scope props go unchanged to
 * both dialogs.
 */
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

/**
 * Used by both the table column and the narrow card, so the two agree on the colour: 84 is shown
 * as a warning, 85 as good.
 */
const shareText = (share: number) => <b className={share < 85 ? 'text-warning-ink' : 'text-success-ink'}>{share}%</b>
/**
 * Takes its arguments in the order a column's render passes them, value then row. The colour
 * follows isTodayAlfa, not the status text, so a reworded status keeps its colour.
 */
const todayOf = (status: string, { isTodayAlfa }: AtRiskStudent) => (
  <Badge variant={isTodayAlfa ? 'danger' : 'neutral'}>{status}</Badge>
)

/**
 * Whatever is not named here gathers in scope and is spread onto both dialogs, so a prop added to
 * Props must be taken out by name if they should not receive it.
 */
export default function KaprogKehadiranTab({ kelasKehadiranList, atRiskStudents, ...scope }: Props) {
  // Used for the full recap page. The major's id is encoded into the address, and a missing one
  // becomes an empty parameter, since encodeURIComponent would otherwise write the word
  // "undefined".
  const navigate = useNavigate()
  const [showsRecap, showRecap] = useState(false)
  // Undefined means the timeline is closed. It is independent of showsRecap, so closing the
  // timeline leaves an open recap where it was.
  const [tracked, track] = useState<{ siswaId: string; siswaNama?: string }>()
  // Shared by the dialog's own close, the embedded recap and the footer button, so all three end
  // the same way: the recap is unmounted.
  const closeRecap = () => showRecap(false)
  // Builds the button for a table row as well as for the card. It renames id and nama to the prop
  // names the timeline dialog is spread with.
  const trackingOf = ({ id, nama }: AtRiskStudent) => (
    <AppButton
      variant="outline"
      size="sm"
      title={`Lihat linimasa tracking presensi ${nama}`}
      onClick={() => track({ siswaId: id, siswaNama: nama })}
    >
      Tracking
    </AppButton>
  )
  return (
    <>
      <div className="card overflow-clip">
        {/* The outer lines fall on the card's own edge. */}
        <ul className="-mr-px -mb-px grid grid-cols-1 sm:grid-cols-2 xl:grid-cols-3">
          {kelasKehadiranList.map((kelas) => (
            <ClassCard key={kelas.id} {...kelas} />
          ))}
        </ul>
      </div>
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
            { key: 'nama', label: 'Siswa' },
            { key: 'nis', label: 'NIS', render: (nis) => nis || '-' },
            { key: 'kelas', label: 'Kelas' },
            { key: 'persentase', label: 'Kehadiran Semester', sortable: true, render: shareText },
            {
              key: 'alfaCount',
              label: 'Total Alfa',
              sortable: true,
              render: (days) => <Badge variant="danger">{days} Alpa</Badge>,
            },
            {
              key: 'statusHariIni',
              label: 'Status Hari Ini',
              render: todayOf,
            },
            { key: 'actions', label: 'Tindak Lanjut', render: (_, student) => trackingOf(student) },
          ]}
          card={(student) => (
            <div className="flex items-center gap-2">
              <div className="min-w-0 grow">
                <p className="flex flex-wrap items-center gap-x-2">
                  <span className="font-semibold wrap-anywhere">{student.nama}</span>
                  {student.isTodayAlfa && todayOf(student.statusHariIni, student)}
                </p>
                <p className="text-sm text-muted">
                  {shareText(student.persentase)} • {student.alfaCount} Alpa • {student.kelas}
                </p>
              </div>
              {trackingOf(student)}
            </div>
          )}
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

/**
 * Expected is never less than those present, so the share cannot be computed against too small a
 * class. With 30 students, 10 interns and 2 on dispensation, 18 are expected; if 20 are present
 * all the same, the card reads 20/20. A missing dispenCount counts as none.
 */
function ClassCard({ namaKelas, waliKelas, totalSiswa, hadirCount, ...counts }: KelasKehadiran) {
  // Interns are expected elsewhere, and whoever is away on the school's behalf nowhere.
  const expected = Math.max(hadirCount, totalSiswa - counts.pklCount - (counts.dispenCount ?? 0))
  // The fallback serves when shareOf gives no value. A class with students but nobody expected,
  // say 30 of 30 on internship, then shows 100, and a class without students 0. The number also
  // sets the width of the bar.
  const share = shareOf(hadirCount, expected) ?? (totalSiswa ? 100 : 0)
  return (
    <li className="grid grid-cols-1 gap-1.5 border-r border-b px-gutter py-2 lg:px-3">
      <div className="flex items-center justify-between gap-2">
        <div className="min-w-0">
          <p className="truncate text-sm text-muted" title={`Wali: ${waliKelas}`}>
            <b className="mr-2 text-base font-semibold text-ink">{namaKelas}</b> Wali: {waliKelas}
          </p>
          <p className="flex flex-wrap gap-x-2 text-sm text-muted">
            Hadir: {hadirCount}/{expected}
            {counts.isPkl && <span>• {counts.pklCount} di DUDI</span>}
            {counts.izinCount > 0 && <span>I: {counts.izinCount}</span>}
            {counts.sakitCount > 0 && <span>S: {counts.sakitCount}</span>}
            {counts.alfaCount > 0 && <span className="text-danger-ink">A: {counts.alfaCount}</span>}
          </p>
        </div>
        <b className={`text-lg ${share < 88 ? 'text-warning-ink' : 'text-success-ink'}`}>{share}%</b>
      </div>
      <div className="h-1 rounded-full bg-sunken">
        <div
          className={`h-full rounded-full ${share < 88 ? 'bg-amber-solid' : 'bg-emerald-solid'}`}
          style={{ width: `${share}%` }}
        />
      </div>
    </li>
  )
}
