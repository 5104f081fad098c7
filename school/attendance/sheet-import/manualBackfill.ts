/*
 * Composes attendance for chosen dates and classes from a short list of exceptions: a student whom
 * no exception covers is marked present. One action first reports what is already recorded, and
 * the other builds a sheet per class, with a mark for each student and session. Those sheets go
 * straight to syncAll, or are stored in staging to be synced later. Both actions pass their dates
 * through checkDates, which the workbook backfill shares, and both identify sessions by the key
 * that toSession builds.
 */
import { toAttendanceStatus } from '../../../src/attendance/rules.ts'
import {
  agendaModes,
  covers,
  planSessions,
  type AgendaMode,
  type BackfillException,
} from '../../../src/attendance/sheet-import/plan.ts'
import { isDay } from '../../../src/core/days.ts'
import { action, found, Refusal, text, type CallWith, type Family } from '../../engine/action.ts'
import { is, required, texts } from '../../engine/body.ts'
import { today } from '../../engine/clock.ts'
import { rosterOf } from '../roster.ts'
import { syncAll } from './sheetImport.ts'
import { recordedIn, stagers, staging, type Sheet, type SheetSession } from './sheets.ts'

const scope = { dates: required(is.list(is.text)), kelas_ids: required(is.list(is.id)) }

/**
 * Accepts 1 to 366 real days, today included. The comparison with today works on plain text
 * because the dates are written year first.
 */
export function checkDates(dates: string[]) {
  if (!dates.length || dates.length > 366 || !dates.every(isDay))
    throw new Refusal(422, 'Tanggal presensi tidak valid.')
  if (dates.some((date) => date > today())) throw new Refusal(422, 'Tanggal yang belum terjadi tidak dapat diisi.')
}

type Planned = { dateIso: string; sessionCode: 'PAGI' | 'SORE'; defaultType?: string | null }
const toSession = ({ dateIso, sessionCode, defaultType }: Planned): SheetSession => ({
  key: `${dateIso}_${sessionCode}`,
  date: dateIso,
  sesi: sessionCode,
  jenis: text(defaultType),
})

const session = { dateIso: required(is.date), sessionCode: required(is.oneOf('PAGI', 'SORE')), defaultType: is.text }
const check = { ...scope, sessions: required(is.list(is.object(session))) }

/**
 * The two totals count different things. If 30 students of one class have a roll for the same
 * session, that is one existing session but 30 existing records.
 */
function existingMatrix(call: CallWith<typeof check>) {
  const { records, body } = call
  checkDates(body.dates)
  const sessions = body.sessions.map(toSession)
  const existingSessionKeysByKelas: Record<string, string[]> = {}
  const exceptions: BackfillException[] = []
  let totalExistingRecords = 0
  for (const kelas of body.kelas_ids.map((id) => found(records.get('academic/kelas', id)))) {
    const keys = new Set<string>()
    for (const { id, nama_siswa, nis } of rosterOf(records, kelas.id)) {
      const recorded = recordedIn(call, id, sessions)
      // Only a roll of the activity itself makes a session count as existing. The exceptions below
      // also take a status that comes from the day alone.
      for (const { key } of recorded.filter(({ hasRoll }) => hasRoll)) {
        keys.add(key)
        totalExistingRecords += 1
      }
      // HADIR is left out because manualBackfill assumes it for whoever has no exception.
      for (const status of ['SAKIT', 'IZIN', 'ALPA', 'TERLAMBAT', 'DISPENSASI'] as const) {
        // Despite the name, these are session keys, a date followed by _PAGI or _SORE.
        const dates = recorded.filter((one) => one.status === toAttendanceStatus(status)).map(({ key }) => key)
        const student = { siswa_id: id, nama_siswa, nis: text(nis), nama_kelas: kelas.nama_kelas }
        if (dates.length) exceptions.push({ ...student, status, dates, from_db: true })
      }
    }
    // Sorting the text also sorts by time: the date comes first, and PAGI precedes SORE.
    existingSessionKeysByKelas[kelas.id] = [...keys].sort()
  }
  const totalExistingSessions = Object.values(existingSessionKeysByKelas).flat().length
  return { data: { existingSessionKeysByKelas, totalExistingSessions, totalExistingRecords, exceptions } }
}

const exception = {
  siswa_id: required(is.id),
  status: required(is.oneOf('HADIR', 'SAKIT', 'IZIN', 'ALPA', 'TERLAMBAT', 'DISPENSASI')),
  dates: is.list(is.text),
  ...texts('nama_siswa', 'nis', 'nama_kelas', 'catatan'),
}
const backfill = {
  ...scope,
  file_title: is.text,
  jenis_kegiatan_mode: required(is.oneOf(...(Object.keys(agendaModes) as AgendaMode[]))),
  exceptions: is.list(is.object(exception)),
  direct_sync: is.flag,
}

function manualBackfill(call: CallWith<typeof backfill>) {
  const { records, body } = call
  const { exceptions = [] } = body
  checkDates(body.dates)
  const plan = planSessions(body.dates, body.jenis_kegiatan_mode)
  const sessions = plan.map(toSession)
  if (!plan.length) throw new Refusal(422, 'Tidak ada sesi pada tanggal yang dipilih.')
  if (exceptions.some(({ siswa_id }) => !records.get('academic/siswa', siswa_id)))
    throw new Refusal(422, 'Siswa tidak ditemukan.')

  // The Set keeps a class that was sent twice from getting two sheets.
  const sheets = [...new Set(body.kelas_ids)].flatMap((kelas_id): Sheet[] => {
    const { nama_kelas } = found(records.get('academic/kelas', kelas_id))
    const rows = rosterOf(records, kelas_id).map(({ id, nama_siswa, nis, nisn }, n) => {
      const own = exceptions.filter(({ siswa_id }) => siswa_id === id)
      // The first exception that covers a session decides its mark.
      const marks = plan.map((one) => [
        one.key,
        toAttendanceStatus(own.find((entry) => covers(entry, one))?.status) ?? 'HADIR',
      ])
      // sync replaces a recorded status only if it equals the one seen here or came from the same
      // sheet. In a direct sync nothing lies between, so existing statuses are replaced; with a
      // stored sheet, whatever changes in the meantime is kept.
      const seen = recordedIn(call, id, sessions).map(({ key, status }) => [key, status])
      const student = { no: n + 1, nama: nama_siswa, nis: text(nis), nisn: text(nisn), siswa_id: id }
      // The first note found among a student's exceptions serves the whole row, and sync drops it
      // for sessions marked HADIR.
      const catatan = own.find((entry) => entry.catatan)?.catatan
      return { ...student, marks: Object.fromEntries(marks), seen: Object.fromEntries(seen), catatan }
    })
    const tahun_pelajaran_id = records.find('academic/tahun-pelajaran', { is_active: true })[0]?.id
    const sheet_name = body.file_title || 'Backfill Manual'
    const sheet = { id: crypto.randomUUID(), sheet_name, nama_kelas, kelas_id, tahun_pelajaran_id, sessions, rows }
    // A class without students yields no sheet, as sync would refuse one that matches nobody.
    return rows.length ? [{ ...sheet, status: 'READY' }] : []
  })
  if (!sheets.length) throw new Refusal(422, 'Rombel yang dipilih belum memiliki siswa.')
  // Leaving direct_sync out means syncing at once; only an explicit false stores the sheets to
  // wait.
  if (body.direct_sync !== false) return syncAll(call, sheets)
  for (const sheet of sheets) records.put(staging, sheet)
  return { data: null, message: `${sheets.length} lembar ditampung dan siap disinkronkan.` }
}

export const manualBackfills: Family = {
  actions: [
    action({ method: 'post', path: `${staging}/existing-matrix`, who: stagers, body: check, run: existingMatrix }),
    action({ method: 'post', path: `${staging}/manual-backfill`, who: stagers, body: backfill, run: manualBackfill }),
  ],
}
