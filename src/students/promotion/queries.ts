/*
 * Reads what the transition works on: the classes without a successor, the server's preview, and
 * the active classes joined with their majors. Both hooks pass a major's length and the school's
 * last grade to the same rule, and give no answer while the majors it depends on are still unread.
 */
import { queryOptions, useQuery } from '@tanstack/react-query'

import { kelasQueries } from '@/academic/classes/queries'
import { jurusanQueries } from '@/academic/majors/queries'
import { levelOf } from '@/academic/rules'
import { useJenjang } from '@/academic/state'

import { detectMissingClasses, previewTransition } from './api'
import { graduatingGrade, type MappedClass, type TransitionRequest } from './rules'

export const missingClassesQuery = () =>
  queryOptions({
    queryKey: ['kelas', 'missing-next-grade'],
    queryFn: detectMissingClasses,
    meta: { shows: ['jurusan'] },
  })

/**
 * The request is part of the key, so a changed mapping or year is a preview of its own. With no
 * cache time, one that nobody shows is dropped and asked for anew.
 */
export const previewQuery = (request: TransitionRequest) =>
  queryOptions({
    queryKey: ['siswa', 'transition-preview', request],
    queryFn: () => previewTransition(request),
    gcTime: 0,
  })

/** In which grade a major's students graduate: its own length decides, else the school's. */
export function useGraduatingGrade(jurusanId?: string | null) {
  const majors = useQuery({ ...jurusanQueries.whole(), enabled: !!jurusanId })
  const { jenjang, durasiSmk } = useJenjang()
  const lastGrade = levelOf({ jenjang, durasi_smk: durasiSmk }).tingkatMax
  const major = majors.data?.find(({ id }) => id === jurusanId)
  // Without a major the school's last grade is the answer at once; with one, the result stays
  // undefined until the majors are there.
  const isKnown = !jurusanId || !!majors.data
  return { ...majors, data: isKnown ? graduatingGrade(major?.durasi_jurusan, lastGrade) : undefined }
}

/** The active classes, each with its programme and whether it graduates. */
export function useMappedClasses() {
  const kelas = useQuery(kelasQueries.whole({ is_active: true, limit: 1000 }))
  const majors = useQuery(jurusanQueries.whole())
  const { jenjang, durasiSmk } = useJenjang()
  const lastGrade = levelOf({ jenjang, durasi_smk: durasiSmk }).tingkatMax
  const classes =
    majors.data &&
    kelas.data?.map((one): MappedClass => {
      // A class whose major is not found has no programme and graduates by the school's last
      // grade.
      const major = majors.data.find(({ id }) => id === one.jurusan_id)
      return {
        ...one,
        programId: major?.program_keahlian_id,
        programName: major?.ProgramKeahlian?.nama,
        graduates: one.tingkat >= graduatingGrade(major?.durasi_jurusan, lastGrade),
      }
    })
  // Reports the classes' query until it has data and then the majors', so one state covers both
  // reads.
  return { classes, read: kelas.data ? majors : kelas }
}
