/*
 * The dialog in which a teacher writes the flow of learning goals for one subject and phase. Until
 * something is changed the form is derived from the stored flow at each render; the first change
 * makes a draft that also remembers the flow it began with. On saving, `finished` tidies and
 * checks the draft, `SaveButton` merges it with what the server holds by then, and `store` sends
 * the result. Templates and new rows go into the same draft and are stored only by saving.
 */
import { ArrowDown, ArrowUp, Library, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { newId } from '@/core/ids'
import { errorText } from '@/core/request'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { AppInput, Textarea } from '@/ui/controls/AppInput'
import { useConfirm } from '@/ui/dialog/Confirm'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { useSharedRecord } from '@/ui/form/useSharedRecord'

import { getAtpList } from './api'
import { AtpTemplatePickerDialog } from './AtpTemplates'
import { PlanningChoice } from './PlanningChoice'
import {
  atpTitleCase,
  blankGoal,
  goalsOfTemplate,
  hoursOf,
  renumbered,
  tidyGoal,
  type Atp,
  type AtpBody,
  type AtpTemplate,
  type TujuanPembelajaran,
} from './rules'
import { usePlanning, type BuilderModalProps } from './usePlanning'
import { useSaveAtp } from './writes'

/** `row` tells rows apart while they are moved: new ones have no id. */
type Row = TujuanPembelajaran & { row: string }
/** `from` is the flow as it was when the typing began. */
type Draft = { from?: Atp; name: string; total: number; rows: Row[] }

/**
 * The part that is typed and merged. Teacher, subject, phase and status are added in `store`.
 */
type Content = Pick<AtpBody, 'id' | 'nama_atp' | 'total_alokasi_jp' | 'tujuan_pembelajaran'>

/**
 * The id is optional so that `NONE`, a flow never stored, fits the same type.
 */
type Stored = Partial<Pick<Atp, 'id'>> & Pick<Atp, 'nama_atp' | 'total_alokasi_jp' | 'TujuanPembelajaran'>

/** Of a subject and phase that had no flow when the typing began. */
const NONE: Stored = { nama_atp: '', total_alokasi_jp: 36, TujuanPembelajaran: [] }

/**
 * Puts a stored flow into the shape that is sent, goals under their other key, so that both sides
 * of a merge can be compared field by field.
 */
const contentOf = ({ id, nama_atp, total_alokasi_jp, TujuanPembelajaran }: Stored): Content => ({
  id,
  nama_atp,
  total_alokasi_jp,
  tujuan_pembelajaran: TujuanPembelajaran,
})
/**
 * `satisfies` makes a field added to `Content` without a name here fail to compile.
 */
const contentNames = {
  id: 'ATP',
  nama_atp: 'nama ATP',
  total_alokasi_jp: 'total JP',
  tujuan_pembelajaran: 'tujuan pembelajaran',
} satisfies Record<keyof Content, string>

/**
 * For rows that join a draft: a fresh key can't collide with the index keys that `draftOf` gives.
 */
const asRows = (goals: TujuanPembelajaran[]) => goals.map((goal) => ({ ...goal, row: newId() }))

/**
 * Runs at each render while nothing is typed, so its row keys are indexes. Random ones would
 * change every time, and React would rebuild the inputs and lose the focus. A missing flow, or one
 * without goals, starts with one blank row.
 */
const draftOf = (flow?: Atp): Draft => ({
  from: flow,
  name: flow?.nama_atp ?? '',
  total: flow?.total_alokasi_jp ?? NONE.total_alokasi_jp,
  rows: (flow?.TujuanPembelajaran.length ? flow.TujuanPembelajaran : [blankGoal([])]).map((goal, i) => ({
    ...goal,
    row: String(i),
  })),
})

export default function AtpBuilderModal({
  onClose,
  onSaved,
  zIndex,
  ...props
}: BuilderModalProps & { zIndex?: number }) {
  const planning = usePlanning(props)
  const { flow, guruId, mapelId, fase } = planning
  // Undefined means that nothing has been changed yet. The form then follows the stored flow, also
  // when that is read again.
  const [typed, setTyped] = useState<Draft>()
  const [isPicking, setPicking] = useState(false)
  const confirm = useConfirm()
  const save = useSaveAtp()
  const guard = useDiscardGuard(!!typed, save.isPending)
  const draft = typed ?? draftOf(flow)
  // The first change copies the whole derived draft, `from` included. From then on a fresh reading
  // of the flow alters neither the form nor the base of the merge.
  const change = (part: Partial<Draft>) => setTyped({ ...draft, ...part })
  // For adding, removing and moving rows, which all shift positions. Typing within a row goes
  // through `change` and leaves the numbering alone.
  const setRows = (rows: Row[]) => change({ rows: renumbered(rows) })
  // Exchanges row `i` with the next: of A, B, C, `swap(1)` makes A, C, B. The row `i + 1` must
  // exist, which the disabled arrows on the first and last row ensure.
  const swap = (i: number) => setRows(draft.rows.toSpliced(i, 2, draft.rows[i + 1]!, draft.rows[i]!))

  async function apply(template: AtpTemplate) {
    // A template of another phase leads to that phase's flow, which the teacher has not had before him.
    const unseen = template.fase !== fase && planning.flowIn(template.fase)
    const isAgreed =
      !unseen ||
      (await confirm({
        title: `Ganti ATP Fase ${template.fase}?`,
        description: `Template ini untuk Fase ${template.fase}. Saat disimpan, isinya menggantikan "${unseen.nama_atp}".`,
        confirmText: 'Muat Template',
      }))
    if (!isAgreed) return
    // A template without goals brings its name and total only, and the rows in the form stay.
    const goals = goalsOfTemplate(template)
    planning.setFase(template.fase)
    // `from` is looked up by the template's phase, because `flow` in this call still belongs to
    // the phase before `setFase`. With the wrong one, saving would carry the id of another phase's
    // flow.
    setTyped({
      from: planning.flowIn(template.fase),
      name: template.nama_template,
      total: template.total_alokasi_jp || 36,
      rows: goals.length ? asRows(goals) : draft.rows,
    })
    toast.success(`Template "${template.nama_template}" berhasil dimuat ke formulir! ✨`)
  }

  /** What is to be stored, or nothing while something is missing. */
  function finished() {
    // Every check that fails shows a toast and returns undefined, on which `submit` stops.
    const name = atpTitleCase(draft.name)
    if (!mapelId) return void toast.error('Pilih mata pelajaran terlebih dahulu')
    if (!name) return void toast.error('Nama ATP wajib diisi')
    const rows = draft.rows.map((row) => ({ ...row, ...tidyGoal(row) }))
    // The tidied text is put into the form even if a check below fails, so the teacher sees what
    // would be stored.
    change({ name, rows })
    // Rows without a title are dropped from what is sent but stay in the form. The key `row` is
    // taken out, as it has a meaning only on screen.
    const goals = rows.filter(({ judul_materi }) => judul_materi).map(({ row: _key, ...goal }) => goal)
    if (!goals.length) return void toast.error('Isi setidaknya 1 judul materi pada TP')
    // Written as a negated range so that NaN is refused too, which `< 1 || > 99` would let
    // through. An emptied field counts as 0 and is refused, as is 100.
    if (goals.some(({ alokasi_jp }) => !(alokasi_jp >= 1 && alokasi_jp <= 99)))
      return void toast.error('JP setiap TP harus antara 1 dan 99')
    return { id: draft.from?.id, nama_atp: name, total_alokasi_jp: draft.total, tujuan_pembelajaran: goals }
  }

  // The dialog closes only on success. After a failure it stays open with the draft, and the error
  // appears in the footer.
  const store = (content: Content) =>
    save.mutate(
      { guru_id: guruId, mapel_id: mapelId, fase, status: 'PUBLISHED', ...content },
      {
        onSuccess: () => {
          onSaved?.()
          onClose()
        },
      },
    )

  // Forgets the draft before the other subject or phase is chosen. Otherwise it would stay in the
  // form there, still tied to the flow it came from.
  const leaveFlow = (choose: () => void) =>
    guard(() => {
      setTyped(undefined)
      choose()
    })

  return (
    <Modal
      title="Penyusun ATP & Tujuan Pembelajaran (TP)"
      description="Setelah disimpan, TP otomatis muncul di pilihan 1-Klik Form Jurnal KBM"
      size="full"
      zIndex={zIndex}
      onClose={() => guard(onClose)}
    >
      <PlanningChoice planning={planning} guard={leaveFlow}>
        <div className="mb-4 grid items-end gap-x-4 gap-y-3 sm:grid-cols-[1fr_9rem_auto]">
          <AppInput
            label="Nama ATP"
            required
            value={draft.name}
            onChange={({ target }) => change({ name: target.value })}
          />
          <AppInput
            label="Total Alokasi JP"
            type="number"
            min={1}
            value={draft.total || ''}
            onChange={({ target }) => change({ total: Number(target.value) })}
          />
          <AppButton variant="outline" onClick={() => setPicking(true)}>
            <Library aria-hidden /> Pilih Template
          </AppButton>
        </div>
        <ol className="mb-3 grid gap-2">
          {draft.rows.map((row, i, rows) => (
            <GoalCard
              key={row.row}
              goal={row}
              number={i + 1}
              onChange={(goal) => change({ rows: rows.with(i, { ...row, ...goal }) })}
            >
              <IconButton
                small
                label={`Naikkan TP ${i + 1}`}
                icon={ArrowUp}
                disabled={i === 0}
                onClick={() => swap(i - 1)}
              />
              <IconButton
                small
                label={`Turunkan TP ${i + 1}`}
                icon={ArrowDown}
                disabled={i === rows.length - 1}
                onClick={() => swap(i)}
              />
              <IconButton
                small
                label={`Hapus TP ${i + 1}`}
                icon={Trash2}
                isOnce
                onClick={() => setRows(rows.toSpliced(i, 1))}
              />
            </GoalCard>
          ))}
        </ol>
        <AppButton variant="outline" onClick={() => setRows([...draft.rows, ...asRows([blankGoal(draft.rows)])])}>
          <Plus aria-hidden /> Tambah TP
        </AppButton>
        <ModalFooter>
          {save.error && (
            <AppAlert variant="destructive" size="sm" className="basis-full!">
              {errorText(save.error, 'Gagal menyimpan ATP')}
            </AppAlert>
          )}
          <p className="mr-auto self-center text-sm text-muted">
            {draft.rows.length} TP · {hoursOf(draft.rows)} dari {draft.total} JP
          </p>
          <SaveButton
            key={`${mapelId} ${fase} ${draft.from?.id}`}
            flow={draft.from}
            readFlow={async () => (await getAtpList({ guru_id: guruId, mapel_id: mapelId, fase }))[0]}
            finished={finished}
            isSaving={save.isPending}
            onSave={store}
          />
        </ModalFooter>
      </PlanningChoice>
      {isPicking && (
        <AtpTemplatePickerDialog
          defaultFase={fase}
          zIndex={zIndex && zIndex + 1}
          onSelect={(template) => void apply(template)}
          onClose={() => setPicking(false)}
        />
      )}
    </Modal>
  )
}

type SaveProps = {
  /** As it was when the typing began. */
  flow?: Atp
  /** As it is now. */
  readFlow: () => Promise<Atp | undefined>
  /**
   * Undefined where a check has failed; the user has been told by then.
   */
  finished: () => Content | undefined
  isSaving: boolean
  onSave: (content: Content) => void
}

/** Keeps what somebody else has changed in the flow meanwhile, or has written first. */
function SaveButton({ flow, readFlow, finished, isSaving, onSave }: SaveProps) {
  // Without a flow the base is `NONE`, so one that somebody else has written in the meantime is
  // compared with an empty flow.
  const shared = useSharedRecord<Stored, Content>(flow ?? NONE, contentOf, {
    // Finding nothing has two meanings. If there was a flow, it is gone, and undefined says so; if
    // there was none, things are as before, and `NONE` stands for that.
    readAgain: async () => (await readFlow()) ?? (flow ? undefined : NONE),
    // The first part of the path names the field: `nama_atp` is shown as "nama ATP".
    theirsAt: (_, [field]) => contentNames[field as keyof Content],
  })

  async function submit() {
    const typed = finished()
    if (!typed) return
    // The flow may have been read again before the first letter was typed.
    const whole = await shared.merge(typed, contentOf(flow ?? NONE))
    // Numbered once more, since merged goals may come from two sides. Nothing is sent when the
    // merge gives no result.
    if (whole) onSave({ ...whole, tujuan_pembelajaran: renumbered(whole.tujuan_pembelajaran) })
  }
  return (
    <AppButton isLoading={shared.isChecking || isSaving} onClick={() => void submit()}>
      Simpan ATP
    </AppButton>
  )
}

type CardProps = {
  goal: TujuanPembelajaran
  number: number
  onChange: (goal: Partial<TujuanPembelajaran>) => void
  children: React.ReactNode
}

function GoalCard({ goal, number, onChange, children }: CardProps) {
  // Binds one text field of the goal to an input. `name` serves as key for reading and for the
  // partial goal handed to `onChange`.
  const field = (name: 'kode_tp' | 'judul_materi' | 'deskripsi_tp') => ({
    value: goal[name],
    onChange: ({ target }: { target: { value: string } }) => onChange({ [name]: target.value }),
    onBlur: () => {
      const tidied = tidyGoal(goal)[name]
      // Reported only if tidying changes something. Otherwise merely passing through a field would
      // start a draft, and with it the question about discarding.
      if (tidied !== goal[name]) onChange({ [name]: tidied })
    },
  })
  return (
    <li
      aria-label={`TP ${number}`}
      className="grid items-start gap-x-3 gap-y-2 rounded-md border p-3 lg:grid-cols-[10rem_1fr_1.5fr_5rem]"
    >
      <div className="grid grid-cols-[auto_1fr] items-center gap-x-2 max-lg:grid-cols-[auto_1fr_auto]">
        <span className="font-semibold text-muted">{number}.</span>
        <AppInput aria-label="Kode TP" placeholder="Kode TP" {...field('kode_tp')} />
        <span className="flex lg:col-start-2 lg:mt-1">{children}</span>
      </div>
      <AppInput label="Materi Pokok" required placeholder="Contoh: Komponen Motor Bakar" {...field('judul_materi')} />
      <Textarea
        label="Capaian Pembelajaran (CP) / Indikator"
        rows={2}
        placeholder="Kompetensi yang diharapkan dikuasai peserta didik..."
        {...field('deskripsi_tp')}
      />
      <AppInput
        label="JP"
        type="number"
        min={1}
        max={99}
        value={goal.alokasi_jp || ''}
        onChange={({ target }) => onChange({ alokasi_jp: Number(target.value) })}
      />
    </li>
  )
}
