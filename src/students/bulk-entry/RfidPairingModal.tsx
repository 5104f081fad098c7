/*
 * Pairs one card after another with a person. NextPerson supplies the person, the reader fills the
 * field, and its Enter submits the form. Success clears both, so the search returns for the next
 * one; a refusal keeps the person and selects the code. The last pairing is kept for the notice
 * and for NextPerson, which must not take that card for a search.
 */
import { IdCard } from 'lucide-react'
import { useRef, useState, type SyntheticEvent } from 'react'
import toast from 'react-hot-toast'

import { dataChanged } from '@/core/cache'
import { declinedText } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'
import { useReaderField } from '@/ui/form/useReaderField'
import { useRefusedCode } from '@/ui/form/useRefusedCode'

import { NextPerson } from './NextPerson'
import { titledName, type Target, type ToolProps } from './rules'
import { playRegisterTone } from './tones'
import { usePairCard } from './writes'

/** A person, a card, and the next person. The reader types the card's code and presses Enter. */
export default function RfidPairingModal(props: ToolProps) {
  return <Pairing {...props} />
}

function Pairing({ mode, onSuccess, onClose }: ToolProps) {
  const [target, setTarget] = useState<Target>()
  const [typed, setTyped] = useState('')
  const [last, setLast] = useState<Target>()
  const field = useRef<HTMLInputElement>(null)
  useReaderField(field)
  const refused = useRefusedCode()
  const pair = usePairCard()

  // A code typed for one person must not go to the next.
  function choose(next?: Target) {
    setTarget(next)
    setTyped('')
  }

  async function submit(event: SyntheticEvent) {
    event.preventDefault()
    const code = typed.trim()
    // A second Enter while the first pairing is under way ends here, and sends nothing.
    if (!code || !target || pair.isPending) return
    try {
      await pair.mutateAsync({ target, code })
    } catch (error) {
      // Success and refusal share one id, so the newer message replaces the older.
      toast.error(declinedText(error, 'Gagal menyimpan RFID.', 'Terjadi kesalahan saat pairing RFID.'), {
        id: 'pairing',
      })
      playRegisterTone('error')
      // The next card replaces the refused code, and is not added to it.
      refused.keep(code)
      // Focus may be on the button by now, and the reader types wherever it is.
      field.current?.focus()
      return field.current?.select()
    }
    toast.success(`🎉 RFID [${code}] berhasil dipairing ke ${titledName(target)}!`, { id: 'pairing' })
    playRegisterTone('success')
    // target.card is still the card from before the pairing. The new code has to replace it, since
    // NextPerson compares what it reads with this one.
    setLast({ ...target, card: code })
    // Takes the form away too, and the search that replaces it gets the focus.
    choose(undefined)
    // Not awaited, so the next card need not wait for the lists.
    void dataChanged(mode)
    onSuccess?.()
  }

  // The submit button stands outside the form and reaches it by the id card-pairing, so the two
  // must agree. While nobody is chosen there is no form, and the button has nothing to submit.
  return (
    <Modal title={`Pairing Kartu RFID ${mode === 'siswa' ? 'Siswa' : 'Guru'}`} size="lg" onClose={onClose}>
      <div className="grid min-h-56 grid-cols-1 content-start gap-4">
        <NextPerson register={mode} target={target} disabled={pair.isPending} lastCard={last?.card} onChange={choose} />
        {target && (
          <form id="card-pairing" onSubmit={(event) => void submit(event)}>
            <FieldFrame
              label="Kode kartu"
              htmlFor="card-code"
              hint={target.card && `Menggantikan kartu ${target.card}.`}
            >
              <AppInput
                ref={field}
                id="card-code"
                // oxlint-disable-next-line jsx-a11y/no-autofocus -- the reader types wherever the focus is
                autoFocus
                autoComplete="off"
                leftIcon={IdCard}
                placeholder="Tempelkan kartu pada reader..."
                readOnly={pair.isPending}
                value={typed}
                onChange={(event) => setTyped(event.target.value)}
                onClick={refused.onClick}
              />
            </FieldFrame>
          </form>
        )}
        {last && (
          <AppAlert variant="success">
            <AppAlertTitle>Terakhir: {last.name}</AppAlertTitle>
            {last.identifier} • Kartu {last.card}
          </AppAlert>
        )}
      </div>
      <ModalFooter>
        <AppButton variant="outline" onClick={onClose}>
          Selesai
        </AppButton>
        <AppButton type="submit" form="card-pairing" isLoading={pair.isPending} disabled={!typed.trim()}>
          Pasangkan Kartu
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
