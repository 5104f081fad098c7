/*
 * Leads from a label to one asset, and from there to its open loans and a form for the next.
 * `Counter` holds the text, waits until it rests, and queries for the asset it names; `Scanned`
 * then reads that asset's loans and works out whether a unit can go out. A manager lends at once,
 * others send a request. Success empties the text in `Counter`, which removes `Scanned` and leaves
 * the field ready for the next label.
 */
import { useQuery } from '@tanstack/react-query'
import { Camera, SearchX } from 'lucide-react'
import { lazy, useRef, useState, type FormEvent } from 'react'
import toast from 'react-hot-toast'

import { formatTanggal } from '@/core/dates'
import { useDebounce } from '@/core/debounce'
import { assetQueries, loanQueries, useSarprasRights } from '@/facilities/queries'
import { assetConditions, assetNamedBy, holdsUnit, labelIn, unitsLeft, type Asset } from '@/facilities/rules'
import { useLendAtOnce, useRequestLoan } from '@/facilities/writes'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { useReaderField } from '@/ui/form/useReaderField'

import { LoanFields } from './LoanFields'
import { complaintAbout, noTerms, requestFor } from './loanForm'
import { LoanStatusActions } from './LoanStatusActions'
import { LoanStatusBadge } from './LoanStatusBadge'

/**
 * The scanner's code is fetched only when the camera is first opened.
 */
const CodeScanner = lazy(() => import('@/ui/dialog/CodeScanner'))

/** The counter's shortcut: an item's label leads to its return, or to the next loan. */
export default function QuickScanLoanModal({ onClose }: { onClose: () => void }) {
  return (
    <Modal title="Scan Pinjam & Kembali" size="lg" placement="top" onClose={onClose}>
      <Counter />
    </Modal>
  )
}

/**
 * Typing, a label reader and the camera all end in the one `typed` state, so the same lookup
 * serves all three.
 */
function Counter() {
  const [typed, setTyped] = useState('')
  const [isFilming, film] = useState(false)
  const field = useRef<HTMLInputElement>(null)
  useReaderField(field)
  // A reader types a label as a quick run of keys. Waiting for the text to rest makes that one
  // query instead of one for each character.
  const text = useDebounce(typed.trim(), 400)
  // Searches three fields at once and may bring several assets, from which `assetNamedBy` picks. A
  // single character is not searched for. With `staleTime: 0` a remembered answer counts as old at
  // once, so a label scanned again is asked for anew.
  const found = useQuery({
    ...assetQueries.whole({ search: text, search_fields: 'kode,serial_number,id' }),
    enabled: text.length > 1,
    staleTime: 0,
  })
  // Two cases must be kept apart below: without `found.data` the query is still running or has
  // failed, while data without an asset means that nothing bears this label.
  const asset = found.data && assetNamedBy(text, found.data)
  // Until the next label has been read, the item before it must not be lent by a slip.
  const isSettled = text.length > 1 && text === typed.trim()
  // After a loan `typed` is '' while `text` may still hold "ALT-008" for a moment; the two differ,
  // so the item disappears at once. The `key` on `Scanned` gives another asset a fresh component,
  // so that no borrower or note carries over from the item before it.
  return (
    <div className="grid gap-3">
      <FieldFrame label="Kode, nomor seri, atau ID aset">
        <div className="flex gap-2">
          <AppInput
            ref={field}
            autoComplete="off"
            placeholder="Pindai label atau ketik kodenya..."
            value={typed}
            onChange={({ target }) => setTyped(target.value)}
            // A reader ends with Enter: the next label then takes this one's place.
            onKeyDown={({ key, currentTarget }) => key === 'Enter' && currentTarget.select()}
          />
          <IconButton variant="outline" label="Pindai label dengan kamera" icon={Camera} onClick={() => film(true)} />
        </div>
      </FieldFrame>
      {isSettled && !found.data && <Reading query={found} name="Aset" />}
      {isSettled && found.data && !asset && (
        <Notice icon={SearchX} title="Aset tidak ditemukan" text={`Tidak ada aset dengan kode "${text}".`} />
      )}
      {isSettled && asset && <Scanned key={asset.id} asset={asset} onLent={() => setTyped('')} />}
      <OnDemand>
        {isFilming && (
          <CodeScanner
            source="QuickScanLoanModal"
            onClose={() => film(false)}
            onCode={(code) => {
              // The first code closes the camera. It then takes the same way as typed text, the
              // wait included.
              film(false)
              setTyped(code)
            }}
          />
        )}
      </OnDemand>
    </div>
  )
}

/**
 * Shows one asset with its open loans and, if nothing stands in the way, the form to lend it.
 */
function Scanned({ asset, onLent }: { asset: Asset; onLent: () => void }) {
  const isManager = useSarprasRights().loans
  // Asked for anew when an item is scanned, since the count of free units rests on these loans and
  // an old answer could offer a unit that is already out.
  const loans = useQuery({ ...loanQueries.whole({ asset_id: asset.id }), staleTime: 0 })
  const [terms, setTerms] = useState(noTerms)
  const lend = useLendAtOnce()
  const request = useRequestLoan()
  // The hooks above must stay ahead of this early return, because React needs the same hooks in
  // the same order at every render. Without the loans there is no count of free units, so the form
  // waits for them too.
  if (!loans.data) return <Reading query={loans} name="Peminjaman aset" />
  const left = unitsLeft(asset, loans.data)
  const obstacle = obstacleTo(asset, left)

  // For a manager, `lend` posts the request and then moves it on to `APPROVED` and `ACTIVE`, so
  // the item can be handed over. For others the request stays pending until somebody decides on
  // it.
  function submit(event: FormEvent) {
    event.preventDefault()
    const complaint = complaintAbout(asset.id, terms, isManager)
    if (complaint) toast.error(complaint)
    else if (isManager) lend.mutate(requestFor(asset.id, terms), { onSuccess: onLent })
    else request.mutate(requestFor(asset.id, terms), { onSuccess: onLent })
  }

  // Lists only loans that are pending or hold a unit; finished ones are left out. A manager can
  // take an item back right here, and once the loans have been read again the form takes the
  // warning's place, without a second scan.
  return (
    <>
      <div className="rounded-md bg-sunken px-3 py-2">
        <h3 className="text-lg font-semibold">{asset.nama}</h3>
        <p className="text-sm text-muted">
          {[asset.kode, asset.Location?.nama, `${left} dari ${asset.jumlah} unit tersedia`].filter(Boolean).join(' • ')}
        </p>
      </div>
      <ul className="divide-y empty:hidden">
        {loans.data
          .filter((loan) => loan.status === 'PENDING' || holdsUnit(loan))
          .map((loan) => (
            <li key={loan.id} className="flex flex-wrap items-center gap-2 py-2">
              <div className="min-w-0 grow">
                <p className="font-medium">{loan.Peminjam?.full_name || '-'}</p>
                <p className="text-sm text-muted">
                  <LoanStatusBadge status={loan.status} /> Rencana kembali: {formatTanggal(loan.tanggal_kembali_plan)}
                </p>
              </div>
              {isManager && <LoanStatusActions loan={loan} />}
            </li>
          ))}
      </ul>
      {obstacle ? (
        <AppAlert variant="warning">{obstacle}</AppAlert>
      ) : (
        <form className="grid gap-3" onSubmit={submit}>
          <LoanFields terms={terms} isManager={isManager} onChange={setTerms} />
          <ModalFooter className="mt-0">
            <AppButton type="submit" isLoading={lend.isPending || request.isPending}>
              {isManager ? 'Pinjamkan Sekarang' : 'Kirim Permohonan'}
            </AppButton>
          </ModalFooter>
        </form>
      )}
    </>
  )
}

/**
 * The first obstacle in this order is the one told: not for loan, not in condition `BAIK`, or 0
 * units left. Undefined means that the form may be shown.
 */
function obstacleTo({ is_loanable, kondisi }: Asset, left: number) {
  if (!is_loanable) return 'Aset ini tidak dapat dipinjamkan.'
  if (kondisi !== 'BAIK') return `Aset ini belum dapat dipinjam. Kondisi: ${labelIn(assetConditions, kondisi)}.`
  return left ? undefined : 'Semua unit aset ini sedang dipinjam.'
}
