import { useState, type ComponentProps } from 'react'
import toast from 'react-hot-toast'

import { academicQueries } from '@/academic/queries'
import { studentCardConfigApi } from '@/attendance/cards/api'
import { computeCardSheetLayout, savedPrintLayout } from '@/attendance/cards/rules'
import { cache } from '@/core/cache'
import { logger } from '@/core/logger'
import { myTenantQuery } from '@/core/tenant'
import { cardsDrawn } from '@/print/preview/cardsDrawn'
import { PrintOverlay } from '@/print/preview/PrintOverlay'
import type { Guru } from '@/teachers/rules'

import { staffCard } from './employeeCard'

type Job = Omit<ComponentProps<typeof PrintOverlay>, 'isPrinting'>

/** The person on the card, with the server's field names. */
export type CardHolder = Pick<Guru, 'id' | 'nama_guru'>

/** The card has a design of its own for what is missing. */
const orNone = (error: unknown) => {
  logger.warn('Card is printed without:', error)
  return null
}

async function jobFor(person: CardHolder): Promise<Job> {
  const [profile, stored, tenant] = await Promise.all([
    cache.fetchQuery(academicQueries.sekolah()).catch(orNone),
    studentCardConfigApi.getConfig().catch(orNone),
    cache.fetchQuery(myTenantQuery()).catch(orNone),
  ])
  const config = staffCard({ stored, profile, tenant })
  const sheet = computeCardSheetLayout(config.template, savedPrintLayout(stored ?? {}))
  return { config, ...sheet, sekolah: profile ?? { nama: '', alamat: '' }, pages: [[person]] }
}

const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))

/** Prints one person's employee card. `sheets` are what the browser prints, and belong into the screen. */
export function useEmployeeCard() {
  const [job, setJob] = useState<Job>()
  const [isPrinting, setPrinting] = useState(false)

  async function printEmployeeCard(person: CardHolder) {
    setPrinting(true)
    try {
      setJob(await jobFor(person))
      await wait(500)
      await cardsDrawn()
      // Phones print after the call has returned.
      addEventListener('afterprint', () => setJob(undefined), { once: true })
      window.print()
    } catch (error) {
      logger.error('Card was not printed:', error)
      setJob(undefined)
      toast.error('Gagal memuat konfigurasi cetak kartu')
    }
    setPrinting(false)
  }
  return {
    print: (person: CardHolder) => void printEmployeeCard(person),
    isPrinting,
    sheets: job && <PrintOverlay isPrinting {...job} />,
  }
}
