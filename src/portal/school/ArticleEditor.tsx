/*
 * Shows the form for writing a new article or changing a listed one, with a preview of its text.
 * For a listed article the full record is read first and fills the form; for a new one that query
 * stays disabled and the form starts from the blank values. On submit the schema checks and
 * converts the fields, the save mutation sends the result, and success closes the dialog.
 */
import { useQuery } from '@tanstack/react-query'
import { useWatch } from 'react-hook-form'
import { z } from 'zod'

import { readAnew } from '@/core/cache'
import { SelectField } from '@/ui/form/Choice'
import { TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import ArticleBody from './ArticleBody'
import { editedArticleQuery } from './queries'
import { ARTICLE_CATEGORIES, type PortalArticle } from './rules'
import { useSaveArticle } from './writes'

type Props = { listed?: PortalArticle; slug: string; tenantId?: string; onClose: () => void }

/**
 * The category's own code serves as its visible label too.
 */
const categories = ARTICLE_CATEGORIES.map((value): { value: string; label: string } => ({ value, label: value }))

/**
 * Fields hold plain strings while edited; the transforms run on submit. An empty author becomes
 * 'Humas Sekolah', and an empty cover address or excerpt becomes null. The title is stored
 * trimmed, whereas the content is trimmed only for the check and keeps its own whitespace.
 */
const schema = z.object({
  title: z.string().trim().min(1, 'Judul warta wajib diisi'),
  category: z.string(),
  author_name: z.string().transform((name) => name || 'Humas Sekolah'),
  cover_image: z.string().transform((address) => address || null),
  excerpt: z.string().transform((text) => text || null),
  content: z.string().refine((text) => text.trim(), 'Isi warta wajib diisi'),
})

/**
 * Empty strings rather than null, since text inputs hold strings; the schema makes the nulls.
 */
const blank = { title: '', category: 'BERITA', author_name: '', cover_image: '', excerpt: '', content: '' }

export function ArticleEditor({ listed, slug, tenantId, onClose }: Props) {
  // The list leaves out an article's text.
  const stored = useQuery({ ...editedArticleQuery(slug, listed?.slug ?? ''), enabled: !!listed })
  // Without a listed article the id is undefined, which marks the save as a new article.
  const save = useSaveArticle(listed?.id, tenantId)
  const form = useRecordForm({
    schema,
    blank,
    mode: listed ? 'edit' : 'create',
    record: stored.data,
    readAgain: () => readAnew(editedArticleQuery(slug, listed?.slug ?? '')),
    // Closing waits for success, so a failed save leaves the dialog open with what was typed.
    save: (article) => save.mutate(article, { onSuccess: onClose }),
  })
  // Follows the unsaved text on each change, so the preview shows what is in the form and not what
  // is stored.
  const content = useWatch({ control: form.control, name: 'content' })
  return (
    <FormModal
      size="3xl"
      title={listed ? 'Ubah Warta' : 'Warta Baru'}
      form={form}
      record={stored}
      name="Warta"
      save={save}
      submitText={listed ? undefined : 'Terbitkan'}
      onClose={onClose}
    >
      <TextField form={form} name="title" label="Judul" required wide />
      <SelectField form={form} name="category" label="Kategori" options={categories} />
      <TextField form={form} name="author_name" label="Penulis" placeholder="Humas Sekolah" />
      <TextField form={form} name="cover_image" label="Alamat Gambar Sampul" wide />
      <TextareaField form={form} name="excerpt" label="Ringkasan" rows={2} />
      <TextareaField
        form={form}
        name="content"
        label="Isi Warta (HTML)"
        rows={8}
        placeholder="<p>Paragraf pertama</p>"
      />
      <details className="col-span-full">
        <summary className="mb-2 cursor-pointer font-medium text-work-ink">Pratinjau</summary>
        <ArticleBody html={content} />
      </details>
    </FormModal>
  )
}
