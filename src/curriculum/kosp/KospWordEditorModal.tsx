import { isSame } from '@/core/edits'
import { Failure } from '@/core/request'
import { WordEditorModal } from '@/curriculum/editor/embeds'
import type { EditorPage, EditorPageConfig } from '@/curriculum/editor/rules'
import { useSharedRecord } from '@/ui/form/useSharedRecord'

import { kospConfigApi } from './api'
import { chaptersOf, type KospConfig } from './rules'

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

/** Several people write this document, each his chapters, and it is saved whole. */
export default function KospWordEditorModal({ documentTitle, config, pages, onSave, isSaving, ...rest }: Props) {
  const partsOf = ({ pages: stored, ...more }: KospConfig) => ({
    ...more,
    chapters: chaptersOf(stored.length ? stored : pages),
  })
  const shared = useSharedRecord(config, partsOf, {
    readAgain: () => kospConfigApi.getConfigByTahun(config.tahun_pelajaran_id),
    theirsAt: (_, [, ...chapter]) => chapter.join('.') || 'naskah KOSP',
  })

  async function store(written: EditorPage[], page_config: EditorPageConfig, opened: EditorPage[]) {
    const before = shared.before() ?? partsOf(config)
    const chapters = chaptersOf(written)
    // The editor words the same text in its own way: what nobody has touched stays as it is stored.
    for (const [name, untouched] of Object.entries(chaptersOf(opened)))
      if (isSame(chapters[name], untouched)) chapters[name] = before.chapters[name]
    const typed = { ...before, chapters, page_config }
    const whole = await shared.merge(typed)
    if (!whole) throw new Failure('Belum disimpan.')
    const { chapters: all, ...more } = whole
    await onSave({ ...more, pages: Object.values(all).flatMap((chapter) => chapter ?? []) })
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
