/*
 * Takes one member's payment or withdrawal from the filled form to the receipt, and guards against
 * booking it twice when an answer is lost. UnifiedPaymentPanel holds what was sent and when its
 * answer was lost; PaymentForm holds what the teller has entered. While a payment is sent, its
 * member and bill are frozen in place of the live reading. After a lost answer, a newer reading
 * must arrive before the next press can go on, and that reading is compared with the frozen bill.
 * A receipt, once set, replaces the form.
 */
import { useId, useState, type FormEvent } from 'react'

import type { CoopLoan } from '@/cooperative/loans/rules'
import { officerName } from '@/cooperative/members/rules'
import { useMoneyOnly } from '@/cooperative/savings/useMoneyOnly'
import { endAttemptsAbove } from '@/core/attempts'
import { logger } from '@/core/logger'
import { isRefusal } from '@/core/request'
import { useAuthStore } from '@/core/session'
import { AppButton } from '@/ui/controls/AppButton'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'

import { DepositFields } from './DepositFields'
import { PostingSuccess } from './PostingSuccess'
import {
  billOf,
  bookedOf,
  counterReducer,
  owedIn,
  postingOf,
  preselection,
  problemOf,
  withoutPaid,
  type Bill,
  type CounterForm,
  type CounterStep,
  type Customer,
  type TellerReceipt,
  type UnifiedPaymentRequest,
  type UnifiedPaymentResult,
} from './rules'
import { WithdrawalFields } from './WithdrawalFields'

type Props = {
  member: Customer
  memberLoans: CoopLoan[]
  /** When these were read, and how they are read again. */
  readAt: number
  /**
   * Called when the teller presses again after a lost answer and the reading at hand is not newer
   * than the loss.
   */
  onReadAgain: () => void
  canWithdraw: boolean
  onCancel: () => void
  onResetMember: () => void
  /** Tells the teller by itself when it fails. */
  onProcessUnifiedPayment: (request: UnifiedPaymentRequest) => Promise<UnifiedPaymentResult>
  isProcessing: boolean
}

/** One member's transaction at the counter: deposits with an instalment, or a withdrawal. */
export function UnifiedPaymentPanel(all: Props) {
  // The served member is the latest reading; the member used further down may be the frozen one.
  const { member: served, memberLoans, readAt, onReadAgain, onProcessUnifiedPayment, ...props } = all
  const user = useAuthStore((session) => session.user)
  const [receipt, setReceipt] = useState<TellerReceipt>()
  const [problem, setProblem] = useState<string>()
  // A payment whose answer was lost is read anew, and may be in the accounts by then. Pressed again, it must be the same
  // payment all the same: neither the next instalment nor this one twice.
  const [sent, setSent] = useState<{ member: Customer; bill: Bill }>()
  // With sent set, a new reading leaves the form below untouched. Clearing sent lets the live bill
  // through again.
  const { member, bill } = sent ?? { member: served, bill: billOf(served, memberLoans) }
  // Once something is changed it is another payment, which must not repeat what the lost one may have booked.
  const [lostAt, setLostAt] = useState<number>()

  // The order matters: first a reading newer than the loss, then the check of the form, then the
  // comparison with the accounts, and only then the sending.
  async function submit(form: CounterForm) {
    // Both are times in milliseconds. With an answer lost at 5000, a reading of 4000 or 5000 may
    // predate the booking and is asked for again; one of 7000 goes on.
    if (lostAt && readAt <= lostAt) {
      onReadAgain()
      return setProblem(UNSURE)
    }
    // The accounts have told what became of it, so the same is a new payment now.
    if (lostAt && !sent) endAttemptsAbove('/cooperative/teller/')
    // A text means the form cannot be posted; it is shown in the dialog and nothing is sent.
    const found = problemOf(member, bill, form)
    if (found) return setProblem(found)
    const posting = postingOf(member, bill, form)
    // Takes a partial result, because a payment recognised from the accounts has a time but no
    // receipt number, which is then printed as "-".
    const finish = ({ receiptNumber = '-', timestamp }: Partial<UnifiedPaymentResult>) =>
      setReceipt({
        ...posting.receipt,
        receiptNumber,
        date: timestamp || new Date().toISOString(),
        memberName: member.name || 'Anggota Koperasi',
        memberNo: member.memberNo || '-',
        operatorName: officerName(user, 'Operator Loket'),
      })
    // Here sent is still set, so nothing but the cash was changed since the loss and this is the
    // same payment. Found fully booked, it gets its receipt without being sent again; found not
    // booked, it falls through and is sent once more.
    if (lostAt && sent) {
      // The accounts tell what has become of it.
      const booked = bookedOf(form, sent.bill, billOf(served, memberLoans))
      if (booked !== 'none') endAttemptsAbove('/cooperative/teller/')
      if (booked === 'all') return finish({ timestamp: new Date(lostAt).toISOString() })
      // The live bill takes over while lostAt stays set, so PaymentForm removes what is already
      // paid and tells the teller, who then decides about the rest.
      if (booked === 'some') return setSent(undefined)
    }
    // Set before the request leaves, so a reading that arrives while it runs cannot change the
    // bill under it.
    setSent({ member, bill })
    setLostAt(undefined)
    try {
      const result = await onProcessUnifiedPayment(posting.request)
      if (result.success) finish(result)
    } catch (error) {
      // A refusal is a definite answer, so the live bill may return. After any other error the
      // outcome is unknown: the frozen bill stays and the time of the loss is noted.
      if (isRefusal(error)) setSent(undefined)
      else setLostAt(Date.now())
      logger.error('Unified payment failed', error)
    }
  }

  if (receipt) return <PostingSuccess receipt={receipt} onDone={props.onCancel} />
  return (
    <>
      <PaymentForm
        {...props}
        member={member}
        bill={bill}
        isUnsure={!!lostAt}
        onChange={() => setSent(undefined)}
        onSubmit={submit}
      />
      {problem && <Refusal text={problem} onClose={() => setProblem(undefined)} />}
    </>
  )
}

/**
 * The reading it mentions has been started just before this text is shown.
 */
const UNSURE =
  'Jawaban atas transaksi sebelumnya tidak sampai, jadi belum diketahui apakah sudah tercatat. Rekening anggota sedang dibaca lagi: periksa, lalu coba kembali.'

type FormProps = Omit<Props, 'memberLoans' | 'readAt' | 'onReadAgain' | 'onProcessUnifiedPayment'> & {
  bill: Bill
  /** Nobody knows whether the last payment was booked, until the bill shows it. */
  isUnsure: boolean
  /** It is another payment now. */
  onChange: () => void
  onSubmit: (form: CounterForm) => Promise<void>
}

const modes = [
  { id: 'DEPOSIT_AND_BILL', label: 'Setor & Bayar' },
  { id: 'WITHDRAWAL', label: 'Tarik Tunai' },
] as const

/**
 * The entries live here and not in the fields, so they outlast a change of tab and a refused
 * payment.
 */
function PaymentForm({ member, bill, isUnsure, canWithdraw, isProcessing, onChange, onSubmit, ...exits }: FormProps) {
  const [form, setForm] = useState(() => preselection(bill))
  const [billed, setBilled] = useState(bill)
  const [wasBooked, setBooked] = useState(false)
  // State is set during rendering, so React renders again before the old entries reach the screen.
  // Updating billed makes the two sides equal and ends the repetition. What is owed is compared
  // and not the bill itself, because billOf may build a new bill at each render.
  if (owedIn(billed) !== owedIn(bill)) {
    setBilled(bill)
    // In this pass billed is still the earlier bill, so both states of the debt are at hand.
    setForm(withoutPaid(form, billed, bill, isUnsure))
    setBooked(isUnsure)
  }
  const hearReader = useMoneyOnly(() => form, setForm)
  const take = (step: CounterStep) => {
    setForm((now) => counterReducer(bill, now, step))
    // The cash handed over does not make it another payment, so a step that sets cash keeps the
    // frozen bill. A changed amount, switch, account, note or tab releases it.
    if (!('set' in step && 'cash' in step.set)) onChange()
  }
  const isWithdrawal = form.mode === 'WITHDRAWAL'
  const Fields = isWithdrawal ? WithdrawalFields : DepositFields
  const submit = (event: FormEvent) => {
    event.preventDefault()
    // A second submit while the first is under way is dropped.
    if (!isProcessing) void onSubmit(form)
  }
  return (
    <div role="presentation" onKeyDown={hearReader}>
      <form noValidate onSubmit={submit}>
        <fieldset disabled={isProcessing} className="grid min-w-0 grid-cols-1 gap-3">
          <div className="flex items-center justify-between gap-3">
            <div className="min-w-0">
              <h3 className="text-lg font-semibold">{member.name}</h3>
              <p className="text-sm text-muted">No. {member.memberNo}</p>
            </div>
            <AppButton variant="outline" size="sm" onClick={exits.onResetMember}>
              Ganti Anggota
            </AppButton>
          </div>
          {!bill.isMember && <AppAlert variant="warning">Bukan anggota aktif: setoran tidak dapat diterima.</AppAlert>}
          {wasBooked && (
            <AppAlert variant="warning">
              Transaksi sebelumnya sudah tercatat di rekening, jadi tidak dimasukkan lagi. Isi hanya yang belum.
            </AppAlert>
          )}
          {canWithdraw && (
            <TabSwitcher
              aria-label="Jenis transaksi"
              options={modes}
              activeTab={form.mode}
              onChange={(mode) => take({ set: { mode } })}
            />
          )}
          <Fields bill={bill} form={form} onStep={take} />
          <div className="flex justify-end gap-2 max-sm:*:last:grow">
            <AppButton variant="outline" onClick={exits.onCancel}>
              Batal
            </AppButton>
            <AppButton type="submit" variant={isWithdrawal ? 'danger' : 'primary'} isLoading={isProcessing}>
              {isWithdrawal ? 'Proses Penarikan' : 'Proses Pembayaran'}
            </AppButton>
          </div>
        </fieldset>
      </form>
    </div>
  )
}

/**
 * Closing only clears the text; the form behind the dialog keeps its entries.
 */
function Refusal({ text, onClose }: { text: string; onClose: () => void }) {
  const id = useId()
  return (
    <Modal role="alertdialog" size="sm" title="Transaksi belum dapat diproses" describedBy={id} onClose={onClose}>
      <p id={id}>{text}</p>
      <ModalFooter>
        <AppButton data-autofocus onClick={onClose}>
          Mengerti
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
