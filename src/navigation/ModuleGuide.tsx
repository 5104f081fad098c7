import { BookOpen } from 'lucide-react'

/** At the window's edge, while the page on screen has a guide. Until it is wanted, it stays beside the page's cards. */
export const GuideButton = ({ onOpen }: { onOpen: () => void }) => (
  <button
    type="button"
    title="Buka Panduan Modul"
    className="group fixed top-1/2 right-(--beside) z-20 hidden h-20 min-w-4 items-center justify-center gap-2 rounded-l-md border border-r-0 border-work-line bg-work-soft text-work-ink hover:px-3 hover:shadow-pop focus-visible:px-3 sm:flex print:hidden"
    onClick={onOpen}
  >
    <BookOpen className="size-3.5 group-hover:size-5 group-focus-visible:size-5" aria-hidden />
    <span className="hidden text-sm font-medium group-hover:inline group-focus-visible:inline">Buka Panduan</span>
  </button>
)
