/*
 * Sends the changes made in the settings to the server and tells the user how it went. Fields of
 * the school go through tenantApi, those of the system configuration through saveSystemConfig, and
 * a profile save needs both. The hooks pair each write with the query keys it concerns and its
 * messages. saveAndApply is a plain function, which useConfigDraft wraps itself.
 */
import { cache, useWrite } from '@/core/cache'
import { remember } from '@/core/storage'
import {
  applyBrandingFromConfig,
  rememberedSystemConfig,
  saveSystemConfig,
  type SystemConfig,
} from '@/core/systemConfig'
import { tenantApi, type TenantChanges } from '@/core/tenant'
import { useLongWrite } from '@/platform/writes'
import { lessonHoursOf } from '@/schedule/rules'

import { DEFAULT_LESSON_HOURS, operationalModeLabels, type AttendanceRules, type OperationalMode } from './rules'

/**
 * Key of the signed-in school's record. It is readonly, so the hooks spread it into arrays of
 * their own.
 */
const school = ['sekolah', 'my-tenant'] as const

/** Saves, and lets the page wear what was saved. */
export async function saveAndApply(changes: SystemConfig) {
  // Awaited first: if the save is rejected, neither the remembered configuration nor the look of
  // the page changes.
  await saveSystemConfig(changes)
  // The changes may be as few as one field, such as a session timeout of 45, so they are laid over
  // what is remembered to keep the rest.
  const config = { ...rememberedSystemConfig(), ...changes }
  remember('active_system_config', config)
  applyBrandingFromConfig(config)
}

/**
 * The form hands over one object, though the approval flag is stored apart from the school's
 * fields.
 */
type Profile = TenantChanges & { bpbk_summons_require_principal_approval: boolean }

export const useSaveProfile = (id: string) =>
  useWrite(
    async ({ bpbk_summons_require_principal_approval, ...profile }: Profile) => {
      // The flag has been taken out of profile by now. The configuration is written only after
      // this succeeds.
      await tenantApi.updateTenant(id, profile)
      await saveSystemConfig({ tenant_id: id, bpbk_summons_require_principal_approval })
    },
    [...school, 'system-config'],
    { done: 'Profil sekolah & Kop Surat berhasil disimpan!', failed: 'Gagal menyimpan perubahan' },
  )

/** The curriculum office writes the same field, so the mode is laid over the lesson hours as they are now. */
export const useChangeOperationalMode = (id: string) =>
  useLongWrite(
    async (mode: OperationalMode) => {
      // Read from the server at the moment of the change, not from the cache. A school without
      // lesson hours gets the default ones stored along with its mode.
      const now = lessonHoursOf((await tenantApi.getTenantById(id)).data) ?? DEFAULT_LESSON_HOURS
      // The mode comes after the spread so that it replaces the old one; shifts and class
      // assignments pass through unchanged.
      await tenantApi.updateTenant(id, { shift_jam_pelajaran: { ...now, operational_mode: mode } })
      return mode
    },
    [...school],
    {
      working: (mode) => `Mengubah model shift ke ${operationalModeLabels[mode]}...`,
      done: (mode) => `Model operasional sekolah berhasil diubah ke ${operationalModeLabels[mode]}!`,
      failed: 'Gagal mengubah model shift',
    },
  )

export const useSaveAttendanceRules = () =>
  useWrite(
    async ({ id, rules }: { id: string; rules: AttendanceRules }) => {
      // A rejection ends the function here, so listeners hear only of rules that were stored.
      await tenantApi.updateTenant(id, rules)
      // Gate, lessons, timetable and every count of lateness follow these rules.
      void cache.invalidateQueries()
      // Carries the saved rules to listeners on the window, which need not read them again.
      dispatchEvent(new CustomEvent('kelvora-tenant-settings-updated', { detail: rules }))
    },
    [...school],
    { done: 'Pengaturan aturan absensi berhasil disimpan', failed: 'Gagal menyimpan pengaturan' },
  )

/**
 * Whether a school awaits deletion is judged from its own record, hence the school's key here and
 * in the hook below.
 */
export const useRequestDeletion = () =>
  useWrite(tenantApi.requestDeletion, [...school], {
    done: 'Permintaan penghapusan berhasil diajukan',
    failed: 'Gagal mengajukan penghapusan',
  })

export const useCancelDeletion = () =>
  useWrite(tenantApi.cancelDeletion, [...school], {
    done: 'Penghapusan berhasil dibatalkan',
    failed: 'Gagal membatalkan penghapusan',
  })
