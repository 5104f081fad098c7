/*
 * Works out at which post the desk stands, from the right to the main desk, the majors the user
 * heads and a choice kept in localStorage. The kept choice is a major's name, matched on each
 * render against the majors on offer, so a name that is no longer offered has no effect. Mode and
 * name are then validated and turned into the persona's settings.
 */
import { useState } from 'react'
import { z } from 'zod'

import { useHeadedMajors, useJurusanOptions } from '@/academic/majors/queries'

import { getPiketPersonaConfig, PRINT_PRESETS } from './rules'

export const piketPersonaConfigSchema = z.object({
  personaMode: z.enum(['UTAMA', 'JURUSAN']),
  selectedJurusanNama: z.string().max(50, 'Kode/Nama jurusan maksimal 50 karakter').optional(),
})

/** A choice that belongs to the computer at the desk, whoever sits there. */
function useKept(key: string) {
  const [value, setValue] = useState(() => localStorage.getItem(key) ?? '')
  function keep(next: string) {
    setValue(next)
    localStorage.setItem(key, next)
  }
  return [value, keep] as const
}

/** The paper in the desk's printer. */
export function useSlipPaper() {
  const [id, choose] = useKept('kelvora_piket_paper')
  // An unknown or missing id falls back to the second preset.
  return [PRINT_PRESETS.find((paper) => paper.id === id) ?? PRINT_PRESETS[1]!, choose] as const
}

export type Persona = ReturnType<typeof usePersona>

/** At which post the desk works. Whoever does not keep the main desk works at a department's. */
export function usePersona(mayKeepMainDesk: boolean) {
  const headed = useHeadedMajors()
  const [kept, choose] = useKept('kelvora_piket_jurusan')
  const majors = useJurusanOptions().rawList.map(({ id, singkatan, nama }) => ({ id, name: singkatan || nama }))
  const own = mayKeepMainDesk ? [] : majors.filter(({ id }) => headed.some(({ value }) => value === id))
  const offered = own.length ? own : majors
  // Whoever heads majors chooses among those and starts with the first: with A and B headed, a
  // kept C gives A. Without headed majors there is no such fallback, and nothing is chosen until a
  // kept name matches.
  const chosen = offered.find(({ name }) => name === kept) ?? own[0]
  const { data, error } = piketPersonaConfigSchema.safeParse({
    personaMode: chosen || !mayKeepMainDesk ? 'JURUSAN' : 'UTAMA',
    selectedJurusanNama: chosen?.name,
  })
  // Undefined as well when validation fails, for instance on a name of 51 characters; `problem`
  // then holds the message.
  const namaJurusan = data?.selectedJurusanNama
  return {
    ...getPiketPersonaConfig(data?.personaMode ?? 'JURUSAN', namaJurusan),
    namaJurusan,
    problem: error?.issues[0]?.message,
    choose,
    options: [
      ...(mayKeepMainDesk ? [{ value: '', label: 'Piket Utama Sekolah' }] : []),
      ...offered.map(({ name }) => ({ value: name, label: `Piket Jurusan ${name}` })),
    ],
  }
}
