/*
 * Opens a teaching module for editing, lets the user preview and print it, and saves it chapter by
 * chapter. `Loader` fetches the module and picks the text editor or `Studio`. `Studio` holds the
 * chapters through `useChapters`, shows the tree beside the form of whatever is selected, and
 * tracks which contents have been saved. Saving merges with the stored record where there is one,
 * writes the chapter, and only then carries out pending chapter deletions.
 */
import { useQuery } from '@tanstack/react-query'
import { lazy, useState } from 'react'
import toast from 'react-hot-toast'

import { useWrite } from '@/core/cache'
import { present } from '@/core/records'
import { Failure } from '@/core/request'
import { useRoleFlags } from '@/core/rights'
import { kurikulumApi } from '@/curriculum/api'
import { documentKinds } from '@/curriculum/repository/writes'
import type { PerangkatAjar } from '@/curriculum/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { useConfirm } from '@/ui/dialog/Confirm'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useUnsavedText } from '@/ui/dialog/Unsaved'
import { Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { useSharedRecord } from '@/ui/form/useSharedRecord'

import { getBahanAjarReader, saveBahanAjarReader } from './api'
import type { ReaderProps } from './BahanAjarReaderModal'
import { ChapterForm } from './ChapterForm'
import { firstChapter, savedMeetings, savedTitle, storedChapter, type StudioChapter } from './chapters'
import { ChapterTree } from './ChapterTree'
import { MeetingForm } from './MeetingForm'
import { moduleQueries } from './queries'
import { ownMeetings, type ModuleMeeting, type ReaderContent } from './rules'
import { SlideDeck } from './SlideDeck'
import { useChapters } from './useChapters'

const ModulAjarPrintModal = lazy(() => import('./ModulAjarPrintModal'))
const PerangkatAjarWordEditorModal = lazy(() => import('@/curriculum/editor/PerangkatAjarWordEditorModal'))

type Props = Omit<ReaderProps, 'kelasNama' | 'onOpenJurnal' | 'perangkat'> & {
  perangkatJudul?: string
  guruId?: string
  /** The document as its list has it, with its text and its school year. */
  perangkat?: Partial<PerangkatAjar>
}

const title = 'Studio Modul Ajar'

export default function ModulAjarStudioModal(props: Props) {
  // The key remounts everything for another document, so no edits or selection carry over from the
  // one before.
  return <Loader key={props.perangkatId} {...props} />
}

/**
 * Nothing is edited before the stored module is here: saving would overwrite it with a blank one. A document that was
 * written as a text has no meetings, and opens as a text.
 */
function Loader(props: Props) {
  const { perangkatId, mapelNama, fase, tingkat } = props
  const stored = useQuery(moduleQueries.studio(perangkatId || 'new', { mapel_nama: mapelNama, fase, tingkat }))
  if (stored.data) {
    // The freshly read document comes before the one from the list. Either counts only if it has
    // text.
    const written = [stored.data.perangkat, props.perangkat].find((one) => one?.html_content)
    if (perangkatId && written && !ownMeetings(stored.data).length) {
      return (
        <OnDemand>
          <PerangkatAjarWordEditorModal
            itemData={{ ...props.perangkat, ...present(written) }}
            onClose={props.onClose}
          />
        </OnDemand>
      )
    }
    // `Studio` takes its starting state from `content`, so it must not be mounted before the data
    // is here.
    return <Studio {...props} content={stored.data} />
  }
  return (
    <Modal title={title} onClose={props.onClose}>
      <Reading query={stored} name="Modul ajar" />
    </Modal>
  )
}

type Metadata = { judul: string; guru_id: string; mapel_id?: string }

/** The teacher's documents of one name. */
async function namesakes({ judul, guru_id, mapel_id }: Metadata) {
  // The answer is filtered again by title, teacher and, if one is given, subject, because
  // `saveNew` compares the ids and another document would mislead it.
  const own = await kurikulumApi.getPerangkatAjar({ guru_id, mapel_id })
  return own.flatMap((one) =>
    one.judul === judul && one.guru_id === guru_id && (!mapel_id || one.mapel_id === mapel_id) ? one.id : [],
  )
}

/**
 * Saves a new module. The answer need not tell which document was made, and may be lost: then it is the one that was not
 * there before.
 */
async function saveNew(meetings: ModuleMeeting[], metadata: Metadata) {
  // Must finish before the save starts, or the new document could already be in this list. If the
  // read fails, `before` stays undefined and no id is inferred later.
  const before = await namesakes(metadata).catch(() => undefined)
  const saving = saveBahanAjarReader('new', meetings, metadata)
  // The error is swallowed here only to allow the search below. `saving` itself is kept, and
  // awaiting it again still throws.
  const answer = await saving.catch(() => undefined)
  if (answer?.id) return answer.id
  // With [a, b] before and [a, b, c] after, c is the new document. Two new ids would be ambiguous,
  // so only a single one is accepted.
  const made = before && (await namesakes(metadata).catch(() => [])).filter((id) => !before.includes(id))
  if (made?.length === 1) return made[0]
  await saving // a refusal is told
  return undefined
}

/**
 * The id is blanked so that a new chapter still counts as saved after it takes on its stored id.
 */
const contentOf = (chapter: StudioChapter) => JSON.stringify({ ...chapter, id: '' })

function Studio({ content, ...props }: Props & { content: ReaderContent }) {
  const { mapelNama, onClose } = props
  const ownId = useRoleFlags().user?.guru_profile?.id
  const guruId = props.guruId || ownId || ''
  const mapelId = props.mapelId || content.perangkat?.mapel_id || undefined
  const chapters = useChapters(firstChapter(props, content))
  const { chapter, selected } = chapters
  // Contents known to be stored, beginning with the chapter as loaded. It is a list because
  // several chapters can be open, each with its own saved state.
  const [saved, setSaved] = useState([contentOf(chapter)])
  const [dialog, open] = useState<'preview' | 'print'>()
  const confirm = useConfirm()
  // What is saved comes back with other capitals, which nobody else has written.
  const asStored = (one: StudioChapter) => storedChapter(one, mapelNama)
  const shared = useSharedRecord(content, (read) => asStored(firstChapter(props, read)), {
    readAgain: () =>
      getBahanAjarReader(props.perangkatId || 'new', {
        mapel_nama: mapelNama,
        fase: props.fase,
        tingkat: props.tingkat,
      }),
    theirsAt: () => 'isi bab ini',
  })

  async function send(sent: StudioChapter) {
    // Only the chapter that the studio was opened with has a stored counterpart to merge with;
    // others are sent as they are. A merge without a result throws before anything is written.
    const isShared = sent.id === props.perangkatId
    const whole = isShared ? await shared.merge(asStored(sent)) : sent
    if (!whole) throw new Failure('Bab belum disimpan.')
    const { id, fase, tingkat, deskripsi } = whole
    const metadata = {
      judul: savedTitle(whole, mapelNama),
      mapel_id: mapelId,
      mapel_nama: mapelNama,
      guru_id: guruId,
      fase,
      tingkat,
      deskripsi,
    }
    const meetings = savedMeetings(whole)
    if (id.startsWith('new-')) {
      // The next save must change this document, and not make another.
      const made = await saveNew(meetings, metadata)
      if (made) chapters.adoptId(id, made)
    } else await saveBahanAjarReader(id, meetings, metadata)
    if (isShared) shared.goOnFrom(asStored(sent))
    // Records what was sent, not what is on screen now, so text typed during the save still counts
    // as unsaved.
    setSaved((old) => [...old, contentOf(sent)])
    // Deletions wait until the chapter is stored. Each is forgotten as soon as it succeeds, so if
    // one fails, the next save takes up those that remain.
    for (const one of chapters.removed) {
      await kurikulumApi.deletePerangkatAjar(one)
      chapters.forget(one)
    }
    toast.success('💾 Bab & Seluruh Sesi Berhasil Disimpan ke Asisten Mengajar!', { icon: '✨' })
  }
  const save = useWrite(send, documentKinds, { failed: 'Gagal menyimpan modul ajar' })

  // A save sends only the open chapter, so edits in another chapter, or a pending deletion, keep
  // this false.
  const isSaved = () => !chapters.removed.length && chapters.all.every((one) => saved.includes(contentOf(one)))
  useUnsavedText(() => !isSaved())
  async function leave() {
    if (
      isSaved() ||
      (await confirm({
        title: 'Tutup tanpa menyimpan?',
        description: 'Ada perubahan bab yang belum disimpan.',
        confirmText: 'Tutup Tanpa Menyimpan',
      }))
    )
      onClose()
  }

  // Without a selected meeting the index is -1, which finds nothing, and the chapter form is
  // shown. The first meeting, index 0, passes through `??` unchanged.
  const meeting = chapter.pertemuanList[selected.meeting ?? -1]
  const close = () => open(undefined)
  // Preview and print take the chapter as it stands on screen, unsaved edits included.
  return (
    <Modal title={mapelNama ? `${title}: ${mapelNama}` : title} size="6xl" onClose={() => void leave()}>
      <div data-watched className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[18rem_minmax(0,1fr)]">
        <ChapterTree chapters={chapters} />
        {meeting ? (
          <MeetingForm meeting={meeting} onChange={chapters.changeMeeting} />
        ) : (
          <ChapterForm chapters={chapters} guruId={guruId} mapelId={mapelId} mapelNama={mapelNama} />
        )}
      </div>
      <ModalFooter>
        <AppButton variant="outline" onClick={() => open('preview')}>
          Pratinjau
        </AppButton>
        <AppButton variant="outline" onClick={() => open('print')}>
          Cetak
        </AppButton>
        <AppButton isLoading={save.isPending} onClick={() => save.mutate(chapter)}>
          Simpan Bab
        </AppButton>
      </ModalFooter>
      {dialog === 'preview' && (
        <Modal title={savedTitle(chapter, mapelNama)} size="6xl" onClose={close}>
          <SlideDeck meetings={savedMeetings(chapter)} />
        </Modal>
      )}
      <OnDemand>
        {dialog === 'print' && (
          <ModulAjarPrintModal
            {...{ chapter, mapelNama, guruId }}
            tahunPelajaranId={(props.perangkat ?? content.perangkat)?.tahun_pelajaran_id ?? undefined}
            onClose={close}
          />
        )}
      </OnDemand>
    </Modal>
  )
}
