const sides = ['x', 'y', 't', 'r', 'b', 'l', 's', 'e']
const sized = (property: string) => [property, ...sides.map((side) => property + side)]

/** Which property a utility sets, by its beginning; the first match counts. Others replace only themselves. */
const properties: [RegExp, string][] = [
  [/^text-(\d?xs|sm|base|lg|\d?xl|display|\[\d.*)(\/|$)/, 'text size'],
  [/^text-(left|center|right|justify|start|end)$/, 'text alignment'],
  [/^text-(balance|pretty|wrap|nowrap)$/, 'text wrapping'],
  [/^text-/, 'text colour'],
  [/^font-(sans|mono|print)$/, 'font family'],
  [/^font-/, 'font weight'],
  [/^(block|inline|inline-block|flex|inline-flex|grid|inline-grid|contents|hidden|table)$/, 'display'],
  [/^(static|relative|absolute|fixed|sticky)$/, 'position'],
  [/^(uppercase|lowercase|capitalize|normal-case)$/, 'letters'],
  [/^border(-[xytrblse])?(-\d+)?$/, 'border$1 width'],
  [/^border-(solid|dashed|dotted|none)$/, 'border style'],
  [/^border(-[xytrblse])?-/, 'border$1 colour'],
  [/^ring(-\d+)?$/, 'ring width'],
  [/^ring-(?!inset)/, 'ring colour'],
  [/^bg-(linear|none)/, 'background picture'],
  [/^rounded(-(?:[trbl]{1,2}|[se]{1,2}))?(-|$)/, 'rounded$1'],
  [/^flex-(row|col)/, 'flex direction'],
  [/^flex-(wrap|nowrap)/, 'flex wrap'],
  [
    /^([pm][xytrblse]?|[wh]|size|z|top|right|bottom|left|order|opacity|leading|tracking|whitespace|cursor|duration)-/,
    '$1',
  ],
  [/^(items|self|justify|bg|from|to|via|shadow|transition)(-|$)(?!items|self)/, '$1'],
  [/^((?:max|min)-[wh]|grid-(?:cols|rows|flow)|(?:col|row)-span)-/, '$1'],
  [/^((?:gap|space|overflow|inset|translate|scale)(?:-[xy])?)-/, '$1'],
]

/** A shorthand also replaces what it is short for. */
const shorthands: Record<string, string[]> = {
  p: sized('p'),
  px: ['pl', 'pr', 'ps', 'pe'],
  py: ['pt', 'pb'],
  m: sized('m'),
  mx: ['ml', 'mr', 'ms', 'me'],
  my: ['mt', 'mb'],
  size: ['w', 'h'],
  gap: ['gap-x', 'gap-y'],
  overflow: ['overflow-x', 'overflow-y'],
  inset: ['inset-x', 'inset-y', 'top', 'right', 'bottom', 'left'],
}

function propertyOf(utility: string) {
  const name = utility.replace(/^[-!]+|!$/g, '')
  const [pattern, property] = properties.find(([begins]) => begins.test(name)) ?? [/^/, name]
  return pattern.exec(name)!.reduce((text, part, i) => text.replace(`$${i}`, part ?? ''), property)
}

const merged = new Map<string, string>()

/** Joins style classes. Where two set the same property under the same conditions, the later one wins. */
export function mergeClassNames(...names: (string | false | null | undefined)[]) {
  const text = names.filter(Boolean).join(' ')
  let result = merged.get(text)
  if (result === undefined) {
    const taken = new Set<string>()
    const kept = text
      .split(/\s+/)
      .filter(Boolean)
      .reverse()
      .filter((name) => {
        const [, conditions = '', utility = ''] = /^((?:[^:[\]]*(?:\[[^\]]*\])?[^:[\]]*:)*)(.+)$/.exec(name) ?? []
        const property = propertyOf(utility)
        if (taken.has(conditions + property)) return false
        for (const one of [property, ...(shorthands[property] ?? [])]) taken.add(conditions + one)
        return true
      })
    result = kept.reverse().join(' ')
    merged.set(text, result)
  }
  return result
}
