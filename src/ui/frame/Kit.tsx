import { Moon, Sun } from 'lucide-react'
import { useState, type ComponentType } from 'react'

import { getEcosystemLabel, type EcosystemId } from '@/navigation/ecosystem/rules'
import { IconButton } from '@/ui/controls/AppButton'
import { Select } from '@/ui/controls/Select'
import { InfraErrorBoundary } from '@/ui/frame/InfraErrorBoundary'
import { EcosystemProvider } from '@/ui/theme/EcosystemProvider'
import { useTheme } from '@/ui/theme/ThemeProvider'

const demos = import.meta.glob<ComponentType>('../**/*.demo.tsx', { eager: true, import: 'default' })

const workspaces: EcosystemId[] = ['portal', 'admin', 'kurikulum', 'kesiswaan', 'hubin', 'koperasi', 'kaprog', 'tu']

/** For developers: every control of the kit in every state. `npm run dev` serves it at /dev/kit. */
export default function Kit() {
  const { theme, toggle } = useTheme()
  const [workspace, setWorkspace] = useState<EcosystemId>('admin')
  return (
    <EcosystemProvider ecosystem={workspace}>
      <header className="sticky top-0 z-30 flex items-center gap-3 border-b bg-surface px-gutter py-2">
        <h1 className="grow text-xl font-semibold">Kit</h1>
        <Select
          aria-label="Ruang kerja"
          className="w-52"
          options={workspaces.map((value) => ({ value, label: getEcosystemLabel(value) }))}
          value={workspace}
          onChange={setWorkspace}
        />
        <IconButton label="Ganti tema" icon={theme === 'light' ? Moon : Sun} onClick={toggle} />
      </header>
      <main className="mx-auto grid max-w-5xl gap-8 py-6 lg:px-gutter">
        {Object.entries(demos).map(([file, Demo]) => {
          const name = file.replace(/^.*\/|\.demo\.tsx$/g, '')
          return (
            <section key={file} id={name} className="grid min-w-0 gap-3">
              <h2 className="text-lg font-semibold max-lg:px-gutter">{name}</h2>
              <InfraErrorBoundary fallbackTitle={`${name} gagal ditampilkan`}>
                <Demo />
              </InfraErrorBoundary>
            </section>
          )
        })}
      </main>
    </EcosystemProvider>
  )
}
