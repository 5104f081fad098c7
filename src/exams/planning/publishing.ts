// Takes a timetable to the server, and tells the committee what is left to look after.
import { readAnew } from '@/core/cache'
import { firstOf } from '@/core/format'
import { cbtApi } from '@/exams/api'
import type { Desk } from '@/exams/desk/rules'
import { cbtQueries } from '@/exams/queries'
import {
  eventIdOf,
  hasBegun,
  isFollowUp,
  leftAloneText,
  type BulkCreated,
  type JadwalBody,
  type JadwalUjian,
} from '@/exams/rules'

import { isTimetabled } from './eventSessions'
import { placeOf, publishedAs, republish, sittingOf, slotOf } from './republishing'

/** The sessions as planned now, and as the saved plan had them `before`. */
export type Plans = { items: JadwalBody[]; before: JadwalBody[] }

/** Those that wait, and whose classes sit the subject in other sessions once the timetable is published. */
export const replacedBy = ({ sessions, rooms, banks }: Desk, plans: Plans) =>
  republish({ ...plans, standing: sessions.filter(isTimetabled), rooms, banks }).replaced.length

export async function publishTimetable({ event, tpId, semesterId, rooms, banks }: Desk, plans: Plans) {
  const period = { tahun_pelajaran_id: tpId, semester_id: semesterId }
  const now = await readAnew(cbtQueries.sessions(period))
  const standing = now?.filter((jadwal) => isTimetabled(jadwal) && eventIdOf(jadwal) === event?.id) ?? []
  const { regrouped, rewritten, sent, moved, replaced, ...outcome } = republish({ ...plans, standing, rooms, banks })
  // First, or a server might take one of them for its successor.
  const ids = replaced.map(({ id }) => id)
  if (ids.length) await cbtApi.bulkDeleteJadwal({ ...period, event_id: event?.id, ids, force: true })
  for (const { jadwal, target_kelas_ids } of regrouped)
    await cbtApi.updateJadwal(jadwal.id, { target_kelas_ids, bypass_overlap_guard: true })
  for (const { id, body } of rewritten) await cbtApi.updateJadwal(id, body)
  const answer = sent.length ? await cbtApi.bulkCreateJadwal(sent) : undefined
  for (const { id, body } of moved) await cbtApi.updateJadwal(id, body)
  const skipped_count = (answer?.skipped_count ?? 0) + Math.max(0, outcome.planned.length - sent.length)
  return { ...answer, ...outcome, sent, regrouped, rewritten, moved, skipped_count }
}

export function publishedText({ created_count, updated_count, skipped_count, message }: Partial<BulkCreated> = {}) {
  const parts = [
    created_count && `${created_count} jadwal baru`,
    updated_count && `${updated_count} jadwal diperbarui`,
  ].filter(Boolean)
  if (parts.length)
    return `Berhasil memproses: ${parts.join(', ')}!${skipped_count ? ` (${skipped_count} jadwal sudah sesuai)` : ''}`
  return skipped_count
    ? message || 'Semua jadwal yang dipilih sudah sesuai di database (aman & idempoten).'
    : 'Jadwal ujian berhasil diproses'
}

/** Whether a session is held otherwise than the timetable now says. */
const differs = (session: JadwalUjian, planned: JadwalBody) =>
  session.bank_soal_id !== planned.bank_soal_id ||
  session.durasi_menit !== planned.durasi_menit ||
  (['tanggal_mulai', 'tanggal_selesai'] as const).some(
    (at) => Date.parse(session[at]) !== Date.parse(planned[at] ?? ''),
  )

const sharesClass = (one: JadwalBody, other: JadwalBody) =>
  !!one.target_kelas_ids?.some((id) => other.target_kelas_ids?.includes(id))

/** The dates come last: reading a thousand for each session of a school holds the page up for seconds. */
const isInSlotOf = (one: JadwalBody, other: JadwalBody) => sharesClass(one, other) && slotOf(one) === slotOf(other)

const isAtTimeOf = (one: JadwalBody, other: JadwalBody) =>
  Date.parse(one.tanggal_mulai!) < Date.parse(other.tanggal_selesai!) &&
  Date.parse(other.tanggal_mulai!) < Date.parse(one.tanggal_selesai!)

type Outcome = Awaited<ReturnType<typeof publishTimetable>> & {
  items: JadwalBody[]
  /** All sessions of the semester, after publishing. */
  now: JadwalUjian[]
  /** The classes for whom a paper is planned that does not exist. */
  left: string[]
}

/** `desk` has the sessions as they were before. */
export function noticesOf({ event, sessions, rooms, banks }: Desk, outcome: Outcome) {
  const { items, planned, sent, regrouped, rewritten, moved, late, elsewhen, byHand, now, left } = outcome
  const namesOf = (classes: string[]) =>
    rooms.flatMap(({ kelas_id, nama_kelas }) => (classes.includes(kelas_id) ? nama_kelas : [])).join(', ')
  const timetabled = sessions.filter(isTimetabled)

  /** What the server has not moved to its new day, slot or classes would be sat twice, or beside what took its slot. */
  function leftovers() {
    const standing = now.filter(isTimetabled)
    const sittings = new Set([...planned, ...sent].map(sittingOf))
    // Where a class has sat it alone, the rest of its grade stands without it.
    const isRest = (jadwal: JadwalUjian) =>
      planned.some((item) => isInSlotOf(item, jadwal)) &&
      !standing.some((other) => other.id !== jadwal.id && isInSlotOf(other, jadwal))
    return standing.filter(
      (jadwal) =>
        jadwal.status === 'DRAFT' &&
        !sittings.has(sittingOf(jadwal)) &&
        !isRest(jadwal) &&
        !elsewhen.some(({ id }) => id === jadwal.id) &&
        sessions.some(({ id }) => id === jadwal.id),
    ).length
  }

  const subjects = new Map(banks.map(({ id, mapel_id }) => [id, mapel_id]))

  /** Whose session was deleted, and made anew by hand at another time. The plan still has it. */
  function classesCalledTwice() {
    const sits = (some: JadwalUjian[], id: string, subject?: string) =>
      some.some(({ target_kelas_ids, BankSoal }) => target_kelas_ids.includes(id) && BankSoal?.mapel_id === subject)
    const own = sessions.filter((jadwal) => !isTimetabled(jadwal))
    return sent.flatMap(({ bank_soal_id = '', target_kelas_ids = [] }) => {
      const subject = subjects.get(bank_soal_id)
      return target_kelas_ids.filter((id) => sits(own, id, subject) && !sits(timetabled, id, subject))
    })
  }

  /** Which paper of its subject a class gets, the plan finds anew. Somebody may have chosen another one by hand. */
  function withOtherPapers() {
    const papers = new Map(planned.map((item) => [placeOf(item), item.bank_soal_id]))
    const changed = new Set([...moved, ...rewritten].flatMap(({ id, body }) => (body.bank_soal_id ? id : [])))
    return timetabled.filter((jadwal) => {
      if (changed.has(jadwal.id)) return true
      const paper = papers.get(placeOf(jadwal))
      const isSameSubject = !!paper && subjects.get(paper) === jadwal.BankSoal?.mapel_id
      return !hasBegun(jadwal) && isSameSubject && paper !== jadwal.bank_soal_id
    })
  }

  /** Who is away was taken out by deleting their sessions. The plan still has them. */
  function classesTakenIn() {
    const seated = new Set(timetabled.flatMap(({ target_kelas_ids }) => target_kelas_ids))
    const grades = new Set(rooms.flatMap(({ kelas_id, tingkat }) => (seated.has(kelas_id) ? tingkat : [])))
    const called = new Set(sent.flatMap(({ target_kelas_ids = [] }) => target_kelas_ids))
    return rooms
      .filter(({ kelas_id, tingkat }) => grades.has(tingkat) && called.has(kelas_id) && !seated.has(kelas_id))
      .map(({ kelas_id }) => kelas_id)
      .filter((id) => !joined.includes(id))
  }

  const joined = regrouped.flatMap(({ jadwal, target_kelas_ids }) =>
    target_kelas_ids.filter((id) => !jadwal.target_kelas_ids.includes(id)),
  )
  const returned = classesTakenIn()
  const own = byHand.filter((jadwal) => !hasBegun(jadwal)).length
  const passedBy = sessions.filter((jadwal) => {
    const isOther = (item: JadwalBody) =>
      jadwal.status === 'COMPLETED' ? publishedAs(jadwal).paper !== item.bank_soal_id : differs(jadwal, item)
    return hasBegun(jadwal) && items.some((item) => isInSlotOf(item, jadwal) && isOther(item))
  }).length
  // A day that is postponed takes only the sessions along that still wait: the others come once more.
  const begun = timetabled.filter(hasBegun)
  const repeated = sent.filter((item) =>
    begun.some(
      (jadwal) =>
        jadwal.bank_soal_id === item.bank_soal_id && sharesClass(jadwal, item) && slotOf(jadwal) !== slotOf(item),
    ),
  ).length
  const otherPapers = withOtherPapers()
  const twice = classesCalledTwice()
  const isApart = (jadwal: JadwalUjian) =>
    !isTimetabled(jadwal) || eventIdOf(jadwal) !== event?.id || elsewhen.some(({ id }) => id === jadwal.id)
  const clashing = now.filter(
    (jadwal) =>
      isApart(jadwal) &&
      !isFollowUp(jadwal) &&
      jadwal.status !== 'COMPLETED' &&
      sent.some((item) => sharesClass(item, jadwal) && isAtTimeOf(item, jadwal)),
  )
  const leftover = leftovers()

  return [
    leftover > 0 && `${leftover} sesi terbit sebelumnya tidak ada lagi di matriks. Hapus melalui fase Monitoring.`,
    joined.length > 0 &&
      `Kini ikut sesi tingkatnya: ${namesOf(joined)}. Jika tidak ikut ujian, keluarkan lagi melalui Edit Jadwal.`,
    returned.length > 0 &&
      `Kini ikut ujian: ${namesOf(returned)}. Jika tidak ikut, seperti kelas yang sedang PKL, hapus lagi sesinya melalui fase Monitoring.`,
    twice.length > 0 &&
      `Kini mendapat dua sesi untuk satu mapel, karena salah satunya dibuat tersendiri: ${namesOf(twice)}. Hapus yang tidak dipakai melalui fase Monitoring.`,
    own > 0 && `${own} sesi yang waktu atau ruangnya diubah tersendiri dibiarkan. Ubah melalui Edit Jadwal.`,
    repeated > 0 &&
      `${repeated} sesi adalah ujian yang sudah dimulai kelasnya pada waktu lain. Jika tidak diulang, hapus melalui fase Monitoring.`,
    otherPapers.length > 0 &&
      `${otherPapers.length} sesi kini memakai bank soal lain dari mapelnya: ${namesOf(otherPapers.flatMap(({ target_kelas_ids }) => target_kelas_ids))}. Jika bank sebelumnya dipilih khusus, pilih lagi melalui Edit Jadwal.`,
    clashing.length > 0 &&
      `Jam ujian bersamaan dengan sesi lain kelasnya: ${firstOf(clashing.map(({ nama_sesi }) => nama_sesi))}. Pindahkan salah satunya, kecuali pesertanya berbeda.`,
    late.length > 0 &&
      `Tidak diberi sesi yang waktunya sudah lewat: ${namesOf(late.flatMap(({ target_kelas_ids = [] }) => target_kelas_ids))}. Buat ujian susulan jika perlu.`,
    passedBy > 0 && `Perubahan tidak berlaku untuk semua. ${leftAloneText(passedBy)}`,
    left.length > 0 &&
      `${left.length} kelas belum mendapat semua sesinya karena bank soalnya belum dibuat: ${left.join(', ')}`,
  ].filter((notice) => notice !== false)
}
