/*
 * Reads the sidebar menu from the server as raw nodes.
 */
import { getList } from '@/core/lists'

import type { MenuNode } from './rules'

export const fetchSidebarMenu = () => getList<MenuNode>('/menus/sidebar', { place: 'sidebar' })
