/*
 * Describes what the portal and its management pages read, and under which cache keys. The visitor
 * hooks are bound to visitorCache, while the editing options name no client and leave that to
 * their caller. usePortal and editedProfileQuery have the same key but different loaders, so their
 * results must not meet in one client.
 */
import { queryOptions, useQuery } from '@tanstack/react-query'

import { allPages } from '@/core/lists'
import { tenantApi } from '@/core/tenant'
import { visitorCache } from '@/portal/state'

import { dataOf, loadArticle, loadPortal, publicPortalApi } from './api'

export const usePortal = (slug: string) =>
  useQuery({ queryKey: ['portal', slug], queryFn: () => loadPortal(slug) }, visitorCache)

export const useArticle = (slug: string, article: string) =>
  useQuery({ queryKey: ['portal', slug, 'article', article], queryFn: () => loadArticle(slug, article) }, visitorCache)

export const useClassSchedule = (slug: string, kelasId?: string) =>
  useQuery(
    {
      queryKey: ['portal', slug, 'schedule', kelasId],
      queryFn: () => dataOf(publicPortalApi.getClassSchedule(slug, kelasId)),
      enabled: !!kelasId,
    },
    visitorCache,
  )

/** A form begins with what is stored now, and nothing is read again under it. */
const forEditing = { gcTime: 0, staleTime: Infinity, retry: false }

export const editedProfileQuery = (slug: string) =>
  queryOptions({ ...forEditing, queryKey: ['portal', slug], queryFn: () => dataOf(publicPortalApi.getProfile(slug)) })

export const editedArticleQuery = (slug: string, article: string) =>
  queryOptions({
    ...forEditing,
    queryKey: ['portal', slug, article],
    queryFn: () => dataOf(publicPortalApi.getArticleDetail(slug, article)),
  })

export const articleListQuery = (slug: string) =>
  queryOptions({
    ...forEditing,
    queryKey: ['portal-articles', slug],
    queryFn: async () => {
      const answer = publicPortalApi.getArticles(slug, { limit: 50 })
      // Both awaits are on one promise, so one request is made. Success without data counts as an
      // empty list; a refusal goes to dataOf.
      return (await answer).success ? ((await answer).data ?? []) : dataOf(answer)
    },
  })

/** For the platform's staff: the schools that have a portal. */
export const portalSchoolsQuery = () =>
  queryOptions({
    queryKey: ['portal-schools'],
    queryFn: async () => {
      const schools = await allPages(async ({ page, limit }) => {
        const { data: rows, pagination } = await tenantApi.getAllTenants({ page, limit })
        // Without pagination in the answer, the first page counts as the whole list.
        return { rows, page, pages: pagination?.totalPages ?? 1, total: pagination?.total ?? rows.length }
      }, 100)
      return schools.filter(({ subdomain }) => subdomain)
    },
  })
