/*
 * Checks pasted Drive and Sheet links, guesses a class from a spreadsheet's title, and judges the
 * result of a folder scan. judgeScan passes the titles through guessClassIdFromTitle and
 * isLikelyRaporClassFile, then returns the links to tick, a class id by link, and a message. The
 * link checks stand apart from that and return a message on a fault, else undefined. Nothing here
 * keeps state.
 */
import { driveHost, sheetsHost } from '@/core/installation'

/** A spreadsheet in a folder. Its link tells it from the others. */
export type StagingScanFile = {
  url: string
  title: string
  is_already_staged: boolean
  staged_info?: { nama_kelas: string } | null
}

export function folderLinkFault(link: string) {
  if (link.length < 10) return 'Masukkan tautan folder Google Drive yang valid'
  return link.includes(driveHost) ? undefined : 'Tautan harus merupakan tautan Google Drive yang valid'
}

export function sheetLinkFault(link: string) {
  if (link.length < 10) return 'Masukkan tautan file Google Sheet yang valid'
  const isSheet = link.includes(`${sheetsHost}/spreadsheets`) || link.includes(driveHost)
  return isSheet ? undefined : 'Tautan harus merupakan tautan Google Sheet yang valid'
}

/**
 * A file is ruled out by one of these words anywhere in its title, in upper or lower case, so
 * "Rekap Nilai X" is not ticked.
 */
export const isLikelyRaporClassFile = (title?: string | null) =>
  !/master|rekap|daftar siswa|panduan|jadwal|blanko|template/i.test(title ?? '')

type ClassOption = { value: string; nama_kelas: string }

/**
 * Each pair stands in both directions, because the lookup goes only from the title's code to the
 * class's own.
 */
const aliases: Record<string, string> = { AKL: 'AK', AK: 'AKL', TKJ: 'TJKT', TJKT: 'TKJ', PH: 'PHT', PHT: 'PH' }

/**
 * Expects upper-case text with blanks between the parts: "XII TKJ 2" gives grade XII, code TKJ and
 * number 2. Text that lacks one of the three gives undefined.
 */
function groupIn(text: string) {
  const [, grade, code, number] = /\b(XII|XI|X)\s+([A-Z\d]+)\s+(\d+)\b/.exec(text) ?? []
  return code ? { grade, code, number } : undefined
}

/** By the class's name, else by grade, programme code and number. */
export function guessClassIdFromTitle(title: string | null | undefined, classOptions: ClassOption[]) {
  // An underscore counts as a word character in a pattern, so "XI_TKJ_1" would show no word
  // boundaries until it becomes "XI TKJ 1".
  const text = (title ?? '').toUpperCase().replace(/[-_]/g, ' ')
  const named = classOptions.find(({ nama_kelas }) => {
    const phrase = nama_kelas
      .trim()
      .toUpperCase()
      .replace(/[.*+?^${}()|[\]\\]/g, '\\$&')
      .replace(/\s+/g, '\\s+')
    // The bounds on both sides keep the class "X TKJ 1" from matching in the title "X TKJ 10".
    return phrase && new RegExp(`(^|\\W)${phrase}($|\\W)`).test(text)
  })
  const wanted = groupIn(text)
  if (named || !wanted) return named?.value
  return classOptions.find(({ nama_kelas }) => {
    const own = groupIn(nama_kelas.toUpperCase())
    if (!own || own.grade !== wanted.grade || own.number !== wanted.number) return false
    // For the title "XII TKJ 2", the class "XII TJKT 2" fits by alias although neither code begins
    // with the other. The first fitting class in the list wins, so the order of the options
    // matters.
    return own.code === aliases[wanted.code] || own.code.startsWith(wanted.code) || wanted.code.startsWith(own.code)
  })?.value
}

/** Which files of a scan are ticked, their classes as far as the titles tell, and what the user is told. */
export function judgeScan(files: StagingScanFile[], classOptions: ClassOption[]) {
  // Files that will not be ticked are mapped too, so the mapped count can exceed the ticked one.
  const guesses = files.flatMap(({ url, title }) => {
    const id = guessClassIdFromTitle(title, classOptions)
    return id ? [[url, id] as const] : []
  })
  const reports = files.filter(({ title }) => isLikelyRaporClassFile(title))
  const fresh = reports.filter(({ is_already_staged }) => !is_already_staged)
  // Of 5 reports with 2 fresh ones, just those 2 are ticked. If all or none are fresh, all 5 are,
  // which lets a fully staged folder be fetched again.
  const isMixed = fresh.length > 0 && fresh.length < reports.length
  const others = files.length - reports.length

  function text() {
    const found = `Ditemukan ${files.length} berkas`
    const skipped = others ? `, ${others} berkas non-rapor dilewati` : ''
    const mapped = guesses.length ? `, ${guesses.length} terpetakan ke kelas` : ''
    if (isMixed) return `${found}: ${fresh.length} baru dicentang${skipped}${mapped}.`
    if (others) return `${found} (${reports.length} rapor dicentang${skipped}${mapped}).`
    if (!fresh.length) return `${found} (seluruhnya sudah ada di wadah, siap diperbarui secara idempoten).`
    return `${found} Google Sheet kelas baru (${guesses.length} terpetakan ke kelas).`
  }
  return {
    selected: (isMixed ? fresh : reports).map(({ url }) => url),
    classByUrl: Object.fromEntries(guesses),
    text: text(),
  }
}
