/*
 * Lays out lessons with their journals and attendance counts, as table rows on a wide screen and
 * as unfolding cards on a phone. Both forms draw on the same derived facts and the same journal
 * block, so a wording or colour changed there changes in both. Nothing is written here: buttons
 * hand the lesson back to the parent through callbacks. The manager flag adds the teacher's name
 * and turns the journal button into a viewing one that stays disabled while there is nothing to
 * view.
 */
import clsx from 'clsx'

import { taughtBy, type KbmSessionView } from '@/attendance/lesson/rules'
import { useIsMobile } from '@/core/breakpoints'
import { formatPukul, formatTanggal } from '@/core/dates'
import { getTimezoneLabel } from '@/core/time'
import { AppButton } from '@/ui/controls/AppButton'
import { Tabular, type TabularColumn } from '@/ui/data/Tabular'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { Badge } from '@/ui/feedback/Badge'

import { absencesText, countsOf, hoursOf, isAllPresent, isJournalFilled } from './rules'

type Actions = {
  onOpenJournal: (sesi: KbmSessionView) => void
  onViewDetail: (sesi: KbmSessionView) => void
  isManager?: boolean
}

type Props = Actions & { sessions: KbmSessionView[]; /** Of a later page. */ firstNumber?: number }

/**
 * Gathers the display values once per lesson. Texts the session already carries, such as its
 * formatted date or weekday, win over those worked out from tanggal.
 */
function factsOf(sesi: KbmSessionView) {
  const { session, tanggal } = sesi
  const { start, end } = hoursOf(session)
  const date = formatTanggal(tanggal)
  // A date that formats to '-' has no weekday, so it is left blank. Otherwise the weekday is
  // whatever stands before the first comma of the long form.
  const weekday = date === '-' ? '' : formatTanggal(tanggal, { weekday: 'long' }).split(',')[0]
  // Either sign is enough for a lesson to count as running.
  const isLive = sesi.isLive || session.status === 'BERLANGSUNG'
  // The slot number comes first, so 3 reads "Jam Ke-3"; the labels are fallbacks. For the mark, a
  // running lesson beats the state of its journal, which keeps an unfilled one from being flagged
  // while it is still being taught. The transparent border keeps its width, so rows stay aligned.
  return {
    date: session.tanggal_formatted || date,
    weekday: session.hari || weekday,
    hours: formatPukul(start, end),
    slot: session.slot_kbm ? `Jam Ke-${session.slot_kbm}` : session.jam_label || sesi.jamLabel,
    kelas: session.Kelas?.nama_kelas || session.kelas_nama || 'Kelas',
    counts: countsOf(session),
    mark: isLive ? 'border-success' : isJournalFilled(sesi) ? 'border-transparent' : 'border-warning',
  }
}

/** The school's book of lessons: a table, or cards on a phone. */
export function BukuJurnalTable({ sessions, firstNumber = 1, ...actions }: Props) {
  const { isManager, onOpenJournal, onViewDetail } = actions
  // The hook runs on every render, and no other hook follows, so returning early here keeps the
  // hook order intact.
  if (useIsMobile())
    return (
      <ul className="divide-y">
        {sessions.map((sesi) => (
          <Entry key={sesi.id} sesi={sesi} {...actions} />
        ))}
      </ul>
    )

  type Row = ReturnType<typeof factsOf> & { sesi: KbmSessionView }
  const twoLines = (first: string, second?: string) => (
    <>
      <p className="whitespace-nowrap">{first}</p>
      <p className="text-xs text-muted">{second}</p>
    </>
  )
  // The teacher column turns into false for non-managers and is filtered out before the table sees
  // it.
  const columns: (TabularColumn<Row> | false)[] = [
    {
      key: 'no',
      label: 'No',
      // Numbering continues over pages: with firstNumber 31, the row at index 0 shows 31.
      render: ({ mark }, i) => <span className={clsx('block border-l-3 pl-2', mark)}>{firstNumber + i}</span>,
    },
    { key: 'date', label: 'Hari & Tanggal', render: ({ date, weekday }) => twoLines(date, weekday) },
    {
      key: 'hours',
      label: 'Waktu / Jam',
      render: ({ hours, slot }) => twoLines(`${hours} ${getTimezoneLabel()}`, slot),
    },
    !!isManager && { key: 'guru', label: 'Guru Pengajar', render: ({ sesi }) => taughtBy(sesi) },
    {
      key: 'kelas',
      label: 'Kelas & Mapel',
      render: ({ kelas, sesi }) => (
        <p className="min-w-60">
          <Badge>{kelas}</Badge> {sesi.mapel_nama}
        </p>
      ),
    },
    {
      key: 'journal',
      label: 'Materi Pokok & Capaian Pembelajaran',
      render: ({ sesi }) => <Journal sesi={sesi} noteMark="Catatan:" />,
    },
    {
      key: 'counts',
      label: 'Presensi Siswa',
      render: ({ counts, sesi }) => (
        <button
          type="button"
          title="Klik untuk melihat daftar hadir siswa"
          className="rounded-md text-left hover:underline"
          onClick={() => onViewDetail(sesi)}
        >
          <span className="block whitespace-nowrap">
            Hadir: {counts.hadir} / {counts.total}
          </span>
          <span className="text-xs text-muted">{isAllPresent(counts) ? 'Nihil Absen' : absencesText(counts)}</span>
        </button>
      ),
    },
    {
      key: 'actions',
      label: 'Status & Aksi',
      render: ({ sesi }) => {
        const isFilled = isJournalFilled(sesi)
        // An unfilled journal is checked first, whoever is looking. Managers get that label as
        // well, but their button is disabled.
        const [label, hint] = !isFilled
          ? ['+ Isi Jurnal', 'Isi jurnal untuk sesi ini']
          : isManager
            ? ['Lihat', 'Lihat Jurnal']
            : ['Edit', 'Koreksi Jurnal']
        return (
          <AppButton
            variant="outline"
            size="sm"
            title={hint}
            disabled={isManager && !isFilled}
            onClick={() => onOpenJournal(sesi)}
          >
            {label}
          </AppButton>
        )
      },
    },
  ]
  // The lesson travels beside its facts, because the callbacks and the row key need the original
  // object.
  return (
    <Tabular
      compact
      className="rounded-none border-0"
      columns={columns.filter((column) => !!column)}
      data={sessions.map((sesi) => ({ ...factsOf(sesi), sesi }))}
      rowKey={({ sesi }) => sesi.id}
    />
  )
}

/**
 * titleMark is passed by the cards alone; the table leaves it out.
 */
function Journal({ sesi, titleMark, noteMark }: { sesi: KbmSessionView; titleMark?: string; noteMark: string }) {
  if (!isJournalFilled(sesi)) return <p className="text-warning-ink">Materi KBM Belum Diisi</p>
  // The assertion leans on the return above: isJournalFilled must stay false for a lesson without
  // ProgresMateri.
  const { judul_materi, pencapaian_persen, deskripsi, kendala } = sesi.ProgresMateri!
  // A percentage that is missing, zero or not a number fails the comparison, so no badge is drawn.
  return (
    <div className="min-w-40 wrap-anywhere">
      <p className="font-medium">
        {titleMark} {judul_materi} {Number(pencapaian_persen) > 0 && <Badge>{pencapaian_persen}%</Badge>}
      </p>
      <p className="line-clamp-2 text-sm text-muted">{deskripsi}</p>
      {kendala && (
        <p className="text-sm text-warning-ink">
          {noteMark} {kendala}
        </p>
      )}
    </div>
  )
}

function Entry({ sesi, isManager, onOpenJournal, onViewDetail }: Actions & { sesi: KbmSessionView }) {
  const { date, weekday, hours, slot, kelas, counts, mark } = factsOf(sesi)
  const isFilled = isJournalFilled(sesi)
  // Built once and placed in one of two spots. A filled journal's button sits inside the unfolding
  // part; an unfilled one goes below the card, where a teacher reaches it without unfolding. A
  // manager gets no button for an unfilled journal.
  const journal = (
    <AppButton variant="outline" size="sm" disabled={isManager && !isFilled} onClick={() => onOpenJournal(sesi)}>
      {!isFilled ? '+ Isi Jurnal KBM' : isManager ? 'Lihat Jurnal' : 'Koreksi'}
    </AppButton>
  )
  // Becomes a false value for non-managers and for the '-' of an unknown teacher, so the filter on
  // the card's line drops it together with its separator.
  const teacher = isManager && taughtBy(sesi) !== '-' && taughtBy(sesi)
  return (
    <li>
      <div className={clsx('grid gap-1 border-l-3 px-gutter py-2', mark)}>
        <UnfoldingCard
          title={`${kelas} · ${sesi.mapel_nama}`}
          badge={!isFilled && <Badge variant="warning">Belum Diisi</Badge>}
          line={[weekday ? `${weekday}, ${date}` : date, teacher, `${counts.hadir}/${counts.total} hadir`]
            .filter(Boolean)
            .join(' · ')}
        >
          <p className="text-muted">{[hours, slot].filter(Boolean).join(' · ')}</p>
          <Journal sesi={sesi} titleMark="📖" noteMark="⚠️" />
          <p className="flex flex-wrap gap-2">
            <AppButton
              variant="outline"
              size="sm"
              title="Klik untuk melihat daftar hadir siswa"
              onClick={() => onViewDetail(sesi)}
            >
              {isAllPresent(counts) ? '100% Hadir' : absencesText(counts) || 'Daftar Hadir'}
            </AppButton>
            {isFilled && journal}
          </p>
        </UnfoldingCard>
        {!isFilled && !isManager && <div>{journal}</div>}
      </div>
    </li>
  )
}
