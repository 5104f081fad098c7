/*
 * Renders a small button that shows why a student is exempt or offers to claim it, and hands the
 * row to `onOpen` either way.
 */
import { TriangleAlert } from 'lucide-react'

import { getPklExemption, type NilaiPkl } from './rules'

type Props = { score: NilaiPkl; isComplete?: boolean; onOpen: (row: NilaiPkl) => void }

/** Why a student is exempt, or the way to claim so while their grading is not complete. */
export default function PklSanggahBadge({ score, isComplete = false, onOpen }: Props) {
  const { exempted, reasonLabel } = getPklExemption(score)
  // Only the offer disappears once grading is complete; an exemption stays visible, as its claim
  // is opened from here.
  if (!exempted && isComplete) return null
  const look = exempted ? 'bg-warning-soft px-1.5 font-semibold' : 'hover:underline'
  return (
    <button
      type="button"
      className={`target inline-flex max-w-40 shrink-0 items-center gap-1 rounded-sm text-xs text-warning-ink ${look}`}
      title={
        exempted
          ? score.pkl_sanggah?.catatan || reasonLabel
          : 'Sanggah / Tandai siswa sudah keluar agar tidak terjaring Colek WA'
      }
      onClick={(event) => {
        // Keeps the click from also triggering handlers on the elements around the badge.
        event.stopPropagation()
        onOpen(score)
      }}
    >
      {exempted && <TriangleAlert className="size-3 shrink-0" aria-hidden />}
      <span className="truncate">{exempted ? reasonLabel : 'Sanggah / Keluar'}</span>
    </button>
  )
}
