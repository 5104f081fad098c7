// What a school's public portal shows of its records.
import { daysCounted } from '../../src/attendance/rules.ts'
import { rowsInForce } from '../../src/curriculum/structure/plotting.ts'
import { IMAGE_CARRIER } from '../../src/facilities/plan/boxes.ts'
import type { DenahNode } from '../../src/facilities/plan/records.ts'
import { parseP5Deskripsi } from '../../src/grades/p5/p5Constants.ts'
import type * as Portal from '../../src/portal/school/rules.ts'
import { activeSemester, activeYear } from '../academic/periods.ts'
import { isHelper, titleOf } from '../academic/posts.ts'
import { classOn } from '../academic/seating.ts'
import { holdersNow } from '../access/people.ts'
import { countsOf, dayOf } from '../attendance/days.ts'
import { schoolDaysBefore } from '../attendance/schoolDays.ts'
import { isPlanned, sessionsOf } from '../attendance/sessionsOfDay.ts'
import { text, type Family } from '../engine/action.ts'
import { schoolYearOfMonth } from '../engine/clock.ts'
import type { Records } from '../engine/store.ts'
import { placesTaken } from '../internship/interns.ts'
import { letterheadOf, profile as schoolProfile } from '../platform/tenants.ts'
import { bellOf } from '../schedule/hours.ts'
import { typeOf } from '../student-affairs/achievements.ts'
import { membersOf } from '../student-affairs/clubMembers.ts'
import { activeStaff, activeTeachers } from '../teachers/active.ts'
import { subjectsNow } from '../teachers/assignments.ts'
import { publicRead, webConfigOf, type Visit } from './visitors.ts'

/**
 * Builds the read-only answers of a school's public portal. A handler takes a Visit, reads the
 * school's records through it and copies named fields into an object for outsiders, so a stored
 * field is usually shown only because it is picked here. The handlers store nothing themselves.
 * Shared helpers decide which classes, students and post holders count, which keeps the answers in
 * step with each other. The family at the end ties each handler to its route name through
 * publicRead.
 */
const byName = new Intl.Collator('id', { numeric: true }).compare
/**
 * Only an explicit false takes a class out; one without is_active still counts. All class lists
 * and class counts here go through this filter.
 */
const classesOf = (records: Records) => records.find('academic/kelas').filter(({ is_active }) => is_active !== false)
const studentsOf = (records: Records) => records.find('academic/siswa', { status: 'AKTIF' })

/**
 * A field of the school's profile goes out under its own name only if it is listed here; nama is
 * added separately. The list is split at single spaces, so a doubled space would produce an empty
 * field name.
 */
const shownOfSchool =
  'jenjang npsn alamat kelurahan kecamatan kota provinsi kode_pos telepon email website logo_url kepala_sekolah nip_kepala timezone'.split(
    ' ',
  )

function profile(visit: Visit): Portal.PortalProfile {
  const { records, tenant } = visit
  // Widened to a plain record so that fields can be read by the names in the list. The compiler
  // therefore no longer checks those names.
  const school: Record<string, unknown> = schoolProfile(tenant, visit)
  // An address that is written out in full needs no second town and postcode.
  const isRepeated = (field: string) =>
    ['kota', 'kode_pos'].includes(field) && text(school.alamat).includes(text(school[field]))
  // All of the portal's configuration except its id goes out, so a field added to it is public
  // from then on.
  const { id: _, ...web_config } = webConfigOf(records)
  // Each listed field is present in the answer, as null where the school has no value. The figure
  // for total_jurusan depends on the kind of school: an SMK counts its majors, any other its
  // active classes.
  return {
    ...Object.fromEntries(shownOfSchool.map((field) => [field, isRepeated(field) ? null : (school[field] ?? null)])),
    nama: text(school.nama),
    web_config,
    stats: {
      total_siswa: studentsOf(records).length,
      total_guru: activeTeachers(records).length,
      total_jurusan: (tenant.jenjang === 'SMK' ? records.find('academic/jurusan') : classesOf(records)).length,
      total_mitra_industri: records.find('hubin/mitra').length,
      total_fasilitas: records.find('sarpras/locations').length,
    },
  }
}

/**
 * Rounded to one decimal: 2 of 3 becomes 666.67, then 667, then 66.7. A whole of 0 gives 0 instead
 * of NaN.
 */
const percent = (part: number, whole: number) => (whole ? Math.round((part / whole) * 1000) / 10 : 0)

/** Of the last school day that is over: a morning's figures would read as a school that stays away. */
function pulse(visit: Visit): Portal.LivePulse | null {
  const { records } = visit
  const [day] = schoolDaysBefore(records, 1)
  if (!day) return null
  // Works the day out person by person and then tallies it. Coming late counts as present. The
  // divisor is what daysCounted makes of the tally, not the number of people: 18 HADIR and 2
  // TERLAMBAT over 25 counted days give 80.
  const presence = (people: { id: string }[]) => {
    const counts = countsOf(people.map(({ id }) => dayOf(visit, id, day)))
    return percent(counts.HADIR + counts.TERLAMBAT, daysCounted(counts))
  }
  const indeks_kehadiran_siswa = presence(studentsOf(records))
  // A 0 here means no students or nobody present, and then the whole pulse is withheld. The
  // teachers' figure has no such check and may go out as 0.
  if (!indeks_kehadiran_siswa) return null
  // A session counts as held once isPlanned no longer holds for it. The share is taken of all that
  // day's sessions, and a day without any gives 0.
  const lessons = sessionsOf(records, day)
  // A date without a time is parsed as midnight UTC. Formatting it in UTC too keeps the day; a
  // server zone west of Greenwich would otherwise print the day before.
  const date = new Date(day).toLocaleDateString('id-ID', { dateStyle: 'full', timeZone: 'UTC' })
  return {
    tahun_ajaran: activeYear(records)?.tahun,
    semester: activeSemester(records)?.nama_semester,
    status_pembiasaan_pagi: `Hari sekolah dibuka dengan pembiasaan pagi. Angka ini dari ${date}.`,
    indeks_kehadiran_siswa,
    indeks_kehadiran_guru: presence(activeTeachers(records)),
    sesi_kbm_terlaksana_pct: percent(lessons.filter((lesson) => !isPlanned(lesson)).length, lessons.length),
    total_rombel_aktif: classesOf(records).length,
  }
}

/**
 * Folds the school's own kinds of event into the few that visitors see. Whatever begins with LIBUR
 * becomes LIBUR_AKADEMIK, PTS and PAS both become UJIAN, and a kind that is not listed becomes
 * PENGUMUMAN.
 */
const kindInPublic = (jenis: string) =>
  jenis.startsWith('LIBUR')
    ? 'LIBUR_AKADEMIK'
    : ({ PTS: 'UJIAN', PAS: 'UJIAN', KEGIATAN: 'KEGIATAN_SEKOLAH' }[jenis] ?? 'PENGUMUMAN')

function calendar({ records, date }: Visit): Portal.PortalCalendar {
  const eventsOf = (year?: { id: string }) => records.find('kurikulum/kalender', { tahun_pelajaran_id: year?.id })
  // In the first days of July the year before is still at work, and parents look up when school begins.
  const [present] = records.find('academic/tahun-pelajaran', { tahun: schoolYearOfMonth(date.slice(0, 7)) })
  // The year that today's date falls in wins only if it already has events. Until its calendar is
  // filled, the active year's is shown.
  const year = present && eventsOf(present).length ? present : activeYear(records)
  // Dates are cut to their first ten characters, which drops any time of day. An event without an
  // end ends on the day it begins.
  const events = eventsOf(year).map((event) => ({
    id: event.id,
    judul: text(event.judul),
    jenis: kindInPublic(text(event.jenis)),
    tanggal_mulai: text(event.tanggal_mulai).slice(0, 10),
    tanggal_selesai: text(event.tanggal_selesai ?? event.tanggal_mulai).slice(0, 10),
    keterangan: text(event.keterangan),
  }))
  // Dates are compared as text. A plan without an end gets 9999, which sorts after today's date
  // and so keeps it open, and a plan still counts on its last day.
  const plans = records
    .find('kesiswaan/jadwal-kegiatan')
    .filter(({ aktif, berlaku_sampai }) => aktif !== false && date <= (text(berlaku_sampai).slice(0, 10) || '9999'))
  // Membership records can outlast a student's time at school, so members are counted only if they
  // are in this set of active students.
  const students = new Set(studentsOf(records).map(({ id }) => id))
  const ekskul = records
    .find('academic/jenis-kegiatan-master')
    .filter(({ aktif, tipe }) => aktif !== false && tipe !== 'KBM')
    .flatMap(({ id, nama, tipe }) => {
      const members = membersOf(records, id).filter(({ siswa_id }) => students.has(siswa_id)).length
      // An activity whose days have different times is several records.
      const own = plans.filter((one) => one.jenis_kegiatan === id || one.nama.includes(nama))
      // One row for each current plan, so an activity without a plan is left out. The joined id
      // keeps apart several plans of one activity, and one plan matched by two activities. Words
      // are picked out of hari, so "SENIN, KAMIS" gives two days. When no members are counted,
      // only a PEMBIASAAN meant for all classes falls back to the number of active students.
      return own.map(({ id: plan, hari, waktu_mulai, waktu_selesai, target_semua_kelas }) => ({
        id: `${id}-${plan}`,
        nama,
        tipe: text(tipe),
        jadwal_hari: text(hari).match(/\w+/g) ?? [],
        waktu_mulai,
        waktu_selesai,
        jumlah_anggota: members || (tipe === 'PEMBIASAAN' && target_semua_kelas ? studentsOf(records).length : 0),
      }))
    })
  return {
    tahun_ajaran: text(year?.tahun),
    calendar: events.sort((a, b) => byName(a.tanggal_mulai, b.tanggal_mulai)),
    ekskul,
  }
}

function curriculum({ records, tenant }: Visit): Portal.PortalCurriculum {
  const tahun_pelajaran_id = activeYear(records)?.id
  const rows = records.find('kurikulum/struktur', { tahun_pelajaran_id })
  // Keyed by label, so parallel classes of the same grade and major end up as one group. The trim
  // removes the space left over when a class has no major.
  const groups = new Map(
    classesOf(records).map(({ tingkat, jurusan_id }) => [
      `Kelas ${text(tingkat)} ${text(records.get('academic/jurusan', jurusan_id)?.nama)}`.trim(),
      rowsInForce(rows, Number(tingkat), jurusan_id ?? undefined),
    ]),
  )
  const subject = ({ mapel_id, jp_per_minggu }: (typeof rows)[number]) => ({
    nama: text(records.get('academic/mapel', mapel_id)?.nama_mapel),
    jp: jp_per_minggu ?? 0,
  })
  // The same rows go out in two shapes: lembar lists them all for the year, while struktur sorts
  // them into class groups and drops a group that has no subjects.
  return {
    lembar: {
      kop: letterheadOf(tenant),
      tahun: text(activeYear(records)?.tahun),
      baris: rows.map(({ id, tingkat, jurusan_id, mapel_id, jp_per_minggu, kelompok, urutan }) => {
        // A row whose subject is not found stays in the sheet, without subject details, instead of
        // failing the whole answer.
        const mapel = records.get('academic/mapel', mapel_id)
        return {
          id,
          tahun_pelajaran_id: text(tahun_pelajaran_id),
          tingkat,
          jurusan_id,
          mapel_id,
          jp_per_minggu,
          kelompok,
          urutan,
          Mapel: mapel && {
            nama_mapel: mapel.nama_mapel,
            kode_mapel: mapel.kode_mapel,
            kelompok_mapel: mapel.kelompok,
          },
        }
      }),
    },
    struktur: [...groups]
      .map(([label, own]) => ({ label, mapel: own.map(subject) }))
      .filter(({ mapel }) => mapel.length)
      .sort((a, b) => byName(a.label, b.label)),
    p5: records.find('rapor/p5/projek', { tahun_pelajaran_id }).map(({ id, judul, deskripsi }) => {
      // The stored description carries the theme along with the text, so it is taken apart before
      // either is shown.
      const { tema, cleanDesc } = parseP5Deskripsi(deskripsi)
      return { id, judul, tema, deskripsi: cleanDesc }
    }),
  }
}

/** A blueprint that was traced over and then switched off still travels in its plan, and is not for visitors. */
const isHiddenPicture = ({ id, catatan }: DenahNode) => id === IMAGE_CARRIER && /"enabled":\s*false/.test(text(catatan))

function schedule({ records, query }: Visit): Portal.PortalSchedule {
  // Numeric collation puts "X 2" before "X 10". The order also matters below, because the first
  // class is the one shown when the visitor has not chosen any.
  const kelas = classesOf(records)
    .map(({ id, nama_kelas }) => ({ id, nama_kelas }))
    .sort((a, b) => byName(a.nama_kelas, b.nama_kelas))
  const kelas_id = query.kelas_id ?? kelas[0]?.id ?? ''
  // The merge below relies on this order: a day's slots must lie together and follow their
  // slot_index. Days are compared as text, which is enough to group them.
  const slots = records
    .find('kurikulum/jadwal-kbm', { kelas_id, semester_id: activeSemester(records)?.id })
    .toSorted((a, b) => byName(a.hari, b.hari) || a.slot_index - b.slot_index)
  const jadwal: Portal.PortalLesson[] = []
  for (const slot of slots) {
    const { hari, mapel_id, guru_id, jenis_kegiatan } = slot
    // A slot for which no bell is found keeps its place with empty times.
    const { jam_mulai = '', jam_selesai = '' } = bellOf(records, slot) ?? {}
    const mapel = records.get('academic/mapel', mapel_id)?.nama_mapel ?? text(jenis_kegiatan)
    const guru = records.get('academic/guru', guru_id)?.nama_guru
    // Neighbouring slots with the same day, subject and teacher become one lesson by moving its
    // end. Slots of 07:00 to 07:45 and 07:45 to 08:30 give one lesson from 07:00 to 08:30.
    // Neighbouring means next in the sorted list; the times themselves are not compared.
    const before = jadwal.at(-1)
    if (before?.hari === hari && before.mapel === mapel && before.guru === guru) before.jam_selesai = jam_selesai
    else jadwal.push({ hari, mapel, guru, jam_mulai, jam_selesai })
  }
  // Plans can be large, so they come with the first answer alone. Those of exams name proctors and stay inside.
  const plans = query.kelas_id ? [] : records.find('sarpras/denah', { tipe: 'MASTER_SARPRAS' })
  // Only an explicit false hides a plan. Within a plan that is shown, the switched-off picture is
  // taken out and the other elements stay.
  const denah = plans
    .filter(({ is_active }) => is_active !== false)
    .map(({ id, nama_denah, lantai, gedung, canvas_width, canvas_height, elements }) => ({
      id,
      nama_denah,
      lantai,
      gedung,
      canvas_width,
      canvas_height,
      elements: elements?.filter((node) => !isHiddenPicture(node)),
    }))
  return { kelas, kelas_id, jadwal, denah }
}

/** Whoever has left the school keeps the post on paper until it is given anew. */
function postsOf(records: Records) {
  // Indexed by id so that each post holder can be checked against the staff still active.
  const working = new Map(activeStaff(records).map((guru) => [guru.id, guru]))
  return records.find('academic/struktur-organisasi').flatMap((post) =>
    holdersNow(records, post)
      // Who leads a division stands first.
      .toSorted((a, b) => Number(isHelper({ member: a, unit: post })) - Number(isHelper({ member: b, unit: post })))
      .flatMap((member) => {
        // The empty array makes flatMap drop a holder who is not active staff. A post with no
        // holder left therefore disappears from the list.
        const guru = working.get(text(member.guru_id))
        return guru ? { id: member.id, title: titleOf({ member, unit: post }), post, guru } : []
      }),
  )
}

/** Without the NIP, which tells a person's birthday. */
const positions = ({ records }: Visit): Portal.PortalPosition[] =>
  postsOf(records).map(({ id, title, post, guru }) => ({
    id,
    jabatan_kode: text(post.kode),
    jabatan_nama: title,
    nama_pejabat: guru.nama_guru,
    unit_label: records.get('academic/jurusan', post.unit_id)?.nama,
  }))

function staff({ records }: Visit): Portal.PortalStaff[] {
  // Fetched once for the whole list. Someone with several posts is shown with the first one found,
  // so the order that postsOf returns decides the title.
  const posts = postsOf(records)
  return activeStaff(records)
    .map(({ id, nama_guru, foto, jenis_ptk }) => ({
      id,
      nama_guru,
      // Others lie behind a sign-in.
      foto: foto?.includes('academic/') ? null : foto,
      jenis_ptk: jenis_ptk ?? 'PENDIDIK',
      jabatan: posts.find(({ guru }) => guru.id === id)?.title ?? '',
      mata_pelajaran: subjectsNow(records, id),
    }))
    .sort((a, b) => byName(a.nama_guru, b.nama_guru))
}

/**
 * A major without active classes is still listed, with a count of 0. The marker DEFAULT_SEKOLAH is
 * replaced by the duration set for the school.
 */
const majors = ({ records }: Visit): Portal.PortalMajor[] =>
  records.find('academic/jurusan').map(({ id, nama, kode, singkatan, warna, durasi_jurusan, program_keahlian_id }) => ({
    id,
    nama,
    kode,
    singkatan,
    warna,
    // Visitors know nothing of the school's settings.
    durasi_jurusan: durasi_jurusan === 'DEFAULT_SEKOLAH' ? text(records.tenant()?.durasi_smk) : durasi_jurusan,
    program_keahlian: records.get('academic/program-keahlian', program_keahlian_id)?.nama,
    jumlah_kelas: classesOf(records).filter(({ jurusan_id }) => jurusan_id === id).length,
  }))

/**
 * Newest first, by comparing the dates as text. The limit is held between 1 and 50: 500 becomes 50
 * and -3 becomes 1, while a missing limit, 0 or a word gives 12.
 */
const achievements = ({ records, query }: Visit): Portal.PortalAchievement[] =>
  records
    .find('kesiswaan/prestasi')
    .toSorted((a, b) => b.tanggal.localeCompare(a.tanggal))
    .slice(0, Math.min(50, Math.max(1, Number(query.limit) || 12)))
    .map((row) => {
      // The class is looked up for the date of the achievement, so a student who has since moved
      // up is shown with the class of that time.
      const { id, tanggal, nama_prestasi, keterangan, siswa_id } = row
      const siswa = records.get('academic/siswa', siswa_id)
      return {
        id,
        nama_prestasi,
        keterangan,
        tanggal: tanggal.slice(0, 10),
        kategori: typeOf(records, row)?.kategori,
        nama_siswa: siswa?.nama_siswa,
        nama_kelas: classOn(records, siswa, tanggal)?.nama_kelas,
      }
    })

/**
 * A vacancy needs both the status BUKA and a closing date that has not passed. It still shows on
 * the closing day, even if a time is stored with the date, because the longer text sorts after the
 * bare date.
 */
const industry = ({ records, date }: Visit): Portal.PortalHubin => ({
  mitra: records.find('hubin/mitra').map(({ id, nama, bidang, alamat, kuota_pkl }) => ({
    mitra_id: id,
    nama_mitra: nama,
    bidang,
    alamat,
    kuota_pkl,
    jumlah_siswa: placesTaken(records, id),
  })),
  lowongan: records
    .find('hubin/bkk/lowongan', { status: 'BUKA' })
    .filter(({ tanggal_tutup }) => tanggal_tutup >= date)
    .map(({ id, judul_posisi, perusahaan_nama, tanggal_tutup }) => ({
      id,
      judul_posisi,
      perusahaan_nama,
      tanggal_tutup: tanggal_tutup.slice(0, 10),
    })),
  // Finished work shows what can be ordered. What its customer paid is not for everybody.
  tefa_projects: records
    .find('hubin/tefa', { status_proyek: 'SELESAI' })
    .map(({ id, nama_proyek }) => ({ id, nama_proyek })),
})

/**
 * The strings are the route names that callers use, so a handler can be renamed freely but its
 * string cannot.
 */
export const portalProfile: Family = {
  actions: [
    publicRead('profile', profile),
    publicRead('live-pulse', pulse),
    publicRead('calendar-ekskul', calendar),
    publicRead('curriculum-p5', curriculum),
    publicRead('class-schedule', schedule),
    publicRead('ecosystem', positions),
    publicRead('staff', staff),
    publicRead('programs', majors),
    publicRead('achievements', achievements),
    publicRead('hubin', industry),
    publicRead('facilities', ({ records }) =>
      records.find('sarpras/locations').map(({ id, nama, deskripsi }) => ({ id, nama, deskripsi })),
    ),
  ],
}
