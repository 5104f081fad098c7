/*
 * Shows a module's standard procedure in a dialog, one tab for each group of readers.
 * `useModuleSop` reads the active system configuration, picks the entry for the module and lets
 * `sopOf` combine it with the built-in text and the current `jenjang`. The dialog takes the
 * result, keeps only the chosen tab as state, and passes each section to a renderer that draws a
 * rules table or a ticked list. It does not wait for the query, so its text can change while it is
 * open.
 */
import { useQuery } from '@tanstack/react-query'
import { Check } from 'lucide-react'
import { useMemo, useState } from 'react'

import { useJenjang } from '@/academic/state'
import { loadActiveSystemConfig } from '@/core/systemConfig'
import { AppButton } from '@/ui/controls/AppButton'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/ui/controls/Tabs'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'

import { sopOf, type SopSection } from './sop'

/** The built-in procedure stands until the school's own has been read, and wherever that fails. */
export function useModuleSop(moduleKey: string) {
  // Besides the procedure it returns the loading flag and `jenjang`, for callers that need to tell
  // the built-in text from a finished read.
  const { jenjang } = useJenjang()
  // The whole configuration is loaded, yet cached under a key for each module, so two modules make
  // two requests. An answer counts as fresh for 300,000 ms, which is five minutes; reopening the
  // dialog within that time asks nothing.
  const { data, isLoading } = useQuery({
    queryKey: ['system-config', 'sop', { moduleKey }],
    queryFn: loadActiveSystemConfig,
    staleTime: 300_000,
  })
  // Undefined while loading, after a first read that failed, and when the school has no entry for
  // this module; `sopOf` gets the same input in all three cases.
  const own = data?.sop_configs?.[moduleKey]
  // Built again only when the module, `jenjang` or the school's entry changes, not when another
  // tab is chosen.
  const sopConfig = useMemo(() => sopOf(moduleKey, jenjang, own), [moduleKey, jenjang, own])
  return { sopConfig, isLoading, jenjang }
}

type Props = { onClose: () => void; moduleKey: string }

/** A module's standard procedure, for each kind of people that it concerns. */
export function ModuleSopModal({ onClose, moduleKey }: Props) {
  const { sopConfig } = useModuleSop(moduleKey)
  const { moduleName, badgeText, description, tabs } = sopConfig
  const [selected, select] = useState('')
  // An id that no tab has leads to the first tab, which also covers a chosen tab that vanishes
  // when the school's own text arrives. With no tabs at all this is undefined, hence the checks
  // below.
  const shown = tabs.find(({ id }) => id === selected) ?? tabs[0]
  const title = (
    <>
      {moduleName} <Badge className="align-middle">{badgeText}</Badge>
    </>
  )
  return (
    <Modal onClose={onClose} title={title} description={description} size="3xl" zIndex={100}>
      <Tabs value={shown?.id ?? ''} onValueChange={select}>
        <TabsList>
          {tabs.map((tab) => (
            <TabsTrigger key={tab.id} value={tab.id}>
              {tab.title}
            </TabsTrigger>
          ))}
        </TabsList>
        {shown && (
          <TabsContent value={shown.id} className="mt-4 grid gap-5">
            {shown.sections.map((section) => (
              <Section key={section.title} {...section} />
            ))}
          </TabsContent>
        )}
      </Tabs>
      <ModalFooter>
        <p className="mr-auto self-center text-sm text-muted">
          SOP Terintegrasi Kelvora • Persona: {shown?.roleTag || 'Umum'}
        </p>
        <AppButton onClick={onClose}>Mengerti & Tutup</AppButton>
      </ModalFooter>
    </Modal>
  )
}

/**
 * The type and its data must agree: `rules_matrix` needs `matrixData` and `bullet_list` needs
 * `bullets`. Otherwise the heading stands alone.
 */
const Section = ({ title, type, matrixData, bullets }: SopSection) => (
  <section>
    <h3 className="mb-2 font-semibold">{title}</h3>
    {type === 'rules_matrix' && matrixData && <Rules rows={matrixData} />}
    {type === 'bullet_list' && bullets && (
      <ul className="grid gap-2">
        {bullets.map((text) => (
          <li key={text} className="flex gap-2.5">
            <Check className="mt-0.5 size-4 shrink-0 text-success-ink" aria-hidden />
            {text}
          </li>
        ))}
      </ul>
    )}
  </section>
)

/**
 * The order is fixed by the cells in `Rules`: the first head belongs to the rule itself, and cell
 * `i` takes head `i + 1`, so the limit at index 0 falls under `Batas Maksimal`.
 */
const heads = ['Aturan / Jenis', 'Batas Maksimal', 'Dampak Sesi KBM', 'Konsekuensi / Aksi']

/** On phones, each rule stands on its own. */
const Rules = ({ rows }: { rows: NonNullable<SopSection['matrixData']> }) => (
  <table className="w-full border-y text-left max-sm:block">
    <thead className="bg-sunken text-sm text-muted max-sm:sr-only">
      <tr>
        {heads.map((head) => (
          <th key={head} scope="col" className="px-3 py-2 font-medium">
            {head}
          </th>
        ))}
      </tr>
    </thead>
    <tbody className="max-sm:block">
      {rows.map(({ rule, limit, impact, consequence }) => (
        <tr key={rule} className="border-t align-top max-sm:block max-sm:py-2">
          <th scope="row" className="px-3 py-2 font-medium max-sm:block max-sm:py-0.5">
            {rule}
          </th>
          {[limit, impact, consequence].map((text, i) => (
            <td key={heads[i + 1]} className="px-3 py-2 max-sm:block max-sm:py-0.5">
              <span className="text-sm text-muted sm:hidden">{heads[i + 1]}: </span>
              {text}
            </td>
          ))}
        </tr>
      ))}
    </tbody>
  </table>
)
