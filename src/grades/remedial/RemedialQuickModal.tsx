/*
 * Edits the summative scores and remedial note of one student and shows the resulting report grade
 * while they are typed. The class's sheet is read first, the student's own record in it fills the
 * form, and on submit the text becomes numbers that are saved with a newly computed final grade.
 * The period is settled when the dialog opens and then serves both the read and the save.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useWatch } from 'react-hook-form'
import { z } from 'zod'

import { readAnew } from '@/core/cache'
import { finalOf, withEdits } from '@/grades/entry/rules'
import { raporQueries } from '@/grades/queries'
import {
  computeNilaiRaporFinal,
  mapSlots,
  SUMATIF_SLOTS,
  type NilaiRapor,
  type RaporPeriod,
  type Score,
  type SumatifSlot,
} from '@/grades/rules'
import { Badge } from '@/ui/feedback/Badge'
import { TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { passHint, type RemedialRadarRow } from './rules'
import { useSaveRemedial } from './writes'

type Props = { row: RemedialRadarRow; period: RaporPeriod; onClose: () => void }

/**
 * Blank text means no score and gives null, not 0. A decimal comma is accepted, so '78,5' becomes
 * 78.5, while 'abc' becomes NaN.
 */
const toScore = (text = '') => (text.trim() ? Number(text.replace(',', '.')) : null)
const outOfRange = 'Nilai harus berkisar antara 0 - 100.'
/**
 * The pipe checks the converted value: NaN is refused as not a number, 0 and 100 both pass, and
 * null passes as an empty slot.
 */
const score = z
  .string()
  .transform((text) => toScore(text))
  .pipe(z.number('Nilai harus berupa angka.').min(0, outOfRange).max(100, outOfRange).nullable())

const schema = z.object({
  siswa_id: z.string().min(1, 'ID Siswa wajib valid'),
  kelas_id: z.string().min(1, 'ID Kelas wajib valid'),
  mapel_id: z.string().min(1, 'ID Mapel wajib valid'),
  ...mapSlots(() => score),
  catatan_remedial: z.string().trim().max(255, 'Catatan maksimal 255 karakter.'),
})

/** Corrects one student's grade. All five slots are sent, so it starts from those that are stored. */
export default function RemedialQuickModal({ row, period, onClose }: Props) {
  const { siswa_id, kelas_id, mapel_id, kkm } = row
  // The school may go on to its next semester meanwhile.
  const [ofPeriod] = useState(() => ({
    tahun_pelajaran_id: row.tahun_pelajaran_id || period.tahun_pelajaran_id,
    semester_id: row.semester_id || period.semester_id,
  }))
  const sheetQuery = raporQueries.sheet({ kelas_id, mapel_id, ...ofPeriod })
  // With a stale time of 0 a cached sheet is read again on opening, so that editing doesn't rest
  // on old scores.
  const sheet = useQuery({ ...sheetQuery, staleTime: 0 })
  const ownGrade = (grades?: NilaiRapor[]) => grades?.find((grade) => grade.siswa_id === siswa_id)
  // Undefined both while the sheet is loading and when it holds no grade for this student;
  // `sheet.data` tells the two apart below.
  const stored = ownGrade(sheet.data)
  // With a stored grade, the scores are laid over that record as text, with null as an empty
  // string, and `finalOf` works from the result. Without one, the slots alone decide.
  const finalWith = (scores: Record<SumatifSlot, Score>) =>
    stored
      ? finalOf(
          withEdits(stored, (field) => (field in scores ? String(scores[field as SumatifSlot] ?? '') : undefined)),
          stored,
        )
      : computeNilaiRaporFinal(scores)

  const save = useSaveRemedial()
  const form = useRecordForm({
    schema,
    blank: { siswa_id, kelas_id, mapel_id, ...mapSlots(() => ''), catatan_remedial: row.catatan_remedial },
    mode: 'edit',
    record: sheet.data && (stored ?? {}),
    readAgain: async () => ownGrade(await readAnew(sheetQuery)) ?? {},
    shown: (grade: Partial<NonNullable<typeof stored>>) => mapSlots((slot) => String(grade[slot] ?? '')),
    // Receives the validated numbers, not the typed text. The final grade is computed again from
    // them, and the dialog closes only after a successful save.
    save: (values) =>
      save.mutate({ ...values, ...ofPeriod, nilai_rapor_final: finalWith(values) }, { onSuccess: onClose }),
  })
  const typed = useWatch({ control: form.control })
  // Parsed with the same `toScore` as on submit, so the preview follows the typing: '78,5' already
  // counts as 78.5.
  const final = finalWith(mapSlots((slot) => toScore(typed[slot])))

  return (
    <FormModal
      title={`Remedial ${row.nama_siswa}`}
      size="xl"
      form={form}
      record={sheet}
      name="Nilai siswa"
      save={save}
      submitText="Simpan Remedial"
      onClose={onClose}
    >
      <p className="col-span-full text-base text-muted">
        {row.nama_kelas} · {row.nama_mapel} · KKM {kkm}
      </p>
      <div className="col-span-full grid grid-cols-2 gap-x-4 gap-y-3 sm:grid-cols-3">
        {SUMATIF_SLOTS.map(({ key, title }) => (
          <TextField
            key={key}
            form={form}
            name={key}
            label={title}
            inputMode="decimal"
            hint={<Hint text={typed[key] ?? ''} kkm={kkm} />}
          />
        ))}
        <div className="grid content-start gap-1">
          <span className="text-sm font-medium">Nilai Rapor</span>
          <output className="flex h-control items-center text-xl font-semibold">{final ?? '-'}</output>
          <div>
            <Hint text={String(final ?? '')} kkm={kkm} />
          </div>
        </div>
      </div>
      <TextareaField form={form} name="catatan_remedial" label="Catatan Remedial" rows={2} />
    </FormModal>
  )
}

function Hint({ text, kkm }: { text: string; kkm: number }) {
  // Without a hint from `passHint` no badge is drawn.
  const hint = passHint(text, kkm)
  return hint && <Badge variant={hint.tone}>{hint.label}</Badge>
}
