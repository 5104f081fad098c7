/*
 * Runs the diagnosis of one tunnel and shows its verdict above the log. The dialog gets the tunnel
 * record from its parent and reads the diagnosis through a query keyed by its id; the button runs
 * that query again. The answer goes to Result, where verdictOf chooses the alert and lineKind
 * chooses the look of each log line.
 */
import { useQuery } from '@tanstack/react-query'
import { RefreshCw } from 'lucide-react'

import { errorText } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'

import { tunnelQueries } from './queries'
import { lineKind, nameOf, publicHost, verdictOf, type TunnelDiagnosis, type TunnelRecord } from './rules'

export default function TamsuTunnelDiagnoseModal({ tunnel, onClose }: { tunnel: TunnelRecord; onClose: () => void }) {
  // isFetching is also true during a repeated test, unlike isPending, which covers only the time
  // before the first data.
  const { data, error, isFetching, refetch } = useQuery(tunnelQueries.diagnosis(tunnel.id))
  // The order of the branches matters. Fetching is tested first, so a repeated test hides the old
  // result and the old error, and neither can be mistaken for the new answer. The error comes
  // before the data because a failed refetch leaves earlier data in the query.
  return (
    <Modal title="Diagnosa Koneksi & Jaringan Tunnel" size="2xl" onClose={onClose}>
      <div className="grid grid-cols-1 gap-4">
        <div className="flex flex-wrap items-center justify-between gap-2">
          <div className="min-w-0">
            <p className="font-semibold">
              {nameOf(tunnel)}{' '}
              <Badge variant={tunnel.status === 'connected' ? 'success' : 'secondary'}>
                {tunnel.status?.toUpperCase()}
              </Badge>
            </p>
            <p className="text-sm break-words text-muted">
              Domain: {publicHost(tunnel.slug) ?? '-'} • Port: 127.0.0.1:{tunnel.local_port}
            </p>
          </div>
          <AppButton variant="outline" disabled={isFetching} onClick={() => void refetch()}>
            <RefreshCw aria-hidden className={isFetching ? 'animate-spin' : ''} />{' '}
            {isFetching ? 'Mendiagnosa...' : 'Uji Ulang'}
          </AppButton>
        </div>
        {isFetching ? (
          <div role="status" className="py-8 text-center">
            <p className="font-semibold">Menjalankan Uji Diagnostik Sistem...</p>
            <p className="text-sm text-muted">
              Memeriksa kernel WireGuard, verifikasi handshake gateway, dan latensi jaringan.
            </p>
          </div>
        ) : error ? (
          <AppAlert variant="destructive">
            <AppAlertTitle>Gagal Mendiagnosa:</AppAlertTitle> {errorText(error)}
          </AppAlert>
        ) : (
          data && <Result result={data} />
        )}
      </div>
      <ModalFooter>
        <AppButton variant="outline" onClick={onClose}>
          Tutup
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}

/**
 * Alert variant and title for each verdict. The keys must cover everything that verdictOf can
 * return, since Result destructures the entry without a fallback. The const assertion keeps each
 * pair a tuple with a literal variant.
 */
const verdicts = {
  failure: ['destructive', 'Terdeteksi Kendala pada Jalur Tunnel'],
  warning: ['warning', 'Koneksi Berfungsi dengan Catatan'],
  healthy: ['success', 'Koneksi Tunnel Sehat & Berfungsi Normal'],
} as const

// The log is dark in both themes, so its colours are its own.
const lineLooks = {
  heading: 'mt-2 border-b border-white/20 font-bold first:mt-0',
  passed: 'text-[#6ee7b7]',
  failed: 'text-[#fca5a5]',
  warning: 'text-[#fcd34d]',
  plain: '',
}

/**
 * A failure shows a fixed text that points to the log, while a warning or a healthy result shows
 * the server's own message. The log section is left out when details are missing or empty. Lines
 * keep the server's order, and the position serves as key.
 */
function Result({ result }: { result: TunnelDiagnosis }) {
  const verdict = verdictOf(result)
  const [variant, title] = verdicts[verdict]
  return (
    <>
      <AppAlert variant={variant}>
        <AppAlertTitle>{title}</AppAlertTitle>
        {verdict === 'failure'
          ? 'Terdapat pemeriksaan yang gagal (❌). Periksa log diagnostik di bawah untuk melihat rincian dan solusinya.'
          : result.message}
      </AppAlert>
      {!!result.details?.length && (
        <section>
          <h3 className="mb-1.5 text-sm font-semibold">Log Pemeriksaan Menyeluruh:</h3>
          <ol className="max-h-72 overflow-y-auto rounded-md bg-black p-3 font-mono text-sm wrap-anywhere whitespace-pre-wrap text-white">
            {result.details.map((line, place) => (
              // oxlint-disable-next-line react/no-array-index-key -- lines may repeat
              <li key={place} className={lineLooks[lineKind(line)]}>
                {line}
              </li>
            ))}
          </ol>
        </section>
      )}
    </>
  )
}
