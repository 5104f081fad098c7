/*
 * Lists the school's articles with a link to each public page, and lets staff write, edit or
 * delete them. The articles come in as a query result owned by the caller; this component only
 * keeps which article is being edited. Editing opens ArticleEditor over the list, and deleting
 * first asks for confirmation. Both act through mutations that are given the same tenantId.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import { Newspaper, Pencil, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'

import { formatTanggal } from '@/core/dates'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { useConfirm } from '@/ui/dialog/Confirm'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Notice, Reading } from '@/ui/feedback/Feedback'

import { ArticleEditor } from './ArticleEditor'
import { CategoryBadge } from './parts'
import { articlePath, type PortalArticle } from './rules'
import { useDeleteArticle } from './writes'

type Props = { articles: UseQueryResult<PortalArticle[]>; slug: string; tenantId?: string }

export function ArticleList({ articles, slug, tenantId }: Props) {
  // Three states in one value: undefined keeps the editor closed, 'new' opens it blank, and an
  // article opens it for that article. 'new' must be turned into undefined before it reaches the
  // editor, which takes a missing listed as a new article.
  const [edited, edit] = useState<PortalArticle | 'new'>()
  const confirm = useConfirm()
  // One mutation serves the whole list, so while a deletion is pending the delete buttons of all
  // rows are disabled.
  const deleting = useDeleteArticle(tenantId)
  // The title is quoted in the question so that the reader can tell which row was hit. Nothing is
  // sent until the dialog has been answered, and a refusal simply ends the function.
  async function remove({ id, title }: PortalArticle) {
    const description = `"${title}" akan dihapus dari portal. Tindakan ini tidak dapat dibatalkan.`
    if (await confirm({ title: 'Hapus Warta', description, confirmText: 'Ya, Hapus', style: 'danger' }))
      deleting.mutate(id)
  }
  // Only a list that has never arrived is replaced by the reading state. When a later refresh
  // fails, the rows already held stay on screen and FailedRead reports above them.
  if (!articles.data) return <Reading query={articles} name="Warta" />
  return (
    <div className="card">
      <div className="flex items-center justify-between p-3">
        <h2 className="text-lg font-semibold">Warta Terbaru</h2>
        <AppButton variant="primary" onClick={() => edit('new')}>
          <Plus aria-hidden /> Tulis Warta
        </AppButton>
      </div>
      <FailedRead query={articles} name="Daftar warta" />
      {!articles.data.length && <Notice icon={Newspaper} title="Belum ada warta" />}
      <ul>
        {articles.data.map((article) => (
          <li key={article.id} className="flex items-center gap-1 border-t px-3 py-2">
            <div className="min-w-0 grow">
              <a
                href={articlePath(slug, article)}
                target="_blank"
                rel="noreferrer"
                className="font-medium hover:underline"
              >
                {article.title}
              </a>
              <p className="text-sm text-muted">
                <CategoryBadge category={article.category} /> {formatTanggal(article.published_at)} •{' '}
                {article.views_count} dibaca
              </p>
            </div>
            <IconButton label={`Ubah ${article.title}`} icon={Pencil} onClick={() => edit(article)} />
            <IconButton
              label={`Hapus ${article.title}`}
              icon={Trash2}
              disabled={deleting.isPending}
              onClick={() => void remove(article)}
            />
          </li>
        ))}
      </ul>
      {edited && (
        <ArticleEditor
          listed={edited === 'new' ? undefined : edited}
          slug={slug}
          tenantId={tenantId}
          onClose={() => edit(undefined)}
        />
      )}
    </div>
  )
}
