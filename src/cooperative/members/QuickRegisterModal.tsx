/*
 * Enrols a student or staff member from within a sale and hands the new member back as the buyer.
 * Choosing a candidate starts the read of the next member number; number and PIN together make the
 * form ready. After the registration succeeds, the new member is looked up by number, and
 * `onRegistered` and `onClose` are called if the dialog is still open. Changing the kind or the
 * search text drops the candidate, and the number shown goes with it.
 */
import { useQuery } from '@tanstack/react-query'
import { UserPlus } from 'lucide-react'
import { useState, type FormEvent } from 'react'
import toast from 'react-hot-toast'

import { useDebounce } from '@/core/debounce'
import { logger } from '@/core/logger'
import { errorText } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { useIsOpen } from '@/ui/dialog/closing'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { FailedRead } from '@/ui/feedback/FailedRead'

import { cleanMember, memberApi } from './api'
import { memberKinds } from './memberKinds'
import { memberQueries } from './queries'
import { isPin, typedPin, type CoopMember, type NonMemberCandidate } from './rules'
import { usePinOnly } from './usePinOnly'
import { useQuickRegistration } from './writes'

type Props = { onClose: () => void; onRegistered: (member: CoopMember) => void }
type Kind = (typeof memberKinds)[number]['id']

/** The member as the till's search knows them. The sale goes on without that, too. */
async function asBuyer(known: Pick<CoopMember, 'id' | 'memberNo' | 'name' | 'type'>) {
  // The member is already registered at this point, so a failing search must not look like a
  // failed enrolment. It is logged and treated as no hits, and the member is then put together
  // from what is known here.
  const hits = await memberApi.search(known.memberNo).catch((error: unknown) => {
    logger.error('Failed to auto-select new member:', error)
    return []
  })
  // "12" also finds "112".
  return hits.find(({ id }) => id === known.id) ?? cleanMember({ ...known, status: 'ACTIVE' })
}

/** Enrols a student or somebody of the staff without leaving the sale. It starts anew each time. */
export default function QuickRegisterModal({ onClose, onRegistered }: Props) {
  const [type, setType] = useState<Kind>('STUDENT')
  const [search, setSearch] = useState('')
  const [chosen, choose] = useState<NonMemberCandidate>()
  const [pin, setPin] = useState('')
  const [isRegistering, setRegistering] = useState(false)
  // Asked for once somebody is chosen. With `staleTime: 0` a number in the cache counts as
  // outdated, since another enrolment may have used it. While registering the query is off, so it
  // does not fetch another number in the middle of the request.
  const nextNumber = useQuery({ ...memberQueries.nextNumber(), enabled: !!chosen && !isRegistering, staleTime: 0 })
  const defaults = useQuery(memberQueries.defaults())
  const registration = useQuickRegistration()
  const isOpen = useIsOpen()
  const hearReader = usePinOnly(() => pin, setPin)
  // Tied to `chosen` because the query keeps its last data when it is switched off. Without that,
  // the number would remain on show after the candidate has been dropped.
  const memberNo = (chosen && nextNumber.data) ?? ''
  const isReady = !!memberNo && isPin(pin) && !isRegistering

  // Runs the enrolment in a fixed order: lock, register, look up, hand over, close. After a
  // success the lock is not released, so nothing can be sent twice during the lookup.
  async function submit(event: FormEvent) {
    event.preventDefault()
    if (!chosen || !isReady) return
    setRegistering(true)
    // The kind comes from the tab and not from the candidate, which is why changing the tab has to
    // drop the candidate.
    const person = { personType: type === 'STUDENT' ? 'siswa' : 'guru', personId: chosen.id } as const
    // The number goes along twice: `memberNo` is part of the data, and `proposedNo` is split off
    // by `memberApi.create` and sent as the proposal. A rejection becomes undefined here, while
    // its message reaches the form through `registration.error`.
    const created = await registration
      .mutateAsync({ ...person, isExternal: false, memberNo, proposedNo: memberNo, pin })
      .catch(() => undefined)
    // Releasing the lock also switches the number query on again, and the candidate and PIN stay
    // for another try.
    if (!created) return setRegistering(false)
    toast.success(`Anggota ${chosen.name ?? ''} berhasil didaftarkan!`)
    const buyer = await asBuyer({ id: created.id, memberNo, name: chosen.name || 'Anggota Baru', type })
    // Closed meanwhile, the till serves somebody else.
    if (!isOpen()) return
    onRegistered(buyer)
    onClose()
  }

  const title = (
    <span className="flex items-center gap-2">
      <UserPlus size={18} aria-hidden /> Daftar Anggota Cepat
    </span>
  )
  return (
    <Modal title={title} closeLabel="Tutup" onClose={onClose}>
      <form noValidate className="grid grid-cols-1 gap-3" onSubmit={(event) => void submit(event)}>
        <FieldFrame label="Tipe Anggota">
          <TabSwitcher
            aria-label="Tipe Anggota"
            className="w-auto *:grow"
            options={memberKinds}
            activeTab={type}
            onChange={(kind) => {
              // A student left chosen under the staff tab would be sent as 'guru' with a student's
              // id, so the choice and its search text go together with the kind.
              setType(kind)
              choose(undefined)
              setSearch('')
            }}
          />
        </FieldFrame>
        <AppInput
          id="searchCandidate"
          label="Cari Calon Anggota"
          data-autofocus
          autoComplete="off"
          placeholder={type === 'STUDENT' ? 'Ketik nama siswa...' : 'Ketik nama guru/staf...'}
          value={search}
          onChange={({ target }) => {
            // Typing after a choice means looking for somebody else. Keeping the old candidate
            // would enrol a person whose name no longer stands in the field.
            setSearch(target.value)
            choose(undefined)
          }}
        />
        {chosen && <Summary candidate={chosen} />}
        {!chosen && search.trim() && (
          <Candidates
            type={type}
            search={search.trim()}
            onChoose={(candidate) => {
              // Setting the text from code does not fire the input's `onChange`, so the choice
              // just made is not dropped again. With `chosen` set, the summary takes the place of
              // the list.
              choose(candidate)
              setSearch(candidate.name)
            }}
          />
        )}
        <AppInput
          id="nextMemberNumberInput"
          label="Nomor Anggota Koperasi"
          readOnly
          placeholder="Akan dibuat otomatis..."
          value={memberNo}
        />
        <FailedRead query={nextNumber} name="Nomor anggota" />
        <AppInput
          id="registerPinInput"
          type="password"
          label="PIN Transaksi (6 Digit)"
          aria-label="PIN Transaksi Pendaftaran"
          inputMode="numeric"
          autoComplete="new-password"
          maxLength={6}
          className="text-center text-xl tracking-[0.5em] placeholder:text-base placeholder:tracking-normal"
          placeholder={defaults.data && `PIN Default ${defaults.data.pin}`}
          value={pin}
          onChange={({ target }) => setPin(typedPin(pin, target.value))}
          onKeyDown={hearReader}
        />
        {registration.error && (
          <AppAlert variant="destructive">{errorText(registration.error, 'Gagal mendaftarkan anggota.')}</AppAlert>
        )}
        <ModalFooter className="mt-1">
          <AppButton variant="outline" disabled={isRegistering} onClick={onClose}>
            Batal
          </AppButton>
          <AppButton type="submit" disabled={!isReady} isLoading={isRegistering}>
            Daftarkan
          </AppButton>
        </ModalFooter>
      </form>
    </Modal>
  )
}

type CandidatesProps = { type: Kind; search: string; onChoose: (candidate: NonMemberCandidate) => void }

/**
 * Shows the hits for the trimmed text, and a status line in their place while searching or when
 * nothing fits. It is mounted only while there is text and nobody has been chosen.
 */
function Candidates({ type, search, onChoose }: CandidatesProps) {
  // Follows `search` once typing has paused for 300 ms, which spares a request for each letter.
  const settled = useDebounce(search, 300)
  const found = useQuery(memberQueries.firstCandidates({ type, search: settled }))
  // Has to come before the next test: a failed first read has no data either and would go on
  // saying 'Mencari...'.
  if (found.isError) return <FailedRead query={found} name="Calon anggota" />
  // While the two texts differ, the data still belongs to the earlier one. After "an" becomes
  // "ana", the hits for "an" are hidden until the text has settled and its own hits are there, so
  // nobody is chosen from an outdated list.
  const isSearching = settled !== search || !found.data
  if (isSearching || !found.data.length) {
    return (
      <p role="status" className="text-sm text-muted">
        {isSearching ? 'Mencari...' : 'Tidak ada calon anggota yang cocok.'}
      </p>
    )
  }
  return (
    <ul className="max-h-48 divide-y overflow-y-auto rounded-md border">
      {found.data.map((candidate) => (
        <li key={candidate.id}>
          <button
            type="button"
            className="w-full px-3 py-1.5 text-left hover:bg-hover"
            onClick={() => onChoose(candidate)}
          >
            <b className="block font-semibold">{candidate.name}</b>
            <span className="text-sm text-muted">
              No. Identitas: {candidate.identityNo} | {candidate.className || '-'}
            </span>
          </button>
        </li>
      ))}
    </ul>
  )
}

const Summary = ({ candidate: { name, identityNo, className } }: { candidate: NonMemberCandidate }) => (
  <dl className="grid grid-cols-[auto_1fr] gap-x-3 rounded-md bg-sunken px-3 py-2 text-sm [&_dd]:font-semibold">
    <dt>Nama terpilih:</dt>
    <dd>{name}</dd>
    <dt>No. Identitas:</dt>
    <dd>{identityNo}</dd>
    {className && (
      <>
        <dt>Kelas / Unit:</dt>
        <dd>{className}</dd>
      </>
    )}
  </dl>
)
