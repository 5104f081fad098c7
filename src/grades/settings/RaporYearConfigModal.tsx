/*
 * Shows the form for one school year's report card settings and saves it. The row from the list of
 * years fills the form first, and the fuller settings read through a semester replace it once they
 * arrive. The place of issue falls back on the school's city. On saving, the principal's name and
 * number are held back for the running year, and the modal closes when the write has succeeded.
 */
import { useQuery } from '@tanstack/react-query'
import { z } from 'zod'

import { useSemesterOptions } from '@/academic/periods/queries'
import { orNull } from '@/core/request'
import { raporApi } from '@/grades/api'
import { raporQueries } from '@/grades/queries'
import { MODE_CETAK_LABELS, type RaporYearSettings } from '@/grades/rules'
import { SelectField } from '@/ui/form/Choice'
import { TextField } from '@/ui/form/Field'
import { FormModal, FormSection, useRecordForm } from '@/ui/form/FormModal'

import { useSchoolCity } from './schoolCity'
import { useSaveRaporSettings } from './writes'

/**
 * The place is trimmed before its length is checked, so ' A ' counts as one character and is
 * refused. The dates are plain strings, which lets an empty date field pass.
 */
const schema = z.object({
  tempat_terbit: z.string().trim().min(2, 'Tempat terbit minimal 2 karakter'),
  tanggal_rapor_ganjil: z.string(),
  tanggal_pts_ganjil: z.string(),
  tanggal_rapor_genap: z.string(),
  tanggal_pleno_genap: z.string(),
  tanggal_rapor_p5: z.string(),
  kepsek_nama: z.string().trim(),
  kepsek_nip: z.string().trim(),
  ukuran_kertas: z.string(),
  mode_cetak_rapor: z.enum(['CP_ONLY', 'SUMATIF_ONLY', 'SUMATIF_AND_CP']),
})

/**
 * The keys of the labels become the values of the options, so a key that the enum above lacks
 * could be chosen but would fail validation.
 */
const modes = Object.entries(MODE_CETAK_LABELS).map(([value, label]) => ({ value, label }))

/** One school year's place and dates of issue, signer and form. */
export default function RaporYearConfigModal({
  yearRow,
  onClose,
}: {
  yearRow: RaporYearSettings
  onClose: () => void
}) {
  const { tahun_pelajaran_id } = yearRow
  // The list of all years does not tell the date of the P5 reports. It comes with any semester's settings.
  const [semester] = useSemesterOptions({ tahunPelajaranId: tahun_pelajaran_id }).options
  // Both the query and the reading again below use this period, so they ask for the same settings.
  const period = { tahun_pelajaran_id, semester_id: semester?.value ?? '' }
  // Until this answers, `whole` is undefined and the form has to make do with the row from the
  // list.
  const { data: whole } = useQuery(raporQueries.settings(period))
  const save = useSaveRaporSettings()
  const city = useSchoolCity()
  const form = useRecordForm({
    schema,
    blank: yearRow,
    record: whole ?? yearRow,
    // A year that nobody has set up yet may have none.
    readAgain: async () => (semester && (await raporApi.getRaporSettings(period).catch(orNull))) || yearRow,
    // A stored place wins; the city stands in when the stored one is empty.
    shown: ({ tempat_terbit }) => ({ tempat_terbit: tempat_terbit || city }),
    save: ({ kepsek_nama, kepsek_nip, ...values }) => {
      // The signer's two fields are disabled for the running year, so their values are left out of
      // the request as well.
      const signer = yearRow.is_active ? {} : { kepsek_nama, kepsek_nip }
      save.mutate({ ...values, ...signer, tahun_pelajaran_id }, { onSuccess: onClose })
    },
  })
  // The set drops a repeated size: a stored 'A4' gives two options, while a stored 'A5' is added
  // as a third, so that the select can show the current value.
  const papers = [...new Set(['A4', 'F4', yearRow.ukuran_kertas])].map((value) => ({ value, label: value }))
  return (
    <FormModal title={`Atur Slot Rapor ${yearRow.tahun_ajaran}`} form={form} save={save} onClose={onClose}>
      <FormSection title="Titimangsa">
        <TextField form={form} name="tempat_terbit" label="Tempat Terbit" required wide />
        <TextField form={form} name="tanggal_rapor_ganjil" label="Tanggal Rapor Ganjil" type="date" />
        <TextField form={form} name="tanggal_pts_ganjil" label="Tanggal PTS Ganjil" type="date" />
        <TextField form={form} name="tanggal_rapor_genap" label="Tanggal Rapor Genap" type="date" />
        <TextField form={form} name="tanggal_pleno_genap" label="Tanggal Pleno Genap" type="date" />
        <TextField
          form={form}
          name="tanggal_rapor_p5"
          label="Tanggal Rapor P5"
          type="date"
          hint="Jika kosong, mengikuti tanggal rapor semesternya."
        />
      </FormSection>
      <FormSection title="Penandatangan dan Blanko">
        <TextField
          form={form}
          name="kepsek_nama"
          label="Nama Kepala Sekolah"
          disabled={yearRow.is_active}
          hint={
            yearRow.is_active
              ? 'Rapor tahun berjalan mengikuti Profil Sekolah, atau struktur organisasi jika profil kosong.'
              : 'Jika kosong, diambil dari profil sekolah.'
          }
        />
        <TextField form={form} name="kepsek_nip" label="NIP Kepala Sekolah" disabled={yearRow.is_active} />
        <SelectField
          form={form}
          name="ukuran_kertas"
          label="Ukuran Kertas"
          options={papers}
          hint="PDF rapor selalu dibuat dalam ukuran A4."
        />
        <SelectField form={form} name="mode_cetak_rapor" label="Mode Cetak Rapor" options={modes} />
      </FormSection>
    </FormModal>
  )
}
