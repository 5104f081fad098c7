/*
 * Keeps the names of the three people who sign a meeting's papers and prints their signature row.
 * The hook owns the state: the panel edits names and toggles signatures through it, and the
 * signature block only reads it. Both need the result of the same hook call, or an edit would not
 * show on the paper at once.
 */
import { useState } from 'react'

import { CoopSignatureToggleBar } from '@/cooperative/papers/CoopSignatureToggleBar'
import { useCoopSignatureVisibility } from '@/cooperative/papers/signatures'
import { recall, remember } from '@/core/storage'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'
import { AppInput } from '@/ui/controls/AppInput'
import { Badge } from '@/ui/feedback/Badge'

import { decreeDate, meetingTitle, type RatMeetingKind } from './rules'

/**
 * The order matters: the signature block below takes the entries by position as left, center and
 * right, so it has to agree with the slot names that drive visibility.
 */
const seats = [
  { seat: 'chairperson', slot: 'left', label: 'Ketua Sidang', field: 'Ketua Presidium', sample: 'Drs. Ahmad Fauzi' },
  {
    seat: 'secretary',
    slot: 'center',
    label: 'Sekretaris Sidang',
    field: 'Sekretaris Presidium',
    sample: 'Siti Aminah, S.Pd.',
  },
  {
    seat: 'member',
    slot: 'right',
    label: 'Anggota Presidium',
    field: 'Anggota Presidium',
    sample: 'Budi Santoso, S.E.',
  },
] as const

type RatPresidium = Record<(typeof seats)[number]['seat'], string>

/**
 * Storage may hold nothing or something of another shape, so each name is checked and anything but
 * a string becomes empty. The inputs thus always get a string.
 */
function readPresidium(key: string): RatPresidium {
  const stored = recall(key) as Partial<RatPresidium> | null
  const name = (value: unknown) => (typeof value === 'string' ? value : '')
  return { chairperson: name(stored?.chairperson), secretary: name(stored?.secretary), member: name(stored?.member) }
}

/** Who signs a meeting's papers. The names are kept on this device, for each meeting apart. */
export function usePresidium(meetingId: string) {
  // The meeting id in the key keeps meetings apart. Changing the prefix would make names already
  // stored unreachable.
  const key = `kelvora_rat_presidium_${meetingId}`
  // Passed as a function so that storage is read for the first render and not on each one.
  const [names, setNames] = useState(() => readPresidium(key))
  function rename(change: Partial<RatPresidium>) {
    // The change is laid over all three names, because storage is overwritten with the whole set;
    // storing the change alone would lose the other two. It runs on each keystroke, so there is no
    // save step.
    const next = { ...names, ...change }
    setNames(next)
    remember(key, next)
  }
  return { names, rename, ...useCoopSignatureVisibility(seats) }
}

type Props = { presidium: ReturnType<typeof usePresidium> }

export const PresidiumPanel = ({ presidium: { names, rename, visibility, toggle } }: Props) => (
  <div className="grid grid-cols-1 gap-3 p-4 print:hidden">
    <CoopSignatureToggleBar items={seats} visibility={visibility} onToggle={toggle} />
    <p className="text-sm">
      Nama Presidium Sidang Terpilih (Tersimpan Otomatis untuk Semua Dokumen TAP): <Badge>Tercetak di Dokumen</Badge>
    </p>
    {seats.map(({ seat, field, sample }) => (
      <AppInput
        key={seat}
        label={field}
        placeholder={`Contoh: ${sample}`}
        value={names[seat]}
        onChange={({ target }) => rename({ [seat]: target.value })}
      />
    ))}
  </div>
)

export function PresidiumSignatures({
  presidium: { names, visibility },
  place,
  date,
  kind,
}: Props & { place?: string; date?: string; kind?: RatMeetingKind }) {
  // A name of spaces counts as missing and prints a dotted line to be filled in by hand. Trimming
  // happens only here, so that spaces can still be typed in the panel.
  const [left, center, right] = seats.map(({ seat, label }) => ({
    roleTitle: label,
    personName: names[seat].trim() || '( .................................... )',
  }))
  return (
    <div className="mt-4 break-inside-avoid border-t border-black pt-2">
      {/* Above the row: a place of many words would not fit over one of three signers. */}
      <p className="text-right">
        {place || 'Tempat Sidang Pleno RAT'}, {decreeDate(date)}
      </p>
      <p className="mt-2 text-center font-bold">PRESIDIUM SIDANG {meetingTitle(kind)}</p>
      <UniversalDocumentSignatures
        layout="tri_party_row"
        showTitimangsa={false}
        spacingHeightMm={16}
        signerLeft={left}
        signerCenter={center}
        signerRight={right}
        showSignerLeft={visibility.left}
        showSignerCenter={visibility.center}
        showSignerRight={visibility.right}
      />
    </div>
  )
}
