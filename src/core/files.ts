import { isNativeApp } from './phone'
import { inSession, sessionSignal } from './work'

/** Hands a finished file to the user, as a download or, in the phone app, through the phone's share sheet. */
export async function saveFile(file: Blob, name: string) {
  // "Adi Saputra, S.T." brings a dot of its own.
  const safeName = name.replace(/[\\/:*?"<>|]+/g, '_').replace(/\.+(?=\.\w+$)/, '')
  // The app's web view drops downloads without a word.
  if (isNativeApp()) return share(file, safeName)
  const url = URL.createObjectURL(file)
  Object.assign(document.createElement('a'), { href: url, download: safeName }).click()
  setTimeout(() => URL.revokeObjectURL(url), 60_000) // the browser may still be reading
}

/** Types that are named otherwise than their files end. */
const endings = [
  [/wordprocessing/, 'docx'],
  [/spreadsheet/, 'xlsx'],
  [/presentation/, 'pptx'],
  [/msword/, 'doc'],
  [/ms-excel/, 'xls'],
  [/ms-powerpoint/, 'ppt'],
  [/plain/, 'txt'],
  [/octet-stream/, undefined],
] as const

/** Browsers add a missing ending by themselves; the phone's other apps know a file by nothing else. */
export function withEnding(name: string, type: string) {
  const known = endings.find(([kind]) => kind.test(type))
  const ending = known ? known[1] : /\/(\w+)/.exec(type)?.[1]
  // Documents bear their owners' names: "S.Kom" is no ending.
  const hasOne = /\.[a-z][a-z\d]{2,3}$/.test(name) || name.toLowerCase().endsWith(`.${ending}`)
  return ending && !hasOne ? `${name}.${ending}` : name
}

async function share(file: Blob, name: string) {
  const [{ Directory, Filesystem }, { Share }] = await Promise.all([
    import('@capacitor/filesystem'),
    import('@capacitor/share'),
  ])
  const data = (await readAsDataUrl(file)).replace(/^.*,/, '')
  const { uri } = await Filesystem.writeFile({ path: withEnding(name, file.type), data, directory: Directory.Cache })
  await Share.share({ files: [uri] }).catch((error: unknown) => {
    const isClosed = error instanceof Error && /cancel/i.test(error.message)
    if (!isClosed) throw error
  })
}

export const readAsDataUrl = (file: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.addEventListener('load', () => resolve(reader.result as string))
    reader.addEventListener('error', () => reject(reader.error))
    reader.readAsDataURL(file)
  })

/** Office programs on Windows save plain text in a code of their own. */
export async function readTextFile(file: Blob) {
  const bytes = await file.arrayBuffer()
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes)
  } catch {
    return new TextDecoder('windows-1252').decode(bytes)
  }
}

/** What a tab can show without running anything: a drawing or page from outside would run as part of the application. */
const isHarmless = ({ type }: Blob) => /^(application\/pdf|image\/(png|jpeg|webp|gif))\b/.test(type)

/** A tab for something that is yet to come. It closes with the session, unless it is kept by then. */
export function openWaitingTab() {
  const tab = isNativeApp() ? null : window.open('', '_blank')
  const session = sessionSignal()
  const close = () => tab?.close()
  session.addEventListener('abort', close)
  return { tab, keep: () => session.removeEventListener('abort', close) }
}

/**
 * Shows a file in a tab of its own as soon as it is there. To be called within the click: browsers block a tab that is
 * opened later. Where no tab can show it, the file is saved.
 */
export async function openFile(file: Promise<Blob>, name: string, waiting = { title: name, text: 'Memuat berkas...' }) {
  const { tab, keep } = openWaitingTab()
  if (tab) Object.assign(tab.document, { title: waiting.title }).body.textContent = waiting.text
  try {
    const blob = await inSession(file)
    keep()
    if (!tab || !isHarmless(blob)) {
      tab?.close()
      return await saveFile(blob, name)
    }
    const url = URL.createObjectURL(blob)
    tab.location.replace(url)
    // Whoever saves the file from its tab reads it once more.
    const watch = setInterval(() => {
      if (!tab.closed) return
      clearInterval(watch)
      URL.revokeObjectURL(url)
    }, 10_000)
  } catch (error) {
    tab?.close()
    throw error
  }
}
