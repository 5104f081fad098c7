/*
 * Serves the desk where staged attendance sheets are fetched, listed, corrected, synced and
 * deleted. A sheet lives in the staging records and carries its own sessions, rows and status.
 * Which student a row stands for is worked out by matchesOf on each use, so a new class or a tie
 * by hand takes effect at once in the counts. Such a correction sets the status to READY or ERROR,
 * and only a sync turns the marks into attendance entries. Syncing also depends on the guard
 * switch, which administrators set here.
 */
import { administrators } from '../../engine/access.ts'
import { action, found, Refusal, text, type Call, type Family } from '../../engine/action.ts'
import { is, required } from '../../engine/body.ts'
import { rosterOf } from '../roster.ts'
import {
  isGuardOpen,
  matchesOf,
  sampleLink,
  sampleTab,
  seedBackfills,
  seedSheets,
  stagers as who,
  staging as path,
  sync,
  tenthGrade,
  type Sheet,
} from './sheets.ts'

const ids = required(is.list(is.id), 'Pilih lembar terlebih dahulu.')
/**
 * Needs no more than records and an id, so the bulk actions can call it with an id of their own.
 */
const read = ({ records, id }: Pick<Call, 'records' | 'id'>) => found(records.get(path, id))
const shortDate = (date: string) => date.split('-').reverse().join('/')

/**
 * Rows and sessions are left out of the answer, and counts and a date range stand in for them.
 * programKeahlian moves into raw_sheet_data.
 */
function shown({ records }: Call, sheet: Sheet) {
  const { rows, sessions, programKeahlian, ...fields } = sheet
  // The range takes the first and last session as they are stored, without sorting. A sheet
  // without sessions gets an empty range.
  const [first, last] = [sessions[0], sessions.at(-1)]
  return {
    ...fields,
    raw_sheet_data: { programKeahlian },
    total_siswa: rows.length,
    total_matched_siswa: matchesOf(records, sheet).size,
    rentang_tanggal: first && last ? `${shortDate(first.date)} s.d. ${shortDate(last.date)}` : '',
    tahun_pelajaran_nama: records.get('academic/tahun-pelajaran', sheet.tahun_pelajaran_id)?.tahun,
  }
}

/** What was matched anew has not been synced yet. */
function remap({ records }: Pick<Call, 'records'>, id: string, kelas_id: string) {
  const sheet = read({ records, id })
  if (!records.get('academic/kelas', kelas_id)) throw new Refusal(422, 'Kelas tidak ditemukan.')
  // Choosing the same class again changes nothing, so a synced sheet keeps its SYNCED status.
  if (sheet.kelas_id === kelas_id) return
  const moved = { ...sheet, kelas_id }
  // Ties by hand count only within the new class's roster, so a sheet whose students all belong
  // elsewhere becomes ERROR. Entries written earlier stay until the next sync, which removes those
  // of students who no longer match.
  records.put(path, { ...moved, status: matchesOf(records, moved).size ? 'READY' : 'ERROR' })
}

/**
 * Syncs the sheets one after another and reports one sum for all. sync throws when the guard is
 * closed or a sheet matches nobody, and then neither the later sheets nor the announcement are
 * reached.
 */
export function syncAll(call: Call, sheets: Sheet[]) {
  const counts = sheets.map((sheet) => sync(call, sheet))
  // sync returns the same three counters for each sheet: written, kept and atWork. The last two
  // appear in the message only when they are not zero.
  const sum = (field: keyof (typeof counts)[number]) => counts.reduce((all, one) => all + one[field], 0)
  call.announce('attendance_update', {})
  const kept = sum('kept') ? ` ${sum('kept')} catatan yang sudah ada tidak diubah.` : ''
  const atWork = sum('atWork') ? ` ${sum('atWork')} catatan dilewati karena siswanya sedang PKL.` : ''
  const written = `${sum('written')} catatan presensi dari ${sheets.length} rombel disinkronkan.`
  return { data: null, message: written + kept + atWork }
}

/**
 * A sheet without a class or year passes every filter, so one that still has to be mapped stays in
 * the list.
 */
const fits = (wanted?: string, value?: string | null) => !wanted || !value || wanted === value

export const stagingDesk: Family = {
  actions: [
    { method: 'get', path: `${path}/guard-status`, who, run: (call) => ({ data: { enabled: isGuardOpen(call) } }) },
    action({
      method: 'put',
      path: `${path}/guard-status`,
      who: administrators,
      body: { enabled: required(is.flag) },
      run: ({ shared, records, body: { enabled }, announce }) => {
        // The whole tenant record is put back with one field changed, so the other settings have
        // to be spread in first.
        shared.put('tenant', {
          ...found(shared.get('tenant', records.school)),
          allow_attendance_staging_backfill: enabled,
        })
        announce('tenant_update', { id: records.school })
        return { data: { enabled }, message: `Sinkronisasi presensi ${enabled ? 'diizinkan' : 'dikunci'}.` }
      },
    }),
    action({
      method: 'post',
      path: `${path}/fetch`,
      who,
      body: { url: required(is.text, 'Tautan wajib diisi.') },
      run: ({ records, body }) => {
        // The query and fragment are cut off before comparing, so a link that ends in "edit#gid=0"
        // still matches.
        if (body.url.replace(/[?#].*/, '') !== sampleLink) {
          throw new Refusal(422, `Spreadsheet tidak ditemukan. Sekolah latihan hanya mengenal ${sampleLink}`)
        }
        // A tab that is staged already keeps the mapping that it was given.
        const tabs = tenthGrade(records)
          .map((kelas) => sampleTab(records, kelas))
          .filter(({ id }) => !records.get(path, id))
        for (const tab of tabs) records.put(path, tab)
        return { data: null, message: `${tabs.length} lembar baru ditampung.` }
      },
    }),
    {
      method: 'get',
      path,
      who,
      run: (call) => {
        const { tahun_pelajaran_id, kelas_id } = call.query
        const sheets = call.records
          .find(path)
          .filter((sheet) => fits(tahun_pelajaran_id, sheet.tahun_pelajaran_id) && fits(kelas_id, sheet.kelas_id))
        return { data: sheets.map((sheet) => shown(call, sheet)) }
      },
    },
    { method: 'get', path: `${path}/:id`, who, run: (call) => ({ data: shown(call, read(call)) }) },
    { method: 'post', path: `${path}/:id/sync`, who, run: (call) => syncAll(call, [read(call)]) },
    action({
      method: 'post',
      path: `${path}/bulk-sync`,
      who,
      body: { ids },
      // All sheets are read before the first is synced, so an unknown id stops the request before
      // anything is written.
      run: (call) =>
        syncAll(
          call,
          call.body.ids.map((id) => read({ ...call, id })),
        ),
    }),
    {
      method: 'delete',
      path: `${path}/:id`,
      who,
      // Only the staged sheet is removed here; this action does not touch the attendance entries
      // that a sync has written.
      run: (call) => {
        call.records.remove(path, read(call).id)
        return { data: null }
      },
    },
    action({
      method: 'post',
      path: `${path}/bulk-delete`,
      who,
      body: { ids },
      run: ({ records, body }) => {
        for (const id of body.ids) records.remove(path, id)
        return { data: null }
      },
    }),
    {
      method: 'get',
      path: `${path}/class-options`,
      who,
      // A class counts as active unless is_active is exactly false, so one without the field is
      // offered too.
      run: ({ records }) => ({
        data: records
          .find('academic/kelas')
          .filter(({ is_active }) => is_active !== false)
          .map(({ id, nama_kelas, tingkat, jurusan_id }) => ({
            id,
            nama_kelas,
            tingkat,
            jurusan_nama: records.get('academic/jurusan', jurusan_id)?.nama,
          })),
      }),
    },
    {
      method: 'get',
      path: `${path}/class-students/:id`,
      who,
      // The id in this route is a class's, not a sheet's.
      run: ({ records, id }) => ({
        data: rosterOf(records, id).map((siswa) => ({
          siswa_id: siswa.id,
          nama_siswa: siswa.nama_siswa,
          nis: text(siswa.nis),
        })),
      }),
    },
    action({
      method: 'put',
      path: `${path}/:id/remap-class`,
      who,
      body: { kelas_id: required(is.id, 'Kelas wajib dipilih.') },
      run: (call) => {
        remap(call, call.id, call.body.kelas_id)
        return { data: null }
      },
    }),
    action({
      method: 'post',
      path: `${path}/bulk-remap-classes`,
      who,
      body: { mappings: required(is.list(is.object({ id: required(is.id), kelasId: required(is.id) }))) },
      run: (call) => {
        // Mappings are applied in order, so if a sheet occurs twice, its last class stands.
        for (const { id, kelasId } of call.body.mappings) remap(call, id, kelasId)
        return { data: null }
      },
    }),
    {
      method: 'get',
      path: `${path}/:id/students-mapping`,
      who,
      run: (call) => {
        const sheet = read(call)
        const matches = matchesOf(call.records, sheet)
        const data = sheet.rows.map(({ no, nama, nis, nisn, marks }) => {
          // Rows that match nobody stay in the list with null for the student, so that they can be
          // tied by hand.
          const siswa = matches.get(no)
          return { no, nama, nis, nisn, marks, siswa_id: siswa?.id ?? null, nama_siswa: siswa?.nama_siswa ?? null }
        })
        return { data }
      },
    },
    action({
      method: 'put',
      path: `${path}/:id/students-mapping`,
      who,
      body: { mappings: required(is.list(is.object({ sheetNo: required(is.number), siswaId: required(is.id) }))) },
      run: ({ records, id, body }) => {
        const sheet = read({ records, id })
        // A sheet without a class has an empty roster, so every tie is refused until a class is
        // chosen.
        const roster = sheet.kelas_id ? rosterOf(records, sheet.kelas_id, sheet.tahun_pelajaran_id) : []
        // Ties gather in this local copy and are stored once after the loop. A mapping that is
        // refused halfway therefore leaves the sheet as it was.
        let { rows } = sheet
        for (const { sheetNo, siswaId } of body.mappings) {
          found(rows.find(({ no }) => no === sheetNo))
          if (!roster.some((one) => one.id === siswaId)) {
            throw new Refusal(422, 'Siswa tidak terdaftar di kelas lembar ini.')
          }
          // A student may be tied to one row only. If he is tied to row 3 and the mapping names
          // row 5, row 3 loses its siswa_id here, and row 5 gets it in the next step.
          const untied = rows.map(({ siswa_id, ...row }) => (siswa_id === siswaId ? row : { ...row, siswa_id }))
          rows = untied.map((row) => (row.no === sheetNo ? { ...row, siswa_id: siswaId } : row))
        }
        // The status returns to READY even after an earlier sync, because the new ties have not
        // reached the attendance entries yet.
        records.put(path, { ...sheet, rows, status: 'READY' })
        return { data: null }
      },
    }),
  ],
  seeds: { cakrawala: { [path]: seedSheets, 'attendance/backfill': seedBackfills } },
}
