/**
 * Shows choices as a labelled group inside a select, each with an optional mark, and nothing for
 * an empty list.
 */
type Props = { label: string; mark?: string; options: { id: string; label: string }[] }

export const OptionGroup = ({ label, mark = '', options }: Props) =>
  options.length > 0 && (
    <optgroup label={label}>
      {options.map((option) => (
        <option key={option.id} value={option.id}>
          {mark}
          {option.label}
        </option>
      ))}
    </optgroup>
  )
