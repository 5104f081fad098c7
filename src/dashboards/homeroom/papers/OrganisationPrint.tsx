/*
 * Prints the class's organisation chart as tiers of boxes joined by lines, from the homeroom
 * teacher down to the sections. The posts arrive already resolved to names, and `PaperFrame`
 * supplies the paper around them.
 */
import { Fragment } from 'react'

import { petugasQuery } from '@/dashboards/homeroom/queries'
import type { ClassPost } from '@/dashboards/homeroom/rules'
import { useLatestRead } from '@/print/preview/readiness'

import { PaperFrame, type PaperProps } from './PaperFrame'

type Box = Pick<ClassPost, 'roleTitle' | 'assignedStudentNames'>

export default function OrganisationPrint({ posts, ...paper }: PaperProps & { posts: ClassPost[] }) {
  // The leader and secretaries in `posts` come from these records, so the paper names this query
  // as one it depends on; the students' list is named in `PaperFrame`.
  useLatestRead('Petugas kelas', petugasQuery(paper.kelasId))
  const teacher = { roleTitle: 'Wali Kelas', assignedStudentNames: [paper.teacher.nama] }
  // Cuts by position, so it relies on the order of `posts`: leader, deputy, then secretary and
  // treasurer side by side, then the four sections.
  const tiers: Box[][] = [[teacher], posts.slice(0, 1), posts.slice(1, 2), posts.slice(2, 4), posts.slice(4)]
  // The horizontal line over a tier starts at the middle of its first box and ends at the middle
  // of its last, thanks to the half-width margins. Four boxes of a quarter each fill the row.
  return (
    <PaperFrame {...paper} name="Struktur Organisasi" heading="Struktur Organisasi Kelas">
      {tiers.map((boxes, tier) => (
        <Fragment key={boxes[0]?.roleTitle}>
          {tier > 0 && <Stem />}
          <div className="flex justify-center">
            {boxes.map((box, n) => (
              <div key={box.roleTitle} className={`flex flex-col ${boxes.length > 2 ? 'w-1/4' : 'w-2/5'}`}>
                {boxes.length > 1 && (
                  <>
                    <div
                      className={`border-t border-black ${n === 0 ? 'ml-[50%]' : n === boxes.length - 1 ? 'mr-[50%]' : ''}`}
                    />
                    <Stem />
                  </>
                )}
                <div className="mx-2 grow border border-black text-center">
                  <p className="border-b border-black px-1 py-1 font-bold">{box.roleTitle}</p>
                  <p className="px-1 py-2 whitespace-pre-line">{box.assignedStudentNames.join('\n')}</p>
                </div>
              </div>
            ))}
          </div>
        </Fragment>
      ))}
    </PaperFrame>
  )
}

const Stem = () => <div className="mx-auto h-5 w-0 border-l border-black" />
