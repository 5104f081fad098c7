import { DoorOpen, Undo2 } from 'lucide-react'
import { useRef, type ReactNode } from 'react'

import { formatJamZona } from '@/core/zoned'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { Card } from '@/ui/frame/Page'

import { PanelHead, PermitFigures, StaleWarning } from './PermitParts'
import { usePiketIzinKeluarOptions } from './queries'
import {
  computePermitStats,
  getPermitState,
  isPermitWaiting,
  type ExitPermit,
  type PermitState,
  classOf,
  nameOf,
  nisOf,
} from './rules'
import { SmartPermitPicker } from './SmartPermitPicker'
import { useGateExitStore } from './state'
import { useGateCheck } from './useGateCheck'
import { useMarkReturned, useLetGoHome } from './writes'

/** The gate: checks a slip or a card against the day's permits, lets the student out and notes his return. */
export function PiketSecurity() {
  const permits = usePiketIzinKeluarOptions({ refetchInterval: 3000 })
  const { rawList } = permits
  const { verificationResult: result, reset, handleSecuritySelect, handleSecurityEnter } = useGateCheck(rawList)
  const field = useRef<HTMLInputElement>(null)
  // Without the list every slip would be refused.
  if (!permits.data) return <Reading query={permits} name="Daftar izin" />

  /** The card reader types wherever the focus is, and its Enter would press the last button again. */
  function next() {
    reset()
    field.current?.focus({ preventScroll: true })
  }
  const inState = (state: PermitState) => rawList.filter((permit) => getPermitState(permit) === state)
  return (
    <div className="grid grid-cols-1 gap-2 lg:gap-3">
      <StaleWarning permits={permits} />
      <div className="grid gap-2 max-lg:px-gutter max-lg:pt-2">
        <SmartPermitPicker
          ref={field}
          // oxlint-disable-next-line jsx-a11y/no-autofocus -- the card reader types into it
          autoFocus
          permitList={rawList}
          onSelect={handleSecuritySelect}
          onEnter={handleSecurityEnter}
        />
        {result.status !== 'IDLE' && (
          <AppAlert
            size="lg"
            aria-label="Hasil verifikasi"
            variant={result.status === 'VALID' ? 'success' : 'destructive'}
          >
            <AppAlertTitle className="text-lg wrap-anywhere">{result.message}</AppAlertTitle>
            {result.permit && <Details permit={result.permit} />}
            <div className="mt-2 flex flex-wrap gap-2">
              {result.permit && <GateAction permit={result.permit} returnText="Siswa Kembali" onDone={next} />}
              <AppButton variant="outline" onClick={next}>
                Periksa Berikutnya
              </AppButton>
            </div>
          </AppAlert>
        )}
      </div>
      <PermitFigures stats={computePermitStats(rawList)} />
      <div className="grid grid-cols-1 items-start gap-2 lg:grid-cols-2 lg:gap-3">
        <Queue
          title="Sedang di Luar"
          empty="Tidak ada siswa di luar saat ini"
          permits={inState('OUTSIDE')}
          onDone={next}
        />
        <Queue
          title="Menuju Meja Piket"
          empty="Tidak ada rujukan jurusan yang menunggu"
          permits={inState('WAITING')}
          onDone={next}
        />
      </div>
    </div>
  )
}

/** When this post let the student through, if it did. */
const useExitTime = ({ id }: ExitPermit) => useGateExitStore(({ exitTimes }) => exitTimes[id])

function Details({ permit }: { permit: ExitPermit }) {
  const left = useExitTime(permit)
  return (
    <div className="text-sm">
      <p>
        NIS: {nisOf(permit)} | {classOf(permit)}
      </p>
      <p>
        Alasan: &quot;{permit.alasan}&quot; • {left ? 'Keluar' : 'Terbit'}: {formatJamZona(left ?? permit.jam_keluar)}
      </p>
      {isPermitWaiting(permit) && <Badge variant="warning">Belum diverifikasi Meja Piket</Badge>}
    </div>
  )
}

type QueueProps = { title: string; empty: string; permits: ExitPermit[]; onDone: () => void }

const Queue = ({ title, empty, permits, onDone }: QueueProps) => (
  <Card>
    <PanelHead title={title} />
    {permits.length === 0 && <Notice icon={DoorOpen} title={empty} />}
    <ul aria-label={title} className="divide-y">
      {permits.map((permit) => (
        <li key={permit.id} className="flex flex-wrap items-center justify-end gap-2 px-gutter py-2 lg:px-3">
          <div className="min-w-0 grow basis-56 text-muted">
            <p className="font-semibold text-ink">
              <span>{nameOf(permit)}</span>{' '}
              {permit.tipe_izin === 'PULANG_AWAL' && <Badge variant="purple">Pulang Awal</Badge>}
            </p>
            <Details permit={permit} />
          </div>
          <GateAction permit={permit} returnText="Kembali" onDone={onDone} />
        </li>
      ))}
    </ul>
  </Card>
)

type ActionProps = { permit: ExitPermit; returnText: ReactNode; onDone: () => void }

/** The next step of a permit at the gate. */
function GateAction({ permit, returnText, onDone }: ActionProps) {
  const { confirmGateExit, removeGateExit } = useGateExitStore()
  const hasPassed = !!useExitTime(permit)
  const returned = useMarkReturned()
  const goHome = useLetGoHome()
  const { id } = permit
  const name = nameOf(permit)
  // A closed permit leaves the screen with its button, so the hooks' own callbacks would never run.
  const after = (write: Promise<unknown>) => void write.then(onDone, () => {})

  if (permit.tipe_izin === 'PULANG_AWAL') {
    return (
      <AppButton
        className="bg-purple-solid text-white hover:bg-purple-solid"
        isLoading={goHome.isPending}
        onClick={() => after(goHome.mutateAsync(permit))}
      >
        Izinkan Pulang
      </AppButton>
    )
  }
  return (
    <>
      {!hasPassed && (
        <AppButton
          variant="warning"
          isLoading={false}
          onClick={() => {
            confirmGateExit(id)
            onDone()
          }}
        >
          Izinkan Keluar
        </AppButton>
      )}
      <AppButton
        variant="success"
        isLoading={returned.isPending}
        onClick={() => after(returned.mutateAsync({ id, name }))}
      >
        {returnText}
      </AppButton>
      {hasPassed && (
        <IconButton label={`Batalkan tanda keluar ${name}`} icon={Undo2} onClick={() => removeGateExit(id)} />
      )}
    </>
  )
}
