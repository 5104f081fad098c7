/*
 * Edits a school's attendance rules, or shows them to users who may not change them. The tenant's
 * record fills the form, the schema checks it, and the save sends the rules with the tenant's id;
 * after a success the form takes what was sent as its new starting point. The panel for mandatory
 * activities underneath isn't part of this form and shares just the right to edit.
 */
import { useQuery } from '@tanstack/react-query'
import { SlidersHorizontal } from 'lucide-react'
import { Suspense } from 'react'
import { z } from 'zod'

import { useCan } from '@/core/auth'
import { readAnew } from '@/core/cache'
import { ALL_DAY_CODES, DAY_OPTIONS, getDayLabel } from '@/core/dates'
import { useRoleFlags } from '@/core/rights'
import { tenantQueries } from '@/platform/tenants/queries'
import { KegiatanWajibPolicyPanel } from '@/student-affairs/mandatory-activities/embeds'
import { SectionCard } from '@/ui/cards/SectionCard'
import { Chip, toggled } from '@/ui/controls/Chip'
import { Spinner } from '@/ui/feedback/Feedback'
import { SwitchField } from '@/ui/form/Choice'
import { Field, NumberField, TextField } from '@/ui/form/Field'
import { FormSection, RecordFields, useRecordForm } from '@/ui/form/FormModal'

import { usualAttendanceRules } from './rules'
import { useSaveAttendanceRules } from './writes'

/**
 * Anchored at the start alone, so 07:00 and 07:00:00 both pass, while an empty input is refused.
 */
const time = z.string().regex(/^\d\d:\d\d/, 'Jam wajib diisi')
const range = 'Isi dengan 0 sampai 240 menit'
/**
 * Whole minutes with both ends included: 0 and 240 pass, 241 and 7.5 don't. The same message
 * serves for an empty field, a fraction and a number out of range.
 */
const minutes = z.int(range).min(0, range).max(240, range)
const later = 'Jam pulang harus setelah jam masuk'

/**
 * The times are compared as texts, which works because hours and minutes have two digits each:
 * '15:00' sorts after '07:00'. Equal times are refused, and so is an end past midnight. The path
 * puts the message at the time of leaving, for students and teachers apart.
 */
const schema = z
  .object({
    jam_masuk_default: time,
    jam_pulang_default: time,
    toleransi_keterlambatan_menit: minutes,
    toleransi_kbm_siswa_menit: minutes,
    jam_masuk_guru_default: time,
    jam_pulang_guru_default: time,
    toleransi_keterlambatan_guru_menit: minutes,
    toleransi_kbm_guru_inval_menit: minutes,
    hari_sekolah: z.array(z.string()).min(1, 'Pilih minimal satu hari sekolah'),
    allow_manual_hadir_gate: z.boolean(),
    allow_attendance_staging_backfill: z.boolean(),
  })
  .refine((rules) => rules.jam_pulang_default > rules.jam_masuk_default, {
    path: ['jam_pulang_default'],
    message: later,
  })
  .refine((rules) => rules.jam_pulang_guru_default > rules.jam_masuk_guru_default, {
    path: ['jam_pulang_guru_default'],
    message: later,
  })

/**
 * Filters the full list instead of sorting the chosen days, so the result has the list's order
 * whatever order the chips were pressed in. Duplicates and unknown codes fall away: with a, b, c
 * as the list, c, a, c gives a, c.
 */
const inOrder = (days: string[]) => ALL_DAY_CODES.filter((day) => days.includes(day))

/** The hours, tolerances and days by which attendance is judged. */
export default function TenantAttendanceForm({ onSaved }: { onSaved?: () => void }) {
  const { user, isKepsek, isKurikulum, isKesiswaan } = useRoleFlags()
  // Kept apart from canEdit because the switch for the backfill stays locked for those who may
  // edit by their role alone.
  const isAdmin = useCan('core.system.config.update')
  const canEdit = isAdmin || isKepsek || isKurikulum || isKesiswaan
  // May be undefined for a user without a school. RecordFields then gets no query to wait for, and
  // save returns without sending anything.
  const id = user?.tenant_id
  const tenant = useQuery(tenantQueries.detail(id))
  const save = useSaveAttendanceRules()
  const form = useRecordForm({
    schema,
    blank: usualAttendanceRules,
    mode: canEdit ? 'edit' : 'view',
    record: tenant.data,
    readAgain: () => readAnew(tenantQueries.detail(id)),
    // An empty list of days is treated like none at all. Both become undefined, since an empty
    // list would be refused by the schema.
    shown: ({ hari_sekolah }) => ({
      hari_sekolah: hari_sekolah?.length ? hari_sekolah : undefined,
    }),
    save: (rules) => {
      if (!id) return
      // Handed to this one call of mutate, so the rules it puts into the form are exactly those
      // that were sent.
      const onSuccess = () => {
        // The form stays open after a save, so the sent rules become its defaults and it no longer
        // counts as changed. With keepDirtyValues off, the reset also covers the fields the user
        // edited. This comes before onSaved, so the caller finds a form without open changes.
        form.reset(rules, { keepDirtyValues: false })
        onSaved?.()
      }
      save.mutate({ id, rules }, { onSuccess })
    },
  })
  // Pressing a day's chip adds or removes it and puts the days in order again before they reach
  // the form. Taking away the last one is possible, but the schema then refuses the save. The
  // panel at the end has its own Suspense, so the form stays in place while that loads.
  return (
    <div className="grid grid-cols-1 gap-2 lg:gap-3">
      <SectionCard title="Aturan Absensi" icon={SlidersHorizontal} fullWidth className="[&_footer]:foot-bar">
        <RecordFields
          form={form}
          record={id ? tenant : undefined}
          name="Aturan absensi"
          save={{ isPending: save.isPending, error: null }}
          submitText="Simpan Aturan"
        >
          <FormSection title="Siswa">
            <TextField form={form} name="jam_masuk_default" type="time" label="Jam Masuk Siswa" />
            <TextField form={form} name="jam_pulang_default" type="time" label="Jam Pulang Siswa" />
            <NumberField
              form={form}
              name="toleransi_keterlambatan_menit"
              label="Toleransi di Gerbang (menit)"
              hint="Setelah itu tap siswa dihitung terlambat."
            />
            <NumberField form={form} name="toleransi_kbm_siswa_menit" label="Toleransi dalam Sesi KBM (menit)" />
          </FormSection>
          <FormSection title="Guru">
            <TextField form={form} name="jam_masuk_guru_default" type="time" label="Jam Masuk Guru" />
            <TextField form={form} name="jam_pulang_guru_default" type="time" label="Jam Pulang Guru" />
            <NumberField
              form={form}
              name="toleransi_keterlambatan_guru_menit"
              label="Toleransi Keterlambatan Guru (menit)"
            />
            <NumberField
              form={form}
              name="toleransi_kbm_guru_inval_menit"
              label="Toleransi Guru Inval (menit)"
              hint="Setelah itu sesi dapat diambil alih guru pengganti."
            />
          </FormSection>
          <FormSection title="Hari dan Kebijakan">
            <Field
              form={form}
              name="hari_sekolah"
              label="Hari Sekolah"
              wide
              show={(chosen: string[]) =>
                inOrder(chosen)
                  .map((day) => getDayLabel(day))
                  .join(', ')
              }
            >
              {({ value, onChange }) => (
                <div role="group" aria-label="Hari Sekolah" className="flex flex-wrap gap-2">
                  {DAY_OPTIONS.map((day) => (
                    <Chip
                      key={day.id}
                      isOn={value.includes(day.id)}
                      onClick={() => onChange(inOrder(toggled(value, day.id)))}
                    >
                      {day.label}
                    </Chip>
                  ))}
                </div>
              )}
            </Field>
            <SwitchField
              form={form}
              name="allow_manual_hadir_gate"
              label="Hadir manual di gerbang"
              hint="Siswa yang belum tap boleh ditandai hadir dari daftar Belum Hadir."
            />
            <SwitchField
              form={form}
              name="allow_attendance_staging_backfill"
              label="Isi presensi lampau lewat staging"
              hint="Hanya administrator yang dapat mengubahnya."
              disabled={!isAdmin}
            />
          </FormSection>
        </RecordFields>
      </SectionCard>
      <Suspense fallback={<Spinner />}>
        <KegiatanWajibPolicyPanel readOnly={!canEdit} />
      </Suspense>
    </div>
  )
}
