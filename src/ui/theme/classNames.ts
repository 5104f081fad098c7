/**
 * Joins class names so that, of two utilities setting the same property, the later one stays. Each
 * class is split into conditions and utility, the first fitting pattern turns the utility into a
 * property label, and a walk from the last class to the first drops a class whose label is already
 * taken. The order of the patterns matters, because narrow ones must stand before broad ones that
 * would also fit. Results are kept in a map that all callers share.
 */
const sides = ['x', 'y', 't', 'r', 'b', 'l', 's', 'e']
const sized = (property: string) => [property, ...sides.map((side) => property + side)]

/** Which property a utility sets, by its beginning; the first match counts. Others replace only themselves. */
const properties: [RegExp, string][] = [
  // These only begin like a colour or a size below.
  [/^text-(ellipsis|clip)$/, 'text overflow'],
  [/^(font-stretch|border-spacing(?:-[xy])?)-/, '$1'],
  [/^((?:text-shadow|inset-shadow|inset-ring).*)/, '$1'],
  [/^ring-offset-\d/, 'ring offset width'],
  [/^ring-offset-/, 'ring offset colour'],
  [/^border-(collapse|separate)$/, 'border collapse'],
  [/^bg-(auto|cover|contain|size)(-|$)/, 'background size'],
  [/^bg-(center|top|bottom|left|right|position)(-|$)/, 'background position'],
  [/^bg-(no-)?repeat/, 'background repeat'],
  [/^bg-(fixed|local|scroll)$/, 'background attachment'],
  [/^bg-(clip|origin|blend)-/, 'background $1'],
  [/^(from|via|to)-\[?[\d.]+%/, '$1 position'],
  [/^shadow-(?!card$|pop$|dialog$|none$|\d?x[sl]$|sm$|md$|lg$|\[[-\di])/, 'shadow colour'],
  [/^(space-[xy]-reverse|transition-discrete|transition-normal|translate-3d|scale-3d)$/, '$1'],

  [/^text-(\d?xs|sm|base|lg|\d?xl|display|\[(?:[\d.]|calc|clamp|min|max|length:).*|\(length:.*)(\/|$)/, 'text size'],
  [/^text-(left|center|right|justify|start|end)$/, 'text alignment'],
  [/^text-(balance|pretty|wrap|nowrap)$/, 'text wrapping'],
  [/^text-/, 'text colour'],
  [/^font-(sans|serif|mono|print)$/, 'font family'],
  [/^font-/, 'font weight'],
  [/^(block|inline|inline-block|flex|inline-flex|grid|inline-grid|contents|hidden|table)$/, 'display'],
  [/^(static|relative|absolute|fixed|sticky)$/, 'position'],
  [/^(uppercase|lowercase|capitalize|normal-case)$/, 'letters'],
  [/^border(-b[se]|-[xytrblse])?(-\d+|-\[[\d.].*)?$/, 'border$1 width'],
  [/^border-(solid|dashed|dotted|double|hidden|none)$/, 'border style'],
  [/^border(-b[se]|-[xytrblse])?-/, 'border$1 colour'],
  [/^ring(-\d+|-\[[\d.].*)?$/, 'ring width'],
  [/^ring-(?!inset)/, 'ring colour'],
  [/^bg-(linear|radial|conic|none|\[(?:url|image:|[a-z-]*gradient))/, 'background picture'],
  [/^rounded(-(?:[trbl]{1,2}|[se]{1,2}))?(-|$)/, 'rounded$1'],
  [/^flex-(row|col)/, 'flex direction'],
  [/^flex-(wrap|nowrap)/, 'flex wrap'],
  [
    /^([pm][xytrblse]?|[wh]|size|z|top|right|bottom|left|order|opacity|leading|tracking|whitespace|cursor|duration)-/,
    '$1',
  ],
  [/^(items|self|justify|bg|from|to|via|shadow|transition)(-|$)(?!items|self)/, '$1'],
  [/^((?:max|min)-[wh]|grid-(?:cols|rows|flow)|(?:col|row)-span)-/, '$1'],
  [/^((?:gap|space|overflow|inset|translate|scale)(?:-[xyzse]|-b[se])?)-/, '$1'],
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

/**
 * Fills the groups of the first fitting pattern into its label: `border-b-2` gives `border-b
 * width`, and `border-2`, which names no side, gives `border width`. A utility that fits no
 * pattern is its own label.
 */
function propertyOf(utility: string) {
  const name = utility.replace(/^[-!]+|!$/g, '')
  const [pattern, property] = properties.find(([begins]) => begins.test(name)) ?? [/^/, name]
  // The pattern has already run in `test`, so none may carry the `g` flag: it would go on from the
  // end of that match and find nothing here.
  return pattern.exec(name)!.reduce((text, part, i) => text.replace(`$${i}`, part ?? ''), property)
}

/**
 * Keyed by the joined text, order included, since `p-0 p-4` and `p-4 p-0` end differently. Entries
 * stay for as long as the module does.
 */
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
        // A colon inside square brackets does not end a condition: `[&_svg]:size-4` splits into
        // `[&_svg]:` and `size-4`.
        const [, conditions = '', utility = ''] = /^((?:[^:[\]]*(?:\[[^\]]*\])?[^:[\]]*:)*)(.+)$/.exec(name) ?? []
        const property = propertyOf(utility)
        // An important class is replaced by another important one only.
        const scope = /^!|!$/.test(utility) ? `${conditions}!` : conditions
        if (taken.has(scope + property)) return false
        // After `p-0` an earlier `pl-8` finds `pl` taken and goes. After `px-2` an earlier `p-4`
        // stays, because `px` does not claim `p`.
        for (const one of [property, ...(shorthands[property] ?? [])]) taken.add(scope + one)
        return true
      })
    result = kept.reverse().join(' ')
    merged.set(text, result)
  }
  return result
}
