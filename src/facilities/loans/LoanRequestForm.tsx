/*
 * Collects an asset and the loan terms in a modal and sends them as one request. On submit
 * `complaintAbout` is asked first, and its text ends in a toast; only without a complaint does
 * `requestFor` build the body for the mutation. `onSuccess` runs after a successful answer alone,
 * so a failed request leaves the dialog open with all that was entered.
 */
import { Send } from 'lucide-react'
import { useState, type FormEvent } from 'react'
import toast from 'react-hot-toast'

import { useSarprasAsetOptions, useSarprasRights } from '@/facilities/queries'
import { useRequestLoan } from '@/facilities/writes'
import { AppButton } from '@/ui/controls/AppButton'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { LoanFields } from './LoanFields'
import { complaintAbout, noTerms, requestFor } from './loanForm'

/**
 * Closing the modal reaches `onCancel` through the discard guard, while the cancel button calls it
 * directly.
 */
type Props = { onSuccess?: () => void; onCancel: () => void }

/** Asks for a loan: a loan manager for somebody else, everybody else for themselves. A dialog of its own. */
export default function LoanRequestForm({ onSuccess, onCancel }: Props) {
  // Decides whether a borrower can be picked and, in `complaintAbout`, whether one must be.
  const isManager = useSarprasRights().loans
  const assets = useSarprasAsetOptions({ isLoanable: true })
  const [assetId, setAssetId] = useState('')
  // Must start as the shared `noTerms` object itself, not a copy, because the guard below compares
  // by identity.
  const [terms, setTerms] = useState(noTerms)
  const request = useRequestLoan()
  // An edit in `LoanFields` makes a new object, so the terms count as touched from the first
  // change on, even when the field is emptied again.
  const guard = useDiscardGuard(!!assetId || terms !== noTerms, request.isPending)

  function submit(event: FormEvent) {
    // Without this the browser would submit the form itself and reload the page.
    event.preventDefault()
    const complaint = complaintAbout(assetId, terms, isManager)
    if (complaint) toast.error(complaint)
    else request.mutate(requestFor(assetId, terms), { onSuccess })
  }

  return (
    <Modal title="Detail Peminjaman" description="Pengajuan Pinjam Barang" size="lg" onClose={() => guard(onCancel)}>
      <form onSubmit={submit}>
        <div className="grid gap-3">
          <FieldFrame label="Aset yang Dipinjam" required>
            <SearchableSelect
              placeholder="Cari aset yang tersedia..."
              emptyMessage="Aset tidak ditemukan."
              options={assets.options}
              isLoading={assets.isLoading}
              isError={assets.isError}
              refetch={assets.refetch}
              value={assetId}
              onValueChange={setAssetId}
            />
          </FieldFrame>
          <LoanFields terms={terms} isManager={isManager} onChange={setTerms} />
        </div>
        <ModalFooter>
          <AppButton variant="outline" disabled={request.isPending} onClick={onCancel}>
            Batalkan
          </AppButton>
          <AppButton type="submit" disabled={!assetId} isLoading={request.isPending}>
            {!request.isPending && <Send aria-hidden />} Kirim Permohonan
          </AppButton>
        </ModalFooter>
      </form>
    </Modal>
  )
}
