import type { UseQueryResult } from '@tanstack/react-query'
import { useId, useState, type ReactNode } from 'react'
import { useFormState, type FieldValues, type Path } from 'react-hook-form'

import { errorText } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter, type ModalSize } from '@/ui/dialog/Modal'
import { useUnsaved } from '@/ui/dialog/Unsaved'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'
import { Reading } from '@/ui/feedback/Feedback'

import { CHANGED, FormFrame } from './Field'
import { UNREAD, type RecordForm } from './useRecordForm'

export { useRecordForm, type FormMode, type OpenForm, type RecordForm } from './useRecordForm'

type FormProps<Values extends FieldValues> = {
  form: RecordForm<Values>
  /** The read behind the form: until it succeeds there is nothing to change, and nothing to save over. */
  record?: UseQueryResult
  /** What the record is, as its loading and a failure of it name it. */
  name?: string
  /** The write behind the form, which stays open with all that was typed until this succeeds. */
  save?: { isPending: boolean; error: Error | null }
  submitText?: string
  cancelText?: string
  /** In place of the general words, when the server gives none. */
  failed?: string
  onClose?: () => void
  children: ReactNode
}

const submitTexts = {
  create: 'Simpan',
  edit: 'Simpan Perubahan',
  view: '',
}

/** The fields of a record with their buttons, in a dialog or a page. */
export function RecordFields<Values extends FieldValues>(props: FormProps<Values>) {
  const { form, record, name, save, failed = 'Terjadi kesalahan saat menyimpan data', onClose, children } = props
  const { mode, submit } = form
  const { submitText = submitTexts[mode], cancelText = 'Batal' } = props
  const isView = mode === 'view'
  const [labels] = useState(() => new Map<string, string>())
  const { isDirty, isSubmitting } = useFormState({ control: form.control })
  const isSaving = save?.isPending ?? false
  useUnsaved(isDirty && !isView, isSaving)
  // Fields in use stay, also where the first thing to fill them with arrives later.
  const [isInUse, use] = useState(false)
  const isReady = !record || mode === 'create' || (!!record.data && (form.isFilled || isInUse))
  if (isReady !== isInUse) use(isReady)
  if (record && !isReady) return <Reading query={record} name={name} />
  return (
    <form noValidate data-watched onSubmit={submit}>
      <div className="grid gap-x-4 gap-y-3.5 sm:grid-cols-2">
        <WrongFields form={form} labels={labels}>
          {save?.error && (
            <AppAlert variant="destructive" className="col-span-full">
              {errorText(save.error, failed)}
            </AppAlert>
          )}
        </WrongFields>
        <FormFrame value={{ isView, labels }}>{children}</FormFrame>
      </div>
      {(onClose || !isView) && (
        <ModalFooter>
          {onClose && (
            <AppButton variant="outline" disabled={isSaving} onClick={onClose}>
              {isView ? 'Tutup Detail' : cancelText}
            </AppButton>
          )}
          {!isView && (
            <AppButton type="submit" isLoading={isSaving || isSubmitting}>
              {submitText}
            </AppButton>
          )}
        </ModalFooter>
      )}
    </form>
  )
}

type WrongFieldsProps<Values extends FieldValues> = {
  form: RecordForm<Values>
  labels: Map<string, string>
  /** What the server said to the last try, which is no longer the matter once fields are wrong. */
  children: ReactNode
}

/** On top of a refused form, a link to each field that is wrong. */
function WrongFields<Values extends FieldValues>({ form, labels, children }: WrongFieldsProps<Values>) {
  const { errors } = useFormState({ control: form.control })
  const found = flatten(errors)
  if (found.length === 0) return children
  return (
    <AppAlert variant="destructive" className="col-span-full">
      <AppAlertTitle>
        {found.some(([, , type]) => type === UNREAD)
          ? 'Belum tersimpan'
          : found.every(([, , type]) => type === CHANGED)
            ? `Belum tersimpan: ${found.length} isian juga diubah orang lain`
            : `Belum tersimpan: ${found.length} isian perlu diperbaiki`}
      </AppAlertTitle>
      <ul className="flex flex-wrap gap-x-3">
        {found.map(([name, message]) => (
          <li key={name}>
            {labels.has(name) ? (
              <button type="button" className="underline" onClick={() => form.setFocus(name as Path<Values>)}>
                {labels.get(name)}
              </button>
            ) : (
              // Without a field of its own it is told here or nowhere.
              message
            )}
          </li>
        ))}
      </ul>
    </AppAlert>
  )
}

/** Errors lie as deep as the values that they belong to. */
const flatten = (errors: object, path = ''): [name: string, message: string, type: unknown][] =>
  Object.entries(errors).flatMap(([key, error]) => {
    if (!error || typeof error !== 'object' || key === 'ref') return []
    const name = path + key
    return 'message' in error && typeof error.message === 'string'
      ? [[name, error.message, 'type' in error && error.type]]
      : flatten(error, `${name}.`)
  })

type ModalProps<Values extends FieldValues> = FormProps<Values> & {
  title: ReactNode
  size?: ModalSize
  onClose: () => void
}

/** A record's form in a dialog. */
export function FormModal<Values extends FieldValues>({ title, size = '2xl', ...fields }: ModalProps<Values>) {
  return (
    <Modal title={title} size={size} onClose={useCarefulClose(fields)}>
      <RecordFields {...fields} />
    </Modal>
  )
}

type Closing<Values extends FieldValues> = Pick<ModalProps<Values>, 'form' | 'save' | 'onClose'>

/** How the dialog around a form closes: a slip beside it must not cost a page of typing. */
export function useCarefulClose<Values extends FieldValues>({ form, save, onClose }: Closing<Values>) {
  const { isDirty } = useFormState({ control: form.control })
  const guard = useDiscardGuard(isDirty && form.mode !== 'view', save?.isPending)
  return () => guard(onClose)
}

/** Fields that belong together, under a heading of their own. */
export function FormSection({ title, children }: { title: ReactNode; children: ReactNode }) {
  const id = useId()
  return (
    <section aria-labelledby={id} className="col-span-full grid gap-x-4 gap-y-3.5 sm:grid-cols-2">
      <h3 id={id} className="col-span-full mt-1 border-b pb-2 text-xs font-bold tracking-wide text-muted uppercase">
        {title}
      </h3>
      {children}
    </section>
  )
}
