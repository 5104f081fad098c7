/*
 * Shows the majors as an accordion in which vocational presets are ticked. Which major is open is
 * local state, while the ticks live in `choice`, so closing a major or opening another does not
 * lose them. The panel of the open major reads its presets, reports a missing catalogue, or lists
 * the rows.
 */
import clsx from 'clsx'
import { ChevronDown } from 'lucide-react'
import { useState } from 'react'

import { AppButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'
import { Reading } from '@/ui/feedback/Feedback'

import { PresetRows } from './PresetRows'
import { productiveTag } from './presetRules'
import type { PresetChoice } from './usePresetChoice'

/** The vocational subjects of each major, one major open at a time. */
export function MajorPresets({ choice }: { choice: PresetChoice }) {
  // The first major is open at the start. The initial value counts only on the first render, so
  // majors that change later do not move the open one.
  const [openId, open] = useState(choice.majors[0]?.id)
  return (
    <div className="divide-y overflow-clip rounded-lg border">
      {choice.majors.map((major) => {
        const isOpen = major.id === openId
        // Counted for closed majors too, so their headers still show what is ticked inside.
        const count = major.presets.filter(choice.isTicked).length
        return (
          <section key={major.id}>
            <button
              type="button"
              aria-expanded={isOpen}
              className="flex min-h-control w-full items-center gap-2 px-4 py-2 text-left text-base font-semibold hover:bg-hover"
              onClick={() => open(isOpen ? undefined : major.id)}
            >
              <span className="grow">
                {major.nama} {count > 0 && `(${count})`}
              </span>
              {count > 0 && <Badge variant="info">{count} Terpilih</Badge>}
              <ChevronDown
                className={clsx('size-4 shrink-0 text-muted transition-transform', isOpen && 'rotate-180')}
                aria-hidden
              />
            </button>
            {isOpen && <Panel major={major} choice={choice} />}
          </section>
        )
      })}
    </div>
  )
}

function Panel({ major, choice }: { major: PresetChoice['majors'][number]; choice: PresetChoice }) {
  const { key, query, presets } = major
  // A major without a query goes straight on to its presets. This check comes before the one for
  // an empty list, as otherwise presets not yet read would be reported as unavailable.
  if (query && !query.data) return <Reading query={query} name="Preset jurusan ini" />
  if (!presets.length) {
    return (
      <p className="px-4 pb-4 text-base text-muted">
        Preset kurikulum belum tersedia untuk kompetensi keahlian ({key ?? 'Tidak teridentifikasi'}).
      </p>
    )
  }
  // Both buttons hand over the presets of this major alone, not those of the others.
  return (
    <div className="px-4 pb-3">
      <div className="flex flex-wrap items-center gap-x-2 border-t pt-2">
        <h4 className="grow text-sm font-semibold text-muted">Daftar Mata Pelajaran Produktif</h4>
        <AppButton variant="ghost" size="sm" onClick={() => choice.tick(presets, true)}>
          Pilih Semua
        </AppButton>
        <AppButton variant="ghost" size="sm" onClick={() => choice.tick(presets, false)}>
          Bersihkan
        </AppButton>
      </div>
      <PresetRows presets={presets} choice={choice} tag={productiveTag} />
    </div>
  )
}
