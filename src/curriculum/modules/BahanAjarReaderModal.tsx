/*
 * Shows teaching material in a dialog, as meeting slides, as the module's own documents or as
 * documents shared by colleagues. The reader query supplies all three, and the first view depends
 * on which of them has content. Choosing another module changes the query key and loads that one
 * instead. Projector mode enlarges the dialog and asks the browser for full screen.
 */
import { useQuery } from '@tanstack/react-query'
import { Presentation } from 'lucide-react'
import { useEffect, useState } from 'react'
import toast from 'react-hot-toast'

import { fileTypeOf, type PerangkatAjar } from '@/curriculum/rules'
import { IconButton } from '@/ui/controls/AppButton'
import { Select } from '@/ui/controls/Select'
import { Modal } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'
import { Reading } from '@/ui/feedback/Feedback'

import DocumentView from './DocumentView'
import { moduleQueries } from './queries'
import { gradeOfClass, type ReaderContent, type ReaderFile } from './rules'
import { SlideDeck, type JournalEntry } from './SlideDeck'

export type ReaderProps = {
  onClose: () => void
  perangkatId?: string | null
  mapelId?: string | null
  mapelNama?: string
  kelasNama?: string
  tingkat?: number
  fase?: string | null
  /** The document as its list has it, with the text that was written here. */
  perangkat?: PerangkatAjar
  /** Takes the material into the lesson's journal. */
  onOpenJurnal?: (material: JournalEntry) => void
}

const modes = [
  { value: 'PDF', label: 'Dokumen Modul' },
  { value: 'SHARED', label: 'Dokumen Rekan Guru' },
  { value: 'SLIDES', label: 'Slide Pertemuan' },
]

export default function BahanAjarReaderModal(props: ReaderProps) {
  // A new document, subject or class gives a new key, so the reader mounts afresh and forgets the
  // chosen module, view and projector mode.
  return <Reader key={[props.perangkatId, props.mapelId, props.kelasNama].join()} {...props} />
}

function Reader({ onClose, perangkatId, mapelId, mapelNama, kelasNama, tingkat, fase, ...props }: ReaderProps) {
  const [chosenModule, setModule] = useState('')
  const [chosenMode, setMode] = useState('')
  const [isProjected, toggleProjector] = useProjector()
  // The user's choice goes first, then the document, then the subject; with none of them the query
  // is asked for 'auto'. The slide deck has the same key, so it starts anew with each module.
  const key = chosenModule || perangkatId || mapelId || 'auto'
  // The spread of gradeOfClass comes after the grade and phase, so whatever it returns under those
  // names replaces the props.
  const reading = useQuery(
    moduleQueries.reader(key, { tingkat, fase, ...gradeOfClass(kelasNama), mapel_nama: mapelNama, mapel_id: mapelId }),
  )
  // The text from the list belongs to the document that was opened first, so it is left out once
  // the user picks a module.
  const content = reading.data && withText(reading.data, chosenModule ? undefined : props.perangkat)
  // An empty choice means the content decides. No attached files, two shared ones and no meetings
  // opens the shared documents; with three meetings it would open the slides.
  const mode =
    chosenMode ||
    (content?.attached_files.length
      ? 'PDF'
      : content?.shared_files.length && !content.konten.length
        ? 'SHARED'
        : 'SLIDES')
  return (
    <Modal
      title={content?.perangkat?.judul || mapelNama || 'Bahan Ajar'}
      size={isProjected ? 'full' : '6xl'}
      onClose={onClose}
      actions={
        <IconButton label="Mode Proyektor" icon={Presentation} aria-pressed={isProjected} onClick={toggleProjector} />
      }
    >
      {content ? (
        <>
          <div className="mb-2 grid gap-2 sm:grid-cols-2">
            <Select aria-label="Tampilan" options={modes} value={mode} onChange={setMode} />
            {content.available_moduls.length > 0 && (
              <Select
                aria-label="Modul"
                placeholder="Pilih modul lain"
                options={content.available_moduls.map(({ id, judul }) => ({ value: id, label: judul ?? '-' }))}
                value={chosenModule || content.perangkat?.id}
                onChange={(id) => {
                  setModule(id)
                  // Clears the chosen view, so the new module opens in the one that suits its own
                  // content.
                  setMode('')
                }}
              />
            )}
          </div>
          {mode === 'SLIDES' && (
            <SlideDeck
              key={key}
              meetings={content.konten}
              isProjected={isProjected}
              onOpenJurnal={props.onOpenJurnal}
            />
          )}
          {mode === 'PDF' && <Documents files={content.attached_files} firstId={perangkatId} />}
          {mode === 'SHARED' && <Documents files={content.shared_files} />}
        </>
      ) : (
        <Reading query={reading} name="Bahan ajar" />
      )}
    </Modal>
  )
}

/**
 * Steps in only when the listed document has text and no attached file has an address or text of
 * its own. The listed document then replaces the attached files altogether, and having one file
 * makes the document view the default.
 */
const withText = (content: ReaderContent, perangkat?: PerangkatAjar): ReaderContent =>
  perangkat?.html_content && !content.attached_files.some((file) => file.file_url || file.html_content)
    ? { ...content, attached_files: [{ ...perangkat, guru_nama: perangkat.Guru?.nama_guru }] }
    : content

/** A browser may refuse the full screen; the large letters and the arrow keys come all the same. */
function useProjector() {
  const [isOn, setOn] = useState(false)
  useEffect(() => {
    if (!isOn) return undefined
    // Leaving full screen by the browser's own means, such as the Escape key, ends projector mode
    // as well.
    const follow = () => setOn(!!document.fullscreenElement)
    document.addEventListener('fullscreenchange', follow)
    // Runs when the mode is switched off and when the dialog closes, so the page is not left in
    // full screen. The listener goes first, so the exit made here does not call back into this
    // state.
    return () => {
      document.removeEventListener('fullscreenchange', follow)
      if (document.fullscreenElement) document.exitFullscreen().catch(() => {})
    }
  }, [isOn])
  function toggle() {
    setOn(!isOn)
    // Nothing more to do when switching off: the effect's cleanup leaves the full screen.
    if (isOn) return
    // Without this browser function the whole chain is skipped. A refusal is swallowed and fires
    // no change event, so the mode stays on.
    document.documentElement.requestFullscreen?.().catch(() => {})
    toast.success('🖥️ Mode Proyektor Layar Penuh Aktif!', { icon: '📽️' })
  }
  return [isOn, toggle] as const
}

function Documents({ files, firstId }: { files: ReaderFile[]; firstId?: string | null }) {
  // firstId only sets the starting choice; later changes to it are not followed while this stays
  // mounted.
  const [picked, pick] = useState(firstId)
  // An id that is not among the files, or none at all, falls back on the first file. Only an empty
  // list leaves nothing to show.
  const current = files.find(({ id }) => id === picked) ?? files[0]
  if (!current) return <p className="py-12 text-center text-muted">Belum ada dokumen.</p>
  return (
    <div className="grid items-start gap-3 lg:grid-cols-[15rem_1fr]">
      <div className="max-h-40 space-y-2 overflow-y-auto lg:max-h-[62dvh]">
        {files.map(({ id, jenis, file_url, fase, judul, guru_nama }) => (
          <button
            key={id}
            type="button"
            aria-pressed={id === current.id}
            className="block w-full rounded-lg border p-2 text-left text-sm aria-pressed:bg-work-soft"
            onClick={() => pick(id)}
          >
            {jenis || 'MODUL'} <Badge variant="info">{file_url ? fileTypeOf(file_url) : 'NASKAH'}</Badge> Fase{' '}
            {fase || 'E'}
            <span className="line-clamp-2 font-medium">{judul}</span>
            <span className="text-muted">{guru_nama || '-'}</span>
          </button>
        ))}
      </div>
      <DocumentView key={current.id} file={current} />
    </div>
  )
}
