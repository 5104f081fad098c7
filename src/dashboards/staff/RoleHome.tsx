/*
 * Builds a home page out of links alone, from two sources: the dashboard tabs that the staff facts
 * allow, and the pages of the menu that the server sends. Both are brought to one shape of title,
 * path and icon and shown as tiles, after a greeting with name and role. The path serves as the
 * tile's key and as its destination.
 */
import { LayoutGrid, LifeBuoy } from 'lucide-react'
import { useNavigate } from 'react-router'

import { resolveMenuIcon } from '@/navigation/icons/rules'
import { tiles } from '@/navigation/rules'
import { useWorkspaceNavMenu } from '@/navigation/server-menu/queries'
import { flattenWorkspaceMenu } from '@/navigation/server-menu/rules'
import { HubCard } from '@/ui/cards/Hub'
import { Notice, Reading } from '@/ui/feedback/Feedback'

import type { StaffFacts } from './facts'
import { QuickLinkTile } from './StaffQuickLinkGrid'
import { tabsOf } from './tabs'

/** Everybody on the staff may ask for it, whatever their role's menu holds. */
const help = { title: 'Bantuan', path: '/support', icon: LifeBuoy }

/** The home of a role that the school has made itself: nobody knows its day, so it shows what the role's rights open. */
export default function RoleHome({ staff }: { staff: StaffFacts }) {
  const { user } = staff
  // The menu is taken out, and what remains is the state of its query, passed on to the loading
  // and error display below.
  const { menu, ...query } = useWorkspaceNavMenu()
  const navigate = useNavigate()
  // Tabs come first, then the flattened menu. A menu entry without an icon name has its icon
  // looked up by its title.
  const pages = [
    ...tabsOf(staff)
      .filter(({ id }) => !['ringkasan', 'profil'].includes(id))
      .map(({ id, label, icon }) => ({ title: label, icon, path: `/dashboard?tab=${id}` })),
    ...flattenWorkspaceMenu(menu).map(({ title, path, icon }) => ({
      title,
      path,
      icon: resolveMenuIcon(icon || title),
    })),
  ]
  // Added only beside other pages: alone it would fill the list and hide the notice that this role
  // has no pages yet. The check by path keeps it from appearing twice when the menu holds it
  // already.
  if (pages.length && !pages.some(({ path }) => path === help.path)) pages.push(help)
  // An empty description falls through to the name as well, where a role called A_B reads "A B".
  const role = user?.role.description || user?.role.name.replaceAll('_', ' ')
  return (
    <div className="grid gap-2 lg:gap-4">
      <HubCard>
        <p className="text-lg font-semibold">{user?.full_name}</p>
        <p className="text-muted">{role}</p>
      </HubCard>
      <HubCard title="Menu Anda" bodyClassName="p-2 sm:p-2">
        {query.isLoading || query.isError ? (
          <Reading query={{ ...query, error: null, isFetching: query.isLoading }} name="Menu" />
        ) : pages.length ? (
          <div className="grid grid-cols-4 gap-y-1 lg:grid-cols-[repeat(auto-fill,minmax(6rem,1fr))]">
            {pages.map((page) => (
              <QuickLinkTile
                key={page.path}
                tile={{ ...page, id: page.path, color: tiles.slate }}
                onNavigate={(to) => to && void navigate(to)}
              />
            ))}
          </div>
        ) : (
          <Notice
            icon={LayoutGrid}
            title="Belum ada halaman untuk peran ini"
            text="Minta administrator sekolah mengatur hak akses peran Anda."
          />
        )}
      </HubCard>
    </div>
  )
}
