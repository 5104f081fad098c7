import { useQuery } from '@tanstack/react-query'

import { optionsOf, recordQueries, toOptions } from '@/core/records'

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

export const useProgramOptions = () =>
  optionsOf(useQuery({ ...programKeahlianQueries.whole(), select: (rows) => toOptions(rows, programLabel) }))
