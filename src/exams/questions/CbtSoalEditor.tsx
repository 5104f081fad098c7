/*
 * Edits one multiple-choice question as a local draft, from typing, pasting and uploads to the
 * write on the server. Fields, option rows and uploads all change `draft`, and a second copy,
 * `clean`, tells whether anything is unsaved. Saving runs in a fixed order: the draft is checked,
 * merged with the stored question unless it becomes a copy, and then written. After that the
 * caller hears through `onSaved` whether to go on with a next question.
 */
import { ImagePlus, Plus } from 'lucide-react'
import { useEffect, useRef, useState, type ClipboardEvent } from 'react'
import toast from 'react-hot-toast'
import { z } from 'zod'

import { isSame } from '@/core/edits'
import { inList } from '@/core/records'
import { toastWarning } from '@/core/toasts'
import { cbtApi } from '@/exams/api'
import type { OpsiJawaban, Soal } from '@/exams/rules'
import { useCbtWrite } from '@/exams/writes'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput, Textarea } from '@/ui/controls/AppInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { FileButton } from '@/ui/controls/FileButton'
import { Select } from '@/ui/controls/Select'
import { decimalComma } from '@/ui/controls/typedNumbers'
import { useUnsaved } from '@/ui/dialog/Unsaved'
import { useSharedRecord } from '@/ui/form/useSharedRecord'

import { CbtQuestionStimulus } from './CbtQuestionStimulus'
import { uploadOptionImages, uploadStimulus } from './images'
import { OptionRow } from './OptionRow'
import { emptyImportOptions, isFilled, LETTERS, parseSoalText, reletter, spreadOptions } from './rules'
import { isImage, isText, warnOfPowers } from './transfers'

/**
 * Used twice: by the schema for a letter that no option can have, and by `complaintAbout` for a
 * letter that has no row in this draft.
 */
const noKey = 'Kunci jawaban harus salah satu opsi yang tersedia'

/**
 * Checks the payload, not the draft, so the numbers arrive converted. An emptied number field
 * becomes 0 through `Number('')` and fails the minimum with its own message.
 */
const soalFormSchema = z.object({
  nomor_urut: z.number().int('Nomor urut harus bilangan bulat').min(1, 'Nomor urut minimal 1'),
  konten_pertanyaan: z.string(),
  bobot: z.number().min(0.1, 'Bobot minimal 0.1'),
  kunci_jawaban: z.enum(LETTERS, noKey),
})

/**
 * Builds the form's state from a stored question, from a few values carried over, or from nothing.
 * Number and weight are kept as text, so that a half-typed value such as "1." is not rewritten
 * under the cursor. A missing or zero `nomor_urut` falls back to `number`, while a weight falls
 * back to 1 only when it is null or undefined.
 */
const draftOf = (number: number, soal?: Partial<Soal>) => ({
  nomor_urut: String(soal?.nomor_urut || number),
  unit_pengajaran_id: soal?.unit_pengajaran_id ?? '',
  konten_pertanyaan: soal?.konten_pertanyaan ?? '',
  gambar_stimulus_url: soal?.gambar_stimulus_url ?? null,
  bobot: String(soal?.bobot ?? 1),
  // An imported question may have gaps in its letters.
  ...reletter(soal?.opsi_jawaban_json ?? emptyImportOptions(), soal?.kunci_jawaban ?? 'A'),
  pembahasan: soal?.pembahasan ?? '',
})

type Draft = ReturnType<typeof draftOf>

/**
 * Turns the draft's text back into what the server gets: numbers, and null for a blank unit or
 * explanation. The stock sentence stands in for a blank question, which `complaintAbout` lets
 * through only when there is a picture.
 */
const payloadOf = (draft: Draft) => ({
  ...draft,
  nomor_urut: Number(draft.nomor_urut),
  unit_pengajaran_id: draft.unit_pengajaran_id || null,
  jenis_soal: 'PG' as const,
  konten_pertanyaan: draft.konten_pertanyaan.trim() || 'Perhatikan gambar berikut:',
  bobot: Number(draft.bobot),
  pembahasan: draft.pembahasan.trim() || null,
})

/**
 * Returns the first kind of complaint, or undefined when the draft can be saved. The blank
 * question is looked for in the draft itself, because `payloadOf` would already have filled it
 * with the stock sentence.
 */
function complaintAbout(draft: Draft) {
  if (!draft.konten_pertanyaan.trim() && !draft.gambar_stimulus_url) {
    return 'Isi teks pertanyaan atau sisipkan gambar soal terlebih dahulu'
  }
  const { error } = soalFormSchema.safeParse(payloadOf(draft))
  if (error) return error.issues.map(({ message }) => message).join(', ')
  // Names all the rows lacking content at once: with B and D empty, the message begins "Opsi B,
  // D".
  const empty = draft.opsi_jawaban_json.filter((option) => !isFilled(option)).map(({ kode }) => kode)
  if (empty.length) return `Opsi ${empty.join(', ')} belum diisi teks atau gambar`
  // The schema accepts a letter as such; here it must also belong to one of the rows.
  return draft.opsi_jawaban_json.some(({ kode }) => kode === draft.kunci_jawaban) ? undefined : noKey
}

type Props = {
  bankSoalId: string
  soal?: Soal
  /**
   * The number for a question that has none yet; a stored number goes before it.
   */
  nomorUrut: number
  /**
   * When empty, the unit field is not shown.
   */
  availableUnits: { id: string; nama_unit: string }[]
  /**
   * A saved copy is reported as 'stay', too.
   */
  onSaved: (way: 'add-next' | 'stay') => void
  onCancel: () => void
  /** Told whether something is written that is not saved. */
  onUnsaved?: (isUnsaved: boolean) => void
  onDelete?: () => void
}

/** Writes or changes one multiple-choice question. */
export function CbtSoalEditor({ bankSoalId, soal, nomorUrut, availableUnits, onSaved, onCancel, ...props }: Props) {
  const { onUnsaved, onDelete } = props
  // Read from `soal` on the first render only. A later `soal` prop does not replace what is being
  // typed; newer stored values come in through `shared.merge` when saving.
  const [draft, setDraft] = useState(() => draftOf(nomorUrut, soal))
  // The draft as it was when the form was opened or last emptied, against which `isUnsaved`
  // compares.
  const [clean, setClean] = useState(draft)
  // Reading again fetches the bank's whole list and picks this question out by its id, so it needs
  // a stored `soal`.
  const shared = useSharedRecord(soal, (now) => draftOf(nomorUrut, now), {
    readAgain: () => inList(() => cbtApi.getSoalList(bankSoalId))(soal!.id),
  })
  const [isUploadingStimulus, setUploadingStimulus] = useState(false)
  // The row at which the running upload began. Row 0 is a valid value, hence the comparisons with
  // undefined. Rows cannot be removed meanwhile: the pictures are placed by row number, and a
  // removal would shift them to the wrong option.
  const [uploading, setUploading] = useState<number>()
  const question = useRef<HTMLTextAreaElement>(null)
  useEffect(() => question.current?.focus(), [])
  // Rows can be taken away down to two and added up to five. Removing one passes the rest through
  // `reletter` together with the key, as letters and key have to change in one step.
  const options = draft.opsi_jawaban_json
  // Works on the latest state, not on the draft of this render, so an upload that ends late keeps
  // what was typed in the meantime.
  const change = (changes: Partial<Draft>) => setDraft((now) => ({ ...now, ...changes }))
  // Lays the changes over the rows one by one, beginning at `from`: two changes from row 1 concern
  // rows 1 and 2. An empty change just past the last row is how "Tambah Opsi" adds one.
  const spread = (from: number, changes: Partial<OpsiJawaban>[]) =>
    setDraft((now) => ({ ...now, opsi_jawaban_json: spreadOptions(now.opsi_jawaban_json, from, changes) }))
  const typed = (field: 'nomor_urut' | 'bobot' | 'konten_pertanyaan' | 'pembahasan') => ({
    value: draft[field],
    onChange: (event: { target: { value: string } }) => change({ [field]: event.target.value }),
  })

  async function takeStimulus(file: File) {
    setUploadingStimulus(true)
    const url = await uploadStimulus(file)
    // Without an address the picture that was there stays.
    if (url) change({ gambar_stimulus_url: url })
    setUploadingStimulus(false)
  }

  // Several files fill several options. Three files picked at row 1 give three addresses, meant
  // for rows 1, 2 and 3.
  async function takeImages(files: File[], from: number) {
    setUploading(from)
    const urls = await uploadOptionImages(files, from)
    if (urls)
      spread(
        from,
        urls.map((gambar_url) => ({ gambar_url })),
      )
    setUploading(undefined)
  }

  // Decides between a picture, a complete question and ordinary text. Ordinary text is left to the
  // browser, which inserts it at the cursor.
  function paste(event: ClipboardEvent) {
    const clipboard = event.clipboardData
    // Text goes before pictures: a clipboard that counts as text is not searched for an image
    // file.
    const image = isText(clipboard) ? undefined : [...clipboard.files].find(isImage)
    const parsed = parseSoalText(clipboard.getData('text/plain'))
    if (image || parsed?.isFullQuestion) event.preventDefault()
    if (image) return void takeStimulus(image)
    warnOfPowers(clipboard)
    if (parsed?.isFullQuestion) {
      // Replaces question and options as a whole, starting from an empty list so that no row of
      // the former question is left over. A key or explanation that the text lacks keeps its
      // present value; number, weight, unit and picture are not touched.
      change({
        konten_pertanyaan: parsed.question,
        opsi_jawaban_json: spreadOptions([], 0, parsed.options),
        kunci_jawaban: parsed.kunciJawaban ?? draft.kunci_jawaban,
        pembahasan: parsed.pembahasan ?? draft.pembahasan,
      })
      if (parsed.isUnclear) toastWarning('Opsi atau kunci dalam teks tidak jelas. Periksa keduanya.')
    }
  }

  // The draft is handed over as a variable because it is the merged one, which can differ from the
  // `draft` in state. The returned text becomes the success message.
  const write = useCbtWrite(
    'questions',
    async ({ isCopy, draft }: { isCopy: boolean; draft: Draft }) => {
      const body = payloadOf(draft)
      if (soal && !isCopy) {
        await cbtApi.updateSoal(soal.id, body)
        return `Soal #${body.nomor_urut} disimpan`
      }
      // `Number(true)` is 1: a copy of question 4 is created as 5, while a new question 4 stays 4.
      const nomor_urut = body.nomor_urut + Number(isCopy)
      await cbtApi.createSoal(bankSoalId, { ...body, nomor_urut })
      return isCopy ? `Soal berhasil diduplikasi ke #${nomor_urut}` : `Soal #${nomor_urut} ditambahkan`
    },
    { done: (text) => text, failed: 'Gagal menyimpan butir soal' },
  )

  const isUnsaved = !isSame(draft, clean)
  useUnsaved(isUnsaved, write.isPending)
  // The cleanup reports false when the editor closes; otherwise the caller would go on believing
  // that unsaved text is open.
  useEffect(() => {
    onUnsaved?.(isUnsaved)
    return () => onUnsaved?.(false)
  }, [isUnsaved, onUnsaved])

  // Empties the form for the next question, keeping unit and weight: after number 7 with weight 2
  // comes number 8 with weight 2. It is needed for a new question because the editor may stay
  // mounted, and its state would then still hold the saved text. Setting `clean` to the same
  // object makes the empty form count as unchanged.
  function startNext() {
    const { nomor_urut, unit_pengajaran_id, bobot } = payloadOf(draft)
    const next = draftOf(nomor_urut + 1, { unit_pengajaran_id, bobot })
    setDraft(next)
    setClean(next)
    // Looks the field up when the timer fires, not before, and does nothing if the editor has been
    // closed by then.
    setTimeout(() => {
      question.current?.closest('section')?.scrollIntoView?.({ behavior: 'smooth', block: 'nearest' })
      question.current?.focus()
    }, 60)
  }

  async function save(way: 'stay' | 'add-next' | 'duplicate') {
    const complaint = complaintAbout(draft)
    if (complaint) return void toast.error(complaint)
    const isCopy = way === 'duplicate'
    // A copy becomes a record of its own and overwrites nothing, so there is nothing to merge.
    // Otherwise a merge without a result ends the save, and the draft stays as it is.
    const merged = isCopy ? draft : await shared.merge(draft)
    if (!merged) return
    write.mutate(
      { isCopy, draft: merged },
      {
        // Runs after a successful write only, so a failed one leaves the form and its text in
        // place. A stored question is not emptied here: 'add-next' passes to the caller, who opens
        // the new one.
        onSuccess: () => {
          if (way === 'add-next' && !soal) startNext()
          onSaved(way === 'add-next' ? way : 'stay')
        },
      },
    )
  }

  // Saving waits for uploads, because a picture's address enters the draft only when its upload
  // has ended.
  const saving = {
    isLoading: shared.isChecking || write.isPending,
    disabled: isUploadingStimulus || uploading !== undefined,
  }
  return (
    <section aria-label="Editor soal" className="grid gap-3 border-l-4 border-l-pick p-4">
      <div className="grid grid-cols-2 gap-3 sm:grid-cols-4">
        <AppInput label="Nomor" type="number" min={1} {...typed('nomor_urut')} />
        <AppInput label="Bobot" type="number" min={0.1} step="any" {...decimalComma} {...typed('bobot')} />
        {availableUnits.length > 0 && (
          <FieldFrame label="Unit Pengajaran" className="col-span-2">
            <Select
              value={draft.unit_pengajaran_id}
              onChange={(unit_pengajaran_id) => change({ unit_pengajaran_id })}
              options={[
                { value: '', label: 'Tanpa unit' },
                ...availableUnits.map(({ id, nama_unit }) => ({ value: id, label: nama_unit })),
              ]}
            />
          </FieldFrame>
        )}
      </div>
      <Textarea
        ref={question}
        dir="auto"
        label="Pertanyaan"
        rows={3}
        placeholder="Ketik pertanyaan, atau tempel soal lengkap beserta opsi dan kuncinya"
        onPaste={paste}
        {...typed('konten_pertanyaan')}
      />
      {draft.gambar_stimulus_url && <CbtQuestionStimulus imageUrl={draft.gambar_stimulus_url} />}
      <div className="flex gap-2">
        <FileButton
          variant="outline"
          size="sm"
          icon={ImagePlus}
          fileLabel="Gambar soal"
          accept="image/*"
          isLoading={isUploadingStimulus}
          onPick={(file) => void takeStimulus(file)}
        >
          Sisipkan Gambar
        </FileButton>
        {draft.gambar_stimulus_url && (
          <AppButton variant="remove" size="sm" onClick={() => change({ gambar_stimulus_url: null })}>
            Hapus Gambar
          </AppButton>
        )}
      </div>
      {options.map((option, index) => (
        <OptionRow
          key={option.kode}
          {...{ option, index, uploading }}
          isKey={option.kode === draft.kunci_jawaban}
          onKey={() => change({ kunci_jawaban: option.kode })}
          onChange={(changes) => spread(index, changes)}
          onImages={(files) => void takeImages(files, index)}
          onRemove={
            options.length > 2 && uploading === undefined
              ? () =>
                  change(
                    reletter(
                      options.filter((other) => other !== option),
                      draft.kunci_jawaban,
                    ),
                  )
              : undefined
          }
        />
      ))}
      {options.length < 5 && (
        <AppButton
          variant="ghost"
          size="sm"
          className="justify-self-start"
          onClick={() => spread(options.length, [{}])}
        >
          <Plus aria-hidden /> Tambah Opsi
        </AppButton>
      )}
      <Textarea dir="auto" label="Pembahasan (opsional)" rows={2} {...typed('pembahasan')} />
      <div className="flex flex-wrap justify-end gap-2">
        {onDelete && (
          <AppButton variant="remove" className="mr-auto" onClick={onDelete}>
            Hapus
          </AppButton>
        )}
        <AppButton variant="ghost" onClick={onCancel}>
          Batal
        </AppButton>
        {soal && (
          <AppButton variant="outline" {...saving} onClick={() => void save('duplicate')}>
            Simpan sebagai Salinan
          </AppButton>
        )}
        <AppButton variant="outline" {...saving} onClick={() => void save('add-next')}>
          Simpan & Tambah
        </AppButton>
        <AppButton {...saving} onClick={() => void save('stay')}>
          Simpan Soal
        </AppButton>
      </div>
    </section>
  )
}
