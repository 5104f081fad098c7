/*
 * Shows one letter to a visitor who holds its token and lets them download it as a PDF. The token
 * from the route selects the query. While there is no letter, the query itself goes to `Reading`
 * and the heading stays general. Once data is there, `Letter` turns it into labelled facts and a
 * download button, and the heading follows the kind of letter.
 */
import { useQuery } from '@tanstack/react-query'
import { BadgeCheck, Download } from 'lucide-react'
import toast from 'react-hot-toast'
import { useParams } from 'react-router'

import { useWrite } from '@/core/cache'
import { formatTenantDateTime } from '@/core/dates'
import { suratKeluarQueries } from '@/office/queries'
import { splitSummary, type PublicSuratKeluar } from '@/office/rules'
import { Facts } from '@/ui/cards/Facts'
import { AppButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'
import { Reading } from '@/ui/feedback/Feedback'

import { appointmentFacts } from './appointment'
import { downloadPublicSuratPdf, isSummons } from './letterFiles'

/** A signed letter for whoever has its link, mostly parents. */
export default function SuratKeluarPublicViewPage() {
  const read = useQuery(suratKeluarQueries.byToken(useParams().token ?? ''))
  const letter = read.data
  // The missing letter is ruled out first because `isSummons` destructures its argument and would
  // throw on undefined. A summons gets the fixed heading even when it carries a `judul` of its
  // own.
  const title = !letter ? 'Surat Resmi' : isSummons(letter) ? 'Surat Panggilan Orang Tua / Wali' : letter.judul
  return (
    <div className="min-h-dvh max-sm:bg-surface sm:pb-8">
      <title>Surat Resmi · Kelvora</title>
      <header className="bg-bar px-5 py-6 on-bar">
        <div className="mx-auto grid max-w-md gap-1">
          <p className="text-base">{letter?.sekolah?.nama ?? letter?.tenantInfo?.name}</p>
          <h1 className="text-xl font-semibold text-balance">{title}</h1>
        </div>
      </header>
      <main className="mx-auto max-w-md bg-surface p-5 sm:mt-6 sm:rounded-lg sm:border">
        {letter ? <Letter letter={letter} /> : <Reading query={read} name="Surat" />}
      </main>
    </div>
  )
}

function Letter({ letter }: { letter: PublicSuratKeluar }) {
  const download = useWrite(downloadPublicSuratPdf, [], { done: 'Berkas PDF resmi berhasil diunduh!' })
  const { siswa, pemanggilan, tanggal_surat } = letter
  // Conditional spreads add just the rows that apply: a missing date adds nothing, and `Siswa`
  // takes the place of `Kepada` when the letter has a student. Name "Ani" with class "7A" reads
  // "Ani, 7A"; without a class it reads "Ani". In the last row an appointment's `alasan` wins over
  // the summary.
  const facts = {
    'Nomor Surat': letter.nomor_surat,
    ...(tanggal_surat && { 'Tanggal Surat': formatTenantDateTime(tanggal_surat) }),
    ...(siswa ? { Siswa: [siswa.nama, siswa.kelas].filter(Boolean).join(', ') } : { Kepada: letter.tujuan_surat }),
    ...appointmentFacts(pemanggilan),
    [isSummons(letter) ? 'Keperluan' : 'Isi']: pemanggilan?.alasan ?? splitSummary(letter.isi_ringkas ?? '').content,
  }
  return (
    <div className="grid grid-cols-1 gap-3">
      <Badge variant="success" className="justify-self-start">
        <BadgeCheck aria-hidden /> Ditandatangani secara elektronik
      </Badge>
      <Facts facts={facts} />
      <AppButton
        isLoading={download.isPending}
        onClick={() => download.mutate(letter, { onError: () => toast.error('Gagal mengunduh berkas PDF resmi.') })}
      >
        {!download.isPending && <Download aria-hidden />} Unduh PDF Resmi
      </AppButton>
    </div>
  )
}
