/*
 * Saves an edited policy: `useSavePolicy` hands `savePolicy` to `useWrite`, and the text that
 * `savePolicy` returns becomes the success message.
 */
import { useWrite } from '@/core/cache'
import { jadwalApi } from '@/schedule/api'
import type { JadwalKegiatanPolicy } from '@/schedule/rules'

import { tickedIn, type OpenRule } from './rules'

type Saving = { rule: Pick<JadwalKegiatanPolicy, 'id' | 'nama'>; edited: OpenRule }

async function savePolicy({ rule, edited: { positions, ...others } }: Saving) {
  // The request takes a list of ids, so the map of ticks is left out of `others` and flattened
  // here.
  const body = { ...others, wajib_position_ids: tickedIn(positions) }
  const { message } = await jadwalApi.updateJadwalKegiatanPolicy(rule.id, body)
  return message || `Aturan "${rule.nama}" disimpan`
}

/** Lessons carry the rule of the activity that they overlap. */
export const useSavePolicy = () =>
  useWrite(savePolicy, ['jadwal-kegiatan', 'sesi'], { done: (text) => text, failed: 'Gagal menyimpan aturan kegiatan' })
