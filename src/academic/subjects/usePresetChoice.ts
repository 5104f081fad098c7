import { useQueries, useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { jurusanQueries } from '@/academic/majors/queries'
import { presetQueries } from '@/academic/presets/queries'
import type { MapelPreset } from '@/academic/presets/rules'
import { useJenjang } from '@/academic/state'
import { useAuthStore } from '@/core/session'

import { competencyOf, isGeneral, offeredPresets, presenceTest, productiveTag } from './presetRules'
import { mapelQueries } from './queries'

export type PresetChoice = ReturnType<typeof usePresetChoice>

/** The platform's subjects for this school, and which of them are ticked: at first those that schools usually take. */
export function usePresetChoice() {
  const school = useJenjang()
  const tenantId = useAuthStore(({ user }) => user?.tenant_id)
  const fresh = { staleTime: 0 }
  const subjects = useQuery({ ...mapelQueries.whole({ limit: 1000 }), ...fresh })
  const catalogue = useQuery(presetQueries.mapel(school.jenjang))
  const majors = useQuery({ ...jurusanQueries.whole({ limit: 100 }), ...fresh, enabled: school.isJenjangSmk })
  const competencies = [...new Set(majors.data?.map(competencyOf))].filter((key) => key !== undefined)
  const catalogues = useQueries({ queries: competencies.map(presetQueries.mapel) })
  const [ticks, setTicks] = useState<Record<string, boolean>>({})

  const national = offeredPresets(catalogue.data ?? [], school)
  const productive = catalogues.map(({ data = [] }) => data.filter(({ category }) => category === 'KEJURUAN'))
  const isPresent = presenceTest(subjects.data ?? [], tenantId ?? '')
  const usual = new Set(
    [...national.filter(isGeneral), ...productive.flat().filter((one) => productiveTag(one) !== 'Konsentrasi')].map(
      ({ id }) => id,
    ),
  )
  const isTicked = (preset: MapelPreset) => !isPresent(preset) && (ticks[preset.id] ?? usual.has(preset.id))
  return {
    /** What has to be read before anything can be chosen. */
    unread: [subjects, catalogue, ...(school.isJenjangSmk ? [majors] : [])].find(({ data }) => !data),
    /** More subjects are on their way, some of them ticked. */
    isGrowing: catalogues.some(({ isLoading }) => isLoading),
    national,
    /** The majors of a vocational school, some of which share a competency. */
    majors: (majors.data ?? []).map((jurusan) => {
      const key = competencyOf(jurusan)
      const place = key ? competencies.indexOf(key) : -1
      return { ...jurusan, key, query: catalogues[place], presets: productive[place] ?? [] }
    }),
    isPresent,
    isTicked,
    /** By the user, against what is ticked at first. */
    isChanged: Object.keys(ticks).length > 0,
    tick: (presets: MapelPreset[], isOn: boolean) =>
      setTicks((before) => ({ ...before, ...Object.fromEntries(presets.map(({ id }) => [id, isOn])) })),
    /** Ids of what is ticked. */
    chosen: [...new Set([...national, ...productive.flat()].filter(isTicked).map(({ id }) => id))],
  }
}
