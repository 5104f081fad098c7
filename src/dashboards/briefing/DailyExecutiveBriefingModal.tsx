/*
 * A dialog to preview the day's briefing, choose the WhatsApp target and send the message.
 * `Preview` holds all the state: its queries read the briefing, the saved group and the groups on
 * offer, and its two writes store the target and send. The select shows the user's choice, or the
 * saved group until there is one, and a typed number goes before either when sending.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { whatsappQueries } from '@/communication/whatsapp/queries'
import { isWebAddress } from '@/core/links'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Select } from '@/ui/controls/Select'
import { Modal } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Spinner } from '@/ui/feedback/Feedback'

import { DailyBriefingView } from './DailyBriefingView'
import { briefingQueries } from './queries'
import { useSaveBriefingTarget, useSendBriefing } from './writes'

export default function DailyExecutiveBriefingModal({ onClose }: { onClose: () => void }) {
  return (
    <Modal
      size="7xl"
      title={
        <>
          Laporan Eksekutif Harian Kepala Sekolah <Badge variant="info">Pukul 19:00 WIB</Badge>
        </>
      }
      description="Pratinjau data agregasi seluruh divisi & uji coba pengiriman pesan WhatsApp bertoken aman."
      onClose={onClose}
    >
      <Preview />
    </Modal>
  )
}

function Preview() {
  const preview = useQuery(briefingQueries.preview())
  const saved = useQuery(briefingQueries.target())
  // Until the groups arrive the list is empty. `known` below then adds the saved group with a
  // count of 0, which leaves the count out of its label.
  const groups = useQuery(whatsappQueries.groups()).data ?? []
  const send = useSendBriefing()
  const save = useSaveBriefingTarget()
  // Undefined means that the select has not been touched, which is not the same as '', the default
  // entry picked on purpose.
  const [chosen, choose] = useState<string>()
  const [number, setNumber] = useState('')
  // `??` and not `||`: picking the default entry gives '', which has to stay and not fall back to
  // the saved group. Otherwise the saved group could never be cleared.
  const id = chosen ?? saved.data?.groupJid ?? ''
  // Comes with the answer to a send, so it is undefined before the first one. The anchor below
  // appears only if `isWebAddress` accepts it.
  const link = send.data?.tokenUrl
  // While the gateway is off it lists no groups, and the saved one is still where a message would go.
  const known =
    saved.data && !groups.some((group) => group.id === saved.data?.groupJid)
      ? [...groups, { id: saved.data.groupJid, subject: saved.data.groupName ?? '', participantsCount: 0 }]
      : groups
  // Saving with the default entry picked passes an empty `jid`, which clears the stored group, and
  // so the button then reads `Reset Default`. For sending, the typed number is trimmed and tried
  // first, then the group: a number of two spaces with group `g1` goes to `g1`, and with neither
  // the override is undefined. Further down, `isLoading` is true only while there is no data yet,
  // so a refresh keeps the old briefing on screen and just the refresh button shows the work.
  return (
    <div className="grid grid-cols-1 gap-3">
      <div className="flex flex-wrap items-center gap-2">
        <div className="w-80 max-w-full">
          <Select
            aria-label="Pilih Grup WhatsApp Tujuan"
            options={[
              { value: '', label: '-- Target Default (Kepsek / Grup Tersimpan) --' },
              ...known.map(({ id: value, subject, participantsCount: count }) => ({
                value,
                label: `Grup: ${subject}${count ? ` (${count})` : ''}`,
              })),
            ]}
            value={id}
            onChange={choose}
          />
        </div>
        <AppButton
          variant="outline"
          title="Simpan grup terpilih sebagai tujuan otomatis pukul 19:00 WIB"
          disabled={save.isPending}
          onClick={() => save.mutate({ jid: id, subject: known.find((group) => group.id === id)?.subject })}
        >
          {id ? 'Set Grup Default' : 'Reset Default'}
        </AppButton>
        <div className="w-48">
          <AppInput
            type="tel"
            aria-label="Nomor WhatsApp tujuan"
            placeholder="Atau No. WA Manual"
            value={number}
            onChange={({ target }) => setNumber(target.value)}
          />
        </div>
        <AppButton
          isLoading={send.isPending}
          onClick={() => send.mutate({ role: 'KEPALA_SEKOLAH', targetPhoneOverride: number.trim() || id || undefined })}
        >
          {id && !number.trim() ? 'Kirim ke Grup WA' : 'Kirim ke WhatsApp'}
        </AppButton>
        {isWebAddress(link) && (
          <a href={link} target="_blank" rel="noreferrer" className="text-work-ink underline">
            Buka Link Terkirim
          </a>
        )}
        <AppButton variant="outline" isLoading={preview.isFetching} onClick={() => void preview.refetch()}>
          Segarkan Data
        </AppButton>
      </div>
      {saved.data && (
        <p className="text-sm text-muted">
          Grup WA otomatis aktif (19:00 WIB): <b>{saved.data.groupName}</b>
        </p>
      )}
      <hr />
      {preview.isLoading && <Spinner text="Mengagregasi data seluruh divisi..." />}
      {preview.data && <FailedRead query={preview} name="Pratinjau terbaru" />}
      {preview.data && <DailyBriefingView initialData={preview.data} />}
      {!preview.isLoading && !preview.data && (
        <p role="alert" className="p-8 text-center text-muted">
          Tidak dapat memuat data pratinjau briefing.
        </p>
      )}
    </div>
  )
}
