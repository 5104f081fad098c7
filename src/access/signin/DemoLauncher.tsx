/*
 * Lets a visitor enter a demo school by picking a role. The selector hands the profile to
 * `loginAsDemoRole`, which marks it as active, clears the old error and calls `enterDemo`. The
 * error text itself lives with the parent component and comes back as a prop.
 */
import { useCallback, useState } from 'react'
import toast from 'react-hot-toast'

import { errorText } from '@/core/request'
import { AppAlert } from '@/ui/feedback/AppAlert'

import type { DemoProfile } from './demoApi'
import { enterDemo } from './demoLogin'
import { isParent } from './demoProfiles'
import { DemoRoleSelector } from './DemoRoleSelector'

type Props = {
  profiles: DemoProfile[]
  error: string
  onError: (error: string) => void
  onToggleManualLogin: () => void
  onOpenScanner: () => void
}

/**
 * One id for all toasts here, so that each replaces the last instead of piling up.
 */
const id = 'demo-login'

/** The login page's other face, at a demo school. */
export default function DemoLauncher({ profiles, error, onError, ...others }: Props) {
  // The id of the role being entered; while it is set, the selector as a whole is told that it is
  // loading.
  const [active, setActive] = useState<string>()

  const loginAsDemoRole = useCallback(
    async (profile: DemoProfile) => {
      setActive(profile.id)
      onError('')
      if (!isParent(profile)) toast.loading(`Masuk sebagai ${profile.title}...`, { id })
      try {
        const page = await enterDemo(profile, '[LoginPage] 1-Click demoLogin fallback ke loginAction:')
        toast.success(`Selamat datang, ${profile.simulatedName}!`, { id })
        // A parent is sent on by a full page load; for other roles the returned page is not used
        // here.
        if (isParent(profile)) location.assign(page)
      } catch (reason) {
        toast.dismiss(id)
        onError(errorText(reason, 'Gagal menghubungkan sesi demo'))
        // Cleared only on failure, so the selector stays busy after a success while the page
        // changes.
        setActive(undefined)
      }
    },
    [onError],
  )

  return (
    <div className="grid gap-4 px-5 py-6 sm:px-8">
      {error && <AppAlert variant="destructive">{error}</AppAlert>}
      <DemoRoleSelector
        {...others}
        customProfiles={profiles}
        isLoading={!!active}
        activeLoadingRoleId={active}
        onSelectRole={loginAsDemoRole}
      />
    </div>
  )
}
