/*
 * Opens a member's profile by id and, for those with the rights, leads on to changing the PIN or
 * ending the membership. The outer component owns the live query and shows Reading while there is
 * no data. Profile draws everything from the member it is handed and keeps only which inner dialog
 * is open. Printing the card or the report needs neither right.
 */
import clsx from 'clsx'
import { FileText, IdCard } from 'lucide-react'
import { useState } from 'react'

import { formatRupiah } from '@/core/format'
import { useLiveQuery } from '@/core/live'
import { DetailRow } from '@/ui/cards/SectionCard'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { Reading } from '@/ui/feedback/Feedback'

import { downloadMemberCardPdf } from './cards'
import { ChangeMemberPinModal } from './ChangeMemberPinModal'
import { MemberProfileCard } from './MemberProfileCard'
import { MemberTransactionHistory } from './MemberTransactionHistory'
import { memberQueries } from './queries'
import { exportSingleMemberPdf } from './reports'
import { isActiveMember, profileBalances, type CoopMember } from './rules'
import { TerminateMemberModal } from './TerminateMemberModal'

/**
 * A right left out counts as refused and hides its button. canDelete also changes how the member
 * is read: staleTime 0 makes a cached profile be fetched again on opening, and shortestPause falls
 * from 30,000 to 5000.
 */
type Shared = {
  onClose: () => void
  /** Offers a new PIN. */
  canUpdate?: boolean
  /** Offers the end of the membership. */
  canDelete?: boolean
}

/** A member's profile by id. Without rights it is only to be read. */
export default function MemberDetailModalProxy({ memberId, ...props }: Shared & { memberId: string }) {
  // The payout of somebody who leaves is counted from these balances.
  const member = useLiveQuery(
    { ...memberQueries.detail(memberId), ...(props.canDelete && { staleTime: 0 }) },
    // Members have it on their phones, which hear every posting of the cooperative.
    { shortestPause: props.canDelete ? 5000 : 30_000 },
  )
  // Data is tested first, so a profile already read stays on screen during a further reading. The
  // key gives each memberId a fresh Profile; otherwise a dialog opened for one member would remain
  // open for the next.
  return (
    <Modal title="Profil Detail Keanggotaan Koperasi" size="4xl" onClose={props.onClose}>
      {member.data ? (
        <Profile key={memberId} member={member.data} {...props} />
      ) : (
        <Reading query={member} name="Anggota" />
      )}
    </Modal>
  )
}

/**
 * The buttons for PIN and ending test isActiveMember on the member handed in, not on anything
 * remembered here. Once the query brings a member who is no longer active, both go, whatever the
 * rights, while printing and closing remain.
 */
function Profile({ member, canUpdate, canDelete, onClose }: Shared & { member: CoopMember }) {
  // One value serves both dialogs, so they cannot be open together; undefined means neither is.
  const [dialog, open] = useState<'pin' | 'stop'>()
  // Closes the inner dialog only. The profile beneath has its own onClose and stays open.
  const close = () => open(undefined)
  // The number of balances picks the grid: three fill one row of three, four fill one row of four,
  // and a fifth wraps onto a second row.
  const balances = profileBalances(member.savings)
  return (
    <div className="grid grid-cols-1 gap-4">
      <MemberProfileCard member={member} />
      <div className={clsx('grid gap-2', balances.length > 3 ? 'sm:grid-cols-4' : 'sm:grid-cols-3')}>
        {balances.map(({ label, amount }, place) => (
          <DetailRow key={place} label={label} value={formatRupiah(amount)} />
        ))}
      </div>
      <MemberTransactionHistory savings={member.savings} />
      <section>
        <h3 className="mb-2 font-semibold">Informasi Kontak & Domisili</h3>
        <div className="grid gap-2 sm:grid-cols-3">
          <DetailRow label="Alamat Email" value={member.email} valueClassName="truncate" />
          <DetailRow label="Nomor Telepon" value={member.phone} valueClassName="truncate" />
          <DetailRow label="Alamat Lengkap" value={member.address} />
        </div>
      </section>
      <ModalFooter className="mt-0">
        {isActiveMember(member) && canDelete && (
          <AppButton variant="toolbarDanger" size="default" onClick={() => open('stop')}>
            Berhentikan
          </AppButton>
        )}
        {isActiveMember(member) && canUpdate && (
          <AppButton variant="outline" onClick={() => open('pin')}>
            Ganti PIN
          </AppButton>
        )}
        <AppButton variant="outline" className="sm:mr-auto" onClick={() => void downloadMemberCardPdf(member)}>
          <IdCard aria-hidden /> Cetak Kartu
        </AppButton>
        <AppButton variant="outline" onClick={() => void exportSingleMemberPdf(member)}>
          <FileText aria-hidden /> Cetak Laporan
        </AppButton>
        <AppButton variant="secondary" onClick={onClose}>
          Tutup
        </AppButton>
      </ModalFooter>
      {dialog === 'pin' && <ChangeMemberPinModal member={member} onClose={close} />}
      {dialog === 'stop' && <TerminateMemberModal member={member} onClose={close} />}
    </div>
  )
}
