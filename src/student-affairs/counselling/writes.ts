/*
 * Provides the write hooks for counselling records: saving, closing, reopening, deleting and
 * restoring. They all go through `useWrite` with the key `['bpbk']`, the prefix of the counselling
 * queries, and with the messages for the user. Where one save takes two requests, the order
 * matters: a case is stored before a session is linked to it, and a file is uploaded before the
 * record that refers to it.
 */
import { useWrite } from '@/core/cache'
import { errorText, Failure, withRecord } from '@/core/request'
import { uploadSiswaAttachment } from '@/students/api'

import { bpbkApi, type BpbkBody } from './api'
import type { Asesmen, HomeVisit, KasusBK, Konseling } from './rules'

type Stored = { id: string }

/** With `sessionId`, that session is linked to the new case. The case stays if that fails: the answer tells why. */
export const useSaveCase = (id?: string, sessionId?: string) =>
  useWrite(
    async (kasus: BpbkBody<KasusBK>) => {
      // Outside the `try` on purpose: if the case itself is not saved, the whole write must fail.
      const answer = await (id ? bpbkApi.updateKasusBK(id, kasus) : bpbkApi.createKasusBK(kasus))
      try {
        // An update already knows its id; for a new case the id has to come from the answer.
        if (sessionId) await bpbkApi.updateKonseling(sessionId, { kasus_bk_id: id ?? withRecord(answer).data.id })
        return {}
      } catch (error) {
        // Returned, not thrown, so the write still counts as done. A thrown error would invite a
        // second submit, and that would open a second case.
        return { unlinked: errorText(error) }
      }
    },
    ['bpbk'],
    { done: id ? 'Kasus berhasil diperbarui' : 'Kasus baru berhasil dibuka' },
  )

export const useCloseCase = (id: string) =>
  useWrite((note: string) => bpbkApi.closeKasusBK(id, note), ['bpbk'], { done: 'Kasus berhasil ditutup' })

/**
 * The record is given at call time, so one hook can serve many rows, whereas `useCloseCase` is
 * bound to one id.
 */
export const useReopenCase = () =>
  useWrite(({ id }: Stored) => bpbkApi.reopenKasusBK(id), ['bpbk'], {
    done: 'Kasus dibuka kembali',
    failed: 'Gagal membuka kembali kasus',
  })

/**
 * `name` appears only in the message for a new session.
 */
export const useSaveSession = (id: string | undefined, name = 'siswa') =>
  useWrite(
    (session: BpbkBody<Konseling>) => (id ? bpbkApi.updateKonseling(id, session) : bpbkApi.createKonseling(session)),
    ['bpbk'],
    { done: id ? 'Catatan konseling berhasil diperbarui' : `Sesi bimbingan untuk ${name} berhasil dicatat.` },
  )

export const useFinishSession = () =>
  useWrite((id: string) => bpbkApi.updateKonseling(id, { status: 'SELESAI' }), ['bpbk'], {
    done: 'Sesi ditandai selesai',
    failed: 'Gagal menyelesaikan sesi',
  })

type Report = { siswa_id: string; file?: File; fileTitle: string }

/** Puts the file among the student's documents, and tells its id. */
async function fileReport({ siswa_id, file, fileTitle }: Report) {
  // Having no file is no failure; the record is then saved with an undefined document id.
  if (!file) return undefined
  const { data } = await uploadSiswaAttachment(siswa_id, file, fileTitle, 'LAPORAN_BK')
  // An upload that answers without an id stops the save here, before any visit or assessment is
  // written.
  if (!data?.id) throw new Failure('Berkas tidak tersimpan.')
  return data.id
}

export const useSaveVisit = (id?: string) =>
  useWrite(
    async ({ file, fileTitle, ...visit }: BpbkBody<HomeVisit> & Report) => {
      // `file` and `fileTitle` are taken out of the body, so only the document's id travels with
      // the visit.
      const body = { ...visit, foto_dokumen_id: await fileReport({ siswa_id: visit.siswa_id, file, fileTitle }) }
      return id ? bpbkApi.updateHomeVisit(id, body) : bpbkApi.createHomeVisit(body)
    },
    ['bpbk'],
    { done: id ? 'Log kunjungan rumah berhasil diperbarui' : 'Kunjungan rumah baru berhasil dicatat' },
  )

export const useSaveAssessment = (id?: string) =>
  useWrite(
    async ({ file, fileTitle, ...result }: BpbkBody<Asesmen> & Report) => {
      // Same order as for visits, but the id is stored as `dokumen_id`.
      const body = { ...result, dokumen_id: await fileReport({ siswa_id: result.siswa_id, file, fileTitle }) }
      return id ? bpbkApi.updateAsesmen(id, body) : bpbkApi.createAsesmen(body)
    },
    ['bpbk'],
    { done: id ? 'Catatan asesmen berhasil diperbarui' : 'Hasil asesmen baru berhasil disimpan' },
  )

export type BinnedKind = 'KasusBK' | 'Konseling' | 'HomeVisit' | 'Asesmen'

/**
 * The kind completes the method name, so 'Asesmen' calls `bpbkApi.deleteAsesmen`. A new kind needs
 * a method of that form.
 */
export const useDelete = (kind: BinnedKind) =>
  useWrite(({ id }: Stored) => bpbkApi[`delete${kind}`](id), ['bpbk'], {
    done: 'Data dipindahkan ke daftar terhapus',
    failed: 'Gagal menghapus data',
  })

/** Takes a counselling record out of the recycle bin. */
export const useRestore = (kind: 'KasusBK' | 'Konseling' | 'HomeVisit' | 'Asesmen' | 'Pemanggilan' | 'Rujukan') =>
  useWrite(bpbkApi[`restore${kind}`], ['bpbk'], { done: 'Data berhasil dipulihkan', failed: 'Gagal memulihkan data' })
