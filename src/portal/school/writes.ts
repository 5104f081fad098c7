/*
 * Holds the writes of the management page, each naming the cache key it affects and the messages
 * for success and failure. Settings touch 'portal' and articles 'portal-articles'. These are
 * different first parts of a key, so neither covers the other. The optional tenantId names the
 * school when the platform's staff write for it.
 */
import { useWrite } from '@/core/cache'

import { publicPortalApi } from './api'
import type { ArticleFields } from './rules'

export const useSaveWebConfig = (tenantId?: string) =>
  useWrite((config: Record<string, unknown>) => publicPortalApi.saveWebConfig(config, tenantId), ['portal'], {
    done: 'Pengaturan Web Sekolah berhasil disimpan & cache diperbarui!',
    failed: 'Gagal menyimpan pengaturan',
  })

/** Only the list is read again: settings that are not saved yet stay as typed. */
export const useSaveArticle = (id?: string, tenantId?: string) =>
  useWrite(
    (article: ArticleFields) =>
      id ? publicPortalApi.updateArticle(id, article, tenantId) : publicPortalApi.createArticle(article, tenantId),
    ['portal-articles'],
    {
      done: id ? 'Warta berhasil diperbarui!' : 'Warta berhasil diterbitkan ke Web Publik!',
      failed: 'Gagal menyimpan warta',
    },
  )

export const useDeleteArticle = (tenantId?: string) =>
  useWrite((id: string) => publicPortalApi.deleteArticle(id, tenantId), ['portal-articles'], {
    done: 'Warta berhasil dihapus.',
    failed: 'Gagal menghapus warta',
  })
