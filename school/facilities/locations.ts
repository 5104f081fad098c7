/*
 * Keeps the school's rooms through the engine's generic resource actions, and adds a list in which
 * classes appear as places too.
 */
import { insiders } from '../engine/access.ts'
import { Refusal, type Family } from '../engine/action.ts'
import { texts } from '../engine/body.ts'
import { resource } from '../engine/resource.ts'
import { placesOf, stockKeepers } from './stock.ts'

/**
 * The order matters: a room's id comes from its position, and the seeded tools refer to it by
 * number. The fourth, Bengkel Otomotif, becomes `ruang-4` with code R-104.
 */
const rooms = [
  'Ruang Guru',
  'Lab Komputer 1',
  'Lab Komputer 2',
  'Bengkel Otomotif',
  'Dapur Praktik',
  'Perpustakaan',
  'Aula',
]

export const locations: Family = {
  actions: resource('sarpras/locations', {
    search: ['nama'],
    fields: texts('nama', 'deskripsi', 'kode_ruangan'),
    required: { nama: 'Nama lokasi wajib diisi.' },
    unique: { nama: 'Nama lokasi sudah digunakan.' },
    read: insiders,
    write: stockKeepers,
    // Assets hold the id of their room, so removing one in use would leave them pointing at
    // nothing.
    removed: ({ records }, { id }) => {
      if (records.find('sarpras/assets', { location_id: id }).length)
        throw new Refusal(409, 'Lokasi masih berisi aset.')
    },
    actions: [
      { method: 'get', path: 'sarpras/locations', who: insiders, run: ({ records }) => ({ data: placesOf(records) }) },
    ],
  }),
  seeds: {
    cakrawala: {
      'sarpras/locations': () => rooms.map((nama, n) => ({ id: `ruang-${n + 1}`, nama, kode_ruangan: `R-${101 + n}` })),
    },
  },
}
