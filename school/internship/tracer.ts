/*
 * Records what graduates do after school and turns their answers into figures. A student's answer
 * is checked against the status he picks and stored as one row, which a later answer replaces
 * under the same id. The reading actions work from these rows and add the student and the major
 * only on the way out, so neither is stored. The counting is done in one place, for the dashboard
 * and for the stats action alike, and both show the same totals.
 */
import {
  ALUMNI_STATUSES,
  INCOME_RANGES,
  MATCHES,
  REQUIRED_DETAILS,
  TRACER_DETAILS,
  WAITING_TIMES,
} from '../../src/internship/job-board/rules.ts'
import { own, students, withRight } from '../engine/access.ts'
import { action, found, Refusal, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { addDays, momentOf, openingPeriod, today } from '../engine/clock.ts'
import { only, paged } from '../engine/resource.ts'
import type { Row } from '../engine/rows.ts'
import type { Records } from '../engine/store.ts'
import { courseOf } from '../grades/book.ts'
import { logActivity } from './activity.ts'
import { within } from './checks.ts'
import { APPLICATIONS, openVacancies } from './jobBoard.ts'

const TRACER = 'hubin/tracer'
const readers = ['hubin.tracer.view', 'hubin.tracer.manage', 'hubin.partners.manage']

/**
 * The class stored with the answer decides the major, so a later change of the student's own class
 * does not move the answer to another one.
 */
const majorOf = (records: Records, { kelas_id }: Row<typeof TRACER>) =>
  records.get('academic/jurusan', records.get('academic/kelas', kelas_id)?.jurusan_id)

/**
 * Kelas carries the major alone, and is null if the answer leads to none. If the student is not
 * found, Siswa is empty and the major is left out with it.
 */
function shown(records: Records, answer: Row<typeof TRACER>) {
  const siswa = records.get('academic/siswa', answer.siswa_id)
  const major = majorOf(records, answer)
  const Kelas = major ? { Jurusan: only(major, ['id', 'nama', 'singkatan']) } : null
  return { ...answer, Siswa: siswa && { ...only(siswa, ['nama_siswa', 'nis']), Kelas } }
}

/**
 * A percentage with one decimal: 2 of 3 gives round(666.67) / 10 = 66.7. With nothing to divide by
 * it is null, where a division would give NaN.
 */
const share = (part: number, whole: number) => (whole ? Math.round((part * 1000) / whole) / 10 : null)

/** The career centre's part of the industry office's dashboard. */
export function careerFigures(records: Records) {
  const answers = records.find(TRACER)
  // Whoever is not looking for work counts as absorbed, so those who went on to study are in here,
  // though employmentRate below leaves them out.
  const absorbed = answers.filter(({ status_alumni }) => status_alumni !== 'MENCARI_KERJA')
  // An answer without a major adds an empty list, which flatMap drops, so it is missing from the
  // ranking but not from the totals.
  const majors = absorbed.flatMap((answer) => majorOf(records, answer)?.nama ?? [])
  const countOf = (status_alumni: string) => records.find(TRACER, { status_alumni }).length
  // The shares have different bases: coverage is measured against all students with the status
  // LULUS, employment against the answers. With 40 graduates and 30 answers, of which 12 are
  // BEKERJA and 3 WIRAUSAHA, coverage is 75 and employment 50. The ranking groups by name, so
  // majors of the same name are counted together.
  return {
    totalLowonganAktif: openVacancies(records).length,
    totalRecruitmentSuccess: records.find(APPLICATIONS, { status_seleksi: 'DITERIMA' }).length,
    totalAlumniTraced: answers.length,
    tracerCoverage: share(answers.length, records.find('academic/siswa', { status: 'LULUS' }).length),
    employmentRate: share(countOf('BEKERJA') + countOf('WIRAUSAHA'), answers.length),
    tracerStats: Object.fromEntries(ALUMNI_STATUSES.map((status) => [status, countOf(status)])),
    topJurusanTerserap: [...new Set(majors)]
      .map((nama) => ({ nama, count: majors.filter((other) => other === nama).length }))
      .sort((a, b) => b.count - a.count)
      .slice(0, 5),
  }
}

export const tracer: Family = {
  actions: [
    {
      method: 'get',
      path: TRACER,
      who: [...readers, own.student()],
      run: ({ records, query, onlyAllowed }) =>
        paged(query, onlyAllowed(records.find(TRACER)).toReversed(), (answer) => shown(records, answer)),
    },
    {
      method: 'get',
      path: `${TRACER}/stats`,
      who: [...readers, 'dashboard.view.bkk', 'dashboard.view.kepsek'],
      run: ({ records }) => {
        const { tracerStats, totalAlumniTraced: total } = careerFigures(records)
        // The names are filled by position, in the order in which careerFigures took the statuses
        // from ALUMNI_STATUSES. Reordering that list, or inserting into it, would put the figures
        // under the wrong names.
        const [persen_bekerja, persen_kuliah, persen_wirausaha, persen_mencari] = Object.values(tracerStats).map(
          (count) => share(count, total),
        )
        return {
          data: {
            total,
            serapan_persen: share(total - tracerStats.MENCARI_KERJA!, total),
            persen_bekerja,
            persen_kuliah,
            persen_wirausaha,
            persen_mencari,
          },
        }
      },
    },
    action({
      method: 'post',
      path: TRACER,
      who: withRight('hubin.self.tracer', students),
      body: {
        tahun_lulus: required(within(2000, 2999, 'Tahun kelulusan'), 'Tahun kelulusan tidak valid'),
        status_alumni: required(is.oneOf(...ALUMNI_STATUSES)),
        ...texts(...TRACER_DETAILS),
      },
      // A graduate has one answer: a later one takes its place.
      run: (call) => {
        const { records, body } = call
        const siswa = found(records.get('academic/siswa', call.user.siswa_id))
        if (siswa.status !== 'LULUS') throw new Refusal(403, 'Tracer study hanya diisi oleh alumni.')
        // Which details are needed depends on the status. One that holds nothing but spaces counts
        // as missing.
        if (REQUIRED_DETAILS[body.status_alumni].some((field) => !body[field]?.trim())) {
          throw new Refusal(422, 'Detail aktivitas wajib diisi.')
        }
        const [before] = records.find(TRACER, { siswa_id: siswa.id })
        // The body comes first, so that it cannot set the id, the student or the class. Of an
        // earlier answer only the id and the class are kept; after that the student's present
        // class is tried, and then the last one in his courses. The time is renewed with each
        // answer.
        const answer = {
          ...body,
          id: before?.id ?? crypto.randomUUID(),
          siswa_id: siswa.id,
          kelas_id: before?.kelas_id ?? siswa.kelas_id ?? courseOf(records, siswa).at(-1)?.kelas.id,
          created_at: new Date().toISOString(),
        }
        records.put(TRACER, answer)
        logActivity(call, before ? 'TRACER_UPDATE' : 'TRACER_CREATE', { siswa_nama: siswa.nama_siswa })
        return { data: shown(records, answer) }
      },
    }),
  ],
  seeds: {
    cakrawala: {
      // `alumni` has not answered yet.
      [TRACER]: (school) =>
        school
          .find('academic/siswa', { status: 'LULUS' })
          .filter(({ user_id }, n) => user_id !== 'alumni' && n % 7 !== 6)
          .map(({ id, no_hp }, n) => ({
            id: `tracer-${n + 1}`,
            siswa_id: id,
            kelas_id: `xii-${['pplg', 'tkro', 'akl'][n % 3]}-1`,
            tahun_lulus: openingPeriod().start,
            no_wa: n % 6 === 5 ? null : no_hp,
            created_at: momentOf(addDays(today(), n - 90), '19:30'),
            ...outcomes[n % 5]!,
            ...(n % 5 !== 3 && { keselarasan: MATCHES[n % 3]!.value, masa_tunggu: WAITING_TIMES[n % 4]!.value }),
          })),
    },
  },
}

/**
 * Picked by n % 5 when the seed runs, by which time this constant has been set. The order matters:
 * the seed leaves out keselarasan and masa_tunggu where n % 5 is 3, which has to stay the place of
 * MENCARI_KERJA.
 */
const outcomes = [
  {
    status_alumni: 'BEKERJA',
    posisi: 'Teknisi',
    perusahaan_nama: 'PT Lintas Serat Nusantara',
    gaji_estimasi: INCOME_RANGES[2],
  },
  { status_alumni: 'KULIAH', program_studi: 'D3 Teknik Mesin', universitas_nama: 'Politeknik Priangan' },
  { status_alumni: 'WIRAUSAHA', usaha_nama: 'Kedai Teduh', usaha_bidang: 'Kuliner' },
  { status_alumni: 'MENCARI_KERJA' },
  { status_alumni: 'BEKERJA', posisi: 'Staf Administrasi', perusahaan_nama: 'Bank Artha Cibiru' },
] as const
