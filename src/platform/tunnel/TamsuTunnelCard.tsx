/*
 * Draws one tunnel: its state, its action buttons, its public address and, while it is up, its
 * telemetry. The card changes nothing itself; every action goes to a callback from the parent,
 * which also says through actionLoading what is running. Whether the tunnel is up picks the icon,
 * the badge, the connect or disconnect button and the lower section.
 */
import { useQuery } from '@tanstack/react-query'
import { Copy, ExternalLink, Pencil, RefreshCw, Trash2, Wifi, WifiOff } from 'lucide-react'
import { Suspense } from 'react'
import toast from 'react-hot-toast'

import { copyText } from '@/core/clipboard'
import { formatFileSize } from '@/core/format'
import { formatJamZona } from '@/core/zoned'
import { TopbarUserMenu } from '@/shell/embeds'
import { Facts } from '@/ui/cards/Facts'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'

import { tunnelQueries } from './queries'
import { isUp, nameOf, publicHost, type TunnelRecord } from './rules'

type Props = {
  tunnel: TunnelRecord
  /** The action under way on any tunnel: `restart-{id}`. */
  actionLoading?: string
  /**
   * Start, stop and restart take the id alone, so the card can choose between stop and start and
   * call the result in one expression.
   */
  onStart: (id: string) => void
  onStop: (id: string) => void
  onRestart: (id: string) => void
  onEdit: (tunnel: TunnelRecord) => void
  /**
   * The name is for people to read in the confirmation: app_name, else the slug, else an empty
   * string. The id alone decides what is deleted.
   */
  onDelete: (id: string, name: string) => void
  onDiagnose: (tunnel: TunnelRecord) => void
}

export default function TamsuTunnelCard({
  tunnel,
  actionLoading,
  onStart,
  onStop,
  onRestart,
  onEdit,
  onDelete,
  onDiagnose,
}: Props) {
  const { id, slug, subdomain, app_name, local_port } = tunnel
  const up = isUp(tunnel)
  // The slug is preferred and the subdomain stands in when it is missing or empty. Without a host
  // no address is built, and Address shows "-".
  const host = publicHost(slug || subdomain)
  // An action on any tunnel locks connect, diagnose and restart on every card, since the parent
  // runs them through one shared mutation. Edit and delete stay enabled. The icon spins only on
  // the card whose id matches: with "restart-7" under way, only tunnel 7 spins.
  const disabled = !!actionLoading
  // Telemetry is mounted only while the tunnel is up, so a tunnel that is down isn't asked for it.
  // The user menu has its own Suspense boundary, so waiting for it doesn't hide the rest of the
  // card.
  return (
    <section className="grid card grid-cols-1 gap-3 p-4">
      <div className="flex flex-wrap items-center gap-3">
        {up ? <Wifi aria-hidden className="text-success-ink" /> : <WifiOff aria-hidden className="text-danger-ink" />}
        <div className="min-w-48 flex-1">
          <h2 className="flex flex-wrap items-center gap-x-2 font-semibold">
            {nameOf(tunnel)}
            {up ? (
              <Badge variant="success">TERHUBUNG (ONLINE)</Badge>
            ) : (
              <Badge variant="destructive">TERPUTUS (OFFLINE)</Badge>
            )}
          </h2>
          <p className="text-sm text-muted">Port Lokal: 127.0.0.1:{local_port}</p>
        </div>
        <div className="flex flex-wrap items-center gap-1">
          <AppButton variant="outline" disabled={disabled} onClick={() => (up ? onStop : onStart)(id)}>
            {up ? 'Putus' : 'Hubungkan'}
          </AppButton>
          <AppButton
            variant="outline"
            title="Diagnosa handshake dan jalur koneksi WireGuard"
            disabled={disabled}
            onClick={() => onDiagnose(tunnel)}
          >
            Diagnosa
          </AppButton>
          <IconButton
            label="Restart tunnel"
            icon={RefreshCw}
            className={actionLoading === `restart-${id}` ? '*:animate-spin' : ''}
            disabled={disabled}
            onClick={() => onRestart(id)}
          />
          <IconButton label="Ubah port/nama" icon={Pencil} onClick={() => onEdit(tunnel)} />
          <IconButton label="Hapus tunnel" icon={Trash2} onClick={() => onDelete(id, app_name || slug || '')} />
        </div>
      </div>
      <Address address={host && `https://${host}`} />
      {up && (
        <div className="grid grid-cols-1 items-start gap-3 border-t pt-3 lg:grid-cols-2">
          <Suspense>
            <TopbarUserMenu variant="card" className="border-0 p-0 shadow-none" />
          </Suspense>
          <Telemetry tunnelId={id} hostName={host ?? slug ?? ''} />
        </div>
      )}
    </section>
  )
}

function Address({ address }: { address?: string }) {
  // Shared by the address text and the icon link, so both open the same target in a new tab.
  const link = { href: address, target: '_blank', rel: 'noreferrer' }
  // Does nothing without an address. Both outcomes are passed to one then call, so a refused
  // clipboard ends in an error toast and not in an unhandled rejection.
  const copy = () =>
    address &&
    void copyText(address).then(
      () => toast.success('URL tunnel publik disalin!'),
      () => toast.error('Alamat gagal disalin.'),
    )
  return (
    <div className="flex flex-wrap items-center gap-2 rounded-md bg-sunken px-3 py-2">
      <p className="min-w-48 flex-1">
        <span className="block text-sm text-muted">Alamat Publik Terowongan:</span>
        {address ? (
          <a {...link} className="font-semibold break-all text-work-ink hover:underline">
            {address}
          </a>
        ) : (
          '-'
        )}
      </p>
      <AppButton variant="outline" size="sm" onClick={copy}>
        <Copy aria-hidden /> Salin
      </AppButton>
      {address && (
        <a {...link} aria-label="Buka di tab baru" className="p-2 text-muted hover:text-ink">
          <ExternalLink aria-hidden className="size-4" />
        </a>
      )}
    </div>
  )
}

function Telemetry({ tunnelId, hostName }: { tunnelId: string; hostName: string }) {
  const { data } = useQuery(tunnelQueries.telemetry(tunnelId))
  // Covers the first load and a first read that failed: the section is simply absent, with no
  // message.
  if (!data) return null
  // Latency is compared with undefined and not tested for truth, so a measured 0 is shown as "0
  // ms" and only a missing value as "-".
  return (
    <section className="grid gap-2">
      <h3 className="font-semibold break-words">Telemetri {hostName}</h3>
      <Facts
        facts={{
          Latensi: data.latency_ms === undefined ? '-' : `${data.latency_ms} ms`,
          'Handshake terakhir': formatJamZona(data.last_handshake),
          Diterima: formatFileSize(data.rx_bytes),
          Dikirim: formatFileSize(data.tx_bytes),
        }}
      />
    </section>
  )
}
