import { useRef } from 'react'

import { dataChanged } from '@/core/cache'
import { allPages } from '@/core/lists'
import { logger } from '@/core/logger'
import { quietly } from '@/core/records'
import { errorText, Failure, isRefusal, orNone } from '@/core/request'
import { correspondenceApi } from '@/office/api'
import type { SuratKeluar } from '@/office/rules'
import type { LetterDetails } from '@/print/pdf/request'

import { isItsSummons, isSameLetter, type LetterEntry } from './rules'

type Entry = { id?: string; nomor_surat: string }
/** The entries made from this page, each under all that its letter says, which is more than the register keeps. */
type Entered = Map<string, Entry>

/**
 * Enters letters in the register, however often they are printed once, and gives their numbers by their ids. Without its
 * number no letter may leave the screen. `details` is what else they say.
 */
export function useLetterRegister() {
  const entered = useRef<Entered>(new Map())
  const queue = useRef<Promise<unknown>>(Promise.resolve())
  return (entries: LetterEntry[], details: LetterDetails = {}) => {
    // One after the other: a second click finds the first one's entries.
    const numbers = queue.current.then(() => enterAll(entries, details, entered.current))
    queue.current = numbers.catch(() => undefined)
    return numbers
  }
}

async function enterAll(entries: LetterEntry[], details: LetterDetails, entered: Entered) {
  const said = Object.entries(details)
    .filter(([, value]) => value)
    .map(String)
    .sort()
  const numbers: Record<string, string> = {}
  let earlier: (SuratKeluar & { id?: string })[] | undefined
  for (const { id, letter } of entries) {
    const content = JSON.stringify([letter, said])
    let entry = entered.get(content)
    if (!entry) {
      const ownIds = [...entered.values()].map((own) => own.id)
      earlier ??= await similarLetters(letter, entries.length)
      entry =
        earlier.find((one) => isItsSummons(one, letter) || (!ownIds.includes(one.id) && isSameLetter(one, letter))) ??
        (await enter(letter))
      entered.set(content, entry)
    }
    numbers[id] = entry.nomor_surat
  }
  return numbers
}

async function enter(letter: SuratKeluar): Promise<Entry> {
  try {
    const { data } = await correspondenceApi.createSuratKeluar(letter)
    void dataChanged('surat-keluar')
    return { id: data?.id, nomor_surat: data?.nomor_surat || letter.nomor_surat }
  } catch (error) {
    logger.error('Failed to auto-record Surat Keluar:', error)
    const text = `Surat belum tercatat di agenda surat keluar, jadi belum dicetak. ${errorText(error, '')}`
    throw new Failure(text.trim(), isRefusal(error) ? { isRefusal: true, status: error.status! } : undefined)
  }
}

/** Not everybody who writes letters may read the register. An entry too many is better than one too few. */
function similarLetters({ nomor_surat, judul }: SuratKeluar, count: number) {
  const search = nomor_surat.includes(' / OUT / ') ? judul.split(' - ')[0] : nomor_surat
  const read = (paging: { page?: number; limit: number }) =>
    correspondenceApi.getSuratKeluar({ search, ...paging }, quietly)
  // One letter of today is among the latest. All companies are written to at one go, and fill more than a page.
  const letters = count > 1 ? allPages(read) : read({ limit: 100 }).then(({ rows }) => rows)
  return letters.catch(orNone)
}
