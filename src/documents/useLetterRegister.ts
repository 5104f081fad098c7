import { useRef } from 'react'
import toast from 'react-hot-toast'

import { dataChanged } from '@/core/cache'
import { logger } from '@/core/logger'
import { quietly } from '@/core/records'
import { correspondenceApi } from '@/office/api'
import type { SuratKeluar } from '@/office/rules'

import { isSameLetter, letterRecord, type GenerationRequest } from './rules'

/** The entries made from this page: each one's id under all that its letter says, which is more than the register keeps. */
type Entered = Map<string, string | undefined>

/** Enters a letter in the register when it leaves the screen, however often it does. Nobody waits for that. */
export function useLetterRegister(module: string) {
  const entered = useRef<Entered>(new Map())
  const queue = useRef(Promise.resolve())
  return (request: GenerationRequest) => {
    const letter = letterRecord(module, request)
    if (!letter) return
    const details = Object.entries(request.eventDetails).filter(([, value]) => value)
    const content = JSON.stringify([letter, request.selectedClassId, details.map(String).sort()])
    // One after the other: a second click finds the first one's entry.
    queue.current = queue.current.then(() => enter(module, letter, content, entered.current))
  }
}

async function enter(module: string, letter: SuratKeluar, content: string, entered: Entered) {
  if (entered.has(content)) return
  const ownIds = [...entered.values()]
  const earlier = (await entriesNumbered(letter.nomor_surat)).filter(({ id }) => !ownIds.includes(id))
  if (earlier.some((entry) => isSameLetter(module, entry, letter))) return
  try {
    const { data } = await correspondenceApi.createSuratKeluar(letter)
    entered.set(content, data?.id)
    void dataChanged('surat-keluar')
    logger.info('Surat Keluar successfully recorded in database!')
  } catch (error) {
    logger.error('Failed to auto-record Surat Keluar:', error)
    toast.error('Surat belum tercatat di agenda surat keluar. Unduh atau cetak lagi untuk mencatatnya.')
  }
}

/** Not everybody who writes letters may read the register. An entry too many is better than one too few. */
const entriesNumbered = (search: string) =>
  correspondenceApi.getSuratKeluar({ search, limit: 100 }, quietly).then(
    ({ rows }) => rows,
    () => [],
  )
