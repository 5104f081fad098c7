/*
 * Judges, rebuilds and exports the cards that hold questions before import. Cards come from a
 * document's text or, through cardsOfForm, from an online form, and each keeps its
 * raw_source_block. mergeCards joins two of these blocks and has rereadCard parse the result, so
 * the text decides over the fields wherever it can be read. importItemOf shapes the final body,
 * but does not check readiness itself.
 */
import type { OnlineForm, OpsiJawaban, SoalBody } from '@/exams/rules'

import { doubtAbout, normalizeImportOptions, parseImportBlock, type PuzzleCard } from './documentText'
import { LETTERS } from './pastedText'

export * from './documentText'
export * from './pastedText'

export const isFilled = ({ teks, gambar_url }: OpsiJawaban) => !!teks.trim() || !!gambar_url

export function isImportCardReady({ konten_pertanyaan, opsi_jawaban_json, kunci_jawaban }: PuzzleCard) {
  const filled = opsi_jawaban_json.filter(isFilled)
  // The key must name a filled option: with A and B filled, a key of C is not enough.
  return !!konten_pertanyaan.trim() && filled.length >= 2 && filled.some(({ kode }) => kode === kunci_jawaban)
}

/** What a teacher should look at before a card that is ready is imported. */
export function doubtOf(card: PuzzleCard) {
  if (!isImportCardReady(card)) return undefined
  // Text and picture are compared together, so options with the same words but different pictures
  // are not duplicates.
  const options = card.opsi_jawaban_json.filter(isFilled).map(({ teks, gambar_url }) => `${teks.trim()} ${gambar_url}`)
  if (new Set(options).size < options.length) return 'Ada opsi yang sama'
  return card.doubt
}

/** Lays changes over the options from one place on, adding options as far as E. */
export function spreadOptions(options: OpsiJawaban[], from: number, changes: Partial<OpsiJawaban>[]): OpsiJawaban[] {
  // Places before `from` find no change, and spreading undefined adds nothing. `kode` comes last
  // so that the place decides the letter, whatever the option or the change carried.
  return LETTERS.slice(0, Math.max(options.length, from + changes.length)).map((kode, n) => ({
    teks: '',
    gambar_url: null,
    ...options[n],
    ...changes[n - from],
    kode,
  }))
}

/** Letters the options by their place. The key follows its option; where that is gone, there is no key. */
export const reletter = (options: OpsiJawaban[], key: string) => ({
  opsi_jawaban_json: spreadOptions(options, 0, []),
  kunci_jawaban: LETTERS[options.findIndex(({ kode }) => kode === key)] ?? '',
})

export const cardsOfForm = ({ items }: OnlineForm, startNumber: number) =>
  items.map((item, n): PuzzleCard => {
    const [question, options] = [item.konten_pertanyaan || '', item.opsi_jawaban_json ?? []]
    // A missing key becomes A, and doubtAbout is told below that it was not given.
    const key = item.kunci_jawaban || 'A'
    // The index keeps tempId unique among cards made in the same millisecond. A bobot of 0, or one
    // that is no number, becomes 1.
    return {
      tempId: `gform-${Date.now()}-${n}`,
      selected: true,
      nomor_urut: startNumber + n,
      konten_pertanyaan: question,
      gambar_stimulus_url: item.gambar_stimulus_url || null,
      bobot: Number(item.bobot) || 1,
      opsi_jawaban_json: normalizeImportOptions(options),
      kunci_jawaban: key,
      doubt: doubtAbout(null, key, !!item.kunci_jawaban),
      pembahasan: item.pembahasan || '',
      raw_source_block: [question, ...options.map(({ kode, teks }) => `${kode}. ${teks}`)].join('\n'),
    }
  })

/** The card as its raw text reads, or nothing if that is no whole question. */
export function rereadCard(card: PuzzleCard): PuzzleCard | null {
  const parsed = parseImportBlock(card.raw_source_block)
  if (!parsed) return null
  const key = parsed.kunciJawaban ?? card.kunci_jawaban
  // Pictures go by place, not by letter. A key that the text lacks is kept from the card, and
  // counts as given only if the card had no doubt.
  return {
    ...card,
    konten_pertanyaan: parsed.question,
    // The text knows nothing of an online form's pictures.
    opsi_jawaban_json: parsed.options.map((option, n) => ({
      ...option,
      gambar_url: card.opsi_jawaban_json[n]?.gambar_url ?? null,
    })),
    kunci_jawaban: key,
    doubt: doubtAbout(parsed, key, !!parsed.kunciJawaban || !card.doubt),
    pembahasan: parsed.pembahasan ?? card.pembahasan,
  }
}

export function mergeCards(upper: PuzzleCard, lower: PuzzleCard): PuzzleCard {
  const both = (field: 'raw_source_block' | 'konten_pertanyaan') => `${upper[field]}\n${lower[field]}`.trim()
  const joined = {
    ...upper,
    raw_source_block: both('raw_source_block'),
    gambar_stimulus_url: upper.gambar_stimulus_url ?? lower.gambar_stimulus_url,
  }
  // If the joined text is no whole question, the upper card's options and key stay, and just the
  // question texts are joined.
  return rereadCard(joined) ?? { ...joined, konten_pertanyaan: both('konten_pertanyaan') }
}

/**
 * Blank options are dropped without relettering, so A and C remain A and C and the key still fits.
 */
export const importItemOf = (card: PuzzleCard, nomor_urut: number): SoalBody => ({
  nomor_urut,
  jenis_soal: 'PG',
  konten_pertanyaan: card.konten_pertanyaan.trim(),
  gambar_stimulus_url: card.gambar_stimulus_url,
  bobot: card.bobot,
  opsi_jawaban_json: card.opsi_jawaban_json
    .filter(isFilled)
    .map(({ kode, teks, gambar_url }) => ({ kode, teks: teks.trim(), gambar_url: gambar_url ?? null })),
  kunci_jawaban: card.kunci_jawaban,
  pembahasan: card.pembahasan.trim() || null,
})
