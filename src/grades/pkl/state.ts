import { useState } from 'react'
import toast from 'react-hot-toast'

import { useAuthStore } from '@/core/session'
import { recall, remember } from '@/core/storage'

import type { SertifikatPklPrintOptions } from './rules'

let chosen: { userId?: string; options: SertifikatPklPrintOptions } = { options: {} }

const userId = () => useAuthStore.getState().user?.id

/** What the user has chosen in the certificate's dialog. It is kept in memory, and for that user alone. */
export const getSertifikatPklPrintOptions = () => (chosen.userId === userId() ? chosen.options : {})

export function setSertifikatPklPrintOptions(options: SertifikatPklPrintOptions) {
  chosen = { userId: userId(), options }
}

const RIGHT_LOGO = 'kelvora_sertifikat_logo_kanan'

const readSwitch = () => recall(RIGHT_LOGO) === true

/** Whether certificates carry the school's logo on the right, on this device. */
export function useRightLogo() {
  const [showLogoKananSertifikat, setShown] = useState(readSwitch)
  function toggleShowLogoKananSertifikat() {
    const isShown = !showLogoKananSertifikat
    setShown(isShown)
    remember(RIGHT_LOGO, isShown)
    toast(`Logo Kanan Sertifikat PKL: ${isShown ? 'AKTIF (ON)' : 'NONAKTIF (OFF)'}`)
  }
  return { showLogoKananSertifikat, toggleShowLogoKananSertifikat }
}
