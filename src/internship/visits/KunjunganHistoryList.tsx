/*
 * Draws the visits of a placement as a timeline, each with its stage, findings, photo and
 * location, and with buttons to edit or delete it. It holds no state: the parent says which row is
 * being edited and which policy applies, and gets back the visit with its index. That index is
 * also what the labels are looked up by, so the rows must stay in the order of the list passed in.
 */
import { CalendarX, MapPin, Printer } from 'lucide-react'

import { mapSearchAddress } from '@/core/installation'
import { OutsideLink, Thumbnail } from '@/internship/Photos'
import type { PklVisit } from '@/internship/placements/rules'
import { formatMoment } from '@/internship/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'
import { Notice } from '@/ui/feedback/Feedback'
import { Timeline, TimelineItem } from '@/ui/feedback/Timeline'

import { stageNamed } from './stages'

/**
 * Both flags come from the visit policy and only steer what `Findings` shows: the badge for a
 * checked journal and the reminder of a missing photo.
 */
type Policy = { requireJournal: boolean; requirePhoto: boolean }

type Props = Policy & {
  kunjunganList: PklVisit[]
  /** -1 while none is. */
  editedIndex: number
  /**
   * Gets the position instead of the visit, because the label may depend on the visits around it.
   */
  getCycleLabel: (index: number) => string
  onStartEdit: (visit: PklVisit, index: number) => void
  /**
   * Called at once on a click, without a question here; any confirmation or guard is up to the
   * parent.
   */
  onDeleteItem: (visit: PklVisit, index: number) => void
  /**
   * Leaving it out removes the print button from the header.
   */
  onPrintMonitoring?: () => void
}

/**
 * `list` gathers the remaining props, that is the callbacks and the policy flags. The visits are
 * neither sorted nor filtered: the parent builds the key of a visit from the index it gets back,
 * so a row out of place would edit or delete another visit.
 */
export const KunjunganHistoryList = ({ kunjunganList: visits, editedIndex, onPrintMonitoring, ...list }: Props) => (
  <section aria-label="Riwayat Kunjungan" className="grid grid-cols-1 gap-3">
    <header className="flex items-center gap-2">
      <h3 className="font-semibold">Riwayat Kunjungan</h3>
      <Badge>{visits.length}</Badge>
      {onPrintMonitoring && (
        <AppButton
          variant="outline"
          size="sm"
          className="ml-auto"
          title="Cetak Lembar Monitoring Kunjungan (PDF)"
          onClick={onPrintMonitoring}
        >
          <Printer aria-hidden />{' '}
          <span>
            Cetak <span className="max-sm:hidden">Lembar Monitoring</span>
          </span>
        </AppButton>
      )}
    </header>
    {visits.length === 0 && (
      <Notice
        icon={CalendarX}
        title="Belum Ada Catatan Kunjungan"
        text="Gunakan formulir laporan untuk mendokumentasikan kunjungan monitoring pertama Anda sesuai tahapan siklus Hubin."
      />
    )}
    <Timeline className="max-h-120 grid-cols-1 overflow-y-auto">
      {visits.map((visit, index) => {
        // While nothing is edited `editedIndex` is -1, which equals no index, so all rows look
        // alike. The edited row says 'Sedang Diedit' in place of its number; the others count from
        // 1, so index 0 is 'Log #1'.
        const isEdited = index === editedIndex
        return (
          <TimelineItem
            key={visit.id ?? index}
            title={<span className="text-sm uppercase">{list.getCycleLabel(index)}</span>}
            time={formatMoment(visit.tanggal)}
            status={isEdited ? 'success' : 'warning'}
            isLast={index === visits.length - 1}
          >
            <div className="grid gap-2 text-sm">
              <div className="flex flex-wrap items-center gap-1.5">
                <span className="font-medium">{isEdited ? 'Sedang Diedit' : `Log #${index + 1}`}</span>
                {visit.tahap && <Badge variant={stageNamed(visit.tahap).colour}>{visit.tahap}</Badge>}
                <AppButton
                  variant={isEdited ? 'warning' : 'outline'}
                  size="xs"
                  className="ml-auto"
                  title="Edit laporan kunjungan ini"
                  onClick={() => list.onStartEdit(visit, index)}
                >
                  {isEdited ? 'Mengedit...' : 'Edit'}
                </AppButton>
                <AppButton
                  variant="remove"
                  size="xs"
                  title="Hapus kunjungan ini"
                  onClick={() => list.onDeleteItem(visit, index)}
                >
                  Hapus
                </AppButton>
              </div>
              <Findings visit={visit} requireJournal={list.requireJournal} requirePhoto={list.requirePhoto} />
            </div>
          </TimelineItem>
        )
      })}
    </Timeline>
  </section>
)

/**
 * The journal badge needs both the policy and a visit that isn't marked false; a visit without the
 * field counts as checked, as it does when the form opens it. The photo reminder appears only
 * where the policy asks for a photo and the visit has no link.
 */
function Findings({ visit, requireJournal, requirePhoto }: Policy & { visit: PklVisit }) {
  // Accepts numbers and numeric strings: '-6.9' becomes -6.9. Null, undefined and text that is no
  // number end up as '', and so does 0. If both are '', the location link is left out; if just one
  // is, a dash takes its place in the text.
  const [lat, lng] = [visit.latitude, visit.longitude].map((degrees) => Number(degrees) || '')
  return (
    <>
      <p className="wrap-anywhere whitespace-pre-line">{visit.catatan}</p>
      {visit.catatan_dudi && (
        <p className="rounded-md bg-sunken p-2 wrap-anywhere whitespace-pre-line">
          <b className="block">Catatan / Masukan DU/DI:</b> <i>"{visit.catatan_dudi}"</i>
        </p>
      )}
      {requireJournal && visit.jurnal_verified !== false && (
        <Badge variant="success" className="w-fit whitespace-normal">
          Jurnal PKL Siswa Terverifikasi Pembimbing
        </Badge>
      )}
      <OutsideLink
        link={visit.foto_url}
        title="Klik untuk melihat foto ukuran penuh"
        className="group relative flex items-center gap-2 hover:no-underline"
      >
        <Thumbnail link={visit.foto_url} alt="Dokumentasi Kunjungan" />
        <span className="absolute grid size-12 place-items-center rounded-md bg-black/55 text-white opacity-0 group-hover:opacity-100">
          Lihat
        </span>
        <span>
          Foto Dokumentasi <span className="block font-normal text-muted">Terverifikasi sesuai aturan Hubin</span>
        </span>
      </OutsideLink>
      {requirePhoto && !visit.foto_url && (
        <p className="text-warning-ink">* Belum melampirkan foto dokumentasi lapangan (Wajib Kebijakan Hubin).</p>
      )}
      {(lat || lng) && (
        <OutsideLink
          link={`${mapSearchAddress}?q=${lat},${lng}`}
          title="Buka lokasi di Google Maps"
          className="flex items-center gap-1"
        >
          <MapPin aria-hidden className="size-3.5" /> {lat || '-'}, {lng || '-'}
        </OutsideLink>
      )}
    </>
  )
}
