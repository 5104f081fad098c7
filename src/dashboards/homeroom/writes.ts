/*
 * Sends the desk's changes to the server: journal entries, decisions on leave and the naming of
 * class officers. Each hook gives `useWrite` the action, the kinds of data it touches and the
 * texts to report. Naming officers takes several requests in a row, which can end half done, so it
 * has its own handling of failures.
 */
import { dataChanged, useWrite } from '@/core/cache'
import { errorText, Failure } from '@/core/request'

import {
  createJurnalWaliKelas,
  createPetugas,
  deleteJurnalWaliKelas,
  deletePetugas,
  getPetugasOf,
  updatePermohonanIzinStatus,
  type LeaveDecision,
} from './api'
import { officerChanges, type OfficerPost } from './rules'

export const useAddJournalEntry = () =>
  useWrite(createJurnalWaliKelas, ['walas-jurnal'], { done: 'Jurnal wali kelas berhasil disimpan' })

export const useDeleteJournalEntry = () =>
  useWrite(({ id }: { id: string }) => deleteJurnalWaliKelas(id), ['walas-jurnal'], {
    done: 'Catatan jurnal berhasil dihapus',
    failed: 'Gagal menghapus catatan jurnal',
  })

export const useDecideLeave = () =>
  useWrite(
    async ({ id, decision }: { id: string; decision: LeaveDecision }) => {
      // The status is returned for `done`, which words the message by it: "DISETUJUI" reads as
      // approved, any other as refused.
      await updatePermohonanIzinStatus(id, decision)
      return decision.status
    },
    ['permohonan-izin'],
    {
      done: (status) => (status === 'DISETUJUI' ? 'Permohonan izin berhasil disetujui' : 'Permohonan izin ditolak'),
      failed: 'Gagal memproses permohonan izin',
    },
  )

type Naming = { post: OfficerPost; roleTitle: string; chosen: string[] }

/** The new holders are named even where an old one could not be removed; that one is then reported. */
async function nameOfficers(kelasId: string, { post, chosen }: Naming) {
  // Read anew: the curriculum office names officers, too.
  const officers = await getPetugasOf(kelasId)
  const { remove, create } = officerChanges(post, chosen, officers, kelasId)
  const left: string[] = []
  for (const { id, Siswa } of remove) {
    // One at a time, with each failure noted in `left`; uncaught, the first would end the function
    // before a new holder is posted.
    await deletePetugas(id).catch((error: unknown) =>
      left.push(`${Siswa?.nama_siswa ?? 'Petugas lama'} masih tercatat sebagai petugas kelas: ${errorText(error)}`),
    )
  }
  // Not caught: a failure here ends the loop, and the officers after it are not posted.
  for (const officer of create) await createPetugas(officer)
  // Only now, with the new holders in place, does the write count as failed.
  if (left.length) throw new Failure(left.join(' '))
}

export const useNameOfficers = (kelasId: string) =>
  useWrite(
    async (naming: Naming) => {
      await nameOfficers(kelasId, naming).catch(async (error: unknown) => {
        // The caches are told before the error goes on, so the desk can show what the server
        // really holds. The error is thrown again so that `useWrite` still reports it.
        await dataChanged('struktur') // some of it may have been done
        throw error
      })
      return naming.roleTitle
    },
    ['struktur'],
    {
      done: (roleTitle) => `${roleTitle} berhasil disimpan & disinkronkan ke Petugas Kelas Kelvora!`,
      failed: 'Gagal menyinkronkan penugasan petugas ke database',
    },
  )
