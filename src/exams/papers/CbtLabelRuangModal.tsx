/*
 * Prints landscape door labels, one sheet for each room shown, with the room code in very large
 * type. A select narrows the list to one class or keeps them all, and three text inputs override
 * the lines above the code. Both the preview and the PDF are drawn from the same filtered list and
 * the same merged lines.
 */
import { useRef, useState } from 'react'

import type { CbtEvent, RoomMapping } from '@/exams/rules'
import { offerPdf } from '@/print/capture/offerPdf'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { AppInput } from '@/ui/controls/AppInput'
import { LabelledSelect } from '@/ui/controls/LabelledSelect'

import { useEventPeriodText } from './useEventPeriodText'

type Props = { rooms: RoomMapping[]; kelasId?: string; event?: CbtEvent; onClose: () => void }

/**
 * The first item names the key in lines that the input shows and overrides.
 */
const fields = [
  ['event', 'Event:', 'Nama Event Asesmen...'],
  ['period', 'Thn Pelajaran:', 'Tahun Pelajaran...'],
  ['title', 'Label Ruang:', 'RUANG UJIAN...'],
] as const

/**
 * kelasId only sets the first selection. After mounting, the select owns the choice, so a later
 * change of this prop has no effect. The value ALL is reserved and must not be a real kelas_id.
 */
export default function CbtLabelRuangModal({ rooms, kelasId = 'ALL', event, onClose }: Props) {
  const { year, semester } = useEventPeriodText(event)
  const root = useRef<HTMLDivElement>(null)
  const [choice, choose] = useState(kelasId)
  // Holds just the lines the user has touched. Untouched lines keep following the event and the
  // period text when those change.
  const [typed, type] = useState({})
  // Typed values are spread last and win even when empty. Clearing the period therefore stores an
  // empty string, which leaves that line off the label instead of bringing the default back. A
  // missing or blank event name falls back to the fixed assessment title.
  const lines = {
    event: event?.nama_event.trim() || 'PENILAIAN AKHIR SEMESTER (PAS) GANJIL',
    period: `Tahun Pelajaran ${year} - Semester ${semester}`,
    title: 'RUANG UJIAN',
    ...typed,
  }
  // The position in this list also numbers a label whose slot_ruang is empty: index 0 gives R.01
  // and index 11 gives R.12. Sheets are keyed by kelas_id, so it has to be unique among the rooms.
  const shown = rooms.filter(({ kelas_id }) => choice === 'ALL' || kelas_id === choice)
  const one = choice === 'ALL' ? undefined : shown[0]

  // One sheet is drawn for each shown room, so shown.length is also the page count in the loading
  // message. With a single class chosen, slot R.03 and class X-1 give LABEL_RUANG_R.03_X-1.pdf.
  const save = () =>
    offerPdf(root.current!, {
      orientation: 'landscape',
      fileName: one
        ? `LABEL_RUANG_${one.slot_ruang || 'CBT'}_${one.nama_kelas || 'KELAS'}.pdf`
        : 'LABEL_RUANG_CBT_SEMUA_ROMBEL.pdf',
      loading: `Mempersiapkan PDF ${shown.length} Lembar Label Ruang...`,
      done: 'File PDF Label Ruang A4 Landscape berhasil diunduh',
      failed: () => 'Gagal mengekspor PDF, silakan gunakan tombol Cetak Dokumen',
    })

  return (
    <UniversalDocumentModal
      title="Cetak Label Pintu Ruang Ujian (A4 Landscape)"
      subtitle="Format: Kertas A4 Landscape (297 × 210 mm) • Desain fokus & bebas noise"
      orientation="landscape"
      allowLogoToggles
      printButtonText="Cetak Label Ruang"
      downloadPdfText="Unduh PDF (A4 Landscape)"
      onDownloadPdf={save}
      onClose={onClose}
      subHeader={
        <div className="grid w-full grid-cols-2 gap-2 lg:grid-cols-4">
          <LabelledSelect
            label="Ruang:"
            options={[
              { value: 'ALL', label: `Cetak Semua Ruang (${rooms.length} Rombel)` },
              ...rooms.map((room) => ({ value: room.kelas_id, label: `${room.slot_ruang} - ${room.nama_kelas}` })),
            ]}
            value={choice}
            onChange={choose}
          />
          {fields.map(([name, label, placeholder]) => (
            <AppInput
              key={name}
              label={label}
              placeholder={placeholder}
              value={lines[name]}
              onChange={({ target }) => type({ ...typed, [name]: target.value })}
            />
          ))}
        </div>
      }
    >
      <div ref={root} className="contents">
        {shown.map((room, n) => (
          <PrintDocumentSheet key={room.kelas_id} orientation="landscape">
            <PrintHeader variant="landscape" />
            <div className="grid h-[145mm] content-center justify-items-center gap-2 border-4 border-black px-8 text-center leading-tight font-bold uppercase">
              {lines.event && <p style={{ fontSize: '20pt' }}>{lines.event}</p>}
              {lines.period && <p style={{ fontSize: '15pt' }}>{lines.period}</p>}
              {lines.title.trim() && <p style={{ fontSize: '26pt', letterSpacing: '0.2em' }}>{lines.title}</p>}
              <p className="font-mono leading-none" style={{ fontSize: '130pt' }}>
                {room.slot_ruang || `R.${String(n + 1).padStart(2, '0')}`}
              </p>
              <hr className="w-1/2 border-t-4 border-black" />
              <p style={{ fontSize: '44pt' }}>{room.nama_kelas || 'KELAS UJIAN'}</p>
            </div>
          </PrintDocumentSheet>
        ))}
      </div>
    </UniversalDocumentModal>
  )
}
