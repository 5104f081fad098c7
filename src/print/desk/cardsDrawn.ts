const overlay = '#print-card-overlay-portal'
const find = (part: string) => [...document.querySelectorAll<HTMLImageElement>(`${overlay} ${part}`)]
const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))

/** Waits for the cards of the print overlay. Photos that a weak network keeps back for too long are left out. */
export async function cardsDrawn(patience = 10_000) {
  const end = Date.now() + patience
  while (Date.now() < end && (find('[aria-busy=true]')[0] || find('img').some(({ complete }) => !complete)))
    await wait(100)
  if (find('[data-missing-card]')[0]) throw new Error('The cards were not drawn in time.')
  await Promise.race([Promise.allSettled(find('img').map((picture) => picture.decode())), wait(1000)])
}
