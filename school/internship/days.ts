import { isPresent } from '../../src/attendance/rules.ts'
import { daysOfMonth, isDay } from '../../src/core/days.ts'
import { distanceTo, geofenceOf } from '../../src/internship/attendance/distance.ts'
import {
  isClosedToIntern,
  isFeedback,
  isSameEntry,
  journalEntries,
  writeJournal,
} from '../../src/internship/attendance/journal.ts'
import { isWithinPeriod } from '../../src/internship/placements/current.ts'
import { semesterOfMonth, wasAway } from '../academic/seating.ts'
import { gateDayOf } from '../attendance/gateDay.ts'
import { passagesOf } from '../attendance/passages.ts'
import { workingDays } from '../attendance/schoolDays.ts'
import { may, own, withRight } from '../engine/access.ts'
import { action, found, Refusal, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { addDays, clockHere, clockIn } from '../engine/clock.ts'
import type { Records, Row } from '../engine/store.ts'
import { logged } from './activity.ts'
import {
  DAYS,
  daysOfPlacement,
  placementManagers,
  placementOf,
  placementReaders,
  placementsAsked,
  placementsOf,
  supervisors,
  withPeople,
} from './interns.ts'
import type { InternDay, Placement } from './kinds.ts'

const LATE_AFTER = '07:30'
const LONGEST_LEAVE = 31
const interns = withRight('hubin.self.pkl', own.student())

const dayId = (placement: Placement, date: string) => `${placement.id}-${date}`

const blankDay = (placement: Placement, date: string): InternDay => ({
  id: dayId(placement, date),
  siswa_pkl_id: placement.id,
  siswa_id: placement.siswa_id,
  tanggal: `${date}T00:00:00.000Z`,
  status: 'HADIR',
  is_verified: false,
})

function keep({ records, announce }: Call, day: InternDay) {
  records.put(DAYS, day)
  announce('absensi_pkl_update', { id: day.id })
  return { data: day }
}

function activePlacement({ records, allowed }: Call, id: unknown) {
  const placement = allowed(placementOf(records, id))
  if (placement.status !== 'AKTIF') throw new Refusal(409, 'Penempatan PKL Anda sudah tidak aktif.')
  return placement
}

type InternLeave = Pick<InternDay, 'status'> &
  Partial<Pick<InternDay, 'keterangan' | 'image_url' | 'is_verified' | 'is_outside_radius'>>

/** Whom the school sends to a competition misses nothing: it is a duty elsewhere. */
const leaveOf = (tipe_izin: string): InternLeave =>
  tipe_izin === 'DISPENSASI'
    ? { status: 'HADIR', is_outside_radius: true }
    : { status: tipe_izin === 'SAKIT' ? 'SAKIT' : 'IZIN' }

/** Enters a leave on the working days of a placement on which its intern has not come, and counts them. */
function noteLeave(call: Call, placement: Placement, [first, last]: [string, string], leave: InternLeave) {
  const isWorkingDay = workingDays(call.records)
  let count = 0
  for (let date = first; date <= last; date = addDays(date, 1)) {
    const day = call.records.get(DAYS, dayId(placement, date))
    if (!isWithinPeriod(placement, date) || !isWorkingDay(date) || day?.jam_masuk || day?.is_verified) continue
    keep(call, { ...blankDay(placement, date), kegiatan: day?.kegiatan, ...leave })
    count++
  }
  return count
}

/** A letter that the homeroom teacher has approved also excuses an intern at the partner. */
export function excuseIntern(call: Call, letter: Row<'kurikulum/wali-kelas/permohonan-izin'>) {
  const { siswa_id, tipe_izin, tanggal_mulai, tanggal_selesai, alasan: keterangan, attachment_url: image_url } = letter
  const leave = { ...leaveOf(tipe_izin), keterangan, image_url, is_verified: true }
  for (const placement of placementsOf(call.records, { siswa_id }).filter((one) => one.status !== 'BATAL'))
    noteLeave(call, placement, [tanggal_mulai, tanggal_selesai], leave)
}

const presence = {
  siswaPklId: required(is.id),
  latitude: is.number,
  longitude: is.number,
  ...texts('kegiatan', 'image_url', 'address_snapshot'),
}

function now(call: CallWith<typeof presence>) {
  const placement = activePlacement(call, call.body.siswaPklId)
  const [date, clock] = clockIn(gateDayOf(call).zone).split('T') as [string, string]
  const time = `${clock}:${String(new Date().getSeconds()).padStart(2, '0')}`
  return { placement, date, time, day: call.records.get(DAYS, dayId(placement, date)) }
}

/** The supervisor's notes are those that are stored: an intern can neither drop nor write one. */
const withFeedbackOf = (day: InternDay | undefined, kegiatan: string | null | undefined) =>
  writeJournal([
    ...journalEntries(kegiatan).filter((entry) => !isFeedback(entry)),
    ...journalEntries(day?.kegiatan).filter(isFeedback),
  ])

/** A supervisor adds notes. What interns write while they are read stays, as it does when it was corrected. */
function withNotesFrom(day: InternDay, kegiatan: string) {
  const stored = journalEntries(day.kegiatan)
  const isNew = (entry: (typeof stored)[number]) => !stored.some((known) => isSameEntry(known, entry))
  return writeJournal([...stored, ...journalEntries(kegiatan).filter((entry) => isFeedback(entry) && isNew(entry))])
}

const letters = { HADIR: 'H', TERLAMBAT: 'T', SAKIT: 'S', IZIN: 'I' }

const isLeave = ({ status }: InternDay) => status === 'SAKIT' || status === 'IZIN'

/** Where one placement ends on the day on which the next begins, an intern is missed at the new place only. */
const isExpected = (records: Records, placement: Placement, others: Placement[], date: string) =>
  others.every(
    (other) =>
      other.status === 'BATAL' ||
      !isWithinPeriod(other, date) ||
      (other.tanggal_mulai <= placement.tanggal_mulai && !records.get(DAYS, dayId(other, date))),
  )

/**
 * A placement's letters on these dates. A working day that has passed without a record is an absence, and so it stays
 * when an intern reports sick, until the supervisor has confirmed it. A leave goes on after a transfer.
 */
export function lettersOf(records: Records, placement: Placement, dates: string[], today: string) {
  const isWorkingDay = workingDays(records)
  const { id, siswa_id } = placement
  const siswa = records.get('academic/siswa', siswa_id)
  const others = placementsOf(records, { siswa_id }).filter((other) => other.id !== id)
  return dates.flatMap((date) => {
    const day = records.get(DAYS, dayId(placement, date))
    if (day && !isLeave(day)) return { date, letter: day.is_outside_radius ? 'D' : letters[day.status] }
    if (!isWorkingDay(date) || !isWithinPeriod(placement, date) || (siswa && wasAway(siswa, date))) return []
    if (day?.is_verified) return { date, letter: letters[day.status] }
    if (!isExpected(records, placement, others, date)) return []
    const leave = others
      .map((other) => records.get(DAYS, dayId(other, date)))
      .find((one) => one && isLeave(one) && one.is_verified)
    if (leave) return { date, letter: letters[leave.status] }
    if (isAtSchool(records, siswa_id, date)) return { date, letter: 'D' }
    return date < today && couldCheckIn(records, placement, date) ? { date, letter: 'A' } : []
  })
}

/**
 * Some partners keep their attendance on paper: nobody there has ever checked in. Nor can somebody do so whose placement,
 * or transfer, is entered days after it began, or prolonged days after its end.
 */
const couldCheckIn = (records: Records, { mitra_id, created_at, hari_susulan }: Placement, date: string) =>
  !(typeof created_at === 'string' && date <= created_at.slice(0, 10)) &&
  !hari_susulan?.some(({ dari, sampai }) => dari <= date && date <= sampai) &&
  placementsOf(records, { mitra_id }).some(({ id }) =>
    records
      .find(DAYS, { siswa_pkl_id: id })
      .some(({ jam_masuk, tanggal }) => jam_masuk && tanggal.slice(0, 10) <= date),
  )

/** Interns are called back for exams and meetings: that day the school's gate knows them, and no partner. */
const isAtSchool = (records: Records, siswa_id: string, date: string) =>
  passagesOf(records, { orang_id: siswa_id, tanggal: date }).some(
    ({ arah, status }) => arah === 'GERBANG_DATANG' && isPresent(status),
  )

const statuses = { H: 'HADIR', D: 'HADIR', T: 'TERLAMBAT', S: 'SAKIT', I: 'IZIN', A: 'ALPA' } as const

/** A placement that was cancelled has been one through the last day on which its intern came. */
function asWorked(records: Pick<Records, 'get' | 'find'>, placement: Placement): Placement[] {
  if (placement.status !== 'BATAL') return [placement]
  const worked = records.find(DAYS, { siswa_pkl_id: placement.id }).flatMap((day) => (day.jam_masuk ? day.tanggal : []))
  return worked.length ? [{ ...placement, tanggal_selesai: worked.sort().at(-1)! }] : []
}

/** A student's placements, as far as they took place. */
export const internshipsOf = (records: Pick<Records, 'get' | 'find'>, siswa_id: string) =>
  placementsOf(records, { siswa_id }).flatMap((placement) => asWorked(records, placement))

export const isAtWork = (placements: Placement[], date: string) =>
  placements.some((placement) => isWithinPeriod(placement, date))

/** The students whom a partner expects on a date, and not the school. */
export const internsOn = (records: Pick<Records, 'get' | 'find'>, date: string) =>
  new Set(
    placementsOf(records)
      .filter((placement) => isWithinPeriod(placement, date))
      .flatMap((placement) => asWorked(records, placement))
      .filter((placement) => isWithinPeriod(placement, date))
      .map(({ siswa_id }) => siswa_id),
  )

/** How and where a student attended an internship on a date, if one expected them. */
export function attendanceAtWork(records: Records, placements: Placement[], date: string) {
  const days = placements.flatMap((placement) =>
    lettersOf(records, placement, [date], clockHere().slice(0, 10)).map(({ letter }) => ({
      status: statuses[letter as keyof typeof statuses],
      mitra: records.get('hubin/mitra', placement.mitra_id)?.nama,
    })),
  )
  // On the day of a transfer both partners may expect the intern.
  return days.find(({ status }) => status !== 'ALPA') ?? days[0]
}

function recapRow(call: Call, placement: Placement, dates: string[], year?: string) {
  const days = lettersOf(call.records, placement, dates, gateDayOf(call).tanggal)
  const count = (...wanted: string[]) => days.filter(({ letter }) => wanted.includes(letter)).length
  const { Mitra, Pembimbing, Siswa } = withPeople(call, placement, year)
  const siswa = call.records.get('academic/siswa', placement.siswa_id)
  return {
    siswa_pkl_id: placement.id,
    nama_siswa: siswa?.nama_siswa,
    nis: siswa?.nis,
    nama_kelas: call.records.get('academic/kelas', Siswa.kelas_id)?.nama_kelas,
    nama_mitra: Mitra?.nama,
    nama_pembimbing: Pembimbing?.nama_guru,
    pembimbing_id: placement.pembimbing_id,
    dailyMap: Object.fromEntries(days.map(({ date, letter }) => [Number(date.slice(8)), letter])),
    HADIR: count('H'),
    TERLAMBAT: count('T'),
    SAKIT: count('S'),
    IZIN: count('I'),
    ALPA: count('A'),
    total_poin: count('H', 'D') * 10 + count('T') * 5,
    persentase: days.length && Math.round((count('H', 'T', 'D') / days.length) * 100),
  }
}

export const internDays: Family = logged('ABSENSI', {
  actions: [
    {
      method: 'get',
      path: `${DAYS}/:id`,
      who: placementReaders,
      run: ({ records, allowed, id, query }) => ({
        data: daysOfPlacement(records, allowed(placementOf(records, id)).id).filter(({ tanggal }) =>
          tanggal.startsWith(query.tanggal ?? ''),
        ),
      }),
    },
    {
      method: 'get',
      path: `${DAYS}/rekap/bulanan`,
      who: placementReaders,
      run: (call) => {
        const month = call.query.bulan ?? gateDayOf(call).tanggal.slice(0, 7)
        if (!isDay(`${month}-01`)) throw new Refusal(422, 'Bulan tidak valid.')
        const dates = daysOfMonth(month)
        const year = semesterOfMonth(call.records, month)?.tahun_pelajaran_id ?? undefined
        const placed = placementsAsked(call, year)
          .flatMap((placement) => asWorked(call.records, placement))
          .filter((placement) => dates.some((date) => isWithinPeriod(placement, date)))
        return { data: placed.map((placement) => recapRow(call, placement, dates, year)) }
      },
    },
    action({
      method: 'post',
      path: `${DAYS}/check-in`,
      who: interns,
      body: presence,
      run: (call) => {
        const { placement, date, time, day } = now(call)
        const { latitude: lat, longitude: lng, kegiatan, image_url, address_snapshot } = call.body
        if (!isWithinPeriod(placement, date)) throw new Refusal(409, 'Hari ini berada di luar periode PKL Anda.')
        // A leave is in nobody's way, though it was confirmed: who is well again and comes is there, as at school.
        if (day?.jam_masuk) throw new Refusal(409, 'Anda sudah melakukan check-in hari ini.')
        const Mitra = call.records.get('hubin/mitra', placement.mitra_id) as { radius?: number } | undefined
        const workplace = { ...placement, Mitra }
        const { distance, inRange } = distanceTo(workplace, lat && lng ? { lat, lng } : null)
        return keep(call, {
          ...blankDay(placement, date),
          status: time > `${LATE_AFTER}:59` ? 'TERLAMBAT' : 'HADIR',
          jam_masuk: time,
          kegiatan: (kegiatan || day) && withFeedbackOf(day, kegiatan || day?.kegiatan),
          image_url,
          address_snapshot,
          distance_meters: distance === null ? null : Math.round(distance),
          // Who does not say where they are has not shown to be there.
          is_outside_radius: !!geofenceOf(workplace) && !inRange,
        })
      },
    }),
    action({
      method: 'post',
      path: `${DAYS}/check-out`,
      who: interns,
      body: presence,
      run: (call) => {
        const { time, day } = now(call)
        if (!day?.jam_masuk) throw new Refusal(409, 'Anda belum melakukan check-in hari ini.')
        if (day.jam_pulang) throw new Refusal(409, 'Anda sudah melakukan check-out hari ini.')
        return keep(call, { ...day, jam_pulang: time, image_url_out: call.body.image_url })
      },
    }),
    action({
      method: 'put',
      path: `${DAYS}/:id/logbook`,
      who: [...supervisors, ...withRight('hubin.self.logbook', own.student())],
      body: { absensiId: required(is.id), kegiatan: required(is.text), image_url: is.text },
      run: (call) => {
        const { records, body } = call
        const placement = call.allowed(placementOf(records, call.id))
        const day = found(daysOfPlacement(records, placement.id).find(({ id }) => id === body.absensiId))
        const image_url = body.image_url || day.image_url
        if (may(placementManagers, call)) return keep(call, { ...day, kegiatan: body.kegiatan, image_url })
        if (may(supervisors, call, placement))
          return keep(call, { ...day, kegiatan: withNotesFrom(day, body.kegiatan) })
        if (isClosedToIntern(day, gateDayOf(call).tanggal) || (day.is_verified && isLeave(day))) {
          throw new Refusal(409, 'Jurnal hari itu sudah diverifikasi pembimbing dan tidak dapat diubah lagi.')
        }
        // What is written after the verification waits to be read, too.
        return keep(call, { ...day, kegiatan: withFeedbackOf(day, body.kegiatan), image_url, is_verified: false })
      },
    }),
    {
      method: 'put',
      path: `${DAYS}/:id/verify`,
      who: supervisors,
      run: (call) => {
        const day = call.records.get(DAYS, call.id)
        call.allowed(placementOf(call.records, day?.siswa_pkl_id))
        return keep(call, { ...found(day), is_verified: true })
      },
    },
    action({
      method: 'post',
      path: `${DAYS}/izin-sakit`,
      who: interns,
      body: {
        siswaPklId: required(is.id),
        status: required(is.oneOf('SAKIT', 'IZIN')),
        tanggal_mulai: required(is.date, 'Tanggal mulai wajib diisi'),
        tanggal_selesai: is.date,
        keterangan: required(is.text, 'Mohon masukkan alasan permohonan'),
        image_url: is.text,
      },
      run: (call) => {
        const { siswaPklId, tanggal_mulai, tanggal_selesai, ...leave } = call.body
        const placement = activePlacement(call, siswaPklId)
        const first = tanggal_mulai.slice(0, 10)
        const length = (Date.parse((tanggal_selesai ?? first).slice(0, 10)) - Date.parse(first)) / 86_400_000 + 1
        if (length < 1) throw new Refusal(422, 'Tanggal selesai tidak boleh sebelum tanggal mulai')
        if (length > LONGEST_LEAVE) throw new Refusal(422, `Izin paling lama ${LONGEST_LEAVE} hari sekali pengajuan.`)
        const count = noteLeave(call, placement, [first, addDays(first, length - 1)], leave)
        if (!count) {
          throw new Refusal(
            409,
            'Tanggal tersebut hari libur, sudah tercatat hadir, sudah diverifikasi, atau di luar periode PKL.',
          )
        }
        return { data: { count }, message: `Permohonan untuk ${count} hari berhasil dikirim.` }
      },
    }),
  ],
})
