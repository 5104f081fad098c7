/*
 * Reads the school profile afresh, resolves the decree template from it and opens that in the word
 * editor. The outer component waits for the read and keeps its first result; the inner one owns
 * resetting and saving. A reset only changes what the editor starts from, and the database is
 * written when the user saves.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { academicQueries } from '@/academic/queries'
import { errorText } from '@/core/request'
import { WordEditorModal } from '@/curriculum/editor/embeds'
import { AppButton } from '@/ui/controls/AppButton'
import { Select } from '@/ui/controls/Select'
import { Modal } from '@/ui/dialog/Modal'
import { Reading } from '@/ui/feedback/Feedback'

import {
  getDefaultSkTemplatePages,
  markAnnualFields,
  resolveSkTemplate,
  SK_MERGE_VARIABLES,
  variablePill,
  type SkLayoutConfig,
  type SkPage,
  type SkTemplate,
} from './rules'
import { useSaveSkTemplate } from './writes'

type Props = { onClose: () => void; onSaved?: () => void }

const title = 'Pengaturan Template Master SK Wali Kelas (Terpusat Database)'

/**
 * The one template from which all of the school's homeroom decrees are made. Only what has just been read is edited:
 * saving replaces it whole.
 */
export default function SkWaliKelasTemplateModal(props: Props) {
  // A cached profile may be older than what is stored, so every opening of the dialog reads it
  // again.
  const profile = useQuery({ ...academicQueries.sekolah(), refetchOnMount: 'always' })
  const [stored, keep] = useState<SkTemplate>()
  // Both checks are needed. A cached profile is a success before the new read has ended, and a
  // failed read also counts as fetched after mount. Setting state during render is fine here
  // because !stored lets it happen once; later refetches no longer replace the template being
  // edited.
  if (!stored && profile.isSuccess && profile.isFetchedAfterMount) keep(resolveSkTemplate(profile.data))
  if (stored) return <TemplateEditor {...props} stored={stored} />
  return (
    <Modal title={title} onClose={props.onClose}>
      <Reading query={profile} name="Template SK" />
    </Modal>
  )
}

const variables = SK_MERGE_VARIABLES.map(({ key, label }) => ({ value: key, label: `+ ${label} (${key})` }))

/**
 * Mounted only with a template that was read, so stored can be taken as given.
 */
function TemplateEditor({ stored, onSaved, onClose }: Props & { stored: SkTemplate }) {
  // Counts the confirmed resets. Zero means the stored template; from 1 on, the default pages
  // without a config are used.
  const [resets, setResets] = useState(0)
  const write = useSaveSkTemplate()
  const template: SkTemplate = resets ? { pages: getDefaultSkTemplatePages() } : stored

  // The error is thrown again after the alert, so the success message, onSaved and onClose are
  // skipped and the editor's onSave promise rejects. The dialog stays open with the user's text.
  async function save(pages: SkPage[], config: SkLayoutConfig) {
    await write.mutateAsync({ pages, config }).catch((error: unknown) => {
      window.alert(`Gagal menyimpan template: ${errorText(error, 'Error')}`)
      throw error
    })
    window.alert('Template Master SK Wali Kelas & Konfigurasi Margin berhasil disimpan ke database!')
    onSaved?.()
    onClose()
  }

  // The counter is also the editor's key, so each reset mounts a new editor that takes its initial
  // pages again. A second reset, from 1 to 2, thus discards edits made since the first.
  function reset() {
    if (window.confirm('Apakah Anda yakin ingin mengembalikan template master ke bawaan awal sistem?'))
      setResets(resets + 1)
  }
  return (
    <WordEditorModal
      key={resets}
      allowExtraPages
      title={title}
      printTitle="Template Master SK Wali Kelas"
      printButtonLabel="Cetak Preview"
      saveButtonLabel={write.isPending ? 'Menyimpan...' : '💾 SIMPAN TEMPLATE MASTER'}
      initialPages={markAnnualFields(template.pages)}
      initialConfig={template.config}
      extraToolbarItems={({ insert }) => (
        <>
          <label
            htmlFor="sk-variable"
            className="flex max-w-full items-center gap-2 text-sm font-medium whitespace-nowrap"
          >
            Mail Merge:
            <Select
              id="sk-variable"
              className="w-64 min-w-0"
              placeholder="✉️ -- Sisipkan Variabel --"
              options={variables}
              value=""
              onChange={(key) => key && insert(variablePill(key))}
            />
          </label>
          <p className="grow text-sm text-muted">🔄 Field (Berubah Tiap Tahun) Diberi Tanda khusus</p>
          <AppButton variant="outline" size="sm" title="Kembalikan template ke default awal sistem" onClick={reset}>
            Reset Default
          </AppButton>
        </>
      )}
      onSave={save}
      onClose={onClose}
    />
  )
}
