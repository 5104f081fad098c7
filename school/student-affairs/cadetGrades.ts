/*
 * Keeps the cadets' marks in four pillars per pupil and semester and weighs them into one final
 * mark with a letter. `sheetOf` gathers a class with its semester, archive, weights and pupils;
 * `rowOf` and `attendanceSummary` turn this into the grade list, the attendance recap and the data
 * for certificates. Locking a class stores an archive with the weights of that moment, which its
 * sheet and the report card use from then on. Unlocking only marks the archive as opened, so the
 * log of corrections is still there at the next lock.
 */
import { eachPillar, gradeOf, outcomeOf, type KetarunaanSkema } from '../../src/student-affairs/cadet/scores.ts'
import { activeSemester } from '../academic/periods.ts'
import { classOn, lastDayOf, semesterOn } from '../academic/seating.ts'
import { holdersOf, may } from '../engine/access.ts'
import { action, forbidden, Refusal, text, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is, required } from '../engine/body.ts'
import { today } from '../engine/clock.ts'
import type { Records, Row } from '../engine/store.ts'
import { kelasIn, pupilsOf, semesterIn } from '../grades/book.ts'
import { internshipsOf, isAtWork } from '../internship/days.ts'
import { principalIn } from '../platform/principal.ts'
import { chance } from '../seed/history.ts'
import { inPeriod, shareOf } from './activityStats.ts'
import { committee, leaders } from './cadetCommittee.ts'
import { enrolmentId } from './clubMembers.ts'
import { attendanceOf, cadetCycle, classesOf, kindOf, pastMeetings, runningOn, schedulesOf } from './meetings.ts'

const path = 'kesiswaan/program-ketarunaan'
/**
 * Rows here are keyed `pupil:semester`, archives `class:semester`, and schemes by the semester
 * alone or by the fixed id `skema` for the weights now in force.
 */
const grades = 'kesiswaan/nilai-ketarunaan'
const archives = 'kesiswaan/arsip-ketarunaan'
const schemes = 'kesiswaan/skema-ketarunaan'

const readers = [...committee, 'kesiswaan.view', holdersOf('KEPALA_SEKOLAH')]
/**
 * The field names are built from these, `nilai_samapta` for a mark and `bobot_samapta` for its
 * weight, so a new pillar needs both fields, in the bodies and in the schemes.
 */
const pillars = ['samapta', 'pbb', 'disiplin', 'mental'] as const
/**
 * Applies as long as the school has saved no weights. Like saved ones, these add up to 100, on
 * which the division in `rowOf` depends.
 */
const usualScheme: KetarunaanSkema = {
  bobot_samapta: 25,
  bobot_pbb: 20,
  bobot_disiplin: 30,
  bobot_mental: 25,
  mode_pelatihan: 'SEMI_TARUNA',
}

type Ids = Parameters<typeof semesterIn>[1]

/** A class in one semester. */
function sheetOf(records: Records, ids: Ids) {
  const [kelas, semester] = [kelasIn(records, ids), semesterIn(records, ids)]
  const id = `${kelas.id}:${semester.id}`
  const kept = records.get(archives, id)
  // An archive that has been opened counts as none here: the class can be edited again, and its
  // weights are looked up afresh.
  const archive = kept?.dibuka ? undefined : kept
  // The most specific comes first: the weights locked with the class, those kept for the semester,
  // the school's present ones, and last the built-in ones.
  const skema = archive?.skema ?? records.get(schemes, semester.id) ?? records.get(schemes, 'skema') ?? usualScheme
  return {
    id,
    kelas,
    semester,
    archive,
    skema,
    cadets: pupilsOf(records, kelas, semester),
  }
}

type Sheet = ReturnType<typeof sheetOf>

/** All that cadets had to attend in the semester, each with its classes. */
function meetingsOf(records: Records, { semester }: Sheet) {
  // Keyed by id, so a schedule that is both in the cadets' cycle and among the DUHA ones is
  // counted once.
  const schedules = new Map(
    [...cadetCycle(records), ...schedulesOf(records, { jenis_kegiatan: 'DUHA' }, {})].map((one) => [one.id, one]),
  )
  // Meetings of all classes are kept, not just those of the sheet's class, since a pupil may have
  // sat elsewhere for part of the semester. `attendanceSummary` picks out what concerns him.
  return pastMeetings(records, [...schedules.values()])
    .filter(inPeriod(records, text(semester.tahun_pelajaran_id), semester.id))
    .map((meeting) => ({ ...meeting, classes: classesOf(records, meeting.schedule).map(({ id }) => id) }))
}

/** Whoever has changed class was expected at the drills of the class in which he sat on each day. */
function attendanceSummary(records: Records, meetings: ReturnType<typeof meetingsOf>, siswa: Row<'academic/siswa'>) {
  // Days at an internship are left out altogether, so they neither count as absence nor enlarge
  // the total.
  const placements = internshipsOf(records, siswa.id)
  const rows = meetings
    .filter(
      ({ classes, tanggal }) =>
        classes.includes(classOn(records, siswa, tanggal)?.id ?? '') && !isAtWork(placements, tanggal),
    )
    .map((meeting) => ({
      ...attendanceOf(records, meeting, siswa.id),
      isPrayer: kindOf(meeting.schedule.nama) === 'DUHA',
    }))
  const [drill, prayer] = [
    shareOf(rows.filter(({ isPrayer }) => !isPrayer)),
    shareOf(rows.filter(({ isPrayer }) => isPrayer)),
  ]
  // Counted over drills and prayers together. A drill share of 90 percent with 3 late arrivals
  // recommends 87 for discipline, and never less than 0. Without any drill the share of prayers is
  // used instead. The recommendation for the mental pillar is the share of all meetings, with
  // nothing taken off.
  const late = rows.filter(({ status }) => status === 'TERLAMBAT').length
  return {
    hadir_disiplin: drill.hadir,
    total_sesi_disiplin: drill.total,
    persen_disiplin: drill.persen,
    hadir_duha: prayer.hadir,
    total_sesi_duha: prayer.total,
    persen_duha: prayer.persen,
    terlambat_count: late,
    rekomendasi_disiplin: Math.max(0, Math.round((drill.total ? drill : prayer).persen) - late),
    rekomendasi_mental: Math.round(shareOf(rows).persen),
  }
}

/**
 * Searched from the top for the first threshold reached, so the order must stay descending. A mark
 * of 85.9 is still a B.
 */
const predicates = [
  [86, 'A', 'SANGAT BAIK'],
  [71, 'B', 'BAIK'],
  [56, 'C', 'CUKUP'],
  [0, 'D', 'KURANG'],
] as const

/**
 * The weights sum to 100, so dividing by 10, rounding and dividing by 10 again leaves one decimal.
 * Marks of 81, 70, 90 and 60 with weights 25, 20, 30 and 25 make 7625, then 762.5, rounded 763,
 * and so 76.3, a B. The tiny starting value lifts sums which binary fractions leave just below a
 * half.
 */
function rowOf(records: Records, { kelas, semester, skema, archive }: Sheet, siswa: Row<'academic/siswa'>) {
  // May be missing for a pupil not yet graded. Then, as with four zeros, the final mark is null
  // and the letter `-`, which the callers take to mean ungraded.
  const grade = records.get(grades, `${siswa.id}:${semester.id}`)
  const jurusan = records.get('academic/jurusan', kelas.jurusan_id)
  // The sheet saves ungraded pillars as 0.
  const final =
    grade &&
    pillars.some((one) => grade[`nilai_${one}`]) &&
    Math.round(pillars.reduce((sum, one) => sum + grade[`nilai_${one}`] * skema[`bobot_${one}`], 1e-6) / 10) / 10
  return {
    siswa_id: siswa.id,
    siswa_akademik_id: enrolmentId(records, siswa.id, semester.id),
    nis: siswa.nis,
    nisn: siswa.nisn,
    nama_siswa: siswa.nama_siswa,
    jenis_kelamin: siswa.jenis_kelamin,
    kelas_id: kelas.id,
    nama_kelas: kelas.nama_kelas,
    tingkat: kelas.tingkat,
    jurusan_id: jurusan?.id,
    jurusan_nama: jurusan?.nama,
    kode_jurusan: jurusan?.kode,
    ...Object.fromEntries(pillars.map((one) => [`nilai_${one}`, grade?.[`nilai_${one}`] ?? null])),
    nilai_akhir: final || null,
    predikat: predicates.find(([from]) => final && final >= from)?.[1] ?? '-',
    deskripsi_rapor: grade?.deskripsi_rapor ?? null,
    is_locked: !!archive,
  }
}

/**
 * There is no entry for `-`: the lookup in `cadetResultOf` then gives undefined, and an ungraded
 * pupil gets no line on his report card.
 */
const results: Record<string, string> = { A: 'Sangat Baik', B: 'Baik', C: 'Cukup', D: 'Kurang' }

/**
 * What a report card says of a cadet among the activities, once the class is locked into it. Whoever has changed class
 * since keeps what was locked: the new one may not take part at all.
 */
export function cadetResultOf(records: Records, siswa: Row<'academic/siswa'>, kelas_id: string, semester_id: string) {
  // Only seats that the pupil left within the semester asked for; a class he left in another
  // semester has no say in this one.
  const former = (siswa.kelas_sebelumnya ?? []).filter(({ sampai }) => semesterOn(records, sampai)?.id === semester_id)
  // The present class is tried first, then the former ones from the end of their list. The first
  // archive that is still locked decides.
  const archive = [kelas_id, ...former.map((seat) => seat.kelas_id).reverse()]
    .map((id) => records.get(archives, `${id}:${semester_id}`))
    .find((one) => one && !one.dibuka)
  if (!archive) return []
  // The sheet is that of the class passed in, while the archive found may be a former class's. Its
  // weights are therefore put over the sheet's, so that the result is the one that was locked.
  const row = rowOf(records, { ...sheetOf(records, { kelas_id, semester_id }), skema: archive.skema }, siswa)
  const predikat = results[row.predikat]
  if (!predikat) return []
  // Cannot be missing at this point, for `rowOf` gives a letter with an entry in `results` only
  // where a grade row exists.
  const grade = records.get(grades, `${siswa.id}:${semester_id}`)!
  const scores = eachPillar((pillar) => grade[`nilai_${pillar}`])
  // A description written by hand has precedence; otherwise one is generated from the same marks
  // and the locked weights.
  const keterangan = row.deskripsi_rapor || gradeOf(scores, archive.skema).autoNarasi
  return [{ nama: 'Ketarunaan', predikat, keterangan }]
}

function mailMerge({ records, query, shared }: Call) {
  const semester = semesterIn(records, query)
  // Looks at the end of the semester asked for and not at today, so an old semester lists the
  // classes that were in the programme then.
  const cadetClasses = runningOn(cadetCycle(records), lastDayOf(records, semester)).flatMap((schedule) =>
    classesOf(records, schedule).map(({ id }) => id),
  )
  // Keeps a class in the export that is no longer in the cycle but still has marks for this
  // semester.
  const isGraded = (sheet: Sheet) => sheet.cadets.some(({ id }) => records.get(grades, `${id}:${sheet.semester.id}`))
  // A class named in the query is exported even if it has no pupils or does not belong to the
  // programme. Both filters apply only when all classes are gone through.
  const sheets = (query.kelas_id ? [query.kelas_id] : records.find('academic/kelas').map(({ id }) => id))
    .map((kelas_id) => sheetOf(records, { ...query, kelas_id }))
    .filter((sheet) => query.kelas_id || sheet.cadets.length)
    .filter((sheet) => query.kelas_id || cadetClasses.includes(sheet.kelas.id) || isGraded(sheet))
  const school = shared.get('tenant', records.school)
  const year = records.get('academic/tahun-pelajaran', semester.tahun_pelajaran_id)
  const principal = principalIn(records, year)
  const town = text(school?.kota)
  // A bare date is parsed as midnight UTC. Formatting in UTC too keeps the day; a zone west of it
  // would print the day before.
  const inWords = new Intl.DateTimeFormat('id-ID', { dateStyle: 'long', timeZone: 'UTC' })
  // As all papers of a school year that is over, the certificates are issued by its end.
  const issued = year && !year.is_active ? [today(), `${Number(year.tahun.slice(0, 4)) + 1}-06-30`].sort()[0]! : today()
  // For a school year 2023/2024 that is over, `issued` is the earlier of today and 2024-06-30.
  // Sorting as text works because year, month and day stand in this order.
  const date = inWords.format(new Date(issued))
  // The running number goes on from class to class. It also ends the certificate number of a pupil
  // without a `nis`, padded to three digits: the seventh gets 007.
  const students = sheets
    .flatMap((sheet) => sheet.cadets.map((siswa) => ({ sheet, row: rowOf(records, sheet, siswa) })))
    .map(({ sheet: { skema }, row: { nama_kelas, jurusan_nama, ...row } }, n) => ({
      no: n + 1,
      ...row,
      nama_taruna: row.nama_siswa,
      nama_lengkap: row.nama_siswa,
      jk: row.jenis_kelamin ?? '-',
      jk_label: { L: 'Laki-laki', P: 'Perempuan' }[text(row.jenis_kelamin)] ?? '-',
      kelas: nama_kelas,
      rombel: nama_kelas,
      jurusan: jurusan_nama,
      tahun_pelajaran: year?.tahun,
      semester: semester.nama_semester,
      mode_pelatihan: skema.mode_pelatihan === 'FULL_TARUNA' ? 'Murni Ketarunaan' : 'Semi Ketarunaan',
      ...Object.fromEntries(pillars.map((one) => [`bobot_${one}`, skema[`bobot_${one}`]])),
      predikat_label: predicates.find(([, letter]) => letter === row.predikat)?.[2] ?? '-',
      keterangan: row.predikat === '-' ? '-' : outcomeOf(row.predikat),
      deskripsi_capaian: row.deskripsi_rapor,
      nomor_sertifikat: `421.5/KETARUNAAN/${issued.slice(0, 4)}/${row.nis || String(n + 1).padStart(3, '0')}`,
      tempat_terbit: town,
      tanggal_terbit: [town, date].filter(Boolean).join(', '),
      tanggal_cetak: inWords.format(new Date(today())),
      nama_sekolah: school?.name,
      npsn: school?.npsn,
      alamat_sekolah: school?.address,
      kota_sekolah: town,
      kepala_sekolah: principal.nama,
      nip_kepala_sekolah: principal.nip,
    }))
  return { data: { students, classes: sheets.map(({ kelas }) => ({ nama: kelas.nama_kelas })) } }
}

const which = { kelas_id: required(is.id), tahun_pelajaran_id: is.id, semester_id: required(is.id) }
const correctable = { ...which, is_archive_correction: is.flag, correction_reason: is.text }
/**
 * Requires a number and nothing more. The limits are checked by the handlers, as a mark and a
 * weight are refused with different messages.
 */
const percentage = required(is.number)
const item = {
  siswa_id: required(is.id),
  nilai_samapta: percentage,
  nilai_pbb: percentage,
  nilai_disiplin: percentage,
  nilai_mental: percentage,
  custom_deskripsi: is.text,
}
const saving = { ...correctable, items: required(is.list(is.object(item)), 'Daftar nilai wajib dikirim.') }

/**
 * Writes the marks of a class. While it is locked this works only as a declared correction by one
 * of the leaders with a reason, and each such correction is logged in the archive. The weights in
 * the archive stay as they were.
 */
function save(call: CallWith<typeof saving>) {
  const { records, body, user } = call
  const { id, semester, cadets, archive } = sheetOf(records, body)
  if (archive) {
    // Trimmed before its length is measured, so blanks do not make up the five characters.
    const alasan = text(body.correction_reason).trim()
    if (!body.is_archive_correction) throw new Refusal(409, 'Nilai rombel ini sudah dikunci. Gunakan koreksi arsip.')
    if (!may(leaders, call, {})) throw forbidden()
    if (alasan.length < 5) throw new Refusal(422, 'Alasan koreksi arsip wajib diisi minimal 5 karakter.')
    // Appended to the earlier entries; the list is never shortened here, and the lock carries it
    // over after an unlock.
    records.put(archives, { ...archive, koreksi: [...archive.koreksi, { oleh: user.id, alasan, pada: today() }] })
  }
  for (const { custom_deskripsi, ...grade } of body.items) {
    // Pupils are checked against the sheet's own list, so marks cannot be written for another
    // class through this one, on whose lock alone the checks above rest.
    if (!cadets.some((siswa) => siswa.id === grade.siswa_id)) throw new Refusal(422, 'Siswa bukan anggota rombel ini.')
    if (pillars.some((one) => grade[`nilai_${one}`] < 0 || grade[`nilai_${one}`] > 100))
      throw new Refusal(422, 'Nilai harus antara 0 dan 100.')
    // The same key that `rowOf` and `cadetResultOf` read, so saving again replaces the mark
    // instead of adding a second.
    const key = `${grade.siswa_id}:${semester.id}`
    // A correction leaves the descriptions alone.
    const deskripsi_rapor = body.is_archive_correction ? records.get(grades, key)?.deskripsi_rapor : custom_deskripsi
    // Nothing of the former row is spread in: outside a correction, a description that is not sent
    // along is not carried over.
    records.put(grades, { id: key, ...grade, deskripsi_rapor })
  }
  call.announce('nilai_ketarunaan_update', { id })
  return { data: { saved: body.items.length } }
}

export const cadetGrades: Family = {
  actions: [
    {
      method: 'get',
      path: `${path}/nilai`,
      who: readers,
      run: ({ records, query }) => {
        const sheet = sheetOf(records, query)
        // Gathered once for the sheet and shared by its pupils, since the past meetings are the
        // same for each of them.
        const meetings = meetingsOf(records, sheet)
        const rows = sheet.cadets.map((siswa) => ({
          ...rowOf(records, sheet, siswa),
          presensi: attendanceSummary(records, meetings, siswa),
        }))
        return { data: { rows, skema: sheet.skema } }
      },
    },
    {
      method: 'get',
      path: `${path}/presensi-sync`,
      who: readers,
      run: ({ records, query }) => {
        const sheet = sheetOf(records, query)
        const meetings = meetingsOf(records, sheet)
        // Counts the meetings of this class alone. A pupil's own total can differ, as it follows
        // the class he sat in on each day and leaves out his internship.
        const held = meetings.filter(({ classes }) => classes.includes(sheet.kelas.id))
        // Without a meeting there is nothing to recommend, least of all a 0.
        const rekap = sheet.cadets
          .map((siswa) => [siswa.id, attendanceSummary(records, meetings, siswa)] as const)
          .filter(([, { total_sesi_disiplin, total_sesi_duha }]) => total_sesi_disiplin + total_sesi_duha > 0)
        return { data: { rekap: Object.fromEntries(rekap), totalSesiTerlaksana: held.length } }
      },
    },
    { method: 'get', path: `${path}/nilai/export`, who: readers, run: mailMerge },
    action({ method: 'post', path: `${path}/nilai/bulk`, who: committee, body: saving, run: save }),
    action({
      method: 'post',
      path: `${path}/nilai/lock`,
      who: committee,
      body: correctable,
      run: ({ records, body, announce }) => {
        const { id, skema, archive } = sheetOf(records, body)
        // Locking twice changes nothing: the archive is put back as it is, with the weights of the
        // first lock. After an unlock a new one is made with the weights that apply now, without
        // the `dibuka` mark but with the old corrections.
        records.put(archives, archive ?? { id, skema, koreksi: records.get(archives, id)?.koreksi ?? [] })
        announce('nilai_ketarunaan_update', { id })
        return { data: null }
      },
    }),
    action({
      method: 'post',
      path: `${path}/nilai/unlock`,
      who: leaders,
      body: which,
      run: ({ records, body, allowed, announce }) => {
        const { id, archive } = allowed(sheetOf(records, body))
        // Marked and not removed, because the next lock takes the corrections from this row. A
        // class that is not locked is left as it is.
        if (archive) records.put(archives, { ...archive, dibuka: true })
        announce('nilai_ketarunaan_update', { id })
        return { data: null }
      },
    }),
    action({
      method: 'post',
      path: `${path}/skema`,
      who: leaders,
      body: {
        bobot_samapta: percentage,
        bobot_pbb: percentage,
        bobot_disiplin: percentage,
        bobot_mental: percentage,
        mode_pelatihan: required(is.oneOf('SEMI_TARUNA', 'FULL_TARUNA')),
      },
      run: ({ records, body, allowed, announce }) => {
        const skema = allowed({ ...body, id: 'skema' })
        const weights = pillars.map((one) => skema[`bobot_${one}`])
        // The sum alone would let through weights such as -10, 40, 40 and 30, hence the test of
        // the smallest. Together the two also keep each weight from exceeding 100.
        if (Math.min(...weights) < 0 || weights.reduce((sum, weight) => sum + weight) !== 100)
          throw new Refusal(422, 'Jumlah keempat bobot harus 100%.')
        // The semesters before this one keep the weights that they were graded with.
        const now = text(activeSemester(records)?.tanggal_mulai)
        // Has to be read before the new scheme is stored under the same id further down; otherwise
        // the earlier semesters would be given the new weights.
        const before = records.get(schemes, 'skema') ?? usualScheme
        for (const { id, tanggal_mulai } of records.find('academic/semester')) {
          // The active semester and later ones lose any copy of their own, so `sheetOf` falls
          // through to `skema`. An earlier one gets a copy of the former weights, unless it
          // already has one from a previous change, which must stand. Locked classes are not
          // touched, as their archive comes first.
          if (text(tanggal_mulai) >= now) records.remove(schemes, id)
          else if (!records.get(schemes, id)) records.put(schemes, { ...before, id })
        }
        records.put(schemes, skema)
        announce('nilai_ketarunaan_update', { id: skema.id })
        return { data: skema }
      },
    }),
  ],
  seeds: {
    cakrawala: {
      // One class is graded and locked, another half graded.
      [grades]: (school) => {
        const pupils = (kelas_id: string) => school.find('academic/siswa', { kelas_id, status: 'AKTIF' })
        // Of the second class every other pupil is taken, beginning with the second, so that
        // ungraded rows occur too.
        return [...pupils('x-tkro-1'), ...pupils('x-tbsm-1').filter((_, n) => n % 2)].map(({ id }) => {
          // The first part depends on the pupil alone and the second on the pillar as well, so
          // someone strong in one pillar tends to be strong in all. The result stays within the 0
          // to 100 that `save` accepts.
          const score = (pillar: string) => 64 + (chance(id) % 18) + (chance(id, pillar) % 17)
          const scores = {
            nilai_samapta: score('samapta'),
            nilai_pbb: score('pbb'),
            nilai_disiplin: score('disiplin'),
            nilai_mental: score('mental'),
          }
          return {
            id: `${id}:${activeSemester(school)!.id}`,
            siswa_id: id,
            ...scores,
            deskripsi_rapor: 'Tekun mengikuti latihan dan apel, serta menaati tata tertib taruna.',
          }
        })
      },
      // Only the first of the two classes gets an archive, under the key that `sheetOf` builds;
      // the half-graded one stays open for editing.
      [archives]: (school) => [{ id: `x-tkro-1:${activeSemester(school)!.id}`, skema: usualScheme, koreksi: [] }],
    },
  },
}
