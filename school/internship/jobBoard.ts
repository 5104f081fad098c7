// The career centre's vacancies, and the applications with their history.
import { isClosed, isFinal, NEXT_STEP, type LamaranTimelineEntry } from '../../src/internship/job-board/rules.ts'
import { sendWhatsapp } from '../communication/whatsapp/outbox.ts'
import { insiders, own, students, withRight } from '../engine/access.ts'
import { action, found, Refusal, text, type Call, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { addDays, clockHere, momentOf, today, zoneLabel } from '../engine/clock.ts'
import { listOf, only, paged, resource } from '../engine/resource.ts'
import type { Row } from '../engine/rows.ts'
import type { Records } from '../engine/store.ts'
import { logActivity } from './activity.ts'
import { link, within } from './checks.ts'

const VACANCIES = 'hubin/bkk/lowongan'
export const APPLICATIONS = 'hubin/bkk/lamaran'

type Application = Row<typeof APPLICATIONS>
/**
 * What a caller knows about a move. The id and the time are left out because `enter` sets them, so
 * no route passes its own.
 */
type Step = Omit<LamaranTimelineEntry, 'id' | 'created_at'>

const managers = ['hubin.bkk.manage', 'hubin.lamaran.manage']
/**
 * Pupils come in through the rule on their own rows, so the routes that use this list also sift
 * what they return: the list with `onlyAllowed`, the timeline with `allowed`.
 */
const readers = [...managers, own.student()]

/**
 * `count` and `keepWhile` share the key `Lamaran`: the first says which field of an application
 * points at a vacancy, the second holds the message that a vacancy with applicants is to be
 * closed, not deleted. Rename the key in both or in neither.
 */
const vacancies = resource(VACANCIES, {
  search: ['judul_posisi', 'perusahaan_nama'],
  latest: 'created_at',
  filters: { status: (job, wanted) => isClosed(job) === (wanted === 'TUTUP') },
  fields: {
    ...texts('judul_posisi', 'perusahaan_nama', 'persyaratan', 'deskripsi'),
    kuota: within(1, 9999, 'Kuota'),
    tanggal_tutup: is.date,
    status: is.oneOf('BUKA', 'TUTUP'),
  },
  required: {
    judul_posisi: 'Judul posisi pekerjaan wajib diisi',
    perusahaan_nama: 'Nama perusahaan/DU-DI wajib diisi',
    tanggal_tutup: 'Batas tanggal tutup wajib diisi',
    persyaratan: 'Kualifikasi & persyaratan wajib diisi',
  },
  defaults: { status: 'BUKA', kuota: 1 },
  stamp: () => ({ created_at: new Date().toISOString() }),
  count: { Lamaran: `${APPLICATIONS}.lowongan_id` },
  keepWhile: { Lamaran: 'Lowongan sudah memiliki pelamar. Tutup lowongan ini sebagai gantinya.' },
  read: insiders,
  write: managers,
  // `before` is the row as it stood, and is absent for a new vacancy; that alone decides which of
  // the two activities is logged.
  saved: (call, job, before) =>
    logActivity(call, before ? 'LOWONGAN_UPDATE' : 'LOWONGAN_CREATE', { posisi: job.judul_posisi }),
  removed: (call, job) => logActivity(call, 'LOWONGAN_DELETE', { posisi: job.judul_posisi }),
  actions: [
    {
      method: 'get',
      path: VACANCIES,
      who: insiders,
      // Puts the rows and the pagination together under `data`, as `data.list` and
      // `data.pagination`, where `listOf` hands them over side by side.
      run: (call) => {
        const { data: list, pagination } = listOf(call, VACANCIES, call.records) as {
          data: unknown
          pagination: object
        }
        return { data: { list, pagination } }
      },
    },
  ],
})

/**
 * Takes the history out of the row, since the timeline route serves it, and adds a few fields of
 * the pupil and the vacancy. If either is gone, its part is undefined and the application is still
 * shown.
 */
function shown(records: Records, { riwayat: _history, ...application }: Application) {
  const siswa = records.get('academic/siswa', application.siswa_id)
  const job = records.get(VACANCIES, application.lowongan_id)
  const User = { email: records.get('user', siswa?.user_id)?.email }
  return {
    ...application,
    Siswa: siswa && { ...only(siswa, ['nama_siswa', 'nis', 'no_hp']), User },
    Lowongan: job && only(job, ['judul_posisi', 'perusahaan_nama']),
  }
}

/**
 * The two names that the activity log and the message to the applicant need. Both are looked up
 * afresh, and are undefined when the row behind them is gone.
 */
const about = (records: Records, { siswa_id, lowongan_id }: Application) => ({
  siswa_nama: records.get('academic/siswa', siswa_id)?.nama_siswa,
  posisi: records.get(VACANCIES, lowongan_id)?.judul_posisi,
})

/**
 * The one way into the store for a new application and for a moved one. It writes the status and
 * the history entry in a single put, so that `status_seleksi` equals the `status_ke` of the last
 * entry. A route that set the status by itself would break that.
 */
function enter(call: Call, before: Application, step: Step) {
  const entry = { ...step, id: crypto.randomUUID(), created_at: new Date().toISOString() }
  const application = { ...before, status_seleksi: step.status_ke, riwayat: [...before.riwayat, entry] }
  call.records.put(APPLICATIONS, application)
  // It is the history before this step that counts: empty means the application has just been
  // made, anything else means a change of status.
  logActivity(call, before.riwayat.length ? 'LAMARAN_STATUS' : 'LAMARAN_CREATE', about(call.records, application))
  return { data: shown(call.records, application) }
}

/** The move stands whether or not the applicant can be told of it. */
function move(call: Call, step: Step, news?: string) {
  const { records } = call
  const application = found(records.get(APPLICATIONS, call.id))
  const from = application.status_seleksi
  // `isFinal` has to be asked as well, because DITOLAK is in the list of allowed targets whatever
  // the present status is; without it an accepted applicant could still be rejected. Staying at
  // the same status is refused too, unless `NEXT_STEP` names it, so a second click from an
  // outdated list ends in the 409.
  if (isFinal(from) || ![NEXT_STEP[from], 'DITOLAK'].includes(step.status_ke)) {
    throw new Refusal(409, 'Status lamaran sudah berubah. Muat ulang daftar pelamar.')
  }
  try {
    // Reading the number stands inside the `try` too, so a Refusal over it is treated like one
    // from the sending.
    const to = text(records.get('academic/siswa', application.siswa_id)?.no_hp)
    if (news) sendWhatsapp(records, { to, message: `Lamaran ${text(about(records, application).posisi)}: ${news}` })
  } catch (error) {
    // A Refusal here concerns the message and is dropped; any other error is passed on and the
    // status stays as it was, since `enter` has not run yet.
    if (!(error instanceof Refusal)) throw error
  }
  return enter(call, application, step)
}

export const jobBoard: Family = {
  actions: [
    ...vacancies,
    {
      method: 'get',
      path: APPLICATIONS,
      who: readers,
      // The rows are sifted by right before they are reversed and paged, so the pages are made up
      // of rows the reader may see. `shown` is handed to `paged` as the step for a single row.
      run: ({ records, query, onlyAllowed }) =>
        paged(query, onlyAllowed(records.find(APPLICATIONS)).toReversed(), (one) => shown(records, one)),
    },
    action({
      method: 'post',
      path: APPLICATIONS,
      who: withRight('hubin.self.bkk', students),
      body: {
        lowongan_id: required(is.id),
        cv_url: required(link, 'Tautan CV Digital / Portofolio harus berupa URL valid'),
        catatan: is.text,
      },
      run: (call) => {
        const { records, body } = call
        // The pupil comes from the account and not from the body, so nobody applies in another's
        // name.
        const siswa_id = text(call.user.siswa_id)
        if (isClosed(found(records.get(VACANCIES, body.lowongan_id)))) throw new Refusal(409, 'Lowongan sudah ditutup.')
        // One application for each pupil and vacancy, whatever became of the first: a rejected one
        // still blocks a second, until a manager deletes it.
        if (records.find(APPLICATIONS, { siswa_id, lowongan_id: body.lowongan_id }).length) {
          throw new Refusal(409, 'Anda sudah melamar lowongan ini.')
        }
        // The history starts empty on purpose. `enter` takes that as the sign of a new
        // application, then adds the TERKIRIM entry itself; an entry put in here would be logged
        // as a change of status.
        const fresh: Application = {
          ...body,
          id: crypto.randomUUID(),
          siswa_id,
          status_seleksi: 'TERKIRIM',
          riwayat: [],
        }
        return enter(call, fresh, { status_ke: 'TERKIRIM', catatan: body.catatan })
      },
    }),
    action({
      method: 'put',
      path: `${APPLICATIONS}/:id/status`,
      who: managers,
      body: { status: required(is.oneOf('PROSES', 'INTERVIEW', 'DITERIMA', 'DITOLAK')), catatan: is.text },
      // Of the four statuses only DITOLAK sends a message from here. The others pass an empty
      // text, which `move` takes as nothing to tell.
      run: (call) => {
        const { status, catatan } = call.body
        return move(
          call,
          { status_ke: status, catatan },
          status === 'DITOLAK' ? `belum dapat diterima. ${text(catatan)}` : '',
        )
      },
    }),
    action({
      method: 'post',
      path: `${APPLICATIONS}/:id/interview`,
      who: managers,
      body: {
        tanggal_interview: required(is.date, 'Tanggal & waktu interview wajib diisi'),
        link_interview: link,
        ...texts('lokasi', 'pesan_pelamar', 'kontak_narahubung'),
      },
      run: (call) => {
        // A value of 16 characters, such as `2026-03-05T09:30`, is cut into `2026-03-05` and
        // `09:30`. Anything of another length is kept as typed.
        const { tanggal_interview: typed, lokasi, link_interview, kontak_narahubung, pesan_pelamar } = call.body
        // A time without a zone is the school's.
        const interview_tanggal = typed.length === 16 ? momentOf(typed.slice(0, 10), typed.slice(11)) : typed
        const step: Step = {
          status_ke: 'INTERVIEW',
          catatan: pesan_pelamar,
          interview_tanggal,
          interview_lokasi: lokasi,
          interview_link: link_interview,
          interview_narahubung: kontak_narahubung,
        }
        // Brought back to the school's clock for the message, so an applicant reads local time
        // even if the value was typed with another zone.
        const when = clockHere(interview_tanggal).replace('T', ' ')
        // Place, link and note may be missing; `filter(Boolean)` drops them so that no blank lines
        // are sent.
        return move(
          call,
          step,
          [`interview ${when} ${zoneLabel()}`, lokasi, link_interview, pesan_pelamar].filter(Boolean).join('\n'),
        )
      },
    }),
    {
      method: 'get',
      path: `${APPLICATIONS}/:id/timeline`,
      who: readers,
      run: ({ records, id, allowed }) => ({ data: allowed(records.get(APPLICATIONS, id)).riwayat }),
    },
    {
      method: 'delete',
      path: `${APPLICATIONS}/:id`,
      who: managers,
      run: (call) => {
        // The row must be read before it is removed, since the log entry takes the pupil and the
        // vacancy from it.
        logActivity(call, 'LAMARAN_DELETE', about(call.records, found(call.records.get(APPLICATIONS, call.id))))
        call.records.remove(APPLICATIONS, call.id)
        return { data: null }
      },
    },
    {
      method: 'get',
      path: 'dashboard/bkk/stats',
      who: ['dashboard.view.bkk', 'dashboard.view.hubin', 'dashboard.view.kepsek', ...managers],
      // Open vacancies go through `isClosed`, the same test that refuses an application, and not
      // through the stored status alone.
      run: ({ records }) => ({
        data: {
          active_jobs: openVacancies(records).length,
          total_applicants: records.find(APPLICATIONS).length,
          pending_interviews: records.find(APPLICATIONS, { status_seleksi: 'INTERVIEW' }).length,
          total_mitra: records.find('hubin/mitra').length,
        },
      }),
    },
  ],
  seeds: {
    cakrawala: {
      // Dates are counted from today, so the examples don't age. With `days` at -4 the closing
      // date has passed although the status is BUKA.
      [VACANCIES]: () =>
        jobs.map(([judul_posisi, perusahaan_nama, kuota, days, status, persyaratan], n) => ({
          id: `lowongan-${n + 1}`,
          judul_posisi,
          perusahaan_nama,
          kuota,
          status,
          persyaratan: `${persyaratan}\nUsia paling tinggi 23 tahun\nBersedia ditempatkan di Bandung Raya`,
          tanggal_tutup: momentOf(addDays(today(), days), '23:59'),
          created_at: new Date(momentOf(addDays(today(), -20 - n), '09:00')).toISOString(),
        })),
      [APPLICATIONS]: (school) =>
        school
          .find('academic/siswa', { kelas_id: 'xii-pplg-1' })
          .slice(0, 14)
          .map(({ id }, n) => {
            // The fourteen pupils take the five roads in turn and the first three vacancies in
            // turn. With `n` = 7 that is road 2, ending at INTERVIEW, and `lowongan-2`.
            const road = roads[n % roads.length]!
            // Steps lie two days apart from ten days ago: step 0 at -10, step 3 at -4. An
            // interview on the road of four steps was held at -5, before the acceptance at -4; on
            // the shorter road it is still to come, at +3.
            return {
              id: `lamaran-${n + 1}`,
              siswa_id: id,
              lowongan_id: `lowongan-${(n % 3) + 1}`,
              cv_url: `https://portofolio.example/${id}`,
              status_seleksi: road.at(-1)!,
              riwayat: road.map((status_ke, step) => ({
                id: `riwayat-${n}-${step}`,
                status_ke,
                created_at: momentOf(addDays(today(), step * 2 - 10), '10:00'),
                ...(status_ke === 'DITOLAK' && { catatan: 'Dokumen aplikasi tidak lengkap' }),
                ...(status_ke === 'INTERVIEW' && {
                  interview_tanggal: momentOf(addDays(today(), road.length > 3 ? -5 : 3), '09:00'),
                  interview_lokasi: 'Ruang BKK',
                }),
              })),
            }
          }),
    },
  },
}

export const openVacancies = (records: Records) => records.find(VACANCIES).filter((job) => !isClosed(job))

/** Position, company, openings, in how many days it closes, status, and what it asks for. */
const jobs = [
  ['Junior Web Developer', 'CV Cipta Digital Kreasi Nusantara', 3, 21, 'BUKA', 'Menguasai HTML, CSS dan JavaScript'],
  ['Teknisi Jaringan Serat Optik', 'PT Lintas Serat Nusantara', 6, 10, 'BUKA', 'Memiliki SIM C'],
  ['Staf Administrasi dan Layanan Nasabah', 'Bank Artha Cibiru', 2, 30, 'BUKA', 'Teliti dan komunikatif'],
  ['Mekanik', 'PT Roda Parahyangan Motor', 8, 14, 'BUKA', 'Lulusan TKRO atau TBSM'],
  ['Juru Masak Pemula', 'Hotel Puri Kenanga', 2, -4, 'BUKA', 'Bersedia bekerja bergilir'],
  ['Desainer Grafis', 'Percetakan Sinar Jaya Abadi', 1, 12, 'TUTUP', 'Melampirkan portofolio'],
] as const

/**
 * Each road begins at TERKIRIM, and its last step becomes the status of the application, so the
 * seeds keep the same rule as `enter`.
 */
const roads = [
  ['TERKIRIM'],
  ['TERKIRIM', 'PROSES'],
  ['TERKIRIM', 'PROSES', 'INTERVIEW'],
  ['TERKIRIM', 'PROSES', 'INTERVIEW', 'DITERIMA'],
  ['TERKIRIM', 'DITOLAK'],
] as const
