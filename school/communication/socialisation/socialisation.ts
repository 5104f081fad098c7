/*
 * Runs the attendance list of one current meeting per school. The committee edits, replaces and
 * ticks off through signed-in routes, while teachers confirm for themselves through a public link
 * that carries the school and a token. Signed-in changes pass through sameMeeting and public ones
 * through byToken, so both act on the current meeting. An attendance row exists only for somebody
 * who is present; absence is the lack of a row.
 */
import type { SosialisasiAttendee } from '../../../src/communication/socialisation/rules.ts'
import { titleOf } from '../../academic/posts.ts'
import { holderOf, postsOf } from '../../access/people.ts'
import { anybody, insiders, may } from '../../engine/access.ts'
import { action, found, Refusal, text, type Call, type Family } from '../../engine/action.ts'
import { is, required, texts } from '../../engine/body.ts'
import { clockIn, today, toMinutes, toTime } from '../../engine/clock.ts'
import { only } from '../../engine/resource.ts'
import type { Records, Row } from '../../engine/store.ts'
import { activeStaff } from '../../teachers/active.ts'
import { subjectsNow } from '../../teachers/assignments.ts'

/**
 * Serves as the kind in the store and as the start of the routes, so changing it moves both.
 */
const path = 'academic/sosialisasi'
const attendance = 'academic/sosialisasi-hadir'
const committee = 'curriculum.manage'

type Meeting = Row<typeof path>

/** What anybody at the school may know. With the token, one could attend from home. */
const announced = ['id', 'nama_acara', 'tanggal', 'waktu_mulai', 'waktu_selesai', 'tempat', 'pimpinan_rapat', 'status']

const currentOf = (records: Records): Meeting | undefined => records.find(path, { is_current: true })[0]
/**
 * Just the staff active now, as the public link needs it. The list for signed-in users comes from
 * attendeesOf, which also keeps those who have left.
 */
const everybody = (records: Records) => activeStaff(records).sort((a, b) => a.nama_guru.localeCompare(b.nama_guru))

/** Who has left the school since was at the meeting all the same. */
function attendeesOf(records: Records, { id: session_id }: Meeting) {
  // Joins two groups: active staff, present or not, and whoever has a row for this meeting. The
  // set keeps somebody who is in both from appearing twice.
  const listed = new Set(activeStaff(records).map(({ id }) => id))
  for (const { guru_id } of records.find(attendance, { session_id })) listed.add(guru_id)
  return records
    .find('academic/guru')
    .filter(({ id }) => listed.has(id))
    .sort((a, b) => a.nama_guru.localeCompare(b.nama_guru))
}

function attendee(records: Records, meeting: Meeting, guru: Row<'academic/guru'>): SosialisasiAttendee {
  // Without a row both fields become null, and is_hadir follows from the time alone.
  const { waktu_hadir = null, metode_scan = null } = records.get(attendance, `${meeting.id}-${guru.id}`) ?? {}
  const [post = ''] = postsOf(records, holderOf(guru)).map(titleOf)
  // The first subject taught now is shown; without one, the title of the first post, and failing
  // that an empty text.
  const mapel_jabatan = subjectsNow(records, guru.id)[0] ?? post
  const { id: guru_id, nama_guru, nip } = guru
  return { guru_id, nama_guru, nip, mapel_jabatan, is_hadir: !!waktu_hadir, waktu_hadir, metode_scan }
}

function shown(call: Call, meeting: Meeting) {
  const { records, user } = call
  const isCommittee = may(committee, call)
  // Outside the committee the list shrinks to the reader's own row, and a user who is no teacher
  // gets an empty one. The filter runs before attendee gathers posts and subjects, so that work is
  // not done for hidden rows.
  const people = attendeesOf(records, meeting).filter(({ id }) => isCommittee || id === user.guru_id)
  const peserta = people.map((guru) => attendee(records, meeting, guru))
  return { ...(isCommittee ? meeting : only(meeting, announced)), tenant_id: records.school, peserta }
}

/**
 * Stores first, because the pages that hear the announcement may read the meeting at once. The
 * announcement carries just the id, so the token does not travel with it.
 */
function save(call: Call, meeting: Meeting) {
  call.records.put(path, meeting)
  call.announce('sosialisasi_update', { id: meeting.id })
  return { data: shown(call, meeting) }
}

/** The first record of somebody stands. */
function attend(records: Records, { id: session_id }: Meeting, guru_id: string, metode_scan: string) {
  // Meeting and person together form the id, so there can be one row for each pair. attendee, the
  // removal by hand and the seeds build it in the same way.
  const id = `${session_id}-${guru_id}`
  // Who confirmed by link and is scanned later keeps the first time and QR_MANDIRI.
  if (records.get(attendance, id)) return
  records.put(attendance, { id, session_id, guru_id, metode_scan, waktu_hadir: new Date().toISOString() })
}

function checkOpen({ status }: Meeting) {
  if (status !== 'AKTIF') throw new Refusal(409, 'Sesi rapat sudah ditutup.')
}

/** A page that still shows the meeting before must not write into the new one. */
function sameMeeting(records: Records, id: unknown) {
  const meeting = found(currentOf(records))
  // A request without an id skips this comparison and works on the current meeting.
  if (id && id !== meeting.id) throw new Refusal(409, 'Sesi rapat sudah diganti. Perbarui data terlebih dahulu.')
  return meeting
}

/** The meeting that a link names, and its school. */
function byToken({ store, shared }: Call, tenantId: unknown, token: unknown) {
  // The school is looked up among the known ones before its records are opened, since the name
  // comes from a public link.
  const records = shared.get('tenant', tenantId) && store.of(text(tenantId))
  const meeting = records && currentOf(records)
  // Unknown school, no meeting and wrong token all end in the same refusal. The given token is put
  // into capitals, so latihan2026 works, and stored tokens must therefore be in capitals
  // themselves.
  if (!records || !meeting?.qr_token || meeting.qr_token !== text(token).toUpperCase()) {
    throw new Refusal(404, 'Token presensi tidak valid atau sudah tidak berlaku.')
  }
  // Comes after the token, so that only those with the right token learn that the meeting is
  // closed.
  checkOpen(meeting)
  return { records, meeting }
}

export const socialisation: Family = {
  actions: [
    {
      method: 'get',
      path: `${path}/session`,
      who: insiders,
      run: (call) => {
        const meeting = currentOf(call.records)
        return { data: meeting ? shown(call, meeting) : null }
      },
    },
    action({
      method: 'post',
      path: `${path}/session`,
      who: committee,
      body: {
        id: is.id,
        tanggal: is.date,
        status: is.oneOf('AKTIF', 'SELESAI'),
        ...texts('nama_acara', 'waktu_mulai', 'waktu_selesai', 'tempat', 'pimpinan_rapat', 'notulis', 'notulen'),
      },
      run: (call) => {
        // The id is taken out because it serves for the comparison alone. A request without a
        // status keeps the present one, and AKTIF opens a closed meeting again.
        const { id, status, ...changes } = call.body
        const meeting = sameMeeting(call.records, id)
        return save(call, { ...meeting, ...changes, status: status ?? meeting.status })
      },
    }),
    action({
      method: 'post',
      path: `${path}/reset`,
      who: committee,
      body: { namaAcara: required(is.text, 'Nama acara wajib diisi.') },
      run: (call) => {
        const before = currentOf(call.records)
        // The old meeting must lose its mark before the new one is stored, since currentOf takes
        // the first marked row it finds. Its attendance rows stay, as they belong to its id.
        if (before) call.records.put(path, { ...before, status: 'SELESAI', is_current: false })
        // The last twelve characters of a UUID hold no hyphen. They are put into capitals to fit
        // the comparison in byToken.
        return save(call, {
          id: crypto.randomUUID(),
          qr_token: crypto.randomUUID().slice(-12).toUpperCase(),
          nama_acara: call.body.namaAcara,
          tanggal: today(),
          waktu_mulai: '08:00',
          waktu_selesai: '11:30',
          status: 'AKTIF',
          is_current: true,
        })
      },
    }),
    action({
      method: 'post',
      path: `${path}/attend`,
      who: committee,
      body: {
        sessionId: required(is.id),
        guruId: required(is.id),
        isHadir: required(is.flag),
        metodeScan: is.oneOf('SCANNER_PANITIA', 'MANUAL'),
      },
      run: ({ records, announce, body: { sessionId, guruId, isHadir, metodeScan = 'MANUAL' } }) => {
        const meeting = sameMeeting(records, sessionId)
        const guru = found(records.get('academic/guru', guruId))
        // The list can still be corrected by hand afterwards.
        if (metodeScan !== 'MANUAL') checkOpen(meeting)
        // Ticking somebody twice changes nothing, while unticking deletes the row, and with it the
        // time and the method. Ticked again, the person gets a new time.
        if (isHadir) attend(records, meeting, guru.id, metodeScan)
        else records.remove(attendance, `${meeting.id}-${guru.id}`)
        announce('sosialisasi_update', { id: meeting.id })
        return { data: attendee(records, meeting, guru) }
      },
    }),
    {
      method: 'get',
      path: 'public/sosialisasi/verify-session',
      who: anybody,
      run: (call) => {
        const { records, meeting } = byToken(call, call.query.tenantId, call.query.token)
        // Gives the public page names to choose from. The NIP is left out, although self-attend
        // accepts it as an entry.
        const peserta = everybody(records).map(({ id, nama_guru }) => ({ guru_id: id, nama_guru }))
        return { data: { ...only(meeting, announced), peserta } }
      },
    },
    action({
      method: 'post',
      path: 'public/sosialisasi/self-attend',
      who: anybody,
      body: texts('tenantId', 'qrToken', 'guruIdOrNip'),
      run: (call) => {
        const { tenantId, qrToken, guruIdOrNip } = call.body
        const { records, meeting } = byToken(call, tenantId, qrToken)
        // An empty entry matches nobody. The second name is there to catch an entry that fits two
        // people: then neither is recorded, as it is unclear who is meant.
        const [guru, another] = everybody(records).filter(
          ({ id, nip }) => guruIdOrNip && [id, nip].includes(guruIdOrNip),
        )
        if (!guru || another) throw new Refusal(404, 'Guru tidak ditemukan dalam daftar peserta.')
        // Confirming again is answered like the first time, but the first record stays as it was.
        attend(records, meeting, guru.id, 'QR_MANDIRI')
        return { guru: only(guru, ['id', 'nama_guru']), message: `Kehadiran ${guru.nama_guru} berhasil dicatat.` }
      },
    }),
  ],
  seeds: {
    cakrawala: {
      [path]: seedMeeting,
      // Up to 38 people are present from the start, each 40 seconds earlier than the one before.
      // The first and then every fifth was scanned by the committee, the others used the link.
      [attendance]: (school) =>
        activeStaff(school)
          .slice(20, 58)
          .map(({ id }, n) => ({
            id: `sosialisasi-1-${id}`,
            session_id: 'sosialisasi-1',
            guru_id: id,
            waktu_hadir: new Date(Date.now() - n * 40_000).toISOString(),
            metode_scan: n % 5 ? 'QR_MANDIRI' : 'SCANNER_PANITIA',
          })),
    },
  },
}

/** Under way whenever the school is opened. */
function seedMeeting(): Meeting[] {
  // Starts at the full hour in Jakarta: at 14:37 the meeting runs from 14:00 to 17:00. From 21:00
  // on, three hours would reach midnight or pass it, so the end stops at 23:59 on the same day.
  const start = toMinutes(`${clockIn('Asia/Jakarta').slice(11, 13)}:00`)
  return [
    {
      id: 'sosialisasi-1',
      qr_token: 'LATIHAN2026',
      nama_acara: 'Sosialisasi Presensi Digital dan Jurnal KBM',
      tanggal: today(),
      waktu_mulai: toTime(start),
      waktu_selesai: toTime(Math.min(start + 180, 24 * 60 - 1)),
      tempat: 'Aula Utama',
      pimpinan_rapat: 'Dr. H. Bambang Sutrisno, M.Pd.',
      notulis: 'Dewi Anggraini Kusumawardhani, M.Pd.',
      status: 'AKTIF',
      is_current: true,
    },
  ]
}
