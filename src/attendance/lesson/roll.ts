import { mapSesiStatus } from '@/attendance/class-lessons/rules'
import { mentions } from '@/core/search'
import { recall, remember } from '@/core/storage'

import { firstPresenceOf, isTeacherRow, isUncounted, standInOf, type RawKbmSession, type SesiAttendance } from './rules'

type TeacherCopy = Pick<SesiAttendance, 'status' | 'waktu_tap' | 'is_terlambat' | 'catatan'>

const copyKey = (sesiId: string, guruId: string) => `kelvora_guru_att_${sesiId || 'active'}_${guruId}`

/** What this device last said of a lesson's teacher. */
export const teacherCopy = {
  read: (sesiId: string, guruId: string) => recall(copyKey(sesiId, guruId)) as TeacherCopy | null,
  write: (sesiId: string, guruId: string, copy: TeacherCopy | null) => void remember(copyKey(sesiId, guruId), copy),
}

export const teacherIdOf = ({ guru_id, Guru, id }: SesiAttendance) => guru_id || Guru?.id || id.replace(/^guru-/, '')

function teacherRowOf(sesi: RawKbmSession, isForStudents: boolean): SesiAttendance {
  const { JamPelajaran: hour } = sesi
  const named = sesi.Guru ?? hour?.Guru
  const usual = named?.nama_guru || sesi.nama_guru || sesi.guru_nama || hour?.nama_guru
  // Whoever stands in gives the lesson, and gets its attendance.
  const standIn = sesi.guru_pelaksana_id && sesi.guru_pelaksana_id !== sesi.guru_id ? standInOf(sesi) : undefined
  const guru_id =
    (standIn && sesi.guru_pelaksana_id) || named?.id || sesi.guru_id || hour?.guru_id || 'guru-sesi-default'
  const nama_guru = standIn || usual || 'Guru Pengajar Sesi'
  const own = sesi.absenGuru ?? sesi.AbsenGuru?.[0]
  return {
    id: `guru-${guru_id}`,
    guru_id,
    is_guru: true,
    Guru: { id: guru_id, nama_guru },
    status: sesi.teacherStatus || sesi.guru_status || own?.status || 'BELUM_TAP',
    waktu_tap: sesi.waktu_tap_guru ?? own?.waktu_tap ?? null,
    catatan:
      [standIn && usual && `Menggantikan ${usual}`, !isForStudents && own?.catatan].filter(Boolean).join(' · ') || null,
  }
}

/**
 * The teacher and the students. Students' rows are passed on as they are, so that only a changed one is drawn again.
 * What is noted of a teacher, such as his illness, is not for his students.
 */
export function rollOf(records: SesiAttendance[], sesi: RawKbmSession, isForStudents = false) {
  const given = isForStudents ? records.map((row) => (isTeacherRow(row) ? { ...row, catatan: null } : row)) : records
  const rows = given.some(isTeacherRow) ? given : [teacherRowOf(sesi, isForStudents), ...given]
  return rows.map((row) => {
    const copy = isTeacherRow(row) && isUncounted(row) && teacherCopy.read(sesi.id, teacherIdOf(row))
    return copy ? { ...row, ...copy, status: copy.status || row.status } : row
  })
}

/** Whether anybody has opened the lesson, so that its class can be marked. */
export function isStarted(sesi: RawKbmSession) {
  const { guru_status } = sesi
  return (
    mapSesiStatus(sesi.status) === 'BERLANGSUNG' ||
    !!(sesi.isLive || sesi.foto_kegiatan || sesi.foto_masuk || sesi.opened_by_petugas) ||
    [sesi.absenGuru?.status, sesi.AbsenGuru?.[0]?.status].includes('HADIR') ||
    (!!guru_status && !['BELUM_TAP', 'BELUM_HADIR', 'ALPA', 'MENDATANG'].includes(guru_status))
  )
}

export type Mark = { status: string; catatan?: string; now: string }

/** A row with its new status. Whether that is late, only the school's answer says. */
export function marked(row: SesiAttendance, { status, catatan, now }: Mark): SesiAttendance {
  const first = firstPresenceOf(row)
  const waktu_tap = status === 'HADIR' ? (first ?? now) : null
  return {
    ...row,
    status,
    catatan: catatan ?? row.catatan,
    waktu_tap,
    original_waktu_tap: first ?? waktu_tap,
    is_terlambat: false,
    menit_keterlambatan: 0,
  }
}

type Chip = { label: string; shows: (row: SesiAttendance) => boolean; isRare?: true }

export const rollChips: Record<string, Chip> = {
  all: { label: 'All', shows: () => true },
  hadir: { label: 'Hadir', shows: ({ status }) => status === 'HADIR' },
  belum: { label: 'Belum', shows: isUncounted },
  izin: { label: 'Izin', shows: ({ status }) => status === 'IZIN' || status === 'SAKIT', isRare: true },
  dispen: {
    label: 'Dispen',
    shows: ({ status, catatan }) => status === 'DISPEN' || !!catatan?.includes('DISPENSASI'),
    isRare: true,
  },
  alpa: { label: 'Alpa', shows: ({ status }) => status === 'ALPA' },
}

export const matchesSearch = ({ Siswa, nama_siswa, nama }: SesiAttendance, search: string) =>
  mentions(search, Siswa?.nama_siswa || nama_siswa || nama, Siswa?.nisn)
