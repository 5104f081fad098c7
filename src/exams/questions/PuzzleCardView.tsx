/*
 * Shows one question of an import as a card in which it can be corrected before it is taken over.
 * The card's content belongs to the caller: each edit goes out through `onChange` as a partial
 * card and comes back as a new `card`. Only the weight field holds its own text while being typed
 * in, and it takes over the stored weight on leaving. The raw text can be opened and corrected as
 * well, but it changes the other fields only when it is parsed again.
 */
import clsx from 'clsx'
import { Trash2 } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { resolveMediaUrl } from '@/core/request'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Textarea } from '@/ui/controls/AppInput'
import { Checkbox } from '@/ui/controls/Checkbox'
import { decimalComma } from '@/ui/controls/typedNumbers'
import { Badge } from '@/ui/feedback/Badge'

import { getCbtOptionBadgeClass } from './optionLayout'
import { isImportCardReady, rereadCard, spreadOptions, type PuzzleCard } from './rules'

type Props = {
  card: PuzzleCard
  /**
   * The number shown in the headings and labels, not a field of the card.
   */
  number: number
  /** What should be looked at before the import. */
  doubt?: string
  /**
   * Receives just the changed fields. Choosing a key also sends `doubt: undefined`, so the card's
   * own doubt is settled in the same step. The weight arrives as a number, with 1 for an empty
   * field or a zero: whoever clears the field sees it empty until leaving it, and then reads 1.
   */
  onChange: (changes: Partial<PuzzleCard>) => void
  /**
   * Left out when there is no card to merge with; the button is then missing.
   */
  onMerge?: () => void
  onDelete: () => void
}

/**
 * Without an address this gives back the empty value itself, for which React draws nothing.
 */
const picture = (url: string | null | undefined, alt: string) =>
  url && (
    <img src={resolveMediaUrl(url)} alt={alt} referrerPolicy="no-referrer" className="max-h-32 max-w-40 rounded-sm" />
  )

/** One question of an import, to check and complete. */
export function PuzzleCardView({ card, number, doubt, onChange, onMerge, onDelete }: Props) {
  const [isRawOpen, openRaw] = useState(false)
  // Worked out anew from the card on each render, so the badge follows every edit. A card that is
  // ready still gets the warning border while there is a `doubt`.
  const isReady = isImportCardReady(card)
  // Ties a text field to the card's field of the same name. The label contains the number, since
  // many cards with equal fields stand in one list: "Pertanyaan soal 3".
  const typed = (field: 'raw_source_block' | 'konten_pertanyaan' | 'pembahasan', name: string) => ({
    'aria-label': `${name} soal ${number}`,
    dir: 'auto',
    value: card[field],
    onChange: (event: { target: { value: string } }) => onChange({ [field]: event.target.value }),
  })

  // Reads the raw text again, with the corrections typed into it, and lays the result over the
  // card.
  function reread() {
    const read = rereadCard(card)
    // Text that does not yield a question leaves the card as it was, so earlier corrections are
    // not lost to a failed attempt.
    if (!read) return void toast.error('Blok teks belum memenuhi pola Pertanyaan + minimal 2 opsi.')
    onChange(read)
    toast.success('Blok soal berhasil di-parse ulang.')
  }

  return (
    <li
      className={clsx(
        'grid gap-2 rounded-lg border p-3',
        (!isReady || doubt) && 'border-warning',
        !card.selected && 'opacity-60',
      )}
    >
      <div className="flex flex-wrap items-center gap-2">
        <Checkbox
          aria-label={`Pilih soal nomor ${number}`}
          checked={card.selected}
          onChange={(selected) => onChange({ selected })}
        />
        <b>Soal #{number}</b>
        <span className="mr-auto flex flex-wrap gap-1">
          <Badge variant={isReady ? 'success' : 'warning'}>
            {isReady ? 'Siap Import' : 'Perlu Lengkapi (Min. 2 Opsi & Kunci Terisi)'}
          </Badge>
          {doubt && <Badge variant="warning">{doubt}</Badge>}
        </span>
        {onMerge && (
          <AppButton
            variant="ghost"
            size="sm"
            title="Gabungkan blok ini ke soal di atasnya (jika terpotong halaman PDF)"
            isOnce
            onClick={onMerge}
          >
            Gabung Atas
          </AppButton>
        )}
        <AppButton variant="ghost" size="sm" onClick={() => openRaw(!isRawOpen)}>
          {isRawOpen ? 'Tutup Teks Mentah' : 'Teks Mentah'}
        </AppButton>
        <IconButton small icon={Trash2} label="Hapus kartu puzzle ini" isOnce onClick={onDelete} />
      </div>
      {isRawOpen && (
        <>
          <Textarea rows={4} {...typed('raw_source_block', 'Teks mentah')} />
          <AppButton variant="outline" size="sm" className="justify-self-start" onClick={reread}>
            Auto-Parse Ulang Blok Ini
          </AppButton>
        </>
      )}
      <Textarea rows={2} placeholder="Teks pertanyaan soal..." {...typed('konten_pertanyaan', 'Pertanyaan')} />
      {picture(card.gambar_stimulus_url, `Stimulus ${number}`)}
      <div className="grid gap-2 sm:grid-cols-2">
        {card.opsi_jawaban_json.map(({ kode, teks, gambar_url }, n) => (
          <div key={kode} className="flex items-center gap-2">
            <button
              type="button"
              title={`Jadikan ${kode} sebagai Kunci Jawaban`}
              aria-pressed={kode === card.kunci_jawaban}
              className={`target ${getCbtOptionBadgeClass(kode, kode === card.kunci_jawaban)}`}
              onClick={() => onChange({ kunci_jawaban: kode, doubt: undefined })}
            >
              {kode}
            </button>
            <input
              dir="auto"
              className="control min-w-0"
              aria-label={`Opsi ${kode} soal ${number}`}
              placeholder={kode === 'E' ? 'Opsi E (opsional)' : `Opsi ${kode}`}
              value={teks}
              onChange={({ target }) =>
                onChange({ opsi_jawaban_json: spreadOptions(card.opsi_jawaban_json, n, [{ teks: target.value }]) })
              }
            />
            {picture(gambar_url, `Opsi ${kode}`)}
          </div>
        ))}
      </div>
      <div className="flex items-center gap-2">
        <label className="flex shrink-0 items-center gap-2 text-sm">
          Bobot:
          <input
            {...decimalComma}
            className="control w-20"
            type="number"
            step={0.5}
            min={0.1}
            defaultValue={card.bobot}
            onChange={({ target }) => onChange({ bobot: Number(target.value) || 1 })}
            onBlur={({ target }) => (target.value = String(card.bobot))}
            onWheel={({ currentTarget }) => currentTarget.blur()}
          />
        </label>
        <Textarea rows={1} placeholder="Pembahasan (opsional)..." {...typed('pembahasan', 'Pembahasan')} />
      </div>
    </li>
  )
}
