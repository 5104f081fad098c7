/*
 * Edits one session slot of an exam day: its name, start, end and length. The name is reported
 * with each keystroke, but times and length are held as typed text until the field is left, and
 * then go through the `slotEdits` functions. Each change hands the caller a whole slot; no copy of
 * it is kept here.
 */
import { Trash2 } from 'lucide-react'
import { useState } from 'react'

import type { ExamSessionSlot } from '@/exams/rules'
import { IconButton } from '@/ui/controls/AppButton'

import { readExamTime, withDuration, withEnd, withStart } from './slotEdits'

type Props = { slot: ExamSessionSlot; dayName: string; onChange: (slot: ExamSessionSlot) => void; onRemove: () => void }

export function SlotFields({ slot, dayName, onChange, onRemove }: Props) {
  const name = `${dayName} Sesi ${slot.session_index}`
  return (
    <div className="grid grid-cols-3 content-start gap-1">
      <div className="col-span-3 flex items-center gap-1">
        <input
          className="control"
          aria-label={`Nama ${name}`}
          value={slot.nama_sesi}
          onChange={({ target }) => onChange({ ...slot, nama_sesi: target.value })}
        />
        <IconButton label={`Hapus ${name}`} icon={Trash2} isOnce onClick={onRemove} />
      </div>
      <ExamTimeInput
        label={`Jam mulai ${name}`}
        value={slot.jam_mulai}
        onChange={(time) => onChange(withStart(slot, time))}
      />
      <ExamTimeInput
        label={`Jam selesai ${name}`}
        value={slot.jam_selesai}
        onChange={(time) => onChange(withEnd(slot, time))}
      />
      <Digits
        label={`Durasi (menit) ${name}`}
        placeholder="60"
        value={String(slot.durasi_menit)}
        onChange={(typed) => onChange(withDuration(slot, typed))}
      />
    </div>
  )
}

type FieldProps = { label: string; value: string; onChange: (value: string) => void }

function ExamTimeInput({ label, value, onChange }: FieldProps) {
  // Reports only a real change: `730` typed over `07:30` reads as the same time, so the slot is
  // left alone.
  function take(typed: string) {
    const time = readExamTime(typed, value)
    if (time !== value) onChange(time)
  }
  // An empty time is shown as 07:30 without being stored; passing through the field does not write
  // it.
  return <Digits label={label} placeholder="07:30" value={value || '07:30'} onChange={take} />
}

/** Hands on what was typed only when it is left. */
function Digits({ label, placeholder, value, onChange }: FieldProps & { placeholder: string }) {
  // Undefined means that nobody is typing and the value from outside shows. An emptied field holds
  // `''`, which `??` keeps, so the old value does not jump back in while typing.
  const [typed, setTyped] = useState<string>()
  return (
    <input
      className="control text-center tabular-nums"
      inputMode="numeric"
      maxLength={5}
      aria-label={label}
      title={label}
      placeholder={placeholder}
      value={typed ?? value}
      onChange={({ target }) => setTyped(target.value.replace(/[^\d:]/g, ''))}
      onKeyDown={({ key, currentTarget }) => key === 'Enter' && currentTarget.blur()}
      onBlur={() => {
        // Leaving an untouched field reports nothing. Clearing the text afterwards lets the
        // outside value show again, also when the typed text led to no change. Enter takes the
        // same path by way of the blur.
        if (typed !== undefined) onChange(typed)
        setTyped(undefined)
      }}
    />
  )
}
