import { WordEditorModal } from '@/curriculum/editor/embeds'
import type { EditorPage, EditorPageConfig } from '@/curriculum/editor/rules'

type Props = {
  onClose: () => void
  documentTitle?: string
  pages: EditorPage[]
  initialPageIndex?: number
  initialConfig?: EditorPageConfig | null
  onSavePages: (pages: EditorPage[], config: EditorPageConfig) => unknown
  isSaving: boolean
}

export default function KospWordEditorModal({
  documentTitle = 'Dokumen KOSP',
  pages,
  onSavePages,
  isSaving,
  ...rest
}: Props) {
  return (
    <WordEditorModal
      {...rest}
      title={`Live Word Editor — ${documentTitle}`}
      printTitle={documentTitle}
      printButtonLabel="🖨️ Cetak KOSP (PDF)"
      saveButtonLabel={isSaving ? 'Menyimpan KOSP...' : '💾 Simpan Dokumen KOSP'}
      initialPages={pages}
      allowExtraPages
      onSave={onSavePages}
    />
  )
}
