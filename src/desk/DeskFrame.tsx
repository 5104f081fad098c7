import { useMutation } from '@tanstack/react-query'
import clsx from 'clsx'
import { CalendarRange, RefreshCw } from 'lucide-react'
import { Activity, lazy, Suspense, useState, type ComponentProps, type ReactNode } from 'react'
import toast from 'react-hot-toast'

import { useIsPhoneFrame } from '@/core/breakpoints'
import { cache } from '@/core/cache'
import { RoleDashboardSidebar, UniversalEcosystemTopbar } from '@/navigation/embeds'
import { useMobileSidebarScope, useMobileSidebarStore, useSideMenus, useStandIn } from '@/navigation/state'
import { DeskPeriod, useLeaving, type UnsavedMark } from '@/pickers/period/deskPeriod'
import { IconButton } from '@/ui/controls/AppButton'
import { Spinner } from '@/ui/feedback/Feedback'
import { Skeleton } from '@/ui/feedback/Skeleton'
import { Unread, type Read } from '@/ui/feedback/Unread'
import { InfraErrorBoundary } from '@/ui/frame/InfraErrorBoundary'
import { Page, PageBar } from '@/ui/frame/Page'
import { useTvMode } from '@/ui/frame/pageState'
import { SideMenu, useFoldedMenu } from '@/ui/frame/SideMenu'

import { DeskMenu } from './DeskMenu'
import type { Desk } from './useDesk'

const Filter = lazy(async () => ({ default: (await import('@/pickers/period/AcademicFilterBar')).AcademicFilterBar }))

type Props = {
  desk: Desk
  /** Title, subtitle and badge head the menu. */
  title: string
  subtitle?: string
  badge?: string
  /** Stands above the side menu in place of title and subtitle. */
  identity?: ReactNode
  /** The `toolbarProps` of the desk's `useAcademicFilter`. */
  period?: ComponentProps<typeof Filter>
  /** The reads that the menu's counters come from. */
  counted?: Read[]
  /** Must reject when a read fails. Without it, everything on screen is read again. */
  onRefresh?: () => Promise<unknown>
  refreshedText?: string
  /** More buttons in the phone's bar. */
  actions?: ReactNode
  /** By their ids in the menu. A `lazy` one is loaded when it is first opened. */
  sections: Record<string, ReactNode>
}

/** A division's desk: its menu at the side or behind the phone's dock, its period, and one section at a time. */
export function DeskFrame(props: Props) {
  const { desk, sections } = props
  const [sheets] = useState(() => new Set<UnsavedMark>())
  const period = useAskingPeriod(props.period, sheets)
  const isPhone = useIsPhoneFrame()
  const { isTvMode } = useTvMode()
  const refresh = useRefresh(props)
  const Around = isPhone ? PhoneBar : SideColumn
  return (
    <Page title={desk.titles.get(desk.section)}>
      <div className="lg:flex lg:items-start lg:gap-4">
        {!isTvMode && <Around {...props} period={period} refresh={refresh} />}
        <DeskPeriod value={period?.enableSemester ? { ...period.values, sheets } : undefined}>
          <Sections desk={desk} sections={sections} />
        </DeskPeriod>
      </div>
    </Page>
  )
}

/** Another period asks first while a section has unsaved grades. */
function useAskingPeriod(period: Props['period'], sheets: Set<UnsavedMark>) {
  const leave = useLeaving(sheets)
  const asking =
    <Ids extends string[]>(choose?: (...ids: Ids) => void) =>
    (...ids: Ids) =>
      leave(() => choose?.(...ids))
  return (
    period && {
      ...period,
      setPeriod: asking(period.setPeriod),
      setTahunPelajaranId: asking(period.setTahunPelajaranId),
      setSemesterId: asking(period.setSemesterId),
    }
  )
}

const readAgain = () => cache.invalidateQueries({}, { throwOnError: true })

const useRefresh = ({ onRefresh = readAgain, refreshedText = 'Data berhasil diperbarui' }: Props) =>
  useMutation({
    mutationFn: () => onRefresh(),
    onSuccess: () => toast.success(refreshedText),
    onError: () => toast.error('Gagal memperbarui data'),
  })

type AroundProps = Props & { refresh: ReturnType<typeof useRefresh> }

function SideColumn({ desk, title, subtitle, identity, period, counted = [], refresh }: AroundProps) {
  useStandIn(useSideMenus)
  const isFolded = useFoldedMenu((menu) => menu.isFolded)
  return (
    <SideMenu>
      <div className={clsx('flex items-start gap-1', isFolded ? 'justify-center' : 'pl-2')}>
        {!isFolded && (
          <div className="min-w-0 grow self-center">
            {identity ?? (
              <>
                <p className="font-semibold">{title}</p>
                {subtitle && <p className="text-sm text-muted">{subtitle}</p>}
              </>
            )}
          </div>
        )}
        <IconButton
          small
          label="Segarkan Data"
          icon={RefreshCw}
          isLoading={refresh.isPending}
          onClick={() => refresh.mutate()}
        />
      </div>
      {period && !isFolded && (
        <Suspense fallback={<Skeleton className="h-control shrink-0" />}>
          <Filter {...period} variant="sidebar" />
        </Suspense>
      )}
      {!isFolded && <Unread name="Angka menu" reads={counted} className="px-2" />}
      <DeskMenu desk={desk} label={title} isRail={isFolded} />
    </SideMenu>
  )
}

function PhoneBar({ desk, title, subtitle, badge, period, counted, actions, refresh }: AroundProps) {
  const drawer = useMobileSidebarScope(desk.ecosystem)
  // The dock leaves the menu to the desk on screen, under whichever tab that stands. The teacher's own it keeps.
  const isAskedFor = useMobileSidebarStore(
    ({ isOpen, activeScope }) => isOpen && activeScope === desk.ecosystem && activeScope !== 'portal',
  )
  const [showsPeriod, showPeriod] = useState(false)
  const isHome = desk.section === desk.home
  const periodButton = period && (
    <IconButton
      label="Atur Periode Akademik"
      icon={CalendarRange}
      aria-expanded={showsPeriod}
      className="text-inherit hover:bg-black/10 hover:text-inherit"
      onClick={() => showPeriod(!showsPeriod)}
    />
  )
  return (
    <Suspense>
      <UniversalEcosystemTopbar
        ecosystem={desk.ecosystem}
        title={desk.titles.get(desk.section) ?? title}
        hideBack={isHome}
        onBack={() => desk.open(desk.home)}
        onRefresh={() => refresh.mutate()}
        isRefreshing={refresh.isPending}
        actions={
          <>
            {actions}
            {periodButton}
          </>
        }
        isCrowded={!!(actions || period)}
        className="print:hidden"
      />
      <Suspense>
        {period && showsPeriod && (
          <Filter
            {...period}
            variant="card"
            className="sticky top-[calc(3rem+env(safe-area-inset-top)+var(--news))] z-30"
          />
        )}
      </Suspense>
      <RoleDashboardSidebar
        isFallback
        isOpen={isAskedFor}
        onClose={drawer.close}
        scope={desk.ecosystem}
        title={title}
        subtitle={counted?.some(({ isError }) => isError) ? 'Angka menu tidak terbaca.' : subtitle}
        roleBadge={badge}
        tabs={desk.menu}
        categories={desk.categories}
        activeTab={desk.section}
        onSelectTab={desk.open}
      />
    </Suspense>
  )
}

/** The bar is the desk's. What a page puts there when it stands alone is not shown while it is a section. */
const nowhere = document.createElement('div')
const noBar = { back: nowhere, notes: nowhere }

/** A menu entry without a section is a mistake, which must not pass for an empty page. */
function Section({ id, sections }: Pick<Props, 'sections'> & { id: string }) {
  if (!(id in sections)) throw new Error(`The desk has no section "${id}".`)
  return sections[id]
}

/** A section that is left keeps what was typed and chosen in it, but its effects end: it neither polls nor films. */
function Sections({ desk: { section, titles }, sections }: Pick<Props, 'desk' | 'sections'>) {
  const [opened, setOpened] = useState([section])
  if (!opened.includes(section)) setOpened([...opened, section])
  return (
    <div data-desk-section tabIndex={-1} className="min-w-0 grow scroll-mt-20 outline-none">
      <PageBar value={noBar}>
        {opened.map((id) => (
          <Activity key={id} mode={id === section ? 'visible' : 'hidden'}>
            <InfraErrorBoundary fallbackTitle={`${titles.get(id)} gagal ditampilkan`}>
              <Suspense fallback={<Spinner />}>
                <Section id={id} sections={sections} />
              </Suspense>
            </InfraErrorBoundary>
          </Activity>
        ))}
      </PageBar>
    </div>
  )
}
