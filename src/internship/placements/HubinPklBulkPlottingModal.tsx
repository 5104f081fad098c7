/*
 * Places many students at one partner with a single save. The ticked students live in the form's
 * `items`, not in the class list, so they survive a change of class. `ClassRoll` shows one class
 * at a time, works out who can be ticked from the class's placements, and hands the whole new
 * selection back through `onChange`. On save the form values are completed with the active year
 * and semester and sent as one body.
 */
import { useQuery } from '@tanstack/react-query'
import { useWatch } from 'react-hook-form'
import toast from 'react-hot-toast'
import { z } from 'zod'

import { useSemesterOptions, useTahunPelajaranOptions } from '@/academic/periods/queries'
import { formatTanggal } from '@/core/dates'
import { dayOf } from '@/core/records'
import { getTenantToday } from '@/core/time'
import { KelasSelect, SemesterSelect, TahunPelajaranSelect } from '@/pickers/selects'
import { useSiswaOptions } from '@/students/queries'
import { Checkbox } from '@/ui/controls/Checkbox'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'
import { Field, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { instantOf, OtherYearAlert, PartnerField, savingOf, SupervisorField } from './fields'
import { pklQueries } from './queries'
import type { Penempatan, PlacementScope } from './rules'
import { useBulkPlacement } from './writes'

/**
 * An empty string stands for "not chosen" in each text field, and the schema lets it through. What
 * is really needed, a student and a partner, is checked in `save`. Each item carries its own
 * class, because the selection may span several.
 */
const schema = z.object({
  kelas_id: z.string(),
  items: z.array(z.object({ siswa_id: z.string(), kelas_id: z.string() })),
  mitra_id: z.string(),
  pembimbing_id: z.string(),
  tanggal_mulai: z.string(),
  tanggal_selesai: z.string(),
  tahun_pelajaran_id: z.string(),
  semester_id: z.string(),
})

type Items = z.infer<typeof schema>['items']

/** Places several students, of one class or more, at one partner. */
export default function HubinPklBulkPlottingModal({ scope, onClose }: { scope: PlacementScope; onClose: () => void }) {
  const save = useBulkPlacement()
  const { activeYear } = useTahunPelajaranOptions()
  const { activeSemester, allRawList: semesters } = useSemesterOptions()
  const form = useRecordForm({
    schema,
    blank: {
      kelas_id: scope.kelas_id ?? '',
      items: [],
      mitra_id: '',
      pembimbing_id: '',
      tanggal_mulai: getTenantToday(),
      tanggal_selesai: '',
      tahun_pelajaran_id: scope.tahun_pelajaran_id ?? '',
      semester_id: '',
    },
    // Both checks end in a toast and leave the form open with the selection intact.
    save: (values) => {
      if (!values.items.length) return toast.error('Mohon pilih minimal satu siswa untuk di-plot')
      if (!values.mitra_id) return toast.error('Mohon pilih mitra industri')
      // The year picked in the form wins, then the active one; without either, null is sent.
      const year = values.tahun_pelajaran_id || activeYear?.id || null
      // The whole record is looked up, not just its id, since the body needs to know which year
      // the semester belongs to.
      const semester = semesters.find(({ id }) => id === (values.semester_id || activeSemester?.id))
      // Empty choices become null, and an emptied start day becomes the present moment. The
      // semester goes along only if it belongs to the year being sent: with year B picked and the
      // active semester in year A, the ids differ and `semester_id` is null. `kelas_id` is just
      // the class open at that moment; the students' own classes are in `items`.
      const body = {
        ...values,
        siswa_ids: values.items.map(({ siswa_id }) => siswa_id),
        kelas_id: values.kelas_id || null,
        pembimbing_id: values.pembimbing_id || null,
        tanggal_mulai: instantOf(values.tanggal_mulai) ?? new Date().toISOString(),
        tanggal_selesai: instantOf(values.tanggal_selesai),
        tahun_pelajaran_id: year,
        semester_id: semester?.tahun_pelajaran_id === year ? semester.id : null,
      }
      // The modal closes on success only, so a failed save keeps the ticks for another try.
      return save.mutate(body, { onSuccess: onClose })
    },
  })
  // Watched rather than read once, because the button's count, the class list and the partner
  // field follow these values as they change.
  const [kelasId, yearId, items, from, until] = useWatch({
    control: form.control,
    name: ['kelas_id', 'tahun_pelajaran_id', 'items', 'tanggal_mulai', 'tanggal_selesai'],
  })

  return (
    <FormModal
      title="Plotting Massal PKL"
      form={form}
      save={savingOf(save)}
      submitText={`Tempatkan ${items.length} Siswa`}
      onClose={onClose}
    >
      <Field form={form} name="kelas_id" label="Kelas" hint="Pilihan tetap tersimpan saat berganti kelas." wide>
        {(control) => <KelasSelect {...control} jurusanId={scope.jurusan_id} />}
      </Field>
      {kelasId && (
        <ClassRoll
          kelasId={kelasId}
          yearId={yearId || activeYear?.id}
          from={from || getTenantToday()}
          items={items}
          onChange={(next) => form.setValue('items', next, { shouldDirty: true })}
        />
      )}
      <PartnerField form={form} name="mitra_id" label="Mitra Industri" from={from} until={until} />
      <SupervisorField form={form} name="pembimbing_id" label="Guru Pembimbing" />
      <TextField form={form} name="tanggal_mulai" label="Tanggal Mulai" type="date" />
      <TextField form={form} name="tanggal_selesai" label="Tanggal Selesai" type="date" />
      <Field form={form} name="tahun_pelajaran_id" label="Tahun Pelajaran">
        {(control) => <TahunPelajaranSelect {...control} />}
      </Field>
      <Field form={form} name="semester_id" label="Semester">
        {(control) => <SemesterSelect {...control} tahunPelajaranId={yearId} placeholder="Semester aktif" />}
      </Field>
      <OtherYearAlert start={from} yearId={yearId} />
    </FormModal>
  )
}

type RollProps = { kelasId: string; yearId?: string; from: string; items: Items; onChange: (items: Items) => void }

/**
 * Sorts the class into those away, those placed before and those never placed. Take five students,
 * one away and one whose placement is finished: `present` has four, `fresh` three, and the "all"
 * box covers those three. Once these have finished too, `fresh` is empty and the box covers all
 * who are present, as a second placement.
 */
function ClassRoll({ kelasId, yearId, from, items, onChange }: RollProps) {
  const students = useSiswaOptions({ kelasId })
  const placements = useQuery(pklQueries.placements('list', { tahun_pelajaran_id: yearId, kelas_id: kelasId }))
  // A cancelled placement counts for nothing here, neither as being away nor as a first placement.
  const standing = placements.data?.filter(({ status }) => status !== 'BATAL') ?? []
  const placed = new Set(standing.map(({ siswa_id }) => siswa_id))
  // Some schools send a class twice a year.
  const isAway = ({ status, tanggal_selesai: last }: Penempatan) => status === 'AKTIF' && (!last || dayOf(last) > from)
  // Away means active with no last day, or with one after the chosen start. A placement ending on
  // 2026-12-31 does not block a start on 2026-12-31, but blocks one on 2026-12-30. The value may
  // be null, so ask the map with `has`, not by the value it returns.
  const away = new Map(standing.filter(isAway).map((one) => [one.siswa_id, one.tanggal_selesai]))
  const present = students.rawList.map(({ id }) => id).filter((id) => !away.has(id))
  const fresh = present.filter((id) => !placed.has(id))
  // The second test keeps an empty class, or one that is away as a whole, from being offered a
  // second placement.
  const isSecond = !fresh.length && present.length > 0
  const free = isSecond ? present : fresh
  /** Whoever is away is placed from that day on: the first day is chosen further down. */
  const awayText = (last?: string | null) => (last ? `PKL s.d. ${formatTanggal(last)}` : 'sudah ditempatkan')
  const isTicked = (id: string) => items.some(({ siswa_id }) => siswa_id === id)
  // The given ids are taken out first and then put back if ticked, so no student is listed twice.
  // With 1 and 2 selected, ticking 2 and 3 gives 1, 2, 3; unticking 2 and 3 leaves 1. Students of
  // other classes are not touched.
  const tick = (ids: string[], isOn: boolean) =>
    onChange([
      ...items.filter(({ siswa_id }) => !ids.includes(siswa_id)),
      ...(isOn ? ids : []).map((siswa_id) => ({ siswa_id, kelas_id: kelasId })),
    ])

  // Both reads are awaited, because without the placements everybody would look free to be placed.
  if (students.isLoading || placements.isLoading)
    return <LoadingIndicator className="col-span-full" text="Memuat siswa..." />
  return (
    <div className="col-span-full grid gap-2 rounded-md border p-3">
      <FailedRead query={{ ...students, isFetching: false }} name="Daftar siswa" />
      <FailedRead query={placements} name="Penempatan kelas ini" />
      <Checkbox
        label={`${isSecond ? 'Semua untuk PKL kedua' : 'Semua yang belum ditempatkan'} (${free.length})`}
        disabled={!free.length}
        checked={free.length > 0 && free.every(isTicked)}
        onChange={(isOn) => tick(free, isOn)}
      />
      <div className="grid max-h-56 gap-2 overflow-x-hidden overflow-y-auto border-t pt-2 sm:grid-cols-2">
        {!students.isError && students.rawList.length === 0 && (
          <p className="text-muted">Kelas ini belum memiliki siswa.</p>
        )}
        {students.rawList.map(({ id, nama_siswa, nis }) => (
          <Checkbox
            key={id}
            label={`${nama_siswa} (${away.has(id) ? awayText(away.get(id)) : placed.has(id) ? 'PKL kedua' : nis || '-'})`}
            disabled={away.has(id)}
            checked={isTicked(id)}
            onChange={(isOn) => tick([id], isOn)}
          />
        ))}
      </div>
    </div>
  )
}
