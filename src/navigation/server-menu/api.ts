import { apiRequest } from '@/core/request'

import type { MenuNode } from './rules'

/** Some servers send the list itself, others a record that holds it. */
export async function fetchSidebarMenu(): Promise<MenuNode[]> {
  const answer: { data?: unknown; sidebar?: unknown } = await apiRequest('get', '/menus/sidebar')
  const { data, sidebar } = answer
  const inData = (data as { sidebar?: unknown } | null)?.sidebar
  return [answer, sidebar, data, inData].find((list): list is MenuNode[] => Array.isArray(list)) ?? []
}
