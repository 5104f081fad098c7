/*
 * Shows one card for each live session handed in, with its room, time and token, and a button that
 * leads to its desk. Both ways out go through dismissCall: leaving the dialog dismisses the calls
 * of the whole list, while entering a desk dismisses that one session's call. The component keeps
 * no state, so the parent decides what is listed and when the dialog goes away.
 */
import clsx from 'clsx'

import type { JadwalUjian } from '@/exams/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'

import { dismissCall } from './dismissals'
import { timeSpanOf } from './rules'

type Props = {
  onClose: () => void
  liveSchedules?: JadwalUjian[]
  guruNama?: string
  eventId?: string
  eventName?: string
  onEnterMejaPengawas: (jadwalId: string) => void
}

/**
 * A status without an entry here is shown as '🟢 Aktif'.
 */
const states: Partial<Record<string, string>> = { PAUSED: '⏸ Dijeda', DRAFT: '🕐 Bersiap' }

/** Calls a teacher to the sessions that they are to watch over now. */
export function CbtPengawasDispatchModal({
  onClose,
  liveSchedules = [],
  guruNama,
  eventId,
  eventName,
  onEnterMejaPengawas,
}: Props) {
  // Serves the dialog's own close control and the footer button alike. Dismissals come before
  // onClose, while the list is still at hand.
  function close() {
    for (const jadwal of liveSchedules) dismissCall(jadwal, eventId)
    onClose()
  }
  // Calls for the other sessions stay undismissed, and onClose is not called: the parent has to
  // take the dialog down when it gets the id.
  function enter(jadwal: JadwalUjian) {
    dismissCall(jadwal, eventId)
    onEnterMejaPengawas(jadwal.id)
  }
  return (
    <Modal title="Panggilan Tugas Pengawas Ujian CBT" size="xl" closeLabel="Tutup dialog" onClose={close}>
      <div className="grid gap-3">
        <p>
          <Badge variant="danger">🔴 PENGAWASAN AKTIF</Badge>{' '}
          {liveSchedules.length > 1 && <Badge>{liveSchedules.length} Sesi Aktif</Badge>}
          {eventName && <span className="mt-1 block text-sm text-muted">📋 Event: {eventName}</span>}
        </p>
        <p>{guruNama && `Yth. ${guruNama}, `}Anda terjadwal sebagai Pengawas Ruang / Proktor pada sesi ujian aktif.</p>
        <AppAlert variant="info" size="sm">
          <b className="block">Prioritas Pengawasan Ruang Ujian</b>
          Buka <b>Meja Pengawas CBT</b> untuk memantau kehadiran siswa, merilis token, reset login perangkat, dan
          mengawasi pelanggaran layar.
        </AppAlert>
        {liveSchedules.map((jadwal, n) => {
          const { BankSoal: bank, setting_keamanan: settings } = jadwal
          // Uses || so that an empty name falls through as well as a missing one. With subject
          // "Matematika" and bank "Paket A" the card shows both; without a subject, "Paket A"
          // becomes the title and the line below it is dropped as a repeat.
          const title = bank?.Mapel?.nama_mapel || bank?.judul || 'Ujian CBT'
          // Also stands in for the time span further down when timeSpanOf gives nothing.
          const minutes = `${jadwal.durasi_menit} Menit`
          return (
            <article
              key={jadwal.id}
              className={clsx('grid gap-1 rounded-lg border p-3 text-sm', !n && 'border-work-line')}
            >
              <p className="text-muted">
                {jadwal.nama_sesi || `Sesi ${n + 1}`} <Badge>{states[jadwal.status] ?? '🟢 Aktif'}</Badge> {minutes}
              </p>
              <h3 className="text-base font-semibold">{title}</h3>
              {bank?.judul && bank.judul !== title && <p className="text-muted">{bank.judul}</p>}
              <p>
                {settings.ruang_ujian || settings.ruang_ujian_nama || 'Ruang CBT'} • {timeSpanOf(jadwal) || minutes}
              </p>
              <p>
                Token Sesi:{' '}
                <b className="font-mono text-lg tracking-widest select-all">{jadwal.token_ujian || 'Tanpa Token'}</b>
              </p>
              <AppButton variant={n ? 'outline' : 'primary'} onClick={() => enter(jadwal)}>
                Lihat Daftar Sesi & Denah
              </AppButton>
            </article>
          )
        })}
        <p className="text-sm text-muted max-sm:hidden">
          Di Meja Pengawas, Anda dapat memantau detak jantung (heartbeat) peserta secara live, mereset izin masuk siswa
          yang mengalami kendala teknis, dan mengunduh berita acara ujian.
        </p>
      </div>
      <ModalFooter>
        <AppButton variant="ghost" onClick={close}>
          Nanti Saja (Tetap di Halaman Ini)
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
