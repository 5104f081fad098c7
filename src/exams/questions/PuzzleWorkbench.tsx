/*
 * Turns pasted text, a text file or a Google Form into editable question cards and imports the
 * chosen ones into one question bank. Each source ends in take, which replaces the whole list and
 * keeps a second copy as the state last read, so that later corrections can be noticed. Only cards
 * that are both selected and ready are sent; after a success they leave the list, and the dialog
 * closes when no others remain. A card's number comes from its place in the list, counted from a
 * start that stays fixed while an import's outcome is unknown.
 */
import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { isSame } from '@/core/edits'
import { readTextFile } from '@/core/files'
import { errorText, isRefusal } from '@/core/request'
import { cbtApi } from '@/exams/api'
import type { SoalBody } from '@/exams/rules'
import { useCbtWrite } from '@/exams/writes'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput, Textarea } from '@/ui/controls/AppInput'
import { Checkbox } from '@/ui/controls/Checkbox'
import { FileButton } from '@/ui/controls/FileButton'
import { useConfirm } from '@/ui/dialog/Confirm'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useUnsaved } from '@/ui/dialog/Unsaved'

import { PuzzleCardView } from './PuzzleCardView'
import {
  cardsOfForm,
  doubtOf,
  importItemOf,
  isFilled,
  isImportCardReady,
  mergeCards,
  parseSoalDocument,
  type PuzzleCard,
} from './rules'
import { warnOfPowers } from './transfers'

type Props = { bankSoalId: string; startNumber: number; onClose: () => void }

/** Turns a document or an online form into cards, which are checked and then imported together. */
export function PuzzleWorkbench({ bankSoalId, startNumber: nextNumber, onClose }: Props) {
  const confirm = useConfirm()
  /** What was sent and not answered may be in the bank, and moves its next number. Sent again it keeps its own. */
  const [sentFrom, setSentFrom] = useState<number>()
  // Say three cards went out from 11 without an answer and the prop has since moved to 14: the
  // retry still counts from 11, or its items would not match those already stored.
  const startNumber = sentFrom ?? nextNumber
  const [text, setText] = useState('')
  const [url, setUrl] = useState('')
  const [source, setSource] = useState('')
  const [cards, setCards] = useState<PuzzleCard[]>([])
  // The baseline for noticing edits. It begins as the same empty array as cards and afterwards
  // changes only in take.
  const [asRead, setAsRead] = useState(cards)
  // Worked out anew on each render, so the button's count follows every edit. A selected card that
  // is not ready is left out and stays in the list after the import.
  const taken = cards.filter((card) => card.selected && isImportCardReady(card))
  const doubts = cards.map(doubtOf)
  // The empty array drops a card without doubt. With a start of 11 and doubts at places 0 and 2,
  // this gives 11 and 13, the numbers shown on those cards.
  const doubtful = doubts.flatMap((doubt, n) => (doubt ? startNumber + n : []))

  /** What was corrected by hand is not replaced unasked. */
  async function take(read: PuzzleCard[], from: string) {
    const question = {
      title: 'Ganti kartu yang ada?',
      message: `${cards.length} kartu beserta perubahannya akan diganti dengan hasil baca yang baru.`,
      confirmText: 'Ya, Ganti',
    }
    // The dialog opens only when cards exist and differ from the last reading. The false tells the
    // form's handler to skip its success toast.
    if (cards.length && !isSame(cards, asRead) && !(await confirm(question))) return false
    // Cards and baseline get the same array, so a fresh reading counts as unedited.
    setCards(read)
    setAsRead(read)
    setSource(from)
    return true
  }

  function readText(given: string) {
    const read = parseSoalDocument(given, startNumber)
    // Text without any options still yields cards, with empty options, so counting cards would
    // prove nothing. One filled option in one card is enough to go on; otherwise the present cards
    // stay as they are.
    if (!read.cards.some((card) => card.opsi_jawaban_json.some(isFilled))) {
      return void toast.error('Tidak ada soal pilihan ganda yang ditemukan dalam teks ini.')
    }
    const found = `${read.rawBlocks.length} blok, ${read.detectedKeysCount} kunci terdeteksi (selebihnya diisi A)`
    void take(read.cards, `Teks: ${found}`)
  }

  const form = useMutation({
    mutationFn: cbtApi.parseGoogleForm,
    onSuccess: async (read) => {
      if (!read?.items?.length) return void toast.error('Tidak ada soal pilihan ganda dalam formulir ini.')
      // The mutation stays pending until this promise settles, so the scan button keeps its
      // loading state while the user is being asked.
      if (!(await take(cardsOfForm(read, startNumber), `Google Form: ${read.title || 'Preview Form'}`)))
        return undefined
      return void toast.success(`Berhasil mengekstrak ${read.items.length} soal ke Puzzle Workbench.`)
    },
    onError: (error) => toast.error(errorText(error, 'Gagal memindai Google Form')),
  })

  const write = useCbtWrite(
    'questions',
    async ({ sent, isAgain }: { sent: PuzzleCard[]; isAgain: boolean }) => {
      // Counted over the cards sent, not over the whole list: from 11, with the second of three
      // cards left out, the third goes as 12 though it is shown as 13.
      const items = sent.map((card, n) => importItemOf(card, startNumber + n))
      // A first attempt needs no look at the bank. A repeated one reads it, because the earlier
      // request may have been stored although its answer was lost.
      const stored = isAgain ? await cbtApi.getSoalList(bankSoalId) : []
      const textOf = (soal: SoalBody) => `${soal.nomor_urut} ${soal.konten_pertanyaan}`
      // Number and text must both match. Text alone would drop a question that rightly occurs
      // twice, and a number alone could match a different question.
      const missing = items.filter((item) => !stored.some((soal) => textOf(soal) === textOf(item)))
      return missing.length ? cbtApi.bulkImportSoal(bankSoalId, missing) : undefined
    },
    {
      // There is no answer when a retry finds everything stored already, so the number of chosen
      // cards stands in.
      done: (answer) => `Berhasil memasukkan ${answer?.importedCount ?? taken.length} soal ke Editor Soal!`,
      failed: 'Gagal mengimpor soal ke editor',
    },
  )

  useUnsaved(cards.length > 0, write.isPending)

  function importCards() {
    if (!taken.length) return void toast.error('Tidak ada soal berstatus "Siap Import" yang dipilih.')
    // Compared by tempId, because an edit replaces the card object but keeps its id.
    const isLeft = (card: PuzzleCard) => taken.every(({ tempId }) => tempId !== card.tempId)
    setSentFrom(startNumber)
    // sentFrom still holds this render's value despite the call above, so a first click gives
    // isAgain false and a click after an unanswered one gives true.
    write.mutate(
      { sent: taken, isAgain: sentFrom !== undefined },
      {
        onSuccess: () => {
          setSentFrom(undefined)
          // The filter runs on the current list, so edits made to the remaining cards during the
          // request survive.
          if (cards.some(isLeft)) setCards((now) => now.filter(isLeft))
          else onClose()
        },
        // A refusal is an answer, so the start is released. After any other error it stays, and
        // the next click checks the bank first.
        onError: (error) => isRefusal(error) && setSentFrom(undefined),
      },
    )
  }

  function merge(n: number) {
    // Here n is the lower card's place and must be at least 1, which is why the first card gets no
    // merge handler. merge(2) puts one card where places 1 and 2 were, and later cards move up a
    // number.
    setCards(cards.toSpliced(n - 1, 2, mergeCards(cards[n - 1]!, cards[n]!)))
    toast.success('Blok digabungkan ke soal di atasnya.')
  }

  async function close() {
    const question = {
      title: 'Tutup Puzzle Workbench?',
      message: `${cards.length} kartu yang belum diimpor akan hilang.`,
      confirmText: 'Ya, Tutup',
    }
    if (!cards.length || (await confirm(question))) onClose()
  }

  return (
    <Modal title="Puzzle Workbench" size="5xl" onClose={() => void close()}>
      <div className="grid gap-3">
        <Textarea
          label="Teks soal"
          rows={cards.length ? 2 : 8}
          placeholder={'1. Pertanyaan\nA. Opsi pertama\nB. Opsi kedua\nKunci: B'}
          value={text}
          onPaste={(event) => warnOfPowers(event.clipboardData)}
          onChange={({ target }) => setText(target.value)}
        />
        <div className="flex flex-wrap gap-2">
          <AppButton variant="outline" onClick={() => readText(text)}>
            Baca Teks
          </AppButton>
          <FileButton
            variant="ghost"
            fileLabel="Berkas teks soal"
            accept=".txt,.md,text/plain"
            onPick={(file) => void readTextFile(file).then(readText, () => toast.error('Berkas tidak dapat dibaca.'))}
          >
            Buka Berkas Teks
          </FileButton>
        </div>
        <div className="grid grid-cols-[1fr_auto] items-end gap-2">
          <AppInput label="URL Google Form" type="url" value={url} onChange={({ target }) => setUrl(target.value)} />
          <AppButton
            variant="outline"
            isLoading={form.isPending}
            onClick={() =>
              url.trim() ? form.mutate(url.trim()) : toast.error('Masukkan URL Google Form terlebih dahulu.')
            }
          >
            Pindai
          </AppButton>
        </div>
        {cards.length > 0 && (
          <div className="flex flex-wrap items-center justify-between gap-x-4 border-t pt-2">
            <Checkbox
              label="Pilih semua"
              checked={cards.every((card) => card.selected)}
              onChange={(selected) => setCards(cards.map((card) => ({ ...card, selected })))}
            />
            <span className="text-sm text-muted">{source}</span>
            {doubtful.length > 0 && (
              <p className="basis-full text-sm text-warning-ink">
                Periksa {doubtful.length} kartu sebelum impor: soal {doubtful.join(', ')}
              </p>
            )}
          </div>
        )}
        <ol className="grid gap-3">
          {cards.map((card, n) => (
            <PuzzleCardView
              key={card.tempId}
              card={card}
              number={startNumber + n}
              doubt={doubts[n]}
              onChange={(changes) => setCards(cards.with(n, { ...card, ...changes }))}
              onMerge={n ? () => merge(n) : undefined}
              onDelete={() => setCards(cards.toSpliced(n, 1))}
            />
          ))}
        </ol>
      </div>
      <ModalFooter>
        <AppButton isLoading={write.isPending} onClick={importCards}>
          Impor {taken.length} Soal
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
