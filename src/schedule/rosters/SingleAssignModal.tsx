/*
 * Renders the dialog that puts one teacher on duty or edits a stored duty. The form keeps slots as
 * text; spanOf turns them into numbers and clock times, both for the hints of the slot fields and
 * for the body that is saved, so the times shown are the times sent. On saving, that body must
 * pass the stricter schema, and its first problem becomes a toast. After a successful save the
 * page hears the day, then the dialog closes.
 */
import { useState, type ChangeEvent } from 'react'
import { useWatch } from 'react-hook-form'
import toast from 'react-hot-toast'
import { z } from 'zod'

import { DAY_OPTIONS, findDayOption, type WeekdayCode } from '@/core/dates'
import { inList } from '@/core/records'
import { getTimezoneLabel } from '@/core/time'
import { GuruSelect } from '@/pickers/selects'
import { piketGuruApi } from '@/student-affairs/duty-roster/api'
import type { JadwalPiket } from '@/student-affairs/duty-roster/rules'
import { AppInput, Textarea } from '@/ui/controls/AppInput'
import { Field } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { slotsOf, USUAL_POST } from './duty'
import { useSaveDuty } from './writes'

type Props = {
  onClose: () => void
  editingItem?: JadwalPiket
  /**
   * Only fills in the day of a blank duty; times are looked up for the day chosen in the form.
   */
  activeHari: string
  selectedTpId: string
  selectedSemId: string
  /** Hears on which day the duty now is. */
  onSuccess?: (day: WeekdayCode) => void
  getSlotStartTime: (slot: number, day: string) => string
  getSlotEndTime: (slot: number, day: string) => string
}

/** The slots stay texts while they are typed. */
const typed = z.object({
  guru_id: z.string(),
  hari: z.string(),
  pos_piket: z.string().trim(),
  slot_mulai: z.string(),
  slot_selesai: z.string(),
  catatan: z.string().trim(),
})

/**
 * Sees the numbers from spanOf, so 13 is refused, but an emptied input passes: slotsOf has already
 * put 1 or 10 in its place.
 */
const slot = z.int().min(1, 'Slot jam harus 1 sampai 12').max(12, 'Slot jam harus 1 sampai 12')

/**
 * Used only for its messages. The parsed result is dropped, so fields not listed here, such as the
 * note and the clock times, are still sent.
 */
const complete = z.object({
  guru_id: z.string().min(1, 'Guru piket wajib dipilih'),
  hari: z.string().min(1, 'Hari tugas wajib dipilih'),
  pos_piket: z.string().min(1, 'Pos tugas piket wajib diisi'),
  slot_mulai: slot,
  slot_selesai: slot,
})

/** Puts one teacher on duty, or changes that duty. Each opening starts afresh. */
export default function SingleAssignModal({ editingItem: entry, onSuccess, onClose, ...page }: Props) {
  // Where the next semester begins meanwhile, this stays with the one that it was opened in.
  const [period] = useState({ tahun_pelajaran_id: page.selectedTpId, semester_id: page.selectedSemId })
  const save = useSaveDuty(entry?.id)
  const stored = entry && slotsOf(entry)
  // Set by any change to that slot's input, even when the old number is typed back, and not reset
  // while the dialog stays mounted.
  const [touched, touch] = useState({ first: false, last: false })

  /** The clock follows the slots, but a stored time stays until its slot is touched: the bells may have changed since. */
  function spanOf(hari: string, start: string, end: string) {
    // Empty text parses to NaN, which like 0 is falsy, so slotsOf falls back to 1 for the start
    // and 10 for the end.
    const { first, last } = slotsOf({ slot_mulai: Number.parseInt(start), slot_selesai: Number.parseInt(end) })
    // Each end is judged on its own. With slots 4 to 10 stored as 09:15 to 11:45, choosing another
    // day keeps both times, while typing 10 again looks up only the end anew. A new duty has no
    // stored slots, so both its times come from the page.
    return {
      slot_mulai: first,
      slot_selesai: last,
      jam_mulai:
        first === stored?.first && !touched.first ? entry?.jam_mulai || '06:30' : page.getSlotStartTime(first, hari),
      jam_selesai:
        last === stored?.last && !touched.last ? entry?.jam_selesai || '15:30' : page.getSlotEndTime(last, hari),
    }
  }

  const form = useRecordForm({
    schema: typed,
    blank: {
      guru_id: '',
      hari: page.activeHari,
      pos_piket: USUAL_POST,
      slot_mulai: '1',
      slot_selesai: '10',
      catatan: '',
    },
    record: entry,
    readAgain: inList(() => piketGuruApi.getList(period)),
    // The schema holds slots as text, hence the String calls. A duty stored without slots or post
    // opens as 1 to 10 at the usual post.
    shown: (duty) => ({
      hari: duty.hari.toUpperCase(),
      pos_piket: duty.pos_piket || USUAL_POST,
      slot_mulai: String(slotsOf(duty).first),
      slot_selesai: String(slotsOf(duty).last),
    }),
    save: (values) => {
      // The span is spread last so that its numeric slots replace the texts of the same name.
      const body = { ...values, ...spanOf(values.hari, values.slot_mulai, values.slot_selesai) }
      const { error } = complete.safeParse(body)
      if (error) return toast.error(error.issues[0]?.message || 'Data penugasan belum lengkap')
      const done = () => {
        // The chosen day may differ from the one the page was showing; Monday stands in if no
        // option matches it.
        onSuccess?.(findDayOption(body.hari)?.id ?? 'SENIN')
        onClose()
      }
      return save.mutate({ ...period, ...body }, { onSuccess: done })
    },
  })
  // The names must stay in the order of spanOf's parameters, since the watched values are spread
  // into it.
  const span = spanOf(...useWatch({ control: form.control, name: ['hari', 'slot_mulai', 'slot_selesai'] }))
  const clock = (time: string) => `Pukul ${time.slice(0, 5)} ${getTimezoneLabel()}`
  // Spread after the field's own props, so this onChange replaces theirs and must pass the event
  // on, or the form would miss the typing. The limits here only guide the browser; saving enforces
  // them.
  const slotInput = (end: keyof typeof touched, onChange: (event: ChangeEvent) => void) => ({
    type: 'number',
    inputMode: 'numeric' as const,
    min: 1,
    max: 12,
    onChange: (event: ChangeEvent) => {
      touch({ ...touched, [end]: true })
      onChange(event)
    },
  })

  return (
    <FormModal
      title={entry ? 'Edit Penugasan Guru Piket' : 'Tambah Guru Piket Baru'}
      size="lg"
      form={form}
      save={{ isPending: save.isPending, error: null }}
      submitText={save.isPending ? 'Menyimpan...' : 'Simpan Penugasan'}
      onClose={onClose}
    >
      <Field form={form} name="guru_id" label="Pilih Guru Bertugas" required wide>
        {(control) => <GuruSelect {...control} placeholder="Pilih guru..." />}
      </Field>
      <Field form={form} name="hari" label="Hari Tugas">
        {(control) => (
          <SearchableSelect
            {...control}
            aria-label="Pilih hari penugasan"
            placeholder="Pilih Hari"
            searchPlaceholder="Pilih Hari"
            emptyMessage="Tidak ditemukan."
            options={DAY_OPTIONS}
          />
        )}
      </Field>
      <Field form={form} name="pos_piket" label="Pos / Wilayah Piket" required>
        {(control) => (
          <AppInput
            {...control}
            required
            aria-label="Pos atau wilayah piket"
            placeholder="Contoh: Piket Gerbang Utama"
          />
        )}
      </Field>
      <Field form={form} name="slot_mulai" label="Slot Jam Ke- (Mulai)" hint={clock(span.jam_mulai)}>
        {(control) => <AppInput {...control} {...slotInput('first', control.onChange)} aria-label="Slot jam mulai" />}
      </Field>
      <Field form={form} name="slot_selesai" label="Slot Jam Ke- (Selesai)" hint={clock(span.jam_selesai)}>
        {(control) => <AppInput {...control} {...slotInput('last', control.onChange)} aria-label="Slot jam selesai" />}
      </Field>
      <Field form={form} name="catatan" label="Catatan / Mandat Khusus" wide>
        {(control) => (
          <Textarea
            {...control}
            rows={2}
            aria-label="Catatan atau mandat khusus piket"
            placeholder="Contoh: Fokus pemantauan gerbang timur pagi hari..."
          />
        )}
      </Field>
    </FormModal>
  )
}
