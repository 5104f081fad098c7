/*
 * Ties both record APIs to the query cache and turns the whole lists into options for select
 * fields. The options come from the same queries as the lists, with labels made in `select`.
 */
import { useQuery } from '@tanstack/react-query'

import { optionsOf, recordQueries, toOptions } from '@/core/records'
import { useRoleFlags } from '@/core/rights'

import { jurusanApi, programKeahlianApi } from './api'
import { jurusanLabel, programLabel } from './rules'

export const programKeahlianQueries = recordQueries('program-keahlian', programKeahlianApi, {
  shows: ['jurusan', 'mapel'],
})
export const jurusanQueries = recordQueries('jurusan', jurusanApi, {
  shows: ['program-keahlian', 'kelas', 'mapel', 'struktur'],
})

export const useJurusanOptions = () =>
  optionsOf(useQuery({ ...jurusanQueries.whole(), select: (rows) => toOptions(rows, jurusanLabel) }))

/** The majors that the signed-in head of programme leads. */
export function useHeadedMajors() {
  const { isKaprog, kaprogUnitIds } = useRoleFlags()
  // Ids alone are not enough: without the role flag the answer is an empty list.
  return useJurusanOptions().options.filter(({ value }) => isKaprog && kaprogUnitIds.includes(value))
}

export const useProgramOptions = () =>
  optionsOf(useQuery({ ...programKeahlianQueries.whole(), select: (rows) => toOptions(rows, programLabel) }))
