import { Failure } from '@/core/request'
import { WordEditorModal } from '@/curriculum/editor/embeds'
import type { EditorPage, EditorPageConfig } from '@/curriculum/editor/rules'
import { useSharedRecord } from '@/ui/form/useSharedRecord'

import { kospConfigApi } from './api'
import type { KospConfig } from './rules'

type Props = {
  onClose: () => void
  documentTitle: string
  /** As it was read. */
  config: KospConfig
  /** What the editor begins with: the stored pages, or a first draft. */
  pages: EditorPage[]
  initialPageIndex: number
  onSave: (config: KospConfig) => Promise<unknown>
  isSaving: boolean
}

/** Several people write this document, and it is saved whole. */
export default function KospWordEditorModal({ documentTitle, config, pages, onSave, isSaving, ...rest }: Props) {
  const shared = useSharedRecord(config, (stored) => stored, {
    readAgain: () => kospConfigApi.getConfigByTahun(config.tahun_pelajaran_id),
    theirsAt: () => 'naskah KOSP',
  })

  async function store(written: EditorPage[], page_config: EditorPageConfig) {
    const typed = { ...(shared.before() ?? config), pages: written, page_config }
    const whole = await shared.merge(typed)
    if (!whole) throw new Failure('Belum disimpan.')
    await onSave(whole)
    // The editor goes on with its own pages.
    shared.goOnFrom(typed)
  }
  return (
    <WordEditorModal
      {...rest}
      title={`Live Word Editor — ${documentTitle}`}
      printTitle={documentTitle}
      printButtonLabel="🖨️ Cetak KOSP (PDF)"
      saveButtonLabel={isSaving ? 'Menyimpan KOSP...' : '💾 Simpan Dokumen KOSP'}
      initialPages={pages}
      initialConfig={config.page_config}
      allowExtraPages
      onSave={store}
    />
  )
}
