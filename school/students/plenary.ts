/*
 * Runs the council meetings in which a school decides who moves up, stays down or leaves. Creating
 * a meeting judges the students by grades and violation points and stores a case for each one
 * judged. Decisions are then written onto those cases for as long as the meeting is not finalised.
 * Finalising drops the cases that no longer count, holds a number and files the record as a
 * letter. Only then may the sync route carry the decisions over into classes and statuses. Apart
 * from listing, creating and syncing, the routes go through two wrappers that load the meeting
 * first.
 */
import {
  decisions,
  isExit,
  verdictsOf,
  type PlenoDecision,
  type PlenoMinute,
  type PlenoRecord,
} from '../../src/students/plenary/rules.ts'
import { nameCore } from '../../src/students/promotion/years.ts'
import { activeSemester } from '../academic/periods.ts'
import { classIn, enrol, homeroomIn, isGenap, studentsIn } from '../academic/seating.ts'
import { hasLeft } from '../academic/seats.ts'
import { action, found, Refusal, text, type Action, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is, required, texts, type Fields } from '../engine/body.ts'
import { today, zoneLabel } from '../engine/clock.ts'
import type { Records, Row } from '../engine/store.ts'
import { finalOf, KKM, subjectsOf } from '../grades/book.ts'
import { fileLetter, holdNumber, signatureOf } from '../office/letterNumbers.ts'
import { signerOf } from '../office/signer.ts'
import { pointsOf } from '../student-affairs/aboutStudents.ts'
import { changeStatus, plannedLeaving, plansOf } from './standing.ts'
import { graduates, hasMoved, moveOn, periodsOf, takeBack } from './transition.ts'

const path = 'academic/pleno/sessions'
/**
 * A row's id is the meeting's id, a colon and the student's id, so judging a student twice in one
 * meeting lands on the same row.
 */
const cases = 'pleno/candidates'
const readers = ['academic.pleno.view', 'academic.pleno.manage']
const who = 'academic.pleno.manage'
type Session = Row<typeof path>

const sessionOf = ({ records, id }: Call) => found(records.get(path, id))
/**
 * Who has left since the triage is no case of a meeting that is still open, unless it was the council that let him go.
 * Graduates may be heard again.
 */
function casesOf({ records, id, params }: Call) {
  // Without a rombel in the route the spread adds nothing and the whole meeting is searched. The
  // class compared is the one noted at triage, not the one the student sits in now.
  const all = records.find(cases, { session_id: id, ...(params.rombel && { kelas_id: params.rombel }) })
  // Finalising has already removed the cases that did not count, so what is stored is the list.
  // Filtering again would drop students whose status changed after the meeting.
  if (records.get(path, id)?.status === 'FINALIZED') return all
  const statusOf = ({ siswa_id }: Row<typeof cases>) => text(records.get('academic/siswa', siswa_id)?.status)
  // LULUS and TIDAK_AKTIF pass before hasLeft is asked, whatever it says of them.
  const isHeard = (status: string) => ['LULUS', 'TIDAK_AKTIF'].includes(status) || !hasLeft(status)
  return all.filter((one) => isExit(one.decision?.keputusan_akhir) || isHeard(statusOf(one)))
}

/** A student whose year has ended with a result is heard again by name. */
function caseOf(call: Call): Row<typeof cases> {
  // Writes nothing. A student without a stored case gets one computed on the spot, and it lasts
  // only if the caller stores it, as the decide route does and the dossier does not.
  const { records, id, params } = call
  const known = records.get(cases, `${id}:${params.siswa}`)
  if (known) return known
  const session = sessionOf(call)
  const siswa = found(records.get('academic/siswa', params.siswa))
  // The class is looked up in the meeting's semester, and judged is then told the student by name,
  // which lifts its filter on status and on having moved.
  const kelas = classIn(records, siswa, found(records.get('academic/semester', session.semester_id)))
  return { ...found(judged(records, session, found(kelas).id, siswa.id)[0]), is_heard_again: true }
}

const read = (at: string, answer: (call: Call, session: Session) => unknown): Action => ({
  method: 'get',
  path: `${path}/:id${at}`,
  who: readers,
  // The meeting is looked up before the answer is built, even for answers that make no use of it.
  run: (call) => ({ data: answer(call, sessionOf(call)) }),
})

/** A finalised meeting refuses every write. Until then it speaks of the semester in which it meets. */
const write = <Named extends Fields>(
  at: string,
  body: Named,
  change: (call: CallWith<Named>, session: Session) => unknown,
) =>
  action({
    method: 'post',
    path: `${path}/:id/${at}`,
    who,
    body,
    run: (call) => {
      const session = sessionOf(call)
      if (session.status === 'FINALIZED') throw new Refusal(409, 'Sidang sudah difinalisasi.')
      const now = activeSemester(call.records)
      // A meeting planned in the first semester of a year and held in the second works with the
      // second. If no semester is active, or the active one belongs to another year, the stored
      // semester stays. The switch is kept only by changes that store the session, such as start,
      // pause and finalize.
      const semester_id = now?.tahun_pelajaran_id === session.tahun_pelajaran_id ? now.id : session.semester_id
      // A change that returns nothing, such as a triage, answers with null data.
      return { data: change(call, { ...session, semester_id }) ?? null }
    },
  })

/**
 * Computes cases without storing them. Without a class in `only`, null included, it goes through
 * all classes; `named` narrows the result to one student.
 */
function judged(records: Records, session: Session, only?: string | null, named?: string): Row<typeof cases>[] {
  const semester = found(records.get('academic/semester', session.semester_id))
  return records
    .find('academic/kelas')
    .filter(({ id }) => !only || id === only)
    .flatMap((kelas) => {
      // Fetched once per class, since the subjects are the same for all its students.
      const subjects = subjectsOf(records, kelas, semester)
      // Whose year has ended with a result is not judged again.
      const open = studentsIn(records, kelas.id, semester).filter(({ id, status }) =>
        named ? id === named : status === 'AKTIF' && !hasMoved(records, id, { closing: semester }),
      )
      return open.map(({ id: siswa_id }) => {
        const grades = subjects.map((mapel) => finalOf(records, siswa_id, { kelas, mapel, semester }))
        // A missing grade is null and does not count as failed.
        const failed = grades.filter((grade) => grade !== null && grade < KKM).length
        const points = pointsOf(records, siswa_id).poin_pelanggaran
        const reasons = [
          ...(failed ? [`${failed} mapel di bawah KKM`] : []),
          ...(points >= 50 ? [`${points} poin pelanggaran`] : []),
        ]
        // Three failed subjects with 60 points give YELLOW with two reasons; a fourth failed
        // subject, or 100 points, gives RED. With no failed subject and 49 points there is no
        // reason, hence GREEN.
        const triage_zone = failed > 3 || points >= 100 ? 'RED' : reasons.length ? 'YELLOW' : 'GREEN'
        // The hanging flag is separate from the zone: a student with no grade at all and few
        // points is GREEN and hanging. A class without subjects gives the same, as every() is true
        // of an empty list.
        return {
          id: `${session.id}:${siswa_id}`,
          session_id: session.id,
          siswa_id,
          kelas_id: kelas.id,
          reasons,
          triage_zone,
          is_hanging_status: grades.every((grade) => grade === null),
        }
      })
    })
}

/** Decisions outlast a new triage. */
function triage({ records }: Call, session: Session, only?: string | null) {
  // The stored row is spread first and the fresh one over it. Class, reasons and zone are renewed,
  // while decision and is_heard_again survive because judged does not return them. Rows of
  // students who are no longer judged stay untouched.
  for (const one of judged(records, session, only)) records.put(cases, { ...records.get(cases, one.id), ...one })
}

function rombelsOf(call: Call) {
  // The classes are derived from the cases, so a class without any does not appear, and the counts
  // follow the same filter as the candidate lists.
  const { records } = call
  const all = casesOf(call)
  return [...new Set(all.map(({ kelas_id }) => kelas_id))].map((id) => {
    const own = all.filter(({ kelas_id }) => kelas_id === id)
    const count = (zone: string) => own.filter(({ triage_zone }) => triage_zone === zone).length
    const teacher = homeroomIn(records, id, sessionOf(call).tahun_pelajaran_id)
    return {
      id,
      Kelas: records.get('academic/kelas', id),
      wali_kelas: teacher && { nama_lengkap: teacher.nama_guru },
      green_count: count('GREEN'),
      yellow_count: count('YELLOW'),
      red_count: count('RED'),
      total_students: own.length,
    }
  })
}

/**
 * Flattens the decision into the case. Fields of the decision win over those of the case, and the
 * joined reasons and names win over both.
 */
const candidateOf = ({ records }: Call, { decision, ...one }: Row<typeof cases>) => {
  const { nama_siswa, nis, jenis_kelamin } = records.get('academic/siswa', one.siswa_id) ?? {}
  const kelas_tujuan = records.get('academic/kelas', decision?.target_kelas_id)?.nama_kelas
  const about = { triage_reasons: one.reasons.join(', '), kelas_tujuan, Siswa: { nama_siswa, nis, jenis_kelamin } }
  return { ...one, ...decision, ...about }
}

/** What the record of a finalised meeting says, for the register of letters. */
function recordOf(call: Call, session: Session): PlenoRecord {
  // Takes the session as an argument because, while finalising, the stored row has neither the
  // number nor the closing notes yet.
  const { title, date, start_time, location, nomor_bap, closing_notes } = session
  const ofMeeting = { session_id: session.id }
  return {
    session: { title, date, location, nomor_bap, closing_notes },
    waktu: `${start_time} ${zoneLabel()}`,
    rombels: rombelsOf(call).map(({ Kelas, ...one }) => ({ ...one, Kelas: { nama_kelas: Kelas?.nama_kelas } })),
    attendance: call.records
      .find('pleno/attendance', ofMeeting)
      .map(({ is_present }) => ({ is_present: !!is_present })),
    minutes: call.records.find('pleno/minutes', ofMeeting) as PlenoMinute[],
    putusan: verdictsOf(
      rombelsOf(call).map(({ id, Kelas }) => ({
        rombel: text(Kelas?.nama_kelas),
        candidates: casesOf({ ...call, params: { rombel: id } }).map((one) => candidateOf(call, one)),
      })),
    ),
    penandatangan: signerOf(call),
  }
}

/** Students without a decision are left to the year transition. */
function synchronise(call: Call<{ target_tahun_pelajaran_id: string }>) {
  const { records, body } = call
  const session = sessionOf(call)
  if (session.status !== 'FINALIZED') throw new Refusal(409, 'Sidang belum difinalisasi.')
  const periods = periodsOf(records, session.tahun_pelajaran_id, body.target_tahun_pelajaran_id, true)
  // The decisions rest on the grades of the meeting's semester, so they are applied only if that
  // is the very semester being closed.
  if (session.semester_id !== periods.closing.id)
    throw new Refusal(409, 'Sidang ini milik semester sebelumnya. Buat sidang baru untuk kenaikan kelas.')
  // Collects the codes carried out in this run. Students skipped below are not in it, so a
  // repeated run reports only what it did itself.
  const done: string[] = []
  for (const one of casesOf(call)) {
    const { siswa_id, kelas_id, decision } = one
    if (decision && one.is_heard_again) {
      // The earlier result has to be undone before the new one can be applied. Clearing the flag
      // keeps the next run from undoing the new result as well.
      takeBack(call, siswa_id, periods.closing)
      records.put(cases, { ...one, is_heard_again: false })
    }
    // Read after takeBack, so that the check below sees the status which that call left behind.
    const siswa = records.get('academic/siswa', siswa_id)
    // Undecided students, those who are not active and those who have already moved are passed
    // over, which lets the route be called again for the rest.
    if (!decision || siswa?.status !== 'AKTIF' || hasMoved(records, siswa_id, periods)) continue
    // The student may have changed class since the triage.
    const from = classIn(records, siswa, periods.closing) ?? found(records.get('academic/kelas', kelas_id))
    const code = decision.keputusan_akhir
    done.push(code)
    if (isExit(code)) {
      const { mutasi_tanggal: tanggal, alasan_keputusan: alasan } = decision
      // What plannedLeaving returns is spread last and so overrides the day and the reason given
      // in the decision.
      changeStatus(call, siswa, { status: code, tanggal, alasan, ...plannedLeaving(records, siswa_id, code) })
      // Another school asks for the report card of the year that has just ended.
      if (code !== 'MUTASI') continue
      enrol(records, siswa_id, from.id, periods.closing)
      for (const plan of plansOf(records, siswa_id))
        records.put('siswa-status', { ...plan, judged_in: periods.closing.id })
      continue
    }
    const stays = code === 'TINGGAL_KELAS'
    // The class one grade higher, active, with the same name core; undefined if there is none.
    const next = records
      .find('academic/kelas', { tingkat: Number(from.tingkat) + 1, is_active: true })
      .find((one) => nameCore(one.nama_kelas) === nameCore(from.nama_kelas))
    // Graduation is not asked about for somebody who stays down, so a retained student of the last
    // grade still gets a class.
    const isDone = !stays && graduates(call, from)
    // Who has been given another class of that grade since the year began stays there.
    const present = periods.opening.is_active ? records.get('academic/kelas', siswa.kelas_id) : undefined
    // From grade 10 the current class must be of grade 10 for a retained student and of grade 11
    // for a promoted one.
    const isThere = !!present && present.tingkat === Number(from.tingkat) + (stays ? 0 : 1)
    // A class named in the decision comes first, then the fitting class the student already sits
    // in. Failing both, it is the old class for the retained and the next one for the promoted.
    const to = isDone ? undefined : (decision.target_kelas_id ?? (isThere ? present : stays ? from : next)?.id)
    // A graduate needs no class; for others a missing one ends the run here.
    if (!to && !isDone) throw new Refusal(409, `Kelas lanjutan ${from.nama_kelas} belum ada.`)
    // A conditional promotion is moved as NAIK like a full one; the two differ in the counts
    // below.
    moveOn(call, siswa, to, periods, stays ? 'TINGGAL' : 'NAIK')
  }
  call.announce('siswa_update')
  // Those who graduate are counted under the code of their decision, and exits are not reported.
  const count = (code: string) => done.filter((one) => one === code).length
  return {
    data: {
      promoted_count: count('NAIK'),
      conditional_count: count('NAIK_BERSYARAT'),
      retained_count: count('TINGGAL_KELAS'),
    },
  }
}

export const plenary: Family = {
  actions: [
    { method: 'get', path, who: readers, run: ({ records }) => ({ data: records.find(path).toReversed() }) },
    action({
      method: 'post',
      path,
      who,
      body: {
        title: required(is.text),
        tahun_pelajaran_id: required(is.id),
        semester_id: required(is.id),
        ...texts('date', 'start_time', 'location'),
        quorum_target: is.number,
      },
      run: (call) => {
        const session = { ...call.body, id: crypto.randomUUID(), status: 'SCHEDULED' }
        // Checked before anything is stored, so a refused meeting leaves neither a row nor cases.
        if (
          call.records.get('academic/semester', session.semester_id)?.tahun_pelajaran_id !== session.tahun_pelajaran_id
        )
          throw new Refusal(422, 'Semester tidak termasuk dalam tahun pelajaran yang dipilih.')
        // The cases are made at once, so candidates can be listed before the meeting starts.
        call.records.put(path, session)
        triage(call, session)
        return { data: session }
      },
    }),
    read('', ({ records }, session) => {
      // The record names who led the school at the time.
      const { penandatangan } = (records.get('correspondence/surat-keluar', session.id)?.dokumen?.isi ??
        {}) as Partial<PlenoRecord>
      // Without a letter under the meeting's id, the empty object above leaves penandatangan
      // undefined.
      return { ...session, penandatangan, ...signatureOf(records, session.id) }
    }),
    read('/rombels', rombelsOf),
    read('/rombels/:rombel/candidates', (call) => ({
      candidates: casesOf(call).map((one) => candidateOf(call, one)),
    })),
    read('/students/:siswa/dossier', (call) => {
      const { decision, reasons, triage_zone } = caseOf(call)
      // RED has no entry in the map and falls through to TINGGAL_KELAS. This is a suggestion from
      // the zone alone and is not stored as a decision.
      return {
        decision,
        triage: {
          reasons,
          rekomendasi_awal: { GREEN: 'NAIK', YELLOW: 'NAIK_BERSYARAT' }[triage_zone] ?? 'TINGGAL_KELAS',
        },
      }
    }),
    read('/attendance', ({ records, id }) => records.find('pleno/attendance', { session_id: id })),
    read('/minutes', ({ records, id }) => records.find('pleno/minutes', { session_id: id })),
    write('start', {}, (call, session) => {
      // Most grades are entered after the council was called.
      triage(call, session)
      // Stores the semester chosen by the write wrapper along with the status. Only FINALIZED is
      // refused, so a paused meeting resumes here too, after a fresh triage.
      call.records.put(path, { ...session, status: 'IN_PROGRESS' })
    }),
    write('pause', {}, ({ records }, session) => records.put(path, { ...session, status: 'PAUSED' })),
    write('finalize', texts('closing_notes'), (call, session) => {
      const { records, body, id } = call
      // Must be worked out while the stored status is not yet FINALIZED, because afterwards
      // casesOf returns all rows and nothing would be removed.
      const heard = new Set(casesOf(call).map((one) => one.id))
      for (const one of records.find(cases, { session_id: id })) if (!heard.has(one.id)) records.remove(cases, one.id)
      // The number is held and the letter filed under the same key, which ties the two together.
      const nomor_bap = holdNumber(records, `pleno:${id}`, '421.7')
      const finalised = { ...session, ...body, status: 'FINALIZED', nomor_bap }
      // The record is built after the removal above, so it speaks of the remaining cases only. The
      // letter takes the meeting's id, by which the meeting's own read finds the signer again.
      fileLetter(records, `pleno:${id}`, {
        id,
        nomor_surat: nomor_bap,
        judul: `Berita Acara ${session.title}`,
        kategori_surat: 'Dinas',
        dokumen: { jenis: 'berita_acara_pleno', isi: recordOf(call, finalised) },
      })
      // From here on the write wrapper refuses every change and the sync route opens.
      records.put(path, finalised)
      return { nomor_bap }
    }),
    write('attendance/tap', { user_id: required(is.id), is_present: is.flag }, ({ records, id, body }) =>
      records.put('pleno/attendance', {
        ...found(records.get('pleno/attendance', `${id}:${body.user_id}`)),
        is_present: !!body.is_present,
      }),
    ),
    write('attendance/bulk-invite', {}, ({ records, id: session_id }) => {
      // Invites the teachers whose account is active, leaving out TENAGA_KEPENDIDIKAN.
      const council = records
        .find('academic/guru')
        .filter(
          ({ user_id, jenis_ptk }) =>
            records.get('user', user_id)?.status === 'ACTIVE' && jenis_ptk !== 'TENAGA_KEPENDIDIKAN',
        )
      for (const { user_id } of council) {
        const id = `${session_id}:${user_id}`
        // An existing row is left alone, since writing it again would reset a recorded presence to
        // false.
        if (!records.get('pleno/attendance', id))
          records.put('pleno/attendance', { id, session_id, user_id, is_present: false })
      }
      // Counts the whole council, including those invited earlier.
      return { total_teachers: council.length }
    }),
    write('rombels/calculate-triage', { rombel_id: is.id }, (call, session) =>
      triage(call, session, call.body.rombel_id),
    ),
    write('rombels/:rombel/batch-approve-green', {}, (call) => {
      // Only green cases of this class without a decision are taken, so an individual decision is
      // not overwritten.
      const open = casesOf(call).filter(({ triage_zone, decision }) => triage_zone === 'GREEN' && !decision)
      for (const one of open)
        call.records.put(cases, { ...one, decision: { keputusan_akhir: 'NAIK', voted_by_consensus: true } })
      return { approved_count: open.length }
    }),
    write(
      'students/:siswa/decide',
      {
        keputusan_akhir: required(is.oneOf(...(Object.keys(decisions) as PlenoDecision['keputusan_akhir'][]))),
        target_kelas_id: is.id,
        mutasi_tanggal: is.date,
        ...texts('alasan_keputusan', 'catatan_pendampingan', 'mutasi_sekolah_tujuan', 'mutasi_no_surat'),
        voted_by_consensus: is.flag,
        voting_yes: is.number,
        voting_no: is.number,
      },
      (call) => {
        if (call.body.target_kelas_id) found(call.records.get('academic/kelas', call.body.target_kelas_id))
        // Replaces the former decision as a whole: a reason or target class left out this time
        // does not linger. For a student heard again, this is where the computed case is first
        // stored.
        call.records.put(cases, { ...caseOf(call), decision: call.body })
      },
    ),
    write(
      'minutes',
      { topic: required(is.text), content: required(is.text), ...texts('speaker_name', 'action_item', 'rombel_id') },
      ({ records, id, body }) => records.put('pleno/minutes', { ...body, id: crypto.randomUUID(), session_id: id }),
    ),
    action({
      method: 'post',
      path: `${path}/:id/sync-to-transition`,
      who,
      body: { target_tahun_pelajaran_id: required(is.id) },
      run: synchronise,
    }),
  ],
  seeds: {
    cakrawala: {
      // The grade book only reads here.
      [cases]: (school) => [
        ...judged(school as Records, school.get(path, 'pleno')!),
        ...judged(school as Records, school.get(path, 'pleno-awal')!, 'xii-akl-1').map((one) => ({
          ...one,
          decision: { keputusan_akhir: 'NAIK' as const, voted_by_consensus: true },
        })),
      ],
      [path]: (school) => {
        // The seeded meetings belong to the active semester, which the seed data must therefore
        // contain.
        const semester = activeSemester(school)!
        const { id: semester_id, tahun_pelajaran_id } = semester
        const meeting = {
          semester_id,
          tahun_pelajaran_id,
          date: today(),
          start_time: '08:30',
          location: 'Aula Sekolah',
        }
        // The seeds of the cases look these two meetings up by id, so the ids have to match there.
        // The first is stored as finalised without passing through the route, which is why it
        // brings its own number.
        return [
          {
            ...meeting,
            id: 'pleno-awal',
            title: isGenap(semester) ? 'Sidang Pleno Kelulusan XII AKL 1' : 'Sidang Pleno Pendahuluan',
            status: 'FINALIZED',
            nomor_bap: `421.7 / 043 / TU / ${today().slice(0, 4)}`,
          },
          { ...meeting, id: 'pleno', title: 'Sidang Pleno Kenaikan Kelas & Kelulusan', status: 'SCHEDULED' },
        ]
      },
    },
  },
}
