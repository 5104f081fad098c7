/*
 * Takes three scores and a closing note for one placement and sends them with its id. The form
 * starts from the grade already stored, if there is one, and can read it again from the server.
 */
import { z } from 'zod'

import { inList } from '@/core/records'
import { fetchAttendancePlacements } from '@/internship/api'
import { scoreText } from '@/internship/grading/rules'
import { HubinPklHeaderInfo } from '@/internship/HubinPklHeaderInfo'
import { DetailRow } from '@/ui/cards/SectionCard'
import { NumberField, TextareaField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { savingOf } from './fields'
import type { Penempatan } from './rules'
import { useSimpleGrade } from './writes'

/**
 * Null is let in as a type so that a field can start out empty, and is then refused by the check,
 * with the same message as a bad number. 0 and 100 pass; 85.5, 101 and an empty field do not.
 */
const score = z
  .number()
  .nullable()
  .refine(
    (value) => value !== null && Number.isInteger(value) && value >= 0 && value <= 100,
    'Isi bilangan bulat 0-100',
  )

const schema = z.object({ soft_skills: score, technical_skills: score, discipline: score, catatan: z.string() })

/**
 * The names must be keys of the schema and of `blank`: a further score needs an entry in all
 * three.
 */
const scores = [
  ['soft_skills', 'Soft Skills'],
  ['technical_skills', 'Teknis'],
  ['discipline', 'Kedisiplinan'],
] as const

/** The supervisor's quick grade. The server keeps the placement's other grades and works out the average. */
export default function HubinPklNilaiModal({ selectedPkl, onClose }: { selectedPkl: Penempatan; onClose: () => void }) {
  const { id, Siswa, Mitra, nilai_json, pembimbing_id, tahun_pelajaran_id } = selectedPkl
  // Narrows the second read to the supervisor and year of this placement; a null becomes
  // undefined.
  const scope = { pembimbing_id: pembimbing_id || undefined, tahun_pelajaran_id: tahun_pelajaran_id || undefined }
  const grade = useSimpleGrade()
  const form = useRecordForm({
    schema,
    blank: { soft_skills: null, technical_skills: null, discipline: null, catatan: '' },
    record: nilai_json ?? undefined,
    // The list yields whole placements, so the grade is picked out of the one found. A placement
    // that is gone or not graded gives undefined.
    readAgain: async () => (await inList(() => fetchAttendancePlacements(scope))(id))?.nilai_json ?? undefined,
    save: (nilai) => grade.mutate({ id, nilai }, { onSuccess: onClose }),
  })
  // The average at the bottom is the stored one: it does not follow the scores being typed, and
  // its row is left out while there is none.
  return (
    <FormModal
      size="lg"
      title="Input Penilaian PKL"
      form={form}
      save={savingOf(grade)}
      submitText="Simpan Nilai"
      onClose={onClose}
    >
      <HubinPklHeaderInfo variant="compact" siswaName={Siswa?.nama_siswa} mitraName={Mitra?.nama} />
      <div className="col-span-full grid grid-cols-3 gap-2">
        {scores.map(([name, label]) => (
          <NumberField
            key={name}
            form={form}
            name={name}
            label={label}
            required
            min={0}
            max={100}
            placeholder="0-100"
          />
        ))}
      </div>
      <TextareaField
        form={form}
        name="catatan"
        label="Catatan Akhir Evaluasi Instruktur"
        rows={3}
        placeholder="Tuliskan catatan kemajuan siswa, rekomendasi, atau apresiasi..."
      />
      {!!nilai_json?.nilai_akhir && (
        <DetailRow colSpan={2} label="Nilai Akhir Rata-rata" value={`${scoreText(nilai_json.nilai_akhir)} / 100`} />
      )}
    </FormModal>
  )
}
