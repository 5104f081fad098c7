/*
 * Keeps the school's meetings and who came to them. Attendees are rows of their own, tied to a
 * meeting by rapat_id. Saving a meeting may fill that list, then clears presence that a later date
 * has outdated, then sends notices, in that order, because notices pass over whoever is marked
 * present. Presence is recorded by an organiser at any meeting not called off, or by the attendee
 * through a public link while the meeting runs; both ways keep the time first recorded.
 */
import { RAPAT_CATEGORIES, RAPAT_STATUSES, RAPAT_TARGETS } from '../../src/office/meetings/rules.ts'
import { holderOf, homeroomOf } from '../access/people.ts'
import { notify } from '../communication/notify.ts'
import { anybody } from '../engine/access.ts'
import { action, found, Refusal, text, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { addDays, dayHere, momentOf, today } from '../engine/clock.ts'
import { only, resource, show } from '../engine/resource.ts'
import type { Records, Row, Seed } from '../engine/store.ts'
import { activeStaff } from '../teachers/active.ts'
import { clerk, letterReaders } from './access.ts'
import { longDate, signerOf } from './signer.ts'

const path = 'academic/rapat'
const attendees = 'academic/rapat-peserta'
type Meeting = Row<typeof path>
type Attendee = Row<typeof attendees>
type Reader = Parameters<Seed>[0]

const organisers = [clerk, 'correspondence.outbox.sign', 'curriculum.manage']
// With a meeting's token one could attend from home.
const readers = [...letterReaders, ...organisers]

const isOfficeStaff = ({ jenis_ptk }: Row<'academic/guru'>) => jenis_ptk === 'TENAGA_KEPENDIDIKAN'

/**
 * The id is built from the meeting and the teacher, so putting the same teacher twice writes one
 * row: guru-guru at rapat-1 is always rapat-1-guru-guru.
 */
const asAttendee = (rapat_id: string, guru: Row<'academic/guru'>): Attendee => ({
  id: `${rapat_id}-${guru.id}`,
  rapat_id,
  orang_id: guru.id,
  nama: guru.nama_guru,
  nomor_identitas: guru.nip || guru.nuptk,
  jabatan: isOfficeStaff(guru) ? 'Tenaga Kependidikan' : 'Guru',
})

/**
 * Office staff count under their own jenis_ptk and everybody else as GURU, whatever their
 * jenis_ptk says. A target that matches neither, such as UNDANGAN_KHUSUS, invites nobody: that
 * list starts empty and grows through the attend action.
 */
function invited(school: Reader, { id, target_peserta }: Meeting) {
  return activeStaff(school)
    .filter((guru) => {
      if (target_peserta === 'WALI_KELAS') return !!homeroomOf(school, holderOf(guru))
      return target_peserta === 'SEMUA_PTK' || target_peserta === (isOfficeStaff(guru) ? guru.jenis_ptk : 'GURU')
    })
    .map((guru) => asAttendee(id, guru))
}

const attendeesOf = (records: Records, rapat_id: string) =>
  records.find(attendees, { rapat_id }).sort((a, b) => a.nama.localeCompare(b.nama, 'id'))

/** Only the office sees the list of meetings. */
function tell(call: Call, guests: Attendee[], meeting: Meeting, event = 'Undangan rapat') {
  const { judul_rapat, tanggal_rapat, jam_mulai, tempat, link_daring } = meeting
  // 08:00 is written as 08.00. A missing place or link drops out at the join below, so no empty
  // bullet is left.
  const message = [`${longDate(text(tanggal_rapat))} pukul ${text(jam_mulai).replace(':', '.')}`, tempat, link_daring]
  const news = {
    type: 'ANNOUNCEMENT',
    subject: `${event}: ${judul_rapat}`,
    message: message.filter(Boolean).join(' • '),
    ...(link_daring && meeting.status !== 'DIBATALKAN' && { path: link_daring }),
  }
  for (const { orang_id, waktu_hadir } of guests)
    if (!waktu_hadir) notify(call, call.records.get('academic/guru', orang_id)?.user_id, news)
}

/**
 * A running meeting counts too, so a change of room halfway still reaches those who have not come.
 */
const isAhead = ({ status }: Meeting) => ['DIJADWALKAN', 'BERLANGSUNG'].includes(text(status))

/**
 * Sends at most one kind of notice for each save. A new meeting, or one that is on again, goes out
 * as an invitation; a changed title, day, start, place or link as a change; a cancellation once,
 * when the status turns. Changing only notulis, or going from DIJADWALKAN to BERLANGSUNG, stays
 * silent.
 */
function tellInvited(call: Call, meeting: Meeting, before?: Meeting) {
  const isOff = meeting.status === 'DIBATALKAN' && before?.status !== 'DIBATALKAN'
  // They were told that it was off.
  const isOnAgain = before?.status === 'DIBATALKAN'
  const facts = ['judul_rapat', 'tanggal_rapat', 'jam_mulai', 'tempat', 'link_daring'] as const
  const isNews = isOnAgain || facts.some((fact) => meeting[fact] !== before?.[fact])
  if (!isOff && !(isAhead(meeting) && isNews)) return
  const guests = call.records.find(attendees, { rapat_id: meeting.id })
  tell(call, guests, meeting, isOff ? 'Rapat dibatalkan' : before && !isOnAgain ? 'Perubahan rapat' : undefined)
}

/** Whoever had come to a meeting that was then put off has yet to come to it, and is told of the new day. */
function awaitAgain(records: Records, { id: rapat_id, status, tanggal_rapat }: Meeting, before?: Meeting) {
  // Dates compare as text, year first. Somebody who came on the 3rd is cleared when the meeting
  // moves from the 3rd to the 10th; moving it to an earlier day clears nobody.
  if (status !== 'DIJADWALKAN' || !before || text(tanggal_rapat) <= text(before.tanggal_rapat)) return
  for (const one of records.find(attendees, { rapat_id }))
    if (one.waktu_hadir && dayHere(one.waktu_hadir) < text(tanggal_rapat))
      records.put(attendees, { ...one, waktu_hadir: null, metode: null })
}

function detail(call: Call) {
  const meeting = found(call.records.get(path, call.id))
  return { data: { ...show(call, path, meeting), peserta: attendeesOf(call.records, meeting.id) } }
}

/** The first record of somebody stands. */
const present = (attendee: Attendee, metode: Attendee['metode']): Attendee =>
  attendee.waktu_hadir ? attendee : { ...attendee, waktu_hadir: new Date().toISOString(), metode }

const entry = { is_hadir: required(is.flag), peserta_id: is.id, guru_id: is.id, siswa_id: is.id, nama: is.text }

/**
 * Tries the listed attendee, then a teacher or student, then a guest by name. A row made here is
 * not stored yet; the caller puts it.
 */
function whoIsMeant({ records, id: rapat_id, body }: CallWith<typeof entry>): Attendee {
  if (body.peserta_id) return found(records.find(attendees, { rapat_id, id: body.peserta_id })[0])
  const orang_id = body.guru_id ?? body.siswa_id
  // A student's new row gets a random id, so without this lookup a second entry would list the
  // student twice. For a teacher it keeps the presence already recorded.
  const [listed] = orang_id ? records.find(attendees, { rapat_id, orang_id }) : []
  if (listed) return listed
  if (body.guru_id) return asAttendee(rapat_id, found(records.get('academic/guru', body.guru_id)))
  const id = crypto.randomUUID()
  if (orang_id) {
    const { nama_siswa: nama, nisn } = found(records.get('academic/siswa', orang_id))
    return { id, rapat_id, orang_id, nama, nomor_identitas: nisn, jabatan: 'Siswa' }
  }
  if (!body.nama?.trim()) throw new Refusal(422, 'Nama peserta wajib diisi.')
  return { id, rapat_id, nama: body.nama.trim(), jabatan: 'Tamu' }
}

/** The running meeting that a link names, and its school. */
function byLink({ store, shared }: Call, { tenantId, token, rapatId }: Record<string, unknown>) {
  const records = shared.get('tenant', tenantId) && store.of(text(tenantId))
  const meeting = records?.get(path, rapatId)
  // An unknown school, an unknown meeting and a wrong token get the same answer. The meeting's
  // status is told only to whoever holds its token.
  if (!records || !meeting || meeting.qr_token !== token) throw new Refusal(403, 'Token presensi tidak valid.')
  if (meeting.status === 'DIJADWALKAN')
    throw new Refusal(409, 'Rapat belum dimulai. Presensi dibuka saat rapat berlangsung.')
  if (meeting.status !== 'BERLANGSUNG') throw new Refusal(409, 'Presensi rapat ini sudah ditutup.')
  return { records, meeting }
}

export const meetings: Family = {
  actions: [
    ...resource(path, {
      search: ['judul_rapat', 'nomor_surat', 'tempat'],
      filters: { status: 'text', tanggal_rapat: 'text' },
      latest: 'tanggal_rapat',
      fields: {
        ...texts('judul_rapat', 'nomor_surat', 'deskripsi', 'jam_mulai', 'jam_selesai', 'tempat', 'link_daring'),
        ...texts('pimpinan_rapat', 'notulis', 'notulen_hasil'),
        kategori_rapat: is.oneOf(...RAPAT_CATEGORIES),
        target_peserta: is.oneOf(...RAPAT_TARGETS),
        status: required(is.oneOf(...RAPAT_STATUSES)).optional(),
        tanggal_rapat: is.date,
        agenda: is.list(is.text),
        autoPopulatePeserta: is.flag,
      },
      passing: ['autoPopulatePeserta'],
      required: {
        judul_rapat: 'Judul rapat wajib diisi',
        tanggal_rapat: 'Tanggal rapat wajib ditentukan',
        jam_mulai: 'Jam mulai rapat wajib diisi',
      },
      defaults: { status: 'DIJADWALKAN' },
      // The last 12 characters of a UUID are its final group, so the token has no hyphen.
      stamp: () => ({ qr_token: crypto.randomUUID().slice(-12).toUpperCase() }),
      saved: (call, meeting, before) => {
        const { records, body } = call
        // Who led it, for minutes that are printed after the school has another principal.
        if (meeting.status === 'SELESAI' && before?.status !== 'SELESAI' && !meeting.pimpinan_rapat) {
          records.put(path, { ...meeting, pimpinan_rapat: signerOf(call).nama_kepala_sekolah })
        }
        // Filled on creation only: a later change of target_peserta leaves the list as it is.
        if (!before && body.autoPopulatePeserta)
          for (const attendee of invited(records, meeting)) records.put(attendees, attendee)
        // Must come before the notices: tell skips anybody with a waktu_hadir, so those who came
        // on the old day would not hear of the new one.
        awaitAgain(records, meeting, before)
        tellInvited(call, meeting, before)
      },
      removed: (call, meeting) => {
        const guests = call.records.find(attendees, { rapat_id: meeting.id })
        // A meeting that is over or past is removed without notice. The status is still
        // DIJADWALKAN here, so the link has to be blanked or the cancellation would lead to it.
        if (meeting.status === 'DIJADWALKAN' && text(meeting.tanggal_rapat) >= today())
          tell(call, guests, { ...meeting, link_daring: null }, 'Rapat dibatalkan')
        for (const { id } of guests) call.records.remove(attendees, id)
      },
      derive: ({ id: rapat_id }, { records }) => {
        const all = records.find(attendees, { rapat_id })
        const hadirCount = all.filter(({ waktu_hadir }) => waktu_hadir).length
        // With nobody listed the divisor becomes 1, which gives 0 instead of NaN. Two of three
        // present gives 67.
        const persentaseHadir = Math.round((100 * hadirCount) / (all.length || 1))
        return { tenant_id: records.school, stats: { totalPeserta: all.length, hadirCount, persentaseHadir } }
      },
      read: readers,
      write: organisers,
      actions: [
        { method: 'get', path: `${path}/:id`, who: readers, run: detail },
        { method: 'get', path: `${path}/:id/berita-acara`, who: readers, run: detail },
        {
          method: 'get',
          path: `${path}/active`,
          who: readers,
          run: (call) => {
            const meeting = call.records.find(path, { status: 'BERLANGSUNG' }).at(-1)
            return { data: meeting ? show(call, path, meeting) : null }
          },
        },
        action({
          method: 'post',
          path: `${path}/:id/attend`,
          who: organisers,
          body: entry,
          run: (call) => {
            const meeting = found(call.records.get(path, call.id))
            // A finished meeting is let through, so presence can still be entered by hand
            // afterwards.
            if (meeting.status === 'DIBATALKAN') throw new Refusal(409, 'Rapat ini sudah dibatalkan.')
            const meant = whoIsMeant(call)
            const data = call.body.is_hadir ? present(meant, 'MANUAL') : { ...meant, waktu_hadir: null, metode: null }
            // Looked up before the put, since afterwards the row would always be there. A newcomer
            // entered as present is not told, having come already.
            if (isAhead(meeting) && !call.records.get(attendees, data.id)) tell(call, [data], meeting)
            call.records.put(attendees, data)
            call.announce('rapat_update', { id: meeting.id })
            return { data }
          },
        }),
      ],
    }),
    {
      method: 'get',
      path: 'public/rapat/verify-session',
      who: anybody,
      run: (call) => {
        const { records, meeting } = byLink(call, call.query)
        // Anybody with the link can read this, so identity numbers and presence are left out.
        const peserta = attendeesOf(records, meeting.id).map(({ id, nama }) => ({ id, nama }))
        const told = ['judul_rapat', 'tanggal_rapat', 'jam_mulai', 'jam_selesai', 'tempat']
        return { data: { ...only(meeting, told), peserta } }
      },
    },
    action({
      method: 'post',
      path: 'public/rapat/self-attend',
      who: anybody,
      body: texts('tenantId', 'token', 'rapatId', 'pesertaId', 'nomorIdentitas'),
      run: (call) => {
        const { records, meeting } = byLink(call, call.body)
        const { pesertaId, nomorIdentitas } = call.body
        // A teacher listed by NIP can also be found by the NUPTK or NIK in the staff register, a
        // student by the NIK in theirs.
        const numbersOf = ({ nomor_identitas, orang_id }: Attendee) => {
          const guru = records.get('academic/guru', orang_id)
          return [nomor_identitas, guru?.nuptk, (guru ?? records.get('academic/siswa', orang_id))?.nik]
        }
        // A chosen name goes before a typed number. Without the check for an empty number, a
        // missing one would match every attendee who lacks one of these numbers.
        const [attendee, another] = attendeesOf(records, meeting.id).filter((one) =>
          pesertaId ? one.id === pesertaId : !!nomorIdentitas && numbersOf(one).includes(nomorIdentitas),
        )
        // Two attendees sharing a number are refused as well, since it does not tell which of them
        // came.
        if (!attendee || another)
          throw new Refusal(404, 'Peserta tidak ditemukan. Pilih nama Anda atau hubungi notulis.')
        records.put(attendees, present(attendee, 'QR_MANDIRI'))
        return { data: { nama: attendee.nama }, message: `Kehadiran ${attendee.nama} berhasil dicatat.` }
      },
    }),
  ],
  seeds: { cakrawala: { [path]: seedMeetings, [attendees]: seedAttendees } },
}

function seedMeetings(): Meeting[] {
  const planned = [
    ['Rapat Dinas Persiapan Semester Baru', 0, 'BERLANGSUNG', 'RAPAT_DINAS', 'SEMUA_PTK'],
    ['Koordinasi Wali Kelas: Tindak Lanjut Kehadiran Siswa', 5, 'DIJADWALKAN', 'KOORDINASI', 'WALI_KELAS'],
    ['Evaluasi Asesmen Sumatif Akhir Semester', -9, 'SELESAI', 'EVALUASI', 'GURU'],
    ['Pembentukan Panitia Pekan Literasi', -20, 'DIBATALKAN', 'KEPANITIAAN', 'TENAGA_KEPENDIDIKAN'],
  ] as const
  // Ids and tokens are fixed so that a link can be written down beforehand, while the dates move
  // with today. The running meeting, at 0 days, has no end time yet.
  return planned.map(([judul_rapat, days, status, kategori_rapat, target_peserta], place) => ({
    id: `rapat-${place + 1}`,
    qr_token: `LATIHANRAPAT${place + 1}`,
    judul_rapat,
    nomor_surat: `005 / 0${31 - place} / UND / ${today().slice(0, 4)}`,
    kategori_rapat,
    target_peserta,
    status,
    tanggal_rapat: addDays(today(), days),
    jam_mulai: '08:00',
    jam_selesai: days ? '10:30' : null,
    tempat: 'Aula Utama',
    pimpinan_rapat: 'Dr. H. Bambang Sutrisno, M.Pd.',
    notulis: 'Sri Hartati, S.E.',
    agenda: ['Pembukaan', 'Arahan kepala sekolah', 'Pembahasan dan tanya jawab', 'Penutup'],
    notulen_hasil:
      status === 'SELESAI'
        ? 'Remedial dilaksanakan pekan depan.\nNilai akhir diserahkan paling lambat hari Jumat.'
        : null,
  }))
}

/**
 * Reads the meetings back from the store, so they must be seeded first.
 */
function seedAttendees(school: Reader): Attendee[] {
  return school.find(path).flatMap((meeting) =>
    invited(school, meeting).map((attendee, place): Attendee => {
      // At the finished meeting places 0, 9, 18 and so on stayed away, at the running one every
      // third; the other two have nobody present.
      const hasCome = meeting.status === 'SELESAI' ? place % 9 : meeting.status === 'BERLANGSUNG' && place % 3
      // Arrivals run from 07:30 to 07:59, before the start at 08:00; place 31 gives 07:31.
      const waktu_hadir = momentOf(text(meeting.tanggal_rapat), `07:${30 + (place % 30)}`)
      return hasCome ? { ...attendee, waktu_hadir, metode: place % 7 ? 'QR_MANDIRI' : 'MANUAL' } : attendee
    }),
  )
}
