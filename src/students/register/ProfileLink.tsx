import { Navigate, useLocation, useParams } from 'react-router'

/** Other screens link to a profile by its path; the register keeps it in its query. */
export default function ProfileLink() {
  const { id = '' } = useParams()
  const { state } = useLocation()
  return <Navigate replace to={`/academic/siswa?${new URLSearchParams({ siswa: id })}`} state={state} />
}
