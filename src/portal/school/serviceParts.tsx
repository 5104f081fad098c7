/*
 * Gives the portal's service windows their common parts: the question sent to the server, the
 * field that asks it, and the boxes for failure and answer. A window passes useAsking's mutate to
 * Lookup as onAsk, then shows a Problem or a Result with Rows.
 */
import { useMutation } from '@tanstack/react-query'
import type { ComponentProps, ReactNode } from 'react'

import { visitorCache } from '@/portal/state'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'

export type ServiceProps = { isOpen: boolean; slug: string; schoolName: string; onClose: () => void }

/** A visitor's question. Asking again takes the earlier answer off the screen. */
export const useAsking = <Input, Answer>(ask: (input: Input) => Promise<Answer>) =>
  useMutation({ mutationFn: ask }, visitorCache)

type LookupProps = Omit<ComponentProps<typeof AppInput>, 'value'> & {
  value: string
  button: string
  isBusy: boolean
  onAsk: (code: string) => void
}

/** A field for a number, and the button that asks for it. */
export function Lookup({ button, isBusy, onAsk, ...field }: LookupProps) {
  // Blank input and a running question both block asking. The same test disables the button and
  // guards the submit handler.
  const mayAsk = !isBusy && !!field.value.trim()
  return (
    <form
      className="grid grid-cols-[1fr_auto] items-end gap-2"
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and reload the page, losing the
        // answer.
        event.preventDefault()
        // The code goes out trimmed, while the field keeps what was typed.
        if (mayAsk) onAsk(field.value.trim())
      }}
    >
      <AppInput autoComplete="off" {...field} />
      <AppButton type="submit" variant="primary" isLoading={isBusy} disabled={!mayAsk}>
        {button}
      </AppButton>
    </form>
  )
}

/**
 * The alert role has screen readers announce a failure at once, whereas Result's status role waits
 * for a pause.
 */
export const Problem = ({ title, children }: { title?: string; children: ReactNode }) => (
  <div role="alert" className="rounded-md bg-danger-soft p-3 text-danger-ink">
    {title && <h3 className="font-semibold">{title}</h3>}
    <p className="text-sm">{children}</p>
  </div>
)

/** Those that have a value. */
export const Rows = ({ rows }: { rows: Record<string, string | null | undefined> }) => (
  <dl className="grid w-full gap-1.5">
    {Object.entries(rows)
      .filter(([, value]) => value)
      .map(([label, value]) => (
        <div key={label} className="flex justify-between gap-3 text-sm">
          <dt className="text-muted">{label}</dt>
          <dd className="text-right font-medium">{value}</dd>
        </div>
      ))}
  </dl>
)

export const Result = ({ children }: { children: ReactNode }) => (
  <div role="status" className="grid justify-items-start gap-2 rounded-lg border bg-sunken p-4">
    {children}
  </div>
)
