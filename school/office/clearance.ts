/*
 * Follows students through the posts they must clear before they get their diploma, and makes the
 * two papers that go with it: the clearance letter and the record of the handover. Each change of
 * a post runs letterOf, which files, withdraws or renews the letter in the outgoing register. A
 * handover is accepted only for a student who has passed and has no open post. Clearances and
 * handovers are keyed by the student's id, so there is at most one of each per student; their
 * register entries put 'bebas-' or 'bast-' before that id.
 */
import {
  CLEARANCE_POSTS,
  isCleared,
  type BastPaper,
  type BebasAdministrasiLetter,
  type ClearancePost,
  type SchoolSigner,
} from '../../src/office/graduation/rules.ts'
import { awaitsSignature } from '../../src/office/rules.ts'
import { holdersOf, may, own, type Rule } from '../engine/access.ts'
import { action, forbidden, found, Refusal, text, type Call, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { addDays, today } from '../engine/clock.ts'
import type { Records, Row, Seed } from '../engine/store.ts'
import { clerk, outboxReaders } from './access.ts'
import { closingOf, graduateOf, graduatesOf, hasPassed, particularsOf, type Graduate } from './graduates.ts'
import { fileLetter, holdNumber, letterNumber, signatureOf } from './letterNumbers.ts'
import { longDate, seededSigner, signerOf, trainsForTrades } from './signer.ts'

const path = 'correspondence/clearance-bast'
const clearances = 'correspondence/clearance'
const handovers = 'correspondence/bast'
const outgoing = 'correspondence/surat-keluar'
const CODE = '421.6'
const handedOver = ['Ijazah Asli', 'Transkrip Nilai', 'Buku Rapor']
/**
 * Which of the two lists a new handover starts from is decided by trainsForTrades.
 */
const handedOverAtSmk = [...handedOver, 'Sertifikat Uji Kompetensi Keahlian']

/** Who sets a post besides the office. */
const units: Record<ClearancePost, Rule[]> = {
  perpustakaan: [holdersOf('PERPUSTAKAAN', 'PUSTAKAWAN')],
  keuangan: [holdersOf('TU_KEUANGAN')],
  bengkel_jurusan: [own.major()],
  bk: [holdersOf('BPBK')],
  wali_kelas: [own.homeroom()],
}
const readers = [...outboxReaders, 'academic.teachers.manage', holdersOf('TU_KEUANGAN')]
/**
 * Wider than the right to set a post: it lets in the holders of all posts, and update-clearance
 * then checks the one post being set.
 */
const checkers = [...readers, ...Object.values(units).flat()]

/** What the rules for own rows look at. */
const about = ({ kelas }: Graduate) => ({ kelas_id: kelas?.id, jurusan_id: kelas?.jurusan_id })

/**
 * allowed is called only for its refusal, and its result is not used. It gets the class and the
 * major rather than the student, because the rules for own rows compare those.
 */
function allowedGraduate({ records, allowed }: Call, id: unknown) {
  const graduate = graduateOf(records, found(records.get('academic/siswa', id)))
  allowed(about(graduate))
  return graduate
}

/**
 * A student nobody has checked yet gets an empty record. It is not stored here; the first
 * update-clearance does that.
 */
const clearanceOf = (records: Records, id: string): Row<typeof clearances> =>
  records.get(clearances, id) ?? { id, siswa_id: id, pos_clearance: {} }

/**
 * Keeps the order of CLEARANCE_POSTS, which is also the order in which a refused handover names
 * the open posts.
 */
const openPosts = (records: Records, id: string) =>
  CLEARANCE_POSTS.filter(({ code }) => !isCleared(clearanceOf(records, id).pos_clearance[code]))

/** Such a letter asks for its signature again by itself, once all posts are cleared. */
export const REOPENED = 'Ada pos yang dinyatakan belum bebas lagi.'

/**
 * A student's one letter. Its number is held while a post is open; the register has it from the day the last one is
 * cleared. Until it is signed it follows the posts, and nobody is asked to sign it while one is open again.
 */
function letterOf(call: Call, graduate: Graduate): BebasAdministrasiLetter {
  const { records, user } = call
  const { id: siswa_id, nama_siswa } = graduate.siswa
  // The id names the row in the register, the key the held number. They differ in one character
  // and are not interchangeable.
  const [id, key] = [`bebas-${siswa_id}`, `bebas:${siswa_id}`]
  const filed = records.get(outgoing, id)
  const isOpen = openPosts(records, siswa_id).length > 0
  // A sent letter is returned as it was filed, with its signature, whatever has changed about the
  // student or the signer since. If a post is open again this return is skipped, and the answer is
  // put together from the present posts.
  if (!isOpen && filed?.status === 'DIKIRIM' && filed.dokumen?.jenis === 'bebas_administrasi') {
    return { ...filed.dokumen.isi, ...signatureOf(records, id) }
  }
  // Number and date come from the filed letter if there is one, so filing again changes neither.
  // Before that, the number is the held one and the date is today.
  const letter = {
    nomor_surat: filed?.nomor_surat ?? holdNumber(records, key, CODE),
    tanggal_surat: filed?.tanggal_surat ?? today(),
    pos_clearance: clearanceOf(records, siswa_id).pos_clearance,
    keperluan: 'Pengambilan Ijazah dan Kelulusan',
    siswa: particularsOf(graduate),
    penandatangan: signerOf(call),
  }
  // The reason text doubles as a mark. It tells a withdrawal made below from a rejection for
  // another reason, which must not be undone automatically.
  const isWithdrawn = filed?.alasan_penolakan === REOPENED
  // A filed letter that neither awaits its signature nor was withdrawn here is left alone in the
  // register; the caller only gets the composed text.
  if (filed && !isWithdrawn && !awaitsSignature(filed)) return letter
  if (isOpen) {
    // Taking the letter out of the signing queue keeps its row and number for the day the posts
    // are clear again. A letter never filed needs no change.
    if (filed) records.put(outgoing, { ...filed, status: 'DITOLAK', alasan_penolakan: REOPENED })
    return letter
  }
  // Runs at the first filing and at each later call until the letter is signed, always with the
  // same id, so the content follows the posts. The first filer stays as created_by. Status and
  // reason are passed only after a withdrawal, to put the letter back to MENUNGGU_TTD.
  fileLetter(records, key, {
    id,
    nomor_surat: letter.nomor_surat,
    judul: `Surat Keterangan Bebas Administrasi: ${nama_siswa}`,
    tujuan_surat: nama_siswa,
    kategori_surat: 'Keterangan',
    isi_ringkas: `${nama_siswa} telah menyelesaikan tanggungan administrasi pada kelima pos verifikasi.`,
    siswa_id,
    created_by: filed?.created_by ?? user.id,
    dokumen: { jenis: 'bebas_administrasi', isi: letter },
    ...(isWithdrawn && { status: 'MENUNGGU_TTD', alasan_penolakan: null }),
  })
  return letter
}

/** The diplomas of a year, or of all years: how many have left the safe. */
export function expeditionOf(call: Call, yearId?: string) {
  const entries = graduatesOf(call, yearId).map((graduate) => {
    // A handover is stored under the student's id, so it can be fetched directly. Once it exists
    // it decides the status, and hasPassed is not asked.
    const handover = call.records.get(handovers, graduate.siswa.id)
    return {
      siswa_id: graduate.siswa.id,
      ...particularsOf(graduate),
      // The final grade collects its clearances before there are diplomas.
      status_ambil: handover ? 'DIAMBIL' : hasPassed(call, graduate) ? 'DI_BRANKAS' : 'BELUM_LULUS',
      nomor_seri_ijazah: handover?.nomor_seri_ijazah ?? null,
      tanggal_ambil: handover?.tanggal_serah_terima ?? null,
      penerima_nama: handover?.penerima.nama ?? null,
      penerima_hubungan: handover?.penerima.hubungan ?? null,
    }
  })
  const count = (status: string) => entries.filter(({ status_ambil }) => status_ambil === status).length
  const [total_sudah_diambil, total_di_brankas] = [count('DIAMBIL'), count('DI_BRANKAS')]
  // Those with BELUM_LULUS are listed but not counted: of 40 entries with 25 collected, 10 in the
  // safe and 5 not passed, the total is 35.
  const total_lulusan = total_sudah_diambil + total_di_brankas
  return { entries, rekap: { total_lulusan, total_sudah_diambil, total_di_brankas } }
}

const issueHandover = action({
  method: 'post',
  path: `${path}/issue-bast`,
  who: clerk,
  body: {
    siswa_id: required(is.id),
    nomor_bast: required(is.text, 'Nomor BAST belum diinisialisasi'),
    nomor_seri_ijazah: required(is.text, 'Nomor seri blangko ijazah wajib diisi'),
    tanggal_serah_terima: required(is.date, 'Tanggal serah terima wajib diisi.'),
    penerima: required(
      is.object({
        status: required(is.text),
        nama: required(is.text, 'Nama penerima ijazah wajib diisi'),
        hubungan: required(is.text),
        nik: required(is.text).optional(),
        no_hp: required(is.text).optional(),
      }),
    ),
    dokumen_diserahkan: required(is.list(is.text)),
  },
  // All refusals stand before the first write, so a refused handover leaves neither a register
  // entry nor a row.
  run: (call) => {
    const { records, body, user, announce } = call
    const graduate = graduateOf(records, found(records.get('academic/siswa', body.siswa_id)))
    const { id, nama_siswa, tanggal_keluar } = graduate.siswa
    // Cut to year, month and day, so that comparing as text compares by day. Today itself is
    // accepted.
    const day = body.tanggal_serah_terima.slice(0, 10)
    if (day > today()) throw new Refusal(422, 'Tanggal serah terima tidak boleh melewati hari ini.')
    // The register has them leave with the year's turn, weeks after the diplomas were given out.
    const begin = text(closingOf(records, graduate)?.tanggal_mulai).slice(0, 10)
    // A day before the leaving date passes only if it is on or after the start of the closing.
    // With 30 June as leaving date and 5 May as start, 20 May passes and 4 May is refused. Without
    // a known start the leaving date is the limit; without a leaving date this check does not
    // apply.
    if (tanggal_keluar && day < tanggal_keluar && !(begin && begin <= day))
      throw new Refusal(422, `${nama_siswa} belum lulus pada ${longDate(day)}.`)
    if (!hasPassed(call, graduate)) {
      throw new Refusal(409, `${nama_siswa} belum dinyatakan lulus oleh sidang pleno atau proses kelulusan.`)
    }
    // One handover per student: a second would overwrite the first, as both have the student's id.
    const filed = records.get(handovers, id)
    if (filed) throw new Refusal(409, `Ijazah ini sudah diserahkan pada ${longDate(filed.tanggal_serah_terima)}.`)
    const open = openPosts(records, id).map(({ title }) => title)
    if (open.length) throw new Refusal(409, `Ijazah belum dapat diserahkan. Pos yang belum bebas: ${open.join(', ')}.`)
    // The same student cannot turn up here, having been refused above, so any match belongs to
    // someone else.
    if (records.find(handovers, { nomor_seri_ijazah: body.nomor_seri_ijazah }).length) {
      throw new Refusal(409, 'Nomor seri ijazah ini sudah tercatat untuk siswa lain.')
    }
    const handover = { id, ...body, petugas_nama: user.full_name }
    // The key is the one preview-bast uses to hold the number. created_by is added here because
    // handoverEntry also serves the seeds, which have no user.
    fileLetter(records, `bast:${id}`, { ...handoverEntry(handover, graduate, signerOf(call)), created_by: user.id })
    records.put(handovers, handover)
    announce('clearance_update', { id })
    return { data: handover }
  },
})

/**
 * Used for the copy kept in the register and for showing a handover again, so both have the same
 * shape.
 */
const handoverPaper = (filed: Row<typeof handovers>, graduate: Graduate, penandatangan: SchoolSigner): BastPaper => ({
  nomor_bast: filed.nomor_bast,
  dokumen_diserahkan: filed.dokumen_diserahkan,
  serah_terima: filed,
  siswa: particularsOf(graduate),
  penandatangan,
})

/**
 * The letter is dated with the day of the handover, which may be earlier than the day it is
 * entered.
 */
const handoverEntry = (handover: Row<typeof handovers>, graduate: Graduate, signer: SchoolSigner) => ({
  id: `bast-${handover.id}`,
  nomor_surat: handover.nomor_bast,
  tanggal_surat: handover.tanggal_serah_terima,
  judul: `Berita Acara Serah Terima Ijazah: ${graduate.siswa.nama_siswa}`,
  tujuan_surat: handover.penerima.nama,
  kategori_surat: 'Ijazah',
  isi_ringkas: `Ijazah atas nama ${graduate.siswa.nama_siswa}, nomor seri ${handover.nomor_seri_ijazah}, telah diserahkan kepada ${handover.penerima.nama}.`,
  siswa_id: handover.id,
  dokumen: { jenis: 'serah_terima_ijazah' as const, isi: handoverPaper(handover, graduate, signer) },
})

export const clearance: Family = {
  actions: [
    {
      method: 'get',
      path: `${path}/status-clearance/:id`,
      who: checkers,
      run: (call) => {
        // Access is settled here, before the clearance is read.
        const siswa = particularsOf(allowedGraduate(call, call.id))
        const { pos_clearance } = clearanceOf(call.records, call.id)
        return { data: { siswa, pos_clearance, is_all_cleared: !openPosts(call.records, call.id).length } }
      },
    },
    action({
      method: 'post',
      path: `${path}/update-clearance`,
      who: checkers,
      body: {
        siswa_id: required(is.id),
        pos: required(is.oneOf(...CLEARANCE_POSTS.map(({ code }) => code.toUpperCase()))),
        status: required(is.oneOf('BEBAS', 'BELUM_BEBAS')),
        ...texts('catatan', 'petugas_nama'),
      },
      run: (call) => {
        const { siswa_id: id, pos, status, catatan, petugas_nama } = call.body
        const graduate = allowedGraduate(call, id)
        // The body carries the codes in capitals while the records use small letters: 'WALI_KELAS'
        // becomes 'wali_kelas'.
        const code = pos.toLowerCase() as ClearancePost
        // The route let in anyone who may look. Setting a post takes the office or the holder of
        // this post for this student: a homeroom teacher can set wali_kelas for the own class, but
        // not keuangan.
        if (!may([clerk, ...units[code]], call, about(graduate))) throw forbidden()
        const before = clearanceOf(call.records, id)
        // Only this post's entry is replaced, and as a whole: a note left out now does not keep
        // the earlier one.
        const pos_clearance = {
          ...before.pos_clearance,
          [code]: { status, catatan, petugas: petugas_nama || call.user.full_name },
        }
        // Must be stored before letterOf runs, which reads the posts from the records again.
        call.records.put(clearances, { ...before, pos_clearance })
        // Called for its effect on the register: clearing the last post files the letter, and
        // opening one withdraws an unsigned letter.
        letterOf(call, graduate)
        call.announce('clearance_update', { id })
        return { data: null }
      },
    }),
    action({
      method: 'post',
      path: `${path}/preview-bebas-administrasi`,
      who: readers,
      body: { siswa_id: required(is.id) },
      run: (call) => {
        const graduate = allowedGraduate(call, call.body.siswa_id)
        // This is more than a look: letterOf may file or withdraw the letter here too.
        return { data: letterOf(call, graduate) }
      },
    }),
    action({
      method: 'post',
      path: `${path}/preview-bast`,
      who: readers,
      body: { siswa_id: required(is.id) },
      run: (call) => {
        const { records, body } = call
        const graduate = allowedGraduate(call, body.siswa_id)
        const filed = records.get(handovers, body.siswa_id)
        // After the handover the paper is built from the stored row, with the student's
        // particulars and the signer as they are now, and the signature from the register.
        if (filed) {
          const paper = handoverPaper(filed, graduate, signerOf(call))
          return { data: { ...paper, ...signatureOf(records, `bast-${filed.id}`) } }
        }
        // Before it, the form gets a held number and the usual list of papers; serah_terima is
        // null because nothing has been handed over.
        return {
          data: {
            nomor_bast: holdNumber(records, `bast:${body.siswa_id}`, CODE),
            dokumen_diserahkan: trainsForTrades(records) ? handedOverAtSmk : handedOver,
            serah_terima: null,
            siswa: particularsOf(graduate),
            penandatangan: signerOf(call),
          },
        }
      },
    }),
    issueHandover,
    {
      method: 'get',
      path: `${path}/buku-ekspedisi`,
      who: readers,
      run: (call) => ({
        data: { ...expeditionOf(call, call.query.tahun_pelajaran_id), penandatangan: signerOf(call) },
      }),
    },
  ],
  seeds: { cakrawala: { [clearances]: seedClearances, [handovers]: seedHandovers } },
  addsToSeeds: {
    cakrawala: {
      'correspondence/surat-keluar': (school) =>
        school.find(handovers).flatMap((one) => {
          // A handover whose student is not in the seeds adds no letter. The signer comes from
          // seededSigner, as there is no call to take one from.
          const siswa = school.get('academic/siswa', one.id)
          return siswa
            ? { ...handoverEntry(one, graduateOf(school, siswa), seededSigner(school)), status: 'DIKIRIM' }
            : []
        }),
    },
  },
}

/** Last year's leavers are through; of the first graduating class, every second student is. */
function seedClearances(school: Parameters<Seed>[0]): Row<typeof clearances>[] {
  const seniors = school.find('academic/siswa', { kelas_id: 'xii-akl-1', status: 'AKTIF' })
  const byName = seniors.sort((a, b) => a.nama_siswa.localeCompare(b.nama_siswa, 'id'))
  const officers = ['Lilis Karlina', 'Sri Hartati, S.E.', 'Asep Saepudin', 'Yuliana Puspitasari, S.Psi.', 'Wali Kelas']
  // The seniors stand first, so their places count from 0 in order of name.
  return [...byName, ...school.find('academic/siswa', { status: 'LULUS' })].map(({ id, status }, place) => {
    // Among active students an even place has every post cleared, and an odd one only the first
    // place % 5: place 1 has one, 3 has three, 5 has none. Those who have graduated get all, since
    // slice without an end takes everything.
    const cleared = CLEARANCE_POSTS.slice(0, status === 'AKTIF' && place % 2 ? place % 5 : undefined)
    // The posts are cut from the front, so n is also the place in CLEARANCE_POSTS, and the
    // officers must be listed in that order.
    const states = cleared.map(({ code }, n) => [code, { status: 'BEBAS', petugas: officers[n] }])
    return { id, siswa_id: id, pos_clearance: Object.fromEntries(states) }
  })
}

function seedHandovers(school: Parameters<Seed>[0]): Row<typeof handovers>[] {
  // Two of every three graduates, at most 30, have collected; the others keep the count of
  // diplomas in the safe above zero.
  return school
    .find('academic/siswa', { status: 'LULUS' })
    .filter((_, place) => place % 3 < 2)
    .slice(0, 30)
    .map(({ id, nama_siswa: nama, tanggal_keluar }, place) => {
      // Spreads the handovers over 3 to 10 days after the leaving date: place 0 gets 3, place 7
      // gets 10, and place 8 starts at 3 again.
      const date = addDays(text(tanggal_keluar), 3 + (place % 8))
      // The place makes both numbers distinct: the serials run from 0412001 to at most 0412030, as
      // issueHandover requires of real ones.
      return {
        id,
        siswa_id: id,
        nomor_bast: letterNumber(CODE, place + 1, date),
        nomor_seri_ijazah: `M-SMK/${date.slice(2, 4)}/0${412_001 + place}`,
        tanggal_serah_terima: date,
        penerima: { status: 'SISWA', nama, hubungan: 'Siswa' },
        dokumen_diserahkan: handedOverAtSmk,
        petugas_nama: 'Sri Hartati, S.E.',
      }
    })
}
