/*
 * Shows the final journal of a placement with its review status and the supervisor's note, and
 * lets the intern send a link to it. The form stays open for sending again until the status is
 * DISETUJUI; from then on only the file link and the note remain. The link is checked here before
 * it is sent through useWrite.
 */
import { useState } from 'react'

import { useWrite } from '@/core/cache'
import { isWebAddress } from '@/core/links'
import { hubinApi } from '@/internship/api'
import { OutsideLink } from '@/internship/Photos'
import { ReviewBadge } from '@/internship/PklStatusBadge'
import type { Penempatan } from '@/internship/placements/rules'
import { HubCard } from '@/ui/cards/Hub'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'

/** The journal and portfolio that an intern hands in at the end, as a link. */
export function FinalJournalCard({ placement: { id, jurnal_json: journal } }: { placement: Penempatan }) {
  const [link, setLink] = useState('')
  const [isRefused, refuse] = useState(false)
  // The write names penempatan-pkl as the data it touches, which is where the journal shown above
  // comes from.
  const send = useWrite((url: string) => hubinApi.submitJurnalPortofolio(id, url), ['penempatan-pkl'], {
    done: 'Jurnal akhir berhasil dikumpulkan.',
    failed: 'Gagal mengumpulkan jurnal akhir',
  })

  function submit() {
    // Set on each attempt, so a valid link also takes away an earlier error message.
    refuse(!isWebAddress(link))
    // The field is emptied only if it still holds the link that was sent. Text typed while the
    // request was running is kept, and a failed request leaves the field as it was.
    if (isWebAddress(link)) send.mutate(link.trim(), { onSuccess: () => setLink((now) => (now === link ? '' : now)) })
  }

  return (
    <HubCard
      title="Jurnal & Portofolio Akhir"
      headerAction={journal?.status && <ReviewBadge status={journal.status} />}
      bodyClassName="grid gap-2"
    >
      <OutsideLink link={journal?.file_url}>Buka Berkas</OutsideLink>
      {journal?.catatan && <p className="text-sm whitespace-pre-line">Catatan pembimbing: {journal.catatan}</p>}
      {journal?.status !== 'DISETUJUI' && (
        <>
          <AppInput
            type="url"
            label="Tautan berkas (PDF)"
            placeholder="https://"
            error={isRefused && 'Tautan harus diawali http:// atau https://'}
            value={link}
            onChange={({ target }) => setLink(target.value)}
          />
          <AppButton variant="outline" isLoading={send.isPending} onClick={submit}>
            {journal ? 'Kumpulkan Ulang' : 'Kumpulkan'}
          </AppButton>
        </>
      )}
    </HubCard>
  )
}
