/*
 * Holds the agreement part of a form: its blank values, its validation and its inputs, ready to be
 * merged into a larger form. All three refer to the same five `mou_` names, so a renamed field has
 * to change in each of them.
 */
import { z } from 'zod'

import { isSafeLink } from '@/core/links'
import { SelectField } from '@/ui/form/Choice'
import { TextField } from '@/ui/form/Field'
import type { RecordForm } from '@/ui/form/FormModal'

import type { Agreement } from './rules'

export const blankAgreement = {
  mou_nomor: '',
  mou_status: 'AKTIF',
  mou_tanggal_mulai: '',
  mou_tanggal_berakhir: '',
  mou_url: '',
}

/**
 * The link is trimmed before it is checked, so one made of spaces counts as empty and passes,
 * because the file is optional.
 */
export const agreementShape = {
  mou_nomor: z.string().trim(),
  mou_status: z.string(),
  mou_tanggal_mulai: z.string(),
  mou_tanggal_berakhir: z.string(),
  mou_url: z
    .string()
    .trim()
    .refine((link) => !link || isSafeLink(link), 'Tautan harus diawali http:// atau https://'),
}

/**
 * Days are compared as text, which follows the calendar for year-first dates: '2026-01-31' comes
 * before '2026-02-01'. Equal days pass, and nothing is judged until both are filled in.
 */
export const endsAfterStart = [
  ({ mou_tanggal_mulai: start, mou_tanggal_berakhir: end }: Agreement) => !start || !end || start <= end,
  { path: ['mou_tanggal_berakhir'], message: 'Tanggal berakhir tidak boleh sebelum tanggal mulai' },
] as const satisfies [unknown, { path: string[]; message: string }]

const statuses = [
  { value: 'AKTIF', label: 'Aktif' },
  { value: 'EXPIRED', label: 'Expired' },
]

export function AgreementFields<Values extends Agreement>(props: { form: RecordForm<Values>; isRequired?: boolean }) {
  const form = props.form as unknown as RecordForm<Agreement>
  const required = props.isRequired || undefined
  return (
    <>
      <TextField form={form} name="mou_nomor" label="Nomor MoU" required={required} />
      <SelectField form={form} name="mou_status" label="Status MoU" options={statuses} />
      <TextField form={form} name="mou_tanggal_mulai" label="Tanggal Mulai" type="date" />
      <TextField form={form} name="mou_tanggal_berakhir" label="Tanggal Berakhir" type="date" required={required} />
      <TextField form={form} name="mou_url" label="Tautan Berkas MoU" type="url" placeholder="https://" wide />
    </>
  )
}
