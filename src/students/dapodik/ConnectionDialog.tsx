/*
 * Edits the settings for reaching Dapodik's web service and lets the operator try them out. Stored
 * settings fill the form, and saving and testing are separate writes, so a test needs no save
 * before it. Details of the school's server are read on their own, because its address has to be
 * registered on the other side.
 */
import { useQuery } from '@tanstack/react-query'
import toast from 'react-hot-toast'
import { z } from 'zod'

import { useWrite, readAnew } from '@/core/cache'
import { declinedText } from '@/core/request'
import { Facts } from '@/ui/cards/Facts'
import { AppButton } from '@/ui/controls/AppButton'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { PasswordField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { saveDapodikConfig, testDapodikConnection } from './api'
import { dapodikQueries } from './queries'

/**
 * The token alone may be empty, since a stored one is then used. Host and NPSN are trimmed first,
 * so blanks do not pass as filled in.
 */
const schema = z.object({
  host: z.string().trim().min(1, 'Host Dapodik wajib diisi.'),
  npsn: z.string().trim().min(1, 'NPSN wajib diisi.'),
  token: z.string(),
})

/**
 * Used for both the toast and the alert that stays in the dialog, so the two agree. An empty
 * message gets the standard text too.
 */
const passed = ({ message }: { message?: string }) => message || 'Koneksi ke Dapodik berhasil!'
const failed = (error: unknown) => declinedText(error, 'Koneksi ke Dapodik gagal.', 'Gagal terhubung ke host Dapodik.')

export default function ConnectionDialog({ onClose }: { onClose: () => void }) {
  const config = useQuery(dapodikQueries.config())
  const server = useQuery(dapodikQueries.server())
  const save = useWrite(saveDapodikConfig, ['dapodik-config'], { done: 'Pengaturan Dapodik disimpan.' })
  const test = useWrite(testDapodikConnection, ['dapodik-config'], { done: passed })
  // The dialog closes only after a successful save; when it fails, the typed values stay in place.
  const form = useRecordForm({
    schema,
    blank: { host: '', npsn: '', token: '' },
    record: config.data,
    readAgain: () => readAnew(dapodikQueries.config()),
    save: (values) => save.mutate(values, { onSuccess: onClose }),
  })
  // Sends what stands in the form at this moment, saved or not. Reading the values this way does
  // not run the schema, so required fields are not checked here.
  const runConnectionTest = () => test.mutate(form.getValues(), { onError: (error) => toast.error(failed(error)) })
  return (
    <FormModal
      title="Koneksi Web Service Dapodik"
      size="lg"
      name="Pengaturan Dapodik"
      form={form}
      record={config}
      save={save}
      onClose={onClose}
    >
      <TextField form={form} name="host" label="Host Dapodik" required hint="Web service menjawab di port 5774." />
      <TextField form={form} name="npsn" label="NPSN" required inputMode="numeric" />
      <PasswordField
        form={form}
        name="token"
        label="Token Web Service"
        wide
        autoComplete="off"
        hint={config.data?.has_token && 'Kosongkan untuk memakai token yang tersimpan.'}
      />
      <div className="col-span-full grid gap-3">
        <FailedRead query={server} name="Informasi server" />
        {server.data && (
          <Facts facts={{ 'Server sekolah': server.data.hostname, 'IP untuk didaftarkan': server.data.ip_address }} />
        )}
        <AppButton type="button" variant="outline" isLoading={test.isPending} onClick={runConnectionTest}>
          Uji Koneksi
        </AppButton>
        {test.data && <AppAlert variant="success">{passed(test.data)}</AppAlert>}
        {test.error && <AppAlert variant="destructive">{failed(test.error)}</AppAlert>}
      </div>
    </FormModal>
  )
}
