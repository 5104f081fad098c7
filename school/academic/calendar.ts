/*
 * Serves the school calendar and two lists shared across schools: agenda presets and subject
 * topics. An event names one school year, and saving refuses a first day outside that year, an end
 * before the start, or too long a span. `fill` copies presets into a year through `eventOf`, which
 * the seeding uses too, so both turn a month and day into a date in the same way. Events also go
 * out as an iCal file and as counts for each kind.
 */
import { isTooLong } from '../../src/academic/calendar/rules.ts'
import { insiders, staff, superAdmin } from '../engine/access.ts'
import { action, found, Refusal, text, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is, texts } from '../engine/body.ts'
import { addDays, openingPeriod, schoolYearOfMonth, today } from '../engine/clock.ts'
import { listOf, resource } from '../engine/resource.ts'
import type { Doc, Records, Seed } from '../engine/store.ts'
import { activeYear } from './periods.ts'

const path = 'kurikulum/kalender'
const presets = `${path}/presets` as const
const topics = 'kurikulum/perangkat/topik-presets'
const right = 'curriculum.manage'

/**
 * An absent or empty id means no filter, so this gives the events of all years. The export without
 * a year therefore holds everything, and so do the statistics when there is no active year to fall
 * back on.
 */
const ofYear = (records: Records, id: string | undefined) => records.find(path, id ? { tahun_pelajaran_id: id } : {})

/** Asked without a year, what is still to come stands first. */
function listed(call: Call) {
  const list = listOf(call, path, call.records)
  if (call.query.tahun_pelajaran_id) return list
  // Gives 1 for an event whose last day lies before today and 0 otherwise, so one that ends today
  // still counts as to come. Without an end, the first day decides. Dates written as year, month
  // and day sort correctly as text.
  const isPast = (event: Doc) => Number(text(event.tanggal_selesai ?? event.tanggal_mulai) < today())
  // Sorting is stable: within the coming events, and within the past ones, the order from `listOf`
  // remains.
  return { ...list, data: (list.data as Doc[]).toSorted((a, b) => isPast(a) - isPast(b)) }
}

/** An event of the platform's agenda on its days in one school year, which runs from July to June. */
function eventOf({ judul, jenis, keterangan, mulai, lama }: Doc, year: Doc) {
  const start = Number(text(year.tahun).slice(0, 4))
  // Months before July belong to the second calendar year. With a `tahun` that begins with 2025,
  // `07-14` becomes 2025-07-14 and `03-09` becomes 2026-03-09.
  const tanggal_mulai = `${Number(text(mulai).slice(0, 2)) < 7 ? start + 1 : start}-${text(mulai)}`
  // `lama` counts the first day too, hence the minus one: 14 days from 22 December end on 4
  // January. Without a length the event lasts one day.
  const tanggal_selesai = addDays(tanggal_mulai, Number(lama ?? 1) - 1)
  return { judul, jenis, keterangan: keterangan ?? null, tahun_pelajaran_id: year.id, tanggal_mulai, tanggal_selesai }
}

const ofOneYear = { tahun_pelajaran_id: is.id }

/** Fills a year from the platform's agenda, leaving alone what stands there. */
function fill(call: CallWith<typeof ofOneYear>) {
  const { records, shared, body } = call
  const year = found(records.get('academic/tahun-pelajaran', body.tahun_pelajaran_id))
  // The school's level comes from its tenant record and the presets from `shared`, while the new
  // events go into the school's own `records`.
  const { jenjang } = found(shared.get('tenant', records.school))
  // Presets and events are matched by title alone. Filling a second time adds no title that the
  // year already has, and an event that was moved to other days stays where it is as long as it
  // keeps its title.
  const known = new Set(ofYear(records, year.id).map(({ judul }) => judul))
  const missing = shared
    .find(presets)
    .filter((preset) => ['ALL', jenjang].includes(preset.jenjang ?? 'ALL') && !known.has(preset.judul))
  // A preset may lack its month and day. Such a one cannot be placed in a year, so it is only
  // counted and mentioned in the message.
  const wanted = missing.filter(({ mulai }) => mulai)
  const undated = missing.length - wanted.length
  const left = undated ? ` ${undated} preset belum bertanggal: tambahkan lewat Tambah Event.` : ''
  for (const preset of wanted) records.put(path, { id: crypto.randomUUID(), ...eventOf(preset, year) })
  call.announce('kalender_update', {})
  return { data: { created: wanted.length }, message: `${wanted.length} agenda ditambahkan.${left}` }
}

/** The year's calendar for other calendar programs. */
function iCal({ records, query }: Call) {
  // Turns `2025-07-14` into `20250714`; a time behind the date is cut off first.
  const day = (date: unknown) => text(date).slice(0, 10).replaceAll('-', '')
  // Backslash, semicolon and comma have a meaning in iCal text, so `Rapat; Aula` becomes `Rapat\;
  // Aula`. This has to come before the line breaks are replaced, or the backslash of each new `\n`
  // would be doubled.
  const safe = (words: unknown) =>
    text(words)
      .replace(/[\\;,]/g, '\\$&')
      .replace(/\r?\n/g, '\\n')
  const events = ofYear(records, query.tahun_pelajaran_id).flatMap((event) => [
    'BEGIN:VEVENT',
    `UID:${event.id}@${records.school}`,
    `DTSTAMP:${day(today())}T000000Z`,
    `DTSTART;VALUE=DATE:${day(event.tanggal_mulai)}`,
    // The end is the first day after it.
    `DTEND;VALUE=DATE:${day(addDays(text(event.tanggal_selesai).slice(0, 10), 1))}`,
    `SUMMARY:${safe(event.judul)}`,
    `DESCRIPTION:${safe(event.keterangan)}`,
    'END:VEVENT',
  ])
  const lines = [
    'BEGIN:VCALENDAR',
    'VERSION:2.0',
    'PRODID:-//Kelvora//Kalender Akademik//ID',
    ...events,
    'END:VCALENDAR',
  ]
  // iCal lines end in a carriage return and a line feed, the last line included.
  return {
    file: { name: 'kalender-akademik.ics', type: 'text/calendar', bytes: Buffer.from(`${lines.join('\r\n')}\r\n`) },
  }
}

/** What is meant for all levels is found under each. */
const isForLevel = ({ jenjang }: Doc, wanted: string) => ['ALL', wanted].includes(text(jenjang ?? 'ALL'))

/**
 * Both shared lists are read by staff and written by the super admin. Events are read by insiders,
 * and changing them takes `curriculum.manage`, also for filling a year and for deleting many at
 * once.
 */
export const calendar: Family = {
  actions: [
    ...resource(presets, {
      search: ['judul'],
      all: true,
      filters: { jenjang: isForLevel },
      platform: true,
      defaults: { jenjang: 'ALL' },
      required: { judul: 'Judul event wajib diisi.' },
      fields: { ...texts('jenjang', 'judul', 'jenis', 'keterangan', 'mulai'), lama: is.number },
      read: staff,
      write: superAdmin,
    }),
    ...resource(topics, {
      search: ['judul_topik', 'nama_mapel'],
      all: true,
      filters: { jenjang: isForLevel },
      platform: true,
      required: { judul_topik: 'Judul topik wajib diisi.', nama_mapel: 'Nama mata pelajaran wajib diisi.' },
      fields: {
        ...texts('jenjang', 'nama_mapel', 'kode_mapel', 'fase', 'judul_topik', 'deskripsi', 'kategori'),
        tingkat: is.number,
      },
      read: staff,
      write: superAdmin,
    }),
    ...resource(path, {
      search: ['tanggal_mulai', 'judul'],
      all: true,
      filters: { tahun_pelajaran_id: 'id', jenis: 'text' },
      required: {
        judul: 'Judul wajib diisi.',
        tanggal_mulai: 'Tanggal mulai wajib diisi.',
        tahun_pelajaran_id: 'Tahun pelajaran wajib dipilih.',
      },
      saved: ({ records }, { tanggal_mulai, tanggal_selesai, tahun_pelajaran_id }) => {
        const year = text(records.get('academic/tahun-pelajaran', tahun_pelajaran_id)?.tahun)
        // Only the month of the first day decides the year, so an event may begin in June and run
        // on into the next school year.
        if (schoolYearOfMonth(text(tanggal_mulai).slice(0, 7)) !== year) {
          throw new Refusal(422, `Tanggal mulai berada di luar tahun pelajaran ${year}.`)
        }
        // Equal days pass, since that is an event of a single day.
        if (text(tanggal_selesai) < text(tanggal_mulai)) {
          throw new Refusal(422, 'Tanggal selesai tidak boleh sebelum tanggal mulai.')
        }
        if (isTooLong(text(tanggal_mulai), text(tanggal_selesai))) {
          throw new Refusal(422, 'Event harus berlangsung kurang dari setahun. Periksa tahunnya.')
        }
      },
      actions: [
        { method: 'get', path, who: insiders, run: listed },
        { method: 'get', path: `${path}/export`, who: insiders, run: iCal },
        {
          method: 'get',
          path: `${path}/stats`,
          who: insiders,
          // A year named in the query goes before the active one. Only kinds that occur get an
          // entry, so a reader must take a missing kind as zero.
          run: ({ records, query }) => {
            const events = ofYear(records, query.tahun_pelajaran_id || activeYear(records)?.id)
            const per_jenis: Record<string, number> = {}
            for (const { jenis } of events) per_jenis[text(jenis)] = (per_jenis[text(jenis)] ?? 0) + 1
            return { data: { total: events.length, per_jenis } }
          },
        },
        action({ method: 'post', path: `${path}/bulk-seed`, who: right, body: ofOneYear, run: fill }),
        action({
          method: 'delete',
          path: `${path}/bulk-delete`,
          who: right,
          body: { ids: is.list(is.id) },
          run: (call) => {
            const { ids = [] } = call.body
            // Each id is looked up just before its removal, so one that is listed twice is no
            // longer there the second time and comes to `found` as missing.
            for (const id of ids) call.records.remove(path, found(call.records.get(path, id)).id)
            call.announce('kalender_update', {})
            return { data: { deleted: ids.length }, message: `${ids.length} agenda dihapus.` }
          },
        }),
      ],
      fields: {
        ...texts('judul', 'jenis', 'keterangan'),
        ...ofOneYear,
        tanggal_mulai: is.date,
        tanggal_selesai: is.date,
      },
      read: insiders,
      write: right,
    }),
  ],
  seeds: {
    cakrawala: { [path]: seedCalendar },
    system: { [presets]: () => seedAgenda(), [topics]: () => seedTopics() },
  },
}

/** `month-day`, how many days, kind and name. */
const agenda = `
  07-14 5 KEGIATAN Masa Pengenalan Lingkungan Sekolah
  08-17 1 LIBUR_NASIONAL Hari Kemerdekaan Republik Indonesia
  08-18 1 KEGIATAN Lomba Kemerdekaan Antarkelas
  09-22 6 PTS Penilaian Tengah Semester Ganjil
  10-28 1 KEGIATAN Peringatan Hari Sumpah Pemuda
  11-25 1 KEGIATAN Hari Guru Nasional
  12-01 6 PAS Penilaian Akhir Semester Ganjil
  12-19 1 KEGIATAN Pembagian Rapor Semester Ganjil
  12-22 14 LIBUR_SEKOLAH Libur Semester Ganjil
  12-25 1 LIBUR_NASIONAL Hari Raya Natal
  01-01 1 LIBUR_NASIONAL Tahun Baru Masehi
  01-05 5 MINGGU_EFEKTIF Minggu Efektif Pertama Semester Genap
  03-09 6 PTS Penilaian Tengah Semester Genap
  05-01 1 LIBUR_NASIONAL Hari Buruh Internasional
  05-02 1 KEGIATAN Upacara Hari Pendidikan Nasional
  06-01 1 LIBUR_NASIONAL Hari Lahir Pancasila
  06-02 6 PAS Penilaian Akhir Tahun
  06-20 1 KEGIATAN Pembagian Rapor Semester Genap
  06-22 14 LIBUR_SEKOLAH Libur Akhir Tahun Pelajaran
`

/**
 * The line `09-22 6 PTS Penilaian Tengah Semester Ganjil` gives `mulai` 09-22, `lama` 6, `jenis`
 * PTS and the remaining words as the title, so a kind must be a single word. Ids follow the
 * position in the list: a line put in the middle shifts the ids of all lines after it.
 */
const seedAgenda = (): Doc[] =>
  agenda
    .trim()
    .split('\n')
    .map((line, n) => {
      const [mulai, lama, jenis, ...words] = line.trim().split(' ')
      return {
        id: `agenda-${n + 1}`,
        jenjang: 'ALL',
        judul: words.join(' '),
        jenis,
        keterangan: null,
        mulai,
        lama: Number(lama),
      }
    })

function seedCalendar(school: Parameters<Seed>[0]): Doc[] {
  // The whole agenda is repeated for each school year, so the year's id is added to the preset's
  // to keep the event ids apart.
  const events = school
    .find('academic/tahun-pelajaran')
    .flatMap((year) => seedAgenda().map((preset) => ({ id: `${preset.id}-${year.id}`, ...eventOf(preset, year) })))
  // Something happens this week, whenever one looks.
  const year = { id: `tp-${openingPeriod().start}` }
  // Both events last one day and are dated from today. Their year's id is put together from the
  // opening period and not looked up, so it names a year only while the seeded years use the same
  // `tp-` form.
  const soon = (id: string, days: number, judul: string, keterangan: string) => {
    const date = addDays(today(), days)
    return {
      id,
      judul,
      jenis: 'KEGIATAN',
      keterangan,
      tahun_pelajaran_id: year.id,
      tanggal_mulai: date,
      tanggal_selesai: date,
    }
  }
  return [
    ...events,
    soon('rapat-guru', 1, 'Rapat Dinas Guru dan Staf', 'Ruang guru, pukul 13.30'),
    soon('kunjungan', 3, 'Kunjungan Industri Kelas XI', 'Peserta berkumpul di lapangan pukul 06.00'),
  ]
}

// School level, grade, code and name of the subject, and its topics.
const topicList = `
  SMK 10 MTK Matematika: Eksponen dan Logaritma; Barisan dan Deret; Trigonometri Dasar; Sistem Persamaan Linear
  SMK 11 MTK Matematika: Lingkaran dan Busur; Komposisi Fungsi; Matriks
  SMK 10 BIN Bahasa Indonesia: Teks Laporan Hasil Observasi; Teks Anekdot; Cerita Rakyat dan Nilai Kehidupan
  SMK 10 BIG Bahasa Inggris: Great Athletes; Sports Events; Fractured Stories
  SMK 10 INF Informatika: Berpikir Komputasional; Jaringan Komputer dan Internet; Dampak Sosial Informatika
  SMK 11 KPPLG Pemrograman Web: Antarmuka dengan Komponen; Basis Data untuk Aplikasi Web; Pengujian Aplikasi
  SMK 11 KTBSM Perawatan Sepeda Motor: Sistem Injeksi; Sistem Pengereman dan Keselamatan Kerja di Bengkel
  SMA 10 BIO Biologi: Keanekaragaman Hayati dan Pelestariannya; Virus dan Peranannya; Perubahan Lingkungan
  SMA 11 FIS Fisika: Fluida Statis; Gelombang Bunyi
  SMP 7 IPA Ilmu Pengetahuan Alam: Hakikat Ilmu Sains; Zat dan Perubahannya; Suhu, Kalor, dan Pemuaian
  SMP 8 MTK Matematika: Teorema Pythagoras; Persamaan Garis Lurus
  SD 4 IPAS Ilmu Pengetahuan Alam dan Sosial: Tumbuhan Sumber Kehidupan di Bumi; Wujud Zat dan Perubahannya
`

/**
 * Covers the grades that occur in the topic list. A topic of another grade would get no `fase`, so
 * a new grade there needs an entry here.
 */
const phases: Record<string, string> = { 4: 'B', 7: 'D', 8: 'D', 10: 'E', 11: 'F' }

/**
 * Ids are given after all lines have been flattened, so they run through the whole list: the first
 * line has four topics, `topik-1` to `topik-4`, and the second begins at `topik-5`.
 */
const seedTopics = (): Doc[] =>
  topicList
    .trim()
    .split('\n')
    .flatMap((line) => {
      // `SMP 8 MTK Matematika: Teorema Pythagoras; Persamaan Garis Lurus` gives two topics of
      // level SMP, grade 8 and code MTK. The subject's name may have several words, but level,
      // grade and code may not. A second colon followed by a space would cut off the rest of the
      // line.
      const [subject = '', titles = ''] = line.trim().split(': ')
      const [jenjang, tingkat = '', kode_mapel = '', ...name] = subject.split(' ')
      // In this list only the vocational codes, KPPLG and KTBSM, begin with K. Any other subject
      // given such a code would be marked `KEJURUAN` as well.
      const isVocational = kode_mapel.startsWith('K')
      return titles.split('; ').map((judul_topik) => ({
        jenjang,
        tingkat: Number(tingkat),
        fase: phases[tingkat],
        kode_mapel,
        nama_mapel: name.join(' '),
        judul_topik,
        deskripsi: isVocational ? 'Dengan praktik di bengkel atau laboratorium sekolah.' : null,
        kategori: isVocational ? 'KEJURUAN' : 'UMUM',
      }))
    })
    .map((topic, n) => ({ id: `topik-${n + 1}`, ...topic }))
