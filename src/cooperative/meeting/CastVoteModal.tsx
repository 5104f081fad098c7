/*
 * Shows one dialog in two stages: the ballot for a voting session and, once a vote has been cast,
 * its receipt. The receipt held in state is the switch: Ballot hands it up through onCast, after
 * which the title and body change while the dialog stays open.
 */
import { useState } from 'react'

import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'

import { Ballot, BallotReceipt } from './Ballot'
import type { RatVotingSession, VoteReceipt } from './rules'
import { useCastBallot } from './writes'

export default function CastVoteModal({ session, onClose }: { session: RatVotingSession; onClose: () => void }) {
  // Created here and not inside Ballot, so that its pending state can also block closing the
  // dialog while a vote is being sent.
  const cast = useCastBallot(session.id)
  const [receipt, setReceipt] = useState<VoteReceipt>()
  return (
    <Modal
      title={receipt ? 'Tanda Terima Audit e-Voting' : 'Surat Suara Digital (e-Voting Rahasia)'}
      size="lg"
      disableClose={cast.isPending}
      onClose={onClose}
    >
      {receipt ? (
        <>
          <BallotReceipt session={session} receipt={receipt} />
          <ModalFooter>
            <AppButton onClick={onClose}>Kembali ke Halaman Sidang</AppButton>
          </ModalFooter>
        </>
      ) : (
        <>
          <p className="text-sm text-muted">Asas Luber & Jurdil Koperasi</p>
          <h3 className="text-lg font-semibold">{session.title}</h3>
          <p className="mb-3 text-muted">{session.description}</p>
          <Ballot session={session} cast={cast} onCast={setReceipt} onCancel={onClose} />
        </>
      )}
    </Modal>
  )
}
