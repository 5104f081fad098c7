/**
 * Shows one button for each preset and passes its typed value, not its label, to onPick. Labels
 * serve as React keys, so they must differ within a list.
 */
type Props<Value> = { presets: { value: Value; label: string }[]; onPick: (value: Value) => void }

/** Ready-made answers below a field. */
export const PresetButtons = <Value,>({ presets, onPick }: Props<Value>) => (
  <div className="col-span-full -mt-2 flex flex-wrap gap-1.5">
    {presets.map(({ value, label }) => (
      <button
        key={label}
        type="button"
        className="min-h-8 rounded-md border px-2 py-1 text-left text-sm hover:bg-hover"
        onClick={() => onPick(value)}
      >
        {label}
      </button>
    ))}
  </div>
)
