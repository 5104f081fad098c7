/*
 * Edits whether reminders for the next ceremony are sent and to which WhatsApp group, and can send
 * a test to the chosen group. Two queries feed the form, one for the stored settings and one for
 * the groups on offer. They may arrive in either order, so the stored group is added to the
 * choices whenever the list lacks it. Saving closes the dialog on success, while testing and
 * reloading the groups leave it open.
 */
import { useQuery } from '@tanstack/react-query'
import { RefreshCw, Send } from 'lucide-react'
import toast from 'react-hot-toast'
import { z } from 'zod'

import { AppButton } from '@/ui/controls/AppButton'
import { SwitchField } from '@/ui/form/Choice'
import { Field } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { pembinaUpacaraApi } from './api'
import { pembinaUpacaraQueries } from './queries'
import { useRefreshWaGroups, useSaveCeremonyWaConfig, useTestCeremonyWa } from './writes'

/**
 * A group is required only when reminders are switched on, so they can be turned off with none
 * chosen. The path puts the message under the group field instead of on the form as a whole.
 */
const schema = z
  .object({ enabled: z.boolean(), targetGroupId: z.string() })
  .refine(({ enabled, targetGroupId }) => !enabled || !!targetGroupId, {
    path: ['targetGroupId'],
    message: 'Pilih grup yang menerima pengingat',
  })

/** Which WhatsApp group is reminded of the next ceremony. */
export default function PengaturanNotifUpacaraModal({ onClose }: { onClose: () => void }) {
  const config = useQuery(pembinaUpacaraQueries.waConfig())
  const groups = useQuery(pembinaUpacaraQueries.waGroups())
  const save = useSaveCeremonyWaConfig()
  const test = useTestCeremonyWa()
  const refresh = useRefreshWaGroups()
  // Undefined until the settings have been read.
  const stored = config.data
  const form = useRecordForm({
    schema,
    mode: 'edit',
    blank: { enabled: false, targetGroupId: '' },
    record: stored,
    readAgain: pembinaUpacaraApi.getWaConfig,
    // Spreading the stored record first keeps fields that the form doesn't show, and the form's
    // values then override it. The group's name is saved beside its id; if the group isn't in the
    // current list, the stored name is kept rather than lost.
    save: (values, stored) => {
      const chosen = groups.data?.find(({ id }) => id === values.targetGroupId)
      const targetGroupName = chosen?.name || stored?.targetGroupName || ''
      save.mutate({ ...stored, ...values, targetGroupName }, { onSuccess: onClose })
    },
  })

  // The stored group stays a choice while WhatsApp does not list it.
  const listed = groups.data ?? []
  // Also true while the groups are still loading, since the list is empty then, so the select can
  // show the stored name at once. When the list arrives with that group in it, the extra choice
  // drops out and there is no duplicate.
  const isUnlisted = stored?.targetGroupId && !listed.some(({ id }) => id === stored.targetGroupId)
  const offered = isUnlisted ? [{ id: stored.targetGroupId, name: stored.targetGroupName }, ...listed] : listed

  // Reads the form's current value, not the stored one, so a group can be tried out before it is
  // saved.
  function sendTest() {
    const groupId = form.getValues('targetGroupId')
    if (groupId) test.mutate(groupId)
    else toast.error('Pilih Group WhatsApp tujuan terlebih dahulu untuk uji coba.')
  }

  return (
    <FormModal
      title="Pengingat WhatsApp Upacara"
      size="lg"
      form={form}
      record={config}
      name="Pengaturan pengingat"
      save={{ isPending: save.isPending, error: null }}
      submitText="Simpan Pengaturan"
      onClose={onClose}
    >
      <SwitchField
        form={form}
        name="enabled"
        label="Kirim pengingat otomatis"
        hint="Grup diberi tahu siapa pembina dan petugas upacara berikutnya."
      />
      <Field form={form} name="targetGroupId" label="Group WhatsApp Tujuan" wide>
        {(control) => (
          <SearchableSelect
            {...control}
            placeholder="Pilih grup..."
            searchPlaceholder="Cari grup..."
            emptyMessage="Tidak ada grup. Pastikan WhatsApp sekolah terhubung."
            options={offered.map(({ id, name }) => ({ value: id, label: name || id }))}
            isLoading={groups.isLoading}
            isError={groups.isError}
            refetch={groups.refetch}
          />
        )}
      </Field>
      <div className="col-span-full flex flex-wrap gap-2">
        <AppButton variant="outline" size="sm" isLoading={refresh.isPending} onClick={() => refresh.mutate(undefined)}>
          <RefreshCw aria-hidden /> Muat Ulang Grup
        </AppButton>
        <AppButton variant="outline" size="sm" isLoading={test.isPending} onClick={sendTest}>
          <Send aria-hidden /> Kirim Uji Coba
        </AppButton>
      </div>
    </FormModal>
  )
}
