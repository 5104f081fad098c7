import clsx from 'clsx'
import { MessageCircle } from 'lucide-react'
import type { ReactNode } from 'react'

import { useIsMobile } from '@/core/breakpoints'
import { AppButton } from '@/ui/controls/AppButton'
import { MobileAcademicList } from '@/ui/data/MobileDataList'
import { Table, type TableColumn } from '@/ui/data/Table'
import { Badge } from '@/ui/feedback/Badge'
import { Spinner } from '@/ui/feedback/Feedback'

import {
  formatLastLogin,
  getComplianceGrade,
  looksLikeNumber,
  type StudentComplianceRow,
  type TeacherComplianceRow,
} from './scores'

type Person = StudentComplianceRow & TeacherComplianceRow

export type ComplianceListProps<Row> = {
  /** The records of the page. */
  data: Row[]
  loading?: boolean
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
  selectedRowKeys?: string[]
  onSelectedRowKeysChange?: (keys: string[]) => void
}

/** Where the list of students and that of teachers differ. */
export type Wording = Record<'title' | 'empty' | 'nameHead' | 'waHead' | 'rfidHead' | 'waLabel' | 'nudge', string> & {
  waField: 'noWa' | 'noWaOrtu'
  number: (row: Person) => string
  /** Behind the number, in the table. */
  place: (row: Person) => string
  firstFact: (row: Person) => [label: string, value: string]
}

export function ComplianceList({ words, ...props }: ComplianceListProps<Person> & { words: Wording }) {
  const {
    data,
    loading,
    totalItems,
    currentPage,
    itemsPerPage,
    onPageChange,
    onLimitChange,
    onNudge,
    toolbarLeft,
    ...table
  } = props
  const isMobile = useIsMobile()
  if (loading) return <Spinner />

  const totalPages = Math.max(1, Math.ceil(totalItems / itemsPerPage))
  const pagination = { currentPage, totalPages, totalItems, itemsPerPage, onPageChange, onLimitChange }
  const nudge = (row: Person) => (
    <AppButton variant="outline" size="sm" onClick={() => onNudge(row)}>
      <MessageCircle aria-hidden /> {words.nudge}
    </AppButton>
  )
  return isMobile ? (
    <div className="grid grid-cols-1 gap-3">
      {toolbarLeft && <div className="flex flex-wrap gap-2 px-gutter">{toolbarLeft}</div>}
      <MobileAcademicList
        title={words.title}
        data={data}
        totalItems={totalItems}
        pagination={pagination}
        emptyMessage={words.empty}
        renderCard={(row: Person) => <PersonCard row={row} words={words} action={nudge(row)} />}
      />
    </div>
  ) : (
    <Table
      {...table}
      compact
      data={data}
      columns={[...columnsOf(words), { key: 'actions', label: 'Aksi', align: 'right', render: (_, row) => nudge(row) }]}
      pagination={pagination}
      emptyMessage={words.empty}
      toolbarLeft={toolbarLeft}
    />
  )
}

const columnsOf = (words: Wording): TableColumn<Person>[] => [
  {
    key: 'nama',
    label: words.nameHead,
    sortable: true,
    render: (nama, row) => (
      <>
        <p className="font-medium">{nama}</p>
        <p className="text-xs font-normal text-muted">{`${words.number(row)} • ${words.place(row)}`}</p>
      </>
    ),
  },
  {
    key: words.waField,
    label: words.waHead,
    sortable: true,
    render: (number: string | null | undefined) =>
      looksLikeNumber(number) ? number : <i className="text-rose-ink">Belum Ada</i>,
  },
  {
    key: 'rfidEnrolled',
    label: words.rfidHead,
    sortable: true,
    render: (has) => (has ? <Badge variant="emerald">Terdaftar</Badge> : <Badge variant="slate">Belum Ada</Badge>),
  },
  {
    key: 'hasUserAccount',
    label: 'Akun Portal',
    sortable: true,
    render: (has) => (has ? <Badge variant="blue">Aktif</Badge> : <Badge variant="amber">Belum</Badge>),
  },
  { key: 'lastLogin', label: 'Login Terakhir', sortable: true, render: (at) => <LastLogin at={at} /> },
  { key: 'complianceScore', label: 'Status Kepatuhan', sortable: true, render: (score) => <Score score={score} /> },
]

function LastLogin({ at }: { at?: string | null }) {
  const { text, isRecent } = formatLastLogin(at)
  if (Number.isNaN(Date.parse(at ?? ''))) return <i className="text-muted">{text}</i>
  return (
    <span className="flex items-center gap-1.5">
      <span className={clsx('size-2 rounded-full', isRecent ? 'animate-pulse bg-emerald-solid' : 'bg-faint')} /> {text}
    </span>
  )
}

function Score({ score }: { score?: number | null }) {
  const { grade, bg, color, border } = getComplianceGrade(score ?? 0)
  return <Badge className={clsx('border', bg, color, border)}>{`${grade} (${score ?? 0}%)`}</Badge>
}

function PersonCard({ row, words, action }: { row: Person; words: Wording; action: ReactNode }) {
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
    <div className="grid card gap-2 p-3 text-base">
      <div className="flex items-start justify-between gap-2">
        <div className="min-w-0">
          <p className="font-semibold">{row.nama}</p>
          <p className="text-sm text-muted">{words.number(row)}</p>
        </div>
        <Score score={row.complianceScore} />
      </div>
      <dl className="grid grid-cols-2 gap-2 rounded-md bg-sunken p-2 text-sm">
        {facts.map(([label, value]) => (
          <div key={label}>
            <dt className="text-xs text-muted">{label}</dt>
            <dd>{value}</dd>
          </div>
        ))}
      </dl>
      {!!row.issues?.length && (
        <div className="text-sm">
          <p className="font-medium">Catatan Kepatuhan:</p>
          <ul className="list-disc pl-5 text-muted">
            {row.issues.map((issue) => (
              <li key={issue}>{issue}</li>
            ))}
          </ul>
        </div>
      )}
      {action}
    </div>
  )
}
