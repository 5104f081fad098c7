/*
 * Previews the login cards of one room's class and exports the same sheets as a PDF. Participants
 * come from a query on the class, and the schedule is built from the desk, the event and the
 * matrix state kept for that event. A single options object links the toolbar, the drawn sheets
 * and the sheet count in the success message. The export captures the rendered sheets under the
 * root element, so it matches what the preview shows at that moment.
 */
import { useQuery } from '@tanstack/react-query'
import { useRef, useState } from 'react'
import toast from 'react-hot-toast'

import { resolveMediaUrl } from '@/core/request'
import { getTimezoneLabel } from '@/core/time'
import type { Desk } from '@/exams/desk/rules'
import { cbtQueries } from '@/exams/queries'
import type { RoomMapping } from '@/exams/rules'
import { loadCbtMatrixState } from '@/exams/state'
import { offerPdf } from '@/print/capture/offerPdf'
import { usePrintHeaderData } from '@/print/letterhead/usePrintHeaderData'
import { useDocumentRead } from '@/print/preview/readiness'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { Checkbox } from '@/ui/controls/Checkbox'
import { Select } from '@/ui/controls/Select'

import { buildCardSchedule, buildSampleParticipants, sampleSchedule } from './cards'
import { CardSheets, inSheets } from './CardSheets'
import type { CardOptions } from './CbtKartuLoginCard'
import { useEventPeriodText } from './useEventPeriodText'

type Props = { desk: Desk; room: RoomMapping; onClose: () => void }

/**
 * The first item of each pair is a key of CardOptions. The const assertion keeps these keys
 * literal, so options[name] is typed as a boolean.
 */
const switches = [
  ['showLogo', 'Logo'],
  ['showPhoto', 'Foto'],
  ['showQr', 'QR'],
  ['showPassword', 'Tampilkan password'],
] as const

/**
 * The keys of each label map are the option values themselves, so a new layout needs its value
 * here as well as in CardOptions. The selects list them in the order written.
 */
const choices = [
  ['gridMode', 'Kartu per lembar', { '6_per_page': '6 kartu per lembar', '4_per_page': '4 kartu per lembar' }],
  ['qrSize', 'Ukuran QR', { jumbo: 'QR jumbo', standard: 'QR standar' }],
  ['qrPlacement', 'Letak QR', { header: 'QR di kepala kartu', photo_box: 'QR di kotak foto' }],
  ['qrPayload', 'Isi QR', { link: 'QR berisi tautan', json: 'QR untuk pemindai login' }],
] as const

export default function CbtKartuLoginModal({ desk, room, onClose }: Props) {
  const { event, scope, tpId, semesterId } = desk
  const read = useQuery(cbtQueries.cards(room.kelas_id))
  useDocumentRead('Peserta ujian', read)
  // The logo on the cards is the first one present: the base64 copy, then the resolved tenant URL,
  // then /logo.png.
  const { tenantInfo, logoSekolahBase64 } = usePrintHeaderData()
  const { year } = useEventPeriodText(event)
  const root = useRef<HTMLDivElement>(null)
  const [options, setOptions] = useState<CardOptions>({
    showLogo: true,
    showPhoto: true,
    showQr: true,
    showPassword: true,
    gridMode: '6_per_page',
    qrSize: 'jumbo',
    qrPlacement: 'header',
    qrPayload: 'link',
  })

  // Sample cards need a finished read that came back empty. While the read is loading or has
  // failed this stays false, so no example cards appear for a class that may have participants.
  // The sample schedule is used only when this holds and the real schedule is empty too.
  const isSample = read.isSuccess && !read.data.length
  const participants = isSample ? buildSampleParticipants(room) : (read.data ?? [])
  const device = loadCbtMatrixState(scope, tpId, semesterId, event?.id)
  // The explicit keys come after the desk spread and so win over it. Days and matrix fall back
  // separately: an event with days_config filled but an empty matrix_draft takes its own days and
  // the matrix from the loaded state.
  const schedule = buildCardSchedule(room, {
    ...desk,
    subjectNames: Object.fromEntries(desk.assignments.map(({ mapel_id, Mapel }) => [mapel_id, Mapel?.nama_mapel])),
    days: event?.days_config.length ? event.days_config : (device?.days ?? []),
    matrix: event && Object.keys(event.matrix_draft).length ? event.matrix_draft : (device?.matrix ?? {}),
  })

  // Runs of whitespace in the class name become one underscore, so slot R.01 and class "X IPA 1"
  // give KARTU_LOGIN_TKA_R.01_X_IPA_1.pdf.
  const save = () =>
    offerPdf(root.current!, {
      scale: 1.5,
      quality: 0.85,
      fileName: `KARTU_LOGIN_TKA_${room.slot_ruang || 'CBT'}_${room.nama_kelas.replace(/\s+/g, '_') || 'ROMBEL'}.pdf`,
      loading: 'Menyiapkan dokumen PDF True WYSIWYG...',
      // The fixed toast id makes each sheet's progress replace the previous message instead of
      // stacking a new toast.
      onProgress: (sheet, total) => toast.loading(`Memproses lembar ${sheet} dari ${total}...`, { id: 'pdf' }),
      done: `File PDF Kartu Ujian ${room.nama_kelas} (${inSheets(participants, options).length} Lembar) berhasil diunduh!`,
      failed: () => 'Gagal mengekspor PDF, silakan gunakan tombol Cetak Browser',
    })

  return (
    <UniversalDocumentModal
      title={`Kartu Login ${room.nama_kelas}`}
      subtitle={
        isSample
          ? 'Rombel ini belum memiliki peserta. Kartu di bawah hanya CONTOH.'
          : read.data && `${participants.length} peserta • ${room.slot_ruang}`
      }
      printButtonText="Cetak Browser"
      onDownloadPdf={save}
      onClose={onClose}
      subHeader={
        <>
          {switches.map(([name, label]) => (
            <Checkbox
              key={name}
              label={label}
              checked={options[name]}
              onChange={(isOn) => setOptions({ ...options, [name]: isOn })}
            />
          ))}
          <div className="grid w-full grid-cols-2 gap-2 lg:grid-cols-4">
            {choices.map(([name, label, labels]) => (
              <Select
                key={name}
                aria-label={label}
                options={Object.entries(labels).map(([value, text]) => ({ value, label: text }))}
                value={options[name]}
                onChange={(value) => setOptions({ ...options, [name]: value })}
              />
            ))}
          </div>
        </>
      }
    >
      <div ref={root} className="contents">
        <CardSheets
          {...{ participants, room, options, year, isSample }}
          schedule={isSample && !schedule.length ? sampleSchedule(room) : schedule}
          eventName={event?.nama_event ?? 'Asesmen CBT'}
          zone={getTimezoneLabel()}
          logo={logoSekolahBase64 || resolveMediaUrl(tenantInfo.logo_url) || '/logo.png'}
        />
      </div>
    </UniversalDocumentModal>
  )
}
