/*
 * Provides the hooks through which the job board changes vacancies, applications, survey answers
 * and TEFA orders. Each passes useWrite the call to make, the kinds of cached data it affects and
 * the messages to show. Moving an applicant or inviting one first reads the applications again and
 * compares the current step with the one the page showed. An invitation is also split in two
 * parts, so that a failure after sending does not lead to a second one.
 */
import { cache, useWrite, type Kind } from '@/core/cache'
import { deliver } from '@/core/deliveries'
import type { Payload } from '@/core/records'
import { Failure } from '@/core/request'
import { hubinApi } from '@/internship/api'

import { careerQueries } from './queries'
import type { InterviewSchedule, Lamaran, LamaranStatus, Lowongan, TefaOrder } from './rules'

type Identified = { id: string }

// The industry office's figures and audit trail follow every write.
const vacancies: Kind[] = ['hubin-lowongan', 'hubin-stats']
/**
 * The desk's own kind is not listed here; its query names the applications among the kinds it
 * shows.
 */
const applications: Kind[] = ['hubin-lamaran', 'hubin-stats']
const orders: Kind[] = ['hubin-tefa', 'hubin-stats']

/**
 * The presence of an id decides between updating and creating, so an empty id creates a vacancy.
 */
export const useSaveVacancy = (id?: string) =>
  useWrite(
    (job: Payload<Lowongan>) => (id ? hubinApi.updateLowongan(id, job) : hubinApi.createLowongan(job)),
    vacancies,
    {
      done: 'Lowongan berhasil disimpan',
    },
  )

export const useDeleteVacancy = () =>
  useWrite(({ id }: Identified) => hubinApi.deleteLowongan(id), vacancies, {
    done: 'Lowongan berhasil dihapus',
    failed: 'Gagal menghapus lowongan',
  })

export const useApply = () =>
  useWrite((application: Payload<Lamaran>) => hubinApi.createLamaran(application), applications, {
    done: 'Lamaran berhasil dikirim',
  })

/** An application with the step at which it is shown. */
export type Shown = Pick<Lamaran, 'id' | 'status_seleksi'>

async function standsAt({ id, status_seleksi }: Shown) {
  // A staleTime of 0 makes fetchQuery ask the server even when the list is cached. The answer
  // lands under the same key, so the open list also shows the new step when the check fails.
  const all = await cache.fetchQuery({ ...careerQueries.applications(), staleTime: 0 })
  // An application that is no longer in the list gives undefined, which equals no status, so it
  // counts as moved.
  return all.find((one) => one.id === id)?.status_seleksi === status_seleksi
}

/** Applicants are told of each step: none is taken over one that a colleague has taken since the page was opened. */
async function mustStandAt(shown: Shown) {
  if (!(await standsAt(shown))) throw new Failure('Status lamaran ini sudah berubah. Periksa kembali daftar pelamar.')
}

export const useMoveApplication = () =>
  useWrite(
    async ({ from, status, catatan }: { from: Shown; status: LamaranStatus; catatan?: string }) => {
      // Must come before the update: it throws if the step has changed, and the status is then not
      // sent.
      await mustStandAt(from)
      return hubinApi.updateLamaranStatus(from.id, status, catatan)
    },
    applications,
    { done: 'Status lamaran diperbarui', failed: 'Gagal memperbarui status lamaran' },
  )

/**
 * `from` is the application as the page showed it, and the rest of the argument is the schedule
 * that goes to the server. If the invitation goes out but the status change fails, submitting the
 * same form again finishes the move without inviting twice.
 */
export const useScheduleInterview = () =>
  useWrite(
    ({ from, ...schedule }: { from: Shown } & InterviewSchedule) =>
      deliver({
        of: [from, schedule],
        // The check comes first, so an applicant who has meanwhile been moved gets no invitation.
        async send() {
          await mustStandAt(from)
          await hubinApi.scheduleInterview(from.id, schedule)
        },
        // An applicant shown at PROSES who still stands there is moved to INTERVIEW. One who has
        // already left that step is not updated again.
        async note() {
          // The schedule itself may have moved the application.
          if (await standsAt(from)) await hubinApi.updateLamaranStatus(from.id, 'INTERVIEW')
        },
        failed:
          'Undangan sudah terkirim, tetapi status lamaran belum diperbarui. Kirim sekali lagi: pelamar tidak diundang dua kali.',
      }),
    applications,
    { done: 'Interview berhasil dijadwalkan', failed: 'Gagal menjadwalkan interview' },
  )

/**
 * A reset deletes the application itself, as no value of LamaranStatus stands for it.
 */
export const useResetApplication = () =>
  useWrite(({ id }: Identified) => hubinApi.deleteLamaran(id), applications, {
    done: 'Lamaran berhasil direset',
    failed: 'Gagal mereset lamaran',
  })

/**
 * The API function is passed as it is, so its parameter is also what the hook's caller has to
 * supply.
 */
export const useSubmitTracer = () =>
  useWrite(hubinApi.submitTracerStudy, ['hubin-tracer', 'hubin-stats'], {
    done: 'Terima kasih, jawaban Anda tersimpan',
  })

export const useSaveOrder = (id?: string) =>
  useWrite(
    (order: Payload<TefaOrder>) => (id ? hubinApi.updateTefaOrder(id, order) : hubinApi.createTefaOrder(order)),
    orders,
    {
      done: 'Order TEFA berhasil disimpan',
    },
  )

/**
 * Takes the id with each call, so one hook can serve a whole list, whereas useSaveOrder is bound
 * to one order.
 */
export const useDeleteOrder = () =>
  useWrite(({ id }: Identified) => hubinApi.deleteTefaOrder(id), orders, {
    done: 'Order TEFA berhasil dihapus',
    failed: 'Gagal menghapus order TEFA',
  })
