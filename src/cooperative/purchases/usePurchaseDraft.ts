/*
 * Keeps one unfinished purchase in the browser's localStorage. The form saves or loads it, and
 * calls settle once the draft is done with. A ref remembers the exact stored text, which lets
 * settle tell this form's draft from one written since by another tab.
 */
import { useRef } from 'react'
import toast from 'react-hot-toast'

import { cleanProduct } from '@/cooperative/products/api'

import { blankPurchase, type CoopPurchaseDraft, type Purchase } from './rules'

const KEY = 'kelvora_coop_purchase_draft'

function readDraft(stored: string): CoopPurchaseDraft {
  const { items, ...fields } = JSON.parse(stored) as Partial<CoopPurchaseDraft>
  // Empty, null and 0 values are dropped so that the blank purchase shows through: an empty
  // payment method becomes CASH.
  const given = Object.fromEntries(Object.entries(fields).filter(([, value]) => value))
  const lines = (items ?? []).map((line) => ({ ...line, product: cleanProduct(line.product) }))
  return { ...blankPurchase, savedAt: '', ...given, items: lines }
}

/** The one unfinished purchase that a device keeps. */
export function usePurchaseDraft() {
  /** What this form was loaded from or stored as. Any other draft is somebody else's work. */
  const own = useRef<string>(undefined)

  /** Gives whether it is stored. */
  function save(purchase: Purchase) {
    if (!purchase.items.length) return !toast.error('Pilih minimal satu barang untuk disimpan sebagai draft')
    const draft = JSON.stringify({
      ...purchase,
      shippingFee: purchase.shippingFee ?? 0,
      savedAt: new Date().toISOString(),
    })
    try {
      localStorage.setItem(KEY, draft)
    } catch {
      return !toast.error('Draft tidak dapat disimpan di perangkat ini')
    }
    own.current = draft
    return !!toast.success('Draft pembelian berhasil disimpan', { icon: '📋' })
  }

  function load(): Purchase | undefined {
    try {
      const stored = localStorage.getItem(KEY)
      if (!stored) return void toast.error('Tidak ada draft pembelian tersimpan')
      const { savedAt: _savedAt, ...purchase } = readDraft(stored)
      // Set after readDraft, so a draft that cannot be parsed is not taken as this form's own.
      own.current = stored
      toast.success('Draft pembelian berhasil dimuat')
      return purchase
    } catch (error) {
      console.error(error)
      return void toast.error('Gagal membaca draft pembelian')
    }
  }

  function settle() {
    // The text includes savedAt, so even equal purchases saved at different moments differ.
    // Without a save or load before, nothing is removed.
    if (own.current && localStorage.getItem(KEY) === own.current) localStorage.removeItem(KEY)
    own.current = undefined
  }

  return { save, load, settle }
}
