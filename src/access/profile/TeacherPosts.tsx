import { JabatanBadge } from './TeacherSections'
import { useGuruJabatanStruktur } from './useStaffFigures'

type Props = {
  guruId?: string
  /** The class of a homeroom teacher, where the structure does not name it. */
  waliKelasNama?: string
}

/** The posts that a teacher holds in the school's organisation. */
export default function TeacherPosts({ guruId, waliKelasNama }: Props) {
  const posts = useGuruJabatanStruktur(guruId).map(({ nama, kelas }) =>
    !kelas || nama.includes(kelas) ? nama : `${nama} ${kelas}`,
  )
  if (waliKelasNama && !posts.some((nama) => nama.includes(waliKelasNama))) posts.push(`Wali Kelas ${waliKelasNama}`)
  return (
    <div className="flex flex-wrap gap-1.5 empty:hidden">
      {posts.map((nama) => (
        <JabatanBadge key={nama} nama={nama} />
      ))}
    </div>
  )
}
