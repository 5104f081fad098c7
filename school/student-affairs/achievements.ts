/*
 * Serves the achievements of students: a resource to list, read and write, a second list that
 * stands in `data.list`, and a ranking of students by points. The same filter table narrows the
 * resource and the ranking, so both understand the same query. The type and the student's class on
 * the day are worked out when a row is shown. The seeds combine the catalogue of types with the
 * active students, so both have to be there first.
 */
import { own, staff } from '../engine/access.ts'
import { text, type Call, type Family } from '../engine/action.ts'
import { is, texts } from '../engine/body.ts'
import { addDays, today } from '../engine/clock.ts'
import { resource } from '../engine/resource.ts'
import type { Doc, Records, Row, Seed } from '../engine/store.ts'
import { chance } from '../seed/history.ts'
import { pick } from '../seed/names.ts'
import {
  checkStudent,
  classOf,
  narrowed,
  pointsField,
  studentFilters,
  studentList,
  studentThen,
} from './aboutStudents.ts'

/**
 * Serves as the kind in the store, as the beginning of the leaderboard's address and, through
 * `typeof`, as the type of the seeded rows.
 */
const path = 'kesiswaan/prestasi'
const types = 'kesiswaan/jenis-prestasi'

/**
 * Used for the resource and for `studentList`, so that both open to the same people. The
 * leaderboard is narrower and admits staff alone.
 */
const readers = [staff, own.student()]
/**
 * The first name is the date field that the period filters read; the other two are searched by
 * `cari` besides the student's name and number.
 */
const filters = studentFilters('tanggal', 'nama_prestasi', 'keterangan')

/** Of a type that the catalogue has lost, the field is left. */
export const typeOf = (records: Pick<Records, 'get'>, { jenis_prestasi_id, kategori }: Doc) =>
  records.get(types, jenis_prestasi_id) ?? (jenis_prestasi_id && kategori ? { kategori: text(kategori) } : null)

/**
 * Rights and filters are applied before anything is summed, so the points are those of the rows
 * that the caller may read.
 */
function leaderboard(call: Call) {
  const { records, query } = call
  // Strictly false: without a semester in the query, or with an unknown one, the students appear
  // in today's class. For a closed semester it is the class on the day of their last counted
  // achievement.
  const isOver = records.get('academic/semester', query.semester_id)?.is_active === false
  const totals = new Map<string, { total_poin: number; last: string }>()
  for (const { siswa_id, poin, tanggal } of narrowed(call, records.find(path), filters)) {
    const { total_poin, last } = totals.get(siswa_id) ?? { total_poin: 0, last: '' }
    // Dates are compared as text, and the initial '' is lower than any of them.
    totals.set(siswa_id, { total_poin: total_poin + poin, last: tanggal > last ? tanggal : last })
  }
  // Students with equal points stay in the order in which their first rows came. A `limit` that is
  // missing, 0 or not a number gives ten.
  const best = [...totals].sort(([, a], [, b]) => b.total_poin - a.total_poin).slice(0, Number(query.limit) || 10)
  return {
    data: best.map(([siswa_id, { total_poin, last }]) => ({
      siswa_id,
      nama_siswa: records.get('academic/siswa', siswa_id)?.nama_siswa,
      nama_kelas: classOf(records, siswa_id, isOver ? last : undefined)?.nama_kelas ?? null,
      total_poin,
    })),
  }
}

export const achievements: Family = {
  actions: resource(path, {
    search: ['nama_prestasi'],
    filters: {
      siswa_id: 'id',
      tingkat_prestasi: 'text',
      // Goes through `typeOf`, so a row whose type has left the catalogue is still found by the
      // category kept in the row itself.
      kategori: (row, wanted, records) => typeOf(records, row)?.kategori === wanted,
      ...filters,
    },
    one: { Siswa: 'academic/siswa' },
    derive: (row, viewer) => ({
      Siswa: studentThen(viewer, row),
      Jenis: typeOf(viewer.records, row),
    }),
    latest: 'tanggal',
    required: { nama_prestasi: 'Nama prestasi wajib diisi.', tanggal: 'Tanggal wajib diisi.' },
    defaults: { poin: 0 },
    fields: {
      ...texts('nama_prestasi', 'keterangan', 'tingkat_prestasi'),
      siswa_id: is.id,
      jenis_prestasi_id: is.id,
      poin: pointsField,
      tanggal: is.date,
    },
    stamp: ({ user }) => ({ petugas_id: user.id }),
    saved: checkStudent,
    actions: [studentList(path, readers), { method: 'get', path: `${path}/leaderboard`, who: staff, run: leaderboard }],
    read: readers,
    write: ['kesiswaan.manage', 'bpbk.manage'],
  }),
  seeds: { cakrawala: { [path]: seedAchievements } },
}

/**
 * The code, the place for the title and the organiser for the remark. `as const` keeps them as
 * triples that can be taken apart by position.
 */
const levels = [
  ['SEKOLAH', 'Sekolah', 'OSIS'],
  ['KECAMATAN', 'Kecamatan Cibiru', 'Kecamatan Cibiru'],
  ['KOTA', 'Kota Bandung', 'Dinas Pendidikan Kota Bandung'],
  ['PROVINSI', 'Provinsi Jawa Barat', 'Dinas Pendidikan Provinsi Jawa Barat'],
  ['NASIONAL', 'Nasional', 'Pusat Prestasi Nasional'],
] as const

function seedAchievements(school: Parameters<Seed>[0]): Row<typeof path>[] {
  const known = school.find(types)
  return school.find('academic/siswa', { status: 'AKTIF' }).flatMap(({ id: siswa_id, user_id }) => {
    const mark = chance(siswa_id, 'prestasi')
    // A mark of 7 gives two achievements, 30 gives one and 80 none, except that the account
    // 'siswa' has at least one. The mark also sets the rank in the title: 7 gives 'Juara 2', as 1
    // + 7 % 3 is 2.
    const count = mark < 10 ? 2 : mark < 50 || user_id === 'siswa' ? 1 : 0
    return Array.from({ length: count }, (_, n) => {
      // The index goes into the draw, so a student's two rows are drawn separately. One draw
      // settles type, level and day: 45 puts the date 46 days before today.
      const luck = chance(String(n), siswa_id, 'prestasi')
      const type = pick(known, luck)
      const [tingkat_prestasi, place, organiser] = pick(levels, luck)
      return {
        id: `prestasi-${siswa_id}-${n + 1}`,
        siswa_id,
        jenis_prestasi_id: type.id,
        nama_prestasi: `${type.nama_prestasi.replace('Juara', `Juara ${1 + (mark % 3)}`)} Tingkat ${place}`,
        tingkat_prestasi,
        poin: type.poin,
        keterangan: `Diselenggarakan oleh ${organiser}.`,
        tanggal: addDays(today(), -1 - (luck % 160)),
        petugas_id: 'kesiswaan',
      }
    })
  })
}
