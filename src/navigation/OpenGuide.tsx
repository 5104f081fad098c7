/*
 * Shows a page's guide either in a sticky column beside the page or in a drawer over it from the
 * right. The caller chooses with `isBeside`, and both places wrap the same content and close
 * through the same callback.
 */
import { X } from 'lucide-react'
import { Suspense } from 'react'

import { InstructionPanel } from '@/shell/embeds'
import { IconButton } from '@/ui/controls/AppButton'
import { DialogShell } from '@/ui/dialog/DialogShell'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'
import type { InstructionData } from '@/ui/frame/pageState'

type Props = { guide: InstructionData; onClose: () => void }

export default function OpenGuide({ isBeside, ...guide }: Props & { isBeside: boolean }) {
  // The two places are different component types, so React mounts the guide anew when `isBeside`
  // flips, and state held inside the panel starts over.
  const Place = isBeside ? GuideColumn : GuideDrawer
  return <Place {...guide} />
}

/** Beside the page where there is room for it. */
const GuideColumn = (props: Props) => (
  <aside
    aria-label="Panduan Modul"
    className="sticky top-[calc(4.5rem+var(--news))] max-h-[calc(100dvh-5.5rem)] self-start overflow-y-auto"
  >
    <Guide {...props} />
  </aside>
)

/** Over the page on narrower windows. */
const GuideDrawer = (props: Props) => (
  <DialogShell placement="right" label="Panduan Modul" className="max-w-80 overflow-y-auto p-2" onClose={props.onClose}>
    <Guide {...props} />
  </DialogShell>
)

/**
 * The close button stays outside Suspense, so the guide can be shut while its panel is still
 * loading.
 */
const Guide = ({ guide: { title, description, items, tips }, onClose }: Props) => (
  <>
    <div className="flex justify-end">
      <IconButton label="Tutup Panduan" icon={X} onClick={onClose} />
    </div>
    <Suspense fallback={<LoadingIndicator className="min-h-40" />}>
      <InstructionPanel title={title} description={description} items={items} tips={tips} />
    </Suspense>
  </>
)
