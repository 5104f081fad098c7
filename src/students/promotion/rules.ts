import { nameCore } from './years'

export * from './years'

export const LULUS = 'LULUS'

export type MappedClass = {
  id: string
  nama_kelas: string
  tingkat: number
  jurusan_id: string | null
  programId?: string | null
  programName?: string
  graduates: boolean
}
/** For each class its target's id, `LULUS`, or nothing yet. */
export type ClassMapping = Record<string, string>
export type MissingClass = { sourceKelasId: string; sourceTingkat: number; suggestedNama: string }
export type TransitionRequest = Record<'tahunPelajaranLamaId' | 'tahunPelajaranBaruId', string> & {
  mappingKelas: { kelasLamaId: string; kelasBaruId: string | null; isLulus: boolean }[]
}
type Counts = Record<'naik' | 'lulus' | 'dilewati', number>
export type Overlooked = Record<'id' | 'nama_siswa' | 'nama_kelas', string> & { ditahan: boolean }
/** What the server has counted, if it counts. */
export type TransitionOutcome = Partial<Counts> & {
  /** How many of each class go on. */
  classes?: (Counts & { id: string })[]
  /** Students whom a finalised meeting has decided otherwise about. */
  menungguPleno?: number
  /** Students whom a finalised meeting has judged without a decision. Who fails is kept back until there is one. */
  belumDiputuskan?: Overlooked[]
  /** Students who stay in their class by their report card, where no meeting has decided about them. */
  tinggalMenurutRapor?: Omit<Overlooked, 'ditahan'>[]
  /** Students who have been set aside for a while. They come back into the class in which they were. */
  tidakAktif?: Omit<Overlooked, 'ditahan'>[]
}

const byName = (a: MappedClass, b: MappedClass) => a.nama_kelas.localeCompare(b.nama_kelas)
const programOf = ({ programId, jurusan_id }: MappedClass) => programId ?? jurusan_id ?? 'general'
const trailingNumber = ({ nama_kelas }: MappedClass) => /(\d+)\s*$/.exec(nama_kelas)?.[1]

/** Proposes a target for every class that has one. Two classes may come to share it. */
export function autoMap(sources: MappedClass[], pool: MappedClass[]): ClassMapping {
  const mapping: ClassMapping = {}
  for (const source of sources) {
    const groupIn = (classes: MappedClass[], tingkat: number) =>
      classes.filter((one) => one.tingkat === tingkat && programOf(one) === programOf(source)).sort(byName)
    const candidates = groupIn(pool, source.tingkat + 1)
    const free = candidates.filter(({ id }) => !Object.values(mapping).includes(id))
    const target =
      free.find(({ nama_kelas }) => nameCore(nama_kelas) === nameCore(source.nama_kelas)) ??
      free.find((one) => trailingNumber(source) && trailingNumber(one) === trailingNumber(source)) ??
      free[groupIn(sources, source.tingkat).indexOf(source)] ??
      free.at(-1) ??
      candidates[0]
    if (source.graduates) mapping[source.id] = LULUS
    else if (target) mapping[source.id] = target.id
  }
  return mapping
}

export function targetOptions(source: MappedClass, pool: MappedClass[], mapping: ClassMapping) {
  const graduation = { value: LULUS, label: 'LULUS / ALUMNI' }
  if (source.graduates) return [graduation]
  const next = pool.filter(({ tingkat }) => tingkat === source.tingkat + 1).sort(byName)
  if (!next.length)
    return [{ value: '', label: `— Kelas ${source.tingkat + 1} belum ada, buat dulu —`, group: 'Perhatian' }]
  const users = new Map(
    Object.entries(mapping)
      .filter(([from]) => from !== source.id)
      .map(([from, to]) => [to, pool.find(({ id }) => id === from)?.nama_kelas ?? 'Kelas lain']),
  )
  const entry =
    (group: string) =>
    ({ id, nama_kelas }: MappedClass) => ({
      value: id,
      group,
      label: users.has(id) ? `${nama_kelas} (⚠️ Dipakai ${users.get(id)})` : nama_kelas,
    })
  const same = next.filter((one) =>
    source.programId ? one.programId === source.programId : one.jurusan_id === source.jurusan_id,
  )
  const sameGroup = source.programId
    ? `Program Keahlian: ${same[0]?.programName || 'Sama'}`
    : source.jurusan_id
      ? 'Jurusan Sama'
      : `Kelas ${source.tingkat + 1}`
  return [
    ...same.map(entry(sameGroup)),
    ...next.filter((one) => !same.includes(one)).map(entry('Program Keahlian Lain')),
    graduation,
  ]
}
