/*
 * Writes the letters for students who move to or from another school and keeps the register of
 * these transfers. A preview puts together what the letter will say and holds a number for it;
 * issuing takes that number back from the request, files letter and register entry under one id,
 * and changes the student's status or seat. The register keeps name and class as they were when
 * the letter was issued, so later changes to the student do not rewrite it. Reading it back
 * filters by period and fills in numbers that were still missing then.
 */
import { buildAlamatLengkap } from '../../src/core/format.ts'
import type { LetterContent } from '../../src/office/rules.ts'
import { NO_SCHOOL, type Penandatangan } from '../../src/students/transfers/rules.ts'
import { activeSemester } from '../academic/periods.ts'
import { semesterOn } from '../academic/seating.ts'
import { comingSemesters, hasLeft } from '../academic/seats.ts'
import { refuseUsedNumbers } from '../access/numbers.ts'
import { action, found, Refusal, text, type Call, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { today } from '../engine/clock.ts'
import type { Records, Row, Seed } from '../engine/store.ts'
import { outboxReaders } from '../office/access.ts'
import { fileLetter, holdNumber, letterNumber, signatureOf } from '../office/letterNumbers.ts'
import { longDate, seededSigner, signerOf } from '../office/signer.ts'
import { officeHolders } from './keepers.ts'
import { seat, semesterOfEntry } from './placement.ts'
import { changeStatus, plansOf } from './standing.ts'

const path = 'correspondence/mutasi'
const who = 'correspondence.outbox.manage'
const CODE = '421.5'
/**
 * The key under which an arrival's number is held. The preview and the issuing must use the same
 * one. Arrivals share this key, since a newcomer may have no id yet, while a departure's key
 * contains the student's id.
 */
const ARRIVAL = 'mutasi-masuk'
type Student = Row<'academic/siswa'>
type Entry = Row<typeof path>

/**
 * Takes what an entry keeps of a student. The class is stored by name, not by id, which is why
 * paperOf has to search for it by name. An empty jenis_kelamin stays empty; otherwise P gives
 * Perempuan and any other value Laki-laki.
 */
function about(school: Parameters<Seed>[0], { id, nama_siswa, nis, nisn, jenis_kelamin, kelas_id }: Student) {
  const gender = jenis_kelamin && (jenis_kelamin === 'P' ? 'Perempuan' : 'Laki-laki')
  return { siswa_id: id, nama_siswa, nis, nisn, gender, kelas: school.get('academic/kelas', kelas_id)?.nama_kelas }
}

type Period = { semester_id?: string | null; tahun_pelajaran_id?: string | null }
/**
 * Undefined, empty and ALL mean no filter. Otherwise the values must be equal: wanted s2 against
 * s1 fails, and so does s2 against a transfer for which no semester was found.
 */
const isWanted = (wanted?: string | null, value?: string | null) => [undefined, '', 'ALL', value].includes(wanted)

/** The register lists a transfer in the semester of its day, which may be prepared only after the letter is written. */
export function transfersIn(records: Records, period: Period) {
  const coming = comingSemesters(records)
  return records.find(path).filter(({ tanggal }) => {
    // Takes the last coming semester that has begun by the day of the transfer, which needs the
    // list in order of start. With starts on 2025-01-06 and 2025-07-14, a transfer on 2025-07-20
    // falls in the second; one on 2024-12-10 matches neither and is left to semesterOn. The dates
    // are compared as text, year first.
    const begun = coming.findLast(({ tanggal_mulai }) => !!tanggal_mulai && tanggal_mulai <= tanggal)
    const semester = begun ?? semesterOn(records, tanggal)
    return (
      isWanted(period.semester_id, semester?.id) && isWanted(period.tahun_pelajaran_id, semester?.tahun_pelajaran_id)
    )
  })
}

/**
 * A transfer dated ahead leaves the status as it is until the day comes, so the plans have to be
 * asked as well.
 */
const isTransferred = (records: Records, { id, status }: Student) =>
  status === 'MUTASI' || plansOf(records, id).some((plan) => plan.status === 'MUTASI')

/** The letter of this transfer: that of an earlier one, from which he has come back, stays as it was. */
function filedFor({ records }: Call, siswa: Student) {
  // Both tests are needed. If the latest entry is an arrival, he has come back since; if he is not
  // transferred or about to be, the departure on file belongs to the past. In either case a new
  // letter is begun instead of changing the old one.
  const last = records.find(path, { siswa_id: siswa.id }).at(-1)
  return last?.tipe === 'MUTASI_KELUAR' && isTransferred(records, siswa) ? last : undefined
}

/** The paper of a transfer. */
function paperOf(school: Parameters<Seed>[0], entry: Entry, penandatangan: Penandatangan): LetterContent {
  const siswa = school.get('academic/siswa', entry.siswa_id)
  const letter = {
    nomor_surat: entry.nomor_surat,
    tanggal_surat: entry.tanggal_surat,
    no_rekomendasi_dinas: entry.no_rekomendasi_dinas,
    penandatangan,
  }
  // Found by the name kept in the entry. If no class has that name any more, the letter simply
  // goes without tingkat.
  const kelas = school.find('academic/kelas', { nama_kelas: entry.kelas })[0]
  if (entry.tipe === 'MUTASI_KELUAR') {
    const { sekolah_tujuan, alasan, nama_siswa, nis, nisn, gender } = entry
    // Name, numbers and class come from the entry, parents and birth from the student's present
    // row. When that row is gone the letter can still be built, without the family part.
    const student = {
      nama_siswa,
      nis,
      nisn,
      gender,
      ...(siswa && familyOf(siswa)),
      kelas: entry.kelas,
      tingkat: kelas?.tingkat,
    }
    return { jenis: 'mutasi_keluar', isi: { ...letter, sekolah_tujuan, alasan, siswa: student } }
  }
  const { nama_siswa, nisn, sekolah_asal } = entry
  const seat = { target_kelas: entry.kelas, tingkat: kelas?.tingkat }
  return { jenis: 'mutasi_masuk', isi: { ...letter, ...seat, sekolah_asal, siswa: { nama_siswa, nisn } } }
}

/** What a letter to another school says of a student besides name and class. */
const familyOf = (siswa: Student) => ({
  tempat_lahir: siswa.tempat_lahir,
  tanggal_lahir: siswa.tanggal_lahir,
  nama_orang_tua: siswa.nama_ayah || siswa.nama_ibu || siswa.nama_wali,
  pekerjaan_orang_tua: text(
    siswa.nama_ayah ? siswa.pekerjaan_ayah : siswa.nama_ibu ? siswa.pekerjaan_ibu : siswa.pekerjaan_wali,
  ).replaceAll('_', ' '),
  alamat_orang_tua: siswa.alamat_ortu || buildAlamatLengkap(siswa),
})

/** Whoever has just come gets number and biodata after the letter. */
function completed({ records }: Call, entry: Entry): Entry {
  // What the entry holds wins, and only gaps are filled from the student. The result is a copy for
  // the answer; the stored entry keeps its gaps.
  const siswa = records.get('academic/siswa', entry.siswa_id)
  const { nis, nisn, gender } = siswa ? about(records, siswa) : entry
  return { ...entry, nis: entry.nis || nis, nisn: entry.nisn || nisn, gender: entry.gender || gender }
}

/** A transfer as the register of outgoing letters has it. */
function asLetter({ id, nomor_surat, siswa_id, nama_siswa, tipe, sekolah_tujuan, sekolah_asal }: Entry) {
  const [title, school, move] =
    tipe === 'MUTASI_KELUAR'
      ? ['Surat Keterangan Pindah Sekolah', sekolah_tujuan, 'pindah ke']
      : ['Surat Keterangan Penerimaan Siswa Pindahan', sekolah_asal, 'diterima sebagai siswa pindahan dari']
  // The letter gets the transfer's own id. The preview relies on this when it looks up an already
  // issued letter by the id of the filed entry.
  return {
    id,
    nomor_surat,
    siswa_id,
    judul: `${title}: ${nama_siswa}`,
    tujuan_surat: school,
    kategori_surat: 'Mutasi',
    isi_ringkas: `Dengan ini diterangkan bahwa ${nama_siswa} ${move} ${text(school)}.`,
  }
}

/**
 * Stores one transfer in both places, the outgoing letters first and then the register; `letter`
 * is the key its number was held under. The announcements come last, so that whoever reloads on
 * them finds both rows.
 */
function file(call: Call, letter: string, entry: Entry) {
  const { id, siswa_id } = entry
  const dokumen = paperOf(call.records, entry, signerOf(call))
  fileLetter(call.records, letter, { ...asLetter(entry), dokumen, created_by: call.user.id })
  call.records.put(path, entry)
  call.announce('siswa_update', { id: siswa_id })
  call.announce('surat_keluar_update', { id })
}

const extras = texts('no_rekomendasi_dinas', 'keterangan_tambahan')
/**
 * The number is not made up when issuing. It has to come back from the preview, and without it the
 * request is refused with this message.
 */
const nomor_surat = required(is.text, 'Nomor surat belum diinisialisasi')

export const transfers: Family = {
  actions: [
    action({
      method: 'post',
      path: `${path}/preview-keluar`,
      who,
      body: { siswa_id: required(is.id), ...texts('sekolah_tujuan', 'alasan', 'no_rekomendasi_dinas') },
      run: (call) => {
        const { records, body } = call
        const siswa = found(records.get('academic/siswa', body.siswa_id))
        // Decides between printing again and drafting. If a letter is on file and the request
        // names NO_SCHOOL as destination, the stored content is returned with its stored signature
        // laid over it.
        const filed = filedFor(call, siswa)
        const issued = records.get('correspondence/surat-keluar', filed?.id)?.dokumen?.isi
        // Printed again, a letter says what it said, and names who was principal then.
        if (filed && issued && body.sekolah_tujuan === NO_SCHOOL)
          return { data: { ...issued, ...signatureOf(records, filed.id) } }
        // For a letter already on file, number and date are kept and no new number is held, while
        // the fields sent in the request win over the filed ones. Only without a filed letter does
        // holdNumber run, with a key of this student's own.
        return {
          data: {
            no_rekomendasi_dinas: filed?.no_rekomendasi_dinas,
            ...body,
            tanggal_surat: filed?.tanggal_surat ?? today(),
            nomor_surat: filed?.nomor_surat ?? holdNumber(records, `mutasi-keluar:${siswa.id}`, CODE),
            penandatangan: signerOf(call),
            siswa: {
              ...about(records, siswa),
              ...familyOf(siswa),
              tingkat: records.get('academic/kelas', siswa.kelas_id)?.tingkat,
            },
          },
        }
      },
    }),
    action({
      method: 'post',
      path: `${path}/issue-keluar`,
      who,
      body: {
        siswa_id: required(is.id),
        nomor_surat,
        sekolah_tujuan: required(is.text, 'Nama sekolah tujuan wajib diisi'),
        alasan: is.text,
        tanggal_keluar: required(is.date, 'Tanggal pindah wajib diisi.'),
        ...extras,
      },
      run: (call) => {
        const { tanggal_keluar: tanggal, ...body } = call.body
        const siswa = found(call.records.get('academic/siswa', body.siswa_id))
        if (['LULUS', 'MENINGGAL'].includes(siswa.status)) throw new Refusal(409, 'Siswa ini tidak dapat dimutasikan.')
        // The order of the spreads matters. A filed entry overrides the fresh id, the date and the
        // details from `about`, and the request overrides the filed entry. Say entry a1, dated
        // 2025-03-03, is issued again on 2025-03-10 with another school: it keeps id a1 and its
        // letter date, takes the new school, and replaces its row in the register instead of
        // adding a second.
        const entry = {
          id: crypto.randomUUID(),
          tipe: 'MUTASI_KELUAR',
          tanggal_surat: today(),
          ...about(call.records, siswa),
          ...filedFor(call, siswa),
          ...body,
          tanggal,
        }
        file(call, `mutasi-keluar:${siswa.id}`, entry)
        changeStatus(call, siswa, { status: 'MUTASI', tanggal, alasan: body.alasan })
        const until = longDate(tanggal)
        // The message is added only for a day still ahead. Issued on 2025-03-10, a transfer of
        // that same day says nothing more, while one of 2025-03-11 tells that the student stays
        // active until then.
        return {
          data: entry,
          ...(tanggal > today() && { message: `Surat diterbitkan. ${siswa.nama_siswa} tetap aktif sampai ${until}.` }),
        }
      },
    }),
    action({
      method: 'post',
      path: `${path}/preview-masuk`,
      who,
      body: {
        ...texts('nama_siswa', 'nisn', 'sekolah_asal', 'kelas_tujuan', 'no_rekomendasi_dinas'),
        tingkat: is.number,
      },
      // Nothing is stored about the student here; only the number is held. Whatever is not
      // renamed, such as tingkat and sekolah_asal, goes back as it was sent.
      run: (call) => {
        const { nama_siswa, nisn, kelas_tujuan, ...rest } = call.body
        return {
          data: {
            ...rest,
            siswa: { nama_siswa, nisn },
            target_kelas: kelas_tujuan,
            nomor_surat: holdNumber(call.records, ARRIVAL, CODE),
            tanggal_surat: today(),
            penandatangan: signerOf(call),
          },
        }
      },
    }),
    action({
      method: 'post',
      path: `${path}/issue-masuk`,
      who,
      body: {
        siswa_id: is.id,
        nama_siswa: required(is.text, 'Nama siswa wajib diisi'),
        nisn: is.text,
        sekolah_asal: required(is.text, 'Nama sekolah asal wajib diisi'),
        kelas_tujuan: required(is.text, 'Kelas tujuan wajib dipilih.'),
        tanggal_masuk: required(is.date, 'Tanggal masuk wajib diisi.'),
        nomor_surat,
        ...extras,
      },
      run: (call) => {
        const { records } = call
        const { siswa_id, nama_siswa, nisn, kelas_tujuan, tanggal_masuk, ...letter } = call.body
        // An id that is sent must lead to a student; leaving it out means a newcomer. Someone
        // known who has not left, for example one entered already, is `known` but not `former`,
        // and so gets the arrival date and school given now.
        const known = siswa_id ? found(records.get('academic/siswa', siswa_id)) : undefined
        // Who comes back has been a student since his first day; the register of transfers tells the rest.
        const former = known && hasLeft(known.status) ? known : undefined
        const dari = former?.tanggal_keluar
        const kelas_id = text(records.find('academic/kelas', { nama_kelas: kelas_tujuan })[0]?.id)
        // Id, status and name stand before `known` and are only defaults for a newcomer; the
        // fields after it override the stored row. Take someone admitted on 2022-07-18 who left on
        // 2024-01-10 and returns on 2024-07-15: he keeps 2022-07-18 as tanggal_masuk, and
        // pernah_keluar gains a stay away from 2024-01-10 to 2024-07-15.
        const siswa = {
          id: crypto.randomUUID(),
          status: 'AKTIF',
          nama_siswa,
          ...known,
          nisn: nisn || known?.nisn,
          sekolah_asal: former?.sekolah_asal || letter.sekolah_asal,
          tanggal_masuk: former?.tanggal_masuk || tanggal_masuk,
          ...(dari && { pernah_keluar: [...(known?.pernah_keluar ?? []), { dari, sampai: tanggal_masuk }] }),
        }
        // Comes before `seat` and `file`, so a number already in use stops the arrival before he
        // is seated or a letter is filed.
        refuseUsedNumbers(records, 'academic/siswa', siswa, known)
        seat(call, siswa, kelas_id, semesterOfEntry(records, { tanggal_masuk }))
        // The new class is passed in explicitly, because `siswa` was built without it. The school
        // in the entry is the one he comes from now, even where a returning student's own record
        // keeps his first one.
        const entry = {
          id: crypto.randomUUID(),
          tipe: 'MUTASI_MASUK',
          tanggal_surat: today(),
          ...about(records, { ...siswa, kelas_id }),
          ...letter,
          tanggal: tanggal_masuk,
        }
        file(call, ARRIVAL, entry)
        // Read back after seating, since `siswa` still holds the status from before. Any status
        // but AKTIF means he is waiting for his semester, and the message says so.
        const isWaiting = records.get('academic/siswa', siswa.id)?.status !== 'AKTIF'
        const since = `Surat diterbitkan. ${nama_siswa} masuk daftar kelas saat semester berikutnya dimulai.`
        return { data: entry, ...(isWaiting && { message: since }) }
      },
    }),
    {
      method: 'get',
      path: `${path}/buku-register`,
      who: [...outboxReaders, ...officeHolders],
      run: (call) => {
        const entries = transfersIn(call.records, call.query)
          .filter(({ tipe }) => isWanted(call.query.tipe, tipe))
          .map((entry) => completed(call, entry))
          .sort((a, b) => a.tanggal.localeCompare(b.tanggal))
        // Counted after the filters, so the totals describe the list that is returned. Of five
        // entries with two departures, three count as arrivals; with tipe set to MUTASI_KELUAR,
        // total_masuk is zero.
        const total_keluar = entries.filter(({ tipe }) => tipe === 'MUTASI_KELUAR').length
        return {
          data: {
            entries,
            rekap: { total_keluar, total_masuk: entries.length - total_keluar, total_mutasi: entries.length },
            penandatangan: signerOf(call),
          },
        }
      },
    },
    {
      method: 'get',
      path: `${path}/agenda`,
      who: outboxReaders,
      // Unlike the register, this takes no notice of period or type and leaves the entries in the
      // order of the store.
      run: (call) => ({ data: call.records.find(path).map((entry) => completed(call, entry)) }),
    },
  ],
  seeds: { cakrawala: { [path]: seedTransfers } },
  addsToSeeds: {
    cakrawala: {
      'correspondence/surat-keluar': (school) =>
        school.find(path).map((entry) => ({
          ...asLetter(entry),
          tanggal_surat: entry.tanggal,
          status: 'DIKIRIM',
          dokumen: paperOf(school, entry, seededSigner(school)),
        })),
      'academic/siswa': (school) => {
        // The same day that seedTransfers gives its entries while a semester is active, so the
        // student's leaving date and the register agree.
        const tanggal_keluar = activeSemester(school)?.tanggal_mulai
        const person = { nama_siswa: 'Yoga Aditya Permana', nis: '252601400', nisn: '0009101400', jenis_kelamin: 'L' }
        return [
          { id: 'siswa-1400', user_id: 'siswa-1400', ...person, status: 'MUTASI', kelas_id: null, tanggal_keluar },
        ]
      },
    },
  },
}

function seedTransfers(school: Parameters<Seed>[0]): Entry[] {
  const tanggal = activeSemester(school)?.tanggal_mulai ?? today()
  // The id is derived from the student's, so it comes out the same on each seeding. The place is
  // added to 40, which gives the departure 41 and the arrival 42 in their letter numbers.
  const entry = (siswa: Student, place: number) => ({
    id: `mutasi-${siswa.id}`,
    ...about(school, siswa),
    tanggal,
    tanggal_surat: tanggal,
    nomor_surat: letterNumber(CODE, 40 + place, tanggal),
  })
  const [gone] = school.find('academic/siswa', { status: 'MUTASI' })
  const [come] = school.find('academic/siswa', { kelas_id: 'x-akl-2' })
  // Either entry is left out if its student is not found, so a school without a transferred
  // student or without anyone in x-akl-2 still gets a valid, shorter list.
  return [
    ...(gone
      ? [
          {
            ...entry(gone, 1),
            tipe: 'MUTASI_KELUAR',
            sekolah_tujuan: 'SMK Negeri 2 Garut',
            alasan: 'Mengikuti Domisili Orang Tua / Wali',
          },
        ]
      : []),
    ...(come ? [{ ...entry(come, 2), tipe: 'MUTASI_MASUK', sekolah_asal: 'SMK Negeri 1 Sumedang' }] : []),
  ]
}
