import { useKelasOptions } from '@/academic/classes/queries'
import { useMapelOptions } from '@/academic/subjects/queries'
import { useGuruOptions } from '@/teachers/queries'

import type { LessonNames } from './writes'

/** The classes, subjects and teachers that a lesson is made of. */
export function useLessonChoices() {
  const kelas = useKelasOptions()
  const mapel = useMapelOptions()
  const guru = useGuruOptions()

  /** What the views show of a choice, until the timetable has been read again. */
  function namesOf(kelasId: string, mapelId: string, guruId: string): LessonNames {
    const Kelas = kelas.rawList.find(({ id }) => id === kelasId)
    const Mapel = mapel.rawList.find(({ id }) => id === mapelId)
    const name = guru.rawList.find(({ id }) => id === guruId)?.nama_guru
    return {
      ...(Kelas && { Kelas }),
      ...(Mapel && { Mapel }),
      ...(name && { Guru: { id: guruId, nama_guru: name } }),
    }
  }
  return { kelas, mapel, guru, namesOf }
}

export type LessonChoices = ReturnType<typeof useLessonChoices>
