/*
 * Keeps how many hours a subject has in a school year, grade and major, and answers which of these
 * rows holds for a class. Single saves and year copies both go through upsert, which finds an
 * existing row by its place rather than by its id, so a place is not filled twice. A row without a
 * major holds for all majors, and one with a major overrides it.
 */
import { general } from '../academic/subjects.ts'
import { holdersOf, insiders, may } from '../engine/access.ts'
import { action, forbidden, found, Refusal, type Family } from '../engine/action.ts'
import { is, required } from '../engine/body.ts'
import { resource } from '../engine/resource.ts'
import type { Records, Row, Seed } from '../engine/store.ts'

const path = 'kurikulum/struktur'

/**
 * What the order route takes from an item. Hours, subject and major are not among the fields, so
 * sorting leaves them as stored.
 */
const place = { id: required(is.id), urutan: is.number, kelompok: is.text, is_active: is.flag }

type Hours = Omit<Row<typeof path>, 'id'>

/**
 * Compares the major apart from the rest because "no major" may be stored as null, undefined or an
 * empty text; the fallback to null makes these equal.
 */
const rowAt = (records: Records, { tahun_pelajaran_id, tingkat, mapel_id, jurusan_id }: Hours) =>
  records
    .find(path, { tahun_pelajaran_id, tingkat, mapel_id })
    .find((row) => (row.jurusan_id || null) === (jurusan_id || null))

/** What the year's curriculum says of a subject in a class: the row of its major comes before that for all. */
export function curriculumOf(
  records: Pick<Records, 'find'>,
  { tingkat, jurusan_id }: Pick<Row<'academic/kelas'>, 'tingkat' | 'jurusan_id'>,
  mapel_id: unknown,
  tahun_pelajaran_id: unknown,
) {
  const rows = records.find(path, { mapel_id, tahun_pelajaran_id, tingkat })
  // A row of some other major does not count. If there is neither a row for this major nor a
  // common one, the result is undefined.
  return rows.find((row) => row.jurusan_id === jurusan_id) ?? rows.find((row) => !row.jurusan_id)
}

/** A subject stands once in a year, grade and major: a second row takes the place of the first. */
function upsert(records: Records, hours: Hours) {
  const there = rowAt(records, hours)
  // The id is set last on purpose: a row copied from another year still carries the id of its
  // source, and keeping that would overwrite the source. Fields that the new hours lack survive
  // from the row already there.
  const row = { ...there, ...hours, id: there?.id ?? crypto.randomUUID() }
  records.put(path, row)
  return row
}

export const curriculumStructure: Family = {
  actions: resource(path, {
    all: true,
    search: ['kelompok'],
    filters: {
      tahun_pelajaran_id: 'id',
      tingkat: 'number',
      // A row without a major is for all.
      jurusan_id: ({ jurusan_id }, wanted) => !jurusan_id || jurusan_id === wanted,
    },
    one: { Mapel: 'academic/mapel', Jurusan: 'academic/jurusan' },
    required: {
      tahun_pelajaran_id: 'Tahun pelajaran wajib dipilih.',
      tingkat: 'Tingkat wajib dipilih.',
      mapel_id: 'Mata pelajaran wajib dipilih.',
    },
    actions: [
      action({
        method: 'post',
        path,
        who: ['curriculum.manage', 'rapor.settings.manage'],
        body: {
          tahun_pelajaran_id: required(is.id, 'Tahun pelajaran wajib dipilih.'),
          tingkat: required(is.number, 'Tingkat wajib dipilih.'),
          mapel_id: required(is.id, 'Mata pelajaran wajib dipilih.'),
          jurusan_id: is.id,
          jp_per_minggu: required(is.number, 'JP wajib diisi.'),
          kelompok: is.text,
          urutan: is.number,
          is_active: is.flag,
        },
        run: (call) => {
          const { records, body } = call
          // Whoever arranges report cards may part a major from the others, with the same hours.
          const there = rowAt(records, body) ?? rowAt(records, { ...body, jurusan_id: null })
          // If the common row says 4 hours, a new row for one major with 4 is a copy, while one
          // with 5 needs curriculum.manage. Without a major it is no copy, so the common row takes
          // that permission as well.
          const isCopy = !!body.jurusan_id && there?.jp_per_minggu === body.jp_per_minggu
          if (!isCopy && !may('curriculum.manage', call)) throw forbidden()
          found(
            records.get('academic/tahun-pelajaran', body.tahun_pelajaran_id) &&
              records.get('academic/mapel', body.mapel_id),
          )
          // Both ends are allowed: 1 and 100 pass, 0 and 101 are refused.
          if (body.jp_per_minggu < 1 || body.jp_per_minggu > 100) throw new Refusal(422, 'JP harus antara 1 dan 100.')
          return { data: upsert(records, body) }
        },
      }),
      action({
        method: 'post',
        path: `${path}/clone`,
        who: 'curriculum.manage',
        body: { from_tahun_pelajaran_id: required(is.id), to_tahun_pelajaran_id: required(is.id), overwrite: is.flag },
        run: ({ records, body }) => {
          const target = found(records.get('academic/tahun-pelajaran', body.to_tahun_pelajaran_id))
          const source = records.find(path, { tahun_pelajaran_id: body.from_tahun_pelajaran_id })
          if (!source.length) throw new Refusal(422, 'Tahun pelajaran asal belum memiliki struktur kurikulum.')
          // The rows already carry the target year here, so rowAt looks for a clash in that year.
          // Of 30 source rows with 2 places taken, 28 are copied and 2 reported as skipped; with
          // overwrite all 30 are written.
          const copies = source
            .map((row) => ({ ...row, tahun_pelajaran_id: target.id }))
            .filter((row) => body.overwrite || !rowAt(records, row))
          for (const row of copies) upsert(records, row)
          return {
            data: { copied: copies.length },
            message: `${copies.length} pemetaan disalin, ${source.length - copies.length} dilewati.`,
          }
        },
      }),
      action({
        method: 'put',
        path: `${path}/order`,
        who: ['curriculum.manage', 'rapor.settings.manage', holdersOf('KURIKULUM')],
        body: { items: required(is.list(is.object(place)), 'Daftar urutan wajib dikirim.') },
        run: ({ records, body }) => {
          // Spreads the item over the stored row, as put is given a whole row.
          for (const item of body.items) records.put(path, { ...found(records.get(path, item.id)), ...item })
          return { data: null, message: 'Urutan disimpan.' }
        },
      }),
    ],
    fields: {
      tahun_pelajaran_id: is.id,
      tingkat: is.number,
      jurusan_id: is.id,
      mapel_id: is.id,
      jp_per_minggu: is.number,
      kelompok: is.text,
    },
    read: insiders,
    write: ['curriculum.manage'],
  }),
  seeds: { cakrawala: { [path]: seedStructure } },
}

/** What the timetable teaches, in every school year. */
function seedStructure(school: Parameters<Seed>[0]): Row<typeof path>[] {
  const majors = school.find('academic/jurusan').map(({ id }) => id)
  return school.find('academic/tahun-pelajaran').flatMap(({ id: tahun_pelajaran_id }) =>
    [10, 11, 12].flatMap((tingkat) => {
      // The id leaves out the major, which works as long as a subject stands once in a year and
      // grade.
      const row = (mapel_id: string, jp_per_minggu: number, jurusan_id: string | null = null) => ({
        id: `${tahun_pelajaran_id}-${tingkat}-${mapel_id}`,
        tahun_pelajaran_id,
        tingkat,
        jurusan_id,
        mapel_id,
        jp_per_minggu,
        kelompok: school.get('academic/mapel', mapel_id)?.kelompok,
      })
      // Grade 10 takes the third entry of a general subject and later grades the fourth; 0 hours
      // drops the row at the end. The extra mathematics row needs the major in its id, or it would
      // share one with the common MTK row of that grade.
      return [
        ...general.map(([code, , tenth, later]) => row(code, tingkat === 10 ? tenth : later)),
        ...majors.map((id) => (tingkat === 10 ? row(`D-${id}`, 10, id) : row(`K-${id}`, 16, id))),
        // One major teaches more mathematics than the others.
        ...(tingkat === 11 ? [{ ...row('MTK', 5, majors[0]), id: `${tahun_pelajaran_id}-11-MTK-${majors[0]}` }] : []),
      ].filter(({ jp_per_minggu }) => jp_per_minggu)
    }),
  )
}
