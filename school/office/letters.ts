/*
 * Carries outgoing letters from their entry by the office or a print centre, through signing or
 * rejection, to the public page and to deletion. An update cannot set DIKIRIM or DITOLAK, as these
 * belong to the sign action, and it is refused once a letter is signed or where it would alter
 * what is printed. Who may read a letter depends on the reader's right, on who made it and on how
 * its summary begins. Deletion also takes back the transfer or handover that hangs on the letter.
 */
import { isDeepStrictEqual as isSame } from 'node:util'

import type { z } from 'zod'

import { awaitsSignature, type LetterContent } from '../../src/office/rules.ts'
import { classOn } from '../academic/seating.ts'
import { anybody, holdersOf, may, where, type Viewer } from '../engine/access.ts'
import { action, found, Refusal, text, type Call, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { addDays, today } from '../engine/clock.ts'
import { embedded, only, resource, show } from '../engine/resource.ts'
import type { Doc, Row, Seed } from '../engine/store.ts'
import { letterheadOf, profile } from '../platform/tenants.ts'
import { plansOf } from '../students/standing.ts'
import { clerk, outboxReaders } from './access.ts'
import { REOPENED } from './clearance.ts'
import { checkNumber, letterNumber, numberFor, retireNumber, signedBy } from './letterNumbers.ts'
import { seededSigner, signerOf } from './signer.ts'

const path = 'correspondence/surat-keluar'
type Letter = Row<typeof path>

/** The offices that print letters of their own, which enter themselves here, each with its right. */
const printCentres = {
  kesiswaan: 'kesiswaan.manage',
  bpbk: 'bpbk.manage',
  hubin: ['hubin.manage', holdersOf('BKK')],
  attendance: 'attendance.reports.view',
}
/**
 * The read rule matches this wording at the start of `isi_ringkas`. If it changes, the print
 * centres lose sight of letters filed under the old one, save those that the reader made himself
 * and the counsellors' summonses.
 */
const FROM_PRINT_CENTRE = 'Digenerasikan dari modul Cetak Berkas'

const sign = action({
  method: 'post',
  path: `${path}/:id/sign`,
  who: 'correspondence.outbox.sign',
  body: { status: required(is.oneOf('DIKIRIM', 'DITOLAK')), alasan: is.text },
  run: (call) => {
    const { records, id, user, body } = call
    const letter = found(records.get(path, id))
    if (!awaitsSignature(letter)) throw new Refusal(409, 'Surat ini sudah diputuskan.')
    const isRejected = body.status === 'DITOLAK'
    // The body leaves the reason optional because signing needs none. A rejection must have one,
    // and blanks do not count.
    if (isRejected && !body.alasan?.trim()) throw new Refusal(422, 'Alasan penolakan wajib diisi')
    const signer = signerOf(call)
    // Signing clears the reason of a rejection and writes the present signer into the row and, if
    // there is one, into the printed document. A rejection leaves both as they were, yet it too
    // gets `signed_by`, `signed_at` and a token; that token opens nothing, as the public route
    // asks for DIKIRIM. A token that exists is kept, so links already given out stay valid.
    const decided = {
      ...letter,
      status: body.status,
      ...(isRejected
        ? { alasan_penolakan: body.alasan }
        : {
            alasan_penolakan: null,
            penandatangan: signer,
            ...(letter.dokumen && { dokumen: signedBy(letter.dokumen, signer) }),
          }),
      signed_by: user.id,
      signed_at: new Date().toISOString(),
      public_token: letter.public_token ?? crypto.randomUUID(),
    }
    records.put(path, decided)
    call.announce('surat_keluar_update', { id })
    return { data: show(call, path, decided) }
  },
})

/** A link names no school, and opens nothing before the letter is signed. */
function publicLetter(call: Call) {
  // Each school has its own records, so they are gone through until one holds the token. An
  // unknown token passes through all of them before the 404.
  for (const tenant of call.shared.find('tenant')) {
    const records = call.store.of(tenant.id)
    const [letter] = records.find(path, { public_token: text(call.params.token), status: 'DIKIRIM' })
    if (!letter) continue
    const siswa = records.get('academic/siswa', letter.siswa_id)
    // The found school's records replace those of the call, so that the profile is drawn from the
    // school that wrote the letter.
    const school = profile(tenant, { ...call, records }) as Doc
    const kelas = classOn(records, siswa, text(letter.tanggal_surat))
    // What goes out is listed by name. Fields such as `created_by`, `signed_by` and
    // `alasan_penolakan` stay inside, and a new field stays inside until it is added here.
    const told = ['nomor_surat', 'judul', 'tujuan_surat', 'tanggal_surat', 'kategori_surat', 'isi_ringkas']
    return {
      data: {
        ...only(letter, [...told, 'pemanggilan', 'penandatangan', 'dokumen']),
        sekolah: only(school, ['nama', 'alamat', 'telepon', 'kota', 'logo_url', 'kepala_sekolah', 'nip_kepala']),
        tenantInfo: letterheadOf(tenant),
        strukturList: [],
        siswa: siswa && {
          id: siswa.id,
          nama: siswa.nama_siswa,
          nis: siswa.nis,
          kelas: kelas?.nama_kelas,
          kelas_id: kelas?.id,
        },
      },
    }
  }
  throw new Refusal(404, 'Surat tidak ditemukan atau belum ditandatangani.')
}

/** The student, with the class of the letter's day. */
function addresseeOf({ siswa_id, tanggal_surat }: Letter, viewer: Viewer) {
  const { records } = viewer
  const Siswa = embedded(viewer, 'academic/siswa', siswa_id)
  // Without a pupil no class is sought. A pupil who had no class on that day goes out without one
  // being added.
  const kelas = Siswa && classOn(records, records.get('academic/siswa', siswa_id), text(tanggal_surat))
  return kelas ? { ...Siswa, Kelas: embedded(viewer, 'academic/kelas', kelas) } : Siswa
}

/** The register of outgoing letters. */
export const letters: Family = {
  actions: [
    ...resource(path, {
      search: ['judul', 'nomor_surat', 'tujuan_surat'],
      // A summons names the parents as its addressees, and is looked for by the student.
      searchAlso: ({ siswa_id }, records) => records.get('academic/siswa', siswa_id)?.nama_siswa,
      filters: { kategori_surat: 'text', siswa_id: 'id', status: 'text' },
      derive: (letter, viewer) => ({ Siswa: addresseeOf(letter, viewer) }),
      latest: 'tanggal_surat',
      fields: {
        ...texts('nomor_surat', 'judul', 'tujuan_surat', 'isi_ringkas', 'kategori_surat', 'perihal', 'tujuan'),
        tanggal_surat: is.date,
        siswa_id: is.id,
        // What the office issues itself, no client writes.
        dokumen: is.object({
          jenis: required(is.oneOf('cetak_berkas', 'surat_tugas_pkl')),
          isi: required(is.json),
        }) as z.ZodType<LetterContent | undefined>,
        // Only the signer sends or rejects.
        status: required(is.oneOf('DRAFT', 'MENUNGGU_TTD')).optional(),
      },
      passing: ['perihal', 'tujuan'],
      required: { nomor_surat: 'Nomor surat wajib diisi' },
      defaults: { status: 'DRAFT' },
      // With a last count of 126, `800 / OUT / HUBIN / 2026` becomes `800 / 127 / HUBIN / 2026` in
      // that year, unless 127 is taken. Any other number stays as typed.
      stamp: ({ user, body, records }) => ({
        nomor_surat: numberFor(records, body.nomor_surat),
        tanggal_surat: body.tanggal_surat ?? today(),
        created_by: user.id,
      }),
      // For a new letter `before` is missing, so the locks do not touch it and its number is
      // always checked. An update has its number checked only if it changes.
      saved: ({ records, body }, letter, before) => {
        if (before?.status === 'DIKIRIM') throw new Refusal(409, 'Surat yang sudah ditandatangani tidak dapat diubah.')
        if (before?.alasan_penolakan === REOPENED) throw new Refusal(409, REOPENED)
        if (before?.nomor_surat !== letter.nomor_surat) checkNumber(records, letter)
        // `perihal` and `tujuan` are second names for the subject and the addressee. They win when
        // given, and an empty one falls back to the row's value.
        const [judul, tujuan_surat] = [body.perihal || letter.judul, body.tujuan || letter.tujuan_surat]
        // Status and category are not in this list, so a printed letter can still move from DRAFT
        // to MENUNGGU_TTD.
        const printed = ['nomor_surat', 'tanggal_surat', 'isi_ringkas', 'judul', 'tujuan_surat', 'siswa_id'] as const
        const now = { ...letter, judul, tujuan_surat }
        const isOther = printed.some((field) => text(before?.[field]) !== text(now[field]))
        // Documents are compared by content, not by reference. A letter without one stays open to
        // changes, and may still be given its first.
        if (before?.dokumen && (isOther || !isSame(before.dokumen, letter.dokumen))) {
          throw new Refusal(
            409,
            'Isi surat ini sudah tercetak, jadi tidak dapat diubah. Hapus, lalu terbitkan yang baru.',
          )
        }
        // Saved once more because the second names arrive in the body and have to be carried over
        // into the row's own fields.
        records.put(path, { ...letter, judul, tujuan_surat })
      },
      // Letters speak of single pupils. A print centre looks only for what it has printed before.
      read: [
        ...outboxReaders,
        ...Object.entries(printCentres).map(([module, right]) =>
          where(
            right,
            (row, { user }) =>
              row.created_by === user.id ||
              text(row.isi_ringkas).startsWith(`${FROM_PRINT_CENTRE} (${module})`) ||
              // The counsellors print the summonses that they have sent.
              (module === 'bpbk' && !!row.pemanggilan),
          ),
        ),
      ],
      // Whoever reads by a print centre's right alone gets the letter without its public link.
      visible: (row, viewer) => (may(outboxReaders, viewer) ? row : { ...row, public_token: null }),
      create: [clerk, ...Object.values(printCentres).flat()],
      write: clerk,
      removed: ({ records, announce }, letter) => {
        retireNumber(records, letter)
        // Who was not transferred after all leaves the register of transfers with his letter.
        const transfer = records.get('correspondence/mutasi', letter.id)
        // The transfer has the letter's id. It is read before it is removed, because its pupil
        // leads to the plans below; without a transfer the loop has nothing to do.
        records.remove('correspondence/mutasi', letter.id)
        for (const plan of transfer ? plansOf(records, transfer.siswa_id) : [])
          if (plan.status === 'MUTASI') records.remove('siswa-status', plan.id)
        // A handover that was recorded wrongly is taken back with its letter.
        const [, siswa_id] = /^bast-(.+)/.exec(letter.id) ?? []
        // The id of a handover's letter names the pupil: `bast-17` gives `17`, the key of the
        // handover itself. For `surat-5` nothing matches, and the work ends here.
        if (!siswa_id) return
        records.remove('correspondence/bast', siswa_id)
        announce('clearance_update', { id: siswa_id })
      },
      actions: [sign],
    }),
    { method: 'get', path: 'public/surat-keluar/:token', who: anybody, run: publicLetter },
  ],
  seeds: {
    cakrawala: { [path]: seedLetters, 'correspondence/counter': () => [{ id: today().slice(0, 4), last: 126 }] },
  },
}

/**
 * Gives seeded letters the beginning that the read rule looks for, with the module in brackets
 * right after the fixed words.
 */
const origin = (module: string, agenda: string) => `${FROM_PRINT_CENTRE} (${module}). Agenda: ${agenda}`

function seedLetters(school: Parameters<Seed>[0]): Letter[] {
  const pupils = school.find('academic/siswa').filter(({ kelas_id }) => kelas_id)
  const parents = 'Orang Tua / Wali Siswa'
  const penandatangan = seededSigner(school)
  const registered = Array.from({ length: 26 }, (_, place): Letter => {
    // Steps of 31 spread the letters over the pupils: among 100, places 0 to 4 take 0, 31, 62, 93
    // and 24. Without pupils the index is NaN and `siswa_id` stays undefined.
    const about = { siswa_id: pupils[(place * 31) % pupils.length]?.id, tujuan_surat: parents }
    const kinds = [
      {
        ...about,
        kategori_surat: 'Panggilan',
        judul: 'Surat Panggilan Orang Tua: Keterlambatan berulang',
        isi_ringkas: origin('kesiswaan', 'Keterlambatan berulang'),
      },
      {
        ...about,
        kategori_surat: 'Peringatan',
        judul: 'Surat Peringatan Ketidakhadiran Siswa (SP)',
        isi_ringkas: origin('attendance', '-'),
      },
      {
        kategori_surat: 'Dinas',
        judul: 'Permohonan Narasumber Pekan Literasi',
        tujuan_surat: 'Dinas Perpustakaan dan Arsip Kota Bandung',
        isi_ringkas: 'Dalam rangka Pekan Literasi, kami memohon kesediaan Bapak/Ibu menugaskan seorang narasumber.',
      },
    ]
    // Counts fall with the dates: place 0 is today's with 126, place 25 is 75 days old with 101,
    // and the summons below takes 100. The seeded counter stands at 126, so the next letter does
    // not collide.
    const tanggal_surat = addDays(today(), -3 * place)
    // States repeat every four letters and kinds every three. Place 11 would be a DRAFT, but the
    // later spread makes it DITOLAK with a reason.
    return {
      id: `surat-${place + 1}`,
      nomor_surat: letterNumber('800', 126 - place, tanggal_surat),
      tanggal_surat,
      status: ['MENUNGGU_TTD', 'DIKIRIM', 'DIKIRIM', 'DRAFT'][place % 4]!,
      ...(place === 11 && { status: 'DITOLAK', alasan_penolakan: 'Tanggal kegiatan belum dicantumkan.' }),
      ...kinds[place % 3],
    }
  })
  const alasan = 'Membicarakan perkembangan belajar'
  // Its summary begins differently from a print centre's, so the counsellors find it through
  // `pemanggilan`.
  const summons: Letter = {
    id: 'surat-panggilan',
    nomor_surat: letterNumber('800', 100, addDays(today(), -1)),
    tanggal_surat: addDays(today(), -1),
    status: 'DIKIRIM',
    kategori_surat: 'Panggilan',
    judul: `Surat Panggilan Orang Tua: ${pupils[7]?.nama_siswa}`,
    tujuan_surat: parents,
    siswa_id: pupils[7]?.id,
    isi_ringkas: `Digenerasikan dari modul BP/BK - Pemanggilan Orang Tua. Alasan: ${alasan}`,
    pemanggilan: { tanggal: addDays(today(), 3), waktu: '09:00', tempat: 'Ruang BK', alasan },
    public_token: 'contoh',
  }
  // Only sent letters name a signer, as after the sign action.
  return [...registered, summons].map((letter) => (letter.status === 'DIKIRIM' ? { ...letter, penandatangan } : letter))
}
