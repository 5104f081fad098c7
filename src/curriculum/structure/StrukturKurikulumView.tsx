/*
 * Shows the subjects and hours of all grades next to each other for one chosen major. The tabs
 * report a choice through `onMajorChange`, and the owner passes the new `jurusanId` back in.
 * `rowsInForce` then picks and sorts the rows for each grade, and `Grade` splits them into groups
 * and adds up the hours.
 */
import { JURUSAN_COLOR_PALETTE, jurusanColor, type Jurusan } from '@/academic/majors/rules'
import { useJenjang } from '@/academic/state'
import { HubCard } from '@/ui/cards/Hub'
import { TabSwitcher } from '@/ui/controls/Tabs'

import { nameOf } from './keywords'
import { rowsInForce, totalJp } from './plotting'
import type { StrukturKurikulum } from './rules'
import { fullKelompok } from './subjects'

export type MajorScope = {
  yearRows: StrukturKurikulum[]
  majors: Jurusan[]
  /** Empty for what holds for all majors. */
  jurusanId: string
  onMajorChange: (id: string) => void
}

const palette = Object.keys(JURUSAN_COLOR_PALETTE)

/** A major without a colour of its own always gets the same one. */
function colourOf({ id, kode, warna }: Jurusan) {
  // `Math.imul` and `| 0` keep the sum a 32-bit integer: "ab" gives 97 * 31 + 98 = 3105. It can
  // turn negative on longer ids, hence the `Math.abs` before it is used as an index.
  const hash = (id || kode).split('').reduce((sum, letter) => (Math.imul(sum, 31) + letter.charCodeAt(0)) | 0, 0)
  // A major's own colour wins, in lower case; a missing or empty one falls back to the hash.
  return jurusanColor(warna?.toLowerCase() || palette[Math.abs(hash) % palette.length])
}

/** All grades of one major, side by side. */
export function StrukturKurikulumView({ yearRows, majors, jurusanId, onMajorChange }: MajorScope) {
  const { tingkatList } = useJenjang()
  const tabs = majors.map((major) => ({
    id: major.id,
    label: major.singkatan || major.kode || major.nama,
    icon: <span className="size-2.5 shrink-0 rounded-full" style={{ background: colourOf(major) }} />,
  }))
  return (
    <>
      {tabs.length > 0 && (
        <TabSwitcher aria-label="Jurusan" options={tabs} activeTab={jurusanId} onChange={onMajorChange} />
      )}
      <div className="grid items-start gap-3 md:grid-cols-2 xl:grid-cols-3">
        {tingkatList.map((tingkat) => (
          <Grade key={tingkat} tingkat={tingkat} rows={rowsInForce(yearRows, tingkat, jurusanId)} />
        ))}
      </div>
    </>
  )
}

/**
 * The rows arrive sorted and a `Set` keeps the order of first appearance, so the groups follow
 * their first subject. Comparing full names puts different spellings of one group under the same
 * heading.
 */
function Grade({ tingkat, rows }: { tingkat: number; rows: StrukturKurikulum[] }) {
  const groups = [...new Set(rows.map(({ kelompok }) => fullKelompok(kelompok)))]
  return (
    <HubCard title={`Kelas ${tingkat}`} subtitle={`${rows.length} mata pelajaran · ${totalJp(rows)} JP per minggu`}>
      {groups.map((group) => (
        <section key={group} className="not-first:mt-3">
          <h3 className="mb-1 text-xs font-semibold text-muted">{group}</h3>
          {rows
            .filter(({ kelompok }) => fullKelompok(kelompok) === group)
            .map((row) => (
              <p key={row.id} className="flex justify-between gap-3 py-0.5 text-base">
                {nameOf(row)} <span className="shrink-0 font-medium">{row.jp_per_minggu ?? 0} JP</span>
              </p>
            ))}
        </section>
      ))}
    </HubCard>
  )
}
