/** A check that throws when it meets a name again: of two declarations, one would lose without a word. */
export function once(what: string) {
  const seen = new Set<string>()
  return (name: string) => {
    if (seen.has(name)) throw new Error(`${what} "${name}" is declared twice in the practice school.`)
    seen.add(name)
  }
}
