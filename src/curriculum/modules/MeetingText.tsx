/*
 * Lays out one meeting from top to bottom: heading, goals, the three blocks of steps with their
 * minutes, the slides, then the worksheet. It only reads the meeting and holds no state. The
 * slides come through `getBahanAjarSlides`, the same reader that the editing form uses, so both
 * show the same list.
 */
import { resolveMediaUrl } from '@/core/request'

import { getBahanAjarSlides, type ModuleMeeting } from './rules'
import { Points } from './SlideDeck'

/** A whole meeting as running text, for paper and for review. */
export function MeetingText({ meeting }: { meeting: ModuleMeeting }) {
  const { nomor_pertemuan, topik, alokasi_jp, tujuan_pembelajaran } = meeting
  const { pendahuluan, inti, penutup } = meeting.langkah_kbm
  // Paragraphs are joined with line breaks, which show only because of `whitespace-pre-line`. A
  // picture without a caption gets an empty alternative text.
  return (
    <>
      <h3 className="font-bold">
        Pertemuan {nomor_pertemuan}: {topik} ({alokasi_jp} JP)
      </h3>
      <Points title="Tujuan Pembelajaran" texts={tujuan_pembelajaran} />
      <Points title={`Pendahuluan (${pendahuluan.durasi_menit} menit)`} texts={pendahuluan.kegiatan} />
      <Points title={`Kegiatan Inti (${inti.durasi_menit} menit)`} texts={inti.kegiatan} />
      <Points title={`Penutup (${penutup.durasi_menit} menit)`} texts={penutup.kegiatan} />
      {getBahanAjarSlides(inti).map(({ judul, paragraf, gambar_url, gambar_caption }, slide) => (
        <div key={slide}>
          <h4 className="font-semibold">{judul}</h4>
          <p className="whitespace-pre-line">{paragraf?.join('\n')}</p>
          {gambar_url && <img src={resolveMediaUrl(gambar_url)} alt={gambar_caption ?? ''} className="max-h-48" />}
        </div>
      ))}
      <h4 className="font-semibold">{inti.lkpd?.judul}</h4>
      <p className="whitespace-pre-line">{inti.lkpd?.petunjuk}</p>
    </>
  )
}
