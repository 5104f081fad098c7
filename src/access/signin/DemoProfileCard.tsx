/*
 * Shows one demo role in the settings form, with a switch for its place on the login page and a
 * list of accounts to play it. The card keeps no state: each choice goes up through a callback
 * with the profile's id and comes back as a changed `profile`. It is memoised, so it skips a
 * render only while the parent passes the same references.
 */
import { CircleCheck } from 'lucide-react'
import { memo } from 'react'

import { Switch } from '@/ui/controls/Switch'
import type { SelectOption } from '@/ui/select/options'
import { SearchableSelect } from '@/ui/select/SearchableSelect'
import { mergeClassNames } from '@/ui/theme/classNames'

import type { DemoProfile } from './demoApi'
import { DemoIcon } from './DemoIcon'

type Props = {
  profile: DemoProfile
  /**
   * Searched for the details of the mapped account, while the choices themselves come from
   * `baseUserOptions`.
   */
  users: { id: string; full_name: string; email: string; nip?: string }[]
  baseUserOptions: SelectOption<string>[]
  /**
   * Locks the switch and the account list; the list is locked for a switched-off role as well.
   */
  readOnly: boolean
  /**
   * Receives the state as it is now, not the one wanted; the parent does the inverting.
   */
  onToggleActive: (id: string, isActive: boolean) => void
  /** An empty user id stands for the built-in account. */
  onMappingChange: (id: string, userId: string) => void
}

/**
 * Stands for the built-in account inside the select only. It never leaves this card, because `map`
 * turns it into an empty id.
 */
const DEFAULT = '__DEFAULT__'

/** One demo role: whether the login page shows it, and which account plays it. */
export const DemoProfileCard = memo(function DemoProfileCard(props: Props) {
  const { profile, users, baseUserOptions, readOnly, onToggleActive, onMappingChange } = props
  const { id, title, roleCode, description, simulatedName, userId, email } = profile
  // A profile that says nothing about it counts as shown; only an explicit false hides it.
  const isActive = profile.isActive !== false
  // Undefined when no account is mapped, or when the mapped one is not in the list; the details
  // below then stay blank.
  const user = users.find((one) => one.id === userId)
  // Kept apart from the shared options because its label names this role's own simulated person.
  const builtIn = { value: DEFAULT, label: `-- Gunakan Akun Demo Bawaan (${simulatedName}) --`, rightBadge: 'Default' }
  // Choosing the built-in entry reports an empty string, while "42" is passed on as "42".
  const map = (value: string) => onMappingChange(id, value === DEFAULT ? '' : value)
  return (
    <section
      className={mergeClassNames(
        'card grid content-start gap-3 p-4',
        userId && 'border-pick',
        !isActive && 'bg-sunken',
      )}
    >
      <div className="flex items-center gap-3">
        <DemoIcon {...profile} />
        <div className="min-w-0 grow">
          <h3 className="flex items-center gap-1.5 text-lg font-semibold">
            {title}
            {userId && (
              <span title="Terpetakan ke Pengguna Riil">
                <CircleCheck className="size-4 text-success-ink" aria-label="Terpetakan ke Pengguna Riil" />
              </span>
            )}
          </h3>
          <p className="text-sm text-muted">Kode Peran: {roleCode}</p>
        </div>
        <Switch
          aria-label={`Tampilkan ${title} di halaman login`}
          title="Tampilkan slot ini di halaman login"
          checked={isActive}
          disabled={readOnly}
          onCheckedChange={() => onToggleActive(id, isActive)}
        />
      </div>
      <div className={mergeClassNames('grid gap-3', !isActive && 'opacity-60')}>
        <p className="line-clamp-2 text-base text-muted">{description}</p>
        <div className="grid gap-1">
          <p className="flex justify-between gap-2 text-sm font-medium">
            Petakan ke Akun Pengguna: {userId && <span className="text-success-ink">Akun Sekolah Aktif</span>}
          </p>
          <SearchableSelect
            aria-label={`Akun pengguna untuk ${title}`}
            options={[builtIn, ...baseUserOptions]}
            value={userId || DEFAULT}
            onValueChange={map}
            disabled={readOnly || !isActive}
            clearable={!!userId}
            placeholder="Pilih akun pengguna..."
            searchPlaceholder="Cari nama, NIP, atau peran..."
            emptyMessage="Pengguna tidak ditemukan"
          />
          {userId ? (
            <p className="text-sm text-muted">
              {user?.full_name} {user && `Email: ${user.email}`}
              {user?.nip && ` • NIP: ${user.nip}`}
            </p>
          ) : (
            <p className="text-sm text-muted">Menggunakan akun simulasi default: {email}</p>
          )}
        </div>
      </div>
    </section>
  )
})
