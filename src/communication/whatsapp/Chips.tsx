import { AppButton } from '@/ui/controls/AppButton'

type Props<Code extends string> = {
  label: string
  /** From code to caption. */
  options: Record<Code, string>
  value: Code | undefined
  onChange: (code: Code) => void
}

/** One choice among several that all stay in sight; on a phone the row scrolls. */
export const Chips = <Code extends string>({ label, options, value, onChange }: Props<Code>) => (
  <div
    role="group"
    aria-label={label}
    className="flex min-w-0 items-center gap-1.5 max-lg:overflow-x-auto max-lg:py-1.5 lg:flex-wrap"
  >
    <span className="shrink-0 text-sm text-muted">{label}</span>
    {(Object.keys(options) as Code[]).map((code) => (
      <AppButton
        key={code}
        size="sm"
        variant={code === value ? 'default' : 'outline'}
        aria-pressed={code === value}
        onClick={() => onChange(code)}
      >
        {options[code]}
      </AppButton>
    ))}
  </div>
)
