/*
 * Draws the default export of each demo file in a section of its own, with one bar to steer them
 * all. The chosen workspace wraps the whole page, the loading switch reaches the demos through
 * `ShowsLoading`, and the theme is kept by its provider, not here. Each demo has its own error
 * boundary, so one that fails leaves the others on screen.
 */
import { Moon, Sun } from 'lucide-react'
import { useState, type ComponentType } from 'react'

import { getEcosystemLabel, type EcosystemId } from '@/core/workspaces'
import { IconButton } from '@/ui/controls/AppButton'
import { LabelledSwitch } from '@/ui/controls/LabelledSwitch'
import { Select } from '@/ui/controls/Select'
import { ConfirmProvider } from '@/ui/dialog/Confirm'
import { EcosystemProvider } from '@/ui/theme/EcosystemProvider'
import { useTheme } from '@/ui/theme/ThemeProvider'

import { InfraErrorBoundary } from './InfraErrorBoundary'
import { ShowsLoading } from './kitLoading'

/**
 * Vite resolves the pattern while building, so it has to stay a literal. `eager` puts the modules
 * here at once instead of functions that load them, and `import: 'default'` makes each value the
 * component itself.
 */
const files = import.meta.glob<ComponentType>('../../**/*.demo.tsx', { eager: true, import: 'default' })
/**
 * '../../ui/controls/Select.demo.tsx' becomes 'Select': one half of the pattern takes the folders,
 * the other the ending, and `g` lets both apply. The name is React key, section id and link target
 * at once, so demo files need different names even in different folders.
 */
const demos = Object.entries(files).map(([file, Demo]) => ({ name: file.replace(/^.*\/|\.demo\.tsx$/g, ''), Demo }))

/**
 * The order of the choices in the bar. The type rejects an unknown id but does not notice one that
 * is left out.
 */
const workspaces: EcosystemId[] = ['portal', 'admin', 'kurikulum', 'kesiswaan', 'hubin', 'koperasi', 'kaprog', 'tu']

/** For developers: every control of the kit in every state. `npm run dev` serves it at /dev/kit, without a sign-in. */
export default function Kit() {
  const { theme, toggle } = useTheme()
  const [workspace, setWorkspace] = useState<EcosystemId>('admin')
  const [isLoading, showLoading] = useState(false)
  return (
    <EcosystemProvider ecosystem={workspace}>
      <header className="sticky top-0 z-30 flex items-center gap-3 border-b bg-surface px-gutter py-2">
        <h1 className="text-xl font-semibold">Kit</h1>
        <nav className="scrollbar-none flex min-w-0 grow gap-3 overflow-x-auto">
          {demos.map(({ name }) => (
            <a key={name} href={`#${name}`} className="text-base text-work-ink">
              {name}
            </a>
          ))}
        </nav>
        <Select
          aria-label="Ruang kerja"
          className="w-40 shrink-0"
          options={workspaces.map((value) => ({ value, label: getEcosystemLabel(value) }))}
          value={workspace}
          onChange={setWorkspace}
        />
        <IconButton label="Ganti tema" icon={theme === 'light' ? Moon : Sun} onClick={toggle} />
      </header>
      <main className="mx-auto grid max-w-5xl gap-8 py-6 lg:px-gutter">
        <div className="max-lg:px-gutter">
          <LabelledSwitch label="Tampilkan keadaan memuat" checked={isLoading} onChange={showLoading} />
        </div>
        {demos.map(({ name, Demo }) => (
          <section key={name} id={name} className="grid min-w-0 gap-3">
            <h2 className="text-lg font-semibold max-lg:px-gutter">{name}</h2>
            <InfraErrorBoundary fallbackTitle={`${name} gagal ditampilkan`}>
              <ConfirmProvider>
                <ShowsLoading value={isLoading}>
                  <Demo />
                </ShowsLoading>
              </ConfirmProvider>
            </InfraErrorBoundary>
          </section>
        ))}
      </main>
    </EcosystemProvider>
  )
}
