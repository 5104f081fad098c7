// What the dialogs of the document centre share. Unlike other forms, theirs can be sent only while all is valid.
import { X } from 'lucide-react'
import type { ReactNode } from 'react'
import {
  useForm,
  useFormState,
  type DefaultValues,
  type FieldValues,
  type Path,
  type UseFormReturn,
} from 'react-hook-form'
import { z } from 'zod'

import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { FileButton } from '@/ui/controls/FileButton'
import { Modal, ModalBody, ModalFooter } from '@/ui/dialog/Modal'
import { Progress } from '@/ui/feedback/Progress'
import { Field, TextareaField, TextField } from '@/ui/form/Field'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { DOCUMENT_CATEGORY_OPTIONS, formatDocumentSize } from './rules'

/**
 * The type parameter ties the form to onSubmit, so a dialog receives exactly the values its own
 * form describes.
 */
type DialogProps<Values extends FieldValues> = {
  title: string
  description: string
  form: UseFormReturn<Values>
  /**
   * Two labels in fixed order: the one at rest, then the one while sending.
   */
  texts: [submit: string, submitting: string]
  /**
   * While true, the dialog cannot be closed and the cancel button is disabled, so a running
   * request is not left behind.
   */
  isSubmitting: boolean
  /** In percent, while a file is on its way. */
  uploadProgress?: number
  /**
   * Called only after validation has passed, with the values the resolver returned.
   */
  onSubmit: (values: Values) => void
  onClose: () => void
  children: ReactNode
}

/**
 * Subscribes to the form's validity here, so the submit button follows it without the calling
 * dialog having to read it. The submit handler passes on the values alone and drops the event. The
 * button label is picked by turning the flag into an index: false gives 0, true gives 1.
 */
export function DocumentForm<Values extends FieldValues>(props: DialogProps<Values>) {
  const { title, description, form, texts, isSubmitting, uploadProgress, onSubmit, onClose, children } = props
  const { isValid } = useFormState({ control: form.control })
  return (
    <Modal title={title} description={description} size="lg" disableClose={isSubmitting} onClose={onClose}>
      <form noValidate onSubmit={(event) => void form.handleSubmit((values) => onSubmit(values))(event)}>
        <ModalBody>{children}</ModalBody>
        {uploadProgress !== undefined && (
          <div className="mt-3 grid gap-1">
            <p className="flex justify-between text-sm">
              <span>Uploading</span> <span>{uploadProgress}%</span>
            </p>
            <Progress aria-label="Uploading" value={uploadProgress} />
          </div>
        )}
        <ModalFooter>
          <AppButton variant="outline" disabled={isSubmitting} onClick={onClose}>
            Batal
          </AppButton>
          <AppButton type="submit" disabled={!isValid} isLoading={isSubmitting}>
            {texts[Number(isSubmitting)]}
          </AppButton>
        </ModalFooter>
      </form>
    </Modal>
  )
}

/** A form that is checked at every change. */
export const useSchemaForm = <Values extends FieldValues>(schema: z.ZodType<Values>, start: DefaultValues<Values>) =>
  useForm<Values>({
    mode: 'onChange',
    defaultValues: start,
    // Translates a zod result into what react-hook-form expects: parsed values with no errors, or
    // errors with no values.
    resolver: (values) => {
      const { data, error } = schema.safeParse(values)
      if (!error) return { values: data, errors: {} }
      // Errors are keyed by the first part of the path, so a nested problem lands on its top-level
      // field, and the last one wins if a field has several. An empty title becomes `title: {
      // type: 'too_small', message: 'Judul wajib diisi' }`.
      const errors = error.issues.map(({ path, code, message }) => [path[0], { type: code, message }])
      return { values: {}, errors: Object.fromEntries(errors) }
    },
  })

/**
 * `ALL` is a filter choice and not a category a document can have. Both the schema and the select
 * use this list, so what is offered and what is accepted agree.
 */
const categories = DOCUMENT_CATEGORY_OPTIONS.filter(({ value }) => value !== 'ALL')

/**
 * Category is a plain string checked against the list, so an empty or unknown code fails with the
 * same message.
 */
export const documentMetadataSchema = z.object({
  title: z.string().min(1, 'Judul wajib diisi'),
  category: z.string().refine((code) => categories.some(({ value }) => value === code), 'Kategori wajib dipilih'),
  description: z.string().optional(),
})

/**
 * Tests only that something was picked: undefined before the first choice and null after removal
 * both fail. Size and file type are not looked at.
 */
export const chosenFile = z.custom<File>((file) => !!file, 'File wajib dipilih')

type FieldsProps<Values extends FieldValues> = { form: UseFormReturn<Values> }

/**
 * Works for any form whose values include the metadata. The casts are needed because TypeScript
 * cannot work out the paths of a type that is still generic.
 */
export const MetadataFields = <Values extends z.output<typeof documentMetadataSchema>>({
  form,
  example,
}: FieldsProps<Values> & { example: string }) => (
  <>
    <TextField form={form} name={'title' as Path<Values>} label="Judul" placeholder={example} required wide />
    <Field form={form} name={'category' as Path<Values>} label="Kategori" required wide>
      {(control) => (
        <SearchableSelect
          {...control}
          options={categories}
          placeholder="Pilih kategori"
          emptyMessage="Tidak ditemukan."
        />
      )}
    </Field>
    <TextareaField form={form} name={'description' as Path<Values>} label="Deskripsi" placeholder="Opsional" rows={3} />
  </>
)

/**
 * Removing the file sets the field to null, which chosenFile rejects, so the dialog's submit
 * button is disabled again until another file is picked.
 */
export const FileField = <Values extends { file: File }>({ form }: FieldsProps<Values>) => (
  <Field form={form} name={'file' as Path<Values>} label="File" required wide>
    {({ id, value, onChange }) => {
      // The declared type promises a File, but the field is empty before a choice and null after
      // removal; the cast makes the checks below necessary.
      const file = value as File | null | undefined
      return (
        <div className="flex items-center gap-2">
          <FileButton id={id} fileLabel="Berkas dokumen" onPick={(picked) => onChange(picked)}>
            Pilih File
          </FileButton>
          <span className="min-w-0 text-sm wrap-anywhere">
            {file && `${file.name} (${formatDocumentSize(file.size)})`}
          </span>
          {file && <IconButton small icon={X} label="Hapus file" onClick={() => onChange(null)} />}
        </div>
      )
    }}
  </Field>
)
