/*
 * Shows what a school teaches: its majors as cards, and its curriculum as a subject list beside
 * the P5 projects. Wording switches between vocational and general schools, while the data comes
 * in through props. The curriculum part keeps two pieces of local state, the structure picked in
 * the select and whether the full sheet is open. The full sheet is put in the tree once its button
 * is pressed, and closing it takes it out again.
 */
import { useState } from 'react'

import { jurusanColor } from '@/academic/majors/rules'
import { hasMajors } from '@/academic/rules'
import { PublicStructure } from '@/curriculum/structure/embeds'
import { AppButton } from '@/ui/controls/AppButton'
import { LabelledSelect } from '@/ui/controls/LabelledSelect'
import { Badge } from '@/ui/feedback/Badge'
import { OnDemand } from '@/ui/form/OnDemand'

import { Cards, Foot, Muted, Section, Tile } from './parts'
import type { PortalCurriculum, PortalMajor, PortalPosition, PortalProfile } from './rules'

/**
 * The card's badge takes the first non-empty of kode, singkatan and the word JURUSAN. The duration
 * reads four years for the exact value '4_TAHUN' and three for anything else, a missing value
 * included. A major without warna gets the blue '#2563EB' as its top border, so jurusanColor is
 * called with a real value.
 */
export function Majors({ majors, isVocational }: { majors: PortalMajor[]; isVocational: boolean }) {
  // Spread into Section below, so the keys must be named like Section's props. The vocational text
  // counts the majors it was given: five of them read "Tersedia 5 konsentrasi keahlian".
  const heading = isVocational
    ? {
        label: 'Kompetensi Keahlian Unggulan',
        title: 'Pilihan Jurusan & Keahlian Masa Depan',
        text: `Tersedia ${majors.length} konsentrasi keahlian berstandar industri dengan sertifikasi resmi`,
      }
    : {
        label: 'Program Pembelajaran',
        title: 'Struktur Kurikulum & Peminatan',
        text: 'Pembelajaran komprehensif mengintegrasikan kurikulum nasional dan penguatan karakter',
      }
  return (
    <Section id="program" {...heading}>
      <Cards>
        {majors.map((major) => (
          <Tile
            key={major.id}
            style={{ borderTop: `4px solid ${major.warna ? jurusanColor(major.warna) : '#2563EB'}` }}
          >
            <p className="flex w-full justify-between text-sm text-muted">
              <Badge>{major.kode || major.singkatan || 'JURUSAN'}</Badge>
              {major.durasi_jurusan === '4_TAHUN' ? 'Program 4 Tahun' : 'Program 3 Tahun'}
            </p>
            <h3 className="text-lg font-semibold">{major.nama}</h3>
            <Muted>{major.program_keahlian && `Bidang: ${major.program_keahlian}`}</Muted>
            {isVocational && (
              <p className="text-sm">
                Mempersiapkan lulusan yang terampil, menguasai teknologi praktis, siap kerja, dan memiliki daya saing
                wirausaha mandiri.
              </p>
            )}
            <Foot left={`${major.jumlah_kelas} Rombel Aktif`} right={isVocational && 'Kurikulum Industri →'} />
          </Tile>
        ))}
      </Cards>
      <div className="flex flex-wrap items-center justify-between gap-2 rounded-lg bg-work-soft p-4">
        <div>
          <h3 className="font-semibold">Kurikulum Merdeka Terintegrasi</h3>
          <Muted>
            Dilengkapi Projek Penguatan Profil Pelajar Pancasila (P5) dan sinkronisasi standar kompetensi nasional.
          </Muted>
        </div>
        <Badge variant="outline">Standar Kemendikbudristek</Badge>
      </div>
    </Section>
  )
}

/**
 * The curriculum's own fields arrive spread out, next to the school, majors and positions, which
 * the full sheet needs for its heading and signatures.
 */
type CurriculumProps = PortalCurriculum & { school: PortalProfile; majors: PortalMajor[]; positions: PortalPosition[] }

/**
 * Lists the chosen structure's subjects with their hours and offers the full sheet. The button for
 * that sheet sits inside the structure card, so it needs at least one structure as well as a
 * lembar with rows. The defaults cover struktur and p5 when they are undefined, not when they are
 * null.
 */
export function Curriculum({ struktur = [], lembar, p5 = [], school, majors, positions }: CurriculumProps) {
  // An index into struktur, not an id: the select's options use their array position as value. The
  // lookup below is optional, so an index past the end gives an empty list instead of an error.
  const [chosen, choose] = useState(0)
  // OnDemand gets the sheet as its child while this is true and lembar exists; onClose sets it
  // back to false.
  const [isOpen, open] = useState(false)
  // The holder of the KURIKULUM position signs the sheet as deputy. The first match wins if
  // several people hold it, and with no match the name and nip are passed as undefined.
  const deputy = positions.find(({ jabatan_kode }) => jabatan_kode === 'KURIKULUM')
  // Keep this return below the useState calls: React needs the same hooks on each render, even if
  // the data arrives or vanishes later. With projects but no structures the section still appears,
  // with the projects alone.
  if (!struktur.length && !p5.length) return null
  return (
    <Section label="Kurikulum & Projek" title="Yang Dipelajari Peserta Didik">
      <div className="grid grid-cols-1 items-start gap-3 md:grid-cols-2">
        {struktur.length > 0 && (
          <div className="grid card grid-cols-1 gap-2 p-4">
            <LabelledSelect
              label="Struktur kurikulum"
              options={struktur.map(({ label }, value) => ({ value, label }))}
              value={chosen}
              onChange={choose}
            />
            <dl className="divide-y">
              {struktur[chosen]?.mapel.map(({ nama, jp }, n) => (
                <div key={n} className="flex justify-between gap-3 py-1.5">
                  <dt>{nama}</dt>
                  <dd className="whitespace-nowrap text-muted">{jp} JP</dd>
                </div>
              ))}
            </dl>
            {!!lembar?.baris.length && (
              <AppButton variant="outline" className="justify-self-start" onClick={() => open(true)}>
                Lihat Struktur Lengkap
              </AppButton>
            )}
          </div>
        )}
        <div className="grid gap-3">
          {p5.map(({ id, judul, tema, deskripsi }) => (
            <Tile key={id}>
              <Badge variant="primary">Projek P5</Badge>
              <h3 className="font-semibold">{judul}</h3>
              <Muted>{tema && `Tema: ${tema}`}</Muted>
              <p className="text-sm">{deskripsi}</p>
            </Tile>
          ))}
        </div>
      </div>
      <OnDemand text="Memuat struktur kurikulum...">
        {isOpen && lembar && (
          <PublicStructure
            rows={lembar.baris}
            tahun={lembar.tahun}
            majors={hasMajors(school.jenjang ?? 'SMK') ? majors : []}
            jenjang={school.jenjang ?? 'SMK'}
            letterhead={lembar.kop}
            kota={school.kota}
            principal={{ nama: school.kepala_sekolah, nip: school.nip_kepala }}
            deputy={{ nama: deputy?.nama_pejabat, nip: deputy?.nip }}
            onClose={() => open(false)}
          />
        )}
      </OnDemand>
    </Section>
  )
}
