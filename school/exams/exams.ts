import { staff } from '../engine/access.ts'
import type { Family } from '../engine/action.ts'
import { is, texts } from '../engine/body.ts'
import { resource } from '../engine/resource.ts'

export const exams: Family = {
  actions: resource('cbt/jadwal', {
    search: ['tanggal'],
    filters: {
      tahun_pelajaran_id: 'id',
      semester_id: 'id',
      pengawas_guru_id: ({ pengawas_1_id, pengawas_2_id }, guru) => pengawas_1_id === guru || pengawas_2_id === guru,
    },
    fields: {
      ...texts('nama', 'status'),
      tanggal: is.date,
      tahun_pelajaran_id: is.id,
      semester_id: is.id,
      pengawas_1_id: is.id,
      pengawas_2_id: is.id,
      is_remedial: is.flag,
      setting_keamanan: is.json,
    },
    read: staff,
    write: 'cbt.exam',
  }),
  seeds: {
    // A card without a PIN of its own has the one that is printed when the school opens.
    cakrawala: { 'cbt/kartu': () => [{ id: 'PAS-0001', user_id: 'siswa' }] },
  },
}
