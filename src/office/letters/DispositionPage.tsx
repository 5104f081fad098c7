/*
 * Shows one incoming letter read-only, with the instruction first. The id comes from the route and
 * selects the query; until there is data, `Reading` stands in its place.
 */
import { useQuery } from '@tanstack/react-query'
import { useParams } from 'react-router'

import { formatTanggal } from '@/core/dates'
import { suratMasukQueries } from '@/office/queries'
import { Facts } from '@/ui/cards/Facts'
import { Reading } from '@/ui/feedback/Feedback'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

/** An incoming letter, for whoever has been told to see to it. */
export default function DispositionPage() {
  const { id = '' } = useParams()
  const read = useQuery(suratMasukQueries.one(id))
  // Data decides what is shown, not the query's status, so a letter already read stays on screen
  // when a later refresh fails.
  const letter = read.data
  return (
    <AcademicPageLayout title="Disposisi Surat">
      <section className="mx-auto w-full max-w-xl card p-4">
        {letter ? (
          <Facts
            facts={{
              Instruksi: letter.disposisi_instruksi || '-',
              Perihal: letter.judul,
              Dari: letter.asal_surat,
              'Nomor Surat': letter.nomor_surat,
              Tanggal: formatTanggal(letter.tanggal_surat),
              Ringkasan: letter.ringkasan || '-',
            }}
          />
        ) : (
          <Reading query={read} name="Surat" />
        )}
      </section>
    </AcademicPageLayout>
  )
}
