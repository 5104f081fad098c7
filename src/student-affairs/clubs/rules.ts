import { ALL_DAY_CODES, formatPukul, getDayLabel } from '@/core/dates'
import { addDays, weekdayIndex } from '@/core/days'
import { dayOf } from '@/core/records'
import { getTenantToday } from '@/core/time'
import { daysOf, durationText, isExtracurricular, plain } from '@/schedule/activities/rules'
import { hasEnded, isInWeek, type JadwalKegiatan } from '@/schedule/rules'
import type { JenisKegiatan } from '@/student-affairs/activity-types/rules'

/** A student in one club. `id` is the membership's own. */
export type AnggotaEskul = Record<'id' | 'siswa_id' | 'nama_siswa' | 'jenis_kegiatan_id' | 'eskul_nama', string> &
  Partial<Record<'nis' | 'kelas_id' | 'nama_kelas', string | null>>

/** A teacher who coaches one club. `id` is the assignment's own. */
export type PembinaEskul = Record<'id' | 'guru_id' | 'nama_guru', string> &
  Partial<Record<'nip' | 'jenis_kegiatan_id' | 'eskul_nama', string | null>>

/** A student who can join a club. `id` is that of the enrolment. */
export type EskulSiswaChoice = Record<'id' | 'siswa_id' | 'nama_siswa', string> &
  Partial<Record<'nis' | 'nama_kelas', string | null>>

export const activeClubs = (types: JenisKegiatan[]) =>
  types.filter(({ tipe, aktif }) => tipe === 'ESKUL' && aktif !== false)

/** Also those that have ended, with their attendance. */
export const practicesOf = (schedules: JadwalKegiatan[], types: JenisKegiatan[]) =>
  schedules.filter((schedule) => isExtracurricular(schedule, types))

export const formatDurationLabel = (start?: string | null, end?: string | null) => durationText(start, end, 'short')

/** Schedules know their club only by its name. */
export const coachesOf = ({ nama }: { nama: string }, coaches: PembinaEskul[]) =>
  coaches.filter(({ eskul_nama }) => plain(eskul_nama) === plain(nama))

export const coachNames = (club: { nama: string }, coaches: PembinaEskul[]) =>
  coachesOf(club, coaches)
    .map(({ nama_guru }) => nama_guru)
    .join(', ')

/** By id alone: a namesake of the coach has no say. */
export const isCoachOf = (club: { nama: string }, coaches: PembinaEskul[], guruId?: string | null) =>
  !!guruId && coachesOf(club, coaches).some(({ guru_id }) => guru_id === guruId)

/** Only marks a card, so the name is enough. */
export const isOwnAssignment = (coach: PembinaEskul, guruId?: string | null, fullName?: string) =>
  coach.guru_id === guruId || (!!fullName && plain(coach.nama_guru) === plain(fullName))

export const daysText = (schedule: JadwalKegiatan) =>
  daysOf(schedule)
    .map((day) => getDayLabel(day))
    .join(', ') || 'Mingguan'

/** Today, if it is held today. */
export function latestPractice(schedule: JadwalKegiatan) {
  const today = getTenantToday()
  const last = hasEnded(schedule, today) ? dayOf(schedule.berlaku_sampai) : today
  const week = [0, 1, 2, 3, 4, 5, 6].map((n) => addDays(last, -n))
  return week.find((day) => daysOf(schedule).includes(ALL_DAY_CODES[weekdayIndex(day)]!)) ?? last
}

export const hoursText = ({ waktu_mulai, waktu_selesai }: JadwalKegiatan) =>
  `${formatPukul(waktu_mulai)}–${waktu_selesai ? formatPukul(waktu_selesai) : 'Selesai'}`

export type ClubLists = {
  types: JenisKegiatan[]
  members: AnggotaEskul[]
  coaches: PembinaEskul[]
  schedules: JadwalKegiatan[]
}

const firstDay = (schedule: JadwalKegiatan) => ALL_DAY_CODES.findIndex((day) => daysOf(schedule).includes(day))

/** The overview's figures and lists, of the clubs that go on. Somebody who is in several counts once. */
export function clubOverview({ types, members, coaches, schedules }: ClubLists) {
  const clubs = activeClubs(types)
  const practices = practicesOf(schedules, types)
    .filter((practice) => isInWeek(practice, getTenantToday()))
    .toSorted((a, b) => firstDay(a) - firstDay(b))
  const ids = new Set(clubs.map(({ id }) => id))
  const inClubs = members.filter(({ jenis_kegiatan_id }) => ids.has(jenis_kegiatan_id))
  const leading = clubs.flatMap((club) => coachesOf(club, coaches))
  return {
    total_ekskul: clubs.length,
    total_anggota: new Set(inClubs.map(({ siswa_id }) => siswa_id)).size,
    total_pembina: new Set(leading.map(({ guru_id }) => guru_id)).size,
    kegiatan_aktif: clubs.map(({ id, nama }) => ({
      id,
      nama,
      pembina: coachNames({ nama }, coaches),
      jadwal:
        practices
          .filter((practice) => plain(practice.nama) === plain(nama))
          .map((practice) => `${daysText(practice)} (${hoursText(practice)})`)
          .join('; ') || 'Belum terjadwal',
      jumlah_anggota: members.filter(({ jenis_kegiatan_id }) => jenis_kegiatan_id === id).length,
    })),
    jadwal_mingguan: practices.map((practice) => ({
      id: practice.id,
      nama_kegiatan: practice.nama,
      pembina: coachNames(practice, coaches),
      hari: daysText(practice),
      jam_mulai: practice.waktu_mulai?.slice(0, 5) || '-',
    })),
  }
}

export type ClubOverview = ReturnType<typeof clubOverview>
