/*
 * Holds the writes for visits, each a hook that pairs one API call with the messages for success
 * and failure. Those that alter a visit pass the same list of changed kinds, while the photo
 * upload passes an empty one because it stores a file and touches no visit.
 */
import { useWrite, type Kind } from '@/core/cache'
import type { Payload } from '@/core/records'
import { uploadLooseFile } from '@/core/uploads'
import { kurikulumApi } from '@/curriculum/api'

import type { SupervisiRecord } from './rules'

/**
 * 'supervisi' is also the first part of the keys of the visit list and its analytics in
 * `supervisiQueries`.
 */
const changes: Kind[] = ['supervisi', 'academic-stats']

/**
 * Without an id, or with an empty one, this creates a visit; otherwise it updates that visit.
 */
export const useSaveSupervisi = (id?: string) =>
  useWrite(
    (visit: Payload<SupervisiRecord>) =>
      id ? kurikulumApi.updateSupervisi(id, visit) : kurikulumApi.createSupervisi(visit),
    changes,
    {
      done: 'Jadwal supervisi berhasil disimpan.',
      failed: 'Gagal menyimpan jadwal supervisi.',
    },
  )

export const useDeleteSupervisi = () =>
  useWrite(({ id }: { id: string }) => kurikulumApi.deleteSupervisi(id), changes, {
    done: 'Jadwal supervisi berhasil dihapus.',
    failed: 'Gagal menghapus jadwal supervisi.',
  })

export const useScoreSupervisi = (id: string) =>
  useWrite((score: Payload<SupervisiRecord>) => kurikulumApi.updateSupervisi(id, score), changes, {
    done: 'Penilaian dan umpan balik supervisi berhasil disimpan.',
    failed: 'Gagal menyimpan penilaian supervisi.',
  })

/**
 * Taken from the API function's second parameter, so the two cannot drift apart.
 */
type SelfAssessment = Parameters<typeof kurikulumApi.submitSupervisiSelfAssessment>[1]

export const useSelfAssessment = (id: string) =>
  useWrite((body: SelfAssessment) => kurikulumApi.submitSupervisiSelfAssessment(id, body), changes, {
    done: 'Refleksi dan evaluasi diri pra-observasi berhasil disimpan.',
    failed: 'Gagal menyimpan evaluasi diri.',
  })

/** Answers where the photo is stored. */
export const useUploadPhoto = () => useWrite(uploadLooseFile, [], { failed: 'Gagal mengunggah foto' })
