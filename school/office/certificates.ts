/*
 * Writes statement letters about a student, files them as outgoing letters and lists the ones
 * issued. Preview and issue both go through fillIn, so they are worded by the same rules. The
 * number is held under a key of letter type and student, which lets the issue arrive at the number
 * the preview showed. An issued letter is stored twice under one id, in the outgoing register and
 * here; the history relies on that id to leave out letters gone from the register and to add the
 * signature.
 */
import type { SuratKeteranganPreviewData, SuratKeteranganType } from '../../src/office/certificates/rules.ts'
import { activeSemester, activeYear } from '../academic/periods.ts'
import { classIn } from '../academic/seating.ts'
import { action, found, Refusal, text, type CallWith, type Family } from '../engine/action.ts'
import { is, required } from '../engine/body.ts'
import { today } from '../engine/clock.ts'
import { paged } from '../engine/resource.ts'
import type { Records } from '../engine/store.ts'
import { lastClassOf } from '../grades/book.ts'
import { clerk, letterReaders } from './access.ts'
import { fileLetter, holdNumber, signatureOf } from './letterNumbers.ts'
import { longDate, signerOf } from './signer.ts'

const path = 'correspondence/surat-keterangan'

/**
 * The Record type makes a new letter type fail to compile until it has a wording. The list in
 * request is separate and has to be extended as well. Only SISWA_AKTIF uses the year.
 */
const wordings: Record<SuratKeteranganType, { title: string; clause: (school: string, year: string) => string }> = {
  SISWA_AKTIF: {
    title: 'Surat Keterangan Siswa Aktif',
    clause: (school, year) =>
      `Adalah benar peserta didik yang terdaftar dan aktif mengikuti pembelajaran di ${school} pada Tahun Pelajaran ${year}.`,
  },
  SKKB: {
    title: 'Surat Keterangan Kelakuan Baik',
    clause: (school) =>
      `Selama menjadi peserta didik di ${school}, yang bersangkutan berkelakuan baik dan menaati tata tertib sekolah.`,
  },
  REKOMENDASI: {
    title: 'Surat Rekomendasi',
    clause: (school) => `Adalah peserta didik ${school} yang kami nilai layak, dan dengan ini kami rekomendasikan.`,
  },
}

/**
 * The purpose may be missing in a preview, where the letter then prints '-'. The issue route
 * overrides this field and insists on it.
 */
const request = {
  type: required(is.oneOf('SISWA_AKTIF', 'SKKB', 'REKOMENDASI')),
  siswa_id: required(is.id, 'Siswa wajib dipilih.'),
  keperluan: is.text,
}
type Asking = CallWith<typeof request>

/**
 * For example 'SKKB:' followed by the student's id. The purpose is not part of the key, so
 * rewording it between preview and issue does not lead to another number.
 */
const heldFor = ({ body }: Asking) => `${body.type}:${body.siswa_id}`

function fillIn(call: Asking, nomor_surat: string): SuratKeteranganPreviewData {
  const { records, body } = call
  const siswa = found(records.get('academic/siswa', body.siswa_id))
  // Only this type claims that the student is active. The other two can also be written for
  // someone who has left.
  if (body.type === 'SISWA_AKTIF' && siswa.status !== 'AKTIF') {
    throw new Refusal(422, `${siswa.nama_siswa} tidak berstatus aktif.`)
  }
  const { title, clause } = wordings[body.type]
  const signer = signerOf(call)
  // The class of the year that the wording names, also on the day on which it begins.
  const term = activeSemester(records)
  // Without a running semester, or without a class in it, the student's last class is used. That
  // is the usual case for those who have left.
  const kelas = (term && classIn(records, siswa, term)) ?? lastClassOf(records, siswa)
  // The first of father, mother and guardian whose name is filled in. Name and occupation are then
  // read from that same person: if only nama_wali is set, pekerjaan_wali goes with it. If none is
  // set, the father's fields are used.
  const parent = (['ayah', 'ibu', 'wali'] as const).find((one) => siswa[`nama_${one}`]) ?? 'ayah'
  // Birthplace and birth date are joined only where present, so a missing one leaves no stray
  // comma. An occupation such as 'A_B' is printed as 'A B'.
  return {
    judul_surat: title,
    nomor_surat,
    tanggal_surat_formatted: longDate(today()),
    kota_sekolah: signer.kota,
    penandatangan: { jabatan: 'Kepala Sekolah', nama: signer.nama_kepala_sekolah, nip: signer.nip_kepala_sekolah },
    siswa: {
      nama_siswa: siswa.nama_siswa,
      nis: siswa.nis,
      nisn: siswa.nisn,
      ttl: [siswa.tempat_lahir, siswa.tanggal_lahir && longDate(siswa.tanggal_lahir)].filter(Boolean).join(', '),
      jenis_kelamin: siswa.jenis_kelamin && (siswa.jenis_kelamin === 'P' ? 'Perempuan' : 'Laki-laki'),
      kelas: kelas && `${kelas.tingkat} / ${kelas.nama_kelas}`,
      nama_ortu: siswa[`nama_${parent}`],
      pekerjaan_ortu: text(siswa[`pekerjaan_${parent}`]).replaceAll('_', ' '),
      alamat: siswa.alamat,
    },
    klausul_pernyataan: [
      clause(signer.nama_sekolah, text(activeYear(records)?.tahun)),
      `Surat ini diberikan untuk keperluan: ${body.keperluan || '-'}.`,
    ].join('\n\n'),
  }
}

/** One whose letter was deleted from the register is no longer issued. */
export const issuedCertificates = (records: Records) =>
  records.find(path).filter(({ id }) => records.get('correspondence/surat-keluar', id))

export const certificates: Family = {
  actions: [
    action({
      method: 'post',
      path: `${path}/preview`,
      who: clerk,
      body: request,
      // Key and code have to be the same here as in the issue route, or the two would not ask for
      // the same number.
      run: (call) => ({ data: fillIn(call, holdNumber(call.records, heldFor(call), '421.3')) }),
    }),
    action({
      method: 'post',
      path: `${path}/issue`,
      who: clerk,
      body: { ...request, keperluan: required(is.text, 'Keperluan wajib diisi'), nomor_surat: is.text },
      run: (call) => {
        const { records, user } = call
        // The number is split off because fillIn puts the final one inside surat; a copy beside it
        // could differ from what was issued.
        const { nomor_surat, ...asked } = call.body
        // A preview may have been left open over the turn of the year.
        const isOfThisYear = nomor_surat?.endsWith(today().slice(0, 4))
        const surat = fillIn(call, isOfThisYear ? nomor_surat! : holdNumber(records, heldFor(call), '421.3'))
        // The whole letter is stored as it was filled in, so later changes to the student or the
        // head of school do not alter it.
        const issued = { id: crypto.randomUUID(), ...asked, tanggal_surat: today(), surat }
        // Filed under the certificate's own id; issuedCertificates and signatureOf find the
        // register entry by it.
        fileLetter(records, heldFor(call), {
          id: issued.id,
          nomor_surat: surat.nomor_surat,
          judul: `${surat.judul_surat}: ${surat.siswa.nama_siswa}`,
          tujuan_surat: surat.siswa.nama_siswa,
          kategori_surat: 'Keterangan',
          isi_ringkas: surat.klausul_pernyataan,
          siswa_id: asked.siswa_id,
          dokumen: { jenis: 'surat_keterangan', isi: surat },
          created_by: user.id,
        })
        records.put(path, issued)
        call.announce('surat_keluar_update', { id: issued.id })
        return { data: issued }
      },
    }),
    {
      method: 'get',
      path: `${path}/history`,
      who: letterReaders,
      run: ({ records, query }) => {
        const wanted = text(query.search).toLowerCase()
        // The search covers the name and number inside the stored letter, so a student renamed
        // since is found under the name that was printed.
        const rows = issuedCertificates(records)
          .filter(({ type }) => !query.type || type === query.type)
          .filter(({ surat }) => `${surat.siswa.nama_siswa} ${surat.nomor_surat}`.toLowerCase().includes(wanted))
        // The stored letter dates from before its signing, so the signature is read from the
        // register at each listing and laid over it. The last issued comes first.
        return paged(
          query,
          rows
            .toReversed()
            .map((issued) => ({ ...issued, surat: { ...issued.surat, ...signatureOf(records, issued.id) } })),
        )
      },
    },
  ],
}
