/*
 * Turns the offered demo roles into clusters of clickable tiles and hands the chosen profile back
 * to the caller; the sign-in itself runs elsewhere. The typed search and the chosen category live
 * in the selector, and `groupsOf` derives the visible clusters from them on each change. Loading
 * state flows the other way, from the caller through the cluster cards down to the tiles, where it
 * locks the buttons and marks the one in progress. Manual login and the card scanner appear only
 * if the caller supplies their handlers.
 */
import { LoaderCircle, PenLine, Rocket, ScanQrCode, Search } from 'lucide-react'
import { memo, useDeferredValue, useMemo, useState } from 'react'

import { mentions } from '@/core/search'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Badge } from '@/ui/feedback/Badge'
import { Notice } from '@/ui/feedback/Feedback'

import type { DemoProfile } from './demoApi'
import { DemoIcon } from './DemoIcon'
import { DEMO_PROFILE_CATEGORIES, rolesOffered } from './demoProfiles'

/**
 * The part of the props that passes unchanged from the selector to each cluster card, so that the
 * loading state and the handler travel together.
 */
type Choice = {
  /** A sign-in is under way. */
  isLoading: boolean
  /**
   * Counts only while `isLoading` is true: an id left over from an earlier attempt shows no
   * spinner.
   */
  activeLoadingRoleId?: string
  onSelectRole: (profile: DemoProfile) => void
}

type Props = Choice & {
  customProfiles?: DemoProfile[]
  onToggleManualLogin?: () => void
  onOpenScanner?: () => void
}

/**
 * Must equal the id of the catch-all entry in `DEMO_PROFILE_CATEGORIES`. `groupsOf` leaves that
 * entry out as a cluster, and its button would neither light up nor lift the filter if the two
 * differed.
 */
const ALL = 'ALL'

/** All roles of the demo school, one click away. */
export const DemoRoleSelector = memo(function DemoRoleSelector(props: Props) {
  const { customProfiles, onToggleManualLogin, onOpenScanner, ...choice } = props
  const [category, choose] = useState(ALL)
  const [search, setSearch] = useState('')
  // The input shows `search` at once, while filtering follows with this deferred copy, so typing
  // stays fluent. The notice for an empty result quotes the deferred word too, because that is the
  // word the list was really filtered by.
  const wanted = useDeferredValue(search)
  // Keeps the same group arrays while nothing relevant changes, which lets the memoized cards skip
  // a redraw on the keystroke before the deferred word catches up. A new `customProfiles` array
  // counts as a change even if its content is equal.
  const groups = useMemo(
    () => groupsOf(rolesOffered(customProfiles), category, wanted),
    [customProfiles, category, wanted],
  )
  return (
    <div className="grid gap-4">
      <div className="flex flex-wrap items-start gap-3">
        <span className="grid size-11 place-items-center rounded-lg bg-work-soft text-work-ink max-sm:hidden">
          <Rocket className="size-5" aria-hidden />
        </span>
        <div className="min-w-60 flex-1">
          <h1 className="flex flex-wrap items-center gap-2 text-xl font-semibold">
            Pusat Peluncur Peran Demo <Badge variant="primary">1-Click</Badge>
          </h1>
          <p className="text-base text-muted">
            Pilih peran di bawah ini untuk langsung masuk dan menguji alur kerja secara instan.
          </p>
        </div>
        <div className="flex flex-wrap gap-2">
          {onOpenScanner && (
            <AppButton variant="outline" title="Scan Kartu Peserta Ujian / QR Login Cepat" onClick={onOpenScanner}>
              <ScanQrCode aria-hidden /> Scan Kartu
            </AppButton>
          )}
          {onToggleManualLogin && (
            <AppButton variant="outline" onClick={onToggleManualLogin}>
              <PenLine aria-hidden /> Login Manual
            </AppButton>
          )}
        </div>
      </div>
      <AppInput
        type="search"
        leftIcon={Search}
        aria-label="Cari peran"
        placeholder="Cari peran atau nama..."
        value={search}
        onChange={({ target }) => setSearch(target.value)}
      />
      <div className="scrollbar-none flex gap-2 overflow-x-auto py-0.5">
        {DEMO_PROFILE_CATEGORIES.map(({ id, label }) => (
          <AppButton
            key={id}
            size="sm"
            variant={id === category ? 'default' : 'outline'}
            aria-pressed={id === category}
            onClick={() => choose(id)}
          >
            {label}
          </AppButton>
        ))}
      </div>
      {groups.length ? (
        <div className="grid gap-x-8 gap-y-5 lg:grid-cols-2">
          {groups.map(({ id, label, profiles }) => (
            <RoleClusterCard key={id} label={label} profiles={profiles} {...choice} />
          ))}
        </div>
      ) : (
        <Notice icon={Search} title={`Tidak ada peran yang cocok dengan kata kunci "${wanted}"`}>
          <AppButton
            variant="outline"
            onClick={() => {
              // Either filter alone can empty the list, so both are lifted together; clearing just
              // the word could leave an empty category on screen.
              setSearch('')
              choose(ALL)
            }}
          >
            Tampilkan Semua Peran
          </AppButton>
        </Notice>
      )}
    </div>
  )
})

/**
 * Clusters follow the order of `DEMO_PROFILE_CATEGORIES`, and profiles keep their own order within
 * each. A profile whose category has no entry there is not shown.
 */
function groupsOf(profiles: DemoProfile[], category: string, search: string) {
  // Badge and description may be absent in a profile; the empty defaults give `mentions` a string
  // in each place.
  const fits = ({ title, simulatedName, badge = '', description = '' }: DemoProfile) =>
    mentions(search, title, simulatedName, badge, description)
  // With categories ALL, A and B, and two fitting profiles in A but none in B, the choice ALL
  // yields just A with its two. Choosing B yields an empty array, which makes the selector show
  // its notice.
  return DEMO_PROFILE_CATEGORIES.filter(({ id }) => (category === ALL ? id !== ALL : id === category))
    .map((group) => ({ ...group, profiles: profiles.filter((one) => one.category === group.id && fits(one)) }))
    .filter((group) => group.profiles.length)
}

type ClusterProps = Choice & { label: string; profiles: DemoProfile[] }

/**
 * The count beside the label is taken after filtering, so it falls as the search narrows. `memo`
 * saves a redraw only while `onSelectRole` and the profile array keep their identity.
 */
const RoleClusterCard = memo(function RoleClusterCard({ label, profiles, ...choice }: ClusterProps) {
  const { isLoading, activeLoadingRoleId, onSelectRole } = choice
  return (
    <section className="grid content-start gap-2">
      <h2 className="flex justify-between gap-3 border-b pb-1.5 text-base font-semibold">
        {label} <span className="font-normal text-muted">{profiles.length} Peran</span>
      </h2>
      <div className="grid grid-cols-2 gap-1 sm:grid-cols-4">
        {profiles.map((profile) => (
          <RoleAppTile
            key={profile.id}
            profile={profile}
            isLoading={isLoading}
            isThisLoading={isLoading && activeLoadingRoleId === profile.id}
            onSelect={onSelectRole}
          />
        ))}
      </div>
    </section>
  )
})

type TileProps = {
  profile: DemoProfile
  isLoading: boolean
  isThisLoading: boolean
  onSelect: (profile: DemoProfile) => void
}

/**
 * While one sign-in runs, each tile is disabled so that a second role cannot be chosen. The style
 * fades only disabled tiles that are not busy, so the one being entered stays clear beneath its
 * spinner.
 */
const RoleAppTile = memo(function RoleAppTile({ profile, isLoading, isThisLoading, onSelect }: TileProps) {
  const { title, simulatedName, description } = profile
  return (
    <button
      type="button"
      title={description}
      disabled={isLoading}
      aria-busy={isThisLoading}
      className="relative grid content-start justify-items-center gap-1 rounded-md px-1 py-2.5 text-center hover:bg-hover disabled:not-aria-busy:opacity-50"
      onClick={() => onSelect(profile)}
    >
      <DemoIcon {...profile} />
      {isThisLoading && (
        <LoaderCircle className="absolute top-2 size-11 animate-spin text-work-mark" strokeWidth={1} aria-hidden />
      )}
      <span className="text-sm font-medium text-balance">{title}</span>
      <span className="max-w-full truncate text-xs text-muted">{simulatedName}</span>
    </button>
  )
})
