import { Navigate, useParams, useSearchParams } from 'react-router'

import { useRoleFlags } from '@/core/rights'

import TataUsahaDashboard from './TataUsahaDashboard'

/** The office's desk by its own addresses. The principal, who has no office tab, works at it here. */
export default function CorrespondencePage() {
  const { isTU, isAdmin } = useRoleFlags()
  const [query] = useSearchParams()
  const { section } = useParams()
  const subtab = section ?? query.get('subtab')
  const wanted = new URLSearchParams(query)
  wanted.delete('subtab')
  if (subtab && subtab !== 'dashboard') wanted.set('subtab', subtab)
  const named = `${wanted}`
  if (isTU || isAdmin) return <Navigate replace to={`/dashboard?tab=kepegawaian${named && `&${named}`}`} />
  return section ? <Navigate replace to={{ pathname: '/correspondence', search: named }} /> : <TataUsahaDashboard />
}
