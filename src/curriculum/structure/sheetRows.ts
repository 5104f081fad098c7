import { codeOf, isPkk, matching, nameOf, words } from './keywords'
import type { StrukturKurikulum } from './rules'
import {
  classifyMapelKelompok,
  fullKelompok,
  getMapelOrderRank,
  isOtherJurusanMapel,
  KELOMPOK,
  type KelompokMapel,
  type Major,
} from './subjects'

/** One subject with its weekly hours in every grade. */
export type SheetRow = {
  id: string
  nama: string
  kode: string
  kelompok: KelompokMapel
  urutan: number
  jp: Record<number, number>
}

const isInternship = matching(/PKL/, /prakt[ie]k kerja lapangan|pkl/)
const followsInternship = matching(/^KK|KK[- ]|PILIHAN/, /^kk |konsentrasi|pilihan/)

/** Grade 12 spends its first semester in industry, and has its vocational lessons in the second. */
export function getSemesterJp(nama: string, kode: string, tingkat: number, semester: 1 | 2, jp: number) {
  const subject = words(kode, nama)
  const only = isInternship(subject) ? 1 : followsInternship(subject) || isPkk(subject) ? 2 : semester
  return tingkat === 12 && only !== semester ? '-' : String(jp)
}

export const sumSemesterJp = (rows: Pick<SheetRow, 'nama' | 'kode' | 'jp'>[], tingkat: number, semester: 1 | 2) =>
  rows.reduce(
    (sum, { nama, kode, jp }) => sum + (Number(getSemesterJp(nama, kode, tingkat, semester, jp[tingkat] ?? 0)) || 0),
    0,
  )

export type SheetScope = { isByMajor: boolean; major?: Major; majors: Major[]; jenjang?: string }

/** The group in which the school has put a subject. What is summed must be listed, so one that nobody knows is none. */
const groupOf = ({ kelompok, Mapel }: StrukturKurikulum) => {
  const stored = kelompok || Mapel?.kelompok_mapel
  return Object.values(KELOMPOK).find((group) => !!stored && group === fullKelompok(stored))
}

/** The structure's rows, one for each subject, in the national order. A major's own row overrides that for all. */
function mergeSheetRows(rows: StrukturKurikulum[], { isByMajor, major, majors, jenjang }: SheetScope) {
  const isForeign = (row: StrukturKurikulum) =>
    isByMajor && !!major && isOtherJurusanMapel(row, true, majors.length ? majors : [major], major.id)
  const merged = new Map<string, SheetRow>()
  for (const row of rows) {
    const [nama, kode] = [nameOf(row), codeOf(row)]
    if (!nama || isForeign(row)) continue
    const id = row.mapel_id || kode || nama.toLowerCase()
    const kelompok = groupOf(row) ?? classifyMapelKelompok(kode, nama, jenjang)
    const line: SheetRow = merged.get(id) ?? { id, nama, kode, kelompok, urutan: row.urutan ?? 999, jp: {} }
    const isOwn = !!major && row.jurusan_id === major.id
    if (!line.jp[row.tingkat] || isOwn) line.jp[row.tingkat] = Number(row.jp_per_minggu) || 0
    merged.set(id, isOwn ? { ...line, kelompok } : line)
  }
  const rank = ({ nama, kode, kelompok }: SheetRow) =>
    getMapelOrderRank({ nama_mapel: nama, kode_mapel: kode, kelompok })
  return [...merged.values()]
    .map((row) =>
      row.kelompok === KELOMPOK.MULOK && !/muatan lokal/i.test(row.nama)
        ? { ...row, nama: `${row.nama} (Muatan Lokal)` }
        : row,
    )
    .sort((a, b) => rank(a) - rank(b) || a.nama.localeCompare(b.nama, 'id'))
}

export function sheetGroups(rows: StrukturKurikulum[], scope: SheetScope) {
  const merged = mergeSheetRows(rows, scope)
  const of = (...groups: KelompokMapel[]) => merged.filter(({ kelompok }) => groups.includes(kelompok))
  return { A: of(KELOMPOK.UMUM), B: of(KELOMPOK.KEJURUAN), C: of(KELOMPOK.PILIHAN, KELOMPOK.MULOK) }
}
