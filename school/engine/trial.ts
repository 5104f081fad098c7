import { writeXlsx } from 'hucre'

import { openSchool } from './school.ts'

type Settings = Partial<Parameters<typeof openSchool>[0]>

/** A new practice school for a test, and ways to ask it things without a page. */
export function openTrial(settings: Settings = {}) {
  const mails: string[][] = []
  const live = { announce: () => {}, online: () => [] }
  const mail = (...letter: string[]) => void mails.push(letter)
  const school = openSchool({ file: ':memory:', password: 'rahasia', live, mail, ...settings })

  async function send(token: string, method: string, path: string, data?: object) {
    const isForm = data instanceof FormData
    const headers = { Authorization: `Bearer ${token}`, ...(!isForm && { 'Content-Type': 'application/json' }) }
    const body = isForm ? data : data && JSON.stringify(data)
    const response = await school.app.request(`/api/${path}`, { method, headers, ...(body && { body }) })
    return { status: response.status, ...(await response.json()) }
  }
  const login = (name: string, password = 'rahasia') =>
    send('', 'POST', 'auth/login', {
      email: /\W/.test(name) || /\d/.test(name) ? name : `${name}@sekolah.test`,
      password,
    })
  /** Signs in and asks in one go; nobody is an empty name. */
  const ask = async (who: string, method: string, path: string, data?: object) =>
    send(who && (await login(who)).data.token, method, path, data)

  /** Sends these rows as a spreadsheet. */
  async function upload(who: string, path: string, rows: unknown[][]) {
    const book = await writeXlsx({ sheets: [{ name: 'Data', rows: rows as string[][] }] })
    const form = new FormData()
    form.append('file', new File([new Uint8Array(book)], 'data.xlsx'))
    return ask(who, 'POST', path, form)
  }
  return { school, records: school.store.of('cakrawala'), mails, send, login, ask, upload }
}
