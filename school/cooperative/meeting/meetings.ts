/*
 * Takes a meeting from its creation through registration and session to its closing, and shows it
 * with all that belongs to it. The stored row holds the stage and the number of eligible members;
 * the status shown and the quorum are worked out on each read. `advance` moves the stage one step
 * at a time and asks `readinessOf` before closing, while other edits go through `change`. Both
 * fetch the row with `openMeeting` and finish with `tell`.
 */
import type { RatClosureReadiness } from '../../../src/cooperative/meeting/records.ts'
import {
  action,
  found,
  Refusal,
  text,
  type Answer,
  type Call,
  type CallWith,
  type Family,
} from '../../engine/action.ts'
import { is, required, texts } from '../../engine/body.ts'
import type { Reader } from '../ledger.ts'
import {
  activeMembers,
  agendasOf,
  followers,
  managers,
  meetingOf,
  openMeeting,
  quorumStatsOf,
  root,
  shuOf,
  statusOf,
  tell,
  type Meeting,
} from './room.ts'
import { meetingSeeds } from './seeds.ts'

function showMeeting(records: Reader, meeting: Meeting) {
  const quorumStats = quorumStatsOf(records, meeting)
  const { quorumTarget, actualAttendance } = quorumStats
  // The status from `statusOf` comes after the spread so that it replaces the stored one in the
  // answer. It is not written back.
  return { ...meeting, status: statusOf(records, meeting), quorumTarget, actualAttendance, quorumStats }
}

/**
 * Minutes store only the id of their agenda item. The item is joined here and is null if there is
 * none or it can no longer be found.
 */
function partsOf(records: Reader, meetingId: string) {
  const agendas = agendasOf(records, meetingId)
  return {
    agendas,
    votingSessions: records.find('cooperative/rat-vote', { meetingId }),
    resolutions: records.find('cooperative/rat-resolution', { meetingId }),
    minutes: records
      .find('cooperative/rat-minute', { meetingId })
      .map((minute) => ({ ...minute, agenda: agendas.find(({ id }) => id === minute.agendaId) ?? null })),
  }
}

const fields = {
  title: required(is.text, 'Judul rapat minimal 3 karakter'),
  kind: required(is.oneOf('RAT_TAHUNAN', 'RAPAT_LUAR_BIASA', 'RAPBK')),
  format: required(is.oneOf('HYBRID', 'OFFLINE', 'ONLINE')),
  year: required(is.number, 'Tahun buku tidak valid'),
  meetingDate: required(is.date, 'Tanggal pelaksanaan wajib ditentukan'),
  ...texts('location', 'description'),
}

function create(call: CallWith<typeof fields>): Answer {
  const { records, body } = call
  // Tested as text, which allows whole years from 2000 to 2100 and refuses a fraction such as
  // 2030.5.
  if (!/^(20\d\d|2100)$/.test(String(body.year))) throw new Refusal(422, 'Tahun buku tidak valid')
  // The body is spread first so that the fields set below it win.
  const meeting: Meeting = {
    ...body,
    id: crypto.randomUUID(),
    location: text(body.location),
    status: 'SCHEDULED',
    totalEligibleMembers: activeMembers(records).length,
    closedAt: null,
  }
  records.put(root, meeting)
  return { data: showMeeting(records, meeting) }
}

/**
 * For each stage, the one that must come directly before it. Stages can therefore be neither
 * skipped nor taken back.
 */
const before = { REGISTRATION_OPEN: 'SCHEDULED', IN_SESSION: 'REGISTRATION_OPEN', CLOSED: 'IN_SESSION' }
const statusFields = { status: required(is.oneOf('REGISTRATION_OPEN', 'IN_SESSION', 'CLOSED')) }

function advance(call: CallWith<typeof statusFields>): Answer {
  const { records, body } = call
  const meeting = { ...openMeeting(records, call.id) }
  // Asking for IN_SESSION while the meeting is still SCHEDULED ends here, as does a second request
  // for a stage already reached.
  if (meeting.status !== before[body.status]) throw new Refusal(409, 'Tahap sidang sudah berubah. Muat ulang halaman.')
  // Membership may have changed since the meeting was created, so the basis of the quorum is
  // counted afresh when registration opens. Later changes count only after a resync.
  if (body.status === 'REGISTRATION_OPEN') meeting.totalEligibleMembers = activeMembers(records).length
  if (body.status === 'CLOSED') {
    // Only a failed check that blocks can stop the closing, and its label becomes the message.
    // That is the one about running votes; a missing quorum, unfinished items and drafts are
    // merely reported.
    const obstacle = readinessOf(records, meeting).checks.find(({ passed, blocks }) => blocks && !passed)
    if (obstacle) throw new Refusal(409, obstacle.label)
    meeting.closedAt = new Date().toISOString()
  }
  records.put(root, { ...meeting, status: body.status })
  return tell(call, meeting.id)
}

function readinessOf(records: Reader, meeting: Meeting): RatClosureReadiness {
  const { agendas, votingSessions, resolutions } = partsOf(records, meeting.id)
  const { quorumTarget, actualAttendance } = quorumStatsOf(records, meeting)
  // `open` is how much is still wanting. With a target of 3 and one member present it is 2, which
  // fails; with four present it is -1, which passes, so the comparison is not with zero alone.
  const check = (open: number, wanting: string, done: string, blocks = false) => {
    return { label: open > 0 ? `${open} ${wanting}` : done, passed: open <= 0, blocks }
  }
  const running = votingSessions.filter(({ status }) => status === 'ACTIVE').length
  const pending = agendas.filter(({ status }) => status !== 'COMPLETED').length
  const drafts = resolutions.filter(({ status }) => status === 'DRAFT').length
  // Without a period for the meeting `shu` is null. The surplus is negative when the expense
  // exceeds the revenue.
  const period = shuOf(records, meeting)
  return {
    checks: [
      check(
        running,
        'pemungutan suara masih berlangsung. Tutup terlebih dahulu.',
        'Tidak ada pemungutan suara yang berlangsung.',
        true,
      ),
      check(quorumTarget - actualAttendance, 'anggota lagi diperlukan untuk kuorum.', 'Kuorum tercapai.'),
      check(pending, 'butir acara belum selesai.', 'Tidak ada butir acara yang tertunda.'),
      check(drafts, 'draf ketetapan belum diputuskan.', 'Tidak ada draf ketetapan yang tertunda.'),
    ],
    shu: period
      ? { id: period.id, year: period.year, status: period.status, surplus: period.totalRevenue - period.totalExpense }
      : null,
  }
}

const showWhole = (records: Reader, meeting: Meeting) => ({
  ...showMeeting(records, meeting),
  ...partsOf(records, meeting.id),
})

/**
 * Overwrites only the given fields of an open meeting. Callers pass no status, because a change of
 * stage has to pass the checks in `advance`.
 */
function change(call: Call, changed: Partial<Meeting>) {
  call.records.put(root, { ...openMeeting(call.records, call.id), ...changed })
  return tell(call, call.id)
}

export const meetings: Family = {
  seeds: meetingSeeds,
  actions: [
    {
      method: 'get',
      path: root,
      who: followers,
      run: ({ records, onlyAllowed }) => ({
        data: onlyAllowed(records.find(root)).map((meeting) => showMeeting(records, meeting)),
      }),
    },
    action({ method: 'post', path: root, who: managers, body: fields, run: create }),
    {
      method: 'get',
      path: `${root}/:id`,
      who: followers,
      run: (call) => ({ data: showWhole(call.records, meetingOf(call)) }),
    },
    {
      method: 'get',
      path: `${root}/:id/quorum`,
      who: followers,
      run: (call) => ({ data: quorumStatsOf(call.records, meetingOf(call)) }),
    },
    {
      method: 'post',
      path: `${root}/:id/quorum/resync`,
      who: managers,
      // Moves the quorum target in the middle of a meeting, for instance after members have joined
      // or left.
      run: (call) => change(call, { totalEligibleMembers: activeMembers(call.records).length }),
    },
    action({ method: 'put', path: `${root}/:id/status`, who: managers, body: statusFields, run: advance }),
    action({
      method: 'put',
      path: `${root}/:id/rules`,
      who: managers,
      body: { description: required(is.text, 'Catatan khusus tata tertib minimal 5 karakter') },
      run: (call) => change(call, call.body),
    }),
    {
      method: 'get',
      path: `${root}/:id/closure-readiness`,
      who: managers,
      run: ({ records, id }) => ({ data: readinessOf(records, found(records.get(root, id))) }),
    },
    {
      method: 'get',
      path: `${root}/:id/official-dossier`,
      who: managers,
      run: ({ records, id }) => ({ data: showWhole(records, found(records.get(root, id))) }),
    },
  ],
}
