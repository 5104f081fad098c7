/*
 * Serves the periods in which classes are away from ordinary lessons or have block teaching. What
 * is saved is checked for its dates and classes and then goes, with the row as it was before, to
 * keepPastDays, so that days already gone stay free; a deletion goes there too. Lists are filtered
 * by the years that yearsOf finds, not by the entered year alone, and the list's own route adds
 * the exam periods.
 */
import { staff, where } from '../engine/access.ts'
import { Refusal, type Family } from '../engine/action.ts'
import { is, texts } from '../engine/body.ts'
import { addDays, today } from '../engine/clock.ts'
import { listOf, resource } from '../engine/resource.ts'
import type { Records, Row, Seed } from '../engine/store.ts'
import { examPeriods } from '../exams/events.ts'
import { keepPastDays, yearsOf } from './freeOfLessons.ts'

const path = 'kurikulum/periode-kbm'

/** Whole grades are named as such; any other choice of classes has no caption. */
function gradesLabel({ target_kelas_ids }: Row<typeof path>, records: Records) {
  const classes = records.find('academic/kelas', { is_active: true })
  const isChosen = ({ id }: { id: string }) => !!target_kelas_ids?.includes(id)
  const grades = [...new Set(classes.filter(isChosen).map(({ tingkat }) => tingkat))]
  // Of two active classes in grade 11, choosing one puts 11 among the grades, but the other is not
  // chosen, so there is no caption. Inactive classes do not count.
  const areWhole = classes.filter(({ tingkat }) => grades.includes(tingkat)).every(isChosen)
  // Without the check of the length an empty choice would pass, since `every` is true of an empty
  // list. Grades are sorted as numbers, as text would put 10 before 9.
  return grades.length && areWhole ? `Tingkat ${grades.sort((a, b) => Number(a) - Number(b)).join(', ')}` : null
}

export const operationalPeriods: Family = {
  actions: resource(path, {
    search: ['nama'],
    latest: 'tanggal_mulai',
    all: true,
    filters: {
      // A period entered for one year that begins in another is found under both.
      tahun_pelajaran_id: (period, year, records) => yearsOf(records, period).includes(year),
      tipe: 'text',
    },
    derive: (row, { records }) => ({ target_tingkat_label: gradesLabel(row, records) }),
    required: {
      nama: 'Nama periode wajib diisi.',
      tipe: 'Jenis periode wajib dipilih.',
      tahun_pelajaran_id: 'Tahun pelajaran wajib dipilih.',
      tanggal_mulai: 'Tanggal mulai wajib diisi.',
      tanggal_selesai: 'Tanggal selesai wajib diisi.',
    },
    defaults: { aktif: true },
    saved: ({ records }, period, before) => {
      const { tanggal_mulai, tanggal_selesai, target_semua_kelas, target_kelas_ids } = period
      if (tanggal_selesai < tanggal_mulai) throw new Refusal(422, 'Periode tidak boleh selesai sebelum dimulai.')
      if (!target_semua_kelas && !target_kelas_ids?.length) throw new Refusal(422, 'Pilih minimal satu kelas.')
      // Comes after both checks, so that a refused period leaves no former days behind. For a new
      // period `before` is undefined, and its classes are entered as of today.
      keepPastDays(records, before, period)
    },
    // With no next period, each class that it freed loses it, and the days until yesterday are
    // kept.
    removed: ({ records }, period) => keepPastDays(records, period),
    actions: [
      {
        method: 'get',
        path,
        who: staff,
        run: (call) => {
          const { tahun_pelajaran_id } = call.query
          const cbt_synced_events = examPeriods(call.records, tahun_pelajaran_id)
          return { ...listOf(call, path, call.records), cbt_synced_events }
        },
      },
    ],
    fields: {
      ...texts('nama', 'tipe', 'kelompok_aktif', 'keterangan'),
      tahun_pelajaran_id: is.id,
      semester_id: is.id,
      tanggal_mulai: is.date,
      tanggal_selesai: is.date,
      aktif: is.flag,
      target_semua_kelas: is.flag,
      target_kelas_ids: is.list(is.id),
    },
    read: staff,
    write: ['curriculum.manage', where('hubin.pkl.manage', ({ tipe }) => tipe === 'PKL')],
  }),
  seeds: { cakrawala: { [path]: seedPeriods } },
}

function seedPeriods(school: Parameters<Seed>[0]): Row<typeof path>[] {
  const semester = school.find('academic/semester', { is_active: true })[0]!
  // Both numbers are days from today: -60 and 60 give an internship that is always under way, 21
  // and 80 a block still to come.
  const period = (tingkat: number, from: number, to: number) => ({
    tahun_pelajaran_id: semester.tahun_pelajaran_id,
    semester_id: semester.id,
    tanggal_mulai: addDays(today(), from),
    tanggal_selesai: addDays(today(), to),
    aktif: true,
    target_semua_kelas: false,
    target_kelas_ids: school.find('academic/kelas', { tingkat, is_active: true }).map(({ id }) => id),
  })
  // In the last row `aktif: false` must stand after the spread, which sets it to true.
  return [
    { id: 'pkl-12', nama: 'PKL Tingkat 12', tipe: 'PKL', ...period(12, -60, 60) },
    {
      id: 'blok-11',
      nama: 'Blok Produktif Tingkat 11',
      tipe: 'KBM_BLOK',
      kelompok_aktif: 'PRODUKTIF',
      ...period(11, 21, 80),
    },
    { id: 'mpls', nama: 'Pengenalan Lingkungan Sekolah', tipe: 'NON_KBM', ...period(10, -120, -116), aktif: false },
  ]
}
