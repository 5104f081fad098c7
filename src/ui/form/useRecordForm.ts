import { useEffect, useRef, useState, type FormEventHandler } from 'react'
import {
  get,
  set,
  useForm,
  type DefaultValues,
  type FieldErrors,
  type FieldValues,
  type Path,
  type UseFormReturn,
} from 'react-hook-form'
import toast from 'react-hot-toast'
import type { ZodType } from 'zod'

import { isSame, mergeEdits, snapshot } from '@/core/edits'
import { readLatest } from '@/core/live'
import { asNumber } from '@/core/numbers'
import { errorText } from '@/core/request'
import { getTenantToday } from '@/core/time'
import { useIsOpen } from '@/ui/dialog/closing'

import { CHANGED } from './Field'

export type FormMode = 'create' | 'edit' | 'view'

/** Which form a register has open, and for which record. */
export type OpenForm = { mode: FormMode; id?: string }

/** The error of a form whose record could not be read once more. */
export const UNREAD = 'unread'

type Setup<Values extends FieldValues, Output, Row> = {
  schema: ZodType<Output, Values>
  /** What a new record starts with, and what a stored one gets where it says nothing. */
  blank: Values
  mode?: FormMode
  /** Fields that stand in the form otherwise than in the record, such as a day without its time. */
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

type Known<Row, Values> = {
  record: Row | undefined
  fields: Values
  sent?: Values
  /** What the check had made of it, such as 1.5 of "1,5". */
  checked?: object
}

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
  const given = record && fieldsOf(record)
  const form = useForm<Values, unknown, Output & FieldValues>({
    resolver: resolverOf(schema, failing),
    defaultValues: (given ?? blank) as DefaultValues<Values>,
  })
  const { getValues, setError, setValue, trigger } = form
  /** The library's own: ours, which are given to the screen, take their places below. */
  const [{ handleSubmit, reset }] = useState(() => ({ ...form }))

  /** What is known of the server: the record as it was last read, its fields then, and those that this form has sent. */
  const [server] = useState(() => remembered<Known<Row, Values>>({ record, fields: given ?? blank }))

  /** Puts a later state of the record under what was typed. Names the fields that others have changed as well. */
  function rebaseOn(latest: Row) {
    const { fields, sent: typed, checked } = server.get()
    const theirs = fieldsOf(latest)
    const mine = { ...getValues() }
    const sent = typed && { ...typed }
    for (const [name, value] of Object.entries(checked ?? {}) as [keyof Values, unknown][]) {
      if (!typed || !(name in theirs) || !isSame(value, theirs[name])) continue
      // It has come back as the check had made it.
      if (isSame(mine[name], typed[name])) mine[name] = theirs[name]
      sent![name] = theirs[name]
    }
    const { merged, conflicts } = mergeEdits({ mine, before: fields, theirs, sent })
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

  const isOpen = useIsOpen()
  const id = idOf(record)
  const last = useRef({ id, given })
  // The screen has read the record again, or gives another one.
  useEffect(() => {
    if (!record || !given || isSame(given, last.current.given)) return
    // Typing belongs to the record that it was meant for.
    const isAnother = id !== undefined && last.current.id !== undefined && last.current.id !== id
    last.current = { id: id ?? last.current.id, given }
    if (isAnother) {
      server.set({ record, fields: given, sent: undefined })
      reset(given)
      return
    }
    const { fields } = server.get()
    const conflicts = rebaseOn(record).map((path) => path.split('.')[0]!)
    // The user has not been told of them: the next save finds them once more.
    const untold = Object.fromEntries(conflicts.map((name) => [name, fields[name]]))
    server.set({ fields: { ...server.get().fields, ...untold } })
  })

  const day = useRef(getTenantToday())
  // A form that has stood open overnight, and in which nobody has typed, begins with the new day's date.
  useEffect(() => {
    const today = getTenantToday()
    if (server.get().record || day.current === today || !isSame(getValues(), server.get().fields)) return
    day.current = today
    server.set({ fields: blank })
    reset(blank)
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
    const typedFor = idOf(server.get().record)
    const isAnother = () => !!typedFor && idOf(server.get().record) !== typedFor
    // Whoever has gone on to something else takes it for saved.
    const isLeft = () =>
      (!isOpen() || isAnother()) && !!toast.error('Belum tersimpan: formulir ditutup sebelum selesai disimpan.')
    try {
      const latest = await readLatest(() => read(id ?? ''))
      if (isLeft()) return false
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
      return !isLeft() && stop(errorText(error, 'Data terbaru tidak dapat dibaca. Coba lagi.'))
    }
  }

  const [run] = useState(oneAtATime)
  const saveWith: typeof handleSubmit = (send, refuse) => {
    const checkAndSend = handleSubmit(async (checked, event) => {
      if (mode !== 'edit' || !readAgain) return send(checked, event)
      if (!(await catchUp(readAgain))) return undefined
      const { data } = await check(schema, getValues())
      server.set({ sent: snapshot(getValues()), checked: data && snapshot(data as object) })
      return send(data as typeof checked, event)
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
    /** After a save, for a form that stays open. What was typed since it was sent is still to be saved. */
    reset: ((saved, options) => {
      const { sent } = server.get()
      const typed = Object.entries(getValues()).filter(([name, value]) => sent && !isSame(value, sent[name]))
      reset(saved, options)
      const stored = { ...getValues() }
      server.set({ fields: snapshot(stored), sent: undefined })
      if (typed.length === 0) return
      reset({ ...stored, ...Object.fromEntries(typed) })
      reset(stored, { keepValues: true })
    }) as typeof reset as unknown as UseFormReturn<Values>['reset'],
    submit: saveWith((values) => void save(values, server.get().record)),
  })
}

const resolverOf =
  <Values extends FieldValues, Output>(schema: ZodType<Output, Values>, failing: 'first' | 'last') =>
  async (values: Values) => {
    const { success, data, error } = await check(schema, values)
    if (success) return { values: data as Output & FieldValues, errors: {} }
    const errors: FieldErrors<Values> = {}
    for (const { path, code, message } of error.issues) {
      const name = path.join('.') || 'root'
      if (failing === 'last' || !get(errors, name)) set(errors, name, { type: code, message })
    }
    return { values: {}, errors }
  }

/** Decimals may arrive as texts: a number that nobody has typed anew is read from that. */
async function check<Values extends FieldValues, Output>(schema: ZodType<Output, Values>, values: Values) {
  const checked = await schema.safeParseAsync(values)
  const numbers = (checked.error?.issues ?? []).flatMap((issue) => {
    const [name, deeper] = issue.path
    const value: unknown = asNumber(values[String(name)])
    const isNumber = issue.code === 'invalid_type' && issue.expected === 'number' && typeof value === 'number'
    return isNumber && deeper === undefined ? [[name, value]] : []
  })
  return numbers.length ? schema.safeParseAsync({ ...values, ...Object.fromEntries(numbers) }) : checked
}

const idOf = (record: { id?: string } | undefined) => record?.id || undefined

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
  return <Result>(work: () => Promise<Result>): Promise<Result | undefined> => {
    if (isBusy) return Promise.resolve(undefined)
    isBusy = true
    return work().finally(() => (isBusy = false))
  }
}

const fill = <Values extends object>(blank: Values, record: object): Values =>
  Object.fromEntries(
    Object.entries(blank).map(([name, empty]) => [name, (record as Record<string, unknown>)[name] ?? empty]),
  ) as Values
