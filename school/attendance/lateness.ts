import { text, type Call } from '../engine/action.ts'
import { clockIn, toMinutes } from '../engine/clock.ts'
import type { Doc } from '../engine/store.ts'

/** How many minutes somebody may be late, at the gate and in a lesson, before it counts. */
const toleranceOf = (school: Partial<Doc>) => Number(school.toleransi_keterlambatan_menit ?? 15)

/** Whether a tap at the gate is late now: after the school's first hour and its tolerance. */
export function isLateAtGate(school: Partial<Doc>) {
  const deadline = toMinutes(text(school.jam_masuk_default) || '07:00') + toleranceOf(school)
  return toMinutes(clockIn(school.timezone).slice(11)) * 60 + new Date().getSeconds() > deadline * 60
}

/** Whether a scan is late in a lesson that began so many minutes ago. */
export const isLateInLesson = ({ shared, user }: Pick<Call, 'shared' | 'user'>, minutes: number) =>
  minutes > Number(shared.get('tenant', user.tenant_id)?.toleransi_kbm_siswa_menit ?? 15)
