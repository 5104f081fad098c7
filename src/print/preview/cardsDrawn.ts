import { keepCardFont } from './cardFont'

const find = (part: string) => [...document.querySelectorAll<HTMLImageElement>(`#print-card-overlay-portal ${part}`)]
const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))

/** Waits for the cards of the print overlay. Photos that a weak network keeps back for too long are left out. */
export async function cardsDrawn(patience = 10_000) {
  const end = Date.now() + patience
  const isDrawn = () => !find('[aria-busy=true]').length && find('img').every(({ complete }) => complete)
  const font = keepCardFont().catch(() => undefined)
  while (!isDrawn() && Date.now() < end) await wait(100)
  if (find('[data-missing-card]').length) throw new Error('The cards were not drawn in time.')
  await Promise.race([font, wait(1000)])
}
