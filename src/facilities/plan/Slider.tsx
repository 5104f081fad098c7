/**
 * Draws a labelled range input with its value written beside it; the parent holds the value and
 * hears of each move.
 */
type Props = {
  label: string
  /** With `%` the value is a share of 1. */
  unit: '%' | '°' | ''
  value: number
  min: number
  max: number
  step: number
  onChange: (value: number) => void
}

/**
 * Only the written value is scaled: 0.35 reads 35%, while the input and `onChange` keep 0.35.
 */
export const Slider = ({ label, unit, onChange, ...range }: Props) => (
  <label className="grid text-sm">
    <span className="flex justify-between gap-2 font-medium">
      {label}
      <span className="text-muted" aria-hidden>
        {unit === '%' ? Math.round(range.value * 100) : range.value.toLocaleString('id-ID')}
        {unit}
      </span>
    </span>
    <input
      {...range}
      type="range"
      className="h-control-sm accent-pick"
      onChange={({ target }) => onChange(target.valueAsNumber)}
    />
  </label>
)
