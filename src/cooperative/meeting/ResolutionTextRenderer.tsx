/*
 * Turns the plain text of a resolution into styled paragraphs and sets the heading of a decree
 * above it. The text goes through layOutDecree, which gives one entry per line with a form and
 * weighted pieces; the form picks the paragraph's classes and the weight picks how bold a piece
 * is. DecreeBody writes the heading from the resolution and hands its summary to the renderer.
 */
import clsx from 'clsx'

import {
  layOutDecree,
  meetingTitle,
  notInForce,
  type DecreeLine,
  type RatMeetingKind,
  type RatResolution,
} from './rules'

/**
 * Keyed by the form type, so a form added to DecreeLine does not compile until it has classes
 * here. A gap has no pieces, and its height comes from this class alone.
 */
const forms: Record<DecreeLine['form'], string> = {
  gap: 'h-1.5',
  header: 'mt-2 mb-1 break-after-avoid border-b border-black/30',
  clause: 'my-1 ml-3 border-l-2 border-indigo-solid pl-3 text-justify',
  item: 'pl-8 -indent-4 text-justify',
  paragraph: 'text-justify',
}

export function ResolutionTextRenderer({ text, className }: { text?: string | null; className?: string }) {
  // An empty text leaves out the wrapper too, so no bare div remains.
  if (!text) return null
  return (
    <div className={clsx('wrap-break-word', className)}>
      {layOutDecree(text).map(({ form, pieces }, line) => (
        <p key={line} className={forms[form]}>
          {pieces.map((piece, place) =>
            piece.weight ? (
              <b key={place} className={piece.weight === 'heavy' ? 'font-[900]' : 'font-bold'}>
                {piece.text}
              </b>
            ) : (
              piece.text
            ),
          )}
        </p>
      ))}
    </div>
  )
}

/** A decree between its letterhead and its signatures, on paper and on the projector. */
export function DecreeBody({ resolution, kind }: { resolution: RatResolution; kind?: RatMeetingKind }) {
  const mark = notInForce(resolution)
  return (
    <>
      <div className="mb-3 text-center wrap-break-word">
        {mark && (
          <p className="mx-auto mb-2 w-fit border-2 border-black px-3 py-0.5 font-bold tracking-widest">{mark}</p>
        )}
        <h1 className="font-bold underline">SURAT KETETAPAN {meetingTitle(kind)}</h1>
        <p className="font-mono">NOMOR: {resolution.resolutionNo}</p>
        <p className="font-bold uppercase">TENTANG: {resolution.subject}</p>
      </div>
      <ResolutionTextRenderer text={resolution.summary} />
    </>
  )
}
