import { getList } from '@/core/lists'

import type { MenuNode } from './rules'

/** Some servers send the list itself, others a record that holds it. */
export const fetchSidebarMenu = () => getList<MenuNode>('/menus/sidebar', { place: 'sidebar' })
