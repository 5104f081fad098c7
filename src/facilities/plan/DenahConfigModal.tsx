/*
 * Writes the plan to a JSON file and reads such a file back into the editor. A picked file is put
 * into the same text field that takes pasted JSON, so both ways pass through readConfig and show
 * the same fault or summary. Applying changes only the editor's state and then moves the camera to
 * the result; the success message reminds the user to save.
 */
import { Download } from 'lucide-react'
import { useMemo, useState } from 'react'
import toast from 'react-hot-toast'

import { saveFile } from '@/core/files'
import { AppButton } from '@/ui/controls/AppButton'
import { Textarea } from '@/ui/controls/AppInput'
import { FileButton } from '@/ui/controls/FileButton'
import { LabelledSelect } from '@/ui/controls/LabelledSelect'
import { LabelledSwitch } from '@/ui/controls/LabelledSwitch'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'

import type { Editor } from './editor'
import { boundsOf, configDocumentOf, configFileName, mergeNodes, readConfig, type DenahPlan } from './rules'

type Props = { denah: DenahPlan; editor: Editor; onClose: () => void }

const modes = [
  { value: 'replace', label: 'Ganti semua ruangan' },
  { value: 'merge', label: 'Gabungkan dengan ruangan yang ada' },
]

/** A plan as a file: out of the editor as it stands, and into it without being saved. */
export function DenahConfigModal({ denah, editor, onClose }: Props) {
  const [text, setText] = useState('')
  const [mode, setMode] = useState('replace')
  const [takesMap, takeMap] = useState(true)
  // Parsed again only when the text changes, not when the mode or the map switch does. The
  // message, the summary and apply all use this one result.
  const { imported, fault } = useMemo(() => readConfig(text), [text])

  async function download() {
    try {
      // The content comes from the store at the moment of the click, so changes that have not been
      // saved are in the file as well.
      const content = JSON.stringify(configDocumentOf(denah, editor.store.getState()), null, 2)
      await saveFile(new Blob([content], { type: 'application/json;charset=utf-8;' }), configFileName(denah))
      toast.success('Konfigurasi denah berhasil diunduh!')
    } catch (error) {
      toast.error(`Gagal mengunduh berkas konfigurasi: ${(error as Error).message || 'Error'}`)
    }
  }

  function apply() {
    // The apply button stays enabled while the text is empty or faulty, so this check is what
    // keeps the editor untouched then.
    if (!imported) return void toast.error('Data konfigurasi belum valid untuk diterapkan.')
    const { image } = imported
    // Becomes false or undefined when the map is declined or absent, and the spread below then
    // leaves the editor's present map alone.
    const map = takesMap && imported.map
    // The present boxes are read from the store here, not at opening, so a merge starts from their
    // latest state.
    const nodes = mode === 'replace' ? imported.nodes : mergeNodes(editor.store.getState().nodes, imported.nodes)
    editor.commit(nodes)
    // Boxes go through commit, while map and picture are set on the store directly. A picture
    // entry in the file replaces the present one even if its url is empty, though the message
    // names a background only when there is a url.
    editor.store.setState({ ...(map && { map }), ...(image && { image }) })
    // Frames all the boxes that result, in a merge the earlier ones too.
    editor.camera.show(boundsOf(nodes))
    // The message counts what the file brought, not the total: merging 3 rooms into a plan of 10
    // reports 3.
    const guides = `${map ? ' & peta satelit' : ''}${image?.url ? ' & gambar latar' : ''}`
    toast.success(
      `Berhasil mengimpor ${imported.nodes.length} ruangan${guides}! Klik [Simpan] pada toolbar untuk menyimpan permanen.`,
    )
    onClose()
  }

  return (
    <Modal title="Konfigurasi Denah" size="xl" onClose={onClose}>
      <div className="grid gap-3">
        <div className="flex flex-wrap gap-2">
          <AppButton variant="outline" onClick={() => void download()}>
            <Download aria-hidden /> Unduh Konfigurasi
          </AppButton>
          <FileButton
            fileLabel="Berkas konfigurasi"
            accept=".json,application/json"
            onPick={(file) => void file.text().then(setText, () => toast.error('Berkas tidak dapat dibaca.'))}
          >
            Pilih Berkas
          </FileButton>
        </div>
        <Textarea
          label="Atau tempel isi berkas JSON"
          rows={6}
          className="font-mono text-xs"
          spellCheck={false}
          errorText={fault}
          value={text}
          onChange={({ target }) => setText(target.value)}
        />
        {imported && (
          <>
            <AppAlert variant="info">
              Berisi{' '}
              {[
                `${imported.nodes.length} ruangan`,
                imported.map && 'peta satelit',
                imported.image?.url && 'gambar latar',
              ]
                .filter(Boolean)
                .join(', ')}
              .
            </AppAlert>
            <LabelledSelect label="Cara menerapkan" options={modes} value={mode} onChange={setMode} />
            {imported.map && (
              <LabelledSwitch label="Pakai juga peta satelitnya" checked={takesMap} onChange={takeMap} />
            )}
          </>
        )}
      </div>
      <ModalFooter>
        <AppButton variant="outline" onClick={onClose}>
          Batal
        </AppButton>
        <AppButton onClick={apply}>Terapkan</AppButton>
      </ModalFooter>
    </Modal>
  )
}
