/*
 * Passes the address's tab parameter to the grading view, which its key mounts anew whenever that
 * parameter changes.
 */
import { useSearchParams } from 'react-router'

import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import NilaiPklView from './NilaiPklView'

export default function InputNilaiPklPage() {
  const tab = useSearchParams()[0].get('tab')
  return (
    <AcademicPageLayout title="Nilai & Sidang PKL">
      <NilaiPklView key={tab} initialTab={tab} />
    </AcademicPageLayout>
  )
}
