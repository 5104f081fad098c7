/*
 * Records students by card reader, camera, typed number or chosen name, all through one function
 * that sends a code and lists the attempt. An entry appears at once without a result, and gets one
 * when the school answers; several can be under way together. The lesson's rows serve to show a
 * name and to search, not to decide who is allowed: an unknown code is sent too. The caller owns
 * the text of the input field and its ref, while the list of scans lives here and ends with the
 * window.
 */
import { Camera, CircleAlert, CircleCheck, Keyboard, LoaderCircle } from 'lucide-react'
import { memo, useId, useRef, useState, type RefObject } from 'react'

import { mentions } from '@/core/search'
import { inSchoolZone, getTimezoneLabel } from '@/core/time'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Label } from '@/ui/controls/FieldFrame'
import { Modal } from '@/ui/dialog/Modal'
import { useReaderField } from '@/ui/form/useReaderField'
import { useRefusedCode } from '@/ui/form/useRefusedCode'
import { CodeViewfinder } from '@/ui/scan/CodeViewfinder'
import { useCodeCamera } from '@/ui/scan/useCodeCamera'

import {
  isUncounted,
  rowByCode,
  rowKeyOf,
  rowNameOf,
  type RawKbmSession,
  type ScanResult,
  type SesiAttendance,
} from './rules'

type ScanningProps = {
  onClose: () => void
  /**
   * Shared with the caller, because focus has to return to this field for a card reader to type
   * into it.
   */
  scannerInputRef: RefObject<HTMLInputElement | null>
  scannerInput: string
  setScannerInput: (text: string) => void
  scanLoading: boolean
  /**
   * Resolves to the school's verdict. The student is passed along only if he was found among the
   * rows.
   */
  onSubmitScan: (code: string, isLate: boolean, student?: SesiAttendance) => Promise<ScanResult>
  inputModalSesiId?: string
  /** Of this very lesson: codes are looked up among them. */
  sessionAttendanceRecords: SesiAttendance[]
  currentSession?: RawKbmSession
  kelasLabel?: string
}

/** Scans students into an open lesson: by card reader, camera, number or name. */
const SesiScanningModal = memo(function Scanning({ onClose, ...props }: ScanningProps) {
  return (
    <Modal title={`Pindai Siswa ${props.kelasLabel ?? ''}`} size="md" onClose={onClose}>
      <Scanner {...props} />
    </Modal>
  )
})
// The inner function has another name, which developer tools would otherwise show.
SesiScanningModal.displayName = 'SesiScanningModal'
export default SesiScanningModal

type Scan = {
  /**
   * Identifies the attempt and not the student, who may be scanned more than once.
   */
  key: number
  id: string
  nama: string
  nis: string
  waktuTap: string
  /** Unknown until the school has answered. */
  result?: ScanResult
}

/**
 * The h23 cycle writes midnight as 00, not 24.
 */
const clock = { hour: '2-digit', minute: '2-digit', second: '2-digit', hourCycle: 'h23' } as const
const timeText = () => `${inSchoolZone(clock).format(new Date())} ${getTimezoneLabel()}`

/** A card held before the camera is seen many times a second. */
const SAME_CARD_MS = 4000

function Scanner(props: Omit<ScanningProps, 'onClose'>) {
  const { scannerInputRef, scannerInput, setScannerInput, onSubmitScan, sessionAttendanceRecords: rows } = props
  const [scans, setScans] = useState<Scan[]>([])
  // Read once, when the window opens: touch devices start with the camera, those with a mouse with
  // the field.
  const [hasCamera, showCamera] = useState(() => matchMedia('(pointer: coarse)').matches)
  // A ref, because remembering what the camera saw must not draw the window again.
  const seen = useRef({ code: '', at: 0 })
  const refused = useRefusedCode()
  const id = useId()
  useReaderField(scannerInputRef)

  // The row is looked up by code unless the caller already has it, as when a name was picked.
  // Blank text is dropped before anything is listed.
  async function record(text: string, row = rowByCode(rows, text.trim())) {
    const code = text.trim()
    if (!code) return
    // A card reader types where the focus is: after a click it belongs to the field again.
    if (!hasCamera) scannerInputRef.current?.focus()
    // The random fraction keeps two scans within the same millisecond apart.
    const key = Date.now() + Math.random()
    const nama = row ? rowNameOf(row) : `Kartu: ${code}`
    // For an unknown card the code stands in for id, name and number, so that the entry can still
    // be recognised.
    const scan = { key, id: row?.id ?? code, nama, nis: row?.Siswa?.nis ?? row?.nis ?? code, waktuTap: timeText() }
    // Newest first, and no more than 20 are kept. An answer for an entry that has dropped off
    // changes nothing.
    setScans((earlier) => [scan, ...earlier].slice(0, 20))
    const result = await onSubmitScan(code, false, row)
    if (result === 'DITOLAK') refused.keep(code)
    // Works on the current list, not the one from before the wait, since other scans may have come
    // in. The key finds the right entry in whatever order the answers arrive.
    setScans((all) => all.map((one) => (one.key === key ? { ...one, result } : one)))
  }
  // Sends the student number where there is one, else the row's key, and hands the row over so
  // that it is not looked up again.
  const pick = (row: SesiAttendance) => void record(row.Siswa?.nis ?? row.nis ?? rowKeyOf(row), row)
  function see(code: string) {
    const { current: last } = seen
    const isSame = last.code === code && Date.now() - last.at < SAME_CARD_MS
    // The time is renewed by a repeated sighting too. A card seen at 0, 3 and 6 seconds is
    // recorded once, as each gap is under 4 seconds; seen next at 10 seconds, it is recorded
    // again. Another card in between also ends the pause.
    seen.current = { code, at: Date.now() }
    if (!isSame) void record(code)
  }

  const words = scannerInput.trim()
  // At least two characters and no digit: 'Ci' searches for names, while 'C' or '12a' is taken as
  // a code.
  const isName = words.length > 1 && !/\d/.test(words)
  // Five at the most, to keep the list short. Exactly one entry still means a single match in the
  // class, which submitting relies on.
  const found = isName ? rows.filter((row) => mentions(words, rowNameOf(row))).slice(0, 5) : []
  return (
    <div className="grid gap-3">
      {hasCamera && <Viewfinder onCode={see} />}
      <form
        onSubmit={(event) => {
          event.preventDefault()
          // A name with one match records that student on Enter. With none or several the submit
          // button is disabled, which also stops Enter, so a half-typed name is not sent as a
          // card.
          if (found.length === 1) pick(found[0]!)
          else void record(scannerInput)
        }}
      >
        <Label htmlFor={id}>Tempelkan kartu, atau ketik NIS atau nama</Label>
        <div className="flex gap-2">
          <AppInput
            id={id}
            ref={scannerInputRef}
            autoComplete="off"
            className="grow"
            value={scannerInput}
            onChange={({ target }) => setScannerInput(target.value)}
            onClick={refused.onClick}
          />
          <AppButton type="submit" disabled={!words || (isName && found.length !== 1)}>
            Catat
          </AppButton>
        </div>
      </form>
      {found.length > 0 && (
        <ul aria-label="Siswa yang cocok" className="divide-y rounded-md border">
          {found.map((row) => (
            <li key={rowKeyOf(row)}>
              <button
                type="button"
                className="flex min-h-row w-full items-center justify-between gap-3 px-3 py-1.5 text-left hover:bg-hover"
                onClick={() => pick(row)}
              >
                {rowNameOf(row)} <span className="text-sm text-muted">{row.Siswa?.nis ?? row.nis}</span>
              </button>
            </li>
          ))}
        </ul>
      )}
      <AppButton
        variant="ghost"
        className="justify-self-start"
        onClick={() => {
          showCamera(!hasCamera)
          // This is still the value from before the click, so the field gets the focus when the
          // camera is being switched off.
          if (hasCamera) scannerInputRef.current?.focus()
        }}
      >
        {hasCamera ? <Keyboard aria-hidden /> : <Camera aria-hidden />}
        {hasCamera ? 'Tanpa kamera' : 'Pindai dengan kamera'}
      </AppButton>
      {/* A class that has not been read yet must not look counted. */}
      <Latest scans={scans} left={rows.length ? rows.filter(isUncounted).length : undefined} />
    </div>
  )
}

/**
 * Apart from the scanner so that the camera hook lives only while the picture is shown; leaving
 * out this component unmounts the hook with it.
 */
function Viewfinder({ onCode }: { onCode: (code: string) => void }) {
  const camera = useCodeCamera({ onCode })
  return <CodeViewfinder camera={camera} className="aspect-4/3 max-h-72" />
}

/**
 * A count of 0 is shown, while undefined hides it. The list is a live region, so new results are
 * read out without moving the focus.
 */
const Latest = ({ scans, left }: { scans: Scan[]; left?: number }) => (
  <section className="border-t pt-3">
    <h3 className="flex justify-between gap-3 font-semibold">
      Pindaian Terakhir{' '}
      {left !== undefined && <span className="text-sm font-normal text-muted">{left} siswa belum dipindai</span>}
    </h3>
    <ul aria-live="polite" className="mt-1 max-h-52 divide-y overflow-y-auto">
      {scans.map(({ key, nama, nis, waktuTap, result }) => (
        <li key={key} className="flex min-h-row items-center gap-2.5 py-1.5">
          <ResultIcon result={result} />
          <span className="min-w-0 grow">
            <span className="block font-medium wrap-anywhere">{nama}</span>
            <span className="block text-sm text-muted">
              {nis} · {waktuTap}
            </span>
          </span>
          {result && <span className="text-sm">{resultTexts[result]}</span>}
        </li>
      ))}
      {!scans.length && <li className="py-2 text-muted">Belum ada kartu yang dipindai.</li>}
    </ul>
  </section>
)

/**
 * The type check demands a text for each possible result, so a new one cannot be forgotten here.
 */
const resultTexts = { HADIR: 'Hadir', TERLAMBAT: 'Terlambat', DITOLAK: 'Ditolak' } satisfies Record<ScanResult, string>

function ResultIcon({ result }: Pick<Scan, 'result'>) {
  // No answer yet, which is neither accepted nor refused.
  if (!result) return <LoaderCircle className="size-5 shrink-0 animate-spin text-muted" aria-hidden />
  if (result === 'DITOLAK') return <CircleAlert className="size-5 shrink-0 text-danger-ink" aria-hidden />
  const tone = result === 'TERLAMBAT' ? 'text-warning-ink' : 'text-success-ink'
  return <CircleCheck className={`size-5 shrink-0 ${tone}`} aria-hidden />
}
