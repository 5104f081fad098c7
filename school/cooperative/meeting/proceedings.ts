// A meeting's agenda, resolutions and minutes.
import { RAT_STANDARD_AGENDA } from '../../../src/cooperative/meeting/agendaTags.ts'
import { isCheckInOpen, MINUTE_CATEGORIES } from '../../../src/cooperative/meeting/records.ts'
import { action, Refusal, type Answer, type Call, type CallWith, type Family } from '../../engine/action.ts'
import { is, required, texts } from '../../engine/body.ts'
import { isSameName } from '../../engine/resource.ts'
import type { Row } from '../../engine/store.ts'
import { draftFor, numberOf, standardDrafts } from './decrees.ts'
import { agendaIdIn, agendasOf, managers as who, openMeeting, partOf, root, tell, unratifiedMeeting } from './room.ts'

const agendas = 'cooperative/rat-agenda'
const resolutions = 'cooperative/rat-resolution'
const minutes = 'cooperative/rat-minute'
type Agenda = Row<typeof agendas>

/**
 * Present only on routes whose path holds `:partId`. The save functions share one body for POST
 * and PUT and take its absence to mean that a new row is wanted.
 */
const partId = ({ params }: Call) => params.partId

/**
 * Takes the meeting's whole agenda in its new sequence and writes each item's place back as its
 * `order`, so the numbers run from 1 without gaps. An item left out of the list would keep its old
 * number and could share it with another.
 */
function renumber(call: Call, ordered: Agenda[]): Answer {
  ordered.forEach((agenda, place) => call.records.put(agendas, { ...agenda, order: place + 1 }))
  return tell(call, call.id, 'RAT_AGENDA_UPDATED')
}

/**
 * Title and duration may be left out because the same fields serve creation and partial edits.
 * Whether the item is complete is checked in `saveAgenda`, after merging.
 */
const agendaFields = {
  title: required(is.text, 'Judul butir acara minimal 2 karakter').optional(),
  presenter: is.text,
  durationMinutes: required(is.number).optional(),
  orderIndex: is.number,
  status: is.oneOf('PENDING', 'IN_PROGRESS', 'COMPLETED'),
}

/**
 * Creates or edits one item by laying the given fields over the stored row, or over defaults, and
 * checking the merged result. The item is then put into its place and the whole agenda is written
 * again.
 */
function saveAgenda(call: CallWith<typeof agendaFields>): Answer {
  const { records, id: meetingId } = call
  const meeting = openMeeting(records, meetingId)
  // `orderIndex` is the wanted place, counted from 1. It is split off so that it is not stored on
  // the row beside `order`.
  const { orderIndex, ...given } = call.body
  // `order: Infinity` sends a new item to the end, since `toSpliced` clamps a start beyond the
  // length. It never reaches the store, because `renumber` overwrites it.
  const fresh: Agenda = {
    id: crypto.randomUUID(),
    meetingId,
    title: '',
    order: Infinity,
    durationMinutes: 15,
    status: 'PENDING',
  }
  const stored = partId(call) ? partOf(call, records.get(agendas, partId(call))) : fresh
  const agenda = { ...stored, ...given }
  // Catches a new item without a title, which still has the empty default, as well as an edit that
  // empties it.
  if (!agenda.title) throw new Refusal(422, 'Judul butir acara minimal 2 karakter')
  if (agenda.durationMinutes < 1 || agenda.durationMinutes > 360)
    throw new Refusal(422, 'Durasi harus 1 sampai 360 menit.')
  // Compared with the stored status, so an edit that merely repeats it passes at other times. A
  // new item counts as PENDING, so creating one with another status needs open registration too.
  if (agenda.status !== stored.status && !isCheckInOpen(meeting.status))
    throw new Refusal(409, 'Buka registrasi sidang terlebih dahulu.')
  // The item is taken out first, so that its place is counted among the others. With A, B, C and A
  // moved to 3, the others are B, C, the start is 2 and the result is B, C, A. Without
  // `orderIndex`, B keeps order 2 and returns between A and C. Zero or less means first.
  const others = agendasOf(records, meetingId).filter(({ id }) => id !== agenda.id)
  return renumber(call, others.toSpliced(Math.max(orderIndex ?? agenda.order, 1) - 1, 0, agenda))
}

/** What was noted, voted or resolved on an item stays, as the general plenary's. */
function dropAgenda({ records }: Call, { id: agendaId, status }: Agenda) {
  if (status !== 'PENDING') throw new Refusal(409, 'Butir acara yang sudah berjalan tidak dapat dihapus.')
  // Rows that point to the item are detached rather than deleted, so none is left with the id of
  // an item that is gone.
  for (const kind of [minutes, resolutions, 'cooperative/rat-vote'] as const) {
    for (const row of records.find(kind, { agendaId })) records.put(kind, { ...row, agendaId: null })
  }
  records.remove(agendas, agendaId)
}

function removeAgenda(call: Call): Answer {
  openMeeting(call.records, call.id)
  dropAgenda(call, partOf(call, call.records.get(agendas, partId(call))))
  // Read again after the removal, so the items behind the dropped one move up: 1, 3, 4 become 1,
  // 2, 3.
  return renumber(call, agendasOf(call.records, call.id))
}

/**
 * The caller supplies the ids: random ones for a preset, fixed ones for the seeds, whose votes and
 * minutes refer to items by id.
 */
export const standardAgenda = (meetingId: string, idOf: (order: number) => string) =>
  RAT_STANDARD_AGENDA.map(({ order, title, presenter, durationMin }): Agenda => {
    return { id: idOf(order), meetingId, order, title, presenter, durationMinutes: durationMin, status: 'PENDING' }
  })

const presetFields = { forceReset: is.flag }

function presetAgendas(call: CallWith<typeof presetFields>): Answer {
  const stored = agendasOf(call.records, openMeeting(call.records, call.id).id)
  if (stored.length && !call.body.forceReset) throw new Refusal(409, 'Sidang ini sudah memiliki susunan acara.')
  // Items already begun survive a forced reset, as `dropAgenda` would refuse them; only the
  // pending ones are replaced.
  const begun = stored.filter(({ status }) => status !== 'PENDING')
  for (const agenda of stored) if (!begun.includes(agenda)) dropAgenda(call, agenda)
  // A standard item is left out if a begun one bears exactly the same title. A begun item that was
  // renamed no longer matches, so the standard one is added beside it.
  const added = standardAgenda(call.id, () => crypto.randomUUID()).filter(
    ({ title }) => !begun.some((one) => one.title === title),
  )
  // Begun items come first in their former sequence, then the standard ones.
  return renumber(call, [...begun, ...added])
}

const resolutionsOf = ({ records, id }: Call) => records.find(resolutions, { meetingId: id })

function addDrafts(call: Call, drafts: ReturnType<typeof standardDrafts>): Answer {
  const meeting = unratifiedMeeting(call)
  for (const draft of drafts) {
    // A year may have further meetings, whose decrees are counted on.
    const taken = call.records.find(resolutions).map(({ resolutionNo }) => resolutionNo)
    // Takes the lowest free number: with 1 and 3 taken, the first draft gets 2 and the next 4.
    // `taken` is read anew for each draft, since otherwise two drafts of one call would get the
    // same number.
    let place = 1
    while (taken.includes(numberOf(place, meeting))) place++
    call.records.put(resolutions, {
      ...draft,
      id: crypto.randomUUID(),
      meetingId: meeting.id,
      resolutionNo: numberOf(place, meeting),
      status: 'DRAFT',
    })
  }
  return tell(call, meeting.id, 'RAT_RESOLUTION_CREATED')
}

/**
 * An item yields at most one resolution this way, whatever that one's status. The check for
 * ratification comes with `addDrafts`.
 */
function draftFromAgenda(call: Call): Answer {
  const agenda = partOf(call, call.records.get(agendas, partId(call)))
  if (resolutionsOf(call).some(({ agendaId }) => agendaId === agenda.id))
    throw new Refusal(409, 'Butir acara ini sudah memiliki ketetapan.')
  return addDrafts(call, [draftFor(call.records, agenda)])
}

function presetResolutions(call: CallWith<typeof presetFields>): Answer {
  const stored = resolutionsOf(call)
  if (stored.length && !call.body.forceReset) throw new Refusal(409, 'Sidang ini sudah memiliki ketetapan.')
  // Only drafts give way to a reset; anything passed, amended or rejected stays.
  for (const { id, status } of stored) if (status === 'DRAFT') call.records.remove(resolutions, id)
  // Read after the removal, so that only subjects with a decision are held back from the new
  // drafts. Read earlier, the removed drafts would block their own replacements.
  const decided = resolutionsOf(call).map(({ subject }) => subject)
  return addDrafts(
    call,
    standardDrafts(call.records, unratifiedMeeting(call)).filter(({ subject }) => !decided.includes(subject)),
  )
}

const resolutionFields = {
  resolutionNo: required(is.text, 'Nomor surat ketetapan wajib diisi'),
  subject: required(is.text, 'Perihal ketetapan minimal 3 karakter'),
  summary: required(is.text, 'Ringkasan isi ketetapan minimal 5 karakter'),
  status: required(is.oneOf('DRAFT', 'PASSED', 'AMENDED', 'REJECTED')),
  documentUrl: is.text,
}

/**
 * Lays the form over the stored row, which keeps what the form does not carry, such as the agenda
 * item a draft came from. `id` and `meetingId` come last, so the body cannot move a resolution
 * elsewhere.
 */
function saveResolution(call: CallWith<typeof resolutionFields>): Answer {
  const { records, body } = call
  const meetingId = unratifiedMeeting(call).id
  const stored = partId(call) ? partOf(call, records.get(resolutions, partId(call))) : undefined
  const id = stored?.id ?? crypto.randomUUID()
  // The row itself is excepted, or saving it with its number unchanged would be refused.
  if (resolutionsOf(call).some((other) => other.id !== id && isSameName(other.resolutionNo, body.resolutionNo))) {
    throw new Refusal(409, 'Nomor ketetapan ini sudah dipakai.')
  }
  // The form leaves out a link that was emptied.
  records.put(resolutions, { ...stored, documentUrl: null, ...body, id, meetingId })
  if (!stored) return tell(call, meetingId, 'RAT_RESOLUTION_CREATED')
  // Adoption is announced only when the status changes to PASSED or AMENDED, so saving a passed
  // resolution again is a plain update. `undefined` lets `tell` fall back on its default type.
  const isAdopted = body.status !== stored.status && (body.status === 'PASSED' || body.status === 'AMENDED')
  return tell(call, meetingId, isAdopted ? 'RAT_RESOLUTION_ADOPTED' : undefined)
}

const minuteFields = {
  agendaId: is.id,
  category: required(is.oneOf(...MINUTE_CATEGORIES)),
  topic: required(is.text, 'Pokok bahasan wajib diisi'),
  content: required(is.text, 'Isi notulensi wajib diisi'),
  ...texts('timeRecord', 'speakerName', 'speakerRole', 'actionItem'),
}

/**
 * An edit replaces the whole row: a field absent from the body is lost, unlike in
 * `saveResolution`. The agenda item is optional, but must belong to the same meeting.
 */
function saveMinute(call: CallWith<typeof minuteFields>): Answer {
  const { records, body } = call
  const meetingId = unratifiedMeeting(call).id
  const id = partId(call) ? partOf(call, records.get(minutes, partId(call))).id : crypto.randomUUID()
  records.put(minutes, { ...body, id, meetingId, agendaId: agendaIdIn(call, body.agendaId) })
  return tell(call, meetingId)
}

/**
 * Builds the delete handler for either kind. The meeting is fetched only for the refusal once it
 * is ratified.
 */
const remove = (kind: typeof minutes | typeof resolutions) => (call: Call) => {
  unratifiedMeeting(call)
  call.records.remove(kind, partOf(call, call.records.get(kind, partId(call))).id)
  return tell(call, call.id)
}

const at = (path: string) => `${root}/:id/${path}`

/**
 * Agenda changes need a meeting that is not over, while resolutions and minutes are barred only by
 * ratification, so they can still be finished after closing.
 */
export const proceedings: Family = {
  actions: [
    action({ method: 'post', path: at('agendas'), who, body: agendaFields, run: saveAgenda }),
    action({ method: 'put', path: at('agendas/:partId'), who, body: agendaFields, run: saveAgenda }),
    { method: 'delete', path: at('agendas/:partId'), who, run: removeAgenda },
    action({ method: 'post', path: at('agendas/preset'), who, body: presetFields, run: presetAgendas }),
    { method: 'post', path: at('agendas/:partId/generate-resolution'), who, run: draftFromAgenda },
    action({ method: 'post', path: at('resolutions'), who, body: resolutionFields, run: saveResolution }),
    action({ method: 'put', path: at('resolutions/:partId'), who, body: resolutionFields, run: saveResolution }),
    { method: 'delete', path: at('resolutions/:partId'), who, run: remove(resolutions) },
    action({ method: 'post', path: at('resolutions/preset'), who, body: presetFields, run: presetResolutions }),
    action({ method: 'post', path: at('minutes'), who, body: minuteFields, run: saveMinute }),
    action({ method: 'put', path: at('minutes/:partId'), who, body: minuteFields, run: saveMinute }),
    { method: 'delete', path: at('minutes/:partId'), who, run: remove(minutes) },
  ],
}
