import NilaiPklView from './NilaiPklView'

type Props = { guruId?: string; tahunPelajaranId?: string; semesterId?: string }

/** Grading on a supervisor's desk, which has chosen the period. */
export default function PklPenilaianTab(props: Props) {
  return <NilaiPklView {...props} hideScopeBanner hideCetakRapor hideLocalFilters />
}
