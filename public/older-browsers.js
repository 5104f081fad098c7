// What Safari before 17 and Chrome before 120 lack of the functions that the application uses. The page shell loads this
// ahead of everything else, and only there.
;(() => {
  const add = (owner, functions) => {
    for (const [name, value] of Object.entries(functions)) {
      if (!owner[name]) Object.defineProperty(owner, name, { value, writable: true, configurable: true })
    }
  }
  add(URL, {
    canParse(address, base) {
      try {
        return !!new URL(address, base)
      } catch {
        return false
      }
    },
  })
  add(Array.prototype, {
    toSorted(compare) {
      return [...this].sort(compare)
    },
    toReversed() {
      return [...this].reverse()
    },
    toSpliced(...change) {
      const copy = [...this]
      copy.splice(...change)
      return copy
    },
    with(index, value) {
      const copy = [...this]
      const place = index < 0 ? copy.length + index : index
      if (!(place in copy)) throw new RangeError('Invalid index')
      copy[place] = value
      return copy
    },
  })
})()
