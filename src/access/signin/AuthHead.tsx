/*
 * Shows a page's icon, heading and explanation, centred, with the icon coloured by `tone`.
 */
import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'

/**
 * The keys are also the values that `tone` accepts, so a new entry here widens the prop. Class
 * names are written out in full because Tailwind finds them by scanning the source.
 */
const tones = {
  work: 'bg-work-soft text-work-ink',
  success: 'bg-success-soft text-success-ink',
  danger: 'bg-danger-soft text-danger-ink',
}

type Props = { icon: LucideIcon; tone?: keyof typeof tones; title: string; children?: ReactNode }

/** What a page without a session is about. */
export const AuthHead = ({ icon: Icon, tone = 'work', title, children }: Props) => (
  <div className="grid justify-items-center gap-1 text-center">
    <span
      className={`mb-2 grid size-13 place-items-center rounded-xl transition duration-dialog starting:scale-50 starting:opacity-0 ${tones[tone]}`}
    >
      <Icon className="size-6" aria-hidden />
    </span>
    <h1 className="text-xl font-semibold">{title}</h1>
    <p className="text-base text-balance text-muted">{children}</p>
  </div>
)
