import { useEffect, useRef, type Ref } from 'react'
import toast from 'react-hot-toast'

import { memberQueries } from '@/cooperative/members/queries'
import { savingsQueries } from '@/cooperative/savings/queries'
import { memberIdOf, type CoopSavingAccount } from '@/cooperative/savings/rules'
import { cache } from '@/core/cache'
import { errorText, orNone } from '@/core/request'
import { useRoleFlags } from '@/core/rights'
import type { PersonOf } from '@/pickers/personSearch'
import { SmartStudentPicker } from '@/pickers/SmartStudentPicker'
import { FieldFrame } from '@/ui/controls/FieldFrame'

import { MemberCounter } from './MemberCounter'

type Props = {
  /** Who is being served. */
  memberId?: string
  onSelect: (memberId: string) => void
  onCancel: () => void
  /** The search field. */
  ref?: Ref<HTMLInputElement>
}

/** The counter of the savings page: it finds a member by card, code or name, and then serves them. */
export default function QuickTransactionPanel({ memberId, onSelect, onCancel, ref }: Props) {
  const { user } = useRoleFlags()
  const served = useRef(memberId)
  useEffect(() => {
    served.current = memberId
  })
  if (memberId) return <MemberCounter key={memberId} memberId={memberId} onCancel={onCancel} onResetMember={onCancel} />

  /** A late answer takes nobody away who has been chosen meanwhile. */
  const serve = (id: string) => served.current ?? onSelect(id)

  // The cooperative's own card carries the member number, which the school's registers do not know.
  async function selectByNumber(code: string) {
    // Not every teller may look for the store's buyers.
    const hits = code ? await cache.fetchQuery(memberQueries.search(code)).catch(orNone) : []
    const member = hits.find(({ memberNo }) => memberNo.toLowerCase() === code.toLowerCase())
    if (member) serve(member.id)
    return !!member
  }

  async function selectPerson(person: PersonOf['universal']) {
    const isTheirs = ({ member }: CoopSavingAccount) => member?.[`${person._type}Id`] === person.id
    try {
      const account =
        (await cache.ensureQueryData(savingsQueries.list())).find(isTheirs) ??
        // They may have joined since the list was read.
        (await cache.fetchQuery({ ...savingsQueries.list(), staleTime: 5000 })).find(isTheirs)
      const found = account && memberIdOf(account)
      if (found) serve(found)
      else toast.error(`${person.nama_siswa || person.nama_guru} belum terdaftar sebagai anggota koperasi.`)
    } catch (error) {
      toast.error(errorText(error, 'Gagal mencari anggota.'))
    }
  }

  return (
    <div className="grid gap-x-6 gap-y-2 lg:grid-cols-2">
      <FieldFrame label="Cari Anggota / Tempelkan Kartu" htmlFor="teller-member-search">
        <SmartStudentPicker
          ref={ref}
          id="teller-member-search"
          scope="global"
          mode="universal"
          // Who has left the school still has savings to fetch.
          alsoFind="former"
          placeholder="Pindai RFID / QR, atau ketik Nama / No. Anggota..."
          // oxlint-disable-next-line jsx-a11y/no-autofocus -- the card reader types into whatever has the focus
          autoFocus={!user?.siswa_id}
          onCode={selectByNumber}
          onSelect={(person) => void selectPerson(person)}
        />
      </FieldFrame>
      <div className="rounded-md bg-sunken px-3 py-2 text-sm text-muted max-sm:hidden">
        <p className="font-semibold">Petunjuk Mesin Kasir Terpadu:</p>
        <p>• Tempelkan kartu RFID anggota pada scanner untuk membuka rekening secara instan.</p>
        <p>• Arahkan QR Code kartu anggota ke kamera scanner.</p>
        <p>• Atau ketik nama / nomor anggota pada kolom pencarian di atas.</p>
      </div>
    </div>
  )
}
