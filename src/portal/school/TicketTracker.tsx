/*
 * Looks up a public service ticket by its number in a dialog and shows its state and timeline. The
 * field and the demo buttons both go through track, which starts the request held in tracking. Its
 * outcome picks what appears below them: the ticket, a not-found message, or a message that the
 * server cannot be reached. An answer without data is turned into a refusal by dataOf, so it ends
 * in the not-found case too.
 */
import { CircleCheck, Clock } from 'lucide-react'
import { useState } from 'react'

import { formatTanggalIndonesia } from '@/core/dates'
import { isRefusal } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'

import { dataOf, publicPortalApi } from './api'
import { Muted } from './parts'
import type { PortalTicket } from './rules'
import { Lookup, Problem, Result, Rows, useAsking, type ServiceProps } from './serviceParts'

/**
 * The buttons hand these to track directly, past the field's toUpperCase, so they are written in
 * capitals here.
 */
const demoCodes = ['PTSP-20261109-DEMO', 'SRA-20261109-DEMO']

export function TicketTracker({ isOpen, slug, schoolName, onClose }: ServiceProps) {
  const [code, setCode] = useState('')
  const tracking = useAsking((ticket: string) => dataOf(publicPortalApi.trackTicket(slug, ticket)))
  const { data: ticket, error } = tracking
  // A ticket can be unknown in two ways: an answer whose found is false, or a refusal instead of
  // data. Other errors are left to the connection message. The not-found text quotes
  // tracking.variables, the number last asked for, because code may have been edited since.
  const isUnknown = ticket ? !ticket.found : isRefusal(error)
  function track(wanted: string) {
    // Puts a demo code into the field as well. The request takes wanted, since code keeps its old
    // value until the next render.
    setCode(wanted)
    tracking.mutate(wanted)
  }
  return (
    <Modal
      isOpen={isOpen}
      size="xl"
      title="Lacak Status Tiket Layanan Publik"
      description={`PTSP Buku Tamu & Kotak Aspirasi SRA • ${schoolName}`}
      closeLabel="Tutup"
      onClose={onClose}
    >
      <div className="grid gap-4">
        <Lookup
          label="Masukkan Nomor Tiket Layanan (PTSP-... atau SRA-...)"
          placeholder="Contoh: PTSP-20261109-DEMO atau SRA-20261109-DEMO"
          value={code}
          onChange={({ target }) => setCode(target.value.toUpperCase())}
          button={tracking.isPending ? 'Melacak...' : 'Lacak'}
          isBusy={tracking.isPending}
          onAsk={track}
        />
        <div className="flex flex-wrap items-center gap-2 text-sm text-muted">
          Coba Kode Demo:
          {demoCodes.map((demo) => (
            <AppButton key={demo} variant="outline" size="xs" onClick={() => track(demo)}>
              {demo}
            </AppButton>
          ))}
        </div>
        {ticket?.found && <Ticket ticket={ticket} />}
        {isUnknown && (
          <Problem title="Tiket Tidak Ditemukan">
            {ticket?.catatan_tindak_lanjut ||
              `Nomor tiket "${tracking.variables}" tidak ditemukan. Pastikan format kode sesuai tanda bukti PTSP atau SRA.`}
          </Problem>
        )}
        {error && !isUnknown && (
          <Problem>Server sekolah tidak dapat dihubungi. Periksa koneksi Anda, lalu coba lagi.</Problem>
        )}
      </div>
    </Modal>
  )
}

/**
 * The label is the key of a stage, so it must be unique within one ticket. A ticket without
 * tahapan gets an empty timeline.
 */
const Ticket = ({ ticket }: { ticket: PortalTicket }) => (
  <Result>
    <Muted>NOMOR TIKET: {ticket.ticket_code}</Muted>
    <h3 className="text-lg font-semibold">{ticket.jenis_layanan}</h3>
    <Badge variant="info">{ticket.status_terkini}</Badge>
    <Rows rows={{ 'Pemohon / Pengirim': ticket.nama_pemohon, 'Unit Tujuan Disposisi': ticket.unit_tujuan }} />
    <h4 className="mt-2 font-semibold">Linimasa Penyelesaian Layanan</h4>
    <ol className="grid gap-2">
      {ticket.tahapan?.map(({ label, waktu, selesai }) => (
        <li key={label} className="flex items-center gap-2 text-sm">
          {selesai ? (
            <CircleCheck aria-label="Selesai" className="size-5 text-success-ink" />
          ) : (
            <Clock aria-label="Menunggu" className="size-5 text-faint" />
          )}
          {label} <span className="text-muted">{formatTanggalIndonesia(waktu)}</span>
        </li>
      ))}
    </ol>
    <p className="text-sm">
      <b>Catatan Tindak Lanjut:</b> {ticket.catatan_tindak_lanjut}
    </p>
  </Result>
)
