/*
 * Shows the reader's own room in a strip at the edge of the plan, with details that unfold on
 * request. Whether `targetNode` was found on this plan decides the wording: with it, labels come
 * from the box; without it, the strip falls back to the highlighted code and switches the centring
 * buttons off. Moving the camera and closing are left to the caller's callbacks, so the one state
 * held here is whether the details are open.
 */
import { ChevronDown, ChevronUp, Crosshair } from 'lucide-react'
import { useState } from 'react'

import { DetailRow } from '@/ui/cards/SectionCard'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'

import { GradeBadge } from './GradeBadge'
import { gradeOf, type DenahNode, type DenahPlan, type Highlight } from './rules'

/**
 * `targetNode` is missing when this plan has no box for the room. Without `onClose`, the Tutup
 * button is not drawn.
 */
type Props = Highlight & { denah: DenahPlan; targetNode?: DenahNode; onCenterRoom: () => void; onClose?: () => void }

/** What a candidate or proctor needs to know of their room. */
export function DenahMobileNavigationSheet(props: Props) {
  const { denah, targetNode: target, highlightRoomCode, eventName = 'Ujian CBT', onCenterRoom, onClose } = props
  const { lantai, gedung } = denah
  // `open` is the setter, not a flag. The handle and the chevron flip the same value, and the
  // detail grid is mounted only while it is true.
  const [isOpen, open] = useState(false)
  // Names what the next press does. The handle has no text, so this is also its accessible name.
  const handle = isOpen ? 'Ciutkan Detail' : 'Buka Detail Ruangan'
  // Of a room that is not drawn, not even the floor is known.
  const guidance = target
    ? target.catatan ||
      `Ruangan berada di Lantai ${lantai}${gedung ? ` (${gedung})` : ''}. Silakan hadir 15 menit sebelum sesi dimulai.`
    : 'Coba denah lain, atau tanyakan kepada panitia ujian.'
  // The labels fall back with `||`, so an empty text counts as missing: `label_utama` first, then
  // the highlighted code, then 'R.XX'.
  return (
    <section aria-label="Ruang Anda" className="grid shrink-0 gap-2 border-t bg-raised px-3 pb-3">
      <button
        type="button"
        className="grid h-4 place-items-center"
        title={handle}
        aria-label={handle}
        onClick={() => open(!isOpen)}
      >
        <span className="h-1 w-10 rounded-full bg-neutral-line" />
      </button>
      <div className="flex items-center gap-3">
        <GradeBadge tingkat={target && gradeOf(target)} className="px-2.5 py-2 font-mono text-lg font-bold">
          {target?.label_utama || highlightRoomCode || 'R.XX'}
        </GradeBadge>
        <div className="min-w-0 grow">
          <p className="font-semibold">
            {target?.label_sub || 'Ruang Ujian Anda'} <Badge variant="violet">Ruang Anda</Badge>
          </p>
          <p className="text-sm text-muted">
            {target ? `Lantai ${lantai}${gedung ? ` • ${gedung}` : ''}` : 'Tidak ada di denah ini'}
          </p>
        </div>
        <IconButton
          small
          label="Pusatkan Kamera ke Ruangan"
          icon={Crosshair}
          disabled={!target}
          onClick={onCenterRoom}
        />
        <IconButton
          small
          label={isOpen ? 'Tutup Rincian' : 'Buka Rincian'}
          icon={isOpen ? ChevronDown : ChevronUp}
          aria-expanded={isOpen}
          onClick={() => open(!isOpen)}
        />
      </div>
      {isOpen && (
        <div className="grid grid-cols-2 gap-2">
          <DetailRow label="Acara / Sesi" value={eventName} />
          <DetailRow label="Kategori Ruang" value={target?.kategori_ruang?.replaceAll('_', ' ') || 'RUANG UJIAN'} />
          <DetailRow className="col-span-2" label="Panduan Lokasi:" value={guidance} />
          <div className="col-span-2 flex flex-wrap justify-end gap-2">
            <AppButton variant="outline" disabled={!target} onClick={onCenterRoom}>
              Pusatkan Peta ke Ruang Ini
            </AppButton>
            {onClose && (
              <AppButton variant="outline" onClick={onClose}>
                Tutup
              </AppButton>
            )}
          </div>
        </div>
      )}
    </section>
  )
}
