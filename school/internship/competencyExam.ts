// The competency exam: results by student, everything else by major and school year.

import { isSafeLink } from '../../src/core/links.ts'
import { isWithinSchoolYear } from '../../src/internship/competency-exam/rules.ts'
import { classInYear } from '../academic/seating.ts'
import { administrators, holdersOf, may, own, where } from '../engine/access.ts'
import { action, forbidden, found, Refusal, text, type Call, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { schoolYearOfMonth } from '../engine/clock.ts'
import { isSameName, only } from '../engine/resource.ts'
import type { Row } from '../engine/rows.ts'
import type { Records } from '../engine/store.ts'
import { classReaders } from '../grades/book.ts'
import { logActivity } from './activity.ts'
import { textThat, within } from './checks.ts'
import { examSeeds } from './competencyExamSeeds.ts'

/**
 * Results are kept one by one; settings, sessions and budgets once for each major and school year.
 * Minutes have ids of their own and may be several for one exam.
 */
const RESULTS = 'rapor/ukk/hasil'
const SETTINGS = 'rapor/ukk/pengaturan'
const SESSIONS = 'rapor/ukk/jadwal'
const MINUTES = 'rapor/ukk/berita-acara'
const BUDGETS = 'rapor/ukk/rab'

/**
 * Holds for rows of the viewer's own major, so it needs a row with `jurusan_id` to decide.
 */
const headOfMajor = where(holdersOf('KAPROG'), (row, viewer) => may(own.major(), viewer, row))
const organisers = [administrators, holdersOf('KURIKULUM'), headOfMajor]
/**
 * Whoever may write may also read.
 */
const readers = [...organisers, holdersOf('KEPALA_SEKOLAH', 'HUBIN')]
/** Whoever prints a class's report cards prints its certificates, too. */
const certificatePrinters = [...readers, ...classReaders]
/**
 * Kept out of the organisers: this office judges a budget but doesn't plan the exam.
 */
const facilities = holdersOf('SARPRAS')

/**
 * Pictures drawn or uploaded in the client arrive as data addresses. Just these three image types
 * count, which leaves out SVG.
 */
const isDrawn = (value: string) => /^data:image\/(png|jpeg|webp);base64,/.test(value)
const picture = textThat((value) => isDrawn(value) || isSafeLink(value), 'Gambar tidak valid.')

/** In the class where its student sits by now, or sat at the end of that year: whoever leads it prints the certificate. */
function inClassNow(records: Records, result: Row<typeof RESULTS>) {
  const siswa = records.get('academic/siswa', result.siswa_id)
  // The school year is worked out from the month of issue, as a result stores no year itself.
  const tahun = schoolYearOfMonth(result.tanggal_terbit.slice(0, 7))
  const [year] = records.find('academic/tahun-pelajaran', { tahun })
  const kelas = siswa && year && classInYear(records, siswa, year.id)
  // Without a student, year or class, or if the class belongs to another major, the stored class
  // stays. A result of PPLG thus never moves to a class of AKL. The changed class is for this
  // answer and isn't stored.
  return kelas && kelas.jurusan_id === result.jurusan_id ? { ...result, kelas_id: kelas.id } : result
}

/**
 * One signature of each kind is kept for the whole exam. Whoever sees one class alone could not tell that another class had
 * another examiner, and is not given it then.
 */
function withOwnSignatures(call: Call, settings: Row<typeof SETTINGS>) {
  // Whoever sees the whole major can tell the examiners apart and gets everything.
  if (may(readers, call, settings)) return settings
  const results = call.records
    .find(RESULTS, { jurusan_id: settings.jurusan_id })
    .filter(({ tanggal_terbit }) => isWithinSchoolYear(tanggal_terbit, settings.tahun_ajaran))
  // Case and outer spaces don't make another examiner, and empty names don't count: "Budi", "budi
  // " and "" are one. With no name at all the signature is shown, too.
  const isOne = (office: 'asesor_internal' | 'asesor_eksternal') =>
    new Set(results.flatMap((result) => text(result[office]).trim().toLowerCase() || [])).size < 2
  return {
    ...settings,
    ...(!isOne('asesor_internal') && { ttd_asesor_internal: null }),
    ...(!isOne('asesor_eksternal') && { ttd_asesor_eksternal: null }),
  }
}

/** The exam that the query names, if this user may reach it. */
function examOf({ records, query, user, allowed }: Call) {
  // A missing parameter becomes an empty text and fails one of the checks below.
  const { jurusan_id = '', tahun_ajaran = '' } = query
  const homeroom = records.get('academic/kelas', (user.walikelas_kelas as { id?: string } | undefined)?.id)
  // The homeroom class counts just if it belongs to the major asked for, so its teacher reaches
  // that one exam and no other. This check comes before the lookup of the major: who has no access
  // is refused before hearing whether it exists.
  allowed({ jurusan_id, kelas_id: homeroom?.jurusan_id === jurusan_id ? homeroom.id : null })
  found(records.get('academic/jurusan', jurusan_id))
  // The year becomes part of the key, so it must look like 2026/2027.
  if (!/^\d{4}\/\d{4}$/.test(tahun_ajaran)) throw new Refusal(422, 'Tahun ajaran tidak valid.')
  // For PPLG the key is then `PPLG 2026/2027`. Settings, sessions and budgets are all stored under
  // it.
  return { id: `${jurusan_id} ${tahun_ajaran}`, jurusan_id, tahun_ajaran }
}

/**
 * Adds names for display. A student or partner that is no longer found gives null, and the result
 * is still shown.
 */
function shownResult(records: Records, result: Row<typeof RESULTS>) {
  const siswa = records.get('academic/siswa', result.siswa_id)
  const kelas = records.get('academic/kelas', result.kelas_id)
  const mitra = records.get('hubin/mitra', result.mitra_industri_id)
  const Kelas = kelas ? only(kelas, ['nama_kelas', 'tingkat']) : null
  return {
    ...result,
    Siswa: siswa ? { ...only(siswa, ['nama_siswa', 'nis', 'nisn']), Kelas } : null,
    MitraIndustri: mitra ? only(mitra, ['id', 'nama']) : null,
  }
}

const results = [
  {
    method: 'get' as const,
    path: RESULTS,
    who: [...certificatePrinters, own.student()],
    // `period` takes up the rest of the query, where the year may be given by name or by id.
    run: ({ records, query: { jurusan_id, kelas_id, ...period }, onlyAllowed }: Call) => {
      // The name goes first; an empty one falls back to the id.
      const year = period.tahun_ajaran || records.get('academic/tahun-pelajaran', period.tahun_pelajaran_id)?.tahun
      const asked = records
        .find(RESULTS, { ...(jurusan_id && { jurusan_id }) })
        .filter(({ tanggal_terbit }) => isWithinSchoolYear(tanggal_terbit, year))
        .map((result) => inClassNow(records, result))
        .filter((result) => !kelas_id || result.kelas_id === kelas_id)
      // Rights are checked after the classes were brought up to date. In the other order, the new
      // homeroom teacher of a student who has moved would be refused.
      return { data: onlyAllowed(asked).map((result) => shownResult(records, result)) }
    },
  },
  action({
    method: 'post',
    path: RESULTS,
    who: organisers,
    body: {
      id: is.id,
      siswa_id: required(is.id, 'Siswa wajib dipilih'),
      asesor_internal: is.text,
      asesor_eksternal: required(is.text, 'Asesor eksternal wajib diisi'),
      mitra_industri_id: is.id,
      nilai_praktik: required(within(0, 100, 'Nilai praktik'), 'Nilai praktik wajib diisi'),
      nilai_teori: within(0, 100, 'Nilai teori'),
      predikat: required(is.text, 'Predikat wajib diisi'),
      nomor_sertifikat: required(is.text, 'Nomor sertifikat wajib diisi'),
      tanggal_terbit: required(is.date, 'Tanggal terbit wajib diisi'),
    },
    // Creates or corrects, depending on whether the body has an id. All checks come before the
    // write.
    run: (call) => {
      const { records, body } = call
      const siswa = found(records.get('academic/siswa', body.siswa_id))
      const before = body.id ? found(records.get(RESULTS, body.id)) : undefined
      // A result can't be passed on to another student by sending its id with a different
      // `siswa_id`.
      if (before && before.siswa_id !== siswa.id) throw forbidden()
      // A correction keeps the class of the first entry, even if the student has moved since. A
      // new result takes the present one.
      const kelas = records.get('academic/kelas', before?.kelas_id ?? siswa.kelas_id)
      // Class and major come from the records, not from the body, so nobody can claim a major to
      // get past the check below.
      const result = {
        ...body,
        id: before?.id ?? crypto.randomUUID(),
        kelas_id: kelas?.id,
        jurusan_id: kelas?.jurusan_id,
      }
      call.allowed(result)
      // The result itself is left out, or no correction could keep its own number.
      const others = records.find(RESULTS).filter(({ id }) => id !== result.id)
      if (others.some(({ nomor_sertifikat }) => isSameName(nomor_sertifikat, body.nomor_sertifikat))) {
        throw new Refusal(409, 'Nomor sertifikat sudah digunakan.')
      }
      // One result for each student and school year. The year is that of the issue date, so a
      // correction that moves the date into a year with another result is refused as well.
      const year = schoolYearOfMonth(body.tanggal_terbit.slice(0, 7))
      if (others.some((one) => one.siswa_id === siswa.id && isWithinSchoolYear(one.tanggal_terbit, year))) {
        throw new Refusal(409, 'Hasil UKK siswa ini sudah dicatat. Muat ulang daftar peserta untuk mengubahnya.')
      }
      records.put(RESULTS, result)
      logActivity(call, before ? 'UKK_HASIL_UPDATE' : 'UKK_HASIL_CREATE', { siswa_nama: siswa.nama_siswa })
      return { data: shownResult(records, result) }
    },
  }),
]

/**
 * Name and date share one message, as the form asks for both together.
 */
const session = {
  id: required(is.id),
  nama_sesi: required(is.text, 'Nama sesi dan tanggal wajib diisi'),
  tanggal: required(is.date, 'Nama sesi dan tanggal wajib diisi'),
  ...texts('jam_mulai', 'jam_selesai', 'ruang', 'asesor_internal', 'asesor_eksternal', 'mitra_nama'),
  siswa_ids: is.list(is.id),
}

const count = within(0, 9999, 'Jumlah peserta')
/**
 * The id is required, as the client names new minutes itself. It decides between a new entry and a
 * change.
 */
const minutes = {
  id: required(is.id),
  jadwal_id: is.id,
  nama_sesi: required(is.text, 'Nama sesi wajib diisi'),
  tanggal: is.date,
  ...texts('jam_mulai', 'jam_selesai', 'ruang', 'catatan_pelaksanaan', 'kendala', 'status'),
  ...texts('penguji_internal', 'penguji_eksternal', 'mitra_nama', 'panitia'),
  jumlah_peserta: count,
  jumlah_hadir: count,
  jumlah_tidak_hadir: count,
  foto_dokumentasi: is.list(picture.or(is.object({ url: required(picture), caption: is.text }))),
  ttd_penguji_internal: picture,
  ttd_penguji_eksternal: picture,
  ttd_panitia: picture,
}

const amount = within(0, 1e12, 'Jumlah dan harga')
/**
 * `statusPengajuan` and `catatanSarpras` belong to the facilities office in part, and the action
 * that saves the budget treats them apart from the rest.
 */
const budget = {
  ...texts('jurusanId', 'jurusanNama', 'tahunPelajaran', 'judulPenugasan', 'catatanPengantar', 'catatanSarpras'),
  id: is.id,
  jumlahPeserta: count,
  statusPengajuan: is.oneOf('DRAFT', 'DIAJUKAN_KE_SARPRAS', 'DISETUJUI_SARPRAS', 'DITOLAK_SARPRAS'),
  tanggalPengajuan: is.date,
  items: is.list(
    is.object({
      id: required(is.id),
      nama_barang: required(is.text, 'Nama alat / bahan wajib diisi'),
      ...texts('kategori', 'spesifikasi', 'satuan', 'status_ketersediaan', 'keterangan'),
      rasio_per_siswa: amount,
      jumlah_total: amount,
      harga_satuan: amount,
      total_harga: amount,
    }),
  ),
}

/**
 * Goes through `examOf`, so reading the budget also checks the user's access to the exam.
 */
const storedBudget = (call: Call) =>
  call.records.get(BUDGETS, examOf(call).id)?.rab as Record<string, unknown> | undefined

export const exam: Family = {
  actions: [
    ...results,
    {
      method: 'get',
      path: SETTINGS,
      who: certificatePrinters,
      // No settings yet is answered with null, not as an error.
      run: (call) => {
        const settings = call.records.get(SETTINGS, examOf(call).id)
        return { data: settings ? withOwnSignatures(call, settings) : null }
      },
    },
    {
      method: 'get',
      path: `${SETTINGS}/rekap`,
      who: readers,
      // Lists all years of one major, so it asks for the major alone and not through `examOf`.
      run: ({ records, query, allowed }) => ({
        data: records.find(SETTINGS, allowed({ jurusan_id: text(query.jurusan_id) })).map((year) => ({
          ...only(year, ['tahun_ajaran', 'edisi_pedoman', 'skema_sertifikasi', 'judul_penugasan_id', 'updated_at']),
          unit_kompetensi_count: (year.unit_kompetensi as unknown[] | undefined)?.length ?? 0,
        })),
      }),
    },
    action({
      method: 'put',
      path: SETTINGS,
      who: organisers,
      body: {
        ...texts('edisi_pedoman', 'skema_sertifikasi', 'judul_penugasan_id', 'judul_penugasan_en'),
        unit_kompetensi: is.list(is.object(texts('kode_unit', 'judul_unit'))),
        ttd_asesor_internal: picture,
        ttd_asesor_eksternal: picture,
        ttd_kepala_sekolah: picture,
      },
      run: (call) => {
        const of = examOf(call)
        // Stored values first, then what was sent, then the key. Fields that the body doesn't
        // carry stay, and major and year remain those that were checked.
        const data = { ...call.records.get(SETTINGS, of.id), ...call.body, ...of, updated_at: new Date().toISOString() }
        call.records.put(SETTINGS, data)
        logActivity(call, 'UKK_PENGATURAN_UPDATE')
        return { data }
      },
    }),
    {
      method: 'get',
      path: SESSIONS,
      who: certificatePrinters, // it names the company where a result names none
      run: (call) => {
        const { records } = call
        const exam = examOf(call)
        const [year] = records.find('academic/tahun-pelajaran', { tahun: exam.tahun_ajaran })
        // Gives a list, so that `flatMap` drops students who are no longer found instead of
        // leaving gaps.
        const participant = (id: string) => {
          const siswa = records.get('academic/siswa', id)
          if (!siswa) return []
          const { nis, nama_siswa } = siswa
          return { id, nis, nama_siswa, kelas: classInYear(records, siswa, year?.id)?.nama_kelas }
        }
        const stored = (records.get(SESSIONS, exam.id)?.sesi ?? []) as { siswa_ids?: string[] }[]
        // Names and classes are added at reading and not stored. The class is that of the exam's
        // year, so older sessions don't show where a student sits today.
        return { data: stored.map((one) => ({ ...one, siswa_list: one.siswa_ids?.flatMap(participant) })) }
      },
    },
    action({
      method: 'put',
      path: SESSIONS,
      who: organisers,
      body: { sesi: required(is.list(is.object(session))) },
      // The client sends the whole list of sessions: one that is left out isn't carried over from
      // the stored list here.
      run: (call) => {
        call.records.put(SESSIONS, { ...examOf(call), ...call.body })
        logActivity(call, 'UKK_JADWAL_UPDATE')
        return { data: call.body.sesi }
      },
    }),
    {
      method: 'get',
      path: MINUTES,
      who: readers,
      run: (call) => {
        const { jurusan_id, tahun_ajaran } = examOf(call)
        // Searched by major and year, since the id of minutes says nothing of the exam.
        return { data: call.records.find(MINUTES, { jurusan_id, tahun_ajaran }) }
      },
    },
    action({
      method: 'put',
      path: MINUTES,
      who: organisers,
      body: minutes,
      run: (call) => {
        // The body's id replaces the one from `examOf`, and so several minutes can stand side by
        // side for one exam.
        const data = { ...examOf(call), ...call.body }
        const before = call.records.get(MINUTES, data.id)
        // `examOf` has checked the major in the query alone. An id may belong to the minutes of
        // another major, and these must not be overwritten.
        if (before && before.jurusan_id !== data.jurusan_id) throw forbidden()
        call.records.put(MINUTES, data)
        logActivity(call, before ? 'UKK_BERITA_ACARA_UPDATE' : 'UKK_BERITA_ACARA_CREATE')
        return { data }
      },
    }),
    {
      method: 'get',
      path: BUDGETS,
      who: [...readers, facilities],
      // Null tells the client that no budget has been drawn up.
      run: (call) => ({ data: storedBudget(call) ?? null }),
    },
    action({
      method: 'put',
      path: BUDGETS,
      who: [...organisers, facilities],
      body: budget,
      run: (call) => {
        // Also lets in the facilities office, which `organisers` doesn't cover; what each may
        // change is sorted out below.
        const of = examOf(call)
        const before = storedBudget(call)
        // What isn't sent keeps its stored value, so saving the plan alone doesn't reset the
        // status.
        const {
          catatanSarpras = before?.catatanSarpras,
          statusPengajuan = before?.statusPengajuan,
          ...plan
        } = call.body
        const isOffice = may(facilities, call)
        // Just a change to approved or rejected is a verdict. Sending DISETUJUI_SARPRAS again with
        // a saved plan passes, while going there from DIAJUKAN_KE_SARPRAS takes the facilities
        // office.
        const isVerdict =
          /^(DISETUJUI|DITOLAK)/.test(text(statusPengajuan)) && statusPengajuan !== before?.statusPengajuan
        if (isVerdict && !isOffice) throw new Refusal(403, 'Hanya Sarpras yang dapat memverifikasi RAB.')
        // Organisers write the plan. The facilities office alone leaves the stored plan as it is,
        // whatever it sends, and is refused if there is none. The note follows the opposite rule:
        // it changes for that office and stays for others.
        const rab = {
          ...(may(organisers, call, of) ? plan : found(before)),
          statusPengajuan,
          catatanSarpras: isOffice ? catatanSarpras : before?.catatanSarpras,
        }
        // Nested under `rab`, because the budget has an id of its own that would otherwise replace
        // the exam's key.
        call.records.put(BUDGETS, { ...of, rab })
        logActivity(call, 'UKK_RAB_UPDATE')
        return { data: rab }
      },
    }),
  ],
  seeds: { cakrawala: examSeeds },
}
