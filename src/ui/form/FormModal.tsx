import { zodResolver } from '@hookform/resolvers/zod'
import { useState, type FormEventHandler, type ReactNode } from 'react'
import { useForm, type DefaultValues, type FieldValues } from 'react-hook-form'
import type { ZodType } from 'zod'

import { errorText } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalBody, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'

import { WrongFields } from './Field'

type Props = {
  title: string
  submitText: string
  /** The write behind the form, which stays open with all that was typed until this succeeds. */
  save: { isPending: boolean; error: Error | null }
  onSubmit: FormEventHandler
  onClose: () => void
  children: ReactNode
}

export function FormModal({ title, submitText, save, onSubmit, onClose, children }: Props) {
  const [wrongFields, setWrongFields] = useState<Element | null>(null)
  return (
    <Modal title={title} onClose={onClose}>
      <form noValidate onSubmit={onSubmit} className="contents">
        <ModalBody>
          <div className="col-span-full has-[[data-wrong]:empty]:hidden">
            <AppAlert variant="destructive">
              <p className="font-semibold">Belum tersimpan. Perbaiki isian ini:</p>
              <p ref={setWrongFields} data-wrong />
            </AppAlert>
          </div>
          {save.error && (
            <div className="col-span-full">
              <AppAlert variant="destructive">
                {errorText(save.error, 'Terjadi kesalahan saat menyimpan data')}
              </AppAlert>
            </div>
          )}
          <WrongFields value={wrongFields}>{children}</WrongFields>
        </ModalBody>
        <ModalFooter>
          <AppButton variant="outline" disabled={save.isPending} onClick={onClose}>
            Batalkan
          </AppButton>
          <AppButton type="submit" isLoading={save.isPending}>
            {submitText}
          </AppButton>
        </ModalFooter>
      </form>
    </Modal>
  )
}

type Setup<Values extends FieldValues> = {
  schema: ZodType<Values, Values>
  /** What a new record starts with. */
  blank: DefaultValues<Values>
  /** The stored record, when one is changed. */
  record?: Values
  save: (values: Values) => void
}

/**
 * A form over a record that others may change meanwhile. What is read later fills only the fields that the user has
 * not touched, so that nobody's typing is lost; a save sends the whole record, as the server expects.
 */
export function useRecordForm<Values extends FieldValues>({ schema, blank, record, save }: Setup<Values>) {
  const form = useForm<Values>({
    resolver: zodResolver(schema),
    defaultValues: blank,
    values: record,
    resetOptions: { keepDirtyValues: true },
  })
  return { form, submit: form.handleSubmit((values) => save(values)) }
}
