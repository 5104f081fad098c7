import type { UseQueryResult } from '@tanstack/react-query'
import { useEffect, useId, useRef, useState, type FormEventHandler, type ReactNode } from 'react'
import {
  get,
  set,
  useForm,
  useFormState,
  type DefaultValues,
  type FieldErrors,
  type FieldValues,
  type Path,
  type UseFormReturn,
} from 'react-hook-form'
import type { ZodType } from 'zod'

import { isSame, mergeEdits, snapshot } from '@/core/edits'
import { readLatest } from '@/core/live'
import { errorText } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter, type ModalSize } from '@/ui/dialog/Modal'
import { useUnsaved } from '@/ui/dialog/Unsaved'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'
import { Reading } from '@/ui/feedback/Feedback'

import { CHANGED, FormFrame } from './Field'

export type FormMode = 'create' | 'edit' | 'view'

/** Which form a register has open, and for which record. */
export type OpenForm = { mode: FormMode; id?: string }

/** The error of a form whose record could not be read once more. */
const UNREAD = 'unread'

type Setup<Values extends FieldValues, Output, Row> = {
  schema: ZodType<Output, Values>
  /** What a new record starts with, and what a stored one gets where it says nothing. */
  blank: Values
  mode?: FormMode
  /** Fields that stand in the form otherwise than the server writes them, such as a day without its time. */
  shown?: (record: Row) => object
  /** Gets the whole record: what was typed, over what the server has now, which is the second value. */
  save: (values: Output, record: Row | undefined) => unknown
  /** Which message a field shows when it breaks several rules. */
  failing?: 'first' | 'last'
} & Stored<Row>

/** A new record has none. */
type Stored<Row> =
  | { record?: undefined; readAgain?: undefined }
  | { mode: 'create' | 'view'; record: Row | undefined; readAgain?: undefined }
  | {
      /** The stored record as it was read, when one is changed or shown. */
      record: Row | undefined
      /**
       * Reads it once more, before it is saved: `kelasApi.detail`. Where it has no address of its own, `inList` finds it
       * among the others.
       */
      readAgain: ((id: string) => Promise<NoInfer<Row> | undefined>) | undefined
    }

export type RecordForm<Values extends FieldValues> = UseFormReturn<Values> & {
  mode: FormMode
  submit: FormEventHandler
  /** It holds the record that was read. Before that its fields would show those of a new one. */
  isFilled: boolean
}

type Known<Row, Values> = { record: Row | undefined; fields: Values; sent?: Values | undefined }

/**
 * A form over a record that others may change meanwhile. What is read later fills only the fields that the user has
 * not touched, so that nobody's typing is lost. A save checks the fields, reads the record again, puts it under what was
 * typed, stops where both have changed the same, and sends the rest.
 */
export function useRecordForm<Values extends FieldValues, Output, Row extends object>(
  setup: Setup<Values, Output, Row>,
): RecordForm<Values> {
  const { schema, blank, record, mode = record ? 'edit' : 'create', readAgain, save, failing = 'first' } = setup
  const fieldsOf = (row: Row) => fill(blank, { ...row, ...setup.shown?.(row) })
  const stored = record && fieldsOf(record)
  const form = useForm<Values, unknown, Output & FieldValues>({
    resolver: resolverOf(schema, failing),
    defaultValues: (stored ?? blank) as DefaultValues<Values>,
  })
  const { getValues, setError, setValue, trigger } = form
  /** The library's own: ours, which are given to the screen, take their places below. */
  const [{ handleSubmit, reset }] = useState(() => ({ ...form }))

  /** What is known of the server: the record as it was last read, its fields then, and those that this form has sent. */
  const [server] = useState(() => remembered<Known<Row, Values>>({ record, fields: stored ?? blank }))

  /** Puts a later state of the record under what was typed. Names the fields that others have changed as well. */
  function rebaseOn(latest: Row) {
    const { fields, sent } = server.get()
    const theirs = fieldsOf(latest)
    const { merged, conflicts } = mergeEdits({ mine: getValues(), before: fields, theirs, sent })
    for (const name of Object.keys(theirs) as Path<Values>[]) {
      if (!isSame(getValues(name), merged[name])) setValue(name, merged[name])
    }
    reset(theirs, { keepValues: true, keepErrors: true, keepIsSubmitted: true })
    // What was sent of the fields that nobody has touched here follows the others as well.
    server.set({
      record: latest,
      fields: theirs,
      sent: sent && mergeEdits({ mine: sent, before: fields, theirs }).merged,
    })
    return conflicts as Path<Values>[]
  }

  const id = record && 'id' in record ? String(record.id) : undefined
  const lastRead = useRef({ id, stored })
  useEffect(() => {
    if (!record || !stored || isSame(stored, lastRead.current.stored)) return
    // Typing belongs to the record that it was meant for.
    const isAnother = id !== undefined && lastRead.current.id !== undefined && lastRead.current.id !== id
    lastRead.current = { id: id ?? lastRead.current.id, stored }
    if (isAnother) {
      server.set({ record, fields: stored, sent: undefined })
      reset(stored)
      return
    }
    const { fields } = server.get()
    const conflicts = rebaseOn(record).map((path) => path.split('.')[0]!)
    // The user has not been told of them: the next save finds them once more.
    const untold = Object.fromEntries(conflicts.map((name) => [name, fields[name]]))
    server.set({ fields: { ...server.get().fields, ...untold } })
  })

  const isRead = !!record
  const [isFilled, setFilled] = useState(isRead)
  // oxlint-disable-next-line react/set-state-in-effect -- the effect above has filled the form by then
  useEffect(() => setFilled(isRead), [isRead])

  /** Reads the record once more, and tells in the form what others have changed. Gives whether it may be sent. */
  async function catchUp(read: NonNullable<typeof readAgain>) {
    const stop = (message: string) => {
      setError('root', { type: UNREAD, message })
      return false
    }
    try {
      const latest = await readLatest(() => read(id ?? ''))
      if (!latest) return !server.get().record || stop('Data ini tidak ditemukan lagi: mungkin sudah dihapus.')
      const conflicts = rebaseOn(latest)
      for (const name of conflicts) {
        const value: unknown = get(server.get().fields, name)
        const text = typeof value === 'string' && value ? `: “${value}”` : ''
        setError(name, { type: CHANGED, message: `Satu isian juga diubah orang lain${text}.` })
      }
      // What others have written may not fit in here.
      return !conflicts.length && (await trigger(undefined, { shouldFocus: true }))
    } catch (error) {
      return stop(errorText(error, 'Data terbaru tidak dapat dibaca. Coba lagi.'))
    }
  }

  const [run] = useState(oneAtATime)
  const saveWith: typeof handleSubmit = (send, refuse) => {
    const checkAndSend = handleSubmit(async (checked, event) => {
      if (mode !== 'edit' || !readAgain) return send(checked, event)
      if (!(await catchUp(readAgain))) return undefined
      server.set({ sent: snapshot(getValues()) })
      return send((await schema.parseAsync(getValues())) as typeof checked, event)
    }, refuse)
    return (event) => {
      event?.preventDefault()
      return run(() => checkAndSend(event))
    }
  }

  return Object.assign(form as unknown as UseFormReturn<Values>, {
    mode,
    isFilled: isFilled || !isRead, // where nothing is recorded yet, there is nothing to wait for
    handleSubmit: saveWith as unknown as UseFormReturn<Values>['handleSubmit'],
    /** After a save, for a form that stays open. */
    reset: ((saved, options) => {
      reset(saved, options)
      server.set({ fields: snapshot(getValues()), sent: undefined })
    }) as typeof reset as unknown as UseFormReturn<Values>['reset'],
    submit: saveWith((values) => void save(values, server.get().record)),
  })
}

const resolverOf =
  <Values extends FieldValues, Output>(schema: ZodType<Output, Values>, failing: 'first' | 'last') =>
  async (values: Values) => {
    const { success, data, error } = await schema.safeParseAsync(values)
    if (success) return { values: data as Output & FieldValues, errors: {} }
    const errors: FieldErrors<Values> = {}
    for (const { path, code, message } of error.issues) {
      const name = path.join('.') || 'root'
      if (failing === 'last' || !get(errors, name)) set(errors, name, { type: code, message })
    }
    return { values: {}, errors }
  }

/** Nothing is drawn from it, so that no change of it draws anything. */
function remembered<Value extends object>(value: Value) {
  return {
    get: () => value,
    set: (changes: Partial<Value>) => {
      value = { ...value, ...changes }
    },
  }
}

/** A second press while the first is at work does nothing. */
function oneAtATime() {
  let isBusy = false
  return <Result,>(work: () => Promise<Result>): Promise<Result | undefined> => {
    if (isBusy) return Promise.resolve(undefined)
    isBusy = true
    return work().finally(() => (isBusy = false))
  }
}

const fill = <Values extends object>(blank: Values, record: object): Values =>
  Object.fromEntries(
    Object.entries(blank).map(([name, empty]) => [name, (record as Record<string, unknown>)[name] ?? empty]),
  ) as Values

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
