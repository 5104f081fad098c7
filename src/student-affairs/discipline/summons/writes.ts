/*
 * The writes for summonses and referrals. Each hook hands `useWrite` a call to `bpbkApi`, the kind
 * `bpbk` that the write touches, and the messages for the user.
 */
import { useWrite } from '@/core/cache'
import { bpbkApi, type BpbkBody } from '@/student-affairs/discipline/api'
import type { Pemanggilan, Rujukan } from '@/student-affairs/discipline/rules'

type Stored = { id: string }

/**
 * The id is fixed when the hook is called, not when it is submitted: with one it updates, without
 * one it creates.
 */
export const useSaveSummons = (id: string | undefined, done: string) =>
  useWrite(
    (summons: BpbkBody<Pemanggilan>) =>
      id ? bpbkApi.updatePemanggilan(id, summons) : bpbkApi.createPemanggilan(summons),
    ['bpbk'],
    { done },
  )

/**
 * The answer of the API is replaced by `resend`, because `done` receives the result of the write
 * and needs it to choose between the two messages.
 */
export const useSendSummons = () =>
  useWrite(
    ({ id, resend }: Stored & { resend: boolean }) => bpbkApi.sendWhatsAppParent(id).then(() => resend),
    ['bpbk'],
    {
      done: (resend) =>
        resend ? 'Pengingat WhatsApp dikirim ulang' : 'Panggilan terkirim ke orang tua (App & WhatsApp)',
      failed: 'Gagal mengirim panggilan',
    },
  )

export const useDeleteSummons = () =>
  useWrite(({ id }: Stored) => bpbkApi.deletePemanggilan(id), ['bpbk'], {
    done: 'Pemanggilan berhasil dihapus',
    failed: 'Gagal menghapus pemanggilan',
  })

export const useSaveReferral = (id?: string) =>
  useWrite(
    (referral: BpbkBody<Rujukan>) => (id ? bpbkApi.updateRujukan(id, referral) : bpbkApi.createRujukan(referral)),
    ['bpbk'],
    { done: 'Rujukan berhasil disimpan' },
  )

export const useDeleteReferral = () =>
  useWrite(({ id }: Stored) => bpbkApi.deleteRujukan(id), ['bpbk'], {
    done: 'Rujukan berhasil dihapus',
    failed: 'Gagal menghapus rujukan',
  })

/**
 * `kind` is the name of the API method itself, so `mutate` takes a bare id here, while the delete
 * hooks take an object with an `id`.
 */
export const useRestore = (kind: 'restorePemanggilan' | 'restoreRujukan') =>
  useWrite(bpbkApi[kind], ['bpbk'], { done: 'Data berhasil dipulihkan', failed: 'Gagal memulihkan data' })
