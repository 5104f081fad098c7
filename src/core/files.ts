import { isNativeApp } from './phone'

/** Hands a finished file to the user, as a download or, in the phone app, through the phone's share sheet. */
export async function saveFile(file: Blob, name: string) {
  const safeName = name.replace(/[\\/:*?"<>|]+/g, '_')
  // The app's web view drops downloads without a word.
  if (isNativeApp()) return share(file, safeName)
  const url = URL.createObjectURL(file)
  Object.assign(document.createElement('a'), { href: url, download: safeName }).click()
  setTimeout(() => URL.revokeObjectURL(url), 60_000) // the browser may still be reading
}

async function share(file: Blob, name: string) {
  const [{ Directory, Filesystem }, { Share }] = await Promise.all([
    import('@capacitor/filesystem'),
    import('@capacitor/share'),
  ])
  const data = (await readAsDataUrl(file)).replace(/^.*,/, '')
  const { uri } = await Filesystem.writeFile({ path: name, data, directory: Directory.Cache })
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
