import { isSafeLink } from '../../src/core/links.ts'
import { is } from '../engine/body.ts'

/** A text that may be left out or emptied, and must otherwise pass the test. */
export const textThat = (test: (text: string) => boolean, message: string) =>
  is.text.refine((text) => !text || test(text), { params: { message } })

export const link = textThat(isSafeLink, 'Tautan harus diawali http:// atau https://.')

export const within = (least: number, most: number, name: string) =>
  is.number.refine((value) => typeof value !== 'number' || (value >= least && value <= most), {
    params: { message: `${name} harus di antara ${least} dan ${most}.` },
  })
