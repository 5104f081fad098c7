/** How long a layout is given to come to rest before it is captured. */
const SETTLING = 120

/**
 * Takes a sheet as it stands once its layout has settled. As a rule nothing moves any more, so it is taken during the
 * wait, and only taken again if it has changed meanwhile.
 */
export async function takeWhenSettled<Taken>(sheet: HTMLElement, take: () => Promise<Taken>) {
  const settled = new Promise((resolve) => setTimeout(resolve, SETTLING))
  if (mayChangeUnseen(sheet)) return settled.then(take)

  let hasChanged = false
  const watch = new MutationObserver(() => (hasChanged = true))
  watch.observe(sheet, { subtree: true, childList: true, characterData: true, attributes: true })
  const size = sizeOf(sheet)
  const [early] = await Promise.all([take(), settled]).finally(() => watch.disconnect())
  return hasChanged || sizeOf(sheet) !== size ? take() : early
}

/** A picture arrives, a canvas is drawn on and an animation runs without any change to the elements. */
const mayChangeUnseen = (sheet: HTMLElement) =>
  [...sheet.querySelectorAll('img')].some(({ complete }) => !complete) ||
  !!sheet.querySelector('canvas') ||
  !!sheet.getAnimations?.({ subtree: true }).length

function sizeOf(sheet: HTMLElement) {
  const { width, height } = sheet.getBoundingClientRect()
  return `${width} ${height}`
}
