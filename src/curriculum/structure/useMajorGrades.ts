import { levelOf } from '@/academic/rules'
import { useJenjang } from '@/academic/state'
import { graduatingGrade } from '@/students/promotion/rules'

import type { Major } from './subjects'

/** Tells the grades of a major, which may last longer than the school's others; without one, those of the school. */
export function useMajorGrades() {
  const { jenjang, durasiSmk, tingkatList } = useJenjang()
  const lastGrade = levelOf({ jenjang, durasi_smk: durasiSmk }).tingkatMax
  return (major?: Major) =>
    major ? tingkatList.filter((grade) => grade <= graduatingGrade(major.durasi_jurusan, lastGrade)) : tingkatList
}
