/*
 * Fits the shared print centre out for the office's class papers: it hands the template its texts,
 * its list of documents, a form and a generator. The template holds the choices and passes them
 * down to `ClassForm`, which adds a month and a year of its own. When the template wants a PDF it
 * calls `generate`, which reads teaching assignments if the document needs them and leaves the
 * drawing to `classDocuments`. What could not be read is reported through `onMissing`, and the
 * document is made all the same.
 */
import { lazy, Suspense, useState } from 'react'

import { cache } from '@/core/cache'
import { logger } from '@/core/logger'
import { getTenantToday } from '@/core/time'
import { guruMapelQueries } from '@/teachers/assignments/queries'
import type { GuruMapelFilter } from '@/teachers/assignments/rules'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'
import { InfraErrorBoundary } from '@/ui/frame/InfraErrorBoundary'

import { CetakBerkasTemplate } from './CetakBerkasTemplate'
import { academicDocuments, gradesIn, type FormProps, type PdfGenerator } from './rules'

/**
 * Loaded on first use, so `ClassForm` has to keep it under a `Suspense`.
 */
const CetakFormAcademic = lazy(() => import('./CetakFormAcademic'))

/** The print centre of the school office: what each class needs on paper when a year or semester begins. */
export default function CetakBerkasPage() {
  return (
    <InfraErrorBoundary>
      <CetakBerkasTemplate
        module="academic"
        title="Cetak Berkas"
        description="Buat dan cetak dokumen administrasi kelas secara otomatis — menggantikan proses manual yang sebelumnya dikerjakan menggunakan Excel oleh Tata Usaha."
        breadcrumbs={[{ label: 'Akademik' }, { label: 'Cetak Berkas' }]}
        instruction={instruction}
        hardeningModuleKey="cetakberkaspage"
        showChecklist
        docOptions={academicDocuments}
        defaultPrintType="attendance"
        docFormRenderer={(form) => <ClassForm {...form} />}
        pdfGenerator={generate}
      />
    </InfraErrorBoundary>
  )
}

const instruction = {
  title: 'Panduan Cetak Berkas Akademik',
  description: (
    <>
      <p>
        Halaman ini mengotomasi pembuatan dokumen fisik yang biasanya disiapkan secara manual oleh Tata Usaha
        menggunakan Excel sebelum tahun ajaran baru dimulai.
      </p>
      <p>
        <b>Fungsi:</b> Mencetak berkas administrasi kelas — absensi, jurnal KBM, daftar kelas, dan SK Beban Mengajar —
        langsung dari data sistem.
      </p>
      <p>
        <b>Waktu Penggunaan:</b> Setiap awal tahun ajaran atau semester baru, setelah data kelas dan siswa sudah
        lengkap.
      </p>
    </>
  ),
  items: [
    "Gunakan tab 'Checklist Sistem' untuk memverifikasi bahwa seluruh data kelas, guru, dan siswa sudah siap sebelum mencetak.",
    'Pilih jenis berkas yang ingin dicetak: Daftar Hadir, Jurnal KBM, Daftar Kelas & Nilai, atau SK Beban Mengajar.',
    "Aktifkan opsi 'Background Graphics' di pengaturan printer agar tampilan tabel dan header tercetak dengan sempurna.",
  ].map((text) => ({ text })),
}

function ClassForm(form: FormProps) {
  // No document prints them yet: the days are written in by hand.
  const [selectedYear, setSelectedYear] = useState(() => Number(getTenantToday().slice(0, 4)))
  // The tenant's date begins with year and month, so `2025-07-14` gives 7 here, counted from 1 as
  // the form expects.
  const [selectedMonth, setSelectedMonth] = useState(() => Number(getTenantToday().slice(5, 7)))
  return (
    <Suspense fallback={<LoadingIndicator size="sm" />}>
      <CetakFormAcademic
        {...form}
        {...{ selectedYear, setSelectedYear, selectedMonth, setSelectedMonth }}
        uniqueTingkatList={gradesIn(form.classes)}
      />
    </Suspense>
  )
}

/**
 * The generator's code is imported with the first document, not with the page.
 */
const generate: PdfGenerator = async (request, options) => {
  const { generateClassDocuments } = await import('./classDocuments')
  // Without checklist data both ids are undefined, and the assignments are then asked for without
  // a period.
  const { current_year, current_semester } = request.checklistData ?? {}
  const period = { tahun_pelajaran_id: current_year?.id, semester_id: current_semester?.id }
  // Only `sk_load` waits for this request; every other document gets an empty list.
  const assignments = request.selectedPrintType === 'sk_load' ? await readAssignments(period, options.onMissing) : []
  return generateClassDocuments(request, assignments, options)
}

/** Falls back on the list that was read last. */
async function readAssignments(period: GuruMapelFilter, onMissing: (name: string) => void) {
  const query = guruMapelQueries.taught(period)
  try {
    return await cache.fetchQuery(query)
  } catch (error) {
    logger.error('Failed to load teaching assignments:', error)
    onMissing('penugasan guru')
    // The cache is asked under the same key, so the fallback is a list of the same period. If none
    // was ever read, the document is drawn with no assignments, and the gap has been reported
    // either way.
    return cache.getQueryData(query.queryKey) ?? []
  }
}
