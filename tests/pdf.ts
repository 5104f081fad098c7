/*
 * Finds page heights, compressed streams and text blocks with regular expressions, without
 * following the PDF's object references. Heights and streams are paired by their order in the
 * file.
 */
import { inflateSync } from 'node:zlib'

/** One text on a page, where it begins: millimetres from the top left corner, size in points. */
export type PdfText = { page: number; text: string; x: number; y: number; size: number; bold: boolean }

/**
 * PDF points per millimetre, about 2.835.
 */
const points = 72 / 25.4

/** Reads back what a PDF of ours says and where. */
export async function readPdf(file: Blob): Promise<{ pages: number; texts: PdfText[]; all: string }> {
  // Latin-1 maps each byte to one character, so compressed data survives the trip through a
  // string.
  const source = Buffer.from(await file.arrayBuffer()).toString('latin1')
  const heights = [...source.matchAll(/\/MediaBox \[0 0 [\d.]+ ([\d.]+)\]/g)].map(([, height]) => Number(height))
  const contents = [...source.matchAll(/\/Filter \/FlateDecode\s*>>\s*stream\r?\n([\s\S]*?)\nendstream/g)]
    .map(([, stream = '']) => inflateSync(Buffer.from(stream, 'latin1')).toString('latin1'))
    .filter((stream) => /\bBT\b|\bre\b|\bl\b/.test(stream))

  // The index gives the page. PDF measures y from the bottom: on a page 841.89 points high, y =
  // 785.2 becomes (841.89 - 785.2) / 2.835, about 20 mm from the top.
  const texts = contents.flatMap((stream, page) =>
    [...stream.matchAll(/BT\s([\s\S]*?)\sET/g)].flatMap(([, block = '']) => {
      const [, font, size] = /\/(F\d+) ([\d.]+) Tf/.exec(block) ?? []
      const [, x, y] = /(-?[\d.]+) (-?[\d.]+) Td/.exec(block) ?? []
      return [...block.matchAll(/\(((?:\\.|[^\\)])*)\) Tj/g)].map(([, text = '']) => ({
        page: page + 1,
        text: text.replace(/\\(.)/g, '$1'),
        x: Number(x) / points,
        y: (heights[page]! - Number(y)) / points,
        size: Number(Number(size).toFixed(2)),
        bold: font === 'F2',
      }))
    }),
  )
  return { pages: heights.length, texts, all: texts.map(({ text }) => text).join('\n') }
}
