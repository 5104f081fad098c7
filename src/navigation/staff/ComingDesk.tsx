import type { ReactNode } from 'react'

import { WorkspaceAppLauncherCard } from '@/navigation/embeds'
import { HubCard } from '@/ui/cards/Hub'
import { MissingModule } from '@/ui/frame/MissingModule'
import { Page } from '@/ui/frame/Page'

type Props = { title: string; workspace?: string; day: ReactNode }

/** A division's desk that is still to come, with the way to its pages. */
export default function ComingDesk({ title, workspace, day }: Props) {
  return (
    <Page title={title}>
      <div className="grid gap-2 lg:gap-4">
        {workspace && <WorkspaceAppLauncherCard workspaceId={workspace} forceShowOnDesktop hideIfEmpty />}
        <HubCard>
          <MissingModule />
        </HubCard>
        {/* Whoever lands here has his day at least. */}
        {day}
      </div>
    </Page>
  )
}
