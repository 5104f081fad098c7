/*
 * Lists one intern's recorded supervision visits in a dialog, with their notes, location link and
 * photo. Recording, editing, deleting and printing are handed to the parent through callbacks, and
 * the list changes when the parent passes new visits. The only state kept here is which photo is
 * enlarged.
 */
import { CalendarX, MapPin, Pencil, Printer, Trash2 } from 'lucide-react'
import { useState } from 'react'

import { formatTanggal } from '@/core/dates'
import { mapSearchAddress } from '@/core/installation'
import { OutsideLink, PhotoViewer, Thumbnail } from '@/internship/Photos'
import { newestFirst, resolvePhotoUrl } from '@/internship/rules'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'
import { Notice } from '@/ui/feedback/Feedback'

import type { KunjunganTarget, KunjunganVisitRow } from './rules'

type Props = {
  target: KunjunganTarget
  /**
   * May come in any order. They are sorted with toSorted, which copies, so the caller's array is
   * left as it was. Sessions are numbered down from the length: three visits read #3, #2, #1 from
   * the top. The numbers are positions, not stored values, so deleting a visit renumbers those
   * listed above it.
   */
  visits: KunjunganVisitRow[]
  /**
   * Hides the buttons for recording, editing and deleting. Printing and viewing photos stay
   * available.
   */
  readOnly?: boolean
  onRecordVisit: (target: KunjunganTarget) => void
  /**
   * The parent view answers by putting the editor in this dialog's place, as it holds one open
   * dialog at a time.
   */
  onEditVisit: (visit: KunjunganVisitRow) => void
  /**
   * Nothing is removed here: the row goes away once the visits prop no longer contains it, and the
   * dialog stays open meanwhile.
   */
  onDeleteVisit: (visit: KunjunganVisitRow) => void
  onPrint: (target: KunjunganTarget) => void
  onClose: () => void
}

const dateOf = ({ tanggal }: KunjunganVisitRow) =>
  tanggal && Number.isNaN(Date.parse(tanggal)) ? tanggal : formatTanggal(tanggal, { weekday: 'long' })

/**
 * The remaining callbacks are gathered in "on" and called as on.onPrint and so on. Only onClose is
 * taken out, because the dialog frame and the footer button use it directly.
 */
export default function KunjunganSiswaHistoryModal({ target, visits, readOnly, onClose, ...on }: Props) {
  // Holds the visit's foto_url as stored, not the resolved address; null or undefined means no
  // viewer is open. The button that sets it is rendered only when resolvePhotoUrl gives a result
  // for that link.
  const [photo, enlarge] = useState<string | null>()
  return (
    <Modal
      size="3xl"
      title={
        <>
          Riwayat Supervisi DU/DI <Badge variant="indigo">{target.visitsCount} Kunjungan</Badge>
        </>
      }
      description={
        <>
          <b>{target.nama_siswa}</b> • NIS: {target.nis} • {target.kelas}
        </>
      }
      actions={
        <AppButton
          variant="outline"
          size="sm"
          aria-label="Cetak Lembar"
          title="Cetak Lembar Monitoring Siswa Ini"
          onClick={() => on.onPrint(target)}
        >
          <Printer aria-hidden /> <span className="max-sm:hidden">Cetak Lembar</span>
        </AppButton>
      }
      closeLabel="Tutup dialog"
      onClose={onClose}
    >
      <div className="flex flex-wrap items-center justify-between gap-2 rounded-md bg-sunken p-3">
        <p className="font-semibold">
          {target.nama_mitra} <span className="block text-sm font-normal text-muted">{target.alamat_mitra}</span>
        </p>
        {!readOnly && <AppButton onClick={() => on.onRecordVisit(target)}>Catat Supervisi Baru</AppButton>}
      </div>
      {visits.length === 0 && (
        <Notice
          icon={CalendarX}
          title="Belum Ada Catatan Supervisi"
          text="Siswa ini belum memiliki catatan monitoring atau supervisi berkala di tempat DU/DI."
        >
          {!readOnly && (
            <AppButton variant="outline" onClick={() => on.onRecordVisit(target)}>
              Catat Supervisi Sekarang
            </AppButton>
          )}
        </Notice>
      )}
      <ol className="divide-y">
        {visits
          .toSorted((a, b) => newestFirst(a.tanggal, b.tanggal))
          .map((visit, place) => (
            <li key={visit.id} className="grid gap-2 py-3 text-sm">
              <div className="flex flex-wrap items-center gap-2">
                <Badge variant="indigo">Sesi #{visits.length - place}</Badge>
                <b>{dateOf(visit)}</b>
                {!!visit.latitude && visit.longitude !== undefined && (
                  <OutsideLink
                    link={`${mapSearchAddress}?api=1&query=${visit.latitude},${visit.longitude}`}
                    title="Lihat titik lokasi di Google Maps"
                    className="flex items-center gap-1"
                  >
                    <MapPin aria-hidden className="size-3.5" /> GPS Terverifikasi
                  </OutsideLink>
                )}
                {!readOnly && (
                  <span className="ml-auto flex">
                    <IconButton
                      small
                      label="Edit Catatan Supervisi"
                      icon={Pencil}
                      onClick={() => on.onEditVisit(visit)}
                    />
                    <IconButton
                      small
                      label="Hapus Catatan Supervisi"
                      icon={Trash2}
                      onClick={() => on.onDeleteVisit(visit)}
                    />
                  </span>
                )}
              </div>
              <Note title="Catatan Observasi Guru Pembimbing:" text={visit.catatan || 'Tidak ada catatan observasi.'} />
              {visit.catatan_dudi && <Note title="Umpan Balik / Catatan Mentor DU/DI:" text={visit.catatan_dudi} />}
              {resolvePhotoUrl(visit.foto_url) && (
                <button
                  type="button"
                  title="Klik untuk memperbesar foto dokumentasi"
                  className="flex w-fit items-center gap-2 text-left"
                  onClick={() => enlarge(visit.foto_url)}
                >
                  <Thumbnail link={visit.foto_url} alt="Bukti Supervisi" />
                  <span className="font-medium">
                    Foto Bukti Supervisi <span className="block font-normal text-muted">Klik untuk memperbesar 🔍</span>
                  </span>
                </button>
              )}
            </li>
          ))}
      </ol>
      <ModalFooter className="items-center justify-between">
        <p className="text-sm text-muted">Total {visits.length} sesi supervisi tercatat</p>
        <AppButton variant="outline" onClick={onClose}>
          Tutup
        </AppButton>
      </ModalFooter>
      {photo && <PhotoViewer link={photo} alt="Bukti Supervisi Penuh" onClose={() => enlarge(null)} />}
    </Modal>
  )
}

/**
 * Keeps the line breaks typed into a note and breaks overlong words so they cannot widen the
 * dialog. Being a const below its user is fine, since it is read when the dialog renders, after
 * the module has finished loading.
 */
const Note = ({ title, text }: { title: string; text: string }) => (
  <p className="rounded-md bg-sunken p-2 wrap-anywhere whitespace-pre-line">
    <b className="block text-muted">{title}</b>
    {text}
  </p>
)
