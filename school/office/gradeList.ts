/*
 * Turns a graduating cohort into a matrix of mean grades per class and into the cover letter that
 * goes with it. Both start from one selection of year, programme and class, and so share their
 * totals and officials. The preview builds the letter and holds a number for it; the issue builds
 * it again, files it in the outgoing register and keeps a copy under the same id. The archive
 * route joins the two stores, so a copy whose register entry is gone is not listed.
 */
import type { DknClass, DknSuratPengantar } from '../../src/office/graduation/rules.ts'
import { activeYear } from '../academic/periods.ts'
import { holdersIn } from '../access/people.ts'
import { action, found, Refusal, text, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { today } from '../engine/clock.ts'
import type { Records, Row } from '../engine/store.ts'
import { meanOf, offices, type Kelas, type Semester } from '../grades/book.ts'
import { printedSubjects } from '../grades/card.ts'
import { finalsOf } from '../grades/transcripts.ts'
import { principalIn } from '../platform/principal.ts'
import { clerk } from './access.ts'
import { graduatesOf, hasPassed, type Graduate } from './graduates.ts'
import { fileLetter, holdNumber, signatureOf } from './letterNumbers.ts'
import { signerOf } from './signer.ts'

const path = 'correspondence/dkn'
const readers = [clerk, ...offices]

type Selection = Partial<Record<'tahun_pelajaran_id' | 'jurusan_id' | 'kelas_id', string | null>>

/**
 * An empty or missing programme or class sets no limit. Naming either leaves out graduates without
 * a class, as they have nothing to compare.
 */
function cohortOf(call: Call, { tahun_pelajaran_id, jurusan_id, kelas_id }: Selection) {
  const { records } = call
  const year = found(
    tahun_pelajaran_id ? records.get('academic/tahun-pelajaran', tahun_pelajaran_id) : activeYear(records),
  )
  const graduates = graduatesOf(call, year.id).filter(
    ({ kelas }) => (!jurusan_id || kelas?.jurusan_id === jurusan_id) && (!kelas_id || kelas?.id === kelas_id),
  )
  // Counted after the filters, so both totals speak of the selection and not of the whole year.
  const total_lulus = graduates.filter((graduate) => hasPassed(call, graduate)).length
  const head = { tahun_pelajaran: year.tahun, rekapitulasi: { total_siswa: graduates.length, total_lulus } }
  return { year, graduates, head: { ...head, pejabat: officialsOf(call, year) } }
}

/** Who signs a year's list: also when it is printed again, those of that year. */
function officialsOf(call: Call, year: Row<'academic/tahun-pelajaran'>) {
  const { records } = call
  const { nama, nip } = principalIn(records, year)
  const [post] = records.find('academic/struktur-organisasi', { kode: 'KURIKULUM' })
  const holders = post ? holdersIn(records, post.id, year.id) : []
  // The leader comes first, or else the first holder listed. Without a post or a holder there is
  // no id to look up, and `waka_kurikulum` becomes null.
  const deputy = records.get('academic/guru', (holders.find(({ is_leader }) => is_leader) ?? holders[0])?.guru_id)
  return {
    kota: signerOf(call).kota,
    kepala_sekolah: { nama_guru: nama, nip },
    waka_kurikulum: deputy ? { nama: deputy.nama_guru, nip: deputy.nip } : null,
  }
}

/**
 * The issue tests for this very '-', so the two must change together.
 */
const programmeOf = (records: Records, { kelas }: Graduate) =>
  text(records.get('academic/jurusan', kelas?.jurusan_id)?.nama) || '-'

/** A class's grades: for each subject, the mean of all semesters. */
function gradesOf(call: Call, graduates: Graduate[]): DknClass {
  const { records } = call
  // The caller groups by classes taken from the graduates themselves, so no list is empty and the
  // cast holds.
  const [first] = graduates as [Graduate]
  const subjects = new Map<string, DknClass['mapel'][number]>()
  // Classmates have sat the same courses: each one's subjects are looked up once.
  const taught = new Map<string, ReturnType<typeof printedSubjects>>()
  function taughtIn(kelas: Kelas, semester: Semester) {
    // The blank keeps the ids apart: `a1` with `2` and `a` with `12` would otherwise share a key.
    const key = `${kelas.id} ${semester.id}`
    if (!taught.has(key)) taught.set(key, printedSubjects(records, kelas, semester))
    return taught.get(key)!
  }
  const siswa = graduates.map((graduate) => {
    const student = graduate.siswa
    const finals = finalsOf(records, student, taughtIn).subjects
    // The class's columns are the union of its pupils' subjects, in the order in which they are
    // first met.
    for (const { mapel_id, kode_mapel, mapel_name } of finals)
      subjects.set(mapel_id, { id: mapel_id, kode: text(kode_mapel), nama: mapel_name })
    // A pupil has keys for his own subjects only. The overall mean is taken from these means, so
    // each subject weighs the same, however many semesters it ran.
    const nilai = Object.fromEntries(finals.map(({ mapel_id, mean }) => [mapel_id, mean]))
    const { id, nama_siswa, nis, nisn } = student
    return {
      id,
      nama_siswa,
      nis,
      nisn,
      nilai,
      rata_rata: meanOf(Object.values(nilai)),
      is_lulus: hasPassed(call, graduate),
    }
  })
  // Graduates without a class get a sheet of their own under this fixed id and name.
  const { id = 'alumni', nama_kelas: kelas = 'Alumni' } = first.kelas ?? {}
  return { id, kelas, program_keahlian: programmeOf(records, first), mapel: [...subjects.values()], siswa }
}

const letterFields = {
  tahun_pelajaran_id: is.id,
  jurusan_id: is.id,
  kelas_id: is.id,
  tujuan_dinas: required(is.text, 'Tujuan cabang dinas wajib diisi'),
  tanggal_surat: is.date,
  ...texts('alamat_dinas', 'nomor_surat_manual', 'lampiran', 'catatan_pengantar'),
}

function coverLetter(call: CallWith<typeof letterFields>) {
  const { records, body } = call
  const { year, graduates, head } = cohortOf(call, body)
  // Stands before a number is held, so an empty selection uses up no count.
  if (!graduates.length) throw new Refusal(422, 'Tidak ada siswa tingkat akhir pada pilihan ini.')
  // A graduate without a class adds '-' to the set, which then counts as a second programme.
  const programmes = new Set(graduates.map((graduate) => programmeOf(records, graduate)))
  // The number is held per school year, not per class: previews for two classes show the same one
  // until a letter is filed under it. A typed number of blanks alone counts as none.
  const letter: DknSuratPengantar = {
    ...head,
    nomor_surat: body.nomor_surat_manual?.trim() || holdNumber(records, `dkn:${year.id}`, '421.5'),
    perihal: `Penyerahan Daftar Kolektif Nilai (DKN) Tahun Pelajaran ${year.tahun}`,
    tanggal_surat: body.tanggal_surat ?? today(),
    tujuan_dinas: body.tujuan_dinas,
    alamat_dinas: text(body.alamat_dinas),
    lampiran: body.lampiran || '-',
    catatan_pengantar: body.catatan_pengantar,
    program_keahlian: programmes.size > 1 ? 'Semua Program Keahlian' : [...programmes].join(''),
  }
  return { year, letter }
}

/** The collective grade list of a graduating cohort, and the letters under which it goes to the education office. */
export const gradeList: Family = {
  actions: [
    {
      method: 'get',
      path: `${path}/matriks`,
      who: readers,
      run: (call) => {
        const { graduates, head } = cohortOf(call, call.query)
        // The set and the filter compare class rows by reference, so pupils share a sheet only if
        // they carry the same row object. Those without a class share `undefined`, and thus one
        // sheet.
        const classes = [...new Set(graduates.map(({ kelas }) => kelas))]
        const rombel = classes.map((one) =>
          gradesOf(
            call,
            graduates.filter(({ kelas }) => kelas === one),
          ),
        )
        return { data: { ...head, rombel } }
      },
    },
    action({
      method: 'post',
      path: `${path}/preview-pengantar`,
      who: clerk,
      body: letterFields,
      run: (call) => ({ data: coverLetter(call).letter }),
    }),
    action({
      method: 'post',
      path: `${path}/issue-pengantar`,
      who: clerk,
      body: {
        ...letterFields,
        ...texts('waka_kurikulum_nama', 'waka_kurikulum_nip', 'pengawas_pembina_nama', 'pengawas_pembina_nip'),
      },
      run: (call) => {
        const { records, body, user } = call
        // Built from the records of this moment, so the totals may differ from those previewed.
        const { year, letter } = coverLetter(call)
        const id = crypto.randomUUID()
        const programme = letter.program_keahlian === '-' ? '' : ` (${letter.program_keahlian})`
        // Comes before the archive copy: if the number is refused, this throws and no copy is
        // written. The key must equal the one in `coverLetter`, or the held number would count as
        // another letter's.
        fileLetter(records, `dkn:${year.id}`, {
          id,
          nomor_surat: letter.nomor_surat,
          tanggal_surat: letter.tanggal_surat,
          judul: letter.perihal,
          tujuan_surat: letter.tujuan_dinas,
          kategori_surat: 'Dinas',
          isi_ringkas: `Bersama ini kami sampaikan DKN ${letter.rekapitulasi.total_siswa} peserta didik${programme}.`,
          dokumen: { jenis: 'pengantar_dkn', isi: letter },
          created_by: user.id,
        })
        const penandatangan_tambahan = {
          waka_kurikulum: { nama: body.waka_kurikulum_nama, nip: body.waka_kurikulum_nip },
          pengawas_pembina: { nama: body.pengawas_pembina_nama, nip: body.pengawas_pembina_nip },
        }
        // The resolved year replaces the requested one, which may be empty, so that the archive's
        // filter by year finds the copy.
        const selection = { tahun_pelajaran_id: year.id, jurusan_id: body.jurusan_id, kelas_id: body.kelas_id }
        records.put(path, { id, ...letter, ...selection, penandatangan_tambahan })
        call.announce('surat_keluar_update', { id })
        return { data: { id, ...letter } }
      },
    }),
    {
      method: 'get',
      path: `${path}/arsip`,
      who: readers,
      // The signature is spread last: once the letter is signed, its signer and officials replace
      // those stored at the issue.
      run: ({ records, query: { tahun_pelajaran_id } }) => ({
        data: records
          .find(path, tahun_pelajaran_id ? { tahun_pelajaran_id } : {})
          .filter(({ id }) => records.get('correspondence/surat-keluar', id))
          .toReversed()
          .map((letter) => ({ ...letter, ...signatureOf(records, letter.id) })),
      }),
    },
  ],
}
