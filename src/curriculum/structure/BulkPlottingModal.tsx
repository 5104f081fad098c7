/*
 * Lets a user map many subjects to one class in a stepped dialog, a step for each subject group
 * and a summary at the end. The steps share one `selections` record, keyed by subject id, from
 * which `chosen` is derived on each render for the summary, the totals and the save. Cards and
 * summary rows change that record through `set`, and the auto-plot button merges a preset into it.
 * Nothing is sent before the summary is submitted; rows that fail to save stay selected for
 * another try.
 */
import clsx from 'clsx'
import { Check, WandSparkles } from 'lucide-react'
import { useState, type FormEvent } from 'react'
import toast from 'react-hot-toast'

import { useJenjang } from '@/academic/state'
import { mentions } from '@/core/search'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { useIsOpen } from '@/ui/dialog/closing'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { AppAlert } from '@/ui/feedback/AppAlert'

import { SubjectCard, SummaryRow } from './BulkPlottingRows'
import { codeOf, nameOf } from './keywords'
import type { PlottingDialog } from './MasterStrukturModal'
import { totalJp, type Selection, type Selections } from './plotting'
import { KELOMPOK, type GroupKey } from './subjects'
import { useSaveManyStruktur } from './writes'

const labels = { UMUM: 'Umum', KEJURUAN: 'Kejuruan', MULOK: 'Muatan Lokal', PILIHAN: 'Pilihan', summary: 'Ringkasan' }
/**
 * The order here is the order of the steps. The keys also index `labels` and `KELOMPOK`, so a new
 * group needs an entry in both.
 */
const groupKeys: GroupKey[] = ['UMUM', 'KEJURUAN', 'MULOK', 'PILIHAN']

type Step = keyof typeof labels

/**
 * `jurusan` only words the description here; what the saved rows are filed under comes from
 * `place`.
 */
export default function BulkPlottingModal({
  plotting,
  place,
  jurusan,
  targetJp,
  onClose,
}: PlottingDialog & { jurusan?: string; targetJp: number }) {
  const { kelompokOptions } = useJenjang()
  const [step, setStep] = useState<Step>('UMUM')
  const [search, setSearch] = useState('')
  const [selections, setSelections] = useState<Selections>({})
  const [problem, setProblem] = useState('')
  const save = useSaveManyStruktur()
  const isOpen = useIsOpen()

  // Draws on `plotting.open`, whereas `chosen` looks through `plotting.subjects`.
  const subjectsOf = (key: GroupKey) => plotting.open.filter((subject) => plotting.groupOf(subject) === KELOMPOK[key])
  // A group gets a step when the school level offers it, or when open subjects fall into it
  // anyway, so that those subjects remain reachable.
  const groups = groupKeys.filter(
    (key) => kelompokOptions.some(({ value }) => value === KELOMPOK[key]) || subjectsOf(key).length,
  )
  // The summary is last, so every group step has a next one for the Lanjut button to open.
  const steps: Step[] = [...groups, 'summary']
  // Follows the order of `plotting.subjects`, not the order of choosing. A selection whose subject
  // is not in that list is neither counted nor saved.
  const chosen = plotting.subjects.flatMap((subject) =>
    selections[subject.id] ? [{ subject, ...selections[subject.id]! }] : [],
  )
  // One chosen subject is enough to make the dialog count as having unsaved work.
  const guard = useDiscardGuard(chosen.length > 0, save.isPending)
  const close = () => guard(onClose)

  // Takes the id out first, then puts it back only if a selection was given, so calling the result
  // with no argument deselects the subject. The updater form works on the latest state, not on
  // that of the render which made the handler.
  const set = (id: string) => (selection?: Selection) =>
    setSelections(({ [id]: _dropped, ...others }) => (selection ? { ...others, [id]: selection } : others))

  async function submit(event: FormEvent) {
    event.preventDefault()
    // A form can also be submitted by the Enter key, so this keeps an earlier step from saving.
    if (step !== 'summary' || !chosen.length) return
    // The form is `noValidate`, so the inputs' own limits do not stop a submit. The negated range
    // also catches NaN, which a plain `< 1 || > 100` would let through. A cleared field counts as
    // 0 and is refused by name.
    const wrong = chosen.find(({ jp_per_minggu }) => !(jp_per_minggu >= 1 && jp_per_minggu <= 100))
    if (wrong) return setProblem(`JP ${nameOf(wrong.subject)} harus antara 1 dan 100.`)
    const { failed } = await save.mutateAsync(
      chosen.map(({ subject, ...row }) => ({ ...place, ...row, mapel_id: subject.id })),
    )
    // The dialog may have been closed while the save ran; `isOpen` keeps `onClose` from being
    // called a second time.
    if (!failed.length) {
      toast.success(`${chosen.length} mata pelajaran berhasil dipetakan`)
      if (isOpen()) onClose()
      return
    }
    // Only the failed rows stay selected, with the values they were sent with, so the next submit
    // does not repeat those already saved. With 12 sent and 2 failed, the message reads "2 dari
    // 12" and gives the first failure's reason.
    setSelections(Object.fromEntries(failed.map(({ item }) => [item.mapel_id, selections[item.mapel_id!]!])))
    setProblem(`${failed.length} dari ${chosen.length} mata pelajaran belum tersimpan: ${failed[0]!.reason}`)
  }

  function group(key: GroupKey) {
    // The button lays this preset over the present selections: hours typed for a preset subject go
    // back to the preset's, while subjects outside it keep theirs. `left` counts preset subjects
    // not yet selected, so 8 with 5 selected shows (3). At 0 the button still works and restores
    // the preset hours.
    const preset = plotting.preset(key)
    const left = Object.keys(preset).filter((id) => !selections[id]).length
    // The search narrows only the cards; the preset and its count ignore it. The text is shared by
    // all steps and stays when the step changes.
    const shown = subjectsOf(key).filter((subject) => mentions(search, `${nameOf(subject)} ${codeOf(subject)}`))
    return (
      <>
        <div className="flex flex-wrap justify-between gap-2">
          <DebouncedSearchInput placeholder="Cari mata pelajaran..." value={search} onChange={setSearch} delay={150} />
          <AppButton
            variant="outline"
            disabled={!Object.keys(preset).length}
            onClick={() => setSelections({ ...selections, ...preset })}
          >
            <WandSparkles aria-hidden /> Auto-Plot {labels[key]} ({left})
          </AppButton>
        </div>
        <ul className="grid gap-2 sm:grid-cols-2 lg:grid-cols-3">
          {shown.map((subject) => (
            <SubjectCard
              key={subject.id}
              plotting={plotting}
              subject={subject}
              kelompok={KELOMPOK[key]}
              selection={selections[subject.id]}
              onChange={set(subject.id)}
            />
          ))}
        </ul>
        {!shown.length && (
          <p className="py-8 text-center text-muted">Tidak ada mata pelajaran yang dapat di-plot pada kelompok ini.</p>
        )}
      </>
    )
  }

  // At position 0 the left button reads Batal and closes through the guard; later it steps back.
  const at = steps.indexOf(step)
  // The Lanjut and Simpan buttons have different keys so that React mounts a new element at the
  // summary. Otherwise the button being clicked could turn into a submit button in place. The
  // footer total takes in `plotting.rows` along with the new choices.
  return (
    <Modal
      title={`Bulk Plotting — ${plotting.jenjang} · Kelas ${place.tingkat}`}
      description={jurusan && `Semua mata pelajaran yang dipilih hanya berlaku untuk ${jurusan}.`}
      size="5xl"
      onClose={close}
    >
      <form id="bulk-plotting-form" noValidate onSubmit={(event) => void submit(event)}>
        <div className="grid min-h-72 content-start gap-3">
          <Steps
            steps={steps}
            at={at}
            isComplete={(one) => one !== 'summary' && chosen.some(({ kelompok }) => kelompok === KELOMPOK[one])}
            onOpen={setStep}
          />
          {problem && <AppAlert variant="destructive">{problem}</AppAlert>}
          {step !== 'summary' ? (
            group(step)
          ) : (
            <ul className="divide-y">
              {chosen.map(({ subject, ...selection }) => (
                <SummaryRow
                  key={subject.id}
                  plotting={plotting}
                  subject={subject}
                  selection={selection}
                  onChange={set(subject.id)}
                />
              ))}
              {!chosen.length && (
                <li className="py-8 text-center text-muted">Belum ada mata pelajaran yang dipilih.</li>
              )}
            </ul>
          )}
        </div>
        <ModalFooter>
          <p className="mr-auto self-center text-sm text-muted max-sm:basis-full!">
            {chosen.length} dipilih · {totalJp([...plotting.rows, ...chosen])} dari {targetJp} JP per minggu
          </p>
          <AppButton variant="outline" onClick={() => (at ? setStep(steps[at - 1]!) : close())}>
            {at ? 'Kembali' : 'Batal'}
          </AppButton>
          {step === 'summary' ? (
            <AppButton key="save" type="submit" disabled={!chosen.length} isLoading={save.isPending}>
              Simpan Pemetaan
            </AppButton>
          ) : (
            <AppButton key="next" onClick={() => setStep(steps[at + 1]!)}>
              Lanjut
            </AppButton>
          )}
        </ModalFooter>
      </form>
    </Modal>
  )
}

type StepsProps = { steps: Step[]; at: number; isComplete: (step: Step) => boolean; onOpen: (step: Step) => void }

/**
 * Every step can be opened directly, in any order. A group shows a check once it is passed or has
 * a chosen subject, so a skipped group gets one too. At index 2, the first two show checks and the
 * third shows 3 unless it has a choice; the summary keeps its number.
 */
const Steps = ({ steps, at, isComplete, onOpen }: StepsProps) => (
  <ol className="flex items-center gap-2">
    {steps.map((step, i) => (
      <li key={step} className="flex items-center gap-2 not-first:grow">
        {i > 0 && <span className={clsx('h-0.5 grow', i <= at ? 'bg-work' : 'bg-line')} />}
        <button
          type="button"
          aria-label={labels[step]}
          aria-current={i === at && 'step'}
          className="flex min-h-control items-center gap-2 text-base font-medium"
          onClick={() => onOpen(step)}
        >
          <span
            className={clsx(
              'grid size-8 place-items-center rounded-full',
              i === at ? 'bg-work text-on-work' : 'bg-neutral-soft text-neutral-ink',
            )}
          >
            {step !== 'summary' && (i < at || isComplete(step)) ? <Check aria-hidden size={16} /> : i + 1}
          </span>
          <span className="max-md:hidden">{labels[step]}</span>
        </button>
      </li>
    ))}
  </ol>
)
