/*
 * Draws the two kinds of rows the readiness audit yields, one list by teacher and one by subject
 * package, as tables with a card form for narrow screens. Neither list holds data or changes any:
 * rows come in already filtered, and buttons hand the row or its bank back to the caller. What a
 * row offers follows from its status, from whether it has a bank and from which callbacks were
 * given.
 */
import { Pencil, Repeat } from 'lucide-react'

import { useIsMobile } from '@/core/breakpoints'
import { formatJamZona } from '@/core/zoned'
import { toRomanTingkat } from '@/exams/exam-kinds/rules'
import { isSharedBank, type BankSoal } from '@/exams/rules'
import { formatNudgeRelativeTime } from '@/exams/state'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Table } from '@/ui/data/Table'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { Badge } from '@/ui/feedback/Badge'

import type { SubjectPackageRow, TeacherReadinessRow } from './readiness'

/**
 * Optional, because leaving out a callback hides its button.
 */
type BankActions = { onPeriksaButir?: (bank: BankSoal) => void; onEditBank?: (bank: BankSoal) => void }
type TeacherProps = BankActions & {
  items: TeacherReadinessRow[]
  mode: string
  onNudgeWhatsApp: (row: TeacherReadinessRow) => void
  onCreateForTarget?: (row: TeacherReadinessRow) => void
}

/**
 * A missing or empty number gives a note in place of a link, so the reader can tell why a teacher
 * cannot be reached directly.
 */
const contactOf = ({ no_hp }: TeacherReadinessRow) => (
  <span className="text-xs font-normal text-muted">
    {no_hp ? <a href={`tel:${no_hp}`}>{no_hp}</a> : '(No. WA belum terdaftar)'}
  </span>
)

/**
 * Used by the table with long wording and by the card with isShort. The two unready states return
 * early, so whatever is left is shown as ready.
 */
function stateOf(
  { status, isCoveredByMaster, masterAuthorName, soalCount, bankSoal }: TeacherReadinessRow,
  isShort = false,
) {
  if (status === 'UNCREATED') return <Badge variant="danger">{isShort ? 'Belum Buat' : 'Belum Buat Naskah'}</Badge>
  if (status === 'DRAFT_EMPTY') return <Badge variant="warning">{isShort ? '0 Soal' : 'Wadah Siap (0 Soal)'}</Badge>
  // With 40 questions of the teacher's own, the card says 40 Soal and the table Pembuat Asli (40
  // Soal). A teacher covered by a shared bank sees its author and count in the note instead. The
  // note may be false or undefined, which React renders as nothing.
  const [short, long, note] = isCoveredByMaster
    ? ['Shared MGMP', 'Ter-cover Shared MGMP', `Master: ${masterAuthorName} (${soalCount} Soal)`]
    : [
        `${soalCount} Soal`,
        `Pembuat Asli (${soalCount} Soal)`,
        bankSoal && isSharedBank(bankSoal) && '👥 Dibagikan ke Rekan MGMP',
      ]
  return (
    <div>
      <Badge variant="success">{isShort ? short : long}</Badge>
      <p className="text-xs text-muted">{note}</p>
    </div>
  )
}

/**
 * The mode picks wording and colours and does not filter. Anything other than BELUM is treated as
 * the ready list, so the caller must pass matching items.
 */
export function CbtKesiapanGuruList({
  items,
  mode,
  onNudgeWhatsApp,
  onCreateForTarget,
  onPeriksaButir,
  onEditBank,
}: TeacherProps) {
  const isMobile = useIsMobile()
  const which = mode === 'BELUM' ? 'Belum Buat' : 'Sudah Siap'
  // A row without a bank offers a nudge and Buat; one with an empty bank offers a nudge and Isi. A
  // ready row offers a check of its questions, and the pencil too unless a master's bank covers
  // it, since that bank has another author. An earlier nudge turns the button into a badge with
  // the sender and time, but nudging again stays possible. The card passes a longer label for the
  // check.
  function actions(row: TeacherReadinessRow, check = 'Periksa') {
    const { bankSoal: bank, nudgeMeta: sent } = row
    const isReady = row.status === 'READY'
    return (
      <div className="flex items-center gap-1 max-md:flex-wrap">
        {!isReady &&
          (sent ? (
            <>
              <Badge variant="info" title={`Diingatkan oleh ${sent.sent_by} pada ${formatJamZona(sent.sent_at)}`}>
                Di-WA ({formatNudgeRelativeTime(sent.sent_at)})
              </Badge>
              <IconButton small label="Colek Ulang WhatsApp" icon={Repeat} onClick={() => onNudgeWhatsApp(row)} />
            </>
          ) : (
            <AppButton
              variant="outline"
              size="sm"
              title="Kirim pesan WhatsApp langsung ke nomor HP guru"
              onClick={() => onNudgeWhatsApp(row)}
            >
              Colek WA
            </AppButton>
          ))}
        {bank && onPeriksaButir && (
          <AppButton
            variant="outline"
            size="sm"
            title={isReady ? 'Periksa butir soal & kisi-kisi' : 'Input naskah butir soal'}
            onClick={() => onPeriksaButir(bank)}
          >
            {isReady ? check : 'Isi'}
          </AppButton>
        )}
        {!bank && onCreateForTarget && (
          <AppButton
            variant="outline"
            size="sm"
            title="Buatkan bank soal untuk guru ini"
            onClick={() => onCreateForTarget(row)}
          >
            Buat
          </AppButton>
        )}
        {bank && isReady && !row.isCoveredByMaster && onEditBank && (
          <IconButton small label="Edit bank soal" icon={Pencil} onClick={() => onEditBank(bank)} />
        )}
      </div>
    )
  }
  // On a card the empty-bank badge goes before the Di-WA one, so for an empty bank the nudge shows
  // only among the card's actions. The number on a card is the row's place in items, found by
  // identity, so the table must hand back the same row objects it was given.
  return (
    <section
      className="card"
      aria-label={isMobile ? `Daftar Guru ${which} Seluler` : `Tabel Kesiapan Soal Guru ${which}`}
    >
      <Table
        data={items}
        compact
        rowClassName={() => isMobile && `border-l-2 ${mode === 'BELUM' ? 'border-l-danger' : 'border-l-success'}`}
        emptyMessage={
          mode === 'BELUM'
            ? '🎉 Luar biasa! Tidak ada guru yang belum membuat soal pada filter ini.'
            : 'Belum ada data bank soal yang siap pada filter ini.'
        }
        columns={[
          { key: '_no', label: 'No', render: (_, __, n) => n + 1 },
          {
            key: 'nama_guru',
            label: 'Guru Pengampu & Kontak',
            // The contact sits in the same cell as the name, so the number needs no column of its
            // own.
            render: (name, row) => (
              <>
                {name} {contactOf(row)}
              </>
            ),
          },
          { key: 'nama_mapel', label: 'Mata Pelajaran', className: 'whitespace-normal' },
          { key: 'tingkat', label: 'Tingkat', render: (grade) => toRomanTingkat(grade) },
          { key: 'status', label: 'Status Pemenuhan', render: (_, row) => stateOf(row) },
          { key: '_actions', label: 'Aksi & Status Colek', render: (_, row) => actions(row) },
        ]}
        card={(row) => (
          <UnfoldingCard
            title={row.nama_guru}
            badge={
              (row.status === 'DRAFT_EMPTY' && <Badge variant="warning">0 Soal</Badge>) ||
              (row.status !== 'READY' && row.nudgeMeta && <Badge variant="info">Di-WA</Badge>)
            }
            line={`${[toRomanTingkat(row.tingkat), row.major].filter(Boolean).join(' ')} • ${row.nama_mapel}`}
          >
            <p>
              #{items.indexOf(row) + 1} • Tingkat {toRomanTingkat(row.tingkat)}
            </p>
            {contactOf(row)}
            <div>{stateOf(row, true)}</div>
            {actions(row, 'Periksa Soal')}
          </UnfoldingCard>
        )}
      />
    </section>
  )
}

type PackageProps = BankActions & { items: SubjectPackageRow[]; onCreateForMapel?: (row: SubjectPackageRow) => void }

export function CbtPaketMapelList({ items, onPeriksaButir, onCreateForMapel }: PackageProps) {
  const isMobile = useIsMobile()
  // A bank leads to its questions, or to no button if no callback was given. Without a bank the
  // row offers to create one, and where that is not possible either, it says that the teacher is
  // awaited.
  function action(row: SubjectPackageRow, isCard = false) {
    const bank = row.bankSoal
    if (bank)
      return (
        onPeriksaButir && (
          <AppButton variant="outline" size="sm" onClick={() => onPeriksaButir(bank)}>
            {isCard ? 'Periksa Butir Soal' : 'Periksa'}
          </AppButton>
        )
      )
    return onCreateForMapel ? (
      <AppButton variant="outline" size="sm" onClick={() => onCreateForMapel(row)}>
        {isCard ? '+ Buatkan Soal' : '+ Buatkan'}
      </AppButton>
    ) : (
      <span className="text-sm text-muted">{isCard ? 'Menunggu Unggahan Guru' : 'Menunggu Guru'}</span>
    )
  }
  // Goes by the number of questions, not by whether a bank exists. A bank with 0 questions reads
  // Belum Ada Paket while its row still has the check button. The column passes this function
  // straight to render, which works because the cell's value is the first argument.
  const state = (count: number) => (
    <Badge variant={count ? 'success' : 'warning'}>{count ? `Tersedia (${count} Soal)` : 'Belum Ada Paket'}</Badge>
  )
  // Cards are numbered by the row's place in the filtered items, so the numbers start again at 1
  // when the filter changes.
  return (
    <section
      className="card"
      aria-label={isMobile ? 'Daftar Teori Paket Mapel Seluler' : 'Tabel Teori Paket Mapel CBT'}
    >
      <Table
        data={items}
        compact
        emptyMessage="Tidak ada data paket mata pelajaran pada filter ini."
        columns={[
          { key: '_no', label: 'No', render: (_, __, n) => n + 1 },
          { key: 'nama_mapel', label: 'Mata Pelajaran Ujian', className: 'whitespace-normal' },
          { key: 'tingkat', label: 'Tingkat', render: (grade) => toRomanTingkat(grade) },
          {
            key: 'teachers',
            label: 'Guru Pengampu Terdaftar',
            className: 'whitespace-normal',
            // Joining an empty list gives an empty text, so a package without teachers shows a
            // dash and not a blank cell.
            render: (names) => names.join(', ') || '-',
          },
          { key: 'soalCount', label: 'Status Paket Ujian', render: state },
          { key: '_action', label: 'Aksi', render: (_, row) => action(row) },
        ]}
        card={(row) => (
          <UnfoldingCard
            title={row.nama_mapel}
            line={`Tingkat ${toRomanTingkat(row.tingkat)} • ${row.soalCount ? `${row.soalCount} Soal` : 'Belum Ada'}`}
          >
            <p>
              #{items.indexOf(row) + 1} • Pengampu: {row.teachers.join(', ') || '-'}
            </p>
            <div>{action(row, true)}</div>
          </UnfoldingCard>
        )}
      />
    </section>
  )
}
