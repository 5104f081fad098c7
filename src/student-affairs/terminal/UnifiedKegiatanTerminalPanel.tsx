import clsx from 'clsx'
import { ScanLine, Volume2, VolumeX } from 'lucide-react'
import { useRef, type FormEvent } from 'react'

import { useIsMobile } from '@/core/breakpoints'
import { getTimezoneLabel } from '@/core/time'
import { SmartStudentPicker } from '@/pickers/SmartStudentPicker'
import type { KegiatanTapResult, MeetingIds } from '@/student-affairs/programmes/rules'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'
import { useReaderField } from '@/ui/form/useReaderField'
import { PersonPhoto } from '@/ui/people/PersonPhoto'

import { cardCodeOf, type TapEntry } from './rules'
import { TerminalCamera } from './TerminalCamera'
import { TerminalFeed } from './TerminalFeed'
import { useTerminal } from './useTerminal'

type Props = MeetingIds & { jenisKegiatan: string; onTapped?: (answer: KegiatanTapResult) => void }

/** Where students and teachers tap in to an activity: by card, by QR code, or picked by name. */
export default function UnifiedKegiatanTerminalPanel({ jenisKegiatan, sesiId, jadwalKegiatanId, onTapped }: Props) {
  const meeting = {
    sesi_id: sesiId || undefined,
    jadwal_kegiatan_id: jadwalKegiatanId || undefined,
    jenis_kegiatan: jenisKegiatan,
  }
  const { entries, error, isBusy, isMuted, mute, submitTerminalTap } = useTerminal(meeting, onTapped)
  const field = useRef<HTMLInputElement>(null)
  useReaderField(field)
  // A phone has no card reader, and its keyboard would cover the camera.
  const hasReader = !useIsMobile()
  const awaitCard = () => hasReader && field.current?.focus()
  const tap = (...args: Parameters<typeof submitTerminalTap>) => void submitTerminalTap(...args).then(awaitCard)

  function takeCode(event: FormEvent) {
    event.preventDefault()
    const input = field.current!
    tap(input.value)
    // At once: emptied only with the answer, it would cut the next card's code in half.
    input.value = ''
  }

  return (
    <div className="grid grid-cols-1 gap-x-6 gap-y-4 lg:grid-cols-2">
      <div className="grid min-w-0 grid-cols-1 content-start gap-3">
        <form className="flex gap-2" onSubmit={takeCode}>
          <div className="min-w-0 grow">
            <AppInput
              ref={field}
              aria-label="Kode kartu"
              placeholder="Tempel kartu, atau ketik NIS"
              leftIcon={ScanLine}
              autoComplete="off"
              // oxlint-disable-next-line jsx-a11y/no-autofocus -- the card reader types into it
              autoFocus={hasReader}
            />
          </div>
          {/* Never disabled: Enter would then leave the code in the field, in front of the next one. */}
          <AppButton type="submit" aria-busy={isBusy} className={clsx(isBusy && 'opacity-70')}>
            Catat
          </AppButton>
          <IconButton
            variant="outline"
            label={isMuted ? 'Nyalakan suara' : 'Matikan suara'}
            icon={isMuted ? VolumeX : Volume2}
            onClick={() => {
              mute(!isMuted)
              awaitCard()
            }}
          />
        </form>
        {error && <AppAlert variant="destructive">{error}</AppAlert>}
        {entries[0] && <LastTap entry={entries[0]} isPast={!!error} />}
        <SmartStudentPicker
          mode="universal"
          aria-label="Cari peserta"
          placeholder="Tanpa kartu: cari siswa atau guru..."
          onSelect={(person) => tap(cardCodeOf(person), 'RFID', person)}
        />
        <TerminalCamera onCode={(code) => tap(code, 'QR')} />
      </div>
      <TerminalFeed meeting={meeting} entries={entries} />
    </div>
  )
}

/** Under a refusal it loses its colour, so that nobody takes it for his own. */
function LastTap({ entry, isPast }: { entry: TapEntry; isPast: boolean }) {
  const isLate = entry.status === 'TERLAMBAT'
  const colour = isLate ? 'border-warning-line bg-warning-soft' : 'border-success-line bg-success-soft'
  return (
    <div role="status" className={clsx('flex items-center gap-3 rounded-lg border p-3', !isPast && colour)}>
      <PersonPhoto name={entry.nama} foto={entry.foto} size="lg" />
      <div className="min-w-0">
        <p className="text-lg font-semibold">{entry.nama}</p>
        <p className="text-sm">
          {entry.subLabel} • {entry.idNumber}
        </p>
        <p className="text-sm text-muted">{entry.message}</p>
        <p className="mt-1 flex flex-wrap items-center gap-2 text-sm">
          <Badge variant={isLate ? 'warning' : 'success'}>{entry.status}</Badge>
          {entry.syncedKbm && <Badge variant="info">{entry.kbmCount} sesi KBM dibuka</Badge>}
          {entry.jam} {getTimezoneLabel()} • {entry.metode}
        </p>
      </div>
    </div>
  )
}
