/*
 * Shows lesson meetings as slides that can be paged by button, by list or, when projected, by
 * arrow key. One pair of indexes, meeting and slide, is the whole navigation state, and deckOf
 * turns the current meeting into its entries at each render. Slide draws the chosen entry and
 * hands material to Material. An entry carries titles and a position, so the texts themselves are
 * read from the meeting.
 */
import clsx from 'clsx'
import { useEffect, useEffectEvent, useState } from 'react'
import toast from 'react-hot-toast'

import { resolveMediaUrl } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { Select } from '@/ui/controls/Select'
import { ModalFooter } from '@/ui/dialog/Modal'

import { deckOf, getBahanAjarSlides, type ModuleMeeting, type ReaderSlide } from './rules'

export type JournalEntry = { judul_materi: string; deskripsi?: string }

type Props = { meetings: ModuleMeeting[]; isProjected?: boolean; onOpenJurnal?: (material: JournalEntry) => void }

export function SlideDeck({ meetings, isProjected, onOpenJurnal }: Props) {
  // Both indexes count from 0 and share one state, so a move to another meeting sets the two at
  // once.
  const [[m, s], go] = useState([0, 0] as [meeting: number, slide: number])
  const meeting = meetings[m]
  // With no meeting this is an empty list, so the lines before the early return below can run
  // without one.
  const deck = deckOf(meeting)

  // Runs on from a meeting's last slide to the first slide of the next. On the very last slide it
  // does nothing, which the arrow key relies on, as a disabled button stops clicks alone.
  function next() {
    if (s < deck.length - 1) return go([m, s + 1])
    if (m >= meetings.length - 1) return
    go([m + 1, 0])
    // m is still the old index here: leaving meeting 0 announces Pertemuan 2.
    toast(`Beralih ke Pertemuan ${m + 2}`, { icon: '⏭️' })
  }
  // Stepping back over a border lands on the last slide of the meeting before: with four entries
  // in its deck that is index 3.
  function previous() {
    if (s > 0) go([m, s - 1])
    else if (m > 0) go([m - 1, deckOf(meetings[m - 1]).length - 1])
  }
  // An effect event reads m and s of the latest render, so the window listener need not be
  // attached anew after each move.
  const onKey = useEffectEvent((event: KeyboardEvent) => {
    const move = { ArrowRight: next, ArrowLeft: previous }[event.key]
    if (!move) return
    event.preventDefault()
    move()
  })
  useEffect(() => {
    if (!isProjected) return undefined
    const listener = (event: KeyboardEvent) => onKey(event)
    window.addEventListener('keydown', listener)
    return () => window.removeEventListener('keydown', listener)
  }, [isProjected])

  // Stands after the hooks, since React needs them called in the same order at each render.
  if (!meeting)
    return <p className="py-12 text-center text-muted">Belum ada pertemuan. Susun modul ini di Studio Modul Ajar.</p>
  const journal = { judul_materi: meeting.topik, deskripsi: meeting.tujuan_pembelajaran.filter(Boolean).join('\n') }
  return (
    <>
      <Select
        aria-label="Pertemuan"
        options={meetings.map(({ topik }, value) => ({ value, label: `${value + 1}. ${topik}` }))}
        value={m}
        onChange={(index) => go([index, 0])}
      />
      <nav aria-label="Slide" className="flex gap-1 overflow-x-auto py-2">
        {deck.map(({ key, shortTitle }, index) => (
          <AppButton
            key={key}
            size="sm"
            className="shrink-0"
            variant={index === s ? undefined : 'outline'}
            aria-current={index === s}
            onClick={() => go([m, index])}
          >
            {shortTitle}
          </AppButton>
        ))}
      </nav>
      <section
        className={clsx('space-y-3 py-3 leading-relaxed', isProjected ? 'min-h-[62dvh] text-2xl' : 'min-h-64 text-lg')}
      >
        <Slide meeting={meeting} entry={deck[s] ?? deck[0]!} />
      </section>
      <ModalFooter>
        {onOpenJurnal && (
          <AppButton variant="outline" onClick={() => onOpenJurnal(journal)}>
            Isi Jurnal
          </AppButton>
        )}
        <AppButton variant="outline" disabled={!m && !s} onClick={previous}>
          Sebelumnya
        </AppButton>
        <AppButton variant="outline" disabled={m === meetings.length - 1 && s === deck.length - 1} onClick={next}>
          Berikutnya
        </AppButton>
      </ModalFooter>
    </>
  )
}

/**
 * Yields false, which React draws as nothing, if all texts are empty, so no heading stands without
 * a list.
 */
export const Points = ({ title, texts }: { title: string; texts: string[] }) =>
  texts.some(Boolean) && (
    <div>
      <h4 className="font-semibold">{title}</h4>
      <ol className="list-decimal pl-[1.5em]">
        {texts.filter(Boolean).map((text, n) => (
          <li key={n}>{text}</li>
        ))}
      </ol>
    </div>
  )

function Slide({ meeting, entry }: { meeting: ModuleMeeting; entry: ReaderSlide }) {
  const { pendahuluan, inti, penutup } = meeting.langkah_kbm
  // Material brings its own heading, so it returns before the shared one.
  if (entry.type === 'MATERI') return <Material meeting={meeting} entry={entry} />
  return (
    <>
      <h3 className="text-[1.25em] font-semibold">{entry.title}</h3>
      {entry.type === 'PEMANTIK' && <Points title="Tujuan Pembelajaran" texts={meeting.tujuan_pembelajaran} />}
      {entry.type === 'PEMANTIK' && <Points title="Kegiatan Pembuka" texts={pendahuluan.kegiatan} />}
      {entry.type === 'LKPD' && <h4 className="font-semibold">{inti.lkpd?.judul}</h4>}
      {entry.type === 'LKPD' && <p className="whitespace-pre-line">{inti.lkpd?.petunjuk}</p>}
      {entry.type === 'REFLEKSI' && <Points title="Kegiatan Penutup" texts={penutup.kegiatan} />}
    </>
  )
}

function Material({ meeting, entry: { materiIdx = 0, slideNumber } }: { meeting: ModuleMeeting; entry: ReaderSlide }) {
  const slides = getBahanAjarSlides(meeting.langkah_kbm.inti)
  // materiIdx counts in this same list, as deckOf numbered it. The list has at least one slide, so
  // the fallback holds for an index out of range.
  const { judul, paragraf, gambar_url, gambar_caption } = slides[materiIdx] ?? slides[0]!
  return (
    <>
      <p className="flex flex-wrap justify-between gap-2 text-sm text-muted">
        Tahap 2: Materi Pokok & Eksplorasi Konsep (105 Menit)
        {slides.length > 1 && (
          <span>
            Slide {slideNumber} • Bagian {materiIdx + 1} dari {slides.length}
          </span>
        )}
      </p>
      <div className={gambar_url ? 'grid items-start gap-6 md:grid-cols-[7fr_5fr]' : 'mx-auto max-w-4xl'}>
        <div className={clsx('space-y-3', gambar_url && 'md:max-h-[55dvh] md:overflow-y-auto')}>
          <h3 className={clsx('text-[1.25em] font-semibold', !gambar_url && 'text-center')}>
            {judul || meeting.topik}
          </h3>
          {paragraf?.map((text, n) => (
            <p key={n} className="indent-8">
              {text}
            </p>
          ))}
        </div>
        {gambar_url && (
          <figure className="sticky top-0">
            <img src={resolveMediaUrl(gambar_url)} alt="Diagram Materi" className="mx-auto max-h-[50dvh] rounded-lg" />
            <figcaption className="text-center text-sm text-muted">{gambar_caption}</figcaption>
          </figure>
        )}
      </div>
    </>
  )
}
