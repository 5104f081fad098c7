/*
 * Turns the choice made in a form into the classes, majors and colleagues that a bank reaches, and
 * into what stands in its way. Five queries feed plain derivations that run again on each render:
 * assignments and duties give the owner's classes, other banks of the same subject and event give
 * what is taken, and the ticked ids are then cut down to what still fits. The target itself stays
 * with the caller. What comes back is lists to show, a complaint or undefined, and a `scope` in
 * which empty parts are null.
 */
import { useQuery } from '@tanstack/react-query'

import { useKelasOptions } from '@/academic/classes/queries'
import { useJurusanOptions } from '@/academic/majors/queries'
import { useTeacherCbtDutyStatus } from '@/exams/bank-duties/queries'
import { parseTingkatNumber } from '@/exams/exam-kinds/rules'
import { cbtQueries } from '@/exams/queries'
import { isDailyTest, type BankSoal } from '@/exams/rules'
import { guruMapelQueries } from '@/teachers/assignments/queries'

import { buildBankOccupancy, distinct, majorCodeOf, type BankMode } from './rules'

/** Whom a bank is for, as the form's first step has it. */
export type BankTarget = {
  mode: BankMode
  kind: string
  guru_id: string
  mapel_id: string
  unit_pengajaran_id: string
  tingkat: string
  /**
   * Decides whether colleagues count at all: without it their classes, rows and majors are left
   * out and `contributors` is empty.
   */
  isShared: boolean
  /** The owner's and the colleagues' alike. */
  kelasIds: string[]
  /**
   * Gives the colleagues' majors only while no class of theirs is chosen, but in shared mode goes
   * into `contributors` either way.
   */
  teacherIds: string[]
  /** Counts where the owner has no classes to choose from. */
  majors: string[]
}

type BankPeriod = { tahun_pelajaran_id?: string; semester_id?: string; event_id?: string }
export type TargetFacts = ReturnType<typeof useBankTarget>

/** What can be chosen for a subject and grade, what is covered already, and what the choice comes to. */
export function useBankTarget(target: BankTarget, { event_id, ...period }: BankPeriod, bank?: BankSoal) {
  const { guru_id, mapel_id, tingkat, isShared, kelasIds } = target
  const [kelas, jurusan, duties] = [useKelasOptions(), useJurusanOptions(), useTeacherCbtDutyStatus(guru_id)]
  // Without a subject nothing is asked for, and `rows` falls back to an empty list.
  const assignments = useQuery({ ...guruMapelQueries.list({ mapel_id, ...period }), enabled: !!mapel_id })
  // An event's papers may be older than the year.
  const banks = useQuery(cbtQueries.banks(event_id ? { event_id } : { tahun_pelajaran_id: period.tahun_pelajaran_id }))
  const reads = [kelas, jurusan, duties, assignments, banks]

  const grade = parseTingkatNumber(tingkat)
  const rows = assignments.data ?? []
  const codeOf = (id?: string | null) => majorCodeOf(jurusan.rawList.find((major) => major.id === id))
  // A grade that does not parse to a number above zero lets the classes of all grades through.
  const classes = kelas.rawList
    .filter((row) => !grade || row.tingkat === grade)
    .map(({ id, nama_kelas, jurusan_id }) => ({
      id,
      name: nama_kelas,
      major: codeOf(jurusan_id),
      majorId: jurusan_id ?? '',
    }))
  const classesOf = (guruId: string) =>
    classes.filter(({ id }) => rows.some((row) => row.guru_id === guruId && row.kelas_id === id))
  const taught = duties.items.filter((duty) => duty.mapelId === mapel_id && (!grade || duty.tingkat === grade))
  // Duties name their classes instead of giving ids, so the match is by name. A class that only
  // the duties know of still becomes the owner's.
  const byTimetable = classes.filter(({ name }) => taught.some(({ rombelNames }) => rombelNames.includes(name)))
  // Both lists hold the very objects of `classes`, which the `includes` calls below rely on, as
  // they compare by identity.
  const ownClasses = distinct([...classesOf(guru_id), ...byTimetable])
  const taughtMajors = distinct(taught.flatMap(({ teachingJurusanIds }) => teachingJurusanIds.map(codeOf))).filter(
    Boolean,
  )

  // Null and a missing event count as the same: without an event, a bank with `event_id` null
  // stays and one with an event drops out.
  const rivals = (banks.data ?? []).filter(
    (other) => other.mapel_id === mapel_id && (other.event_id ?? undefined) === event_id,
  )
  const masters = buildBankOccupancy({
    existingBanks: rivals.filter((other) => other.guru_id !== guru_id && !isDailyTest(other)),
    currentEditingBankId: bank?.id,
    targetTingkat: tingkat,
    currentGuruId: guru_id,
    isSharedMode: isShared,
  })
  const coverOf = ({ major, majorId }: (typeof classes)[number]) =>
    masters.getOccupiedInfo(major) ?? masters.getOccupiedInfo(majorId)
  // A committee's paper does not stand in the way of a teacher's own daily tests.
  const covered = target.mode === 'TERPUSAT_MASSAL' && tingkat ? ownClasses.filter(coverOf) : []
  // Two papers of a teacher's own for one class, and it might sit the wrong one.
  const papers = rivals.filter((other) => other.guru_id === guru_id && other.id !== bank?.id && !isDailyTest(other))
  const supplied = target.mode === 'TERPUSAT_MASSAL' ? papers.flatMap((paper) => paper.target_kelas_ids ?? []) : []
  // Locked only when each of the owner's classes is covered: 3 of 3 gives the name found for the
  // first one, 2 of 3 gives undefined, and so does having no classes.
  const lockedBy = covered.length && covered.length === ownClasses.length ? coverOf(covered[0]!)?.guruName : undefined

  // Ids left over from another grade find no row here, so they fall away without the form having
  // to clear them.
  const chosen = classes.filter(({ id }) => kelasIds.includes(id))
  // In shared mode the owner takes part with all their classes, ticked or not.
  const own = isShared ? ownClasses : chosen.filter((one) => ownClasses.includes(one))
  const colleagueClasses = isShared ? chosen.filter((one) => !ownClasses.includes(one)) : []
  // Chosen classes outweigh chosen teachers: one colleague's class is enough for `teacherIds` to
  // be ignored here.
  const colleagueRows = rows.filter((row) =>
    colleagueClasses.length
      ? colleagueClasses.some(({ id }) => id === row.kelas_id)
      : target.teacherIds.includes(row.guru_id),
  )
  // Classes settle the majors where the owner has some. Otherwise a shared bank takes all taught
  // majors, and an unshared one those picked in the form.
  const ownMajors = ownClasses.length ? own.map(({ major }) => major) : isShared ? taughtMajors : target.majors
  const theirMajors = colleagueRows.map((row) =>
    row.kelas_id ? classes.find(({ id }) => id === row.kelas_id)?.major : codeOf(row.jurusan_id),
  )
  const majors = distinct([...ownMajors, ...(isShared ? theirMajors : [])]).filter((code): code is string => !!code)
  // One major fills both `jurusan_id` and `target_jurusan_ids`. Two leave `jurusan_id` null and
  // stand in the list alone.
  const majorIds = jurusan.rawList.filter((major) => majors.includes(majorCodeOf(major))).map(({ id }) => id)
  const targetClasses = [...own, ...colleagueClasses].map(({ id }) => id)

  function complaint() {
    // An unfinished form is no mistake yet, and a locked one is reported through `lockedBy`.
    if (isShared || !mapel_id || !tingkat || lockedBy) return undefined
    if (ownClasses.length) return own.length ? undefined : 'Pilih minimal 1 kelas binaan Anda sebagai sasaran naskah.'
    if (taughtMajors.length)
      return majors.length ? undefined : 'Pilih minimal 1 jurusan binaan Anda sebagai sasaran naskah.'
    // Speaks up only for a teacher who has the subject at some other grade. One without any duty
    // for it gets no complaint.
    const teachesIt = duties.items.some((duty) => duty.mapelId === mapel_id)
    return teachesIt && !taught.length ? `Anda tidak mengajar mata pelajaran ini di Tingkat ${tingkat}.` : undefined
  }

  return {
    read: {
      isLoading: reads.some(({ isLoading }) => isLoading),
      isError: reads.some(({ isError }) => isError),
      isFetching: false,
      // Asks again for the reads that failed, and for the banks in any case. Only the banks'
      // promise is returned, so awaiting it does not wait for the others.
      refetch: () => {
        for (const read of reads) if (read.isError) void read.refetch()
        return banks.refetch()
      },
    },
    rows,
    classesOf,
    ownClasses,
    own,
    colleagueClasses,
    covered,
    supplied,
    taughtMajors,
    majors,
    rivals,
    lockedBy,
    allMajors: jurusan.rawList.map(majorCodeOf),
    knownBanks: banks.data ?? [],
    hasDuties: duties.items.some((duty) => duty.mapelId === mapel_id),
    complaint: complaint(),
    contributors: isShared
      ? distinct([...target.teacherIds, ...colleagueRows.map((row) => row.guru_id)]).filter((id) => id !== guru_id)
      : [],
    scope: {
      jurusan: majors.join(', ') || null,
      jurusan_id: majorIds.length === 1 ? majorIds[0] : null,
      target_jurusan_ids: majorIds.length ? majorIds : null,
      target_kelas_ids: targetClasses.length ? targetClasses : null,
    },
  }
}
