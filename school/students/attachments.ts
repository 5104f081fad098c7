/*
 * Keeps the papers handed in about a student, and packs them with the student's documents into one
 * zip. A paper is two rows under one id: its description, and its content as base64 in berkas. The
 * routes first fetch the student through the call's access check; attachmentsOf then decides which
 * papers the viewer may see, for download, deletion and bundle alike.
 */
import { strToU8, zipSync } from 'fflate'

import { may, type Viewer } from '../engine/access.ts'
import { action, forbidden, found, Refusal, text, type Answer, type Call, type Family } from '../engine/action.ts'
import { is, required } from '../engine/body.ts'
import type { Records, Row } from '../engine/store.ts'
import { checkFile } from '../engine/uploads.ts'
import { pictureAt } from '../seed/pictures.ts'
import { confidants } from './keepers.ts'

const kind = 'siswa-lampiran'
const path = 'academic/siswa/:id'
type Student = Row<'academic/siswa'>

/**
 * The upload route does not accept this category, so such a paper comes from a direct call of
 * attach, and the delete route refuses to remove it.
 */
export const EXIT_PROOF = 'BUKTI_KELUAR'

/** Puts the request's file to a student's record. */
export function attach(call: Call, siswa: Student, about: { judul: string; kategori: string }) {
  const { records, user } = call
  const file = checkFile(call.files.file)
  const paper = {
    id: crypto.randomUUID(),
    siswa_id: siswa.id,
    ...about,
    file_name: file.name,
    mime_type: file.type,
    created_at: new Date().toISOString(),
    user_id: user.id,
    user_name: user.full_name,
  }
  records.put(kind, paper)
  records.put('berkas', { id: paper.id, content: file.bytes.toString('base64') })
  return paper
}

/** Every teacher may hand in a paper, but sees those of others only as one who looks after the student, and counselling reports only as a counsellor. */
export const attachmentsOf = (viewer: Viewer, siswa: Student) =>
  viewer.records.find(kind, { siswa_id: siswa.id }).filter(({ user_id, kategori }) => {
    // Whoever handed in a paper sees it whatever its category, even a counselling report.
    if (user_id === viewer.user.id) return true
    return kategori === 'LAPORAN_BK' ? viewer.can('bpbk.view') : may(confidants, viewer, siswa)
  })

/**
 * Wider than confidants: this opens the routes to those who may only report, and attachmentsOf
 * narrows what they find there.
 */
const reporters = [...confidants, 'affairs.violations.report']
const studentOf = ({ records, id, allowed }: Call) => allowed(records.get('academic/siswa', id))

function paperOf(call: Call) {
  const siswa = studentOf(call)
  // Searching by student and paper together means that a paper of another student is not found,
  // while one that exists but is hidden from the viewer is forbidden.
  const { id } = found(call.records.find(kind, { siswa_id: siswa.id, id: call.params.doc })[0])
  const paper = attachmentsOf(call, siswa).find((one) => one.id === id)
  if (!paper) throw forbidden()
  return paper
}

function bytesOf(records: Records, id: string) {
  const stored = records.get('berkas', id)
  // A row without stored content is answered with the sample picture instead of an error.
  return stored ? Buffer.from(text(stored.content), 'base64') : found(pictureAt('berkas/contoh.png'))
}

/** Numbered, since two files may share a name; and no name leads out of its folder. */
const entryName = (folder: string, place: number, name: string) =>
  `${folder}/${place + 1}_${name.replace(/[^\w. -]+/g, '_')}`

function bundle(call: Call): Answer {
  const { records } = call
  const siswa = studentOf(call)
  const summary = [
    `Nama: ${siswa.nama_siswa}`,
    `NIS / NISN: ${siswa.nis || '-'} / ${siswa.nisn || '-'}`,
    `Status: ${siswa.status}`,
    `Tanggal keluar: ${siswa.tanggal_keluar || '-'}`,
    `Alasan keluar: ${siswa.alasan_keluar || '-'}`,
  ]
  const files: Record<string, Uint8Array> = { 'ringkasan.txt': strToU8(summary.join('\r\n')) }
  records.find('siswa-dokumen', { siswa_id: siswa.id }).forEach(({ id, file_original_name }, place) => {
    // The third document, named "a/b (1).pdf", becomes "berkas/3_a_b _1_.pdf": each run of other
    // characters turns into one underscore.
    files[entryName('berkas', place, text(file_original_name))] = new Uint8Array(bytesOf(records, id))
  })
  // Places are counted after the filter, so the numbers run on without gaps where papers were left
  // out.
  attachmentsOf(call, siswa).forEach(({ id, file_name }, place) => {
    files[entryName('lampiran', place, file_name)] = new Uint8Array(bytesOf(records, id))
  })
  // Level 0 stores the files without compressing them.
  return { file: { name: 'berkas.zip', type: 'application/zip', bytes: zipSync(files, { level: 0 }) } }
}

export const attachments: Family = {
  actions: [
    action({
      method: 'post',
      path: `${path}/attachments`,
      who: reporters,
      body: {
        judul: required(is.text, 'Judul dokumen wajib diisi'),
        kategori: required(is.oneOf('SURAT_PERINGATAN', 'LAPORAN_BK', 'SURAT_PERNYATAAN', 'LAINNYA')),
      },
      run: (call) => ({ data: attach(call, studentOf(call), call.body), message: 'Dokumen berhasil diunggah.' }),
    }),
    {
      method: 'get',
      path: `${path}/attachments/:doc/download`,
      who: reporters,
      run: (call) => {
        const { id, file_name, mime_type } = paperOf(call)
        return { file: { name: file_name, type: mime_type, bytes: bytesOf(call.records, id) } }
      },
    },
    {
      method: 'delete',
      path: `${path}/attachments/:doc`,
      who: reporters,
      run: (call) => {
        const { id, kategori } = paperOf(call)
        if (kategori === EXIT_PROOF) throw new Refusal(409, 'Bukti keluar tidak dapat dihapus.')
        // Both rows must go, or the content would stay behind with nothing pointing to it.
        call.records.remove(kind, id)
        call.records.remove('berkas', id)
        return { data: null, message: 'Dokumen berhasil dihapus.' }
      },
    },
    { method: 'get', path: `${path}/exit-bundle`, who: confidants, run: bundle },
  ],
}
