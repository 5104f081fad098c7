// What visitors of the portal may ask and send.
import { randomBytes } from 'node:crypto'

import { isPassed } from '../../src/internship/competency-exam/editions.ts'
import type { GraduationResult, PortalTicket, VerifiedDocument } from '../../src/portal/school/rules.ts'
import { anybody } from '../engine/access.ts'
import { action, Refusal, text, type CallWith, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { clockIn, momentOf } from '../engine/clock.ts'
import { graduationLetters } from '../office/graduates.ts'
import { atPortal, publicRead, webConfigOf, type Visit } from './visitors.ts'

/**
 * Answers what visitors look up and stores what they send. The reads arrive through publicRead
 * with a Visit ready, while the posted forms turn their call into one with atPortal. Both ways to
 * learn of a graduation ask announcementOf first, so neither tells what the other still holds
 * back. A visitor's form first opens a ticket and then stores its own record under the ticket's
 * id, which lets track find a letter's progress later.
 */
const path = 'public/portal/:slug'
/**
 * Filing and tracking must name the same collection, since track reads the progress from the
 * letter that fileAspiration stored.
 */
const letters = 'correspondence/surat-masuk'

function announcementOf({ records, date }: Pick<Visit, 'records' | 'date'>) {
  // The switch closes the announcement only when it is explicitly false. A release date opens it
  // on that day itself, not the day after.
  const config = webConfigOf(records)
  const release_date = config.graduation_announce_date || null
  return {
    release_date,
    is_open: config.graduation_announce_active !== false && text(release_date).slice(0, 10) <= date,
  }
}

const asked = { nisn: required(is.text, 'NISN wajib diisi.') }

function checkGraduation(call: CallWith<typeof asked>): GraduationResult {
  const visit = atPortal(call)
  // The announcement is spread into each answer below, so the page can show the release date
  // whether or not a name was found.
  const announcement = announcementOf(visit)
  // Nobody is looked up before the day: even "found" would tell.
  if (!announcement.is_open) return { ...announcement, found: false, message: 'Pengumuman kelulusan belum dibuka.' }
  // Who has no number yet is stored with a dash, which must name nobody.
  const { nisn } = call.body
  const [siswa] = /\d/.test(nisn) ? visit.records.find('academic/siswa', { nisn, status: 'LULUS' }) : []
  // An unknown number and a student who has not graduated get the same answer, so it does not
  // reveal which of the two it was.
  if (!siswa)
    return {
      ...announcement,
      found: false,
      message: 'Belum ada keputusan kelulusan untuk NISN ini. Periksa nomornya atau hubungi sekolah.',
    }
  return {
    ...announcement,
    found: true,
    nama_siswa: siswa.nama_siswa,
    status_kelulusan: 'LULUS',
    message: 'Selamat atas kelulusan Anda.',
  }
}

/**
 * Case is ignored, so a number typed in small letters still matches.
 */
const isNumbered = (number: unknown, code: string) => text(number).toUpperCase() === code.toUpperCase()

/** Numbers run in sequence and can be guessed, so the NISN is only hinted at. */
const hinted = (nisn: unknown) => text(nisn).replace(/\d(?=\d{4})/g, '•')

function graduationLetter(visit: Visit, code: string): VerifiedDocument | undefined {
  const { records } = visit
  const letter = graduationLetters(records).find(({ nomor_dokumen }) => isNumbered(nomor_dokumen, code))
  const siswa = records.get('academic/siswa', letter?.siswa_id)
  // The student's present status is checked as well as the letter. A letter alone confirms nothing
  // once its student is no longer LULUS.
  if (!letter || siswa?.status !== 'LULUS') return undefined
  // This year's letters must not tell what the announcement still keeps. Earlier years' stay verifiable.
  if (!announcementOf(visit).is_open && letter.tanggal_terbit >= visit.date.slice(0, 4)) return undefined
  // The year check above compares text: a date within the current year is longer than the bare
  // year and sorts after it, while one from the year before sorts ahead of it.
  const { nomor_dokumen, tanggal_terbit } = letter
  // The NISN keeps its last four digits: 0012345678 goes out as ••••••5678.
  return {
    jenis_dokumen: 'Surat Keterangan Lulus',
    nomor_dokumen,
    tanggal_terbit,
    nama_siswa: siswa.nama_siswa,
    nisn: hinted(siswa.nisn),
    status_kelulusan: 'LULUS',
  }
}

function certificate({ records }: Visit, code: string): VerifiedDocument | undefined {
  const result = records.find('rapor/ukk/hasil').find(({ nomor_sertifikat }) => isNumbered(nomor_sertifikat, code))
  const siswa = records.get('academic/siswa', result?.siswa_id)
  // Who has failed was given no certificate, and that is nobody else's business.
  if (!result || !siswa || !isPassed(result.predikat)) return undefined
  // The name of the examining partner is simply absent when no partner is found; the certificate
  // is confirmed all the same.
  return {
    jenis_dokumen: 'Sertifikat Uji Kompetensi Keahlian',
    nomor_dokumen: result.nomor_sertifikat,
    nama_siswa: siswa.nama_siswa,
    nisn: hinted(siswa.nisn),
    predikat: result.predikat,
    mitra_penguji: records.get('hubin/mitra', result.mitra_industri_id)?.nama,
    tanggal_terbit: result.tanggal_terbit.slice(0, 10),
  }
}

function verify(visit: Visit) {
  const { kind, code = '' } = visit.params
  // An unknown kind gives false and ends in the same refusal as a missing, failed or withheld
  // document, so the reply does not tell them apart.
  const document = kind === 'SKL' ? graduationLetter(visit, code) : kind === 'UKK' && certificate(visit, code)
  if (!document) throw new Refusal(404, 'Dokumen tidak ditemukan dalam arsip resmi sekolah.')
  return document
}

/** Whoever knows the code reads the ticket, so its end cannot be guessed. */
function openTicket(
  { records, date }: Pick<Visit, 'records' | 'date'>,
  prefix: string,
  nama_pemohon: string,
  unit_tujuan: string,
) {
  // Prefix and date are predictable, so the four random bytes, written as eight hex digits, are
  // what keeps the code from being guessed. An example is PTSP-20261109-9F3A01C4. The capitals
  // matter, because track turns the typed code into capitals before looking it up.
  const id = `${prefix}-${date.replaceAll('-', '')}-${randomBytes(4).toString('hex').toUpperCase()}`
  records.put('portal/tickets', { id, nama_pemohon, unit_tujuan, created_at: new Date().toISOString() })
  return id
}

/**
 * signGuestBook spreads the whole body into the gate log, so a field added to this form is stored
 * there too.
 */
const guest = {
  nama_tamu: required(is.text, 'Nama tamu wajib diisi'),
  keperluan_tamu: required(is.text, 'Keperluan kunjungan wajib diisi'),
  ...texts('instansi_tamu', 'kontak_tamu', 'pejabat_dituju'),
  kategori_buku: is.oneOf('UMUM', 'KHUSUS'),
}

function signGuestBook(call: CallWith<typeof guest>) {
  const [visit, { body }] = [atPortal(call), call]
  // The ticket comes first because its id becomes the key of the log entry and is quoted in its
  // note.
  const id = openTicket(visit, 'PTSP', body.nama_tamu, body.pejabat_dituju || 'Tata Usaha')
  // The body is spread first so that the fixed fields after it win over anything of the same name.
  visit.records.put('attendance/gerbang/log', {
    ...body,
    id,
    tipe_orang: 'TAMU',
    arah: null, // still to come
    nama_snapshot: body.nama_tamu,
    titik_pencatat: 'TATA_USAHA',
    catatan: `Didaftarkan melalui portal, tiket ${id}`,
    tanggal: visit.date,
    waktu_akses: new Date().toISOString(),
  })
  // Announced only after the entry is stored, so whoever reacts to the id can already find it.
  visit.announce('buku_tamu_update', { id })
  return { data: { ticket_code: id } }
}

const aspiration = { pesan: required(is.text, 'Isi aspirasi wajib diisi.'), ...texts('nama', 'kontak', 'kategori') }

function fileAspiration(call: CallWith<typeof aspiration>) {
  const [visit, { body }] = [atPortal(call), call]
  // A name is optional here. Without name and contact, the letter's origin reads just "Anonim",
  // since the empty contact is filtered out before joining.
  const sender = body.nama || 'Anonim'
  const id = openTicket(visit, 'SRA', sender, 'Tata Usaha')
  // The letter takes the ticket's id as key and number, which is the link that tracking follows.
  // BARU is the first of the letter states, so tracking starts at the first stage.
  visit.records.put(letters, {
    id,
    nomor_surat: id,
    judul: `Aspirasi: ${body.kategori || 'Umum'}`,
    asal_surat: [sender, body.kontak].filter(Boolean).join(', '),
    tanggal_surat: visit.date,
    ringkasan: body.pesan,
    status: 'BARU',
  })
  visit.announce('surat_masuk_update', { id })
  return { data: { ticket_code: id } }
}

/**
 * This list and the next are matched by position: DISPOSISI, at index 1, shows as "Diteruskan
 * kepada unit tujuan". A stage added to or moved in one must change in the other.
 */
const stages = ['Diterima sekolah', 'Diteruskan kepada unit tujuan', 'Ditindaklanjuti', 'Selesai']
const letterStates = ['BARU', 'DISPOSISI', 'PROSES', 'SELESAI']

function track({ records, params, zone }: Visit): PortalTicket {
  const ticket = records.get('portal/tickets', text(params.code).toUpperCase())
  if (!ticket) throw new Refusal(404, 'Nomor tiket tidak ditemukan.')
  const { id, nama_pemohon, unit_tujuan, created_at } = ticket
  // The prefix given when the ticket was opened is what tells a visit from an aspiration, so it
  // must stay in step with signGuestBook.
  const isVisit = id.startsWith('PTSP')
  const labels = isVisit ? ['Tercatat di buku tamu'] : stages
  // A letter in state PROSES gives 2, so the first three stages are marked done. A missing letter
  // or unlisted status gives -1, which is raised to 0. Visits have a single stage and no letter,
  // and so stay at 0.
  const reached = Math.max(0, letterStates.indexOf(text(records.get(letters, id)?.status)))
  // The time is stored in UTC and must be moved to the school's zone before the date is cut off:
  // 23:00 UTC is already 06:00 the next day in Jakarta.
  const filed = clockIn(zone, created_at).slice(0, 10)
  return {
    found: true,
    ticket_code: id,
    jenis_layanan: isVisit ? 'Kunjungan Buku Tamu PTSP' : 'Aspirasi Masyarakat',
    nama_pemohon,
    unit_tujuan,
    tanggal_pengajuan: filed,
    status_terkini: labels[reached],
    tahapan: labels.map((label, n) => ({ label, waktu: n ? null : filed, selesai: n <= reached })),
    catatan_tindak_lanjut: isVisit
      ? 'Tunjukkan nomor tiket ini kepada petugas.'
      : 'Tahapan bertambah begitu sekolah menindaklanjuti aspirasi Anda.',
  }
}

/**
 * The reads are registered by short name through publicRead. The posts spell out their full path
 * and the body they accept, and are open to anybody.
 */
export const portalServices: Family = {
  actions: [
    publicRead('verify/:kind/:code', verify),
    publicRead('track-ticket/:code', track),
    action({
      method: 'post',
      path: `${path}/graduation-check`,
      who: anybody,
      body: asked,
      // checkGraduation returns the bare result, so it is wrapped in data here; the other two
      // posts do that themselves.
      run: (call) => ({ data: checkGraduation(call) }),
    }),
    action({ method: 'post', path: `${path}/guestbook`, who: anybody, body: guest, run: signGuestBook }),
    action({ method: 'post', path: `${path}/aspirasi`, who: anybody, body: aspiration, run: fileAspiration }),
  ],
  seeds: {
    cakrawala: {
      'portal/skl': (school) =>
        school
          .find('academic/siswa', { status: 'LULUS' })
          .slice(0, 1)
          .map(({ id }) => ({
            id: 'skl-1',
            nomor_dokumen: '421.5/082/SMK/2026',
            siswa_id: id,
            tanggal_terbit: '2026-05-05',
          })),
      'portal/tickets': () =>
        ['PTSP', 'SRA'].map((prefix) => ({
          id: `${prefix}-20261109-DEMO`,
          nama_pemohon: 'Pengunjung Contoh',
          unit_tujuan: 'Tata Usaha',
          created_at: momentOf('2026-11-09', '09:00'),
        })),
    },
  },
}
