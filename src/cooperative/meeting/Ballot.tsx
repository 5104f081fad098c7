/*
 * Lets a member vote in one session and then shows the proof of it. The ballot keeps the choice to
 * itself until it is sent; once the vote is accepted, it builds a receipt and hands it to the
 * caller. The caller keeps that receipt and renders the second component with it. The mutation
 * also comes from the caller, who thus shares its pending state.
 */
import { Check, CircleCheck, Copy, ShieldCheck } from 'lucide-react'
import { useId, useState, type FormEvent } from 'react'

import { getTimezoneLabel } from '@/core/time'
import { DetailRow } from '@/ui/cards/SectionCard'
import { AppButton } from '@/ui/controls/AppButton'

import { makeVoteReceipt, votingOptionLabel, type RatVotingSession, type VoteReceipt } from './rules'
import { useCopy } from './useCopy'
import type { useCastBallot } from './writes'

type Props = {
  session: RatVotingSession
  cast: ReturnType<typeof useCastBallot>
  /**
   * Called after the server has accepted the vote, not when the button is pressed.
   */
  onCast: (receipt: VoteReceipt) => void
  /**
   * Without it the ballot has no cancel button, for places where there is nothing to go back to.
   */
  onCancel?: () => void
}

export function Ballot({ session, cast, onCast, onCancel }: Props) {
  // Holds the option's id, not its place, so a reordered list does not shift the choice.
  const [optionId, choose] = useState('')
  // Set anew at each attempt, so the alert disappears with the next valid one.
  const [isRefused, setRefused] = useState(false)
  // Radio buttons group by name: a generated one keeps two ballots on the same page from clearing
  // each other's choice.
  const name = useId()

  // Checks the choice, sends it and passes on the receipt. A failed vote ends quietly here, since
  // the empty handler takes the rejection: no receipt is made, and the choice stays selected for
  // another try.
  async function send(event: FormEvent) {
    event.preventDefault()
    // The button is disabled until something is chosen, but a refreshed session may no longer
    // contain the chosen option. That gives -1, and the member is asked to choose again. Place 0
    // is a valid answer, hence the comparison with zero instead of a truth test.
    const place = session.options.findIndex(({ id }) => id === optionId)
    setRefused(place < 0)
    if (place < 0) return
    // Wrapped in a function so that the receipt, with its time, is made when the vote has been
    // accepted and not when it is sent. The label takes the option's place as well, the same one
    // the list on screen uses.
    const receipt = () => onCast(makeVoteReceipt(votingOptionLabel(session.options[place]!, place)))
    // The refresh that follows may take this ballot off the screen: the receipt must come all the same.
    await cast.mutateAsync(optionId).then(receipt, () => {})
  }

  return (
    <form className="grid grid-cols-1 gap-3" onSubmit={(event) => void send(event)}>
      <fieldset disabled={cast.isPending} className="grid min-w-0 grid-cols-1 gap-2">
        <legend className="mb-2 font-semibold">Tentukan Pilihan Anda:</legend>
        {session.options.map((option, place) => (
          <label
            key={option.id}
            className="flex min-h-row cursor-pointer items-center gap-3 rounded-md border px-3 py-2 has-checked:border-pick has-checked:bg-pick-soft"
          >
            <input
              type="radio"
              name={name}
              className="size-4 shrink-0"
              checked={option.id === optionId}
              onChange={() => choose(option.id)}
            />
            <span className="min-w-0 font-semibold wrap-break-word">
              {votingOptionLabel(option, place)}
              <span className="block text-sm font-normal text-muted">{option.description}</span>
            </span>
          </label>
        ))}
      </fieldset>
      {isRefused && (
        <p role="alert" className="text-danger-ink">
          Silakan pilih salah satu opsi suara
        </p>
      )}
      <p className="flex gap-2 text-sm text-muted">
        <ShieldCheck className="mt-0.5 size-4 shrink-0" aria-hidden />
        Identitas pemilih diacak secara kriptografis (HMAC SHA-256 anonymized). Pengurus atau anggota lain tidak dapat
        melihat pilihan pribadi Anda, namun sistem menjamin 1 Anggota hanya memiliki 1 Suara.
      </p>
      <div className="flex justify-end gap-2 bg-surface pt-2 max-sm:*:flex-1 [main_&]:foot-bar">
        {onCancel && (
          <AppButton variant="outline" disabled={cast.isPending} onClick={onCancel}>
            Batal
          </AppButton>
        )}
        <AppButton type="submit" isLoading={cast.isPending} disabled={!optionId}>
          Kirim Suara Sah
        </AppButton>
      </div>
    </form>
  )
}

/**
 * Draws purely on what it is given and fetches nothing. The receipt exists only in the caller's
 * hands, so the member should be able to copy the token before the caller lets go of it.
 */
export function BallotReceipt({ session, receipt }: { session: RatVotingSession; receipt: VoteReceipt }) {
  // `isCopied` switches the button's icon and text, in addition to the message for success or
  // failure.
  const { isCopied, copy } = useCopy({ done: 'Kode bukti audit berhasil disalin', failed: 'Gagal menyalin kode' })
  return (
    <div className="grid grid-cols-1 gap-3">
      <div className="grid justify-items-center gap-1 text-center">
        <CircleCheck className="size-10 text-success-ink" aria-hidden />
        <h3 className="text-lg font-semibold">Hak Suara Berhasil Diberikan!</h3>
        <p className="text-muted">
          Suara Anda telah diverifikasi sah dan dianonimkan ke dalam tabulasi e-Voting Sidang RAT Koperasi.
        </p>
      </div>
      <div className="grid grid-cols-1 gap-2 rounded-md border p-3">
        <p className="flex flex-wrap justify-between gap-x-2">
          <b>Bukti Kriptografis Anggota</b>
          <span className="text-muted">
            {receipt.timestamp} {getTimezoneLabel()}
          </span>
        </p>
        <DetailRow label="Agenda / Sesi:" value={session.title} />
        <DetailRow label="Pilihan yang Disahkan:" value={receipt.optionTitle} />
        <DetailRow label="Token Verifikasi Audit:" value={receipt.token} valueClassName="font-mono" />
        <p className="text-sm text-muted">Kode ini dibuat di perangkat Anda dan tidak tercatat di server.</p>
        <AppButton variant="outline" size="sm" onClick={() => copy(receipt.token)}>
          {isCopied ? <Check aria-hidden /> : <Copy aria-hidden />} {isCopied ? 'Tersalin' : 'Salin Token'}
        </AppButton>
      </div>
      <p className="text-sm text-muted">
        Satu Anggota Satu Suara (One Member One Vote) terjamin sah berlandaskan UU Perkoperasian No. 25/1992.
      </p>
    </div>
  )
}
