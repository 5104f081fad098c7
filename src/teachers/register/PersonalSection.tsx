/*
 * Lays out the personal part of the form for a staff member: identity with photo, contact and
 * address. The text fields share the one form in `props.form` and wait for its submit. The photo
 * goes its own way: the upload state is handed in from outside, and removing the photo of an
 * existing person is sent to the server at once.
 */
import { useWatch } from 'react-hook-form'
import toast from 'react-hot-toast'

import { errorText } from '@/core/request'
import { TextField } from '@/ui/form/Field'
import { FormSection } from '@/ui/form/FormModal'

import { AddressFields, byOffice, IdentityFields, NumberFields, type OfficeProps } from './GuruFields'
import { GuruPhoto } from './GuruPhoto'
import type { usePhotoUpload } from './photo'
import { useChangeGuru } from './writes'

type PersonalProps = OfficeProps & { upload: ReturnType<typeof usePhotoUpload> }

/** Who somebody is, and where and how to reach him. */
export const PersonalSection = (props: PersonalProps) => {
  const { form, isOwn } = props
  return (
    <>
      <FormSection title="Identitas">
        <Photo {...props} />
        <TextField
          form={form}
          wide
          name="nama"
          label="Nama Lengkap"
          required
          hint="Dengan gelar, seperti di SK."
          {...byOffice(isOwn)}
        />
        <NumberFields {...props} />
        <IdentityFields {...props} />
      </FormSection>
      <FormSection title="Kontak">
        <TextField form={form} type="tel" name="no_hp" label="No. HP (WhatsApp)" placeholder="08..." />
        <TextField form={form} type="email" name="email" label="Email" {...byOffice(isOwn)} />
      </FormSection>
      <FormSection title="Alamat">
        <AddressFields {...props} />
      </FormSection>
    </>
  )
}

function Photo({ form, guru, upload: { photo, isUploading, upload, forget } }: PersonalProps) {
  // Subscribes to these two fields, so the picture and its name follow what is typed or set in the
  // form.
  const [nama, foto] = useWatch({ control: form.control, name: ['nama', 'foto'] })
  const { mutateAsync: change } = useChangeGuru()

  function remove() {
    // Set by code and not by typing, so the form has to be told that the field now differs from
    // what it was filled with.
    form.setValue('foto', '', { shouldDirty: true })
    // `photo ?? foto` below prefers the uploaded photo. Without this call a picture uploaded a
    // moment ago would stay on screen after its removal.
    forget()
    toast.success('Foto dihapus dari form')
    // Somebody who is still being added has no record to change, so clearing the form is enough.
    if (!guru) return
    const removal = toast.promise(change({ id: guru.id, changes: { foto: null } }), {
      loading: 'Menghapus dari database...',
      success: 'Foto berhasil dihapus dari database',
      error: (error) => errorText(error, 'Gagal menghapus foto dari database'),
    })
    // `toast.promise` hands back the promise it was given, so without a handler here a failure
    // would also surface as an unhandled rejection.
    removal.catch(() => {}) // the toast has told why
  }
  const isView = form.mode === 'view'
  return (
    <div className="col-span-full">
      <GuruPhoto
        name={nama}
        foto={photo ?? foto}
        isUploading={isUploading}
        onPhoto={isView ? undefined : upload}
        onRemove={remove}
      />
    </div>
  )
}
