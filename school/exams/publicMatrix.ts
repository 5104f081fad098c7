// What teachers see of the committee's progress without signing in: counts, and no question.
import { gradesOf } from '../../src/academic/rules.ts'
import { isDailyTest } from '../../src/exams/dailyTests.ts'
import { activeSemester } from '../academic/periods.ts'
import { isStillTaught } from '../academic/seating.ts'
import { anybody } from '../engine/access.ts'
import { action, found, Refusal, text, type Action, type Call, type Family } from '../engine/action.ts'
import { is, required } from '../engine/body.ts'
import type { Row } from '../engine/store.ts'
import { activeEvent, type Reader } from './access.ts'
import { nudgeHistory } from './events.ts'

/** The one that the address or the host names. On a developer's machine neither does, and it is the first. */
function schoolOf({ shared, store, params, host }: Call) {
  // The system tenant is taken out first, so neither a key nor the fallback can lead to it.
  const schools = shared.find('tenant').filter(({ id }) => id !== 'system')
  // A key that matches no school does not fall back to the first one; that happens just for
  // requests without a key.
  const tenant = params.key
    ? schools.find(({ id, subdomain }) => params.key === id || params.key === subdomain)
    : (schools.find(({ subdomain, custom_domain }) => host.school === subdomain || host.name === custom_domain) ??
      schools[0])
  return { tenant: found(tenant), records: store.of(found(tenant).id) }
}

/** Assignments are made anew for each semester. Until the event's has any, those of its year count. */
function assignmentsFor(records: Reader, { semester }: Row<'cbt/event'>, tahun_pelajaran_id: unknown) {
  const ofYear = records.find('kurikulum/guru-mapel', { tahun_pelajaran_id }).filter(isStillTaught(records))
  // The event names its semester in words and the assignments refer to it by id, so the name is
  // looked up within the year, ignoring case: GENAP finds Genap.
  const its = records
    .find('academic/semester', { tahun_pelajaran_id })
    .find(({ nama_semester }) => text(nama_semester).toUpperCase() === semester?.toUpperCase())
  const ofSemester = ofYear.filter(({ semester_id }) => semester_id === its?.id)
  return ofSemester.length ? ofSemester : ofYear
}

function progressOf(records: Reader) {
  const event = activeEvent(records)
  // The active semester's year matters just for an event that names none, since without an event
  // no assignments are read.
  const year = event?.tahun_pelajaran_id ?? activeSemester(records)?.tahun_pelajaran_id
  const teacher = (id: unknown) => ({ nama_guru: records.get('academic/guru', id)?.nama_guru })
  const major = (id: unknown) => id && { kode: records.get('academic/jurusan', id)?.kode }

  const filed = event ? records.find('cbt/bank-soal', { event_id: event.id }) : []
  // Teachers' own tests are filed under the event, too.
  const papers = filed.filter((bank) => !isDailyTest(bank) || event?.tipe_pelaksanaan === 'MANDIRI')
  // The fields are named one by one because matrix hands these rows to anybody. Spreading the bank
  // here would publish whatever else it holds.
  const bankSoal = papers.map((bank) => {
    const { id, judul, guru_id, mapel_id, tingkat, tingkat_num, jurusan, jurusan_id, target_jurusan_ids } = bank
    return {
      id,
      judul,
      guru_id,
      mapel_id,
      tingkat,
      tingkat_num,
      jurusan,
      jurusan_id,
      target_jurusan_ids,
      jumlah_soal: records.find('cbt/soal', { bank_soal_id: id }).length,
      Guru: teacher(guru_id),
      Kontributor: bank.kontributor ?? [],
    }
  })
  // An assignment whose class is not found keeps Kelas undefined, and the checks below then treat
  // it as not bound to a grade.
  const guruMapel = (event ? assignmentsFor(records, event, year) : []).map((row) => {
    const [kelas, mapel] = [records.get('academic/kelas', row.kelas_id), records.get('academic/mapel', row.mapel_id)]
    return {
      guru_id: text(row.guru_id),
      mapel_id: text(row.mapel_id),
      kelas_id: kelas?.id,
      jurusan_id: row.jurusan_id,
      Guru: teacher(row.guru_id),
      Jurusan: major(row.jurusan_id),
      Mapel: { nama_mapel: mapel?.nama_mapel, kode_mapel: mapel?.kode_mapel, tingkat: mapel?.tingkat },
      Kelas: kelas && {
        nama_kelas: kelas.nama_kelas,
        tingkat: Number(kelas.tingkat),
        jurusan_id: kelas.jurusan_id,
        Jurusan: major(kelas.jurusan_id),
      },
    }
  })

  // A paper serves an assignment when subject, grade, major and writer all fit and it has at least
  // one question. For a grade 10 class, a paper with tingkat_num 10, no target majors and one
  // question is enough; with no question yet the teacher still owes it. Contributors count as
  // writers.
  const isServed = ({ guru_id, mapel_id, Kelas }: (typeof guruMapel)[number]) =>
    bankSoal.some(
      (bank) =>
        bank.mapel_id === mapel_id &&
        bank.jumlah_soal &&
        (!Kelas || bank.tingkat === 'SEMUA' || bank.tingkat_num === Kelas.tingkat) &&
        (!bank.target_jurusan_ids?.length || bank.target_jurusan_ids.includes(text(Kelas?.jurusan_id))) &&
        [bank, ...bank.Kontributor].some((writer) => writer.guru_id === guru_id),
    )
  // An event without target grades examines all of them.
  const isExamined = ({ Kelas }: (typeof guruMapel)[number]) =>
    !Kelas || !event?.target_tingkat?.length || event.target_tingkat.includes(Kelas.tingkat)
  const examined = guruMapel.filter(isExamined)
  return { event, bankSoal, guruMapel: examined, owed: examined.filter((row) => !isServed(row)) }
}

function matrix(call: Call) {
  const { tenant, records } = schoolOf(call)
  // owed is taken out of what is spread into the answer and serves just to pick the phone numbers.
  // So a teacher whose papers are all in has no number there, and one who owes several has a
  // single entry.
  const { event, owed, ...lists } = progressOf(records)
  return {
    data: {
      ...lists,
      event: event && { id: event.id, nama_event: event.nama_event, target_tingkat: event.target_tingkat },
      sekolah: { id: tenant.id, nama_sekolah: tenant.name },
      guruPhoneMap: Object.fromEntries(
        owed.map(({ guru_id }) => [guru_id, records.get('academic/guru', guru_id)?.no_hp]),
      ),
      nudgeHistory: nudgeHistory(records),
    },
  }
}

/**
 * Milliseconds that must pass before the same key may be reminded again.
 */
const PAUSE = 60_000

const nudge = (path: string): Action =>
  action({
    method: 'post',
    path,
    who: anybody,
    body: { target_key: required(is.text) },
    run: (call) => {
      const { tenant, records } = schoolOf(call)
      const id = call.body.target_key
      // The school's grades are needed for assignments without a class, which may be reminded
      // under each of them. A school that states no jenjang is taken for an SMK.
      const grades = gradesOf({
        ...tenant,
        jenjang: text(tenant.jenjang) || 'SMK',
        durasi_smk: text(tenant.durasi_smk),
      })
      // The key is compared with keys built from what is owed and never taken apart, so ids may
      // contain underscores themselves. Teacher guru-1, subject MTK and grade 10 give
      // guru-1_MTK_10.
      const isOwed = progressOf(records).owed.some(({ guru_id, mapel_id, Kelas }) =>
        (Kelas ? [Kelas.tingkat] : grades).some((grade) => id === `${guru_id}_${mapel_id}_${grade}`),
      )
      if (!isOwed) throw new Refusal(404, 'Guru ini tidak sedang ditunggu soalnya.')
      // A reminder sent 40 seconds ago gives 40000, which is below 60000, and is refused; after 61
      // seconds the next one passes.
      if (Date.now() - Date.parse(records.get('cbt/pengingat', id)?.sent_at ?? '') < PAUSE) {
        throw new Refusal(409, 'Guru ini baru saja diingatkan.')
      }
      // Nobody is known here, so nobody signs with a name of their choice.
      const meta = { sent_at: new Date().toISOString(), sent_by: 'Panitia CBT (Public Link)' }
      // The key is the row's id, so a new reminder replaces the last and the pause counts from the
      // latest.
      records.put('cbt/pengingat', { id, ...meta })
      return { data: meta }
    },
  })

/**
 * Both routes exist with and without a school key. The handlers are the same, as schoolOf works
 * out which school is meant.
 */
export const publicExamMatrix: Family = {
  actions: ['public/cbt', 'public/cbt/:key'].flatMap((path): Action[] => [
    { method: 'get', path: `${path}/matriks-soal`, who: anybody, run: matrix },
    nudge(`${path}/nudge`),
  ]),
}
