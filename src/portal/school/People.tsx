/*
 * Presents the people and rooms of a school: office holders grouped by kind of position, a
 * searchable staff directory, and a list of facilities. Each part works from the rows passed in
 * and narrows them in the browser. The first two keep the visitor's choice in local state and
 * derive the visible rows from it, while the facilities have no state at all.
 */
import { useState } from 'react'

import { mentions } from '@/core/search'
import { AppInput } from '@/ui/controls/AppInput'
import { Badge } from '@/ui/feedback/Badge'

import { Cards, Choices, Emblem, Muted, Section, Tile } from './parts'
import { POSITION_GROUPS, type PortalFacility, type PortalPosition, type PortalStaff } from './rules'

/**
 * Picks the badge colour from the position's code or, failing that, its name.
 */
function colourOf({ jabatan_kode, jabatan_nama }: PortalPosition) {
  const is = (word: string) => jabatan_kode.includes(word) || mentions(word, jabatan_nama)
  // The order decides when both words apply: a position matching WAKASEK and KAPROG turns blue. A
  // code such as 'BENDAHARA' whose name mentions neither word ends as purple.
  return is('WAKASEK') ? 'blue' : is('KAPROG') ? 'green' : 'purple'
}

/**
 * Shows one group of positions at a time, with a button per group that has holders. With no
 * positions at all it renders nothing.
 */
export function Organisation({ positions, school }: { positions: PortalPosition[]; school: string }) {
  // Going through the codes first puts the holders in the order of the group's codes, not in the
  // order of the data. For codes [A, B] and positions B1, A1, A2 the result is A1, A2, B1.
  const groups = POSITION_GROUPS.map((group) => ({
    ...group,
    held: group.codes.flatMap((code) => positions.filter(({ jabatan_kode }) => jabatan_kode === code)),
  }))
  // Catches positions whose code is in no group, so they still appear under "Lainnya". The
  // comparison is by object identity, which works because held contains the very objects from
  // positions; copying them above would put them all here as well.
  const others = positions.filter((position) => !groups.some(({ held }) => held.includes(position)))
  const filled = [...groups, { id: 'LAINNYA', label: 'Lainnya', held: others }].filter(({ held }) => held.length)
  const [chosen, choose] = useState<string>()
  // Before a click chosen is undefined, so the first filled group is shown. The same fallback
  // applies if the chosen group is no longer among the filled ones.
  const group = filled.find(({ id }) => id === chosen) ?? filled[0]
  if (!group) return null
  return (
    <Section label="Tata Kelola" title="Struktur Organisasi" text={`Pemegang amanah di ${school}`}>
      <Choices
        labels={Object.fromEntries(filled.map(({ id, label }) => [id, label]))}
        value={group.id}
        onChange={choose}
      />
      <Cards dense>
        {group.held.map((position) => (
          <Tile key={position.id}>
            <Badge variant={colourOf(position)}>{position.jabatan_kode}</Badge>
            <Muted>{position.jabatan_nama}</Muted>
            <h3 className="font-semibold">{position.nama_pejabat}</h3>
            <Muted>{position.nip && `NIP: ${position.nip}`}</Muted>
            <Muted>{position.unit_label}</Muted>
          </Tile>
        ))}
      </Cards>
    </Section>
  )
}

/**
 * Limits how many cards are drawn, not how many people are searched.
 */
const MOST_STAFF = 36

/**
 * Search and kind filter run over the whole list before it is cut. With 50 matches, 36 cards
 * appear and the line below says 36 of 50; with 36 or fewer that line stays empty. A person
 * without jabatan gets a general title based on jenis_ptk, and a card names at most two subjects.
 */
export function StaffDirectory({ staff }: { staff: PortalStaff[] }) {
  const [search, setSearch] = useState('')
  const [kind, setKind] = useState('ALL')
  // The number beside ALL counts the full staff list, so it stays put while someone searches.
  const kinds = {
    ALL: `Semua PTK (${staff.length})`,
    PENDIDIK: 'Guru & Pendidik',
    TENAGA_KEPENDIDIKAN: 'Staf & Tendik',
  }
  // The fallback to an empty array is needed because spreading a missing mata_pelajaran into the
  // call would throw.
  const matches = staff.filter(
    (one) =>
      (kind === 'ALL' || one.jenis_ptk === kind) && mentions(search, one.nama_guru, ...(one.mata_pelajaran ?? [])),
  )
  return (
    <Section
      id="guru"
      label="Pendidik & Tenaga Kependidikan (PTK)"
      title="Direktori Guru & Staf Pengajar"
      text="Pengajar berdedikasi, tersertifikasi, dan berpengalaman dalam membimbing potensi siswa"
    >
      <div className="grid items-center gap-3 md:grid-cols-[22rem_1fr]">
        <AppInput
          type="search"
          aria-label="Cari guru"
          placeholder="Cari nama guru atau mata pelajaran..."
          value={search}
          onChange={({ target }) => setSearch(target.value)}
        />
        <Choices labels={kinds} value={kind} onChange={setKind} />
      </div>
      <Cards>
        {matches.slice(0, MOST_STAFF).map(({ id, nama_guru, foto, jabatan, jenis_ptk, mata_pelajaran }) => (
          <article key={id} className="flex card items-center gap-3 p-3">
            <Emblem path={foto} name={nama_guru} className="size-12 rounded-full object-cover" />
            <div className="min-w-0">
              <h3 className="font-semibold">{nama_guru}</h3>
              <Muted>{jabatan || (jenis_ptk === 'PENDIDIK' ? 'Guru Pengajar' : 'Tenaga Kependidikan')}</Muted>
              <p className="truncate text-xs text-muted">{mata_pelajaran?.slice(0, 2).join(', ')}</p>
            </div>
          </article>
        ))}
      </Cards>
      <Muted>{!matches.length && 'Tidak ada guru atau staf yang cocok.'}</Muted>
      <Muted>
        {matches.length > MOST_STAFF &&
          `Menampilkan ${MOST_STAFF} dari ${matches.length} tenaga pendidik dan kependidikan`}
      </Muted>
    </Section>
  )
}

/**
 * Draws the first 16 facilities in the order given and does not say when more exist.
 */
export const Facilities = ({ facilities }: { facilities: PortalFacility[] }) => (
  <Section
    id="fasilitas"
    label="Sarana & Prasarana Belajar"
    title="Fasilitas Laboratorium & Ruang Praktek Modern"
    text="Mendukung ekosistem pembelajaran interaktif, riset aplikatif, dan praktikum berstandar industri"
  >
    <Cards dense>
      {facilities.slice(0, 16).map(({ id, nama, deskripsi, unit_jurusan }) => (
        <Tile key={id}>
          <h3 className="font-semibold">{nama}</h3>
          <Muted>{deskripsi}</Muted>
          <Muted>{unit_jurusan && `Unit: ${unit_jurusan}`}</Muted>
        </Tile>
      ))}
    </Cards>
  </Section>
)
