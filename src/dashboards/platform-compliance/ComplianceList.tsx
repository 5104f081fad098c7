/*
 * Draws one page of people with their contact number, RFID card, portal account, last login and
 * compliance score, as a table or as unfolding cards. Students and teachers share it: `Wording`
 * supplies the texts and the few accessors in which they differ. The list keeps no rows, sorting,
 * page or selection itself. It takes them as props and reports each wish through the callbacks, so
 * the caller must answer with new props.
 */
import clsx from 'clsx'
import { MessageCircle } from 'lucide-react'
import type { ReactNode } from 'react'

import { useIsMobile } from '@/core/breakpoints'
import { AppButton } from '@/ui/controls/AppButton'
import { ListTools, type ListTool } from '@/ui/data/ListTools'
import { Table, type TableColumn } from '@/ui/data/Table'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { useColumns } from '@/ui/data/useColumns'
import { Badge } from '@/ui/feedback/Badge'
import { Spinner } from '@/ui/feedback/Feedback'

import {
  complianceBand,
  formatLastLogin,
  getComplianceGrade,
  looksLikeNumber,
  type StudentComplianceRow,
  type TeacherComplianceRow,
} from './scores'

/**
 * Both kinds of row at once, so shared code can read either kind's fields. Which of them really
 * apply is left to the `Wording` functions.
 */
type Person = StudentComplianceRow & TeacherComplianceRow

export type ComplianceListProps<Row> = {
  /** The records of the page. */
  data: Row[]
  loading?: boolean
  /**
   * Counts the rows of all pages, while `data` holds only those of the current one. The number of
   * pages comes from this.
   */
  totalItems: number
  currentPage: number
  itemsPerPage: number
  sortBy?: string
  sortOrder?: 'asc' | 'desc'
  onSort: (key: string, order: 'asc' | 'desc') => void
  onPageChange: (page: number) => void
  onLimitChange: (size: number) => void
  onNudge: (row: Row) => void
  toolbarLeft?: ReactNode
  tools?: ListTool[]
  /**
   * Held by the caller, so ticks can outlive a change of page.
   */
  selectedRowKeys?: string[]
  onSelectedRowKeysChange?: (keys: string[]) => void
}

/** Where the list of students and that of teachers differ. */
export type Wording = Record<'title' | 'empty' | 'nameHead' | 'waHead' | 'rfidHead' | 'waLabel' | 'nudge', string> & {
  /**
   * Names both the field that is read and the key of its column, so sorting by that column follows
   * the same field.
   */
  waField: 'noWa' | 'noWaOrtu'
  number: (row: Person) => string
  /** Behind the number, in the table. */
  place: (row: Person) => string
  firstFact: (row: Person) => [label: string, value: string]
}

export function ComplianceList({ words, ...props }: ComplianceListProps<Person> & { words: Wording }) {
  const { loading, totalItems, currentPage, itemsPerPage, onPageChange, onLimitChange, onNudge, tools = [] } = props
  const { layout, columnsTool } = useColumns((hasAll) => columnsOf(words, hasAll))
  const isMobile = useIsMobile()
  // Stands below the hooks, which React needs to run in the same order on every render.
  if (loading) return <Spinner />

  // 51 people at 25 a page make 3 pages. An empty list still has page 1 of 1.
  const totalPages = Math.max(1, Math.ceil(totalItems / itemsPerPage))
  // One button for both layouts: the last column of the table and the foot of a card.
  const nudge = (row: Person) => (
    <AppButton variant="outline" size="sm" onClick={() => onNudge(row)}>
      <MessageCircle aria-hidden /> {words.nudge}
    </AppButton>
  )
  return (
    <Table
      {...layout}
      compact
      name={words.title}
      data={props.data}
      columns={[...layout.columns, { key: 'actions', label: 'Aksi', align: 'right', render: (_, row) => nudge(row) }]}
      card={(row) => <PersonCard row={row} words={words} action={nudge(row)} />}
      sortBy={props.sortBy}
      sortOrder={props.sortOrder}
      onSort={props.onSort}
      pagination={{ currentPage, totalPages, totalItems, itemsPerPage, onPageChange, onLimitChange }}
      emptyMessage={words.empty}
      toolbarLeft={props.toolbarLeft}
      toolbarRight={<ListTools tools={[...tools, columnsTool]} />}
      // A phone's cards have their whole width for the name.
      selectedRowKeys={isMobile ? undefined : props.selectedRowKeys}
      onSelectedRowKeysChange={isMobile ? undefined : props.onSelectedRowKeysChange}
    />
  )
}

/**
 * The keys double as sort names. `PeopleList` starts with 'complianceScore', so renaming a key
 * here means renaming it there.
 */
const columnsOf = (words: Wording, hasAll: boolean): TableColumn<Person>[] => [
  {
    key: 'nama',
    label: words.nameHead,
    sortable: true,
    className: 'w-2/5 max-w-0 truncate',
    render: (nama, row) => {
      // The tooltip holds the number and place even when the second line is left out, and it gives
      // the full name where the cell cuts it off.
      const identity = `${words.number(row)} • ${words.place(row)}`
      return (
        <>
          <span title={`${nama}, ${identity}`}>{nama}</span>
          {hasAll && <p className="text-xs font-normal text-muted">{identity}</p>}
        </>
      )
    },
  },
  {
    key: words.waField,
    label: words.waHead,
    sortable: true,
    // A value that is filled in but doesn't look like a number is shown as missing.
    render: (number: string | null | undefined) =>
      looksLikeNumber(number) ? number : <i className="text-rose-ink">Belum Ada</i>,
  },
  {
    key: 'rfidEnrolled',
    label: words.rfidHead,
    sortable: true,
    render: (has) => (has ? <span className="text-muted">Terdaftar</span> : <Badge variant="slate">Belum Ada</Badge>),
  },
  {
    key: 'hasUserAccount',
    label: 'Akun Portal',
    sortable: true,
    render: (has) => (has ? <span className="text-muted">Aktif</span> : <Badge variant="amber">Belum</Badge>),
  },
  { key: 'lastLogin', label: 'Login Terakhir', sortable: true, render: (at) => <LastLogin at={at} /> },
  { key: 'complianceScore', label: 'Status Kepatuhan', sortable: true, render: (score) => <Score score={score} /> },
]

function LastLogin({ at }: { at?: string | null }) {
  const { text, isRecent } = formatLastLogin(at)
  // A missing date parses to NaN just as an unreadable one does. Both get the bare text, without a
  // dot that would suggest a login.
  if (Number.isNaN(Date.parse(at ?? ''))) return <i className="text-muted">{text}</i>
  return (
    <span className="flex items-center gap-1.5">
      <span className={clsx('size-2 rounded-full', isRecent ? 'animate-pulse bg-emerald-solid' : 'bg-faint')} /> {text}
    </span>
  )
}

/**
 * A missing score is graded and shown as 0.
 */
function Score({ score }: { score?: number | null }) {
  const { grade, bg, color, border } = getComplianceGrade(score ?? 0)
  return <Badge className={clsx('border', bg, color, border)}>{`${grade} (${score ?? 0}%)`}</Badge>
}

/**
 * The phone's form of a row. The score badge appears only below the 'ACTIVE' band, so on a phone
 * it marks those who still lack something. Each issue's text serves as its React key, so a row's
 * issues must differ from one another.
 */
function PersonCard({ row, words, action }: { row: Person; words: Wording; action: ReactNode }) {
  // The labels are the React keys below, so `firstFact` must not return one that is already used
  // here.
  const facts: [string, ReactNode][] = [
    words.firstFact(row),
    [words.waLabel, row[words.waField] || 'Belum Terdaftar'],
    [
      'Kartu RFID',
      row.rfidEnrolled ? (
        <span key="rfid" className="text-emerald-ink">
          Terpasang
        </span>
      ) : (
        'Belum Enrolled'
      ),
    ],
    ['Login Terakhir', formatLastLogin(row.lastLogin).text],
  ]
  return (
    <UnfoldingCard
      title={row.nama}
      badge={complianceBand(row.complianceScore) !== 'ACTIVE' && <Score score={row.complianceScore} />}
      line={`${words.number(row)} • ${words.place(row)}`}
    >
      <dl className="grid grid-cols-2 gap-2">
        {facts.map(([label, value]) => (
          <div key={label}>
            <dt className="text-xs text-muted">{label}</dt>
            <dd>{value}</dd>
          </div>
        ))}
      </dl>
      {!!row.issues?.length && (
        <div>
          <p className="font-medium">Catatan Kepatuhan:</p>
          <ul className="list-disc pl-5 text-muted">
            {row.issues.map((issue) => (
              <li key={issue}>{issue}</li>
            ))}
          </ul>
        </div>
      )}
      <div>{action}</div>
    </UnfoldingCard>
  )
}
