/*
 * Derives from the user's roles which rows they may see, grade or examine. The row checks build on
 * each other: overseeing a row includes its industry grades, and those include its examination.
 * The result is memoized, so its functions stay the same until the roles or headed majors change.
 */
import { useMemo } from 'react'

import { useHeadedMajors } from '@/academic/majors/queries'
import { useRoleFlags } from '@/core/rights'

import type { NilaiPkl } from './rules'

export type GradeRights = ReturnType<typeof useGradeRights>

/** Whose grades the user sees and changes. */
export function useGradeRights() {
  const flags = useRoleFlags()
  const headsOne = useHeadedMajors().length < 2
  return useMemo(() => {
    const { isAdmin, isHubin, isKaprog, isKepsek, isWaliKelas, activeGuruId, kaprogJurusan, kaprogUnitIds } = flags
    const managesAll = isAdmin || isHubin || flags.can('hubin.pkl.manage')
    const seesAll = managesAll || isKepsek
    const majors = isKaprog ? kaprogUnitIds : []
    // Without the check for an id, a user who has none could match a row whose supervisor is
    // equally empty.
    const supervises = (row: NilaiPkl) => !!activeGuruId && row.pembimbing_id === activeGuruId
    const examines = (row: NilaiPkl) => !!activeGuruId && row.penguji_id === activeGuruId
    /** Assigns examiners, corrects grades and reviews claims. */
    const oversees = (row: NilaiPkl) => managesAll || majors.includes(row.jurusan_id)
    // Supervisors grade their own interns without overseeing them.
    const dudi = (row: NilaiPkl) => oversees(row) || supervises(row)
    // Whoever also leads the office works there for the whole school.
    const isHead = isKaprog && !managesAll
    return {
      managesAll,
      seesAll,
      isHead,
      /** Of whoever heads two majors, none. */
      major: isHead && headsOne ? kaprogJurusan : undefined,
      isOverseer: managesAll || isKaprog,
      seesOthers: !!activeGuruId && (managesAll || isKaprog || isWaliKelas),
      supervises,
      examines,
      oversees,
      sees: (row: NilaiPkl) => seesAll || dudi(row) || flags.walikelasKelasIds.includes(row.kelas_id),
      dudi,
      // An examiner gets the examination but, by that alone, not the industry grades.
      sidang: (row: NilaiPkl) => dudi(row) || examines(row),
    }
  }, [flags, headsOne])
}
