/*
 * Draws the school's pictures in code and packs them as PNG files. `pictureAt` picks a drawing by
 * its path; each drawing is a function that names the colour of one point, and `png` asks it for
 * every point, then compresses and frames the result. Within a drawing the first test that holds
 * wins, so what lies in front is tested first.
 */
import { crc32, deflateSync } from 'node:zlib'

type Colour = [red: number, green: number, blue: number]

/** Draws a square picture point by point; coordinates run from -1 to 1. */
function png(size: number, colourAt: (x: number, y: number) => Colour) {
  // Each row starts with one byte for its filter, left at 0 for none. At size 160 a row takes 481
  // bytes.
  const rows = Buffer.alloc(size * (size * 3 + 1))
  for (let y = 0; y < size; y++) {
    for (let x = 0; x < size; x++) {
      const colour = colourAt((x / size) * 2 - 1, (y / size) * 2 - 1)
      rows.set(colour, y * (size * 3 + 1) + 1 + x * 3)
    }
  }
  const head = Buffer.alloc(13)
  head.writeUInt32BE(size, 0)
  head.writeUInt32BE(size, 4)
  head.set([8, 2], 8) // eight bits for each of three colours
  // Latin1 keeps \x89 a single byte; as UTF-8 it would become two and spoil the signature.
  const start = Buffer.from('\x89PNG\r\n\x1A\n', 'latin1')
  return Buffer.concat([start, chunk('IHDR', head), chunk('IDAT', deflateSync(rows)), chunk('IEND', Buffer.alloc(0))])
}

/**
 * The length counts the data alone, whereas the checksum covers the name as well.
 */
function chunk(name: string, data: Buffer) {
  const body = Buffer.concat([Buffer.from(name), data])
  const frame = Buffer.alloc(8)
  frame.writeUInt32BE(data.length, 0)
  frame.writeUInt32BE(crc32(body), 4)
  return Buffer.concat([frame.subarray(0, 4), body, frame.subarray(4)])
}

const within = (x: number, y: number, cx: number, cy: number, rx: number, ry = rx) =>
  ((x - cx) / rx) ** 2 + ((y - cy) / ry) ** 2 < 1

const skins: Colour[] = [
  [224, 178, 140],
  [198, 146, 106],
  [236, 196, 160],
]
const backs: Colour[] = [
  [196, 38, 46],
  [38, 84, 160],
]

/** A passport photo of nobody: before red or blue, with a head scarf or short hair. */
const portrait = (isWoman: boolean, n: number) =>
  png(160, (x, y) => {
    const skin = skins[n % 3]!
    const scarf: Colour = [
      [236, 236, 240],
      [60, 66, 84],
      [120, 94, 140],
    ][n % 3] as Colour
    const isFace = within(x, y, 0, -0.12, 0.34, 0.44)
    // Eyes and mouth come before the skin, which would otherwise cover them.
    if (isFace && (within(x, y, -0.13, -0.14, 0.035) || within(x, y, 0.13, -0.14, 0.035))) return [40, 30, 28]
    if (isFace && within(x, y, 0, 0.12, 0.1, 0.025)) return [168, 84, 78]
    if (isWoman) {
      if (isFace && within(x, y, 0, -0.06, 0.3, 0.4)) return skin
      if (within(x, y, 0, -0.1, 0.46, 0.58) || within(x, y, 0, 0.5, 0.42, 0.36)) return scarf
    } else {
      if (isFace && y > -0.34 + 0.05 * Math.sin(x * 9 + n)) return skin
      if (within(x, y, 0, -0.22, 0.39, 0.42)) return [34, 28, 26]
      if (within(x, y, 0, 0.36, 0.14, 0.2)) return skin
    }
    if (within(x, y, 0, 1.05, 0.82, 0.62)) return Math.abs(x) < 0.05 && !isWoman ? [70, 76, 90] : [245, 246, 248]
    return backs[n % 2]!
  })

/**
 * The sides run straight down to the middle, then curve to a point at 0.92 of the size. `Math.max`
 * keeps the root from becoming NaN below that point.
 */
const inShield = (x: number, y: number, size: number) =>
  y > -0.85 * size && Math.abs(x) < 0.72 * size * (y < 0 ? 1 : Math.sqrt(Math.max(0, 1 - (y / (0.92 * size)) ** 2)))

/** A shield with a flower, in a school's colours. */
const crest = (field: Colour, edge: Colour) =>
  png(256, (x, y) => {
    if (!inShield(x, y, 1)) return [255, 255, 255]
    const turn = (Math.atan2(x, -y - 0.1) / (2 * Math.PI)) * 5
    // `turn` runs from -2.5 to 2.5, and adding 5.5 keeps the remainder positive. Straight up gives
    // 0 and a petal reaching 0.42; halfway to the next petal gives 0.5 and a reach of 0.17.
    const fromTip = Math.abs(((turn + 5.5) % 1) - 0.5)
    const inFlower = Math.hypot(x, y + 0.1) < 0.42 - fromTip * 0.5
    return inFlower || !inShield(x, y, 0.87) ? edge : field
  })

/** A scanned page: a heading, lines of text, a stamp. */
const page = () =>
  png(320, (x, y) => {
    if (Math.abs(Math.hypot(x - 0.45, y - 0.62) - 0.16) < 0.015) return [70, 90, 170]
    const isLine = Math.abs(x) < 0.78 && ((y + 1) * 12) % 1 < 0.28 && y > -0.6 && y < 0.3
    const isHeading = Math.abs(x) < 0.4 && y > -0.85 && y < -0.78
    return isHeading ? [40, 44, 56] : isLine ? [150, 154, 162] : [250, 249, 245]
  })

/** A flourish in blue ink. */
const signature = () =>
  png(64, (x, y) => (Math.abs(y - Math.sin(x * 9) * 0.5 * (1 - x) ** 0.5) < 0.16 ? [30, 50, 140] : [255, 255, 255]))

/**
 * Functions, so that a picture is drawn only when asked for.
 */
const drawn: Record<string, () => Buffer> = {
  'berkas/contoh.png': page,
  'ttd/contoh.png': signature,
  'logo/cakrawala.png': () => crest([22, 78, 140], [244, 190, 60]),
  'logo/samudra.png': () => crest([12, 120, 116], [235, 240, 240]),
  'logo/daerah.png': () => crest([24, 110, 62], [250, 210, 70]),
  'logo/pplg.png': () => crest([37, 99, 235], [240, 244, 255]),
  'logo/tbsm.png': () => crest([60, 60, 66], [245, 158, 11]),
}

/** The pictures that the school opens with, by the path under which records name them. */
export function pictureAt(path: string) {
  // A path that does not fit leaves `gender` undefined and falls through to the fixed pictures.
  const [, gender, n] = path.match(/^foto\/([LP])-(\d)\.png$/) ?? []
  if (gender) return portrait(gender === 'P', Number(n))
  return Object.hasOwn(drawn, path) ? drawn[path]!() : undefined
}
