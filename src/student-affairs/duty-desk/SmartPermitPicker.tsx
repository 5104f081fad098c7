/*
 * Finds one permit in the given list, by typed text, by a card reader that types into the same
 * field, or by a slip held before the camera. These routes all end in take(), which empties the
 * field and then reports either the permit through onSelect or an unmatched code through onEnter.
 * The camera sits in a dialog that is mounted only while scanning, so each scan starts without an
 * earlier code.
 */
import { Camera, CircleCheck, ScanLine } from 'lucide-react'
import { useEffect, useEffectEvent, useState, type Ref } from 'react'
import toast from 'react-hot-toast'

import { useDebounce } from '@/core/debounce'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { CodeViewfinder } from '@/ui/scan/CodeViewfinder'
import { useCodeCamera } from '@/ui/scan/useCodeCamera'

import type { ExitPermit } from './rules'
import { classOf, nameOf, nisOf, permitByCode, searchPermits } from './rules'

type Props = {
  permitList: ExitPermit[]
  onSelect: (permit: ExitPermit) => void
  /** Is told a code that names no listed permit. */
  onEnter: (text: string) => void
  placeholder?: string
  autoFocus?: boolean
  className?: string
  /**
   * Reaches the input through the spread of the remaining props, so the parent can put the focus
   * back into the field.
   */
  ref?: Ref<HTMLInputElement>
}

/** One field that finds a permit by a name, a card at the reader, or a slip before the camera. */
export function SmartPermitPicker({ permitList, onSelect, onEnter, className, ...field }: Props) {
  // Results stay empty until the debounced copy has caught up with this text after 300 ms. A
  // reader that types a code and sends Enter at once therefore submits without results, and its
  // code goes to onEnter.
  const [text, setText] = useState('')
  const [isScanning, scan] = useState(false)
  // What was found for an earlier text would let the wrong student pass.
  const results = useDebounce(text, 300) === text ? searchPermits(permitList, text) : []

  // A permit wins over a code. With neither, as when Enter is pressed in an empty field, the text
  // is cleared and nobody is told.
  function take(permit: ExitPermit | undefined, code = '') {
    setText('')
    if (permit) onSelect(permit)
    else if (code) onEnter(code)
  }
  return (
    <div className={className}>
      <form
        className="flex gap-2 *:first:grow"
        onSubmit={(event) => {
          // Keeps the browser from submitting the form itself, which would reload the page.
          event.preventDefault()
          // Enter picks a permit only when exactly one was found. If 'XII' matches two permits,
          // neither is taken and onEnter receives 'XII'.
          take(results.length === 1 ? results[0] : undefined, text.trim())
        }}
      >
        <AppInput
          aria-label="Cari izin"
          placeholder="Scan QR Slip, RFID Kartu, atau cari nama..."
          autoComplete="off"
          enterKeyHint="search"
          leftIcon={ScanLine}
          {...field}
          value={text}
          onChange={({ target }) => setText(target.value)}
        />
        <IconButton variant="outline" label="Pindai slip dengan kamera" icon={Camera} onClick={() => scan(true)} />
      </form>
      {results.length > 0 && (
        <ul aria-label="Hasil pencarian" className="mt-1 max-h-72 divide-y overflow-y-auto rounded-md border bg-raised">
          {results.map((permit) => (
            <li key={permit.id}>
              <button
                type="button"
                className="grid w-full px-3 py-2 text-left text-sm hover:bg-hover"
                onClick={() => take(permit)}
              >
                <span className="text-base font-semibold">
                  {nameOf(permit)} <span className="font-normal text-muted">{classOf(permit, 'UMUM')}</span>
                </span>
                <span className="text-muted">
                  NIS: {nisOf(permit)} • ID: {permit.id.slice(0, 8)}...
                </span>
                <span className="text-muted">&quot;{permit.alasan}&quot;</span>
              </button>
            </li>
          ))}
        </ul>
      )}
      {isScanning && (
        <SlipScanner
          onClose={() => scan(false)}
          onCode={(code) => {
            scan(false)
            // Looks the code up directly with isExact instead of going through the search field,
            // so the typing delay plays no part here.
            take(permitByCode(permitList, code, { isExact: true }), code)
          }}
        />
      )}
    </div>
  )
}

function SlipScanner({ onCode, onClose }: { onCode: (code: string) => void; onClose: () => void }) {
  const [code, setCode] = useState<string>()
  // The first code seen is kept, so another slip that passes the camera before the dialog closes
  // cannot replace it.
  const camera = useCodeCamera({ onCode: (seen) => setCode((first) => first ?? seen) })
  // The parent passes a new onCode on each render. As an effect event it can be called in its
  // latest form without being a dependency, which would restart the timer whenever the parent
  // renders.
  const report = useEffectEvent(onCode)
  useEffect(() => {
    if (!code) return
    const timer = setTimeout(() => report(code), 500) // long enough to see the tick
    // Closing the dialog within the half second cancels the report, so a cancelled scan selects
    // nothing.
    return () => clearTimeout(timer)
  }, [code])
  const hasFailed = camera.status === 'failed'
  // Depends on the boolean alone, so a failure is announced when it occurs and not again on each
  // later render.
  useEffect(() => {
    if (hasFailed) toast.error('Gagal mengakses kamera')
  }, [hasFailed])
  return (
    <Modal title="Scan QR Slip Izin" size="md" onClose={onClose}>
      <div className="relative">
        <CodeViewfinder camera={camera} />
        {code && (
          <div className="absolute inset-0 grid place-items-center rounded-lg bg-black/60 text-white">
            <CircleCheck className="size-16" aria-hidden />
          </div>
        )}
      </div>
      {!hasFailed && (
        <div className="mt-3 text-center">
          <p role="status" className="font-semibold">
            {code ? 'Berhasil Terdeteksi!' : 'Mencari QR Code pada slip...'}
          </p>
          <p className="text-sm text-muted">Posisikan QR Code di tengah kotak pemindai</p>
        </div>
      )}
      <ModalFooter>
        <AppButton variant="outline" onClick={onClose}>
          Batal
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
