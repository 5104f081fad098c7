/** The cells of a pasted line. Between quotes the mark separates nothing, and two quotes are one. */
export function splitCells(line: string, mark: string) {
  if (mark === '\t') return line.split(mark)
  const cells = ['']
  let isQuoted = false
  for (let place = 0; place < line.length; place++) {
    const letter = line[place]!
    if (letter === '"' && isQuoted && line[place + 1] === '"') cells[cells.length - 1] += line[place++]!
    else if (letter === '"') isQuoted = !isQuoted
    else if (letter === mark && !isQuoted) cells.push('')
    else cells[cells.length - 1] += letter
  }
  return cells
}

/** A list that the server keeps as a list, as its JSON, or as a text with commas. */
export function parseListField(value: unknown): string[] {
  if (Array.isArray(value)) return value.map(String)
  if (typeof value !== 'string') return []
  try {
    const parsed: unknown = JSON.parse(value)
    if (Array.isArray(parsed)) return parsed.map(String)
  } catch {
    // Then it is plain text.
  }
  return value
    .split(',')
    .map((part) => part.trim())
    .filter(Boolean)
}
