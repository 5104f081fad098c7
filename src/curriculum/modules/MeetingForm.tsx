/*
 * Edits one meeting: its topic and hours, the goals, the three blocks of steps, the slides and the
 * worksheet. The meeting itself lives in the parent; each edit is sent up as a function from the
 * old meeting to the new one. `TextList` handles the goals and the steps alike, while `Slides`
 * keeps only which slide is chosen and whether an upload is running. `inBlock` builds the changes
 * that lie inside `langkah_kbm`.
 */
import { Trash2 } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { errorText, resolveMediaUrl } from '@/core/request'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { AppInput, Textarea } from '@/ui/controls/AppInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { FileDrop } from '@/ui/controls/FileDrop'
import { Select } from '@/ui/controls/Select'

import { uploadBahanAjarImage } from './api'
import { MINUTES_PER_JP, stripMeetingPrefix } from './chapters'
import { getBahanAjarSlides, type MaterialSlide, type ModuleMeeting, type StepBlock } from './rules'
import { meetingLists } from './standardTexts'

type Change = (meeting: ModuleMeeting) => ModuleMeeting
/** Changes are functions: a picture arrives after more has been typed. */
type Props = { meeting: ModuleMeeting; onChange: (change: Change) => void }

/**
 * Copies each level on the way down, so the other two blocks and the untouched fields of the named
 * block survive. For example, `inBlock('inti', { kegiatan })` leaves the slides and the worksheet
 * as they were.
 */
const inBlock =
  (name: StepBlock, fields: Partial<ModuleMeeting['langkah_kbm']['inti']>): Change =>
  (old) => ({ ...old, langkah_kbm: { ...old.langkah_kbm, [name]: { ...old.langkah_kbm[name], ...fields } } })

export function MeetingForm({ meeting, onChange }: Props) {
  const { topik, alokasi_jp, langkah_kbm } = meeting
  const set = (fields: Partial<ModuleMeeting>) => onChange((old) => ({ ...old, ...fields }))
  // Gives both worksheet fields a string even when the meeting has no worksheet yet, so the inputs
  // stay controlled. Each edit writes the whole object back.
  const lkpd = { judul: '', petunjuk: '', ...langkah_kbm.inti.lkpd }
  // The minutes stored with a block when its steps are typed. The opening keeps its present value,
  // the closing gets 15, and the core gets the whole allocation less 30: for 2 JP that is 2 ×
  // `MINUTES_PER_JP` − 30.
  const minutes = {
    pendahuluan: langkah_kbm.pendahuluan.durasi_menit,
    inti: alokasi_jp * MINUTES_PER_JP - 30,
    penutup: 15,
  }
  // Only typing passes `isTyped` and so writes the minutes. Adding or removing a row, or loading
  // the standard texts, leaves the duration alone.
  const steps = (name: StepBlock) => (
    <TextList
      name={name}
      topik={topik}
      texts={langkah_kbm[name].kegiatan}
      onChange={(kegiatan, isTyped) =>
        onChange(inBlock(name, { kegiatan, ...(isTyped && { durasi_menit: minutes[name] }) }))
      }
    />
  )
  // The hours list runs to 12, or further when the meeting already has more: 14 JP gives 14
  // options, so the present value can be shown. Choosing hours also recomputes the meeting's total
  // minutes.
  return (
    <div className="space-y-4">
      <div className="grid grid-cols-[1fr_6rem] gap-3">
        <FieldFrame label="Topik Pertemuan">
          <AppInput value={topik} onChange={({ target }) => set({ topik: target.value })} />
        </FieldFrame>
        <FieldFrame label="Alokasi">
          <Select
            options={Array.from({ length: Math.max(12, alokasi_jp) }, (_, n) => ({
              value: n + 1,
              label: `${n + 1} JP`,
            }))}
            value={alokasi_jp}
            onChange={(hours) => set({ alokasi_jp: hours, durasi_menit: hours * MINUTES_PER_JP })}
          />
        </FieldFrame>
      </div>
      <TextList
        name="tujuan"
        topik={topik}
        texts={meeting.tujuan_pembelajaran}
        onChange={(tujuan_pembelajaran) => set({ tujuan_pembelajaran })}
      />
      {steps('pendahuluan')}
      {steps('inti')}
      <Slides meeting={meeting} onChange={onChange} />
      <FieldFrame label="Judul LKPD">
        <AppInput
          value={lkpd.judul}
          onChange={({ target }) => onChange(inBlock('inti', { lkpd: { ...lkpd, judul: target.value } }))}
        />
      </FieldFrame>
      <FieldFrame label="Petunjuk LKPD">
        <Textarea
          value={lkpd.petunjuk}
          onChange={({ target }) => onChange(inBlock('inti', { lkpd: { ...lkpd, petunjuk: target.value } }))}
        />
      </FieldFrame>
      {steps('penutup')}
    </div>
  )
}

type ListProps = {
  name: keyof typeof meetingLists
  topik: string
  texts: string[]
  /**
   * `isTyped` is true only for a change made in a text field, not for one made with a button.
   */
  onChange: (texts: string[], isTyped?: boolean) => void
}

function TextList({ name, topik, texts, onChange }: ListProps) {
  const { title, examples, further, remove, loaded, standard } = meetingLists[name]
  // An empty list is shown as one blank row, which is not stored until something changes. Typing
  // "a" then stores ["a"], and adding a row instead stores two blank ones.
  const rows = texts.length ? texts : ['']
  // Replaces the whole list, typed rows included. The topic goes in without its meeting prefix,
  // and one with nothing left is passed as undefined.
  function applyStandard() {
    onChange(standard(stripMeetingPrefix(topik) || undefined))
    toast.success(loaded, { icon: '✨' })
  }
  // Rows have no id and are keyed by position. `with` and `toSpliced` return copies, so the
  // parent's array is not mutated. A row can be deleted only while there are at least two. Rows
  // beyond the examples get a numbered placeholder.
  return (
    <fieldset className="min-w-0 space-y-2">
      <legend className="font-semibold">{title}</legend>
      {rows.map((text, n) => (
        <div key={n} className="flex items-center gap-2">
          {n + 1}.
          <AppInput
            aria-label={`${title} ${n + 1}`}
            placeholder={examples[n] ? `Contoh: ${examples[n]}` : `${further} ke-${n + 1}...`}
            value={text}
            onChange={({ target }) => onChange(rows.with(n, target.value), true)}
          />
          {rows.length > 1 && (
            <IconButton
              small
              label={`${remove} ${n + 1}`}
              title={remove}
              icon={Trash2}
              isOnce
              onClick={() => onChange(rows.toSpliced(n, 1))}
            />
          )}
        </div>
      ))}
      <div className="flex gap-2">
        <AppButton variant="outline" size="sm" onClick={() => onChange([...rows, ''])}>
          Tambah Baris
        </AppButton>
        <AppButton variant="outline" size="sm" onClick={applyStandard}>
          Teks Standar
        </AppButton>
      </div>
    </fieldset>
  )
}

function Slides({ meeting, onChange }: Props) {
  const slides = getBahanAjarSlides(meeting.langkah_kbm.inti)
  const [chosen, choose] = useState(0)
  const [isUploading, setUploading] = useState(false)
  // The choice outlives a change in the slides, so it may point past the end: with slide 4 chosen
  // and two slides present, the first is shown. The assertion on the next line relies on
  // `getBahanAjarSlides` giving at least one slide.
  const index = chosen < slides.length ? chosen : 0
  const slide = slides[index]!
  // The slides are read from the old meeting inside the change, not from this render, so text
  // typed during an upload is kept.
  const rewrite = (change: (slides: MaterialSlide[]) => MaterialSlide[]) =>
    onChange((old) => {
      // `teks_bacaan` is rewritten as the first slide with every change, which keeps the two
      // fields in step.
      const materi_slides = change(getBahanAjarSlides(old.langkah_kbm.inti))
      return inBlock('inti', { materi_slides, teks_bacaan: materi_slides[0] })(old)
    })
  // The index is the one from the render that made this function. An upload therefore writes to
  // the position where it began, even if another slide is chosen meanwhile. This is why the delete
  // button is disabled during an upload: removing a slide would shift the positions.
  const set = (fields: Partial<MaterialSlide>) =>
    rewrite((all) => all.map((one, n) => (n === index ? { ...one, ...fields } : one)))

  function add() {
    rewrite((all) => [
      ...all,
      { judul: `Materi Pokok: Bagian ${all.length + 1}`, paragraf: ['Tuliskan uraian sub-materi lanjutan di sini...'] },
    ])
    // The old length is the index of the new slide: with two slides, index 2 is chosen, which is
    // shown as slide 3.
    choose(slides.length)
    toast.success(`Slide Materi ${slides.length + 1} berhasil ditambahkan!`, { icon: '📄' })
  }
  function remove() {
    if (slides.length === 1) return void toast.error('Minimal harus ada 1 slide materi pokok!')
    rewrite((all) => all.toSpliced(index, 1))
    // Moves to the slide before the deleted one, or stays at the first when that was deleted.
    choose(Math.max(0, index - 1))
    toast.success('Slide materi berhasil dihapus!')
  }
  async function upload(file: File) {
    // Type and size are checked before anything is sent. Exactly 5 MiB (5,242,880 bytes) still
    // passes.
    if (!file.type.startsWith('image/'))
      return void toast.error('Hanya berkas gambar (JPG, PNG, WebP, GIF) yang diperbolehkan!')
    if (file.size > 5 * 1024 * 1024) return void toast.error('Ukuran berkas gambar maksimal 5MB!')
    // The id lets the success or error message take the place of the loading one, which would
    // otherwise stay.
    const id = toast.loading('Mengunggah gambar ke Storage Engine...')
    setUploading(true)
    try {
      set({ gambar_url: await uploadBahanAjarImage(file) })
      toast.success('Gambar berhasil disimpan ke storage!', { id, icon: '🖼️' })
    } catch (error) {
      toast.error(errorText(error, 'Gagal mengunggah gambar'), { id })
    }
    // Reached after success and failure alike, since the catch above does not rethrow.
    setUploading(false)
  }

  // Each line of the text area is one entry of `paragraf`: two lines give two entries, and a
  // cleared field gives one empty entry. Removing the picture brings the file drop back but leaves
  // the caption in the slide.
  return (
    <fieldset className="min-w-0 space-y-3">
      <legend className="font-semibold">Slide Materi</legend>
      <div className="flex items-center gap-2">
        <Select
          aria-label="Slide"
          options={slides.map((_, value) => ({ value, label: `Slide ${value + 1}` }))}
          value={index}
          onChange={choose}
        />
        <AppButton variant="outline" onClick={add}>
          Tambah Slide
        </AppButton>
        <IconButton label={`Hapus slide ${index + 1}`} icon={Trash2} isOnce disabled={isUploading} onClick={remove} />
      </div>
      <FieldFrame label="Judul Slide">
        <AppInput value={slide.judul} onChange={({ target }) => set({ judul: target.value })} />
      </FieldFrame>
      <FieldFrame label="Uraian Materi" hint="Satu baris menjadi satu paragraf.">
        <Textarea
          rows={5}
          value={slide.paragraf?.join('\n')}
          onChange={({ target }) => set({ paragraf: target.value.split('\n') })}
        />
      </FieldFrame>
      {slide.gambar_url ? (
        <div className="flex items-end gap-3">
          <img
            src={resolveMediaUrl(slide.gambar_url)}
            alt="Diagram Materi"
            className="size-20 rounded-lg object-cover"
          />
          <FieldFrame label="Keterangan Gambar" className="grow">
            <AppInput
              value={slide.gambar_caption ?? ''}
              onChange={({ target }) => set({ gambar_caption: target.value })}
            />
          </FieldFrame>
          <IconButton label="Hapus gambar" icon={Trash2} onClick={() => set({ gambar_url: undefined })} />
        </div>
      ) : (
        <FileDrop
          fileLabel="Gambar slide"
          title="Tambahkan gambar"
          accept="image/*"
          disabled={isUploading}
          onPick={(file) => void upload(file)}
        />
      )}
    </fieldset>
  )
}
