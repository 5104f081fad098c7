/*
 * Shows two cards: the staff whose retirement is near, and a fixed guide to the periodic salary
 * rise. The caller passes the list, and each row already carries its age limit and years left, so
 * nothing is worked out or filtered here. The guide is built from constants in this module and
 * depends on no data.
 */
import { FileClock } from 'lucide-react'
import { useNavigate } from 'react-router'

import type { StaffDashboardStats } from '@/dashboards/rules'
import { HubCard } from '@/ui/cards/Hub'
import { AppButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'

/** Who retires soon, and how a salary rises. */
export function CareerTab({ retiring }: { retiring: StaffDashboardStats['mendekatiPensiunList'] }) {
  const navigate = useNavigate()
  // With no rows the list is still drawn, without entries, and the sentence below it fills the
  // card. A row with `usia` 58, `bupLimit` 60 and `sisaTahun` 2 reads "Usia: 58 Thn (BUP: 60)" and
  // "Sisa ≤ 2 Thn".
  return (
    <div className="grid items-start gap-2 lg:grid-cols-2 lg:gap-4">
      <HubCard title={<Titled title="Monitoring Batas Usia Pensiun (BUP)" text={ages} />} noPadding>
        <ul className="divide-y">
          {retiring.map(({ id, nama, jabatan, usia, bupLimit, sisaTahun }) => (
            <li key={id} className="flex items-center justify-between gap-3 px-4 py-2.5">
              <div className="min-w-0">
                <p className="font-medium">{nama}</p>
                <p className="text-sm text-muted">
                  {jabatan} • Usia: {usia} Thn (BUP: {bupLimit})
                </p>
              </div>
              <Badge variant="warning" className="shrink-0">
                Sisa ≤ {sisaTahun} Thn
              </Badge>
            </li>
          ))}
        </ul>
        {retiring.length === 0 && (
          <p className="px-4 py-8 text-center text-muted">
            Tidak ada PTK yang mendekati batas usia pensiun dalam waktu dekat.
          </p>
        )}
      </HubCard>
      <HubCard
        title={
          <Titled title="Kenaikan Gaji Berkala (KGB)" text="Otomatisasi siklus 2 tahunan berdasarkan TMT SK Terakhir" />
        }
        bodyClassName="grid gap-3 p-4 sm:p-4"
      >
        <h4 className="font-semibold">Alur Pengurusan KGB Sekolah:</h4>
        <ol className="grid list-decimal gap-2 pl-5">
          {steps.map((step) => (
            <li key={step}>{step}</li>
          ))}
        </ol>
        <AppButton variant="outline" onClick={() => void navigate('/academic/guru')}>
          <FileClock aria-hidden /> Kelola Riwayat SK & Pangkat PTK
        </AppButton>
      </HubCard>
    </div>
  )
}

/**
 * Caption only: the limit shown for a person is the row's own `bupLimit`, so a change here alters
 * no row.
 */
const ages = 'Regulasi: Guru 60 Tahun, Tenaga Kependidikan 58 Tahun'

/**
 * The order is the numbering on screen. Each text is also its React key, so no two steps may read
 * the same.
 */
const steps = [
  'Pemeriksaan berkas SK Pangkat/KGB terakhir minimal 2 bulan sebelum jatuh tempo.',
  'Penarikan DP3 / Sasaran Kinerja Pegawai (SKP) dengan predikat minimal Baik.',
  'Penerbitan Surat Pemberitahuan Kenaikan Gaji Berkala ke Dinas Pendidikan / BPKAD.',
]

const Titled = ({ title, text }: { title: string; text: string }) => (
  <div className="min-w-0 py-1">
    <h3 className="text-lg font-semibold">{title}</h3>
    <p className="text-sm text-muted">{text}</p>
  </div>
)
