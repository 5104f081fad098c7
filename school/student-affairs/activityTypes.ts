/*
 * Manages the kinds of activity through the generic `resource` and adds what must follow when one
 * is renamed or removed. Other records refer to a kind by its name as well as by its id, so
 * `saved` carries a new name on to them. `removed` refuses while report cards or members still
 * point to the kind, and closes its posts otherwise.
 */
import { closePosts, postsOfActivity } from '../academic/posts.ts'
import { holdersOf, insiders } from '../engine/access.ts'
import { Refusal, type Family } from '../engine/action.ts'
import { is } from '../engine/body.ts'
import { resource } from '../engine/resource.ts'
import { renameActivity } from '../schedule/activities.ts'
import { membersOf } from './clubMembers.ts'

const path = 'academic/jenis-kegiatan-master'
const units = 'academic/struktur-organisasi'

const habits = ['Upacara', 'Apel Pagi', 'Tadarus', 'Salat Dhuha']
const clubs = ['Pramuka', 'Paskibra', 'Futsal', 'Karate', 'Paduan Suara']

/** The kinds of activity whose attendance is recorded. */
export const activityTypes: Family = {
  actions: resource(path, {
    search: ['nama'],
    filters: { tipe: 'text', aktif: 'flag' },
    required: { nama: 'Nama kegiatan wajib diisi.' },
    unique: { nama: 'Nama kegiatan sudah digunakan.' },
    defaults: { tipe: 'KBM', aktif: true },
    fields: { nama: is.text, tipe: is.oneOf('PEMBIASAAN', 'KBM', 'ESKUL'), urutan: is.number, aktif: is.flag },
    read: insiders,
    write: ['kesiswaan', 'academic.subjects.manage', holdersOf('KURIKULUM')],
    // A new kind has no `before`, and a change of other fields leaves the name alone; in both
    // cases there is nothing to carry over.
    saved: ({ records }, { nama }, before) => {
      if (!before || before.nama === nama) return
      renameActivity(records, before.nama, nama)
      // The post's name is derived from the kind's, so it is worked out once with the old name and
      // once with the new.
      const [former, now] = [before, { ...before, nama }].map((type) => postsOfActivity(type).nama)
      // Searching for the derived former name leaves alone any post of this kind that goes by
      // another name.
      for (const post of records.find(units, { jenis_kegiatan_id: before.id, nama: former }))
        records.put(units, { ...post, nama: now })
    },
    removed: (call, type) => {
      if (call.records.find('rapor/eskul', { jenis_kegiatan_id: type.id }).length) {
        throw new Refusal(409, `${type.nama} tercantum di rapor siswa. Nonaktifkan saja.`)
      }
      if (membersOf(call.records, type.id).length) {
        throw new Refusal(
          409,
          `${type.nama} masih memiliki anggota. Nonaktifkan saja, atau keluarkan anggotanya dahulu.`,
        )
      }
      // Comes after both refusals, so that a kind which has to stay does not lose its posts.
      closePosts(call, call.records.find('academic/struktur-organisasi', { jenis_kegiatan_id: type.id }))
    },
  }),
  seeds: {
    cakrawala: {
      // Numbered through both lists: Upacara becomes `kegiatan-1`, and Pramuka, the first club
      // after four habits, `kegiatan-5`.
      [path]: () =>
        [...habits, ...clubs].map((nama, n) => ({
          id: `kegiatan-${n + 1}`,
          nama,
          tipe: habits.includes(nama) ? 'PEMBIASAAN' : 'ESKUL',
          urutan: n + 1,
          aktif: true,
        })),
    },
  },
}
