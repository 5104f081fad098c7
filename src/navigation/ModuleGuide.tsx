import { BookOpen, X } from 'lucide-react'
import { Suspense } from 'react'

import { InstructionPanel } from '@/shell/embeds'
import { IconButton } from '@/ui/controls/AppButton'
import { DialogShell } from '@/ui/dialog/DialogShell'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'
import type { InstructionData } from '@/ui/frame/pageState'

/** At the window's edge, while the page on screen has a guide. Until it is wanted, it stays beside the page's cards. */
export const GuideButton = ({ onOpen }: { onOpen: () => void }) => (
  <button
    type="button"
    title="Buka Panduan Modul"
    className="group fixed top-1/2 right-0 z-20 hidden h-20 min-w-4 items-center justify-center gap-2 rounded-l-md border border-r-0 border-work-line bg-work-soft text-work-ink hover:px-3 hover:shadow-pop focus-visible:px-3 sm:flex print:hidden"
    onClick={onOpen}
  >
    <BookOpen className="size-3.5 group-hover:size-5 group-focus-visible:size-5" aria-hidden />
    <span className="hidden text-sm font-medium group-hover:inline group-focus-visible:inline">Buka Panduan</span>
  </button>
)

type Props = { guide: InstructionData; onClose: () => void }

/** Beside the page where there is room for it. */
export const GuideColumn = (props: Props) => (
  <aside
    aria-label="Panduan Modul"
    className="sticky top-[calc(4.5rem+var(--news))] max-h-[calc(100dvh-5.5rem)] self-start overflow-y-auto"
  >
    <Guide {...props} />
  </aside>
)

/** Over the page on narrower windows. */
export const GuideDrawer = (props: Props) => (
  <DialogShell placement="right" label="Panduan Modul" className="max-w-80 overflow-y-auto p-2" onClose={props.onClose}>
    <Guide {...props} />
  </DialogShell>
)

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
