import type { ReactNode } from 'react'
import { useSearchParams } from 'react-router'

import { WorkspaceAppLauncherCard } from '@/navigation/embeds'
import * as catalogs from '@/navigation/menus/catalogs/rules'
import * as menus from '@/navigation/menus/rules'
import { HubCard } from '@/ui/cards/Hub'
import { AppButton } from '@/ui/controls/AppButton'
import { DeskFrame } from '@/ui/frame/DeskFrame'
import { MissingModule } from '@/ui/frame/MissingModule'
import { Page } from '@/ui/frame/Page'
import { useDesk } from '@/ui/frame/useDesk'

import { readySections } from './readySections'

type Props = { tab: string; title: string; workspace?: string; day: ReactNode }
type Menu = Parameters<typeof useDesk>[0]

const divisions: Record<string, Menu> = {
  bkk: { ecosystem: 'bkk', menu: menus.getBkkMenuItems(), categories: catalogs.bkkMenuCategories },
}

/** A division's desk that is still to come: what there is of it, and the way to its pages. */
export default function ComingDesk(props: Props) {
  const subtab = useSearchParams()[0].get('subtab')
  const division = divisions[props.tab]
  if (division) return <Framed {...props} division={division} />
  const opened = readySections[props.tab]?.find((section) => section.subtab === subtab)
  return (
    opened?.content ?? (
      <Page title={props.title}>
        <Home {...props} />
      </Page>
    )
  )
}

function Framed({ division, ...props }: Props & { division: Menu }) {
  const ready = readySections[props.tab] ?? []
  const unlisted = Object.fromEntries(ready.map(({ subtab, label }) => [subtab, label]))
  const desk = useDesk({ ...division, unlisted })
  const sections = Object.fromEntries(ready.map(({ subtab, content }) => [subtab, content]))
  return <DeskFrame desk={desk} title={props.title} sections={{ [desk.home]: <Home {...props} />, ...sections }} />
}

function Home({ tab, workspace, day }: Props) {
  const [, setQuery] = useSearchParams()
  return (
    <div className="grid gap-2 lg:gap-4">
      {workspace && <WorkspaceAppLauncherCard workspaceId={workspace} forceShowOnDesktop hideIfEmpty />}
      <HubCard>
        <MissingModule />
        <div className="flex flex-wrap justify-center gap-2">
          {readySections[tab]?.map(({ subtab, label }) => (
            <AppButton key={subtab} variant="outline" onClick={() => setQuery({ tab, subtab })}>
              {label}
            </AppButton>
          ))}
        </div>
      </HubCard>
      {/* Whoever lands here has his day at least. */}
      {day}
    </div>
  )
}
