/*
 * Draws a shaded band across the foot of a picture and writes the lesson, the teacher and the
 * moment into it. stampSizes derives the measures from the picture, and fitText shrinks or cuts a
 * line while leaving the pen's font ready for drawing. The picture must already be on the canvas,
 * or it would cover the stamp; the pen's colours, font and shadow stay changed afterwards.
 */
import { formatTanggal } from '@/core/dates'
import { getTenantNow, getTimezoneLabel, inSchoolZone } from '@/core/time'

/** What is written into a lesson's photo, so that it proves when and where it was taken. */
export type KbmPhotoStamp = { badgeTitle?: string; kelasNama?: string; mapelNama?: string; guruNama?: string }

/**
 * Asks for no more of a canvas than the fitting needs, so a plain object can stand in for it.
 */
type Pen = Pick<CanvasRenderingContext2D, 'measureText' | 'fillText'> & { font: string }
type Line = { text: string; weight: string | number; size: number; colour: string }

/** As large as fits, down to 70 %; what is still too long is cut. */
export function fitText(pen: Pen, { text, weight, size }: Line, width: number) {
  // Measured widths depend on the pen's font, so it is set before each measuring, and the last one
  // set is the one to draw with.
  const write = (pixels: number) => (pen.font = `${weight} ${pixels}px sans-serif`)
  const isTooWide = (words: string) => pen.measureText(words).width > width
  let pixels = size
  write(pixels)
  // The check comes before the step: size 20 stops at 14, while 13 ends at 9, just under its 9.1.
  while (isTooWide(text) && pixels > size * 0.7) write((pixels -= 1))
  if (!isTooWide(text)) return text
  let end = text.length
  // Three letters remain at least, even if they are still too wide.
  while (end > 3 && isTooWide(`${text.slice(0, end)}...`)) end -= 1
  return `${text.slice(0, end)}...`
}

/**
 * h23 writes midnight as 00, not 24.
 */
const clock = { hour: '2-digit', minute: '2-digit', second: '2-digit', hourCycle: 'h23' } as const

/** `26 Des 2026 • 07.15.09 WIB` */
const momentText = (now = getTenantNow()) =>
  `${formatTanggal(now)} • ${inSchoolZone(clock).format(now)} ${getTimezoneLabel()}`

/**
 * A 960 × 540 picture gets a band of 97, a unit of 19 and a margin of 33. The lower bounds keep
 * the text legible on small ones: at 320 × 180 the share would be 32, so the band is 68.
 */
export function stampSizes({ width, height }: { width: number; height: number }) {
  const isPortrait = height > width
  const band = isPortrait ? Math.max(90, Math.floor(height * 0.16)) : Math.max(68, Math.floor(height * 0.18))
  const unit = isPortrait ? Math.max(11, Math.floor(band * 0.16)) : Math.max(12, Math.floor(band * 0.2))
  return { isPortrait, band, unit, margin: Math.max(14, Math.floor(width * 0.035)) }
}

/** Burns the stamp into the foot of a picture. */
export function applyStampToCanvas(
  pen: CanvasRenderingContext2D,
  width: number,
  height: number,
  stamp?: KbmPhotoStamp,
) {
  // No stamp leaves the picture untouched, whereas an empty one is still drawn, with general words
  // for what it lacks.
  if (!stamp) return
  const { isPortrait, band, unit, margin } = stampSizes({ width, height })
  const top = height - band
  const shade = pen.createLinearGradient(0, top, 0, height)
  // The shade deepens towards the foot, so the band fades in from the picture above it.
  for (const [place, opacity] of [
    [0, 0.15],
    [0.3, 0.55],
    [1, 0.8],
  ] as const) {
    shade.addColorStop(place, `rgba(15, 23, 42, ${opacity})`)
  }
  pen.fillStyle = shade
  pen.fillRect(0, top, width, band)
  pen.fillStyle = 'rgba(16, 185, 129, 0.9)'
  pen.fillRect(0, top, width, Math.max(2, Math.floor(height * 0.005)))

  // Set after the band and its edge are filled, so that only the text casts a shadow.
  Object.assign(pen, { shadowColor: 'rgba(0, 0, 0, 0.85)', shadowBlur: 4, shadowOffsetX: 1, shadowOffsetY: 1 })
  // Text is placed by its baseline, so the first line starts a unit below the band's top: 443 + 19
  // + 8 = 470 at 960 × 540.
  let baseline = top + unit + Math.floor(band * 0.09)
  const room = width - 2 * margin
  // Each call moves the baseline on by the unit and the gap, whatever the line's own size, so the
  // order of calls is the order on the picture.
  function write(line: Line, below: number, space = room) {
    const text = fitText(pen, line, space)
    pen.fillStyle = line.colour
    pen.fillText(text, margin, baseline)
    baseline += unit + below
  }

  const { badgeTitle, kelasNama, mapelNama, guruNama } = stamp
  const small = Math.max(10, Math.floor(unit * 0.85))
  const seal = { text: badgeTitle || '✓ KELVORA VERIFIED KBM STAMP', weight: 'bold', size: small, colour: '#34d399' }
  const lesson = {
    text: `${kelasNama || 'Kelas'} — ${mapelNama || 'Mata Pelajaran'}`,
    weight: 'bold',
    size: Math.max(13, Math.floor(unit * 1.2)),
    colour: '#ffffff',
  }
  const teacher = (share: number, weight: number) => ({
    text: `Pengajar: ${guruNama || 'Guru'}`,
    weight,
    size: Math.max(11, Math.floor(unit * share)),
    colour: '#e2e8f0',
  })
  if (isPortrait) {
    write(seal, 4)
    write(lesson, 4)
    write(teacher(0.95, 600), 2)
    write({ text: momentText(), weight: 500, size: small, colour: '#94a3b8' }, 0)
    return
  }
  // A wide picture has the moment at the right of the seal's row, so it is drawn before write
  // moves the baseline. It bypasses fitText and therefore sets its own font.
  pen.font = `500 ${small}px sans-serif`
  pen.fillStyle = '#cbd5e1'
  pen.textAlign = 'right'
  pen.fillText(momentText(), width - margin, baseline)
  // write counts from the left margin, so the alignment has to be put back first. The seal may
  // then use 55 % of the room, 491 of 894 at a width of 960, which leaves the rest to the moment.
  pen.textAlign = 'left'
  write(seal, 4, Math.floor(room * 0.55))
  write(lesson, 3)
  write(teacher(0.9, 500), 0)
}
