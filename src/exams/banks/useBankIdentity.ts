import { useState } from 'react'

import { getTenantToday } from '@/core/time'
import type { BankSoal } from '@/exams/rules'

import { isMadeTitle } from './rules'

export const drawnCode = (prefix: string) =>
  `${prefix}-${getTenantToday().slice(0, 4)}-${1000 + Math.floor(Math.random() * 9000)}`

/** The form's second step: a bank's code and title, of which the form proposes some, and its settings. */
export function useBankIdentity(bank?: BankSoal) {
  const [proposed, setProposed] = useState(() => ({
    kode_bank: drawnCode('CBT'),
    judul: bank && isMadeTitle(bank) ? bank.judul : '',
  }))
  const [identity, setIdentity] = useState(() => ({
    kode_bank: bank?.kode_bank ?? proposed.kode_bank,
    judul: bank?.judul ?? '',
    alokasi_menit: String(bank?.alokasi_menit ?? 60),
    acak_soal: bank?.acak_soal ?? true,
    acak_opsi: bank?.acak_opsi ?? true,
  }))
  const [opened] = useState(identity)
  const rename = (changes: Partial<typeof identity>) => setIdentity((now) => ({ ...now, ...changes }))
  return {
    identity,
    rename,
    isChanged: identity !== opened,
    proposedCode: proposed.kode_bank,
    proposeCode(kode_bank: string) {
      setProposed((now) => ({ ...now, kode_bank }))
      rename({ kode_bank })
    },
    /** What somebody has typed stays, also around the title that was proposed before. */
    proposeTitle(judul: string) {
      const typed = identity.judul.trim()
      setProposed((now) => ({ ...now, judul }))
      rename({ judul: typed && proposed.judul ? typed.replace(proposed.judul, () => judul) : typed || judul })
    },
  }
}
