import { fileWord } from '@/core/fileNames'
import type { WaliKelasAssignment } from '@/dashboards/homeroom/rules'

/** One Monday's flag ceremony: who leads it, and which class carries it out. */
export type PembinaUpacara = {
  id: string
  tahun_pelajaran_id: string
  semester_id: string
  tanggal: string
  guru_utama_id: string
  guru_pengganti_id: string
  kelas_petugas_id: string
  tema_amanat: string
  /** `SELESAI`, `DIGANTIKAN`, `DIBATALKAN`; anything else is still to be held. */
  status: string
  GuruUtama: { id?: string; nama_guru: string; nip?: string | null } | null
  GuruPengganti: { nama_guru: string } | null
  KelasPetugas: { id?: string; nama_kelas: string } | null
}

export type CeremonyFilter = { tahun_pelajaran_id?: string; semester_id?: string; startDate?: string; endDate?: string }

export const ceremonyStatuses = [
  { value: 'TERJADWAL', label: 'Dijadwalkan', colour: 'neutral' },
  { value: 'SELESAI', label: 'Terlaksana', colour: 'success' },
  { value: 'DIGANTIKAN', label: 'Digantikan', colour: 'warning' },
  { value: 'DIBATALKAN', label: 'Dibatalkan', colour: 'danger' },
] as const

export const ceremonyStatusOf = (status: string) =>
  ceremonyStatuses.find(({ value }) => value === status) ?? ceremonyStatuses[0]

export const ceremonyFileName = (year?: string, semester?: string) =>
  `Jadwal_Pembina_Upacara_${fileWord(year || 'TA')}_${fileWord(semester || 'Sem')}.pdf`

/** Somebody who may lead a ceremony. What is known besides the name depends on the group. */
export type Candidate = {
  guru_id: string
  nama_guru: string
  nip?: string | null
  jabatan?: string | null
  kelas_id?: string | null
  nama_kelas?: string | null
  jenis_ptk?: string | null
}

export type CandidateGroup = 'waka' | 'waliKelas' | 'guruBiasa'
export type PembinaUpacaraCandidateGroups = Record<CandidateGroup, Candidate[]>

type Teacher = { id: string; nama_guru: string; nip?: string | null }

/** Where no homeroom teachers or no other teachers are proposed, the school's own lists stand in. */
export function completeCandidates(
  sent: Partial<PembinaUpacaraCandidateGroups> | undefined,
  homerooms: WaliKelasAssignment[],
  teachers: Teacher[],
): PembinaUpacaraCandidateGroups {
  const waliKelas = sent?.waliKelas?.length
    ? sent.waliKelas
    : homerooms
        .filter(({ guru_id }) => guru_id)
        .map(({ guru_id, kelas_id, Guru, Kelas }): Candidate => ({
          guru_id,
          nama_guru: Guru?.nama_guru || 'Guru Belum Terdaftar',
          nip: Guru?.nip,
          kelas_id: kelas_id ?? undefined,
          nama_kelas: Kelas?.nama_kelas || 'Kelas Binaan',
        }))
  const guruBiasa = sent?.guruBiasa?.length
    ? sent.guruBiasa
    : teachers
        .filter(({ id }) => !waliKelas.some(({ guru_id }) => guru_id === id))
        .map(({ id, nama_guru, nip }) => ({ guru_id: id, nama_guru, nip }))
  return { waka: sent?.waka ?? [], waliKelas, guruBiasa }
}

/** Who is ticked in several groups takes one turn, in the first of them. */
export const turnsOf = (ticked: PembinaUpacaraCandidateGroups) =>
  [...ticked.waka, ...ticked.waliKelas, ...ticked.guruBiasa].filter(
    (one, index, all) => all.findIndex(({ guru_id }) => guru_id === one.guru_id) === index,
  )

export type RotationBody = {
  tahun_pelajaran_id: string
  semester_id: string
  /** In the order of their turns. */
  guru_ids: string[]
  /** Also gives away the Mondays whose ceremony is only scheduled. */
  overwrite: boolean
}

/** How the coach and the duty class are reminded by WhatsApp. */
export type CeremonyWaConfig = { enabled: boolean; targetGroupId: string; targetGroupName: string }

export type WaGroup = { id: string; name: string }
