/*
 * Lets a teacher set the criteria for reaching each learning goal, either by one threshold for the
 * whole flow or by a text per goal and level. Both inputs live in this component and outlast a
 * switch of approach, but only the active one goes into the paper. The paper is made anew on each
 * render and passed to DerivedDocument, which prints or saves it. The goals come from the planning
 * state through contextOf, and their keys tie the rubric texts to them.
 */
import { useState } from 'react'

import { AppInput } from '@/ui/controls/AppInput'
import { TabSwitcher } from '@/ui/controls/Tabs'

import { contextOf, DerivedDocument } from './DerivedDocument'
import { intervalPaper, rubricPaper } from './papers'
import { buildKktpIntervals, confineThreshold, RUBRIC_LEVELS, type Rubric } from './rules'
import { usePlanning, type BuilderModalProps } from './usePlanning'

/**
 * The literal ids give the approach state its type, so a new approach has to be added here before
 * it can be chosen.
 */
const approaches = [
  { id: 'INTERVAL', label: 'Interval Nilai' },
  { id: 'RUBRIK', label: 'Rubrik 4 Kriteria' },
] as const

export default function KktpBuilderModal({ onClose, onSaved, ...props }: BuilderModalProps) {
  const planning = usePlanning(props)
  const [approach, setApproach] = useState<(typeof approaches)[number]['id']>('INTERVAL')
  // Holds what is being typed, so it can be out of range until the field is left. Clearing 75
  // gives Number('') = 0, which is shown as an empty field. Typing 80 then passes through 8, and
  // correcting each keystroke would make that impossible.
  const [threshold, setThreshold] = useState(75)
  // Filed by goal key, then by level field. Goals without any text have no entry, hence the
  // optional reads with '' as fallback.
  const [rubric, setRubric] = useState<Rubric>({})
  const context = contextOf(planning)
  const isRubric = approach === 'RUBRIK'
  const paper = isRubric ? rubricPaper(context, rubric) : intervalPaper(context, threshold)

  // The first rubric keystroke makes the dialog unsaved, and it stays so after the text is
  // cleared, because the entry remains with an empty string. The bands beside the threshold are
  // worked out from the same number as the interval paper.
  return (
    <DerivedDocument
      title="Susun KKTP"
      planning={planning}
      paper={paper}
      isUnsaved={Object.keys(rubric).length > 0}
      onSaved={onSaved}
      onClose={onClose}
    >
      <TabSwitcher aria-label="Pendekatan" options={approaches} activeTab={approach} onChange={setApproach} />
      {!isRubric && (
        <div className="mt-3 grid grid-cols-2 items-center gap-2 lg:grid-cols-5">
          <div className="max-lg:col-span-full">
            <AppInput
              label="Ambang KKTP (50-95)"
              type="number"
              min={50}
              max={95}
              value={threshold || ''}
              onChange={({ target }) => setThreshold(Number(target.value))}
              onBlur={() => setThreshold(confineThreshold(threshold))}
            />
          </div>
          {buildKktpIntervals(threshold).map((band) => (
            <p
              key={band.label}
              className={`h-full rounded-md p-3 text-sm ${band.tuntas ? 'bg-success-soft text-success-ink' : 'bg-warning-soft text-warning-ink'}`}
            >
              <b className="block text-lg font-semibold">
                {band.min} - {band.max}
              </b>
              <span className="block font-medium">{band.label}</span>
              {band.tindakLanjut}
            </p>
          ))}
        </div>
      )}
      <ol className="mt-3 divide-y">
        {context.goals.map(({ key, kode_tp, judul_materi, deskripsi_tp }) => (
          <li key={key} aria-label={judul_materi} className="grid gap-x-3 gap-y-1 py-2.5 sm:grid-cols-2 lg:grid-cols-4">
            <h3 className="col-span-full font-medium">
              {kode_tp} · {judul_materi}
            </h3>
            {isRubric ? (
              RUBRIC_LEVELS.map(({ field, label }) => (
                <AppInput
                  key={field}
                  label={label}
                  value={rubric[key]?.[field] ?? ''}
                  onChange={({ target }) => setRubric({ ...rubric, [key]: { ...rubric[key], [field]: target.value } })}
                />
              ))
            ) : (
              <p className="col-span-full text-sm text-muted">{deskripsi_tp}</p>
            )}
          </li>
        ))}
      </ol>
    </DerivedDocument>
  )
}
