/*
 * Offers the certificates for issue and lists those already issued, with search, a filter by type
 * and a button to print again. The list's filter feeds the history query, whose result goes whole
 * to the table. A click on a certificate type or on a row's printer puts a value into one shared
 * state, and the kind of that value decides which dialog appears. Closing either dialog empties
 * that state.
 */
import { useQuery } from '@tanstack/react-query'
import { FilePlus2, FileText, Printer } from 'lucide-react'
import { lazy, useState } from 'react'

import { useCan } from '@/core/auth'
import { formatTanggal } from '@/core/dates'
import { HubListRow } from '@/ui/cards/Hub'
import { IconButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { Filters } from '@/ui/data/Filters'
import { NoRows } from '@/ui/data/NoRows'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'

import { certificateQueries } from './queries'
import { certificateTitle, SURAT_KETERANGAN_TYPES, type IssuedCertificate, type SuratKeteranganType } from './rules'

/**
 * Both dialogs are fetched when first rendered, so opening the list alone does not load them.
 */
const IssuedCertificateModal = lazy(() => import('./IssuedCertificateModal'))
const SuratKeteranganModal = lazy(() => import('./SuratKeteranganModal'))

/**
 * Built from the list of types, so a new certificate appears in the filter by itself. 'ALL' must
 * stay the same word as in the initial filter and in the count of active filters below.
 */
const typeFilters = [
  { value: 'ALL', label: 'Semua jenis' },
  ...SURAT_KETERANGAN_TYPES.map(({ type, title }) => ({ value: type, label: title })),
]

/** The three certificates to issue, and those that have been. */
export default function SuratKeteranganView() {
  // Governs only the section for issuing. The history and its button to print again do not depend
  // on it.
  const canIssue = useCan('correspondence.outbox.manage')
  // Search and type live in one filter; each control passes `narrow` just the field that it
  // changes.
  const { filter, narrow, isNarrowed, clear, paging } = useListFilter({ search: '', type: 'ALL' })
  // The filter is part of the query key, so each combination is cached by itself, and the earlier
  // rows stay on screen while the next ones load.
  const history = useQuery(certificateQueries.history(filter))
  // A string such as 'SKKB' is a type to issue, an object is an issued certificate to print again,
  // and undefined means that nothing is open. One state for both keeps the two dialogs from being
  // open together. The `typeof` tests at the end rely on types being plain strings.
  const [dialog, open] = useState<SuratKeteranganType | IssuedCertificate>()
  const close = () => open(undefined)
  return (
    <div className="grid grid-cols-1 gap-2 lg:gap-3">
      {canIssue && (
        <section
          aria-label="Terbitkan surat"
          className="grid card grid-cols-1 max-lg:divide-y lg:grid-cols-3 lg:divide-x"
        >
          {SURAT_KETERANGAN_TYPES.map(({ type, title, description }) => (
            <HubListRow key={type} icon={FilePlus2} title={title} subtitle={description} onClick={() => open(type)} />
          ))}
        </section>
      )}
      <Card>
        <Table
          data={history}
          name="Surat keterangan"
          columns={columns}
          card={({ surat, type, tanggal_surat }) => (
            <>
              <p className="font-medium">{surat?.siswa.nama_siswa}</p>
              <p className="text-sm text-muted">
                {certificateTitle(type)} · {formatTanggal(tanggal_surat)}
              </p>
            </>
          )}
          actions={(issued) =>
            issued.surat && (
              <IconButton
                small
                icon={Printer}
                label={`Cetak Ulang ${issued.surat.nomor_surat}`}
                onClick={() => open(issued)}
              />
            )
          }
          emptyMessage={<NoRows name="surat keterangan" icon={FileText} onClear={isNarrowed && clear} />}
          toolbarLeft={
            <>
              <DebouncedSearchInput
                placeholder="Cari siswa atau nomor..."
                value={filter.search}
                onChange={(search) => narrow({ search })}
              />
              <Filters count={Number(filter.type !== 'ALL')} onClear={clear}>
                <Select
                  aria-label="Saring jenis surat"
                  className="lg:w-52"
                  options={typeFilters}
                  value={filter.type}
                  onChange={(type) => narrow({ type })}
                />
              </Filters>
            </>
          }
          {...paging}
        />
      </Card>
      <OnDemand>
        {typeof dialog === 'string' && <SuratKeteranganModal type={dialog} onClose={close} />}
        {typeof dialog === 'object' && dialog.surat && <IssuedCertificateModal surat={dialog.surat} onClose={close} />}
      </OnDemand>
    </div>
  )
}

/**
 * Keys with an underscore are no fields of the record: their cells read the kept letter from the
 * row, and stay empty when there is none. `certificateTitle` can serve as a renderer as it stands,
 * since the cell's value comes first and it takes nothing else.
 */
const columns: TableColumn<IssuedCertificate>[] = [
  { key: '_siswa', label: 'Siswa', render: (_, { surat }) => surat?.siswa.nama_siswa },
  { key: '_nomor', label: 'Nomor', className: 'whitespace-nowrap', render: (_, { surat }) => surat?.nomor_surat },
  { key: 'type', label: 'Jenis', render: certificateTitle },
  { key: 'keperluan', label: 'Keperluan' },
  { key: 'tanggal_surat', label: 'Tanggal', className: 'whitespace-nowrap', render: (date) => formatTanggal(date) },
]
