import clsx from 'clsx'
import { CircleAlert } from 'lucide-react'
import { createContext, use, useId, useMemo, type ComponentProps, type ReactNode } from 'react'

import { mergeClassNames } from '@/ui/theme/classNames'

/** A caption tied to its control. */
export const Label = ({ className, ...label }: ComponentProps<'label'>) => (
  // oxlint-disable-next-line jsx-a11y/label-has-associated-control -- callers pass `htmlFor`
  <label
    {...label}
    className={mergeClassNames(
      'mb-1 block text-sm font-medium peer-disabled:cursor-not-allowed peer-disabled:opacity-60',
      className,
    )}
  />
)

type Frame = { labelId?: string; notesId: string; isWrong: boolean }
const FrameContext = createContext<Frame | undefined>(undefined)

type Ties = Pick<ComponentProps<'input'>, 'id' | 'aria-label' | 'aria-labelledby' | 'aria-describedby' | 'aria-invalid'>

/** Ties a control to the label, hint and error that stand around it, also where its caller has set no ids. */
export function useFieldTies({ id, ...aria }: Ties) {
  const frame = use(FrameContext)
  const isNamed = id ?? aria['aria-label'] ?? aria['aria-labelledby']
  return {
    id,
    'aria-labelledby': isNamed ? aria['aria-labelledby'] : frame?.labelId,
    'aria-describedby': aria['aria-describedby'] ?? frame?.notesId,
    'aria-invalid': aria['aria-invalid'] || frame?.isWrong || undefined,
  }
}

type Props = {
  label?: ReactNode
  required?: boolean
  htmlFor?: string
  /** Read before filling in: stands above the control. */
  description?: ReactNode
  /** Stands below the control, until an error takes its place. */
  hint?: ReactNode
  error?: ReactNode
  /** Where a control names its notes itself. */
  notesId?: string
  className?: string
  children: ReactNode
}

/** What all form controls have in common: label, hint and error. */
export function FieldFrame(props: Props) {
  const { label, required, htmlFor, description, hint, error, notesId, className, children } = props
  const id = useId()
  const isWrong = !!error
  const hasLabel = !!label
  const frame = useMemo(
    () => ({ labelId: hasLabel ? `${id}-label` : undefined, notesId: notesId ?? `${id}-notes`, isWrong }),
    [id, hasLabel, notesId, isWrong],
  )
  return (
    <div className={mergeClassNames('grid min-w-0 grid-cols-1 content-start gap-1', className)}>
      {label && (
        <Label
          id={frame.labelId}
          htmlFor={htmlFor}
          className={clsx('mb-0', required && "after:ml-1 after:text-danger-ink after:content-['*']")}
        >
          {label}
        </Label>
      )}
      {description && <p className="text-sm text-muted">{description}</p>}
      <FrameContext value={frame}>{children}</FrameContext>
      <div id={frame.notesId} className="text-sm text-muted empty:hidden">
        {error ? (
          <span className="flex gap-1.5 text-danger-ink">
            <CircleAlert className="mt-0.5 size-3.5 shrink-0" aria-hidden />
            <span>{error}</span>
          </span>
        ) : (
          hint
        )}
      </div>
    </div>
  )
}

/** Frames a control that is not bound to a form. */
export const SimpleFormField = (props: Omit<Props, 'hint' | 'notesId'>) => <FieldFrame {...props} />
