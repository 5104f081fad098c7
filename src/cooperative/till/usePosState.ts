import { useQuery } from '@tanstack/react-query'
import { useMemo, useState } from 'react'
import toast from 'react-hot-toast'

import { memberQueries } from '@/cooperative/members/queries'
import { isPin, officerName, type CoopMember } from '@/cooperative/members/rules'
import { productWithCode, unitsForSale, type CoopProduct } from '@/cooperative/products/rules'
import type { CoopSale, PaymentMethod } from '@/cooperative/receipts/rules'
import { afterVoucher } from '@/cooperative/vouchers/rules'
import { isRefusal } from '@/core/client'
import { errorText } from '@/core/request'
import { useAuthStore } from '@/core/session'

import { backToSearch } from './keys'
import { cartTotal, withQuantity } from './rules'
import { changeBasket, emptyBasket, holdBasket, useTill } from './state'
import { useCheckout } from './writes'

type Payment = { paymentMethod: PaymentMethod; cashReceived: number | null; pin: string }

type TillDialog = 'payment' | 'held' | 'register' | 'teller'

const blankPayment: Payment = { paymentMethod: 'CASH', cashReceived: null, pin: '' }

export function updateQty(product: CoopProduct, qty: number) {
  const { cart } = useTill.getState().basket
  const isMore = qty > (cart.find(({ id }) => id === product.id)?.qty ?? 0)
  if (isMore && qty > unitsForSale(product))
    return void toast.error(`Stok ${product.name} hanya ${product.stock} ${product.unit}.`, { id: 'stock' })
  const changed = withQuantity(cart, product, qty)
  // Out of sight, the voucher of an emptied cart would go to the next customer.
  changeBasket({ cart: changed, ...(!changed.length && { appliedVoucher: null, voucherCode: '' }) })
}

/** It stands outside the hook and never changes, so that no product's card is drawn again for it. */
export const addToCart = (product: CoopProduct) =>
  updateQty(product, (useTill.getState().basket.cart.find(({ id }) => id === product.id)?.qty ?? 0) + 1)

export function setSelectedMember(selectedMember: CoopMember | null) {
  const owner = useTill.getState().basket.appliedVoucher?.memberId
  const isSomebodyElses = owner && owner !== selectedMember?.id
  changeBasket({ selectedMember, ...(isSomebodyElses && { appliedVoucher: null, voucherCode: '' }) })
}

/** Stock and balance are the server's to judge: after a lost answer both are lower already, and the retry must pass. */
function paymentProblem({ paymentMethod, cashReceived, pin }: Payment, total: number) {
  if (paymentMethod === 'SAVING') return isPin(pin) ? undefined : 'PIN transaksi harus 6 digit angka.'
  return (cashReceived ?? 0) < total ? 'Uang tunai yang diterima kurang dari total belanja.' : undefined
}

export type Till = ReturnType<typeof usePosState>

export function usePosState(products?: CoopProduct[]) {
  const { basket, heldCarts } = useTill()
  const { appliedVoucher } = basket
  const [dialog, show] = useState<TillDialog>()
  function open(next?: TillDialog) {
    show(next)
    // The last sale may still be here: a tablet that is turned hides its end.
    if (next === 'payment') setLastSaleRecord(undefined)
    if (!next) backToSearch()
  }
  const [payment, setPayment] = useState(blankPayment)
  const [problem, setProblem] = useState<string>()
  const [lastSaleRecord, setLastSaleRecord] = useState<CoopSale>()
  const checkout = useCheckout()

  const buyerId = basket.selectedMember?.id
  // With an emptied cart the customer has gone.
  const served = basket.cart.length > 0 && (buyerId ?? 'guest')
  const [lastServed, setLastServed] = useState(served)
  function resetPayment() {
    setPayment(blankPayment)
    setProblem(undefined)
  }
  if (lastServed !== served) {
    setLastServed(served)
    resetPayment()
  }

  // Prices and balances move while a cart waits.
  const byId = useMemo(() => new Map(products?.map((product) => [product.id, product])), [products])
  const cart = basket.cart.map((line) => ({ ...line, ...byId.get(line.id) }))
  const sameNumber = useQuery({ ...memberQueries.search(basket.selectedMember?.memberNo ?? ''), enabled: !!buyerId })
  const selectedMember = sameNumber.data?.find(({ id }) => id === buyerId) ?? basket.selectedMember
  const totalAmount = cartTotal(cart)
  const discountedTotal = afterVoucher(totalAmount, appliedVoucher)

  async function submitCheckout() {
    const wrong = paymentProblem(payment, discountedTotal)
    setProblem(wrong)
    if (wrong || checkout.isPending) return
    const { paymentMethod, cashReceived, pin } = payment
    try {
      const sale = await checkout.mutateAsync({
        items: cart.map(({ id, qty }) => ({ productId: id, quantity: qty })),
        memberId: buyerId,
        voucherCode: appliedVoucher?.code,
        paymentMethod,
        ...(paymentMethod === 'CASH' ? { cashAmount: cashReceived ?? 0 } : { pin }),
      })
      changeBasket(emptyBasket)
      resetPayment()
      setLastSaleRecord({ ...sale, cashierName: officerName(useAuthStore.getState().user, 'Kasir') })
    } catch (error) {
      const isRefused = isRefusal(error)
      // It may have been wrong, and behind its six digits no key of the next one would count.
      if (isRefused) setPayment((now) => ({ ...now, pin: '' }))
      const unanswered =
        'Jawaban server tidak diterima. Transaksi mungkin sudah tercatat: periksa Laporan Penjualan sebelum menekan lagi.'
      setProblem(isRefused ? errorText(error, 'Transaksi gagal.') : unanswered)
    }
  }

  return {
    cart,
    selectedMember,
    appliedVoucher,
    voucherCode: basket.voucherCode,
    heldCarts,
    totalAmount,
    discountedTotal,
    ...payment,
    changePayment: (change: Partial<Payment>) => {
      setPayment({ ...payment, ...change })
      setProblem(undefined)
    },
    resetPayment,
    /**
     * An article is scanned into some field: it joins the cart, and what its code has typed is taken back. A code that no
     * article has is told where it is sure to be one, and the field takes none of its own.
     */
    takeScanned: (code: string, takeBack: () => void, isSure = false) => {
      const product = productWithCode(products, code)
      if (!product && !isSure) return false
      if (checkout.isPending) return !!toast.error('Transaksi ini masih diproses. Pindai lagi setelah selesai.')
      takeBack()
      // Typed into a quantity, its digits have asked for more than there is.
      toast.remove('stock')
      if (product) addToCart(product)
      else toast.error(`Barang dengan kode ${code} tidak ditemukan.`)
      return true
    },
    problem,
    processing: checkout.isPending,
    submitCheckout,
    lastSaleRecord,
    nextCustomer: () => {
      setLastSaleRecord(undefined)
      open(undefined)
    },
    handleHoldCart: () => {
      holdBasket()
      resetPayment()
      toast.success('Keranjang ditahan')
    },
    dialog,
    open,
  }
}
