import type { EcosystemId } from '@/core/workspaces'

/** Without a bar and a dock in a colour. */
const plain = new Set<EcosystemId>(['portal', 'siswa', 'kepsek'])

export const getEcosystemTheme = (id: EcosystemId) => ({ isLayer2: !plain.has(id) })

/** For every workspace alike: the colours behind the names are those of the nearest `data-ecosystem`. */
const tokens = {
  primaryButtonClass: 'bg-work text-on-work hover:bg-work-hover',
  primaryToolbarClass: 'bg-work text-on-work hover:bg-work-hover',
  primaryText: 'text-work-ink',
  subtleBg: 'bg-work-soft',
  subtleText: 'text-work-ink',
  borderClass: 'border-work-line',
  accentClass: 'text-work-mark',
  focusRingClass: 'focus-visible:outline-work-mark',
  activeButton: 'bg-work-soft text-work-ink',
  activeIconBg: 'bg-work-soft',
  shadowClass: 'shadow-card',
}

export const getEcosystemTokens: (id: EcosystemId) => typeof tokens = () => tokens

/** The colours of a workspace's own header. */
export const getEcosystemHeaderClass: (id: EcosystemId) => string = () => 'bg-bar on-bar'
