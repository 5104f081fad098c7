import { z } from 'zod'

import { Refusal } from '../engine/action.ts'
import { is, texts } from '../engine/body.ts'
import { today } from '../engine/clock.ts'

// What the records of staff and of students have in common.

/** As it can be found again: no blanks around it, and one between its words. */
export const tidyName = (name: string) => name.trim().replace(/\s+/g, ' ')

/**
 * Official numbers are copied with blanks between their groups, or the apostrophe that marks a text in spreadsheets.
 * Words such as "Non PNS" keep theirs.
 */
export const tidyNumber = (number: string) => (/^'?[\d\s]+$/.test(number) ? number.replace(/\D/g, '') : number.trim())

/** A spreadsheet that keeps phone numbers as numbers has dropped the zero in front. */
export const wholePhone = (number: string) => (/^8\d{8,}$/.test(number) ? `0${number}` : number)

/** Lists kept elsewhere write it out. Anything else would later be printed as a boy's. */
export function genderCode(typed: string) {
  if (/^(l|laki.*|pria)$/i.test(typed)) return 'L'
  if (/^(p|perempuan|wanita)$/i.test(typed)) return 'P'
  throw new Refusal(422, 'Isian "JK" tidak valid. Isi L atau P.')
}

export const aName = z.string().transform(tidyName)
export const aNumber = z.string().transform(tidyNumber).nullish()

export const personalFields = {
  nik: aNumber,
  no_kk: aNumber,
  ...texts('tempat_lahir', 'agama', 'no_hp', 'foto'),
  ...texts('alamat', 'dusun', 'rt', 'rw', 'kelurahan', 'kecamatan', 'kabupaten', 'provinsi', 'kode_pos'),
  jenis_kelamin: is.oneOf('L', 'P'),
  tanggal_lahir: is.date.refine((date) => !date || date.slice(0, 10) <= today(), {
    params: { message: 'Tanggal lahir tidak boleh setelah hari ini.' },
  }),
}

/** What the phone app says about itself. */
export const deviceFields = {
  ...texts('app_version', 'ota_version', 'device_model', 'device_os'),
  is_installed: is.flag,
}
