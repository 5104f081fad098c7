import type { Row } from '../engine/store.ts'

export function seedProgrammes(): Row<'kesiswaan/jadwal-kegiatan'>[] {
  // Made anew every day, so their beginning must not move: past semesters would lose their meetings.
  const weekly = { berlaku_mulai: '2024-07-15', berlaku_sampai: null, aktif: true }
  return programmes.map((programme) => ({ ...programme, ...weekly }))
}

const programmes = [
  {
    id: 'ketarunaan',
    nama: 'Latihan Ketarunaan',
    jenis_kegiatan: 'KETARUNAAN',
    hari: ['KAMIS'],
    waktu_mulai: '15:30',
    waktu_selesai: '17:00',
    target_semua_kelas: false,
    target_kelas_ids: ['x-tkro-1', 'x-tbsm-1', 'x-pplg-1', 'x-akl-1'],
    termasuk_siklus_ketarunaan: true,
  },
  {
    id: 'apel-sore',
    nama: 'Apel Sore',
    jenis_kegiatan: 'APEL',
    hari: ['SELASA'],
    waktu_mulai: '15:30',
    waktu_selesai: '15:50',
    target_semua_kelas: false,
    target_kelas_ids: ['x-tkro-1', 'x-tbsm-1', 'x-pplg-1', 'x-akl-1'],
    termasuk_siklus_ketarunaan: true,
  },
  {
    id: 'dhuha',
    nama: 'Pembiasaan Dhuha',
    jenis_kegiatan: 'DUHA',
    hari: ['RABU'],
    waktu_mulai: '10:00',
    waktu_selesai: '10:15',
    target_semua_kelas: false,
    target_kelas_ids: ['xi-pplg-1', 'xi-tkro-1', 'xi-akl-1', 'xii-pplg-1'],
  },
]

/** Whoever tries the school finds a history of these, until their time is changed. */
export const isSeeded = ({ id, waktu_mulai }: Pick<Row<'kesiswaan/jadwal-kegiatan'>, 'id' | 'waktu_mulai'>) =>
  programmes.some((programme) => programme.id === id && programme.waktu_mulai === waktu_mulai)
