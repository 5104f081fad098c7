/*
 * Wraps each change to placements in a hook around `useWrite`, which gets the call, the kinds of
 * data it touches and the texts for success and failure. Writes that can alter a teacher's number
 * of interns pass `placementKinds`; grades and journal reviews name the placements alone. The
 * review of a final journal is the one write that first reads the placement again.
 */
import { dataChanged, useWrite, type Kind } from '@/core/cache'
import { Failure, orNone } from '@/core/request'
import { hubinApi, type MutasiBody, type PenempatanBody } from '@/internship/api'

import { studentNameOf, type HubinReviewStatus, type Penempatan, type SimpleGrade } from './rules'

/** A teacher's record says how many interns they have. */
export const placementKinds: Kind[] = ['penempatan-pkl', 'guru']

/**
 * An `id` changes that placement; without one, or with an empty one, a new placement is created.
 */
export const useSavePlacement = () =>
  useWrite(
    ({ id, data }: { id?: string; data: PenempatanBody }) =>
      id ? hubinApi.updatePenempatan(id, data) : hubinApi.createPenempatan(data),
    placementKinds,
    { done: 'Penempatan PKL berhasil disimpan.', failed: 'Gagal menyimpan penempatan' },
  )

export const useBulkPlacement = () =>
  useWrite(hubinApi.bulkCreatePenempatan, placementKinds, {
    // An empty or missing `message` in the answer gives way to the fixed text.
    done: ({ message }) => message || 'Plotting massal berhasil disimpan.',
    failed: 'Gagal menyimpan plotting massal',
  })

export const useTransfer = () =>
  useWrite(({ id, body }: { id: string; body: MutasiBody }) => hubinApi.mutasiPenempatan(id, body), placementKinds, {
    done: 'Mutasi PKL berhasil disimpan.',
    failed: 'Gagal menyimpan mutasi',
  })

export const useSimpleGrade = () =>
  useWrite(
    ({ id, nilai }: { id: string; nilai: SimpleGrade }) => hubinApi.updatePenilaian(id, nilai),
    ['penempatan-pkl'],
    {
      done: 'Nilai PKL berhasil disimpan.',
      failed: 'Gagal menyimpan nilai',
    },
  )

type Review = { placement: Penempatan; status: HubinReviewStatus; catatan: string }

export const REPLACED_TEXT = 'Siswa baru saja mengganti berkas ini. Buka berkas yang baru sebelum menilainya.'

/** Tells one final journal from the next, also where both have one link. */
export const editionOf = ({ jurnal_json: journal }: Penempatan) => `${journal?.submitted_at} ${journal?.file_url}`

/** The intern may hand in another file while the first is read, and nobody approves what they have not seen. */
async function reviewFinalJournal({ placement, status, catatan }: Review) {
  // The search may match several interns, so the placement's `id` picks the row.
  const search = placement.Siswa?.nis || studentNameOf(placement)
  const found = await hubinApi.getPenempatan({ search, limit: 20 }).catch(orNone)
  const now = found.find(({ id }) => id === placement.id)
  // Only a row that was found and has another edition stops the review; a missing row lets it
  // through.
  if (!now || editionOf(now) === editionOf(placement))
    return hubinApi.reviewJurnalPortofolio(placement.id, status, catatan)
  // The placements on screen are older than the server's by now. Not awaited, so the refusal comes
  // at once.
  void dataChanged('penempatan-pkl')
  throw new Failure(REPLACED_TEXT)
}

export const useFinalJournalReview = () =>
  useWrite(reviewFinalJournal, ['penempatan-pkl'], {
    done: 'Review jurnal akhir berhasil disimpan.',
    failed: 'Gagal menyimpan review',
  })

/** One placement or several. `id` names the action while it runs. */
export type Chosen = { id: string; ids: string[]; name: string }

export const useFinishPlacements = () =>
  useWrite(({ ids }: Chosen) => hubinApi.bulkUpdateStatus({ ids, status: 'SELESAI' }), placementKinds, {
    done: 'Penempatan ditandai selesai.',
    failed: 'Gagal menyelesaikan penempatan',
  })

/**
 * A single choice is deleted by `id`, not by `ids[0]`, so there `id` must be the placement's own.
 */
export const useDeletePlacements = () =>
  useWrite(
    ({ id, ids }: Chosen) => (ids.length > 1 ? hubinApi.bulkDeletePenempatan(ids) : hubinApi.deletePenempatan(id)),
    placementKinds,
    {
      done: 'Penempatan berhasil dihapus.',
      failed: 'Gagal menghapus penempatan',
    },
  )
