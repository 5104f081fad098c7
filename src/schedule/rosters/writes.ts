/*
 * Wraps the API calls that change the ceremony roster, its WhatsApp settings and the teachers'
 * duties in hooks built on `useWrite`. Each hook hands over the call, the cache kinds that go with
 * it and the messages for the outcome. The kinds are spelled like the first element of the query
 * keys, as with `pembina-upacara` in the list query, so the two have to stay in step.
 */
import { useQuery } from '@tanstack/react-query'

import { cache, useWrite, type Kind } from '@/core/cache'
import type { Payload } from '@/core/records'
import { piketGuruApi, type JadwalPiketBody } from '@/student-affairs/duty-roster/api'

import { pembinaUpacaraApi as api } from './api'
import type { CeremonyFilter, PembinaUpacara } from './ceremonies'
import { pembinaUpacaraQueries } from './queries'

/**
 * Passed by create, update, delete, bulk delete and auto-generate alike, as each of them changes
 * the same lists.
 */
const roster: Kind[] = ['pembina-upacara']

/** The server's own words, else these. */
const told = (otherwise: string) => (answer: { message?: string }) => answer.message || otherwise

/** The ceremony roster with all that changes it. Each write tells how it went. */
export function usePembinaUpacara(filter: CeremonyFilter, enabled = true) {
  // With `enabled` false nothing is fetched, while the writes below still work. `list` is an empty
  // array whenever there is no data, so an empty roster is told from a failed or pending read by
  // `isError` and `isLoading`.
  const query = useQuery({ ...pembinaUpacaraQueries.list(filter), enabled })
  return {
    query,
    list: query.data ?? [],
    isLoading: query.isLoading,
    isError: query.isError,
    refetch: query.refetch,
    createMutation: useWrite(api.create, roster, {
      done: 'Jadwal pembina upacara berhasil ditambahkan.',
      failed: 'Gagal menambahkan jadwal pembina upacara.',
    }),
    updateMutation: useWrite(
      ({ id, payload }: { id: string; payload: Payload<PembinaUpacara> }) => api.update(id, payload),
      roster,
      { done: 'Jadwal pembina upacara berhasil diperbarui.', failed: 'Gagal memperbarui jadwal pembina upacara.' },
    ),
    deleteMutation: useWrite(({ id }: { id: string }) => api.delete(id), roster, {
      done: 'Jadwal pembina upacara berhasil dihapus.',
      failed: 'Gagal menghapus jadwal pembina upacara.',
    }),
    bulkDeleteMutation: useWrite(api.bulkDelete, roster, {
      done: told('Jadwal pembina upacara terpilih berhasil dihapus.'),
      failed: 'Gagal menghapus jadwal terpilih.',
    }),
    autoGenerateMutation: useWrite(api.autoGenerate, roster, {
      done: told('Jadwal rotasi upacara 1 semester berhasil digenerate.'),
      failed: 'Gagal mengenerate jadwal pembina upacara.',
    }),
  }
}

/**
 * Follows the hook's return value, so a mutation added there appears here without a second
 * declaration.
 */
export type CeremonyRoster = ReturnType<typeof usePembinaUpacara>

/**
 * Names the WhatsApp kind, which begins the keys of both the configuration and the group list. The
 * roster's own kind is left out.
 */
export const useSaveCeremonyWaConfig = () =>
  useWrite(api.saveWaConfig, ['pembina-upacara-wa'], {
    done: 'Pengaturan notifikasi otomatis WhatsApp upacara berhasil disimpan!',
    failed: 'Gagal menyimpan pengaturan',
  })

/**
 * Passes no cache kinds: sending a test message alters nothing that the queries here hold.
 */
export const useTestCeremonyWa = () =>
  useWrite((targetGroupId: string) => api.testSendWa({ targetGroupId }), [], {
    done: told('Uji coba pesan upacara berhasil dikirim ke grup!'),
    failed: 'Gagal mengirim pesan uji coba',
  })

/** Has the server ask WhatsApp itself, not its own memory. */
export const useRefreshWaGroups = () =>
  useWrite(async () => cache.setQueryData(pembinaUpacaraQueries.waGroups().queryKey, await api.getWaGroups(true)), [], {
    failed: 'Gagal memuat daftar grup WhatsApp',
  })

/**
 * With an id the body updates that duty, without one it creates a duty, and an empty id counts as
 * none. The success message follows the same choice.
 */
export const useSaveDuty = (id?: string) =>
  useWrite(
    (body: JadwalPiketBody) => (id ? piketGuruApi.update(id, body) : piketGuruApi.create(body)),
    ['jadwal-piket', 'guru'],
    {
      done: id ? 'Penugasan piket guru berhasil diperbarui' : 'Penugasan piket guru baru berhasil ditambahkan',
      failed: 'Gagal menyimpan penugasan piket',
    },
  )

/**
 * Takes an object with an `id`, so a whole duty row can be handed over as it is.
 */
export const useDeleteDuty = () =>
  useWrite(({ id }: { id: string }) => piketGuruApi.delete(id), ['jadwal-piket', 'guru'], {
    done: 'Penugasan piket berhasil dihapus',
    failed: 'Gagal menghapus penugasan piket',
  })
