/*
 * Shows a student what belongs to an online lesson: teacher, topic, task, file and references,
 * with buttons for the module and the meeting room. Rows without content are left out. Links from
 * the lesson are checked before they become clickable, and the module's reader opens on top of
 * this window, controlled by one flag.
 */
import { useState } from 'react'

import { isSafeLink, isWebAddress } from '@/core/links'
import { useFileUrl } from '@/core/storedFiles'
import { BahanAjarReaderModal } from '@/curriculum/modules/embeds'
import { DetailRow } from '@/ui/cards/SectionCard'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { OnDemand } from '@/ui/form/OnDemand'

import { MeetingButton } from './MeetingButton'
import { taughtBy, type KbmSessionView } from './rules'

const link = 'text-work-ink underline wrap-anywhere'

/** What students need for a lesson that is held online: the way into its room, and what their teacher has pinned. */
export default function OnlineLesson({ item, onClose }: { item: KbmSessionView; onClose: () => void }) {
  const [isReading, setReading] = useState(false)
  // Hooks must run on each render, so a link that fails the check is passed as undefined instead
  // of skipping the call. No url then comes of it and the row stays away.
  const file = useFileUrl(isSafeLink(item.file_tugas_url) ? item.file_tugas_url : undefined)
  // Takes a single value as well as a list, and keeps only text that is not empty: 'a' gives
  // ['a'], null gives [], and ['a', '', 3] gives ['a'].
  const references = [item.referensi_json].flat().filter((one): one is string => typeof one === 'string' && !!one)
  // The same signs by which the meeting button knows a room. Here they only decide whether a
  // finished lesson is explained, since the button does not appear for one unless its meeting is
  // already open.
  const isLive = item.mode_pelaksanaan === 'DARING_LIVE' || !!item.meeting_room_id
  return (
    <Modal title={`Belajar Daring: ${item.mapel_nama}`} onClose={onClose}>
      <div className="grid gap-2">
        <DetailRow label="Guru" value={taughtBy(item)} />
        {item.ProgresMateri?.judul_materi && <DetailRow label="Materi" value={item.ProgresMateri.judul_materi} />}
        {item.instruksi_tugas && (
          <DetailRow label="Uraian Tugas" value={<span className="whitespace-pre-line">{item.instruksi_tugas}</span>} />
        )}
        {file.url && (
          <DetailRow
            label="Berkas Tugas"
            value={
              <a href={file.url} target="_blank" rel="noreferrer" className={link}>
                Buka berkas
              </a>
            }
          />
        )}
        {references.length > 0 && (
          <DetailRow
            label="Referensi Belajar"
            value={references.map((one) => (
              <p key={one}>
                {isWebAddress(one) ? (
                  <a href={one} target="_blank" rel="noreferrer" className={link}>
                    {one}
                  </a>
                ) : (
                  one
                )}
              </p>
            ))}
          />
        )}
        {isLive && item.isFinished && <p className="text-muted">Kelas langsung ini sudah selesai.</p>}
      </div>
      <ModalFooter>
        {item.perangkat_ajar_id && (
          <AppButton variant="outline" onClick={() => setReading(true)}>
            Baca Modul
          </AppButton>
        )}
        <MeetingButton item={item} />
      </ModalFooter>
      <OnDemand>
        {isReading && (
          <BahanAjarReaderModal
            perangkatId={item.perangkat_ajar_id}
            mapelNama={item.mapel_nama}
            onClose={() => setReading(false)}
          />
        )}
      </OnDemand>
    </Modal>
  )
}
