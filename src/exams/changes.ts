import { isSame } from '@/core/edits'

/** What differs from what was there `before`: all else may have been changed by a colleague meanwhile. */
export const changesOf = <Part extends object>(part: Part, before: Part) =>
  Object.fromEntries(
    Object.entries(part).filter(([name, value]) => !isSame(value, before[name as keyof Part])),
  ) as Partial<Part>
