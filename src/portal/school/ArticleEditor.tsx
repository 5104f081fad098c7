import { useQuery } from '@tanstack/react-query'
import { useState, type FormEvent } from 'react'
import toast from 'react-hot-toast'

import { AppButton } from '@/ui/controls/AppButton'
import { AppInput, Textarea } from '@/ui/controls/AppInput'
import { LabelledSelect } from '@/ui/controls/LabelledSelect'
import { useConfirm } from '@/ui/dialog/Confirm'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { Reading } from '@/ui/feedback/Feedback'

import ArticleBody from './ArticleBody'
import { editedArticleQuery } from './queries'
import { ARTICLE_CATEGORIES, type ArticleFields, type PortalArticle } from './rules'
import { useSaveArticle } from './writes'

type Props = { listed?: PortalArticle; slug: string; tenantId?: string; onClose: () => void }

const categories = ARTICLE_CATEGORIES.map((value): { value: string; label: string } => ({ value, label: value }))

export function ArticleEditor({ listed, slug, tenantId, onClose }: Props) {
  // The list leaves out an article's text.
  const stored = useQuery({ ...editedArticleQuery(slug, listed?.slug ?? ''), enabled: !!listed })
  const [typed, setTyped] = useState<Partial<Record<keyof ArticleFields, string>>>({})
  const saving = useSaveArticle(listed?.id, tenantId)
  const confirm = useConfirm()
  const valueOf = (name: keyof ArticleFields) => typed[name] ?? stored.data?.[name] ?? ''
  const text = (name: keyof ArticleFields) => ({
    value: valueOf(name),
    onChange: (event: { target: { value: string } }) => setTyped({ ...typed, [name]: event.target.value }),
  })
  const article: ArticleFields = {
    title: valueOf('title'),
    content: valueOf('content'),
    category: valueOf('category') || 'BERITA',
    cover_image: valueOf('cover_image') || null,
    excerpt: valueOf('excerpt') || null,
    author_name: valueOf('author_name') || 'Humas Sekolah',
  }

  function save(event: FormEvent) {
    event.preventDefault()
    if (!article.title.trim() || !article.content.trim()) return void toast.error('Judul dan isi warta wajib diisi')
    saving.mutate(article, { onSuccess: onClose })
  }

  async function leave() {
    const question = {
      title: 'Tutup tanpa menyimpan?',
      description: 'Tulisan yang belum disimpan akan hilang.',
      confirmText: 'Buang Tulisan',
    }
    if (!Object.keys(typed).length || (await confirm(question))) onClose()
  }

  return (
    <Modal
      isOpen
      size="3xl"
      title={listed ? 'Ubah Warta' : 'Warta Baru'}
      closeLabel="Tutup"
      onClose={() => void leave()}
    >
      {listed && !stored.data ? (
        <Reading query={stored} name="Warta" />
      ) : (
        <form onSubmit={save}>
          <div className="grid grid-cols-1 gap-3">
            <AppInput label="Judul" {...text('title')} />
            <div className="grid gap-3 sm:grid-cols-2">
              <LabelledSelect
                label="Kategori"
                options={categories}
                value={article.category}
                onChange={(category) => setTyped({ ...typed, category })}
              />
              <AppInput label="Penulis" placeholder="Humas Sekolah" {...text('author_name')} />
            </div>
            <AppInput label="Alamat Gambar Sampul" {...text('cover_image')} />
            <Textarea label="Ringkasan" rows={2} {...text('excerpt')} />
            <Textarea label="Isi Warta (HTML)" rows={8} placeholder="<p>Paragraf pertama</p>" {...text('content')} />
            <details>
              <summary className="mb-2 cursor-pointer font-medium text-work-ink">Pratinjau</summary>
              <ArticleBody html={article.content} />
            </details>
          </div>
          <ModalFooter>
            <AppButton type="submit" variant="primary" isLoading={saving.isPending}>
              {listed ? 'Simpan Perubahan' : 'Terbitkan'}
            </AppButton>
          </ModalFooter>
        </form>
      )}
    </Modal>
  )
}
