import { useState } from 'react'

import { percentText } from '@/core/percent'
import { Checkbox } from '@/ui/controls/Checkbox'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { Tabular, type TabularColumn } from '@/ui/data/Tabular'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'
import { PersonPhoto } from '@/ui/people/PersonPhoto'

import type { KegiatanStats, TarunaRankingEntry } from './rules'
import { othersTied, rankingList, statusLetters, type RankingChoice } from './rules'

const scopes = [
  { value: 'global', label: 'Seluruh Sekolah' },
  { value: 'jurusan', label: 'Per Jurusan' },
  { value: 'kelas', label: 'Per Kelas' },
] as const

const medals: BadgeVariant[] = ['yellow', 'slate', 'orange']

/** The most disciplined cadets of the school, of a major or of a class. */
export function CadetRanking({ stats }: { stats: KegiatanStats }) {
  const [choice, setChoice] = useState<RankingChoice>({ scope: 'global', group: 'ALL', search: '', withAllTies: false })
  const choose = (change: Partial<RankingChoice>) => setChoice((before) => ({ ...before, ...change }))
  const { total_dinilai, kriteria } = stats.taruna_ranking?.ranking_metadata ?? {}
  const groups =
    choice.scope === 'kelas'
      ? [
          { value: 'ALL', label: 'Terbaik tiap kelas' },
          ...stats.by_kelas.map((one) => ({ value: one.kelas_id, label: one.nama_kelas })),
        ]
      : [
          { value: 'ALL', label: 'Terbaik tiap jurusan' },
          ...(stats.by_jurusan ?? []).map((one) => ({ value: one.jurusan_id, label: one.nama_jurusan })),
        ]

  const columns: TabularColumn<TarunaRankingEntry>[] = [
    {
      key: 'rank',
      label: '#',
      render: ({ rank = 0 }) => (medals[rank - 1] ? <Badge variant={medals[rank - 1]}>#{rank}</Badge> : `#${rank}`),
    },
    cadetColumn,
    {
      ...classColumn,
      render: (entry) => {
        const tie = othersTied(entry, choice)
        return (
          <>
            {classOf(entry)}
            {tie && (
              <button
                type="button"
                className="target block text-xs font-medium text-work-ink"
                onClick={() => choose({ group: tie.group })}
              >
                +{tie.others} lainnya →
              </button>
            )}
          </>
        )
      },
    },
    ...attendanceColumns,
  ]
  return (
    <>
      <div className="flex flex-wrap items-center gap-2 px-4 pb-3">
        <DebouncedSearchInput
          placeholder="Cari taruna, NIS, kelas..."
          value={choice.search}
          onChange={(search) => choose({ search })}
        />
        <Select
          aria-label="Lingkup peringkat"
          className="w-auto"
          options={scopes}
          value={choice.scope}
          onChange={(scope) => choose({ scope, group: 'ALL' })}
        />
        {choice.scope === 'global' ? (
          <Checkbox
            label="Tampilkan semua yang seri"
            checked={choice.withAllTies}
            onCheckedChange={(withAllTies) => choose({ withAllTies })}
          />
        ) : (
          <Select
            aria-label="Kelompok"
            className="w-auto max-w-full"
            options={groups}
            value={choice.group}
            onChange={(group) => choose({ group })}
          />
        )}
      </div>
      <Tabular
        compact
        className={cadetTable}
        columns={columns}
        data={rankingList(stats.taruna_ranking, choice)}
        rowKey={({ siswa_id }) => siswa_id}
        emptyMessage="Tidak ada taruna yang cocok."
      />
      {kriteria && (
        <p className="border-t px-4 py-2 text-xs text-muted">
          {total_dinilai !== undefined && `${total_dinilai} taruna dinilai. `}
          {kriteria}
        </p>
      )}
    </>
  )
}

export const cadetTable = 'whitespace-nowrap [&_:is(td,th)]:first:pl-4 [&_:is(td,th)]:last:pr-4'

const classOf = ({ nama_kelas, nama_jurusan }: TarunaRankingEntry) => (
  <>
    {nama_kelas ?? '-'}
    {nama_jurusan && <span className="block max-w-48 truncate text-xs text-muted">({nama_jurusan})</span>}
  </>
)

export const cadetColumn: TabularColumn<TarunaRankingEntry> = {
  key: 'cadet',
  label: 'Taruna',
  className: 'min-w-56',
  render: ({ nama_siswa, foto, nis }) => (
    <PersonPhoto showName size="sm" name={nama_siswa} foto={foto} subtitle={nis ?? undefined} />
  ),
}

export const classColumn: TabularColumn<TarunaRankingEntry> = { key: 'class', label: 'Kelas', render: classOf }

const percent = (value?: number) => (typeof value === 'number' ? percentText(value) : '-')

export const attendanceColumns: TabularColumn<TarunaRankingEntry>[] = [
  {
    key: 'attendance',
    label: 'Kehadiran',
    render: ({ persen_hadir, hadir = 0, total_sesi = 0 }) => `${percent(persen_hadir)} (${hadir}/${total_sesi})`,
  },
  { key: 'rollCalls', label: 'Apel', render: (entry) => percent(entry.persen_apel_pendukung) },
  {
    key: 'late',
    label: 'Terlambat',
    render: ({ terlambat, total_menit_terlambat }) =>
      terlambat ? `${terlambat}x (${total_menit_terlambat ?? 0}m)` : '—',
  },
  { key: 'letters', label: 'Rincian', render: statusLetters },
  {
    key: 'score',
    label: 'Skor',
    align: 'right',
    render: ({ skor_disiplin }) => <span className="font-semibold">{skor_disiplin ?? '-'}</span>,
  },
]
