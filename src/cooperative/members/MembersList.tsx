/*
 * Lists the members with search, filters, sorting and pages, and offers verification and the
 * profile on each row. The query's data is first narrowed and ordered into `listed`, then cut into
 * pages. The table gets the page, while the toolbar gets `all` for its exports and cards. Opening
 * and adding are handed up to the parent, whereas verification is run from here after its own
 * question. The filter starts from the status in the address, which is read when the list mounts.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import { BadgeCheck, Eye, Users } from 'lucide-react'
import { useMemo } from 'react'
import { useSearchParams } from 'react-router'

import { formatRupiahRounded } from '@/cooperative/savings/rules'
import { formatTanggal } from '@/core/dates'
import { mentions } from '@/core/search'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { Filters } from '@/ui/data/Filters'
import { NoRows } from '@/ui/data/NoRows'
import { RowActions } from '@/ui/data/RowActions'
import { RowCard } from '@/ui/data/RowCard'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useCutPages } from '@/ui/data/useCutPages'
import { useListFilter } from '@/ui/data/useListFilter'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Badge } from '@/ui/feedback/Badge'
import { Card } from '@/ui/frame/Page'

import { MembersToolbar, type Adding } from './MembersToolbar'
import { isActiveMember, memberKind, payoutOf, type CoopMember } from './rules'
import { useVerification } from './writes'

export type { Adding }

type Props = {
  members: UseQueryResult<CoopMember[]>
  onOpen: (member: CoopMember) => void
  /**
   * `false` stands for a missing right and takes away the ways to add, both in the toolbar and in
   * the message for an empty list.
   */
  onAdd: false | ((how: Adding) => void)
  canVerify: boolean
}

/**
 * Folds the statuses into those the filter offers. Whatever is neither active nor 'PENDING', an
 * empty status included, counts as 'INACTIVE', so such a member can still be found under a filter.
 */
const standingOf = (member: CoopMember) =>
  isActiveMember(member) || member.status === 'PENDING' ? member.status : 'INACTIVE'

export function MembersList({ members, onOpen, onAdd, canVerify }: Props) {
  const [params] = useSearchParams()
  // A status from the address counts only if it is among the options: `?status=PENDING` gives
  // 'PENDING', while an unknown value or none gives '' and so no filter.
  const { filter, narrow, isNarrowed, clear, paging } = useListFilter({ search: '', kind: '', status: '' }, 25, {
    status: statuses.find(({ value }) => value === params.get('status'))?.value ?? '',
  })
  const verify = useRowAction<CoopMember>(useVerification(), ({ name }) => ({
    title: 'Verifikasi pendaftar?',
    description: `${name} akan menjadi anggota aktif.`,
    confirmText: 'Verifikasi',
    style: 'success',
  }))
  // `filter` makes a new array before `sort` reorders it in place. Sorting `members.data` itself
  // would change the query's cached list, which the parent reads too.
  const listed = useMemo(() => {
    // Gives 1 for 'PENDING' and 0 otherwise, so subtracting a from b puts applicants first: with a
    // waiting and b not, 0 - 1 is negative and a goes ahead. Equal members keep the order they
    // came in, because `sort` is stable.
    const isWaiting = ({ status }: CoopMember) => Number(status === 'PENDING')
    // The `?.` stops the whole chain while nothing has been read, so `listed` is then undefined
    // and not an empty list. Name and both numbers are joined into one text, so a single search
    // field covers all three.
    return members.data
      ?.filter(({ name, memberNo, identityNo }) => mentions(filter.search, `${name} ${memberNo} ${identityNo}`))
      .filter(
        (member) =>
          (!filter.kind || memberKind(member) === filter.kind) &&
          (!filter.status || standingOf(member) === filter.status),
      )
      .sort((a, b) => isWaiting(b) - isWaiting(a))
  }, [members.data, filter])
  const { all, shown, sorting } = useCutPages(listed, filter)
  return (
    <Card>
      <Table
        data={{ ...members, data: shown }}
        name="Anggota"
        {...paging}
        {...sorting}
        columns={columns}
        onRowClick={onOpen}
        card={(member) => (
          <RowCard
            title={member.name}
            badge={!isActiveMember(member) && <Status member={member} />}
            onOpen={() => onOpen(member)}
          >
            {member.memberNo} • {memberKind(member)} • {formatRupiahRounded(payoutOf(member).total)}
          </RowCard>
        )}
        actions={(member) => (
          <RowActions
            name={member.name}
            actions={[
              canVerify &&
                member.status === 'PENDING' && {
                  label: 'Verifikasi',
                  icon: BadgeCheck,
                  isMarked: true,
                  onClick: () => verify.run(member),
                },
              { label: 'Detail', icon: Eye, onClick: () => onOpen(member), isOnCard: true },
            ]}
          />
        )}
        toolbarLeft={
          <>
            <DebouncedSearchInput
              placeholder="Cari nama / nomor..."
              delay={200}
              value={filter.search}
              onChange={(search) => narrow({ search })}
            />
            <Filters
              count={[filter.kind, filter.status].filter(Boolean).length}
              onClear={() => narrow({ kind: '', status: '' })}
            >
              <Select
                aria-label="Jenis anggota"
                className="md:w-36"
                options={kinds}
                value={filter.kind}
                onChange={(kind) => narrow({ kind })}
              />
              <Select
                aria-label="Status"
                className="md:w-36"
                options={statuses}
                value={filter.status}
                onChange={(status) => narrow({ status })}
              />
            </Filters>
          </>
        }
        toolbarRight={<MembersToolbar members={all} onAdd={onAdd} />}
        emptyMessage={
          <NoRows name="anggota" icon={Users} onClear={isNarrowed && clear} onAdd={onAdd && (() => onAdd('one'))} />
        }
      />
    </Card>
  )
}

/**
 * The values are compared with the result of `memberKind` by `===`, so they must match its wording
 * exactly. The empty value switches the filter off.
 */
const kinds = [
  { value: '', label: 'Semua jenis' },
  ...['Siswa', 'Guru', 'Umum'].map((value) => ({ value, label: value })),
]

/**
 * These values serve twice: as options of the filter and as the list of statuses accepted from the
 * address. Apart from the empty one, they have to match what `standingOf` returns.
 */
const statuses = [
  { value: '', label: 'Semua status' },
  { value: 'ACTIVE', label: 'Aktif' },
  { value: 'PENDING', label: 'Pendaftar baru' },
  { value: 'INACTIVE', label: 'Nonaktif' },
]

/**
 * An active member gets plain text and no badge, so that the exceptions stand out in the column.
 * The card on small rows leaves the active ones out altogether.
 */
function Status({ member }: { member: CoopMember }) {
  if (isActiveMember(member)) return 'Aktif'
  return member.status === 'PENDING' ? <Badge variant="warning">Pendaftar Baru</Badge> : <Badge>Nonaktif</Badge>
}

const columns: TableColumn<CoopMember>[] = [
  { key: 'name', label: 'Nama Anggota', sortable: true },
  { key: 'memberNo', label: 'No. Anggota', sortable: true, className: 'whitespace-nowrap' },
  { key: 'type', label: 'Jenis', render: (_, member) => memberKind(member) },
  {
    key: 'savings',
    label: 'Total Simpanan',
    align: 'right',
    sortable: true,
    // The column shows a computed total, while a member's `savings` holds a list of accounts.
    // Sorting therefore needs the number itself, as the formatted text would not sort by amount.
    sortValue: (member) => payoutOf(member).total,
    render: (_, member) => formatRupiahRounded(payoutOf(member).total),
  },
  {
    key: 'createdAt',
    label: 'Bergabung',
    sortable: true,
    className: 'whitespace-nowrap',
    render: (date) => formatTanggal(date),
  },
  { key: 'status', label: 'Status', render: (_, member) => <Status member={member} /> },
]
