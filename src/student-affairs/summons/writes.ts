/*
 * Holds the writes for summonses and referrals, each wrapped in `useWrite` under the 'bpbk' key
 * with its messages. Most are a single request, but sending a summons and referring a student
 * without a case take two, and both are arranged so that a retry does not repeat the part that
 * succeeded.
 */
import { dataChanged, useWrite } from '@/core/cache'
import { deliver } from '@/core/deliveries'
import { withRecord } from '@/core/request'
import { bpbkApi, type BpbkBody } from '@/student-affairs/counselling/api'
import type { Pemanggilan, Rujukan } from '@/student-affairs/counselling/rules'

type Stored = { id: string }

export const useSaveSummons = (id: string | undefined, done: string) =>
  useWrite(
    (summons: BpbkBody<Pemanggilan>) =>
      id ? bpbkApi.updatePemanggilan(id, summons) : bpbkApi.createPemanggilan(summons),
    ['bpbk'],
    { done },
  )

/**
 * A first sending goes through `deliver`, with the id and the contents of the summons as its `of`
 * values. A reminder is meant to reach the parents again, so it calls the request directly and
 * leaves the status alone.
 */
async function send({ item, resend }: { item: Pemanggilan; resend: boolean }) {
  const { id, alasan, tanggal_pemanggilan, waktu_pertemuan, tempat_pertemuan } = item
  const summon = () => bpbkApi.sendWhatsAppParent(id)
  const answer = resend
    ? await summon()
    : await deliver({
        of: [id, alasan, tanggal_pemanggilan, waktu_pertemuan, tempat_pertemuan],
        send: summon,
        // Runs after the message has gone out. If it fails, the next try makes up for the marking
        // without sending again.
        note: () => bpbkApi.updatePemanggilan(id, { status: 'DIKIRIM' }),
        failed:
          'Panggilan sudah sampai ke orang tua, tetapi belum ditandai terkirim. Tekan Kirim sekali lagi: orang tua tidak dikirimi ulang.',
      })
  return { ...answer, resend }
}

export const useSendSummons = () =>
  useWrite(send, ['bpbk'], {
    // Not all parents have a number: the message tells how they were reached.
    done: ({ resend, message }) =>
      message || (resend ? 'Pengingat WhatsApp dikirim ulang' : 'Panggilan terkirim ke orang tua (App & WhatsApp)'),
    failed: 'Gagal mengirim panggilan',
  })

export const useDeleteSummons = () =>
  useWrite(({ id }: Stored) => bpbkApi.deletePemanggilan(id), ['bpbk'], {
    done: 'Pemanggilan berhasil dihapus',
    failed: 'Gagal menghapus pemanggilan',
  })

type NewCase = { siswa_id: string; judul: string; onOpened: (id: string) => void }
type Referring = { referral: BpbkBody<Rujukan>; newCase?: NewCase }

/** A case that is opened on the way is one that the homeroom teacher may follow. */
async function refer({ referral, newCase }: Referring) {
  if (!newCase) return bpbkApi.createRujukan(referral)
  const answer = await bpbkApi.createKasusBK({
    siswa_id: newCase.siswa_id,
    judul: newCase.judul,
    kategori: 'KEDISIPLINAN',
    prioritas: 'SEDANG',
    status: 'TERBUKA',
    visibility: 'LIMITED',
    tanggal_kasus: referral.tanggal_rujukan,
    keterangan: referral.alasan_rujukan,
  })
  const { id } = withRecord(answer).data
  // Announces the new case before the referral is tried, because the case exists even if the
  // referral then fails.
  await dataChanged('bpbk')
  // Must come before `createRujukan`: after a failure there, the form already holds the id.
  newCase.onOpened(id)
  return bpbkApi.createRujukan({ ...referral, kasus_bk_id: id })
}

/**
 * With an id `newCase` is ignored, so changing a referral never opens a case.
 */
export const useSaveReferral = (id?: string) =>
  useWrite((saving: Referring) => (id ? bpbkApi.updateRujukan(id, saving.referral) : refer(saving)), ['bpbk'], {
    done: 'Rujukan berhasil disimpan',
  })

export const useDeleteReferral = () =>
  useWrite(({ id }: Stored) => bpbkApi.deleteRujukan(id), ['bpbk'], {
    done: 'Rujukan berhasil dihapus',
    failed: 'Gagal menghapus rujukan',
  })
