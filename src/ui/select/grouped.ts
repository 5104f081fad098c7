import type { SelectOption } from './options'

/** Puts a heading wherever the entries' group changes. */
export const groupedOptions = (entries: { value: string; label: string; group?: string }[]) =>
  entries.flatMap(({ value, label, group }, place): SelectOption<string>[] =>
    group && group !== entries[place - 1]?.group
      ? [
          { value: `group:${group}`, label: group, isGroupHeader: true },
          { value, label },
        ]
      : [{ value, label }],
  )
