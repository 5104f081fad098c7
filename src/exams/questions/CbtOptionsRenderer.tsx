/*
 * Draws the answer options of one question, either as a preview that marks the key or as an exam
 * that marks the student's choice. The layout is worked out from all options together, and it then
 * decides both the grid's columns and how a single option is arranged. Nothing is remembered here:
 * a press goes out through `onSelect`, and the mark moves once the caller passes a new `selected`.
 */
import { Check } from 'lucide-react'
import { memo } from 'react'

import { resolveMediaUrl } from '@/core/request'
import type { OpsiJawaban } from '@/exams/rules'
import { mergeClassNames } from '@/ui/theme/classNames'

import { getCbtOptionBadgeClass, getCbtOptionGridClass, resolveCbtOptionLayout } from './optionLayout'

type Props = {
  options: OpsiJawaban[]
  /** A preview marks the key, an exam what is `selected`. */
  modeContext: 'preview' | 'exam'
  kunciJawaban?: string
  selected?: string
  /**
   * Left out, the options come out as plain blocks instead of buttons, just as with `readOnly`.
   */
  onSelect?: (kode: string) => void
  readOnly?: boolean
  className?: string
}

export const CbtOptionsRenderer = memo(function CbtOptionsRenderer(props: Props) {
  const { options, modeContext, kunciJawaban, selected, onSelect, readOnly, className } = props
  const layout = resolveCbtOptionLayout(options)
  const isExam = modeContext === 'exam'
  // On a phone, half the width would break an amount such as Rp112.500.000,00 between its digits.
  const isWide = layout === 'grid-2-col' && options.some(({ teks }) => /\S{12}/.test(teks))
  return (
    <div
      role="group"
      aria-label="Pilihan jawaban"
      className={mergeClassNames(
        'grid gap-2',
        getCbtOptionGridClass(layout, options.length),
        isWide && 'max-sm:grid-cols-1',
        className,
      )}
    >
      {options.map(({ kode, teks, gambar_url }) => {
        // In an exam `kunciJawaban` is not looked at, so the key cannot show there by being passed
        // along. While `selected` is undefined, no option is marked.
        const isMarked = kode === (isExam ? selected : kunciJawaban)
        const look = mergeClassNames(
          'flex min-w-0 items-center gap-2 rounded-md border bg-surface p-2 text-left',
          layout === 'grid-1-row' && 'max-sm:flex-col max-sm:gap-1 max-sm:px-0.5',
          isExam && 'min-h-12 border-line-strong',
          isMarked && 'border-pick bg-pick-soft',
        )
        const content = (
          <>
            <span className={getCbtOptionBadgeClass(kode, isMarked)}>{kode}</span>{' '}
            <span dir="auto" className="min-w-0 break-words whitespace-pre-wrap">
              {teks}
              {gambar_url && (
                <img
                  src={resolveMediaUrl(gambar_url)}
                  alt={`Gambar pilihan ${kode}`}
                  referrerPolicy="no-referrer"
                  className="mt-1 max-h-40 rounded-sm bg-white object-contain"
                />
              )}
            </span>
            {isMarked && !isExam && <Check aria-label="Kunci jawaban" className="size-4 shrink-0 text-pick-ink" />}
          </>
        )
        // The explicit button type keeps a press from submitting a form around it.
        return readOnly || !onSelect ? (
          <div key={kode} className={look}>
            {content}
          </div>
        ) : (
          <button key={kode} type="button" aria-pressed={isMarked} className={look} onClick={() => onSelect(kode)}>
            {content}
          </button>
        )
      })}
    </div>
  )
})
CbtOptionsRenderer.displayName = 'CbtOptionsRenderer'
