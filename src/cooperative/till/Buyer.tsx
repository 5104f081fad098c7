/*
 * Shows who is buying, or a search field while nobody is chosen. The chosen member lives in the
 * till's state, so picking a hit replaces the search with the member's card, and clearing it
 * brings the search back. Typing fills a list after a short pause, while Enter looks the text up
 * at once. Codes heard by the scanner hook in this field go to the till's `takeScanned`.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { UserPlus, X } from 'lucide-react'
import { useRef, useState } from 'react'
import toast from 'react-hot-toast'

import { memberQueries } from '@/cooperative/members/queries'
import { memberKind, type CoopMember } from '@/cooperative/members/rules'
import { voucherQueries } from '@/cooperative/vouchers/queries'
import { cache } from '@/core/cache'
import { useDebounce } from '@/core/debounce'
import { formatRupiah } from '@/core/format'
import { IconButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { useScansWithin } from '@/ui/form/useScansWithin'

import { setSelectedMember, type Till } from './usePosState'

/**
 * Without `onRegister` the button for registering a member is not shown.
 */
type Props = { till: Pick<Till, 'selectedMember' | 'takeScanned'>; onRegister?: () => void }

/** The member who buys, or the search for one. Without one it is a guest's sale. */
export function Buyer({ till, onRegister }: Props) {
  const member = till.selectedMember
  // Asked before the early return, because hooks must run in the same order on each render. Until
  // the points are known they are left out; 0 points are shown.
  const { data: points } = useQuery(voucherQueries.pointsOf(member?.id))
  if (!member) return <MemberSearch till={till} onRegister={onRegister} />
  return (
    <div className="flex items-center gap-2 px-3 py-2">
      <div className="min-w-0 grow">
        <p className="truncate font-semibold">{member.name}</p>
        <p className="text-sm text-muted">
          {member.memberNo} · Saldo {formatRupiah(member.sukarelaBalance)}
          {points !== undefined && ` · ${points} Poin`}
        </p>
      </div>
      <IconButton small icon={X} label="Ganti pembeli" onClick={() => setSelectedMember(null)} />
    </div>
  )
}

function MemberSearch({ till, onRegister }: Props) {
  const [typed, setTyped] = useState('')
  const search = typed.trim()
  // Follows the typed text after 300 ms without a change, so a name typed quickly costs one
  // request and not one per letter.
  const settled = useDebounce(search, 300)
  const hits = useQuery({ ...memberQueries.search(settled), enabled: !!settled })
  // Hits are shown only while they belong to what is in the field. After "an" becomes "ana", the
  // list for "an" gives way to the searching text, so nobody picks from an outdated list.
  const members = settled === search ? hits.data : undefined

  // Lets a late answer read what is in the field by then; `search` in that callback is still the
  // text that was sent.
  const field = useRef<HTMLInputElement>(null)
  // After a card that is no member's, the goods are scanned here, too.
  const hearScanner = useScansWithin(
    () => undefined,
    (code) => till.takeScanned(code, () => setTyped('')),
  )

  // Uses the same query as the list, so both share one cache entry for the same text.
  const reading = useMutation({ mutationFn: (code: string) => cache.fetchQuery(memberQueries.search(code)) })
  /** A card reader is quicker than the list. An answer that comes after another buyer was chosen changes nothing. */
  const takeTyped = () =>
    reading.mutate(search, {
      // Callbacks given to `mutate` do not run once the component is gone, and choosing a buyer
      // removes this one. Of several lookups in a row, only the last one's callback runs.
      onSuccess(found) {
        const isMeant = ({ memberNo }: CoopMember) => memberNo.toLowerCase() === search.toLowerCase()
        // An exact member number wins over other hits, whatever its case. Otherwise a single hit
        // is taken, and with several the choice is left to the list.
        const meant = found.find(isMeant) ?? (found.length === 1 && found[0])
        if (meant) return setSelectedMember(meant)
        if (found.length) return
        toast.error(`Anggota "${search}" tidak ditemukan.`)
        // Skipped if something else has been typed meanwhile, since selecting it would let the
        // next key wipe it out.
        if (field.current?.value.trim() === search) field.current.select() // the next card takes its place
      },
    })

  return (
    <div className="grid gap-2 p-3">
      <div className="flex gap-2">
        <AppInput
          ref={field}
          aria-label="Cari Anggota"
          placeholder="Tamu, atau cari anggota..."
          autoComplete="off"
          value={typed}
          onChange={({ target }) => setTyped(target.value)}
          onKeyDown={(event) => {
            // Has to come before the check for Enter: an Enter that the scanner handling has
            // claimed is marked as prevented, and must not start a member search as well.
            hearScanner(event)
            if (event.key === 'Enter' && !event.defaultPrevented && search) takeTyped()
          }}
        />
        {onRegister && (
          <IconButton variant="outline" icon={UserPlus} label="Daftar Anggota Cepat" onClick={onRegister} />
        )}
      </div>
      <FailedRead query={hits} name="Anggota" />
      {search && !hits.isError && (
        <ul className="max-h-48 divide-y overflow-y-auto rounded-md border">
          {!members?.length && (
            <li className="px-3 py-2 text-muted">{members ? 'Anggota tidak ditemukan.' : 'Mencari...'}</li>
          )}
          {members?.map((one) => (
            <li key={one.id}>
              <button
                type="button"
                className="w-full px-3 py-1.5 text-left hover:bg-hover"
                onClick={() => setSelectedMember(one)}
              >
                <span className="block font-medium">{one.name}</span>
                <span className="text-sm text-muted">
                  {one.memberNo} · {memberKind(one)}
                </span>
              </button>
            </li>
          ))}
        </ul>
      )}
    </div>
  )
}
