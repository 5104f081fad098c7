/*
 * Prepares the papers of the clubs for printing, in two steps. ClubPapers settles which lists hold
 * for the period: those it was given while the semester runs, or the members read for the period
 * once it is over. Papers then offers the documents in one select and lays out the chosen one, or
 * passes a practice on to PracticeReport. Since both cases give lists of the same shape, Papers
 * needs to know of a past year only to leave out columns and facts.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { semesterName } from '@/academic/periods/rules'
import { useRoleFlags } from '@/core/rights'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { PaperFacts, PaperList } from '@/print/preview/PaperTables'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { UniversalDocumentTab } from '@/print/preview/UniversalDocument'
import { SignerColumn } from '@/print/signers/SignerColumn'
import { useDocumentSigners } from '@/print/signers/useDocumentSigners'
import type { PeriodIds } from '@/student-affairs/programmes/rules'
import { Select } from '@/ui/controls/Select'
import { Reading } from '@/ui/feedback/Feedback'

import { PracticeReport } from './PracticeReport'
import { gradedMembersQuery } from './queries'
import { clubOverview, coachesOf, daysText, practicesOf, type ClubLists } from './rules'

type Props = PeriodIds & {
  lists: ClubLists
  tpTahun?: string
  semesterNama?: string
  /** The semester has ended, perhaps with its year. */
  over?: 'semester' | 'year'
}

/**
 * Shared by both tables, so that the summary and a member list have the same row height.
 */
const table = 'my-3 [&_:is(td,th)]:py-0.5'

/** The list of all clubs, the members of one, or who came to a practice. */
export default function ClubPapers({ lists, ...props }: Props) {
  const { over } = props
  // The hook has to run on each render, so it stands before the returns, and enabled keeps it from
  // fetching while the semester still runs.
  const then = useQuery({ ...gradedMembersQuery(props), enabled: !!over })
  if (!over) return <Papers {...props} lists={lists} />
  if (!then.data) return <Reading query={then} name="Anggota ekstrakurikuler" />
  // Some clubs have ended since, others begun. And a coach may read his own alone: the others were not empty.
  const existed = new Set(then.data.map(({ jenis_kegiatan_id }) => jenis_kegiatan_id))
  // Here aktif no longer tells the present state but whether the period had a member in the club.
  // With members in clubs A, A and B, and types A, B and C, the set holds A and B, so C becomes
  // inactive even if it is active now.
  const types = lists.types.map((type) => ({ ...type, aktif: existed.has(type.id) }))
  // Who coached a club in another year, and when it met, is not kept.
  const { coaches, schedules } = over === 'year' ? { coaches: [], schedules: [] } : lists
  // For 'semester' the members are those of the period, beside the coaches and schedules of now.
  // For 'year' both of these are empty, and Papers leaves their columns out.
  return <Papers {...props} lists={{ types, members: then.data, coaches, schedules }} />
}

function Papers({ lists, tahunPelajaranId, tpTahun, semesterNama, over }: Props) {
  // Head and body of the summary must drop the same two cells, or the values would slip under the
  // wrong headings: five columns become three, No, Ekstrakurikuler and Anggota.
  const isPast = over === 'year'
  const { activeGuruId } = useRoleFlags()
  // Holds '', the id of a club or the id of a practice. An id found among neither falls back to
  // the summary, so a choice that has gone from the lists does not leave the page blank.
  const [chosen, choose] = useState('')
  const { kepsek, titimangsa } = useDocumentSigners({ tahunPelajaranId })
  const clubs = clubOverview(lists).kegiatan_aktif
  const club = clubs.find(({ id }) => id === chosen)
  const practices = practicesOf(lists.schedules, lists.types)
  const title = club ? `Daftar Anggota ${club.nama}` : 'Rekap Ekstrakurikuler'
  // With coaches 3 and 7, the list is signed by 7 if activeGuruId is 7, and by 3, the first, if it
  // is 9. A club without coaches leaves coach undefined, and the column is then drawn without a
  // name.
  const coaches = club ? coachesOf(club, lists.coaches) : []
  // Of several, whoever prints the list signs it.
  const coach = coaches.find(({ guru_id }) => guru_id === activeGuruId) ?? coaches[0]
  // The values are the very ids that the two finds compare with chosen. The days in a practice's
  // label tell apart practices of the same name.
  const papers = [
    { value: '', label: 'Rekap semua ekskul' },
    ...clubs.map(({ id, nama }) => ({ value: id, label: `Anggota ${nama}` })),
    ...practices.map((practice) => ({
      value: practice.id,
      label: `Presensi ${practice.nama} (${daysText(practice)})`,
    })),
  ]
  const choice = <Select aria-label="Dokumen" className="w-64" options={papers} value={chosen} onChange={choose} />
  const practice = practices.find(({ id }) => id === chosen)
  // The key starts the report afresh for another practice, so that a day picked for the last one
  // is not carried over. The select goes along as tools, since without it there would be no way
  // back to the other papers.
  if (practice) return <PracticeReport key={practice.id} practice={practice} tools={choice} />
  // The date stands above the last signature only: over kepsek on the summary, where he signs
  // alone, and over the coach on a member list, where the coach's column comes second.
  return (
    <UniversalDocumentTab title={title} subHeader={choice}>
      <PrintDocumentSheet>
        <PrintHeader />
        <div style={{ fontSize: '10pt' }}>
          <p className="text-center font-bold uppercase" style={{ fontSize: '12pt' }}>
            {title}
          </p>
          <p className="mb-2 text-center">
            {over && semesterNama && `Semester ${semesterName({ nama_semester: semesterNama })} `}
            Tahun Pelajaran {tpTahun ?? '-'}
          </p>
          {club ? (
            <>
              {!isPast && (
                <PaperFacts
                  rows={[
                    ['Pembina', club.pembina],
                    ['Jadwal Latihan', club.jadwal],
                  ]}
                />
              )}
              <PaperList
                className={table}
                head={['No', 'Nama Siswa', 'NIS', 'Kelas']}
                body={lists.members
                  .filter(({ jenis_kegiatan_id }) => jenis_kegiatan_id === club.id)
                  .map(({ nama_siswa, nis, nama_kelas }, n) => [n + 1, nama_siswa, nis, nama_kelas])}
              />
            </>
          ) : (
            <PaperList
              className={table}
              head={['No', 'Ekstrakurikuler', ...(isPast ? [] : ['Pembina', 'Jadwal Latihan']), 'Anggota']}
              body={clubs.map(({ nama, pembina, jadwal, jumlah_anggota }, n) => [
                n + 1,
                nama,
                ...(isPast ? [] : [pembina, jadwal]),
                jumlah_anggota,
              ])}
            />
          )}
          <div className="flex break-inside-avoid justify-end gap-6">
            <SignerColumn signer={kepsek} topDate={club ? undefined : titimangsa} />
            {club && (
              <SignerColumn
                signer={{ roleTitle: 'Pembina,', personName: coach?.nama_guru, nip: coach?.nip }}
                topDate={titimangsa}
              />
            )}
          </div>
        </div>
      </PrintDocumentSheet>
    </UniversalDocumentTab>
  )
}
