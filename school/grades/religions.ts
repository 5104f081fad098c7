// Each pupil is taught one religion. A class of several has as many such subjects.
import type { Records } from '../engine/store.ts'
import { finalOf, pupilsOf, subjectsOf, type Mapel, type Sheet, type Siswa } from './book.ts'

const names = [/kath?olik/i, /kristen|protestan/i, /islam/i, /hindu/i, /budd?ha/i, /kh?ong ?hu ?cu/i]
const religionIn = (words = '') => names.findIndex((name) => name.test(words))

export const isReligion = ({ nama_mapel }: Mapel) => /\bagama\b/i.test(nama_mapel)

/** Of a class's subjects, those that a pupil takes. */
export function takenBy<Subject extends { sheet: Sheet }>(records: Records, { id, agama }: Siswa, all: Subject[]) {
  const own = religionIn(agama ?? '')
  const taught = all.filter(({ sheet }) => isReligion(sheet.mapel))
  const isGraded = ({ sheet }: Subject) => finalOf(records, id, sheet) !== null
  const isFor = (religion: number) => taught.filter(({ sheet }) => religionIn(sheet.mapel.nama_mapel) === religion)
  // Many schools name their main one "Pendidikan Agama" alone.
  const [taken = own < 0 ? taught : []] = [own < 0 ? [] : isFor(own), taught.filter(isGraded), isFor(-1)].filter(
    ({ length }) => length,
  )
  return all.filter((one) => !taught.includes(one) || taken.includes(one) || isGraded(one))
}

/** Tells which pupils of a class take a subject. */
export function isTakenBy(records: Records, sheet: Sheet) {
  const { kelas, mapel, semester } = sheet
  if (!isReligion(mapel)) return () => true
  // Who teaches a small faith is often assigned to no class.
  const listed = new Map([...subjectsOf(records, kelas, semester), mapel].map((one) => [one.id, one]))
  const subjects = [...listed.values()].map((one) => ({ sheet: { ...sheet, mapel: one } }))
  return (siswa: Siswa) => takenBy(records, siswa, subjects).some((one) => one.sheet.mapel.id === mapel.id)
}

/** Who of a class takes a subject. */
export const takersOf = (records: Records, sheet: Sheet) =>
  pupilsOf(records, sheet.kelas, sheet.semester).filter(isTakenBy(records, sheet))
