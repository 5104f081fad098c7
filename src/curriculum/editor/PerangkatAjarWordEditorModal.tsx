/*
 * Edits one teaching document in a dialog: its title, its kind and its text, which is split into
 * pages once on opening. The running editor holds the text, while React state holds the title,
 * kind and page setup. Saving reads the pages back, joins them into one HTML string, passes that
 * through the shared record's merge and only then writes. Printing and the letterhead button work
 * on the live editor, so they stay disabled until it has reported itself ready.
 */
import type { Editor } from 'hugerte'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { useWrite } from '@/core/cache'
import { kurikulumApi } from '@/curriculum/api'
import { jenisOptions } from '@/curriculum/repository/rules'
import { documentKinds } from '@/curriculum/repository/writes'
import type { PerangkatAjar } from '@/curriculum/rules'
import { usePrintHeaderData } from '@/print/letterhead/usePrintHeaderData'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { Modal, ModalBody, ModalFooter } from '@/ui/dialog/Modal'
import { useSharedRecord } from '@/ui/form/useSharedRecord'

import { EditingSurface } from './EditingSurface'
import { buildKopSekolah, KOP_SEKOLAH } from './letterheads'
import { PageSetup } from './PageSetup'
import { printPagesInWindow } from './printPages'
import { DEFAULT_PAGE_CONFIG, joinDocument, pagesOf, splitDocument } from './rules'
import { useLeaving } from './useLeaving'

/**
 * The texts go in as HTML without escaping, so a caller writes an ampersand as an entity, as the
 * rows below do.
 */
const row = (tag: string, texts: string[], style = '') =>
  `<tr>${texts.map((text) => `<${tag} style="border:1px solid #cbd5e1;padding:8px;${style}">${text}</${tag}>`).join('')}</tr>`

const activityTable = [
  '<table style="width:100%;border-collapse:collapse;margin:12px 0;">',
  row('th', ['No', 'Kegiatan Pembelajaran', 'Alokasi Waktu'], 'background:#f1f5f9;font-weight:bold;text-align:left;'),
  row('td', ['1', 'Pendahuluan &amp; Asesmen Diagnostik', '15 Menit']),
  row('td', ['2', 'Kegiatan Inti &amp; Eksplorasi Konsep', '60 Menit']),
  row('td', ['3', 'Penutup &amp; Refleksi Guru', '15 Menit']),
  '</table><p></p>',
].join('')

/**
 * Reduces a record to the three fields edited here, with missing ones filled in. A record without
 * a title thus equals an untouched empty title field and does not count as renamed.
 */
const writtenIn = ({ judul, jenis, html_content }: Partial<PerangkatAjar>) => ({
  judul: judul ?? '',
  jenis: jenis ?? 'MODUL_AJAR',
  html_content: html_content ?? '',
})
const nameOf = (_: object, [field]: string[]) => (field === 'html_content' ? 'isi naskah' : `${field} dokumen`)

type Props = { onClose: () => void; itemData: Partial<PerangkatAjar> }

export default function PerangkatAjarWordEditorModal({ onClose, itemData }: Props) {
  const { id, mapel_id, guru_id, tahun_pelajaran_id, semester_id } = itemData
  // The initializer runs once, so a later change of `itemData` does not cut the text anew
  // underneath the editor.
  const [pages] = useState(() => splitDocument(itemData.html_content))
  const [judul, setJudul] = useState(itemData.judul ?? '')
  const [jenis, setJenis] = useState(itemData.jenis ?? 'MODUL_AJAR')
  const [config, setConfig] = useState(DEFAULT_PAGE_CONFIG)
  const [editor, setEditor] = useState<Editor>()
  const letterhead = usePrintHeaderData()
  // Only a document that already has an id is given to the shared record, and this is also why
  // `readAgain` can rely on `id`.
  const shared = useSharedRecord(id ? itemData : undefined, writtenIn, {
    readAgain: () => kurikulumApi.getPerangkatById(id!),
    theirsAt: nameOf,
  })
  const before = writtenIn(itemData)
  const isRenamed = judul !== before.judul || jenis !== before.jenis
  // A document without an id counts as unsaved from the start, so closing it asks even when
  // nothing was typed. The page setup is left out, as `submit` does not send it.
  const leave = useLeaving(() => !id || !!editor?.isDirty() || isRenamed, onClose)
  const save = useWrite(kurikulumApi.saveEditorPerangkat, documentKinds, {
    done: 'Naskah Perangkat Ajar berhasil disimpan ke repositori!',
    failed: 'Gagal menyimpan perubahan',
  })
  // Needs a started editor. No initial pages are given, so the pages come back without labels.
  const written = () => pagesOf(editor!.getContent())

  function switchLetterhead() {
    const body = editor!.getBody()
    // The letterhead belongs inside the first page's block, or it would be cut off as separate
    // content. If the body does not begin with such a block, the body itself takes it.
    const firstPage = body.querySelector(':scope > .kosp-document-page-block:first-child') ?? body
    const present = firstPage.querySelector(`#${KOP_SEKOLAH}, .${KOP_SEKOLAH}`)
    // Groups the direct DOM change into one undo step, so a single undo brings the letterhead back
    // or takes it away.
    editor!.undoManager.transact(() => {
      if (present) present.remove()
      else firstPage.insertAdjacentHTML('afterbegin', buildKopSekolah(letterhead.tenantInfo, config.paperKey === 'A3'))
    })
    // The change was made past the editor's own commands, so it is marked here for `leave` to ask
    // before closing.
    editor!.setDirty(true)
    toast.success(
      present
        ? 'Kop Surat Sekolah dihapus dari Halaman 1'
        : 'Kop Surat Resmi Sekolah berhasil ditambahkan ke Halaman 1!',
    )
  }

  async function submit() {
    if (!judul.trim()) return void toast.error('Judul perangkat ajar wajib diisi')
    // Pages after the first are wrapped in a block with a page break before it, which is where
    // `splitDocument` cuts at the next opening. An empty result from the merge ends the save, and
    // the dialog stays open.
    const whole = await shared.merge({ judul, jenis, html_content: joinDocument(written()) })
    if (!whole) return
    // The merged fields are spread last and so decide what is written. The dialog closes only on
    // success; after a failure the text is still there to try again.
    save.mutate(
      { perangkat_id: id, mapel_id, guru_id, tahun_pelajaran_id, semester_id, ...whole },
      { onSuccess: onClose },
    )
  }

  return (
    <Modal title="Editor Naskah Perangkat Ajar" size="7xl" onClose={() => void leave()} disableClose={save.isPending}>
      <ModalBody>
        <FieldFrame label="Judul" required>
          <AppInput value={judul} onChange={({ target }) => setJudul(target.value)} />
        </FieldFrame>
        <FieldFrame label="Jenis Dokumen">
          <Select options={jenisOptions} value={jenis} onChange={setJenis} />
        </FieldFrame>
      </ModalBody>
      <PageSetup config={config} onChange={setConfig} />
      <EditingSurface
        pages={pages}
        config={config}
        allowExtraPages
        placeholder="Ketik isi perangkat ajar di sini..."
        onReady={setEditor}
      />
      <ModalFooter>
        <AppButton variant="outline" disabled={!editor || letterhead.isLoading} onClick={switchLetterhead}>
          Kop Surat
        </AppButton>
        <AppButton variant="outline" disabled={!editor} onClick={() => editor!.insertContent(activityTable)}>
          Tabel Kegiatan
        </AppButton>
        <AppButton variant="outline" disabled={!editor} onClick={() => printPagesInWindow(judul, written(), config)}>
          Cetak
        </AppButton>
        <AppButton disabled={!editor} isLoading={shared.isChecking || save.isPending} onClick={() => void submit()}>
          Simpan Naskah
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
