/*
 * Shows the ranking of cadets with a search, a choice of scope and a way to those who share a
 * place. One `choice` object holds all filters; `rankingList` derives the rows from it and
 * `othersTied` the link beside a class. Each control changes that object through `choose`, so the
 * rows, the options and the link follow from the same state.
 */
import { useState } from 'react'

import { Checkbox } from '@/ui/controls/Checkbox'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { Filters } from '@/ui/data/Filters'

import { CadetTable } from './CadetTable'
import type { KegiatanStats, TarunaRankingEntry } from './rules'
import { othersTied, rankingList, type RankingChoice } from './rules'

const scopes = [
  { value: 'global', label: 'Seluruh Sekolah' },
  { value: 'jurusan', label: 'Per Jurusan' },
  { value: 'kelas', label: 'Per Kelas' },
] as const

/**
 * Also what clearing the filters restores. It has no `search`, so the text typed by the user
 * survives the clearing.
 */
const wholeSchool = { scope: 'global', group: 'ALL', withAllTies: false } as const

/** The most disciplined cadets of the school, of a major or of a class. */
export function CadetRanking({ stats }: { stats: KegiatanStats }) {
  const [choice, setChoice] = useState<RankingChoice>({ ...wholeSchool, search: '' })
  // Merges into the latest state, not the one of this render, so a delayed search cannot undo a
  // scope that was picked in the meantime.
  const choose = (change: Partial<RankingChoice>) => setChoice((before) => ({ ...before, ...change }))
  const { total_dinilai, kriteria } = stats.taruna_ranking?.ranking_metadata ?? {}
  // 'ALL' comes first and stands for the best of every group. The groups of majors are also built
  // for the global scope, where their select is hidden. Changing the scope resets the group to
  // 'ALL', because the id of a class would match no major.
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

  // Returns nothing to draw when `othersTied` finds no tie. With `others` at 3 the button reads
  // "+3 lainnya →", and pressing it changes just the group to the one named by the tie; scope and
  // search stay.
  function tieOf(entry: TarunaRankingEntry) {
    const tie = othersTied(entry, choice)
    return (
      tie && (
        <button
          type="button"
          className="target shrink-0 text-left text-sm font-medium text-work-ink"
          onClick={() => choose({ group: tie.group })}
        >
          +{tie.others} lainnya →
        </button>
      )
    )
  }
  // The search is not counted as a filter, and the count given to `Filters` is 0 or 1, however
  // many choices differ. A group needs no test of its own here, since its select appears outside
  // the global scope.
  const isNarrowed = choice.scope !== 'global' || choice.withAllTies
  return (
    <>
      <CadetTable
        isRanked
        data={rankingList(stats.taruna_ranking, choice)}
        tieOf={tieOf}
        emptyMessage="Tidak ada taruna yang cocok."
        toolbarLeft={
          <>
            <DebouncedSearchInput
              placeholder="Cari taruna, NIS, kelas..."
              value={choice.search}
              onChange={(search) => choose({ search })}
            />
            <Filters count={Number(isNarrowed)} onClear={() => choose(wholeSchool)}>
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
            </Filters>
          </>
        }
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
