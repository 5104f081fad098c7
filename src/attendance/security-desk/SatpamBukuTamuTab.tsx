/*
 * Lists today's guests at the gate and moves each through his visit: awaited, on the grounds,
 * gone. The day's log is turned into one list of guests by guestRowsOf, and the filter works on
 * that list without another request. Arrival changes the entry that the online registration made,
 * whereas checkout adds a new entry with the opposite direction. Both name the buku-tamu key as
 * changed, as does the dialog for a new guest, so the list follows from the log and is never
 * edited here.
 */
import { BookUser, Plus, RefreshCw, SearchX } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { useWrite } from '@/core/cache'
import { mentions } from '@/core/search'
import { clockText, getTenantToday } from '@/core/time'
import { formatJamZona } from '@/core/zoned'
import { AppButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'

import { createGateGuestLog, updateGateGuest } from './api'
import { GuestAccessModal } from './embeds'
import { noFilter, PostList, PostRow } from './PostList'
import { useGateLog } from './queries'
import { guestNameOf, guestRowsOf, type SatpamGuestRow } from './rules'

/** Today's visitors: who is still on the grounds, and their checkout. */
export default function SatpamBukuTamuTab() {
  // Asked for at every render, so a tab left open moves to the new day the next time it renders
  // after midnight.
  const log = useGateLog(getTenantToday())
  const [filter, setFilter] = useState(noFilter)
  const [isOpen, open] = useState(false)
  // Empty as long as nothing has been read. The notice that nobody has come therefore also checks
  // log.data, or it would appear during loading.
  const guests = guestRowsOf(log.data ?? [])
  // ALL stands beside the guest's own status, so that filter lets everyone through. The count in
  // the heading is taken from guests and not from shown, so that searching does not change how
  // many are on the grounds.
  const shown = guests.filter(
    (guest) =>
      ['ALL', guest.status].includes(filter.status) &&
      mentions(filter.search, guest.nama_tamu, guest.instansi, guest.keperluan, guest.menemui, guest.nomor_kartu_tamu),
  )
  return (
    <PostList
      title="Buku Tamu Digital & Tamu Sekolah"
      count={log.data && `${guests.filter(({ status }) => status === 'BERKUNJUNG').length} Aktif di Sekolah`}
      subtitle="Pencatatan identitas, instansi, keperluan, dan waktu keluar-masuk pihak luar"
      search={{ placeholder: 'Cari nama tamu, instansi, pihak yang ditemui...', 'aria-label': 'Cari buku tamu' }}
      statuses={{ DITUNGGU: 'Belum Datang', BERKUNJUNG: 'Berkunjung (Aktif)', SELESAI: 'Selesai' }}
      filter={filter}
      onFilter={setFilter}
      actions={
        <>
          <AppButton
            variant="outline"
            className="max-lg:hidden"
            isLoading={log.isFetching}
            onClick={() => void log.refetch()}
          >
            {!log.isFetching && <RefreshCw aria-hidden />} Segarkan
          </AppButton>
          <AppButton onClick={() => open(true)}>
            <Plus aria-hidden /> Catat Tamu Masuk
          </AppButton>
        </>
      }
    >
      {log.data ? <FailedRead query={log} name="Buku tamu terbaru" /> : <Reading query={log} name="Buku tamu" />}
      {log.data && !guests.length && (
        <Notice
          icon={BookUser}
          title="Belum Ada Tamu Hari Ini"
          text='Gunakan tombol "Catat Tamu Masuk" di atas untuk meregistrasi tamu baru.'
        />
      )}
      {guests.length > 0 && !shown.length && <Notice icon={SearchX} title="Tidak ada tamu yang cocok" />}
      <ul className="divide-y">
        {shown.map((guest) => (
          <Guest key={guest.id} guest={guest} />
        ))}
      </ul>
      <OnDemand>
        {isOpen && (
          <GuestAccessModal
            onClose={() => open(false)}
            onSuccess={(guest) => toast.success(`Tamu ${guestNameOf(guest)} berhasil dicatat.`)}
          />
        )}
      </OnDemand>
    </PostList>
  )
}

/**
 * Copies the guest's details from the row into the new entry, so the entry for leaving can be read
 * without the one for arriving.
 */
async function checkOut(guest: SatpamGuestRow) {
  // Taken once, before the request: a checkout begun at 14:59 and answered at 15:00 says 14:59 in
  // both the note and the message.
  const time = clockText()
  await createGateGuestLog({
    tipe_orang: 'TAMU',
    nama_tamu: guest.nama_tamu,
    instansi_tamu: guest.instansi,
    keperluan_tamu: guest.keperluan,
    kontak_tamu: guest.no_telepon,
    pejabat_dituju: guest.menemui,
    arah: 'KELUAR',
    token_input: guest.nomor_kartu_tamu,
    // An inspector leaves in the book in which he came.
    ...(guest.kategori_buku && { kategori_buku: guest.kategori_buku }),
    catatan: `Selesai kunjungan pada pukul ${time}`,
  })
  // The returned text becomes the success message by way of done in Guest.
  return `Tamu ${guest.nama_tamu} berhasil checkout (${time}).`
}

/** Whoever has registered online is a visitor only from the gate on. */
async function checkIn({ id, nama_tamu, keperluan }: SatpamGuestRow) {
  // Sent to the existing id, so the registration itself becomes the visit and the guest is not
  // listed twice. Name and purpose go along unchanged; the direction is what turns him from
  // awaited into present.
  await updateGateGuest(id, { nama_tamu, keperluan_tamu: keperluan, arah: 'MASUK' })
  return `Tamu ${nama_tamu} berhasil dicatat.`
}

/**
 * A component per guest gives every row writes of its own, so a slow checkout puts the loading
 * sign on its own button and leaves the others usable.
 */
function Guest({ guest }: { guest: SatpamGuestRow }) {
  // Lets the text that checkIn returns be the message, since it contains the guest's name.
  const arrival = useWrite(checkIn, ['buku-tamu'], {
    done: (text) => text,
    failed: 'Gagal mencatat kedatangan tamu.',
  })
  const checkout = useWrite(checkOut, ['buku-tamu'], { done: (text) => text, failed: 'Gagal memproses checkout tamu.' })
  // An awaited guest is offered arrival and no checkout, and no arrival time is shown for him.
  const isAwaited = guest.status === 'DITUNGGU'
  // A successful checkout counts at once, before the log has been read again. Otherwise the button
  // would come back for a moment, and a second press would add a second entry for leaving.
  const isOver = guest.status === 'SELESAI' || checkout.isSuccess
  return (
    <PostRow
      name={guest.nama_tamu}
      isOver={isOver}
      badges={
        isAwaited ? (
          <Badge variant="info">Belum Datang</Badge>
        ) : isOver ? (
          <Badge>Selesai</Badge>
        ) : (
          <Badge variant="success" className="max-sm:hidden">
            Sedang Berkunjung
          </Badge>
        )
      }
      times={
        <>
          {!isAwaited && <p>Masuk: {formatJamZona(guest.masuk)}</p>}
          {guest.keluar && <p>Keluar: {formatJamZona(guest.keluar)}</p>}
        </>
      }
      action={
        isAwaited ? (
          <AppButton variant="outline" isLoading={arrival.isPending} onClick={() => arrival.mutate(guest)}>
            Tamu Datang
          </AppButton>
        ) : (
          !isOver && (
            <AppButton variant="outline" isLoading={checkout.isPending} onClick={() => checkout.mutate(guest)}>
              Checkout Keluar
            </AppButton>
          )
        )
      }
    >
      <p>
        {[`ID: ${guest.nomor_kartu_tamu}`, guest.instansi, guest.no_telepon !== '-' && guest.no_telepon]
          .filter(Boolean)
          .join(' • ')}
      </p>
      <p>
        Keperluan: {guest.keperluan} • Menemui: {guest.menemui}
      </p>
    </PostRow>
  )
}
