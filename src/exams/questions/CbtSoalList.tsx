/*
 * Lists a bank's questions in a dialog and swaps the one being edited for the editor, in its place
 * in the list. The questions come from a query, while `editing` holds which one is open and
 * `isUnsaved` what the editor last reported. Closing the dialog or opening another question goes
 * through `leaveEditor`, which asks before unsaved text is lost. Deleting, clearing and importing
 * start here as well, but importing is done by a dialog of its own.
 */
import { useQuery } from '@tanstack/react-query'
import { FileQuestion, Pencil, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'

import { cbtApi } from '@/exams/api'
import { unitsByName } from '@/exams/banks/rules'
import { cbtQueries } from '@/exams/queries'
import type { BankSoal, Soal } from '@/exams/rules'
import { useCbtWrite } from '@/exams/writes'
import { guruMapelQueries } from '@/teachers/assignments/queries'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { useConfirm } from '@/ui/dialog/Confirm'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Badge } from '@/ui/feedback/Badge'
import { Notice, Reading } from '@/ui/feedback/Feedback'

import { CbtOptionsRenderer } from './CbtOptionsRenderer'
import { CbtQuestionStimulus } from './CbtQuestionStimulus'
import { CbtSoalEditor } from './CbtSoalEditor'
import { PuzzleWorkbench } from './PuzzleWorkbench'

/**
 * With `readOnly` the questions can be read, but the ways to edit, delete, add and import are not
 * offered.
 */
type Props = { bank: BankSoal; readOnly?: boolean; onClose: () => void }

/** A bank's questions, as students will see them. One at a time opens as the editor. */
export default function CbtSoalList({ bank, readOnly, onClose }: Props) {
  const confirm = useConfirm()
  const query = useQuery(cbtQueries.questions(bank.id))
  // Teaching units hang on the assignments for the bank's subject and semester, so they are
  // gathered from all matching rows. A bank without a semester passes undefined in place of null.
  const taught = useQuery(
    guruMapelQueries.list({ mapel_id: bank.mapel_id, semester_id: bank.semester_id ?? undefined }),
  )
  const units = taught.data?.flatMap((row) => row.UnitPengajaran) ?? []
  const questions = query.data ?? []
  // Goes by the highest number, not by the count: 1, 2 and 5 lead to 6. The extra 0 makes an empty
  // bank start at 1, where `Math.max()` without arguments would give minus infinity.
  const nextNumber = Math.max(0, ...questions.map(({ nomor_urut }) => nomor_urut)) + 1
  // Undefined means that no editor is open. A stored question is kept here as it was when opened,
  // so it outlives its removal from the query's list.
  const [editing, edit] = useState<Soal | 'new'>()
  const [isUnsaved, setUnsaved] = useState(false)
  const [isImporting, setImporting] = useState(false)

  async function deleteOne({ id }: Soal) {
    await cbtApi.deleteSoal(id)
    // Closes the editor only if it shows the deleted question. The state is read after the
    // request, since another question may have been opened in the meantime.
    edit((now) => (now !== 'new' && now?.id === id ? undefined : now))
  }
  const remove = useRowAction(
    useCbtWrite('questions', deleteOne, {
      done: 'Soal berhasil dihapus',
      failed: 'Gagal menghapus soal',
    }),
    ({ id }) => ({
      title: `Hapus Soal #${questions.findIndex((soal) => soal.id === id) + 1}?`,
      message: 'Soal ini akan dihapus permanen dari bank soal.',
      confirmText: 'Ya, Hapus',
      style: 'danger',
    }),
  )
  const clear = useRowAction(
    useCbtWrite('questions', ({ id }: BankSoal) => cbtApi.clearAllSoal(id), {
      done: 'Semua soal berhasil dihapus',
      failed: 'Gagal menghapus soal',
    }),
    () => ({
      title: 'Hapus Semua Soal?',
      message: `${questions.length} soal akan dihapus permanen dari bank soal ini.`,
      confirmText: 'Ya, Hapus Semua',
      style: 'danger',
    }),
  )

  // What a colleague has deleted meanwhile stays open while it holds unsaved text: it can still be saved as a copy.
  const edited = editing === 'new' ? undefined : editing
  // False for a new question, too, as no id equals undefined.
  const isThere = questions.some(({ id }) => id === edited?.id)
  // A vanished question is put back by its number: number 3 goes in at index 2, before what now
  // stands there. `toSpliced` returns a new array, so the query's cached list is not changed.
  const shown = edited && isUnsaved && !isThere ? questions.toSpliced(edited.nomor_urut - 1, 0, edited) : questions
  // Looks at `shown` and not just at `editing`. A question that was deleted elsewhere and holds no
  // unsaved text is no longer in the list; its editor is gone, and the footer has to come back.
  const isEditing = editing === 'new' || shown.some(({ id }) => id === edited?.id)
  // Runs `next` at once when nothing is unsaved, otherwise after the user agrees. On a refusal
  // nothing happens, so the editor and its text stay.
  async function leaveEditor(next: () => void) {
    const question = {
      title: 'Tinggalkan editor soal?',
      message: 'Perubahan yang belum disimpan akan hilang.',
      confirmText: 'Tinggalkan',
    }
    if (!isUnsaved || (await confirm(question))) next()
  }

  // Offers the active units. The ids already used by this question and the others go along
  // separately, because such a unit may have become inactive since.
  const unitsFor = (soal?: Soal) =>
    unitsByName(
      units.filter(({ is_active }) => is_active),
      [soal, ...questions].map((one) => one?.unit_pengajaran_id),
    )
  // Common to the editor of a stored question and that of a new one.
  const editor = {
    bankSoalId: bank.id,
    // 'add-next' opens an empty editor and any other way closes it. If 'new' is open already, the
    // state does not change and the same editor stays mounted, which is why it empties itself.
    onSaved: (way: string) => edit(way === 'add-next' ? 'new' : undefined),
    onCancel: () => edit(undefined),
    onUnsaved: setUnsaved,
  }
  // Binary fractions do not add up exactly: 0.1 and 0.2 give 0.30000000000000004. The description
  // rounds to two places and shows 0,3.
  const points = questions.reduce((sum, { bobot }) => sum + bobot, 0)
  return (
    <Modal
      title={bank.judul}
      description={
        query.data &&
        `${bank.kode_bank} • ${questions.length} soal • ${points.toLocaleString('id-ID', { maximumFractionDigits: 2 })} poin`
      }
      size="5xl"
      onClose={() => void leaveEditor(onClose)}
    >
      {!query.data && <Reading query={query} name="Butir soal" />}
      {query.data?.length === 0 && editing !== 'new' && (
        <Notice
          icon={FileQuestion}
          title="Belum ada butir soal"
          text={!readOnly && 'Tulis soal satu per satu, atau impor dari dokumen.'}
        />
      )}
      <div className="-mx-4 divide-y">
        {shown.map((soal, n) =>
          soal.id === edited?.id ? (
            <CbtSoalEditor
              key={soal.id}
              {...editor}
              soal={soal}
              availableUnits={unitsFor(soal)}
              nomorUrut={n + 1}
              onDelete={() => remove.run(soal)}
            />
          ) : (
            <Preview
              key={soal.id}
              soal={soal}
              number={n + 1}
              unit={units.find(({ id }) => id === soal.unit_pengajaran_id)?.nama_unit}
              onEdit={readOnly ? undefined : () => void leaveEditor(() => edit(soal))}
              onDelete={() => remove.run(soal)}
            />
          ),
        )}
        {editing === 'new' && <CbtSoalEditor {...editor} availableUnits={unitsFor()} nomorUrut={nextNumber} />}
      </div>
      {!readOnly && query.data && !isEditing && (
        <ModalFooter>
          {questions.length > 0 && (
            <AppButton variant="remove" className="sm:mr-auto" onClick={() => clear.run(bank)}>
              Hapus Semua
            </AppButton>
          )}
          <AppButton variant="outline" onClick={() => setImporting(true)}>
            Impor Soal
          </AppButton>
          <AppButton onClick={() => edit('new')}>
            <Plus aria-hidden /> Tambah Soal
          </AppButton>
        </ModalFooter>
      )}
      {isImporting && (
        <PuzzleWorkbench bankSoalId={bank.id} startNumber={nextNumber} onClose={() => setImporting(false)} />
      )}
    </Modal>
  )
}

/**
 * Without `onEdit` the delete button is missing as well, although `onDelete` is always given.
 */
type PreviewProps = { soal: Soal; number: number; unit?: string; onEdit?: () => void; onDelete: () => void }

/**
 * The whole card reacts to a press as a shortcut to the editor; the pencil button does the same
 * for the keyboard.
 */
const Preview = ({ soal, number, unit, onEdit, onDelete }: PreviewProps) => (
  <div
    role="presentation"
    className="group grid gap-2 p-4"
    onClick={({ target, currentTarget }) => {
      const pressed = target as HTMLElement
      // React passes events up the component tree even out of a portal, so a press may come from
      // an element outside this card's DOM; `contains` sorts those out. Presses on an enabled
      // button, or on an icon inside it, are left to that button.
      if (currentTarget.contains(pressed) && !pressed.closest('button:enabled')) onEdit?.()
    }}
  >
    <div className="flex flex-wrap items-center gap-2">
      <Badge variant="primary">{number}</Badge>
      <h3 className="font-semibold">Soal #{number}</h3>
      {unit && <Badge variant="info">Unit: {unit}</Badge>}
      <span className="mr-auto text-sm text-muted">{soal.bobot} Poin</span>
      {onEdit && (
        <>
          <span className="hidden text-sm text-muted lg:group-hover:inline">(Klik untuk edit langsung)</span>
          <IconButton small icon={Pencil} title="Edit Soal" label={`Edit Soal Nomor ${number}`} onClick={onEdit} />
          <IconButton small icon={Trash2} title="Hapus Soal" label={`Hapus Soal Nomor ${number}`} onClick={onDelete} />
        </>
      )}
    </div>
    <CbtQuestionStimulus
      content={soal.konten_pertanyaan}
      imageUrl={soal.gambar_stimulus_url}
      imageAlt={`Stimulus Soal No ${soal.nomor_urut}`}
    />
    <CbtOptionsRenderer
      readOnly
      modeContext="preview"
      options={soal.opsi_jawaban_json}
      kunciJawaban={soal.kunci_jawaban}
    />
    {soal.pembahasan && (
      <p className="rounded-md bg-sunken p-3 text-sm whitespace-pre-line">
        <b>Pembahasan:</b> <span dir="auto">{soal.pembahasan}</span>
      </p>
    )}
  </div>
)
