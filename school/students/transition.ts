/*
 * Carries the students of one school year into the next by a mapping of old classes to new ones,
 * and finds or creates the classes that the next grade lacks. Preview and execution share one
 * planner: it checks both semesters, sorts out who has moved, who waits for the council and who
 * stays, and hands the rest to moveOn in a real run alone. The result stored with the closing
 * semester's registration is what a later run reads to skip a student. That state makes repeated
 * and partial runs possible, and takeBack starts from the same registration.
 */
import { levelOf } from '../../src/academic/rules.ts'
import type { Overlooked, TransitionOutcome } from '../../src/students/promotion/rules.ts'
import { graduatingGrade, isTahunAfter, nameCore, nameInGrade } from '../../src/students/promotion/years.ts'
import { keepClass } from '../academic/posts.ts'
import { classIn, enrol, isGenap, registrationIn } from '../academic/seating.ts'
import { action, found, Refusal, text, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is, required } from '../engine/body.ts'
import { isSameName } from '../engine/resource.ts'
import type { Records, Row } from '../engine/store.ts'
import { changeStatus, followStanding } from './standing.ts'
import { undecidedOf, verdictOf } from './verdicts.ts'

const path = 'academic/transition'
const who = 'academic.transitions.manage'

/**
 * A graduating class has no kelasBaruId, so that field is optional here. Where isLulus is set, a
 * kelasBaruId sent with it is ignored.
 */
const request = {
  tahunPelajaranLamaId: required(is.id, 'Pilih tahun pelajaran asal'),
  tahunPelajaranBaruId: required(is.id, 'Pilih tahun pelajaran tujuan'),
  mappingKelas: required(is.list(is.object({ kelasLamaId: required(is.id), kelasBaruId: is.id, isLulus: is.flag }))),
}

/** The semester that ends the year, and the one that the students move into. A late decision finds that one begun. */
export function periodsOf(records: Records, sourceId: string, targetId: string, mayBeLate = false) {
  // From here on source and target hold the names of the years, such as 2027/2028, and no longer
  // their ids.
  const [source, target] = [sourceId, targetId].map((id) => found(records.get('academic/tahun-pelajaran', id)).tahun)
  const closing = records.find('academic/semester', { tahun_pelajaran_id: sourceId }).find(isGenap)
  const opening = records.find('academic/semester', { tahun_pelajaran_id: targetId }).find((one) => !isGenap(one))
  // A late decision may also come while the opening semester runs. The planner below does not ask
  // for that, so a mass transition is refused once the closing semester is no longer active.
  if (!closing || !(closing.is_active || (mayBeLate && opening?.is_active)))
    throw new Refusal(409, `Kenaikan kelas dilakukan selama Semester Genap ${source} berjalan.`)
  if (!isTahunAfter(source, target) || !opening) throw new Refusal(422, 'Tahun tujuan belum valid.')
  return { closing, opening }
}
/**
 * Both semesters are defined in this type, because periodsOf throws where one is missing.
 */
type Periods = ReturnType<typeof periodsOf>

/** Whose year has ended with a result is not moved again: so a run can be repeated, or made grade by grade. */
export const hasMoved = (records: Records, siswa_id: string, { closing }: Pick<Periods, 'closing'>) =>
  ['NAIK', 'TINGGAL', 'LULUS'].includes(registrationIn(records, siswa_id, closing)?.status ?? '')

/** Without a class to go to, the student graduates. The others take their new seats once the new semester runs. */
export function moveOn(
  call: Call,
  siswa: Row<'academic/siswa'>,
  to: string | undefined,
  { closing, opening }: Periods,
  status = 'NAIK',
) {
  const { records } = call
  // The class is that of the closing semester, which can differ from the one on the student's own
  // record.
  const from = text(classIn(records, siswa, closing)?.id)
  // This result is what hasMoved looks for. A caller's status such as TINGGAL counts only with a
  // target class; without one it is LULUS.
  enrol(records, siswa.id, from, closing, to ? status : 'LULUS')
  if (!to) return changeStatus(call, { ...siswa, kelas_id: null }, { status: 'LULUS', alasan: 'Lulus' })
  const kelas = found(records.get('academic/kelas', to))
  // The comparison is with false itself, so a class whose record lacks the flag is accepted.
  if (kelas.is_active === false) throw new Refusal(409, `${kelas.nama_kelas} sudah tidak aktif. Pilih kelas lain.`)
  enrol(records, siswa.id, to, opening)
  // Until the opening semester is active, the seat written above is the whole change and the
  // student's record keeps the old class. Who stays in the same class needs no new record either.
  if (!opening.is_active || siswa.kelas_id === to) return
  records.put('academic/siswa', { ...siswa, kelas_id: to })
  followStanding(call, { ...siswa, kelas_id: to }, siswa)
}

/** Undoes how a year has ended for a student, so that it can end otherwise. */
export function takeBack(call: Call, siswa_id: string, closing: Periods['closing']) {
  const { records } = call
  const siswa = found(records.get('academic/siswa', siswa_id))
  // A graduate's record has lost its class, so the registration of the closing semester tells
  // where to put him back.
  const kelas_id = registrationIn(records, siswa_id, closing)?.kelas_id
  if (!kelas_id) return
  // A graduate becomes active again in that class, and an active student is enrolled there anew
  // without a result. Any other status, such as MUTASI, is left alone.
  if (siswa.status === 'LULUS') changeStatus(call, { ...siswa, kelas_id }, { status: 'AKTIF' })
  else if (siswa.status === 'AKTIF') enrol(records, siswa_id, kelas_id, closing)
}

export function graduates(
  { records, shared }: Pick<Call, 'records' | 'shared'>,
  { tingkat, jurusan_id }: Row<'academic/kelas'>,
) {
  const tenant = shared.get('tenant', records.school)
  const lastGrade = levelOf({
    jenjang: text(tenant?.jenjang) || 'SMK',
    durasi_smk: text(tenant?.durasi_smk),
  }).tingkatMax
  // With a graduating grade of 12, grade 12 gives true and 11 false. A department's own duration
  // goes into that grade, so two classes of one grade can differ. An undefined tingkat becomes NaN
  // and compares as false.
  return Number(tingkat) >= graduatingGrade(records.get('academic/jurusan', jurusan_id)?.durasi_jurusan, lastGrade)
}

function transit(call: CallWith<typeof request>, isForReal: boolean) {
  const { records, body } = call
  const periods = periodsOf(records, body.tahunPelajaranLamaId, body.tahunPelajaranBaruId)
  // What a council said of the semester before decides about no promotion.
  const closing = { semester_id: periods.closing.id }
  /** The council's word holds: whom it did not simply promote is moved by the meeting's own synchronisation. */
  function isReserved(siswa_id: string) {
    // A plain NAIK without a target class leaves the student to this run; TINGGAL_KELAS, or a NAIK
    // with a target, reserves him. Without a verdict he is not reserved.
    const verdict = verdictOf(records, siswa_id, closing)
    return !!verdict && (!!verdict.target_kelas_id || !verdict.keputusan_akhir.startsWith('NAIK'))
  }
  // Whom the council has overlooked goes on with the class, but not who fails.
  const belumDiputuskan = new Map(
    undecidedOf(records, closing).map(({ siswa_id: id, kelas_id, triage_zone }): [string, Overlooked] => {
      const { nama_siswa } = found(records.get('academic/siswa', id))
      // The class may have been dissolved since.
      const nama_kelas = records.get('academic/kelas', kelas_id)?.nama_kelas ?? '-'
      return [id, { id, nama_siswa, nama_kelas, ditahan: triage_zone === 'RED' }]
    }),
  )
  /** Where no council has spoken, the report card has told the parents who stays. */
  const staysByCard = ({ id: siswa_id }: Row<'academic/siswa'>) =>
    !verdictOf(records, siswa_id, closing) &&
    records
      .find('rapor/ringkasan', { siswa_id, ...closing })
      .some(({ keputusan_transisi }) => /MENETAP|TINGGAL|TIDAK/i.test(keputusan_transisi))
  const overlooked: Overlooked[] = []
  const tinggalMenurutRapor: TransitionOutcome['tinggalMenurutRapor'] = []
  const tidakAktif: TransitionOutcome['tidakAktif'] = []
  let menungguPleno = 0
  const plan = body.mappingKelas.map(({ kelasLamaId, kelasBaruId, isLulus }) => {
    // The status filter leaves out newcomers who still wait as AKTIF_PPDB.
    const all = records.find('academic/siswa', { kelas_id: kelasLamaId, status: 'AKTIF' })
    const waiting = all.filter(({ id }) => !hasMoved(records, id, periods))
    const open = waiting.filter(({ id }) => !isReserved(id))
    // Of 30 active students with 10 already moved and 2 reserved, 20 are waiting and 18 open, so
    // this adds 2.
    menungguPleno += waiting.length - open.length
    const from = found(records.get('academic/kelas', kelasLamaId))
    const named = ({ id, nama_siswa }: Row<'academic/siswa'>) => ({ id, nama_siswa, nama_kelas: from.nama_kelas })
    // The card's wording is matched loosely: "TIDAK NAIK" counts as staying because of TIDAK,
    // although it contains NAIK.
    const staying = open.filter(staysByCard)
    tinggalMenurutRapor.push(...staying.map(named))
    // Inactive students are reported by name and not moved.
    tidakAktif.push(...records.find('academic/siswa', { kelas_id: kelasLamaId, status: 'TIDAK_AKTIF' }).map(named))
    const others = open.filter((siswa) => !staying.includes(siswa))
    // All overlooked students are reported, also those in the red zone, whom the next filter then
    // keeps from moving.
    overlooked.push(...others.flatMap(({ id }) => belumDiputuskan.get(id) ?? []))
    const moving = others.filter(({ id }) => !belumDiputuskan.get(id)?.ditahan)
    return {
      from,
      to: isLulus ? undefined : found(records.get('academic/kelas', kelasBaruId)),
      moving,
      dilewati: all.length - waiting.length,
    }
  })
  // The plan is complete before the first write. Students whom one mapping seats in a class
  // therefore do not turn up in the counts of another mapping that empties it.
  for (const { to, moving } of isForReal ? plan : []) for (const siswa of moving) moveOn(call, siswa, to?.id, periods)
  if (isForReal) call.announce('siswa_update')
  const classes = plan.map(({ from, to, moving, dilewati }) => ({
    id: from.id,
    naik: to ? moving.length : 0,
    lulus: to ? 0 : moving.length,
    dilewati,
  }))
  const sum = (count: 'naik' | 'lulus' | 'dilewati') => classes.reduce((total, one) => total + one[count], 0)
  const belum = { menungguPleno, belumDiputuskan: overlooked, tinggalMenurutRapor, tidakAktif }
  return { data: { classes, ...belum, naik: sum('naik'), lulus: sum('lulus'), dilewati: sum('dilewati') } }
}

function missingClasses(call: Call) {
  const { records } = call
  const classes = records.find('academic/kelas', { is_active: true })
  return classes.flatMap((kelas) => {
    const { id, nama_kelas, tingkat } = kelas
    // A class without a grade, or one whose students graduate, needs no successor.
    if (!tingkat || graduates(call, kelas)) return []
    // Only active classes are compared, so a closed class of the next grade still counts as
    // missing.
    const exists = classes.some(
      (one) => one.tingkat === tingkat + 1 && nameCore(one.nama_kelas) === nameCore(nama_kelas),
    )
    return exists
      ? []
      : { sourceKelasId: id, sourceTingkat: tingkat, suggestedNama: nameInGrade(nama_kelas, tingkat + 1) }
  })
}

export const transition: Family = {
  actions: [
    action({ method: 'post', path: `${path}/preview`, who, body: request, run: (call) => transit(call, false) }),
    action({ method: 'post', path: `${path}/execute`, who, body: request, run: (call) => transit(call, true) }),
    {
      method: 'get',
      path: `${path}/detect-missing-classes`,
      who,
      run: (call) => ({ data: { missing: missingClasses(call) } }),
    },
    action({
      method: 'post',
      path: `${path}/create-next-grade-classes`,
      who,
      body: { classes: required(is.list(is.object({ sourceKelasId: required(is.id), namaKelas: required(is.text) }))) },
      run: ({ records, body, announce }) => {
        for (const { sourceKelasId, namaKelas } of body.classes) {
          const { tingkat, jurusan_id } = found(records.get('academic/kelas', sourceKelasId))
          // The search runs anew for each entry and includes closed classes. A name given twice in
          // one request is thus refused the second time, as the first class is already stored.
          if (records.find('academic/kelas').some(({ nama_kelas }) => isSameName(nama_kelas, namaKelas)))
            throw new Refusal(409, `Nama kelas ${namaKelas} sudah digunakan.`)
          // The new class takes its department from the source and stands one grade higher: 10
          // gives 11.
          const kelas = {
            id: crypto.randomUUID(),
            nama_kelas: namaKelas.trim(),
            tingkat: Number(tingkat) + 1,
            jurusan_id,
            is_active: true,
          }
          records.put('academic/kelas', kelas)
          keepClass(records, kelas)
        }
        announce('kelas_update')
        return { data: { created: body.classes.length } }
      },
    }),
  ],
}
