/*
 * Lays out the components for people side by side with sample data, chosen to show the edges: a
 * long name, a missing or unreadable photo, an empty name, a chip without any props. Nothing is
 * loaded or stored, and switching the class does nothing.
 */
import { ClassHistorySwitch } from './ClassHistorySwitch'
import { PersonPhoto } from './PersonPhoto'
import { StudentIdentityChip } from './StudentIdentityChip'

/**
 * The drawing has to be encoded because its colours contain "#", which would otherwise end the
 * data address and start a fragment. Its view box is 30 by 40, so the picture is upright, and a
 * square frame has to crop or shrink it.
 */
const face = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 30 40"><path fill="#c81e2b" d="M0 0h30v40H0z"/><circle cx="15" cy="15" r="8" fill="#f1c9a5"/><path fill="#fff" d="M3 40c0-22 24-22 24 0z"/></svg>',
)}`
/**
 * Six words long, to show what the components do with a name that hardly fits.
 */
const name = 'Raden Ajeng Kartika Sari Dewi Pramesti'

/**
 * The context of the class switch is empty, so its middle entry is marked through is_current
 * alone, and the last one is disabled because it lacks is_available.
 */
export default function PeopleDemo() {
  return (
    <div className="grid card gap-5 p-4">
      <div className="flex flex-wrap items-end gap-3">
        {(['sm', 'md', 'lg'] as const).map((size) => (
          <PersonPhoto key={size} name={name} foto={face} size={size} />
        ))}
        <PersonPhoto name="Suparman" />
        <PersonPhoto name="-" />
        <PersonPhoto name={name} foto="data:image/png;base64,rusak" />
        {(['sm', 'md', 'lg'] as const).map((size) => (
          <PersonPhoto key={size} name={name} foto={face} size={size} variant="portrait" badgeLabel="Wali Kelas" />
        ))}
        <PersonPhoto name={name} variant="portrait" />
        <PersonPhoto name="" variant="portrait" badgeLabel="Kosong" />
      </div>
      <div className="grid gap-4 sm:grid-cols-3">
        <PersonPhoto showName name={name} foto={face} subtitle="NIP: 198503122010011004" />
        <StudentIdentityChip nama={name} foto={face} nis="232411965" kelas="XI TKJ 1" jurusan="TJKT" />
        <StudentIdentityChip nama=" eka Yulianti" nis="232411966" tahunPelajaran="2026/2027" />
        <StudentIdentityChip size="xs" nama="Eka Yulianti" showMeta={false} />
        <StudentIdentityChip size="md" nama="Eka Yulianti" kelas="XII Rekayasa Perangkat Lunak 2" />
        <StudentIdentityChip />
      </div>
      <ClassHistorySwitch
        entries={[
          { tingkat: 10, label: 'Kelas X', nama_kelas: 'X TKJ 1', tahun: '2025/2026', is_available: true },
          {
            tingkat: 11,
            label: 'Kelas XI',
            nama_kelas: 'XI TKJ 1',
            tahun: '2026/2027',
            is_available: true,
            is_current: true,
          },
          { tingkat: 12, label: 'Kelas XII' },
        ]}
        context={{}}
        onSwitch={() => {}}
      />
    </div>
  )
}
