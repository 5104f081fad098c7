/*
 * One page for two routes: `/bpbk/rujukan` shows the referrals with their own title, and a path
 * that does not match it shows the summonses.
 */
import { useMatch } from 'react-router'

import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import PemanggilanSection from './PemanggilanSection'
import RujukanSection from './RujukanSection'

export default function SectionPage() {
  const isReferrals = useMatch('/bpbk/rujukan')
  return (
    <AcademicPageLayout title={isReferrals ? 'Rujukan Kasus (BP/BK)' : 'Pemanggilan Orang Tua'}>
      {isReferrals ? <RujukanSection /> : <PemanggilanSection />}
    </AcademicPageLayout>
  )
}
