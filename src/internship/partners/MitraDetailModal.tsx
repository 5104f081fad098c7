/*
 * Shows a partner's profile read-only, as a list of labelled facts. The facts are gathered in one
 * object whose keys serve as labels and whose values are text or small components, and the dialog
 * turns each entry into a row.
 */
import { formatTenantDateTime } from '@/core/dates'
import { DetailRow } from '@/ui/cards/SectionCard'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'

import { Competencies, Contact, Geofence, MitraLogo, MouBadge, MouLink, Quota } from './columns'
import { isPinned, placesText, type Mitra } from './rules'

export default function MitraDetailModal({ mitra, onClose }: { mitra: Mitra; onClose: () => void }) {
  // The term is shown if at least one of the two days is known; with neither, the row gets an
  // empty text.
  const term = [mitra.mou_tanggal_mulai, mitra.mou_tanggal_berakhir]
  // The order of the keys is the order of the rows, and each key is also the React key of its row.
  // Most entries stay in the list even when empty; only the description is left out, as spreading
  // an empty value adds no key. Missing parts are filtered before joining, so a phone number
  // without an e-mail address has no stray bullet after it.
  const facts = {
    Alamat: mitra.alamat,
    'Titik Presensi': (
      <>
        {isPinned(mitra) && `${mitra.latitude}, ${mitra.longitude}`} <Geofence mitra={mitra} />
      </>
    ),
    'Kontak & PIC': <Contact {...mitra} />,
    'No. HP & Email PIC': [mitra.pic_telepon, mitra.pic_email].filter(Boolean).join(' • '),
    Pimpinan: [mitra.pimpinan_nama, mitra.pimpinan_jabatan].filter(Boolean).join(', '),
    'Kuota PKL': (
      <>
        {placesText(mitra)} <Quota mitra={mitra} />
      </>
    ),
    MoU: (
      <span className="flex flex-wrap items-center gap-2">
        {mitra.mou_nomor} <MouBadge {...mitra} /> <MouLink url={mitra.mou_url} />
      </span>
    ),
    'Masa Berlaku': term.some(Boolean) ? term.map((day) => formatTenantDateTime(day)).join(' s.d. ') : '',
    'Kompetensi Keahlian': mitra.kompetensi_keahlian && <Competencies text={mitra.kompetensi_keahlian} />,
    ...(mitra.deskripsi_tp && { 'Deskripsi TP': mitra.deskripsi_tp }),
  }
  return (
    <Modal title="Profil Mitra" size="2xl" onClose={onClose}>
      <div className="mb-3 flex items-center gap-3">
        <MitraLogo {...mitra} />
        <div>
          <h3 className="text-lg font-semibold">{mitra.nama}</h3>
          <p className="text-muted">{mitra.bidang || 'Tanpa Bidang'}</p>
        </div>
      </div>
      <div className="grid gap-2 sm:grid-cols-2">
        {Object.entries(facts).map(([label, value]) => (
          <DetailRow key={label} label={label} value={value} />
        ))}
      </div>
      <ModalFooter>
        <AppButton variant="outline" onClick={onClose}>
          Tutup
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
