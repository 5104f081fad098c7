/*
 * Plans a new supervision visit or edits an existing one, in a form checked by a zod schema. The
 * watched fields steer the rest: teacher and date feed the slot search, class and subject keep
 * their current names on offer, and the status unlocks the score. A slot picked in Slots comes
 * back through take, which writes its period, class and subject into the form. Submitting hands
 * the checked values to the save hook.
 */
import { useQuery } from '@tanstack/react-query'
import clsx from 'clsx'
import { useState } from 'react'
import { useWatch } from 'react-hook-form'
import toast from 'react-hot-toast'
import { z } from 'zod'

import { useKelasOptions } from '@/academic/classes/queries'
import { useMapelOptions } from '@/academic/subjects/queries'
import { formatPukul } from '@/core/dates'
import { inList } from '@/core/records'
import { getTenantToday } from '@/core/time'
import { kurikulumApi } from '@/curriculum/api'
import { useGuruOptions } from '@/teachers/queries'
import { AppButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { SelectField } from '@/ui/form/Choice'
import { DateField, Field, NumberField, TextareaField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { STATUS_OPTIONS } from './presets'
import { supervisiQueries } from './queries'
import { isAhead, type SupervisiRecord, type SupervisiSlotRecommendation as Slot } from './rules'
import { useSaveSupervisi } from './writes'

const scoreRange = 'Nilai harus antara 0 dan 100'
/**
 * An unset supervisor leaves the schema as null, so its input and output types differ. The last
 * rule needs status and date together and so runs on the whole object; its path puts the message
 * at the status field. The score may stay null even for a completed visit.
 */
const supervisiFormSchema = z
  .object({
    guru_id: z.string().min(1, 'Guru wajib dipilih'),
    supervisor_id: z.string().transform((id) => id || null),
    tanggal: z.string().min(1, 'Tanggal wajib diisi'),
    jam_ke: z
      .number('Jam ke- wajib diisi minimal 1')
      .min(1, 'Jam ke- wajib diisi minimal 1')
      .max(15, 'Jam ke- maksimal 15'),
    kelas: z.string().min(1, 'Kelas wajib dipilih'),
    mapel: z.string().min(1, 'Mata pelajaran wajib dipilih'),
    catatan: z.string(),
    status: z.string().min(1),
    nilai: z.number().min(0, scoreRange).max(100, scoreRange).nullable(),
  })
  .refine((visit) => visit.status !== 'COMPLETED' || !isAhead(visit), {
    path: ['status'],
    message: 'Supervisi yang belum berlangsung tidak dapat diselesaikan',
  })

/**
 * A function, so that today's date is worked out when the form asks for it and not once when the
 * module loads. Its type is the schema's input, in which supervisor_id is still a string.
 */
const defaults = (): z.input<typeof supervisiFormSchema> => ({
  guru_id: '',
  supervisor_id: '',
  tanggal: getTenantToday(),
  jam_ke: 1,
  kelas: '',
  mapel: '',
  catatan: '',
  status: 'SCHEDULED',
  nilai: null,
})

/** Class and subject are kept by name, and a name that no longer exists stays on offer. */
const byName = (names: string[], current: string) =>
  [...new Set([...names, current])].filter(Boolean).map((value) => ({ value, label: value }))

type Props = {
  /**
   * Left out for a new visit. Its presence changes the title, gives the save hook an id and hides
   * the slot search.
   */
  visit?: SupervisiRecord
  onClose: () => void
}

export default function SupervisiFormModal({ visit, onClose }: Props) {
  const save = useSaveSupervisi(visit?.id)
  const form = useRecordForm({
    schema: supervisiFormSchema,
    blank: defaults(),
    record: visit,
    readAgain: inList(kurikulumApi.getSupervisi),
    // Closing waits for the write to succeed, so a failed save leaves the entries on screen for
    // another try.
    save: (values) => save.mutate(values, { onSuccess: onClose }),
  })
  // useWatch returns the values in the order of the names, so both lists must be changed together.
  const [guruId, tanggal, kelas, mapel, status] = useWatch({
    control: form.control,
    name: ['guru_id', 'tanggal', 'kelas', 'mapel', 'status'],
  })
  // rawList is taken out so that the rest can be spread into both SearchableSelects without
  // handing them a prop that is not meant for them.
  const { rawList: _teachers, ...teachers } = useGuruOptions()
  const classes = useKelasOptions().rawList.map(({ nama_kelas }) => nama_kelas)
  const subjects = useMapelOptions().rawList.map(({ nama_mapel }) => nama_mapel)
  const isCompleted = status === 'COMPLETED'

  // Teacher and date are left alone, since the slot was looked up by them.
  function take(slot: Slot) {
    // By itself, setValue neither marks a field as changed nor checks it again, so an earlier
    // "required" message would stay beside a value that has just been filled in.
    for (const name of ['jam_ke', 'kelas', 'mapel'] as const)
      form.setValue(name, slot[name], { shouldDirty: true, shouldValidate: true })
    toast.success(`Slot dipilih: Jam Ke-${slot.jam_ke} - Kelas ${slot.kelas}`)
  }

  // Slots is keyed by teacher and date, so a change of either mounts it afresh and drops the slot
  // highlighted before. The chosen teacher is filtered out of the supervisor's options. The score
  // field is disabled until the status is COMPLETED, and its placeholder says so.
  return (
    <FormModal
      title={visit ? 'Edit Jadwal Supervisi' : 'Tambah Jadwal Supervisi'}
      form={form}
      save={{ ...save, error: null }}
      submitText="Simpan Jadwal Supervisi"
      onClose={onClose}
    >
      <Field form={form} name="guru_id" label="Guru Terobservasi" required>
        {(control) => (
          <SearchableSelect
            {...control}
            {...teachers}
            placeholder="Pilih Guru"
            searchPlaceholder="Cari Guru..."
            emptyMessage="Tidak ditemukan."
          />
        )}
      </Field>
      <Field form={form} name="supervisor_id" label="Supervisor / Penilai">
        {(control) => (
          <SearchableSelect
            {...control}
            {...teachers}
            clearable
            options={teachers.options.filter(({ value }) => value !== guruId)}
            placeholder="Pilih Supervisor"
            searchPlaceholder="Cari Supervisor..."
            emptyMessage="Tidak ditemukan."
          />
        )}
      </Field>
      <DateField form={form} name="tanggal" label="Tanggal Supervisi" required />
      <NumberField form={form} name="jam_ke" label="Jam Ke-" required min={1} max={15} />
      {!visit && guruId && tanggal && (
        <Slots key={guruId + tanggal} guruId={guruId} tanggal={tanggal} onSelect={take} />
      )}
      <SelectField
        form={form}
        name="mapel"
        label="Mata Pelajaran"
        required
        placeholder="Pilih Mata Pelajaran"
        options={byName(subjects, mapel)}
      />
      <SelectField
        form={form}
        name="kelas"
        label="Kelas"
        required
        placeholder="Pilih Kelas"
        options={byName(classes, kelas)}
      />
      <TextareaField
        form={form}
        name="catatan"
        label="Catatan Observasi (Opsional)"
        rows={2}
        placeholder="Contoh: Pembelajaran interaktif, perlu peningkatan manajemen kelas."
      />
      <SelectField
        form={form}
        name="status"
        label="Status Supervisi"
        placeholder="Pilih Status"
        options={STATUS_OPTIONS}
      />
      <NumberField
        form={form}
        name="nilai"
        label="Nilai Kinerja (0-100)"
        min={0}
        max={100}
        disabled={!isCompleted}
        placeholder={isCompleted ? 'Skor 0-100' : 'Set SELESAI dulu'}
      />
    </FormModal>
  )
}

/** The lessons that the teacher gives on that day. */
function Slots({ guruId, tanggal, onSelect }: { guruId: string; tanggal: string; onSelect: (slot: Slot) => void }) {
  // With enabled set to false, nothing is requested on mount or when the props change; the
  // button's refetch starts the search. Lessons still in the cache for the same teacher and date
  // appear without a click.
  const slots = useQuery({ ...supervisiQueries.slots(guruId, tanggal), enabled: false })
  // Serves the highlight and aria-pressed only. The form gets its values through onSelect, so
  // editing the period by hand afterwards leaves the slot highlighted.
  const [chosenId, choose] = useState<string>()
  // Before the first search there is no data and so no sentence, while an empty list says that the
  // teacher has no lessons that day. empty:hidden removes the childless grid, which would
  // otherwise still add a gap to the section.
  return (
    <section className="col-span-full grid gap-2 rounded-md bg-sunken p-3">
      <div className="flex flex-wrap items-center justify-between gap-2">
        <h3 className="text-base font-semibold">Automasi Rekomendasi Jadwal</h3>
        <AppButton variant="outline" size="sm" isLoading={slots.isFetching} onClick={() => void slots.refetch()}>
          Cari Jadwal Mengajar Guru
        </AppButton>
      </div>
      <FailedRead query={slots} name="Jadwal mengajar" />
      {slots.data && (
        <p className="text-sm text-muted">
          {slots.data.length ? 'Pilih Slot Jam Mengajar:' : 'Guru ini tidak mengajar pada tanggal tersebut.'}
        </p>
      )}
      <div className="grid gap-2 empty:hidden sm:grid-cols-2">
        {slots.data?.map((slot) => (
          <button
            key={slot.id}
            type="button"
            aria-pressed={slot.id === chosenId}
            className={clsx(
              'grid gap-0.5 rounded-md border p-2 text-left text-sm',
              slot.id === chosenId ? 'border-work-line bg-work-soft' : 'bg-surface',
            )}
            onClick={() => {
              choose(slot.id)
              onSelect(slot)
            }}
          >
            <span className="flex items-center justify-between gap-2 font-semibold">
              Jam Ke-{slot.jam_ke} ({formatPukul(slot.jam_mulai, slot.jam_selesai)}) <Badge>{slot.kelas}</Badge>
            </span>
            {slot.mapel}
            <span className="text-success-ink">✓ {slot.recommended_supervisors.length} supervisor bebas bentrok</span>
          </button>
        ))}
      </div>
    </section>
  )
}
