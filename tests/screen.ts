import { screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { onTestFinished, vi } from 'vitest'

// What people do on a screen, in the words that all screen tests share. Each waits for what it needs. They look for
// texts and labels: on a page with a table, a look for a role takes jsdom up to a second.

type Text = string | RegExp

export const user = userEvent.setup()

/** Presses what shows this text, once it is no longer greyed out, as buttons are that save. */
export const press = async (text: Text) =>
  user.click(await screen.findByText(text, { ignore: ':disabled, :disabled *' }))

/** Presses what has this label, as icon buttons do. */
export const pressLabel = async (label: Text) =>
  user.click(await screen.findByLabelText(label, { selector: ':not(:disabled)' }))

/** Replaces what a field holds. The text may end with a key, such as `{Enter}`. */
export async function fillIn(label: Text, text: string) {
  const field = await screen.findByLabelText(label)
  await user.clear(field)
  if (text) await user.type(field, text)
}

/** Chooses in a plain or a searchable select. */
export async function choose(label: Text, option: Text) {
  const field = await screen.findByLabelText(label, { selector: ':is(select, [role=combobox]):enabled' })
  if (field instanceof HTMLSelectElement) return user.selectOptions(field, await within(field).findByText(option))
  await user.click(field)
  return user.click(await screen.findByText(option, { selector: '[role=option], [role=option] *' }))
}

const findRow = async (text: Text) =>
  (await screen.findByText(text, { selector: 'td, td *, main li *' })).closest<HTMLElement>('tr, li')!

/** The row that shows this text, or its card on a phone. */
export const row = async (text: Text) => within(await findRow(text))

/** What the rows of a table show in one column, from top to bottom. */
export function column(head: string) {
  const cell = screen.getByText(head, { selector: 'th, th *' }).closest('th')!
  return Array.from(cell.closest('table')!.tBodies[0]!.rows, ({ cells }) => cells[cell.cellIndex]!.textContent)
}

/** Does something with a row, whether a button or the row's menu offers it. */
export async function rowAction(text: Text, action: string) {
  const found = await row(text)
  const button = found.queryByLabelText((label) => label.startsWith(`${action} `), { selector: 'button' })
  if (button) return user.click(button)
  await user.click(found.getByLabelText(/^Aksi lain /))
  return user.click(await screen.findByText(action, { selector: '[role=menuitem]' }))
}

/** Everything that a row offers: the labels of its controls, then the entries of its menu. */
export async function rowActions(text: Text) {
  const controls = Array.from((await findRow(text)).querySelectorAll('button'))
  const menu = controls.find((control) => control.getAttribute('aria-haspopup') === 'menu')
  const labels = controls.filter((control) => control !== menu).map(nameOf)
  if (!menu) return labels
  await user.click(menu)
  const entries = Array.from(document.querySelectorAll('[role=menuitem]'), nameOf)
  await user.keyboard('{Escape}')
  return [...labels, ...entries]
}

const nameOf = (control: Element) => control.getAttribute('aria-label') ?? control.textContent.trim()

/** Answers the open confirmation. */
export const answer = async (text: Text) =>
  user.click(await screen.findByText(text, { selector: '[role=alertdialog] button' }))

/** Waits until nothing shows this text any more. A button that has only changed it while it saves is not gone. */
export const gone = (text: Text) =>
  waitFor(() => {
    const isSaving = screen.queryAllByText('Menyimpan...', { selector: 'button, button *' }).length > 0
    if (isSaving || screen.queryAllByText(text).length) throw new Error(`"${String(text)}" is still shown.`)
  })

/** Makes the window a phone's for this test. It comes before `openApp`. */
export function onPhone() {
  const width = innerWidth
  window.innerWidth = 360
  onTestFinished(() => void (window.innerWidth = width))
}

/** From here on keys come as fast as a scanner or card reader types them, on any machine. Gives the pause before a code. */
export function atReaderSpeed() {
  let now = 0
  vi.spyOn(Event.prototype, 'timeStamp', 'get').mockImplementation(() => (now += 1))
  return () => void (now += 250)
}
