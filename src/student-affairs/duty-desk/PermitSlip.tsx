/*
 * Renders one exit permit as a printable slip inside PrintAtOnce, which receives the page size and
 * the caller's onDone. The paper preset sets the width, padding and font size, and its id chooses
 * between two letterheads. Everything printed is worked out from the permit during rendering, so
 * the slip keeps no state of its own.
 */
import { formatTanggal } from '@/core/dates'
import { formatJamZona } from '@/core/zoned'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { PrintAtOnce } from '@/print/preview/PrintAtOnce'
import { QrCode } from '@/ui/scan/QrCode'

import { isPermitWaiting, MAX_MINUTES_OUT, type ExitPermit, classOf, nameOf, nisOf, type PrintPreset } from './rules'

/**
 * Looked up by tipe_izin; a type without an entry here is printed under the IZIN_KELUAR title.
 */
const titles = {
  IZIN_KELUAR: 'SURAT IZIN KELUAR SEMENTARA',
  IZIN_JURUSAN: 'SURAT IZIN JURUSAN',
  PULANG_AWAL: 'SURAT IZIN PULANG AWAL',
}

type Props = { permit: ExitPermit; paper: PrintPreset; onDone: () => void }

/** Prints the slip that the student shows at the gate. Its code is the permit's id. */
export function PermitSlip({ permit, paper: { id, width, pageSize, padding, fontSize }, onDone }: Props) {
  // The lines are printed in the order written here, and each key is both the printed label and
  // the React key, so the labels must differ.
  const facts = {
    Nama: nameOf(permit),
    NIS: nisOf(permit),
    Kelas: classOf(permit),
    Tanggal: formatTanggal(permit.jam_keluar),
    Jam: formatJamZona(permit.jam_keluar),
    Alasan: permit.alasan,
  }
  // Vertical gaps are in em and follow the preset's font size, while the QR code stays 34mm wide
  // on any paper. The code carries the whole id, the line below it only the first 8 characters.
  return (
    <PrintAtOnce pageSize={pageSize} onDone={onDone}>
      <div className="bg-white text-center leading-snug text-black" style={{ width, padding, fontSize }}>
        <PrintHeader variant={id === 'a4' ? 'portrait' : 'compact'} />
        <p className="font-bold">{titles[permit.tipe_izin] ?? titles.IZIN_KELUAR}</p>
        {isPermitWaiting(permit) && <p>Belum diverifikasi Meja Piket</p>}
        <dl className="my-[0.8em] grid grid-cols-[auto_auto_1fr] gap-x-[0.4em] text-left">
          {Object.entries(facts).map(([name, value]) => (
            <div key={name} className="contents">
              <dt>{name}</dt>
              <span>:</span>
              <dd className="font-semibold wrap-anywhere">{value}</dd>
            </div>
          ))}
        </dl>
        <QrCode text={permit.id} className="mx-auto" style={{ width: '34mm' }} />
        <p>ID: {permit.id.slice(0, 8)}...</p>
        <p className="mt-[0.5em]">
          Tunjukkan slip ini kepada petugas gerbang.
          {permit.tipe_izin !== 'PULANG_AWAL' && ` Kembali paling lambat ${MAX_MINUTES_OUT} menit setelah izin terbit.`}
        </p>
        <p className="mt-[0.8em]">Guru Piket,</p>
        <p className="mt-[2.5em] font-semibold">{permit.GuruPiket?.nama_guru ?? '(..............................)'}</p>
      </div>
    </PrintAtOnce>
  )
}
