/*
 * Sends the desk's changes to the server: permits are issued, cancelled and closed, and an overdue
 * one can become a counselling case. Each hook wraps its request in `useWrite`, together with the
 * kind of data it touches and its messages. Closing and escalating return the permit or the name,
 * because their success messages are built from that result.
 */
import { semesterQueries } from '@/academic/periods/queries'
import { cache, useWrite } from '@/core/cache'
import { formatJam } from '@/core/dates'
import { Failure } from '@/core/request'
import { getTenantToday } from '@/core/time'
import { bpbkApi } from '@/student-affairs/counselling/api'
import { siswaQueries } from '@/students/queries'
import { newestFirst } from '@/students/record/rules'

import { piketApi, type NewPermit } from './api'
import { nameOf, type ExitPermit } from './rules'

/** A permit belongs to the student's enrolment in this semester or, between two, in the last one. */
async function enrolmentOf(siswa_id: string) {
  // Both reads run side by side. Only a failure of the semester is absorbed here; a failed history
  // rejects and is left to the caller.
  const [entries, semester] = await Promise.all([
    cache.fetchQuery(siswaQueries.history(siswa_id)),
    cache.fetchQuery(semesterQueries.active()).catch(() => undefined),
  ])
  // The active semester's entry wins, whatever its status. Without one, the newest entry with
  // status AKTIF counts. The check for an empty `semester_id` matters when no semester was read:
  // undefined would otherwise equal undefined and pick an arbitrary entry.
  const running =
    entries.find(({ semester_id }) => !!semester_id && semester_id === semester?.id) ??
    newestFirst(entries).find(({ status }) => status === 'AKTIF')
  return running?.id
}

/**
 * An enrolment id that came with the permit is used as it is. The lookup is a help, not a
 * condition: if it fails, the permit is still sent, without the id.
 */
const issue = async (permit: NewPermit) =>
  piketApi.createPermit({
    ...permit,
    siswa_akademik_id: permit.siswa_akademik_id ?? (await enrolmentOf(permit.siswa_id).catch(() => undefined)),
  })

export const useIssuePermit = () => useWrite(issue, ['piket'], { failed: 'Gagal menyimpan surat izin' })

export const useCancelPermit = () =>
  useWrite(({ id }: ExitPermit) => piketApi.deletePermit(id), ['piket'], {
    done: 'Surat izin keluar berhasil dibatalkan',
    failed: 'Gagal membatalkan surat izin',
  })

/** The student is back or, dismissed early, has left for home. */
export const useClosePermit = () =>
  useWrite((permit: ExitPermit) => piketApi.markReturned(permit.id).then(() => permit), ['piket'], {
    done: (permit) =>
      permit.tipe_izin === 'PULANG_AWAL'
        ? `Siswa ${nameOf(permit)} diizinkan pulang`
        : `Siswa ${nameOf(permit)} dinyatakan telah kembali ke sekolah`,
    failed: 'Gagal memproses kepulangan siswa',
  })

async function escalate(permit: ExitPermit) {
  const siswa_id = permit.SiswaAkademik.siswa.id
  // Stops before the request, so no case is opened without a student.
  if (!siswa_id) throw new Failure('Data siswa tidak ditemukan pada surat izin ini.')
  await bpbkApi.createKasusBK({
    siswa_id,
    judul: 'Melebihi batas waktu izin keluar',
    kategori: 'KEDISIPLINAN',
    prioritas: 'SEDANG',
    status: 'TERBUKA',
    visibility: 'LIMITED',
    tanggal_kasus: getTenantToday(),
    keterangan: `Eskalasi Meja Piket: belum kembali sejak jam ${formatJam(permit.jam_keluar)}. Alasan izin: ${permit.alasan}`,
  })
  return nameOf(permit)
}

/** Opens a counselling case, which the homeroom teacher sees, too. */
export const useEscalate = () =>
  useWrite(escalate, ['bpbk'], {
    done: (name) => `Eskalasi kasus overstay ${name} telah dicatat dan diteruskan ke Guru BK & Tim Kesiswaan.`,
    failed: 'Gagal mencatat eskalasi',
  })
