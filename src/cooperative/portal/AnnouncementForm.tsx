/*
 * Shows one dialog for both adding and changing an announcement: it starts blank, or from the
 * record when one is passed. The schema checks the values, the mutation saves them, and the dialog
 * closes only once that has succeeded.
 */
import { z } from 'zod'

import { inList } from '@/core/records'
import { SwitchField } from '@/ui/form/Choice'
import { TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { announcementApi } from './api'
import type { CoopAnnouncement } from './rules'
import { useSaveAnnouncement } from './writes'

/**
 * Trimming comes before the length checks, so a title of spaces counts as empty and outer spaces
 * do not use up the 150 characters.
 */
const announcementFormSchema = z.object({
  title: z.string().trim().min(1, 'Judul wajib diisi').max(150, 'Judul maksimal 150 karakter'),
  content: z.string().trim().min(1, 'Isi pengumuman wajib diisi'),
  isImportant: z.boolean(),
})

export default function AnnouncementForm({
  announcement,
  onClose,
}: {
  announcement?: CoopAnnouncement
  onClose: () => void
}) {
  // The id is undefined for a new announcement, and nothing else tells the hook an addition from a
  // change.
  const save = useSaveAnnouncement(announcement?.id)
  const form = useRecordForm({
    schema: announcementFormSchema,
    blank: { title: '', content: '', isImportant: false },
    record: announcement,
    readAgain: inList(announcementApi.list),
    save: (values) => save.mutate(values, { onSuccess: onClose }),
  })
  return (
    <FormModal title={announcement ? 'Ubah Pengumuman' : 'Pengumuman Baru'} form={form} save={save} onClose={onClose}>
      <TextField form={form} name="title" label="Judul" required wide />
      <TextareaField form={form} name="content" label="Isi Pengumuman" rows={6} required />
      <SwitchField form={form} name="isImportant" label="Tandai penting" />
    </FormModal>
  )
}
