import { useWrite } from '@/core/cache'
import { jadwalApi } from '@/schedule/api'
import type { JadwalKegiatanPolicy } from '@/schedule/rules'

async function savePolicy(rule: JadwalKegiatanPolicy) {
  const { wajib_tap_terminal_guru, wajib_guru_beririsan, wajib_position_ids, jadwal_kegiatan_ids } = rule
  const body = { wajib_tap_terminal_guru, wajib_guru_beririsan, wajib_position_ids, jadwal_kegiatan_ids }
  const { message } = await jadwalApi.updateJadwalKegiatanPolicy(rule.id, body)
  return message || `Aturan "${rule.nama}" disimpan`
}

/** Lessons carry the rule of the activity that they overlap. */
export const useSavePolicy = () =>
  useWrite(savePolicy, ['jadwal-kegiatan', 'sesi'], { done: (text) => text, failed: 'Gagal menyimpan aturan kegiatan' })
