/*
 * Shows a live preview of the card beside the panels that change its design. The config comes from
 * the parent, and the panels, the presets, the shuffle button and dragging on the preview report
 * back through the same setConfig. Which side is on show is the one piece of state kept here.
 */
import { Shuffle } from 'lucide-react'
import { lazy, Suspense, useState } from 'react'

import { SettingsGroup } from '@/ui/cards/SectionCard'
import { AppButton } from '@/ui/controls/AppButton'
import { TabSwitcher } from '@/ui/controls/Tabs'

import { CardBackSidePanel, PickButton } from './CardBackSidePanel'
import type { Designing } from './controls'
import { LookPanels } from './LookPanels'
import { applyCardPreset, CARD_DESIGN_PRESETS, randomizeCardDesign } from './presets'
import { PreviewCard, PreviewDesk } from './PreviewCard'
import type { CardSchool, CardTargetMode } from './rules'
import { SchoolIdentityPanel } from './SchoolIdentityPanel'

/**
 * Loaded when the back is first shown. Until then the Suspense around it, which has no fallback,
 * leaves the desk empty.
 */
const CardBackPreview = lazy(() => import('./CardBackPreview'))

/**
 * The const assertion keeps the ids as the literals front and back, which the side state accepts;
 * plain strings would not fit it.
 */
const sides = [
  { id: 'front', label: 'Depan' },
  { id: 'back', label: 'Belakang' },
] as const

type Props = Designing & { cardTargetMode: CardTargetMode; school: CardSchool; person: object }

/**
 * Config and setConfig stay together in the rest object, so they can be handed on whole to the
 * preview and the panels.
 */
export default function DesignTab({ cardTargetMode, school, person, ...designing }: Props) {
  const { config, setConfig } = designing
  // Held here rather than in the switcher because the back side panel also gets the setter and can
  // turn the preview.
  const [side, setPreviewSide] = useState<'front' | 'back'>('front')
  // A preset is marked as chosen when its name equals selected_preset in the config. The name is
  // the React key and the argument to applyCardPreset too, so names must be unique within a mode.
  return (
    <div className="grid items-start gap-4 lg:grid-cols-[minmax(0,1fr)_24rem]">
      <section aria-label="Pratinjau kartu" className="grid gap-2 max-sm:px-3 lg:sticky lg:top-20">
        <div className="flex items-center justify-between gap-2">
          <TabSwitcher aria-label="Sisi kartu" options={sides} value={side} onChange={setPreviewSide} />
          <AppButton variant="outline" onClick={() => setConfig(randomizeCardDesign())}>
            <Shuffle aria-hidden /> Acak Desain
          </AppButton>
        </div>
        <PreviewDesk>
          <Suspense>
            {side === 'front' ? <PreviewCard {...designing} person={person} /> : <CardBackPreview config={config} />}
          </Suspense>
        </PreviewDesk>
        <p className="text-sm text-muted">
          {side === 'front' && 'Seret foto, kode QR atau nama untuk memindahkannya.'}
          {side === 'back' &&
            !config.show_back_side &&
            'Sisi belakang tidak dicetak selama cetak dua sisi belum diaktifkan.'}
        </p>
      </section>
      <div className="grid gap-2 *:bg-surface">
        <SettingsGroup title="Preset Desain" defaultOpen>
          <div className="grid grid-cols-2 gap-2">
            {CARD_DESIGN_PRESETS.filter(({ mode }) => mode === cardTargetMode).map(({ name, design }) => (
              <PickButton
                key={name}
                isChosen={name === config.selected_preset}
                onClick={() => setConfig(applyCardPreset(config, name, school))}
              >
                <span
                  aria-hidden
                  className="size-4 shrink-0 rounded-sm border"
                  style={{ background: design.header_bg_color }}
                />
                {name}
              </PickButton>
            ))}
          </div>
        </SettingsGroup>
        <SchoolIdentityPanel {...designing} />
        <LookPanels {...designing} />
        <CardBackSidePanel {...designing} setPreviewSide={setPreviewSide} />
      </div>
    </div>
  )
}
