import { useQuery } from '@tanstack/react-query'
import { lazy, useState } from 'react'

import { HubCard } from '@/ui/cards/Hub'
import { AppButton } from '@/ui/controls/AppButton'
import { Table, type TableColumn } from '@/ui/data/Table'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { Badge } from '@/ui/feedback/Badge'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'
import { OnDemand } from '@/ui/form/OnDemand'

import { editionShortLabel } from './editions'
import { ukkQueries } from './queries'
import { recapOf, yearStatusLabel, type Exam, type UkkSettingsSummary } from './rules'

const UkkSettingsForm = lazy(() => import('./UkkSettingsForm'))

type Props = { exam: Exam; readOnly: boolean; activeTahunAjaran: string }

const dot = (colour: string) => <span aria-hidden className={`inline-block size-2 rounded-full ${colour}`} />

const stateOf = (row: UkkSettingsSummary) =>
  row.edisi_pedoman || row.skema_sertifikasi ? (
    <>{dot('bg-green-solid')} Tersimpan</>
  ) : (
    <>{dot('bg-neutral-line')} Belum diatur</>
  )

const editionOf = ({ edisi_pedoman: id }: UkkSettingsSummary) => (
  <Badge
    variant={id ? (({ 2026: 'green', 2025: 'blue' } as const)[id] ?? 'amber') : 'neutral'}
    className="h-auto whitespace-normal"
  >
    {editionShortLabel(id)}
  </Badge>
)

/** The major's settings, year by year. */
export default function UkkSettingsRecap({ exam, readOnly, activeTahunAjaran }: Props) {
  const summary = useQuery(ukkQueries.settingsOfAllYears(exam.jurusanId))
  const [year, edit] = useState<string>()
  const rows = summary.data && recapOf(summary.data, exam.year)
  const yearOf = ({ tahun_ajaran }: UkkSettingsSummary) => (
    <>
      <p className="font-medium whitespace-nowrap">
        {tahun_ajaran} {tahun_ajaran === activeTahunAjaran && dot('bg-work')}
      </p>
      <p className="text-sm font-normal whitespace-nowrap text-muted">
        {yearStatusLabel(tahun_ajaran, activeTahunAjaran)}
      </p>
    </>
  )
  const editButton = ({ tahun_ajaran }: UkkSettingsSummary, text: string) =>
    !readOnly && (
      <AppButton
        size="sm"
        variant="outline"
        title={`Edit pengaturan TA ${tahun_ajaran}`}
        onClick={() => edit(tahun_ajaran)}
      >
        {text}
      </AppButton>
    )
  const columns: TableColumn<UkkSettingsSummary>[] = [
    { key: 'tahun_ajaran', label: 'Tahun Ajaran', className: 'min-w-32', render: (_, row) => yearOf(row) },
    { key: '_status', label: 'Status', className: 'whitespace-nowrap', render: (_, row) => stateOf(row) },
    { key: 'edisi_pedoman', label: 'Edisi Regulasi', render: (_, row) => editionOf(row) },
    {
      key: 'skema_sertifikasi',
      label: 'Skema Sertifikasi',
      className: 'whitespace-normal',
      render: (text) => text || 'Belum diatur',
    },
    {
      key: 'judul_penugasan_id',
      label: 'Judul Penugasan',
      className: 'whitespace-normal',
      render: (text) => text || 'Belum diatur',
    },
    {
      key: 'unit_kompetensi_count',
      label: 'Unit',
      className: 'whitespace-nowrap',
      render: (count) => (count ? `${count} Unit` : '—'),
    },
    { key: '_aksi', label: 'Aksi', render: (_, row) => editButton(row, 'Edit') },
  ]
  return (
    <HubCard
      noPadding
      title={`Rekap Konfigurasi UKK — ${exam.jurusanNama}`}
      subtitle={rows && `${summary.data.length} dari ${rows.length} tahun dikonfigurasi`}
    >
      {summary.isLoading ? (
        <LoadingIndicator text="Memuat rekap pengaturan..." />
      ) : (
        <Table
          name="Rekap pengaturan"
          data={{ ...summary, data: rows }}
          rowKey={(row) => row.tahun_ajaran}
          rowClassName={(row) => row.tahun_ajaran === activeTahunAjaran && 'bg-work-soft'}
          columns={columns}
          card={(row) => (
            <UnfoldingCard
              title={`TA ${row.tahun_ajaran}`}
              badge={row.tahun_ajaran === activeTahunAjaran && dot('bg-work')}
              line={
                <>
                  {stateOf(row)} • {yearStatusLabel(row.tahun_ajaran, activeTahunAjaran)}
                </>
              }
            >
              <p>{row.unit_kompetensi_count ? `${row.unit_kompetensi_count} Unit SKKNI` : '0 Unit'}</p>
              <p>Regulasi: {editionOf(row)}</p>
              <p>Skema: {row.skema_sertifikasi || '—'}</p>
              <p>Judul Penugasan: {row.judul_penugasan_id || '—'}</p>
              <p>{editButton(row, 'Edit Konfigurasi')}</p>
            </UnfoldingCard>
          )}
        />
      )}
      <p className="flex flex-wrap gap-x-4 border-t px-4 py-2 text-sm text-muted">
        <span>{dot('bg-work')} Tahun Aktif Berjalan</span>
        <span>{dot('bg-green-solid')} Konfigurasi tersimpan</span>
        <span>{dot('bg-neutral-line')} Belum dikonfigurasi</span>
      </p>
      <OnDemand>{year && <UkkSettingsForm exam={{ ...exam, year }} onClose={() => edit(undefined)} />}</OnDemand>
    </HubCard>
  )
}
