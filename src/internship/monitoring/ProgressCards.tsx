/*
 * Draws the progress cards above the monitoring tables, one set per teacher and one per major.
 * Both sets turn their group into the props of the same private card, inside a frame that renders
 * nothing when there are no groups. The cards keep no state: the parent passes in what is chosen
 * and receives clicks through `onChoose` and `onRemind`. Clicking a card filters the list, while
 * the small button in its last row sends a reminder instead.
 */
import clsx from 'clsx'
import { MessageCircle } from 'lucide-react'
import type { ReactNode } from 'react'

import { scoreText, type GradeKind } from '@/internship/grading/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'
import { Progress } from '@/ui/feedback/Progress'
import { PersonPhoto } from '@/ui/people/PersonPhoto'

import { UNPLOTTED, type PlottingGroup, type TeacherGroup } from './rules'

/**
 * `chosen` and `onChoose` deal in the teacher's name, which is also the key of a group, while
 * `onRemind` hands over the whole group because the message needs its figures.
 */
type TeacherProps = {
  kind: GradeKind
  groups: TeacherGroup[]
  chosen: string
  onChoose: (nama: string) => void
  onRemind: (group: TeacherGroup) => void
}

/**
 * The kind changes only the wording, and adds the signature count for examinations; the layout is
 * the same for both.
 */
export function TeacherCards({ kind, groups, chosen, onChoose, onRemind }: TeacherProps) {
  const isIndustry = kind === 'dudi'
  return (
    <Cards title={isIndustry ? 'Progres per Pembimbing' : 'Progres per Penguji'}>
      {groups.map((group) => {
        const { nama, totalSiswa, sudahDinilai, belumDinilai, avgNilai } = group
        // Something left to grade gives a reminder button, nothing left gives a badge. Either is
        // dropped further down for the `UNPLOTTED` group, which stands for students without a
        // teacher, so there is nobody to remind.
        const end = belumDinilai ? (
          <Nudge
            title={`Colek WhatsApp ${nama} untuk ${belumDinilai} siswa yang belum dinilai${isIndustry ? '' : ' sidang'}`}
            onClick={() => onRemind(group)}
          >
            Colek WA ({belumDinilai})
          </Nudge>
        ) : (
          <Badge
            variant="success"
            title={`Luar biasa! Seluruh ${totalSiswa} siswa ${isIndustry ? 'bimbingan' : 'sidang'} telah tuntas dinilai.`}
          >
            Tuntas ✓
          </Badge>
        )
        // The tone has three stages: with 5 students, 0 graded is neutral, 2 is info, and a
        // complete group is success.
        return (
          <Card
            key={nama}
            name={nama}
            foto={group.foto}
            hint={`Klik untuk memfilter daftar siswa khusus ${isIndustry ? 'pembimbing ' : ''}${nama}`}
            line={`${sudahDinilai} dari ${totalSiswa} siswa dinilai`}
            percent={group.persentase}
            tone={group.isComplete ? 'success' : sudahDinilai ? 'info' : 'neutral'}
            mark={nama === chosen && (isIndustry ? '✓ Terpilih' : '✓')}
            onChoose={() => onChoose(nama)}
          >
            <span>
              {isIndustry
                ? `Avg Nilai: ${scoreText(avgNilai)}`
                : `Avg: ${scoreText(avgNilai)} • TTD: ${group.sudahTtd}/${totalSiswa}`}
            </span>
            {nama !== UNPLOTTED && end}
          </Card>
        )
      })}
    </Cards>
  )
}

/**
 * Unlike the teacher cards, these are chosen by the id of the major, not by a name.
 */
type PlottingProps = {
  groups: PlottingGroup[]
  chosen: string
  onChoose: (jurusanId: string) => void
  onRemind: (group: PlottingGroup) => void
}

/**
 * A group may lack an id, as `majorOfRow` can leave it empty. Its short name then serves as the
 * key, and it gets no `onChoose`, because the list is filtered by id and there is none to filter
 * by.
 */
export const PlottingCards = ({ groups, chosen, onChoose, onRemind }: PlottingProps) => (
  <Cards title="Ploting Penguji per Jurusan">
    {groups.map((group) => {
      const { jurusanId, kaprogNama, belumDiplot } = group
      return (
        <Card
          key={jurusanId || group.jurusanSingkatan}
          name={kaprogNama}
          chip={group.jurusanSingkatan}
          foto={group.kaprogFoto}
          hint={`Klik untuk memfilter data sidang jurusan ${group.jurusanNama}`}
          line={`${group.sudahDiplot} dari ${group.totalSiswa} siswa diploting`}
          percent={group.persentase}
          tone={belumDiplot ? 'warning' : 'success'}
          mark={jurusanId === chosen && '✓'}
          onChoose={jurusanId ? () => onChoose(jurusanId) : undefined}
        >
          <span>
            Belum Diplot: <b className={belumDiplot ? 'text-danger-ink' : 'text-success-ink'}>{belumDiplot}</b>
          </span>
          {belumDiplot ? (
            <Nudge
              title={`Colek WA Kaprog ${kaprogNama} untuk ploting ${belumDiplot} siswa`}
              onClick={() => onRemind(group)}
            >
              Colek Kaprog ({belumDiplot})
            </Nudge>
          ) : (
            <Badge variant="success">Lengkap ✓</Badge>
          )}
        </Card>
      )
    })}
  </Cards>
)

/** On a phone they run in one row, elsewhere they scroll behind the second, so that the list stays near. */
const Cards = ({ title, children }: { title: string; children: ReactNode[] }) =>
  children.length > 0 && (
    <section aria-label={title}>
      <h2 className="mb-1.5 font-semibold max-lg:px-gutter">{title}</h2>
      <div className="grid gap-2 max-lg:auto-cols-[17rem] max-lg:grid-flow-col max-lg:overflow-x-auto max-lg:px-gutter lg:max-h-64 lg:grid-cols-[repeat(auto-fill,minmax(16rem,1fr))] lg:overflow-y-auto">
        {children}
      </div>
    </section>
  )

/**
 * Class names are written out in full since Tailwind finds them as literal text and would not
 * generate one assembled from pieces. Info and neutral share a bar colour, so only their badges
 * differ.
 */
const bars = { success: 'bg-success', warning: 'bg-warning', info: 'bg-indigo-solid', neutral: 'bg-indigo-solid' }

type CardProps = {
  name: string
  chip?: string
  foto?: string | null
  hint: string
  line: string
  percent: number
  /**
   * Used both as the badge variant and as the key into `bars`, so a new tone has to exist in both.
   */
  tone: keyof typeof bars
  /** Given while the list is narrowed to it. */
  mark: string | false
  /**
   * Without it the card's button is disabled and its hint is left off.
   */
  onChoose?: () => void
  children: ReactNode
}

/**
 * The button's `after:absolute after:inset-0` stretches its click area over the whole article,
 * which is why the article is `relative`. The last item of the bottom row is made `relative` too,
 * to lie above that area; otherwise a click on the reminder button would choose the card.
 * `not-first` leaves a lone text beneath it, so clicking there still chooses.
 */
const Card = ({ name, chip, foto, hint, line, percent, tone, mark, onChoose, children }: CardProps) => (
  <article
    className={clsx(
      'relative grid grid-cols-1 gap-2 rounded-lg border bg-surface p-3',
      mark && 'border-work-mark bg-work-soft',
    )}
  >
    <div className="flex items-center gap-2">
      <PersonPhoto name={name} foto={foto} size="sm" />
      <button
        type="button"
        className="min-w-0 grow text-left after:absolute after:inset-0"
        title={onChoose && hint}
        aria-pressed={!!mark}
        disabled={!onChoose}
        onClick={onChoose}
      >
        <span className="block truncate font-semibold">
          {chip && <Badge variant="primary">{chip}</Badge>} {name}
        </span>
        <span className="block text-xs text-muted">
          {line} <b className="text-work-ink">{mark}</b>
        </span>
      </button>
      <Badge variant={tone}>{percent}%</Badge>
    </div>
    <Progress value={percent} aria-label={`Progres ${name}`} indicatorClassName={`bg-none ${bars[tone]}`} />
    <div className="flex min-h-control-sm items-center justify-between gap-2 text-xs text-muted *:last:not-first:relative">
      {children}
    </div>
  </article>
)

/**
 * Sits beside the card's main button, not inside it, so its click does not reach `onChoose`.
 */
const Nudge = ({ children, ...button }: { title: string; onClick: () => void; children: ReactNode }) => (
  <AppButton variant="outline" size="xs" {...button}>
    <MessageCircle aria-hidden /> {children}
  </AppButton>
)
