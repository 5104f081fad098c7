/*
 * Lets the teller find a member by name, number or scanned code and then serves that member in the
 * same dialog. The whole flow hangs on one piece of state, the member's id: without it
 * MemberSearch is shown, with it MemberCounter. A typed text and a camera code both go through the
 * same search, where a single hit is chosen at once and several are listed to click. Cancelling or
 * changing the member clears the id and so leads back to the search, while the dialog itself
 * closes only through onClose.
 */
import { useMutation } from '@tanstack/react-query'
import { QrCode, Search } from 'lucide-react'
import { lazy, useRef, useState } from 'react'
import toast from 'react-hot-toast'

import { memberQueries } from '@/cooperative/members/queries'
import { memberKind, type CoopMember } from '@/cooperative/members/rules'
import { cache } from '@/core/cache'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Modal } from '@/ui/dialog/Modal'
import { OnDemand } from '@/ui/form/OnDemand'
import { useReaderField } from '@/ui/form/useReaderField'

import { MemberCounter } from './MemberCounter'

/**
 * Fetched when the camera is first opened, not with the dialog.
 */
const CodeScanner = lazy(() => import('@/ui/dialog/CodeScanner'))

/**
 * Only the id is needed of the till's buyer, as the counter reads the rest by itself.
 */
type Props = { onClose: () => void; activeMember?: Pick<CoopMember, 'id'> | null }

/** The counter at the till. It begins with the till's buyer, if there is one. */
export default function UnifiedCashierModal({ onClose, activeMember }: Props) {
  // The buyer is only the starting value. A different activeMember passed while the dialog is open
  // does not replace the member being served.
  const [memberId, select] = useState(activeMember?.id)
  // Emptying the id unmounts the counter with all that was typed there, and mounts a fresh search.
  const next = () => select(undefined)
  return (
    <Modal title="Loket Simpan Pinjam" size="xl" onClose={onClose}>
      {memberId ? (
        <MemberCounter key={memberId} memberId={memberId} onCancel={next} onResetMember={next} />
      ) : (
        <MemberSearch onSelect={select} />
      )}
    </Modal>
  )
}

function MemberSearch({ onSelect }: { onSelect: (memberId: string) => void }) {
  const [text, setText] = useState('')
  // The keyword is kept beside its hits, so the list is named after the text that was searched and
  // not after what has been typed since.
  const [found, setFound] = useState<{ keyword: string; members: CoopMember[] }>()
  const [isScanning, scan] = useState(false)
  const field = useRef<HTMLInputElement>(null)
  useReaderField(field)
  // A mutation, because a search starts on Enter, a click or a scan and not with each typed
  // letter. It also gives the button its pending state.
  const searching = useMutation({ mutationFn: (keyword: string) => cache.fetchQuery(memberQueries.search(keyword)) })

  // A single hit is taken at once, so no list is ever left for a later Enter to mistake for the answer. A late one takes
  // nobody away who has been chosen meanwhile: these are not called then.
  const search = (keyword: string) =>
    keyword &&
    searching.mutate(keyword, {
      // These callbacks belong to this one mutate call. If a second search starts before the first
      // has answered, only those of the second run.
      onSuccess(members) {
        // Set for an empty answer too, so the hits of an earlier search disappear.
        setFound({ keyword, members })
        if (members.length === 1) onSelect(members[0]!.id)
        else field.current?.select() // the next card takes its place
        if (!members.length) toast.error(`Anggota dengan kata kunci "${keyword}" tidak ditemukan.`)
      },
      onError: () => void toast.error('Gagal mencari anggota.'),
    })

  return (
    <>
      <form
        className="flex gap-2"
        onSubmit={(event) => {
          // Keeps the browser from sending the form and reloading the page. A text of blanks only
          // is trimmed to an empty keyword, for which search does nothing.
          event.preventDefault()
          search(text.trim())
        }}
      >
        <AppInput
          ref={field}
          // oxlint-disable-next-line jsx-a11y/no-autofocus -- the card reader types into whatever has the focus
          autoFocus
          data-autofocus
          aria-label="Cari anggota"
          placeholder="Nama atau nomor anggota..."
          value={text}
          onChange={({ target }) => setText(target.value)}
        />
        <IconButton variant="outline" label="Pindai kode dengan kamera" icon={QrCode} onClick={() => scan(true)} />
        <AppButton type="submit" isLoading={searching.isPending}>
          <Search aria-hidden /> Cari
        </AppButton>
      </form>
      <ul aria-label={found && `Hasil pencarian ${found.keyword}`} className="mt-2 min-h-24 divide-y">
        {found?.members.map((member) => (
          <li key={member.id}>
            <button
              type="button"
              className="w-full px-2 py-2 text-left hover:bg-hover"
              onClick={() => onSelect(member.id)}
            >
              <span className="block font-medium">{member.name}</span>
              <span className="text-sm text-muted">
                No. {member.memberNo} • {memberKind(member)}
              </span>
            </button>
          </li>
        ))}
      </ul>
      <OnDemand>
        {isScanning && (
          <CodeScanner
            source="UnifiedCashierModal"
            onClose={() => scan(false)}
            onCode={(code) => {
              scan(false)
              // Only shows the code in the field. The search below takes the code itself, because
              // the text in state is still the old one until the next render.
              setText(code)
              search(code.trim())
            }}
          />
        )}
      </OnDemand>
    </>
  )
}
