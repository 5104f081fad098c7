/*
 * Renders a vocational school's industry section from data it is handed: partner companies,
 * production-unit offers and job openings. It holds no state and fetches nothing. An empty partner
 * list shows a sentence in its place, while the other two lists drop their headings. The one
 * outgoing action is an order link, which opens a WhatsApp chat with a prepared message.
 */
import { formatTanggalIndonesia } from '@/core/dates'
import { formatRupiah } from '@/core/format'
import { buildWaChatLink } from '@/core/links'
import { Badge } from '@/ui/feedback/Badge'

import { FewCards, Foot, Muted, OutLink, Section, Tile } from './parts'
import { quotaFill, type PortalHubin, type PortalProfile } from './rules'

/**
 * A partner's quota is shown when it is set and not zero: 4 students on a quota of 10 read "4 / 10
 * Kuota Siswa", and without a quota "4 Siswa". The bar's width comes from quotaFill as a
 * percentage. A contract value of 0 shows no price line.
 */
export function Industry({ mitra, lowongan, tefa_projects, school }: PortalHubin & { school: PortalProfile }) {
  // Missing when the school has no web_config or no number in it; buildWaChatLink is then not
  // called and OutLink receives the empty value as its target.
  const phone = school.web_config?.tefa_whatsapp
  // Builds the chat text per offer, with the project name in quotes so the school can see which
  // one is meant.
  const order = (offer: string) =>
    `Halo Unit Produksi TEFA ${school.nama}, saya tertarik memesan layanan/produk: "${offer}". Mohon informasi lebih lanjut.`
  return (
    <Section
      label="Hubungan Industri"
      title="Belajar Bersama Dunia Kerja"
      text="Mitra praktik kerja lapangan, lowongan bagi lulusan, dan layanan unit produksi sekolah."
    >
      <Muted>{!mitra.length && 'Daftar mitra industri belum ditayangkan.'}</Muted>
      <FewCards>
        {mitra.map((partner) => (
          <Tile key={partner.mitra_id}>
            <h3 className="font-semibold">{partner.nama_mitra}</h3>
            <Muted>{partner.bidang}</Muted>
            <Muted>{partner.alamat}</Muted>
            <Foot
              left="Terisi:"
              right={
                partner.kuota_pkl
                  ? `${partner.jumlah_siswa} / ${partner.kuota_pkl} Kuota Siswa`
                  : `${partner.jumlah_siswa} Siswa`
              }
            />
            <div className="h-1.5 w-full rounded-full bg-neutral-soft">
              <div className="h-full rounded-full bg-work-mark" style={{ width: `${quotaFill(partner)}%` }} />
            </div>
          </Tile>
        ))}
      </FewCards>
      {tefa_projects.length > 0 && <h3 className="mt-2 text-lg font-semibold">Unit Produksi</h3>}
      <FewCards>
        {tefa_projects.map(({ id, nama_proyek, nilai_kontrak, deskripsi }) => (
          <Tile key={id}>
            <Badge variant="green">LAYANAN TEFA TERSEDIA</Badge>
            <h4 className="font-semibold">{nama_proyek}</h4>
            {!!nilai_kontrak && <p>Mulai {formatRupiah(nilai_kontrak)}</p>}
            <Muted>{deskripsi}</Muted>
            <Muted>Standar Mutu: QC Bengkel / Lab Sekolah</Muted>
            <OutLink to={phone && buildWaChatLink(phone, order(nama_proyek))}>Pesan Jasa / Produk</OutLink>
          </Tile>
        ))}
      </FewCards>
      {lowongan.length > 0 && <h3 className="mt-2 text-lg font-semibold">Lowongan Kerja</h3>}
      <FewCards>
        {lowongan.map(({ id, judul_posisi, perusahaan_nama, tanggal_tutup }) => (
          <Tile key={id}>
            <h4 className="font-semibold">{judul_posisi}</h4>
            <Muted>{perusahaan_nama}</Muted>
            <Muted>{tanggal_tutup && `Lamaran sampai ${formatTanggalIndonesia(tanggal_tutup)}`}</Muted>
          </Tile>
        ))}
      </FewCards>
    </Section>
  )
}
