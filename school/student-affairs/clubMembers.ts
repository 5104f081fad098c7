import type { Family } from '../engine/action.ts'
import { chance } from '../seed/history.ts'

export const clubMembers: Family = {
  actions: [],
  seeds: {
    cakrawala: {
      // Some thirty pupils in each club.
      'attendance/anggota-kegiatan-eskul': (school) => {
        const clubs = school.find('academic/jenis-kegiatan-master', { tipe: 'ESKUL' })
        return school.find('academic/siswa', { status: 'AKTIF' }).flatMap(({ id: siswa_id }) => {
          const club = clubs[chance(siswa_id, 'eskul') % 40]
          return club ? { id: `${club.id}-${siswa_id}`, siswa_id, jenis_kegiatan_id: club.id } : []
        })
      },
    },
  },
}
