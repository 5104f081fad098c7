/*
 * Lists the dashboards that the user may open and navigates to the one pressed. Whether it is open
 * lives in a shared store, so the top bar's division button can open it without passing props. On
 * phones it rises from the bottom, elsewhere it stands in the centre. An empty list shows a
 * message instead of rows.
 */
import { Check, ChevronRight } from 'lucide-react'
import { useNavigate } from 'react-router'
import { useStore } from 'zustand'

import { useIsPhoneFrame } from '@/core/breakpoints'
import { useDashboardSwitcherOptions } from '@/navigation/dashboards/queries'
import type { RoleDashboardOption } from '@/navigation/dashboards/rules'
import { Modal } from '@/ui/dialog/Modal'

import { dashboardSwitcherStore } from './state'

/** Changes to another division's dashboard. */
export default function RoleDashboardSwitcherSheet() {
  const { isOpen, close } = useStore(dashboardSwitcherStore)
  const { userDashboards, activeDashboard } = useDashboardSwitcherOptions()
  const navigate = useNavigate()
  const isPhone = useIsPhoneFrame()
  // Closes through the store before navigating, so the sheet does not depend on the new page to
  // dismiss it.
  function change({ targetPath }: RoleDashboardOption) {
    close()
    void navigate(targetPath)
  }
  return (
    <Modal
      isOpen={isOpen}
      onClose={close}
      title="Dashboard Divisi"
      size="lg"
      placement={isPhone ? 'bottom' : 'center'}
      contentClassName="p-2"
    >
      {!userDashboards.length && <p className="p-6 text-center text-muted">Belum ada dashboard divisi untuk Anda.</p>}
      {userDashboards.map((dashboard) => {
        // The icon is renamed with a capital because JSX treats a lowercase tag as an HTML element
        // rather than a component.
        const { id, label, description, icon: Icon, roleEcosystem, badge } = dashboard
        // Compares object identity, not ids. The active dashboard has to be the very object in the
        // list; a copy with equal fields would leave every row unmarked.
        const isCurrent = dashboard === activeDashboard
        return (
          <button
            key={id}
            type="button"
            data-ecosystem={roleEcosystem}
            aria-current={isCurrent ? 'page' : undefined}
            className="flex min-h-14 w-full items-center gap-3 rounded-md px-2 py-1.5 text-left hover:bg-hover aria-[current=page]:bg-work-soft"
            onClick={() => change(dashboard)}
          >
            <span className="grid size-10 shrink-0 place-items-center rounded-md bg-work-soft text-work-ink">
              <Icon className="size-5" aria-hidden />
            </span>
            <span className="min-w-0 grow">
              <span className="flex items-center gap-2 font-medium">
                {label}
                {badge && <span className="rounded-sm bg-neutral-soft px-1.5 text-2xs text-neutral-ink">{badge}</span>}
              </span>
              <span className="block truncate text-sm text-muted">{description}</span>
            </span>
            {isCurrent ? (
              <Check className="size-5 shrink-0 text-work-ink" aria-label="Sedang dibuka" />
            ) : (
              <ChevronRight className="size-4 shrink-0 text-muted" aria-hidden />
            )}
          </button>
        )
      })}
    </Modal>
  )
}
