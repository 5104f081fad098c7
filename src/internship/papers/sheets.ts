// How the rows of a list are dealt onto its sheets.

type Capacity = Record<'single' | 'first' | 'middle' | 'last', number>

const capacity = (single: number, first: number, middle: number, last: number): Capacity => ({
  single,
  first,
  middle,
  last,
})

/**
 * The running offset next is shared by the calls of the map, so sizes must stand in page order. A
 * size larger than what is left is harmless, because slice stops at the end: sizes [7] over 3 rows
 * gives one sheet of 3. startIndex is the zero-based place of a sheet's first row in the whole
 * list, from which row numbers can continue.
 */
function dealt<Row>(rows: Row[], sizes: number[]) {
  let next = 0
  return sizes.map((size, place) => {
    const startIndex = next
    next += size
    return { rows: rows.slice(startIndex, next), startIndex, place, isLastPage: place === sizes.length - 1 }
  })
}

const matrixCapacities = { portrait: capacity(5, 7, 10, 6), landscape: capacity(2, 3, 5, 3) }

export function paginatePklMatriksSheets<Row>(rows: Row[], orientation: keyof typeof matrixCapacities) {
  const { first, middle, last } = matrixCapacities[orientation]
  const sizes = [first]
  // The update reads sizes.at(-1) after the push, so left drops by what was just dealt. An empty
  // list skips the loop and still gets one empty sheet.
  for (let left = rows.length - first; left > 0; left -= sizes.at(-1)!) {
    // A remainder too long for the last sheet but within a middle one is halved, so that the
    // signatures get a sheet with rows on it. Portrait with 15 rows: 8 are left after 7, more than
    // 6, giving [7, 4, 4]. With 20 rows it is [7, 10, 3].
    if (left <= last) sizes.push(left)
    else sizes.push(left <= middle ? Math.ceil(left / 2) : middle)
  }
  return dealt(rows, sizes).map(({ rows: items, place: pageIndex, startIndex, isLastPage }) => ({
    pageIndex,
    items,
    startIndex,
    isFirstPage: pageIndex === 0,
    isLastPage,
    hasSignatures: isLastPage,
  }))
}

type SidangLayout = { compact?: boolean; roomy?: boolean; reduced?: boolean }

function sidangCapacity({ compact, roomy, reduced }: SidangLayout) {
  // compact is tested first, so it overrides both roomy and reduced.
  if (compact) return capacity(28, 30, 34, 24)
  if (roomy) return reduced ? capacity(12, 16, 22, 12) : capacity(15, 20, 26, 15)
  return reduced ? capacity(7, 9, 12, 6) : capacity(9, 12, 16, 8)
}

function sidangSizes(count: number, { single, first, middle, last }: Capacity) {
  const half = (rows: number, most: number) => Math.min(Math.ceil(rows / 2), most)
  if (count <= single) return [count]
  if (count <= first + last) return [half(count, first), count - half(count, first)]
  const sizes = [first]
  let left = count - first
  // Full middle pages are dealt only while more than a middle and a last page together remain. By
  // default, 40 rows leave 28 after the first 12; one page of 16 leaves 12, which is split 6 and
  // 6: [12, 16, 6, 6].
  for (; left > middle + last; left -= middle) sizes.push(middle)
  return left > last ? [...sizes, half(left, middle), left - half(left, middle)] : [...sizes, left]
}

export function paginateSidangRows<Row>(rows: Row[], layout: SidangLayout = {}) {
  const sizes = sidangSizes(rows.length, sidangCapacity(layout))
  return dealt(rows, sizes).map(({ rows: pageItems, place, startIndex, isLastPage }) => ({
    pageNumber: place + 1,
    totalPages: sizes.length,
    pageItems,
    isFirstPage: place === 0,
    isLastPage,
    startIndex,
  }))
}
