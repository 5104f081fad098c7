/*
 * Lists the teachers who fall short of 24 hours a week, with the gap and a suggestion for each.
 * The counts and gaps arrive ready in `load`; this code only words them. The table's columns and
 * its card form draw from the same rows and share `Advice`, so a teacher gets the same suggestion
 * in both.
 */
import { Network } from 'lucide-react'
import { useNavigate } from 'react-router'

import { useJenjang } from '@/academic/state'
import type { StaffDashboardStats } from '@/dashboards/rules'
import { HubCard } from '@/ui/cards/Hub'
import { AppButton } from '@/ui/controls/AppButton'
import { Table, type TableColumn } from '@/ui/data/Table'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'

import { adviceFor } from './rules'

type Load = StaffDashboardStats['bebanAjarDapodik']
/**
 * Taken from the dashboard's own type, so a field renamed there shows up as a type error in the
 * columns here.
 */
type Short = Load['kurangJamList'][number]

/** Who teaches less than the allowance asks for, and what can be done about it. */
export function DapodikTab({ load }: { load: Load }) {
  const navigate = useNavigate()
  // An empty list can mean two things, and `memenuhiJamCount` tells them apart. With 30 teachers
  // who meet the quota the message praises the school; with 0 there are no teachers to judge yet,
  // and it asks for them to be added.
  return (
    <div className="grid gap-2 lg:gap-4">
      <AppAlert variant="info" className="max-lg:mx-gutter">
        <AppAlertTitle>Standar Beban Kerja Guru Permendikbudristek No. 31/2024</AppAlertTitle>
        <p>
          Guru wajib memenuhi minimal 24 jam tatap muka/minggu untuk kelayakan Tunjangan Profesi Guru (TPG) di Info GTK.
          Kekurangan jam tatap muka dapat diekuivalensikan dengan tugas tambahan struktural atau pembimbingan vokasi.
        </p>
        <AppButton
          variant="outline"
          size="sm"
          className="mt-2"
          onClick={() => void navigate('/academic/struktur-organisasi')}
        >
          <Network aria-hidden /> Plot Tugas Tambahan
        </AppButton>
      </AppAlert>
      <HubCard
        title={
          <div className="min-w-0 py-1">
            <h3 className="text-lg font-semibold">
              Daftar Guru dengan Beban Ajar &lt; 24 Jam ({load.kurangJamCount} Guru Terdeteksi)
            </h3>
            <p className="text-sm text-muted">
              Prioritaskan penambahan jadwal KBM atau tugas ekuivalensi (Waka/Kaprog: 12 JP, Walas: 2 JP, Piket: 1 JP)
            </p>
          </div>
        }
        noPadding
      >
        <Table
          data={load.kurangJamList}
          name="Guru"
          columns={columns}
          card={(guru) => (
            <>
              <p className="font-semibold">{guru.nama}</p>
              <p className="text-sm text-muted">
                {guru.totalJamKumulatif} JP, kurang {guru.selisihKurang} JP
              </p>
              <p className="text-sm">
                <Advice missingJp={guru.selisihKurang} />
              </p>
            </>
          )}
          emptyMessage={
            load.memenuhiJamCount
              ? 'Luar biasa! Seluruh guru telah memenuhi kuota minimal 24 JP tatap muka & ekuivalensi.'
              : 'Belum ada guru. Tambahkan guru dan penugasan mengajarnya terlebih dahulu.'
          }
        />
      </HubCard>
    </div>
  )
}

/**
 * Serves as a column's `render` as it stands, so the value must be its first parameter.
 */
const hours = (count: number) => `${count} JP`

/**
 * A component and not a plain function, because it calls a hook: `columns` is built outside any
 * component, where `useJenjang` could not be called. Each cell renders it as an element, which
 * makes the call valid.
 */
const Advice = ({ missingJp }: { missingJp: number }) => adviceFor(missingJp, useJenjang().isJenjangSmk)

/**
 * Built once for the module, so the table gets the same array on each render.
 */
const columns: TableColumn<Short>[] = [
  {
    key: 'nama',
    label: 'Nama Guru',
    className: 'min-w-40',
    render: (nama, { status }) => (
      <>
        {nama}
        <span className="block text-sm font-normal text-muted">{status || '-'}</span>
      </>
    ),
  },
  {
    key: 'mapel',
    label: 'Mata Pelajaran',
    className: 'min-w-32 whitespace-normal',
    render: (mapel) => mapel || '-',
  },
  { key: 'totalJp', label: 'Jam Tatap Muka', className: 'min-w-22 whitespace-normal', align: 'right', render: hours },
  { key: 'ekuivalensiJp', label: 'Ekuivalensi', align: 'right', render: (count) => `+${hours(count)}` },
  { key: 'totalJamKumulatif', label: 'Total JP', align: 'right', render: hours },
  {
    key: 'selisihKurang',
    label: 'Kekurangan',
    align: 'right',
    // The minus sign is part of the text: `selisihKurang` counts as a positive gap, so 6 reads "-6
    // JP".
    render: (count) => <span className="font-semibold text-danger-ink">-{hours(count)}</span>,
  },
  {
    key: '_advice',
    label: 'Rekomendasi Tindakan',
    className: 'min-w-44 whitespace-normal',
    // The suggestion depends on the gap alone, so this column ignores its own value and reads the
    // row.
    render: (_, { selisihKurang }) => <Advice missingJp={selisihKurang} />,
  },
]
