/*
 * Answers the requests around grading: the list of what is to be graded, saving scores in batches,
 * claiming an exemption and deciding on it, and the data of a certificate. A request is first
 * matched against the rules in `who`, then each placement is read as it stands today and checked
 * again for this caller. In a batch, the sender's rights also decide field by field what is taken
 * over. All changes go through `savePlacement`, and the log entry follows once saving is done.
 */
import { SANGGAH_REASONS } from '../../src/internship/grading/exemption.ts'
import { computeSidangScore, meanScore, PKL_SCORES, SIDANG_SCORES } from '../../src/internship/grading/scores.ts'
import { activeYear } from '../academic/periods.ts'
import { holdersOf, may, staff, where, type Rule } from '../engine/access.ts'
import { action, Refusal, type Call, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { logActivity } from './activity.ts'
import { gradesOf, majorOf, withFinalScore, withPersonalia } from './assessed.ts'
import { textThat, within } from './checks.ts'
import { isUnexamined } from './figures.ts'
import {
  inYear,
  isCurrent,
  placementManagers,
  placementOf,
  placementReaders,
  PLACEMENTS,
  placementsAsked,
  savePlacement,
  supervisors,
  withPeople,
} from './interns.ts'
import type { Placement } from './kinds.ts'

/**
 * `flat` lets `unit_ids` be one id or a list. A placement without a known major becomes '', so it
 * does not match a user who has no unit.
 */
const headsOfMajor = where(holdersOf('KAPROG'), (row, { records, user }) =>
  [user.unit_ids].flat().includes(majorOf(records, row as Placement) ?? ''),
)
/**
 * Without the first check, a user with no `guru_id` would match each placement that has no
 * examiner, as undefined equals undefined.
 */
const examiners = where(staff, (row, { user }) => {
  return !!user.guru_id && (row as Placement).nilai_json?.penguji_id === user.guru_id
})
const reviewers: Rule[] = [placementManagers, headsOfMajor]
const graders: Rule[] = [...supervisors, headsOfMajor]

function gradeRows(call: Call) {
  const { records, query } = call
  const { status, semester_id, tahun_pelajaran_id, ...asked } = query
  // Whoever is through with an earlier year's examinations has nothing to examine today.
  const isOfNow = inYear(records, activeYear(records)?.id)
  // Only the list of what is due, asked without a year, is cut down here. Naming a year brings
  // back the examinations that are through.
  const isDue = (one: Placement) =>
    status !== 'ELIGIBLE' || !!tahun_pelajaran_id || isOfNow(one) || isUnexamined(records, one)
  // What began earlier goes on in this semester, or still waits for its grades; holidays belong to the one before them.
  const semester = records.get('academic/semester', semester_id)
  // '9' sorts after any date that begins with 2, so without a semester `next` is '9' too and the
  // filter on the start lets everything through.
  const begins = semester?.tanggal_mulai ?? '9'
  const starts = records.find('academic/semester').flatMap(({ tanggal_mulai }) => tanggal_mulai ?? [])
  // The first start after this one, of whatever year. A placement that begins on that day or later
  // belongs to the next list.
  const next = starts.toSorted().find((start) => start > begins) ?? '9'
  // One of the year before may run past the summer.
  const goesOn = ({ tanggal_selesai, status: now }: Placement) =>
    !!semester && (tanggal_selesai ?? (now === 'AKTIF' ? '9' : '')) >= begins.slice(0, 10)
  const isListed = inYear(records, tahun_pelajaran_id)
  // `asked` has lost the year on purpose: with it, `placementsAsked` would drop placements of
  // other years before `goesOn` could keep them. The year is handed over apart, for the classes
  // alone.
  return placementsAsked({ ...call, query: asked }, tahun_pelajaran_id)
    .filter(isDue)
    .filter((one) => isListed(one) || goesOn(one))
    .filter(({ tanggal_mulai }) => tanggal_mulai.slice(0, 10) < next.slice(0, 10))
    .filter((one) => status !== 'ELIGIBLE' || isCurrent(records, one))
    .map((placement) => {
      const { kunjungan_json: _visits, ...row } = withPeople(call, placement, tahun_pelajaran_id)
      const penguji_foto = records.get('academic/guru', placement.nilai_json?.penguji_id)?.foto ?? null
      return { ...row, ...gradesOf(records, placement), penguji_foto }
    })
}

const score = within(0, 100, 'Nilai')
const days = within(0, 999, 'Jumlah hari')
const scores = <Field extends string>(fields: Field[]) =>
  Object.fromEntries(fields.map((field) => [field, score])) as Record<Field, typeof score>

/**
 * These objects serve twice: as checks of the request body and, through `sent`, as the list of
 * fields a sender may change. A field added here is thereby open to all `graders`.
 */
const industryFields = {
  ...scores(PKL_SCORES),
  ...texts(
    'instruktur_nama',
    'penanggung_jawab_nama',
    'alamat_dudi',
    'catatan_pkl',
    'nomor_sertifikat',
    'deskripsi_tp',
  ),
  sakit_pkl: days,
  izin_pkl: days,
  alpa_pkl: days,
}
const examinationFields = {
  ...scores([...SIDANG_SCORES, 'nilai_laporan', 'nilai_sidang']),
  catatan_sidang: is.text,
  ttd_siswa: textThat((picture) => picture.startsWith('data:image/png'), 'Tanda tangan tidak valid.'),
  waktu_ttd_siswa: is.date,
}
/**
 * Kept apart from the examination because only `reviewers` may name an examiner: otherwise
 * examiners could hand on their own task.
 */
const examinerFields = texts('penguji_id', 'penguji_nama')
const finalFields = { nilai_akhir_pkl: score, predikat_pkl: is.text }

type Item = Record<string, unknown> & { siswa_pkl_id: string }

/**
 * Null passes and clears a field, undefined counts as not sent. Since a key with null is still
 * there, the `in` checks in `grade` see a cleared score as a change.
 */
const sent = (item: Item, fields: object) =>
  Object.fromEntries(Object.entries(item).filter(([field, value]) => field in fields && value !== undefined))

/**
 * A score of 0 is a component, null is not.
 */
const hasComponents = (placement: Placement) => PKL_SCORES.some((field) => typeof placement[field] === 'number')

/** Every save sends all fields: those that are not the sender's are passed over. */
function grade(call: Call, item: Item) {
  const { records } = call
  // Read anew for each row, so a second row for the same placement builds on what the first has
  // saved.
  const stored = call.allowed(placementOf(records, item.siswa_pkl_id))
  // Someone who only examines gets an empty object here and not a refusal, so the rest of their
  // row is still saved.
  const industry = may(graders, call, stored) ? sent(item, industryFields) : {}
  const examination = sent(item, examinationFields)
  const final = sent(item, finalFields)
  // What a placement only shows of its partner must go on following the partner.
  if (industry.alamat_dudi === records.get('hubin/mitra', stored.mitra_id)?.alamat) industry.alamat_dudi &&= null

  const examiner = may(reviewers, call, stored) ? sent(item, examinerFields) : {}
  // The stored values come first, so what is not sent stays. The aspects have to be merged before
  // the examination score is computed, as a request may hold just one of them.
  const nilai_json = { ...stored.nilai_json, ...examination, ...examiner }
  const hasAspects = SIDANG_SCORES.some((field) => field in examination)
  // Replaces a `nilai_sidang` sent along with aspects. Sent without any, it is kept as it came.
  if (hasAspects) nilai_json.nilai_sidang = computeSidangScore(nilai_json)
  const graded: Placement = { ...stored, ...industry, ...final, nilai_json }
  // Needs scores before and none after: `pkl-32` with all its scores set to null is active again,
  // while a finished intern who had none stays finished.
  if (stored.status === 'SELESAI' && hasComponents(stored) && !hasComponents(graded)) graded.status = 'AKTIF'
  const isScored = hasAspects || 'nilai_laporan' in examination || PKL_SCORES.some((field) => field in industry)
  // A final score in the request wins over the computed one, even when it is null. A save of notes
  // or days alone leaves the stored one as it is.
  return savePlacement(call, isScored && !('nilai_akhir_pkl' in final) ? withFinalScore(records, graded) : graded)
}

const namesOf = ({ records }: Call, { siswa_id, mitra_id }: Placement) => ({
  siswa_nama: records.get('academic/siswa', siswa_id)?.nama_siswa,
  mitra_nama: records.get('hubin/mitra', mitra_id)?.nama,
})

export const grading: Family = {
  actions: [
    {
      method: 'get',
      path: `${PLACEMENTS}/rekap`,
      who: [...placementReaders, examiners],
      run: (call) => ({ data: gradeRows(call) }),
    },
    action({
      method: 'post',
      path: `${PLACEMENTS}/nilai-batch`,
      who: [...graders, examiners],
      body: {
        ...texts('tahun_pelajaran_id', 'semester_id'),
        scores: required(
          is.list(
            is.object({
              siswa_pkl_id: required(is.id),
              ...industryFields,
              ...examinationFields,
              ...examinerFields,
              ...finalFields,
            }),
          ),
        ),
      },
      run: (call) => {
        if (!call.body.scores.length) throw new Refusal(422, 'Tidak ada nilai untuk disimpan.')
        const saved = call.body.scores.map((item) => grade(call, item))
        // A single placement is logged by its names, several by their count. The mean is taken
        // over all industry scores of the batch together, not over one mean for each intern.
        logActivity(call, 'PKL_NILAI_UPDATE', {
          ...(saved.length === 1 ? namesOf(call, saved[0]!) : { count: saved.length }),
          dudi_avg: meanScore(saved.flatMap((placement) => PKL_SCORES.map((field) => placement[field]))),
        })
        return { data: { count: saved.length } }
      },
    }),
    action({
      method: 'post',
      path: `${PLACEMENTS}/:id/sanggah`,
      who: [...graders, examiners],
      body: {
        alasan: required(textThat((code) => Object.hasOwn(SANGGAH_REASONS, code), 'Alasan tidak dikenal.')),
        catatan: required(textThat((note) => note.trim().length >= 5, 'Catatan sanggah minimal 5 karakter.')),
      },
      run: (call) => {
        const placement = call.allowed(placementOf(call.records, call.id))
        // A pending or approved claim is active and blocks another. A rejected one is not, so a
        // new claim may take its place.
        if (placement.pkl_sanggah?.active) throw new Refusal(409, 'Penempatan ini sudah disanggah.')
        // The body comes first, so the state and the name of the sender are set here, whatever was
        // sent.
        const pkl_sanggah = {
          ...call.body,
          active: true,
          status: 'PENDING' as const,
          submitted_by_name: call.user.full_name,
        }
        savePlacement(call, { ...placement, pkl_sanggah })
        logActivity(call, 'PKL_NILAI_SANGGAH', namesOf(call, placement))
        return { data: pkl_sanggah }
      },
    }),
    action({
      method: 'put',
      path: `${PLACEMENTS}/:id/sanggah/review`,
      who: reviewers,
      body: { decision: required(is.oneOf('APPROVE', 'REJECT')) },
      run: (call) => {
        const placement = call.allowed(placementOf(call.records, call.id))
        // A claim is decided once: after either decision it is no longer pending, and a second
        // review gets 409.
        if (placement.pkl_sanggah?.status !== 'PENDING')
          throw new Refusal(409, 'Tidak ada sanggah yang menunggu review.')
        const active = call.body.decision === 'APPROVE'
        const pkl_sanggah = { ...placement.pkl_sanggah, active, status: active ? 'APPROVED' : 'REJECTED' } as const
        // Approval cancels the placement, which also takes it out of the list to be graded.
        // Rejection leaves its status alone.
        savePlacement(call, { ...placement, pkl_sanggah, status: active ? 'BATAL' : placement.status })
        logActivity(call, 'PKL_NILAI_SANGGAH_REVIEW', namesOf(call, placement))
        return { data: pkl_sanggah }
      },
    }),
    {
      method: 'get',
      path: 'hubin/sertifikat/:id',
      who: placementReaders,
      run: (call) => {
        const placement = call.allowed(placementOf(call.records, call.id))
        const grades = gradesOf(call.records, placement)
        const { nilai_laporan, nilai_sidang } = placement.nilai_json ?? {}
        const answer = withPersonalia(call.records, withPeople(call, placement))
        // `grades` is spread after `answer` and so wins over the stored fields of the same name.
        // The number is taken from the reference, so both places show the same one: '007' if the
        // placement has it, else the year's.
        return {
          data: {
            ...answer,
            ...grades,
            nomor_sertifikat: grades.referensi_sertifikat.nomor_surat,
            nilai_laporan,
            nilai_sidang,
          },
        }
      },
    },
  ],
}
