/**
 * Draws a wheel of names on a canvas and plans the spin that picks one of them. Both share one
 * layout: angles are in radians, clockwise from the right, and the first slice begins at the given
 * angle with the others following in list order. If that layout changes, it has to change in both
 * places.
 */
const palette = '#4F46E5 #06B6D4 #10B981 #F59E0B #EC4899 #8B5CF6 #3B82F6 #14B8A6 #F97316 #6366F1 #84CC16 #EF4444'.split(
  ' ',
)

export const TURN = 2 * Math.PI

function label(name: string, count: number) {
  const most = count > 15 ? 14 : 18
  return name.length > most ? `${name.slice(0, most - 1)}…` : name
}

export function drawWheel(canvas: HTMLCanvasElement, names: string[], angle: number) {
  const pen = canvas.getContext('2d')
  if (!pen) return
  const radius = Math.min(canvas.width, canvas.height) / 2 - 15
  const disc = (size: number, fill?: string, rim?: string, rimWidth = 0) => {
    pen.beginPath()
    pen.arc(0, 0, size, 0, TURN)
    Object.assign(pen, { fillStyle: fill, strokeStyle: rim, lineWidth: rimWidth })
    if (fill) pen.fill()
    if (rim) pen.stroke()
  }
  // Transforms pile up on the context, so without this a second drawing would start shifted and
  // turned.
  pen.resetTransform()
  pen.clearRect(0, 0, canvas.width, canvas.height)
  pen.translate(canvas.width / 2, canvas.height / 2)
  pen.textBaseline = 'middle'
  if (!names.length) {
    disc(radius, '#f1f5f9', '#cbd5e1', 4)
    Object.assign(pen, { fillStyle: '#475569', font: 'bold 14px sans-serif', textAlign: 'center' })
    return pen.fillText('Semua Siswa Sudah Dipanggil!', 0, 0)
  }
  const step = TURN / names.length
  Object.assign(pen, { font: `bold ${names.length > 20 ? 10 : 12}px sans-serif`, textAlign: 'right' })
  // Slices are drawn around the pen's own axis, so the half step puts the first slice's edge, not
  // its middle, at the angle.
  pen.rotate(angle + step / 2)
  names.forEach((name, place) => {
    pen.beginPath()
    pen.moveTo(0, 0)
    pen.arc(0, 0, radius, -step / 2, step / 2)
    pen.closePath()
    Object.assign(pen, { fillStyle: palette[place % palette.length], strokeStyle: 'white', lineWidth: 1.5 })
    pen.fill()
    pen.stroke()
    pen.fillStyle = 'white'
    pen.fillText(label(name, names.length), radius - 20, 0)
    pen.rotate(step)
  })
  disc(radius, undefined, 'white', 6)
  disc(22, 'white')
  disc(14, '#4f46e5')
}

/** Who is drawn, and how far and how long the wheel turns to bring them to the pointer on its right. */
export function planSpin(count: number, angle: number) {
  // The count must be at least 1. With 4 names, angle 0 and winner 1 the middle lies at 0.375 of a
  // turn; 5 turns plus the missing 0.625 bring it to a whole turn.
  const winner = Math.floor(Math.random() * count)
  const middle = angle + ((winner + 0.5) * TURN) / count
  const turns = 5 + Math.floor(Math.random() * 4)
  return { winner, distance: turns * TURN + (TURN - (middle % TURN)), duration: 4500 + Math.random() * 1000 }
}
