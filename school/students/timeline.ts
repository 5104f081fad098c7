/*
 * Answers two questions about one student without changing any record: what has happened to him,
 * and which classes he has been enrolled in. For the timeline, four builders each turn one kind of
 * record into entries of the same shape, which are then joined and put newest first. Each builder
 * decides for itself what the caller may see, so the route merges whatever it gets. The history
 * route instead lists enrolments, with year, semester and class looked up for each.
 */
import type { TimelineEntry } from '../../src/students/rules.ts'
import { studentStatusLabels, type StudentStatus } from '../../src/students/status.ts'
import { neverCame } from '../academic/seating.ts'
import { may, own, staff } from '../engine/access.ts'
import { found, text, type Call, type Family } from '../engine/action.ts'
import { embedded } from '../engine/resource.ts'
import type { Row } from '../engine/store.ts'
import { attachmentsOf, EXIT_PROOF } from './attachments.ts'
import { confidants } from './keepers.ts'

const path = 'academic/siswa'
type Student = Row<typeof path>

/**
 * The link is built from the ids of student and attachment; nothing is read here. The result is
 * meant to be spread into an entry, so its keys become keys of that entry.
 */
const fileOf = ({ id, siswa_id, file_name }: Row<'siswa-lampiran'>) => ({
  document_id: id,
  file_name,
  file_url: `/${path}/${siswa_id}/attachments/${id}/download`,
})

function statusEntries(call: Call, siswa: Student): TimelineEntry[] {
  const { id, status, tanggal_masuk, tanggal_keluar, alasan_keluar } = siswa
  const noted = call.records.find('siswa-status', { siswa_id: id })
  // Who left before the school kept a timeline has only the record to show it.
  const earlier = { id: `${id}-keluar`, siswa_id: id, status, keterangan: alasan_keluar, user_name: 'Sistem' }
  const changes: typeof noted = !noted.length && tanggal_keluar ? [{ ...earlier, tanggal: tanggal_keluar }] : noted
  const isConfidant = may(confidants, call, siswa)
  const entries = changes.map((change) => {
    // For anyone but a confidant this is false, and spreading false adds nothing, so the file's
    // name and link are absent. The reason is withheld below by the same test; title, date and
    // author stay visible to all who may open the timeline.
    const proof = isConfidant && call.records.get('siswa-lampiran', change.lampiran_id)
    return {
      id: change.id,
      judul: `Status ${change.is_planned ? 'akan ' : ''}menjadi ${studentStatusLabels[change.status as StudentStatus] ?? change.status}`,
      tanggal: change.tanggal,
      keterangan: isConfidant ? change.keterangan : null,
      user_name: change.user_name,
      ...(proof && fileOf(proof)),
    }
  })
  const entered = { id: `${id}-masuk`, judul: 'Terdaftar sebagai siswa', user_name: 'Sistem' }
  const all = tanggal_masuk ? [{ ...entered, tanggal: tanggal_masuk }, ...entries] : entries
  return all.map((entry) => ({ ...entry, tipe: 'STATUS_AKADEMIK' }))
}

const authorOf = ({ records }: Call, id: unknown) => text(records.get('user', id)?.full_name) || 'Sistem'

/**
 * `embedded` serves only as a test: where it gives nothing for this caller, the violation is
 * dropped. The entry itself is built from the stored row. Points of zero, missing or not a number
 * all become null, while 15 stays 15.
 */
const violationEntries = (call: Call, { id }: Student): TimelineEntry[] =>
  call.records
    .find('kesiswaan/pelanggaran', { siswa_id: id })
    .filter((violation) => embedded(call, 'kesiswaan/pelanggaran', violation))
    .map((violation) => ({
      id: violation.id,
      tipe: 'PELANGGARAN',
      judul: text(violation.jenis_pelanggaran),
      tanggal: text(violation.tanggal),
      keterangan: text(violation.keterangan),
      poin: Number(violation.poin) || null,
      user_name: authorOf(call, violation.petugas_id),
    }))

/**
 * Summonses that carry a deleted_by are still in the store and have to be skipped here, besides
 * those `embedded` does not give the caller.
 */
const summonsEntries = (call: Call, { id }: Student): TimelineEntry[] =>
  call.records
    .find('bpbk/pemanggilan', { siswa_id: id })
    .filter((summons) => !summons.deleted_by && embedded(call, 'bpbk/pemanggilan', summons))
    .map((summons) => ({
      id: summons.id,
      tipe: 'PEMANGGILAN',
      judul: 'Pemanggilan Orang Tua',
      tanggal: summons.tanggal_pemanggilan,
      keterangan: summons.alasan,
      user_name: authorOf(call, summons.petugas_id),
    }))

/**
 * Proofs of leaving are kept out of this list because statusEntries attaches them to the change
 * they belong to, and only for confidants. Listing them here would show them to the rest of the
 * staff as well.
 */
const documentEntries = (call: Call, siswa: Student): TimelineEntry[] =>
  attachmentsOf(call, siswa)
    .filter(({ kategori }) => kategori !== EXIT_PROOF)
    .map((paper) => ({
      id: paper.id,
      tipe: 'DOKUMEN',
      judul: paper.judul,
      tanggal: paper.created_at,
      keterangan: `Kategori: ${paper.kategori.replaceAll('_', ' ')}`,
      user_name: paper.user_name,
      ...fileOf(paper),
    }))

export const timeline: Family = {
  actions: [
    {
      method: 'get',
      path: `${path}/:id/timeline`,
      who: staff,
      run: (call) => {
        const siswa = found(call.records.get(path, call.id))
        const entries = [statusEntries, violationEntries, summonsEntries, documentEntries].flatMap((of) =>
          of(call, siswa),
        )
        // The sort keeps the order of equal dates and the reversal then turns it round. A status
        // change and a violation of the same day therefore come out with the violation first,
        // although statusEntries ran before violationEntries.
        return { data: entries.sort((a, b) => a.tanggal.localeCompare(b.tanggal)).reverse() }
      },
    },
    {
      method: 'get',
      path: `${path}/:id/history`,
      who: [staff, own.user()],
      run: ({ records, id, allowed }) => {
        // This route also admits the student himself, so the row goes through `allowed`, not just
        // `found` as in the timeline, which is for staff.
        const siswa = allowed(records.get(path, id))
        const entries = records
          .find('academic/siswa-akademik', { siswa_id: siswa.id })
          .filter((entry) => !neverCame(records, siswa, entry))
        const data = entries.map((entry) => {
          const year = records.get('academic/tahun-pelajaran', entry.tahun_pelajaran_id)
          const term = records.get('academic/semester', entry.semester_id)
          const group = records.get('academic/kelas', entry.kelas_id)
          const tahunPelajaran = year ? { id: year.id, tahun: year.tahun } : null
          const semester = term ? { id: term.id, nama_semester: term.nama_semester } : null
          const kelas = group ? { id: group.id, nama_kelas: group.nama_kelas, tingkat: group.tingkat } : null
          const named = { TahunPelajaran: tahunPelajaran, Semester: semester, Kelas: kelas }
          // Year, semester and class are given under both spellings, with the same values. Each is
          // null when its row cannot be found, so the enrolment is still listed.
          return { ...entry, tahunPelajaran, semester, kelas, ...named }
        })
        return { data }
      },
    },
  ],
}
