/*
 * Brings homeroom teachers and report card settings from a master sheet into the school's records,
 * in two steps. The preview reads the sheet, proposes a class and a teacher for each group and
 * writes nothing. Execution applies the assignments and settings sent in the request, not the
 * groups in the sheet. Both steps read the sheet first, and both identify a teacher by the account
 * id from `holderOf`, so a choice made in the preview can be sent back as it is.
 */
import type { MasterBackfillPreview } from '../../src/grades/sheet-import/backfill.ts'
import { refuseUsedNumbers } from '../access/numbers.ts'
import { holderOf, roleId } from '../access/people.ts'
import { seatHomeroom } from '../dashboards/appointments.ts'
import { action, found, Refusal, text, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { isSameName } from '../engine/resource.ts'
import type { Records, Row } from '../engine/store.ts'
import { kelasIn } from './book.ts'
import { bareLink, readMasterSheet } from './outsideSheets.ts'
import { candidateClasses } from './sheetImport.ts'

const path = 'rapor/staging/master'
const members = 'academic/struktur-anggota'

type Named = { walasNama?: string | null; walasNip?: string | null }

/**
 * Where both sides have a NIP, it alone decides: the same name with another NIP is no match. If
 * either lacks one, names are compared, which can yield several teachers.
 */
const teachersNamed = (records: Records, { walasNama, walasNip }: Named) =>
  records
    .find('academic/guru')
    .filter(({ nip, nama_guru }) => (walasNip && nip ? nip === walasNip : isSameName(nama_guru, walasNama)))

/** Who was appointed for a class in a school year. */
const homeroomPosts = (records: Records, kelas_id: string, tahun_pelajaran_id: string) =>
  records
    .find('academic/struktur-organisasi', { kelas_id, kode: 'WALIKELAS' })
    .flatMap(({ id }) => records.find(members, { struktur_id: id }))
    .filter((post) => (post.tahun_pelajaran_id ?? tahun_pelajaran_id) === tahun_pelajaran_id)
    .toSorted((a, b) => Number(a.is_active === false) - Number(b.is_active === false))

function analyse(records: Records, url: string): MasterBackfillPreview {
  const { tahun, schoolProfile, groups } = readMasterSheet(records, bareLink(url))
  const availableClasses = candidateClasses(records)
  const years = records.find('academic/tahun-pelajaran')
  return {
    tabName: 'Master',
    summary: { totalWalas: groups.length },
    detectedTahunPelajaran: tahun,
    availableTahunPelajaran: years.map((year) => ({ id: year.id, tahun: year.tahun })),
    schoolProfile,
    walasPloting: groups.map((group) => {
      // Two results are enough to tell the cases apart. One match is proposed; with none or
      // several `matchedGuru` is null, and several also bring the note, so that a person chooses.
      const [guru, namesake] = teachersNamed(records, group)
      return {
        ...group,
        matchedKelas: availableClasses.find(({ nama_kelas }) => isSameName(nama_kelas, group.kelasNama)),
        matchedGuru: guru && !namesake ? { user_id: holderOf(guru) } : null,
        ambiguityNote: namesake && 'Lebih dari satu guru cocok dengan nama ini.',
      }
    }),
    availableClasses,
    availableGurus: records
      .find('academic/guru')
      .map((guru) => ({ id: guru.id, user_id: holderOf(guru), nama_guru: guru.nama_guru, nip: guru.nip })),
    existingWalasAssignments: years.flatMap((year) =>
      availableClasses.flatMap((kelas) => {
        // Active posts come first, so a former homeroom teacher appears only if nobody holds the
        // post now. A post without a school year counts for every year, and its teacher can
        // therefore be listed under several.
        const guru = records.get('academic/guru', homeroomPosts(records, kelas.id, year.id)[0]?.guru_id)
        return guru
          ? {
              kelasId: kelas.id,
              tahunPelajaranId: year.id,
              userId: holderOf(guru),
              guruNama: guru.nama_guru,
              guruNip: guru.nip,
            }
          : []
      }),
    ),
  }
}

/** A teacher who has left: named on old report cards, with an account that nobody can enter. Made only once. */
function archivedTeacher({ records, accounts }: Call, named: Named): Row<'academic/guru'> {
  const nama_guru = text(named.walasNama).trim()
  if (!nama_guru) throw new Refusal(422, 'Guru baru tidak dapat dibuat tanpa nama.')
  // Exactly one match is reused, which is why a second run finds the teacher made by the first.
  // None or several lead to a new record.
  const [known, namesake] = teachersNamed(records, named)
  if (known && !namesake) return known
  const id = crypto.randomUUID()
  // Account and teacher share one id, which ties them together through `user_id`.
  const guru = { id, user_id: id, nama_guru, nip: named.walasNip || null, jenis_ptk: 'PENDIDIK' }
  // Comes before the first write: if the number is refused, no account is left without its
  // teacher.
  refuseUsedNumbers(records, 'academic/guru', guru)
  records.put('user', {
    id,
    email: `arsip-${id}@${records.school}.test`,
    full_name: nama_guru,
    role_id: roleId('GURU'),
    status: 'INACTIVE',
  })
  // The random password is neither returned nor shown, and the account is INACTIVE besides.
  accounts.setPassword(records.school, id, crypto.randomUUID())
  records.put('academic/guru', guru)
  return guru
}

const link = { url: required(is.text, 'Tautan wajib diisi.') }
const request = {
  ...link,
  tahun_pelajaran_id: required(is.id, 'Tahun pelajaran wajib dipilih.'),
  update_walas_assignments: is.flag,
  update_rapor_settings: is.flag,
  custom_settings: is.object({
    ...texts('nama_kepsek', 'nip_kepsek', 'tempat_terbit'),
    tanggal_rapor_ganjil: is.date,
    tanggal_rapor_genap: is.date,
  }),
  manual_walas_assignments: is.list(
    is.object({ kelas_id: required(is.id), guru_user_id: required(is.id), ...texts('walasNama', 'walasNip') }),
  ),
}

function execute(call: CallWith<typeof request>) {
  const { records, body, announce } = call
  // The result is not used. A sheet that cannot be read stops the request here, before anything is
  // written.
  readMasterSheet(records, bareLink(body.url))
  const year = found(records.get('academic/tahun-pelajaran', body.tahun_pelajaran_id))
  // Without the flag or the list this is empty, so the loop, the check for duplicates and the
  // announcement have nothing to do.
  const assignments = (body.update_walas_assignments && body.manual_walas_assignments) || []
  // Three assignments for two different classes give a set of 2, and 2 < 3 refuses them. Otherwise
  // the later one would replace the earlier without a word.
  if (new Set(assignments.map(({ kelas_id }) => kelas_id)).size < assignments.length) {
    throw new Refusal(422, 'Dua rombel di sheet dipetakan ke kelas yang sama.')
  }
  for (const assignment of assignments) {
    const kelas_id = kelasIn(records, assignment).id
    const unit = found(records.find('academic/struktur-organisasi', { kelas_id, kode: 'WALIKELAS' })[0])
    // The marker `__AUTO_CREATE__` in place of an account id asks for an archived teacher, made
    // from the name and NIP in the same assignment. Other values must belong to a known teacher.
    const guru =
      assignment.guru_user_id === '__AUTO_CREATE__'
        ? archivedTeacher(call, assignment)
        : found(records.find('academic/guru').find((one) => holderOf(one) === assignment.guru_user_id))
    seatHomeroom(records, guru, unit, year)
  }
  if (body.update_rapor_settings) {
    // The request and the stored settings name the head's fields differently, so these two are
    // renamed. Empty values are dropped, and a blank field leaves the stored one as it is.
    const { nama_kepsek, nip_kepsek, ...others } = body.custom_settings ?? {}
    const given = Object.entries({ ...others, kepsek_nama: nama_kepsek, kepsek_nip: nip_kepsek }).filter(
      ([, value]) => value,
    )
    const stored = records.get('rapor/pengaturan', year.id)
    // The order of the spreads matters. A new head's name first empties the stored NIP, then the
    // values given are laid over it, so a NIP sent along with the name survives. The year's id
    // comes last, as there is one record of settings per school year.
    records.put('rapor/pengaturan', {
      ...stored,
      // Another head never signs with the stored one's NIP.
      ...(nama_kepsek && !isSameName(nama_kepsek, stored?.kepsek_nama) && { kepsek_nip: '' }),
      ...(Object.fromEntries(given) as object),
      id: year.id,
    })
    announce('rapor_settings_update', { id: year.id })
  }
  // Sent once after the loop, however many classes changed.
  if (assignments.length) announce('struktur_organisasi_update')
  return { data: { message: `Data master ${year.tahun} diterapkan: ${assignments.length} wali kelas.` } }
}

export const backfill: Family = {
  actions: [
    action({
      method: 'post',
      path: `${path}/preview`,
      who: 'rapor.manage',
      body: link,
      run: ({ records, body }) => ({ data: analyse(records, body.url) }),
    }),
    action({ method: 'post', path: `${path}/execute`, who: 'rapor.manage', body: request, run: execute }),
  ],
}
