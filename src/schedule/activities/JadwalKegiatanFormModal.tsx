/*
 * Creates or edits an activity, which the form holds as one draft and stores as a list of records.
 * The draft shown is what was typed, with the dates of the school year laid over it unless the
 * user sets them by hand. On submit the draft is checked, merged with what others have stored
 * meanwhile, checked again and handed to onSave. Errors are kept by field name, and any edit
 * clears them all.
 */
import { useMutation } from '@tanstack/react-query'
import { Suspense, useState, type FormEvent } from 'react'
import toast from 'react-hot-toast'
import { z } from 'zod'

import { useKelasOptions } from '@/academic/classes/queries'
import { useSemesterOptions } from '@/academic/periods/queries'
import { dayOf } from '@/core/records'
import { getTenantToday } from '@/core/time'
import { jadwalApi } from '@/schedule/api'
import { ClassTiles } from '@/schedule/ClassTiles'
import { timeToMinutes, type JadwalKegiatan } from '@/schedule/rules'
import { useJenisKegiatanMaster } from '@/student-affairs/activity-types/queries'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Checkbox } from '@/ui/controls/Checkbox'
import { DatePicker } from '@/ui/controls/DatePicker'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Modal, ModalBody, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { useSharedRecord } from '@/ui/form/useSharedRecord'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { ActivityTimes } from './ActivityTimes'
import {
  activityClash,
  draftFault,
  draftRecords,
  ENDS_BEFORE_IT_BEGINS,
  isCadetCore,
  isExtracurricular,
  isTime,
  openDraft,
  schedulable,
  type ActivityRecord,
  type Draft,
  type Opening,
} from './rules'

/**
 * Checks one record, not the draft. An end time may be missing or blank, but if given it must be
 * later than the start, so 07:00 to 07:00 fails. The last day may equal the first. Those dates are
 * compared as text, which is right only while they are written year first. The path of each rule
 * decides which field shows the message.
 */
export const jadwalKegiatanSchema = z
  .object({
    nama: z.string().min(1, 'Nama kegiatan wajib diisi').max(120, 'Nama terlalu panjang'),
    jenis_kegiatan: z.string().min(1, 'Pilih kategori kegiatan'),
    hari: z.array(z.string()).min(1, 'Pilih minimal satu hari pelaksanaan'),
    waktu_mulai: z.string().min(1, 'Waktu mulai wajib diisi').refine(isTime, 'Format jam mulai tidak valid (HH:mm)'),
    waktu_selesai: z
      .string()
      .nullish()
      .refine((end) => !end?.trim() || isTime(end), 'Format jam selesai tidak valid (HH:mm)'),
    target_semua_kelas: z.boolean(),
    target_kelas_ids: z.array(z.string()),
    berlaku_mulai: z.string().min(1, 'Tanggal berlaku mulai wajib diisi'),
    berlaku_sampai: z.string().nullish(),
    tahun_pelajaran_id: z.string().optional(),
    termasuk_siklus_ketarunaan: z.boolean().optional(),
  })
  .refine((it) => it.target_semua_kelas || it.target_kelas_ids.length > 0, {
    path: ['target_kelas_ids'],
    message: 'Pilih minimal satu kelas target jika tidak memilih seluruh kelas',
  })
  .refine((it) => !it.waktu_selesai?.trim() || timeToMinutes(it.waktu_selesai) > timeToMinutes(it.waktu_mulai), {
    path: ['waktu_selesai'],
    message: 'Jam selesai harus lebih besar dari jam mulai',
  })
  .refine((it) => !it.berlaku_sampai?.trim() || it.berlaku_sampai >= it.berlaku_mulai, {
    path: ['berlaku_sampai'],
    message: ENDS_BEFORE_IT_BEGINS,
  })

/** The records that are edited, as they are stored by now. */
async function readRecords(opened: JadwalKegiatan[]) {
  const all = await jadwalApi.getJadwalKegiatan()
  // Matching by id leaves out records deleted meanwhile. If none is left the result is undefined,
  // not an empty list.
  const now = all.filter(({ id }) => opened.some((one) => one.id === id))
  return now.length ? now : undefined
}

/**
 * Words for the part of the form in which another user's change is found. Fields that share a
 * word, such as times and perDay, look the same to the user; a field not listed here gets a
 * general phrase.
 */
const placeNames: Partial<Record<keyof Draft, string>> = {
  days: 'hari pelaksanaan',
  perDay: 'jam pelaksanaan',
  times: 'jam pelaksanaan',
  target_kelas_ids: 'kelas',
  berlaku_mulai: 'masa berlaku',
  berlaku_sampai: 'masa berlaku',
}

type Props = Opening & {
  tahunPelajaranId?: string
  allRecords: JadwalKegiatan[]
  /** Tells its own failure. */
  onSave: (records: ActivityRecord[]) => Promise<unknown>
  onClose: () => void
}

/**
 * What remains in opening is either the records to edit or a preset name. Without records the form
 * creates a new activity.
 */
export default function JadwalKegiatanFormModal({ tahunPelajaranId, allRecords, onSave, onClose, ...opening }: Props) {
  const { records = [] } = opening
  const types = useJenisKegiatanMaster().rawList
  const classes = useKelasOptions()
  const semesters = useSemesterOptions({ tahunPelajaranId }).rawList
  const saving = useMutation({ mutationFn: onSave })
  // The function form builds the draft on the first render only; later props do not overwrite what
  // is typed.
  const [typed, setDraft] = useState(() => openDraft(opening, getTenantToday()))
  // Kept as the object that the form began with. The guard below compares by identity, so any edit
  // counts as a change, even one typed back to the old value.
  const [opened] = useState(typed)
  // A new activity has no stored records that others could change, hence undefined.
  const shared = useSharedRecord(
    records.length ? records : undefined,
    (now) => openDraft({ ...opening, records: now }, getTenantToday()),
    {
      readAgain: () => readRecords(records),
      theirsAt: (_, [field]) => placeNames[field as keyof Draft] ?? 'isian yang sama',
    },
  )
  // An existing activity starts with its own stored dates, a new one with those of the school
  // year.
  const [validity, setValidity] = useState<'TAHUN_PELAJARAN' | 'MANUAL'>(records.length ? 'MANUAL' : 'TAHUN_PELAJARAN')
  const [errors, setErrors] = useState<Record<string, string | undefined>>({})

  // Start and end days of all semesters in one sorted list, without the empty ones, so the order
  // in which the semesters arrive does not matter. The ends of the list are the bounds of the
  // year.
  const dates = semesters
    .flatMap((one) => [one.tanggal_mulai, one.tanggal_selesai].map(dayOf))
    .filter(Boolean)
    .sort()
  const [first = '', last = ''] = [dates[0], dates.at(-1)]
  const today = getTenantToday()
  // In the summer the old year is still the active one. What is planned then begins, and is not over.
  const isOver = !!last && last < today
  // A year of which only one semester is entered has no known end.
  const ofYear = {
    berlaku_mulai: isOver ? today : first || typed.berlaku_mulai,
    berlaku_sampai: isOver || semesters.length < 2 ? '' : last,
  }
  // Laid over on each render and not stored, so semesters that load after the dialog has opened
  // still set the dates.
  const draft = validity === 'MANUAL' ? typed : { ...typed, ...ofYear }
  // The edited records are left out of others, or the activity would clash with itself. classIds
  // is undefined while no classes are loaded, which keeps "not known" apart from an empty list. A
  // record's own school year goes before the one passed in.
  const context = {
    types,
    others: allRecords.filter(({ id }) => !records.some((own) => own.id === id)),
    classIds: classes.rawList.length ? classes.rawList.map(({ id }) => id) : undefined,
    tahunPelajaranId: records[0]?.tahun_pelajaran_id || tahunPelajaranId,
  }
  // Builds on draft, not on typed, so the dates shown at that moment are stored along with the
  // edit.
  function change(next: Partial<Draft>) {
    setDraft({ ...draft, ...next })
    setErrors({})
  }

  /** The records to store, unless something keeps them from that. */
  function made(draft: Draft) {
    // A fault of the whole draft goes first; otherwise the issues of the first record that has
    // some are used.
    const fault = draftFault(draft, context)
    const all = draftRecords(draft, context)
    const issues = all.map((record) => jadwalKegiatanSchema.safeParse(record).error?.issues).find(Boolean) ?? []
    const faults = fault ? [fault] : issues.map(({ path, message }) => ({ field: String(path[0]), message }))
    // With equal keys fromEntries keeps the last one, so the list is reversed to keep the first
    // message: of two for waktu_mulai, the earlier is shown.
    setErrors(Object.fromEntries(faults.toReversed().map(({ field, message }) => [field, message])))
    // Moves the focus in ActivityTimes to the day at fault.
    if (fault?.day) setDraft({ ...draft, focusedDay: fault.day })
    if (!faults[0]) return all
    return void toast.error(faults[0].message)
  }

  const isSaving = shared.isChecking || saving.isPending
  const guard = useDiscardGuard(typed !== opened, isSaving)
  async function submit(event: FormEvent) {
    event.preventDefault()
    // The first check comes before the merge, so a draft with faults is turned down without
    // reading the stored records again.
    if (isSaving || !made(draft)) return
    // What others have changed meanwhile may clash with what is typed here. After a failure the activity may be half
    // written: its missing days are then nobody else's change.
    const merged = saving.isError ? draft : await shared.merge(draft)
    // No merged draft, or one with a fault, ends the attempt before anything is written.
    const all = merged && made(merged)
    if (!all) return
    // Shows the merged values in the form, so that another try after a failure starts from what
    // was sent.
    setDraft(merged)
    saving.mutate(all)
  }

  // The draft's own category is added so that it can still be chosen when the master list lacks
  // it. The Set removes duplicates, and the empty category of a new draft is filtered out below.
  const categories = new Set([
    'PEMBIASAAN',
    'ESKUL',
    ...schedulable(types).map(({ nama }) => nama),
    draft.jenis_kegiatan,
  ])
  // The picker is locked while the dates come from the school year, since a typed date would be
  // covered by the year's.
  const date = (field: keyof typeof ofYear, label: string, placeholder?: string) => (
    <FieldFrame label={label} error={errors[field]}>
      <DatePicker
        placeholder={placeholder}
        disabled={validity !== 'MANUAL'}
        value={draft[field]}
        onChange={(day) => change({ [field]: day })}
      />
    </FieldFrame>
  )
  // A clash with other activities shows at the days while the user is still editing, unless an
  // error from submitting takes its place. For a core cadet activity the cycle box is ticked and
  // locked, whatever the draft holds.
  return (
    <Modal
      size="2xl"
      title={records.length ? 'Edit Jadwal Kegiatan' : 'Tambah Jadwal Kegiatan'}
      disableClose={isSaving}
      onClose={() => guard(onClose)}
    >
      <form noValidate onSubmit={(event) => void submit(event)}>
        <div className="grid grid-cols-1 gap-3">
          <ModalBody>
            <AppInput
              required
              label="Nama Kegiatan"
              error={errors.nama}
              value={draft.nama}
              onChange={({ target }) => change({ nama: target.value })}
            />
            <FieldFrame required label="Kategori" error={errors.jenis_kegiatan}>
              <SearchableSelect
                placeholder="Pilih kategori"
                emptyMessage="Tidak ditemukan."
                options={[...categories].filter(Boolean).map((value) => ({ value, label: value }))}
                value={draft.jenis_kegiatan}
                onValueChange={(jenis_kegiatan) => change({ jenis_kegiatan })}
              />
            </FieldFrame>
          </ModalBody>
          <ActivityTimes
            draft={draft}
            onChange={change}
            dayError={errors.hari ?? activityClash(draft, context)}
            timeError={errors.waktu_mulai ?? errors.waktu_selesai}
          />
          <FieldFrame error={errors.target_kelas_ids ?? (classes.isError && 'Daftar kelas gagal dimuat.')}>
            <Checkbox
              label="Berlaku untuk seluruh kelas"
              checked={draft.target_semua_kelas}
              onCheckedChange={(target_semua_kelas) => change({ target_semua_kelas })}
            />
            {!draft.target_semua_kelas && (
              <Suspense>
                <ClassTiles
                  classes={classes.rawList}
                  value={draft.target_kelas_ids}
                  onChange={(target_kelas_ids) => change({ target_kelas_ids })}
                />
              </Suspense>
            )}
          </FieldFrame>
          <Checkbox
            label="Berlaku sepanjang tahun pelajaran"
            checked={validity === 'TAHUN_PELAJARAN'}
            onCheckedChange={(isOn) => {
              // Stores the dates now shown before the mode flips, so setting them by hand starts
              // from the year's dates. It also makes typed a new object, and the guard then counts
              // the switch as a change.
              change({})
              setValidity(isOn ? 'TAHUN_PELAJARAN' : 'MANUAL')
            }}
          />
          <ModalBody>
            {date('berlaku_mulai', 'Berlaku Mulai')}
            {date('berlaku_sampai', 'Berlaku Sampai', 'Tanpa batas')}
          </ModalBody>
          {!isExtracurricular(draft, types) && (
            <Checkbox
              label="Masuk siklus Program Ketarunaan (1× tap)"
              disabled={isCadetCore(draft)}
              checked={isCadetCore(draft) || draft.inCadetCycle}
              onCheckedChange={(inCadetCycle) => change({ inCadetCycle })}
            />
          )}
        </div>
        <ModalFooter>
          <AppButton variant="outline" disabled={isSaving} onClick={() => guard(onClose)}>
            Batal
          </AppButton>
          <AppButton type="submit" isLoading={isSaving}>
            Simpan Jadwal
          </AppButton>
        </ModalFooter>
      </form>
    </Modal>
  )
}
