/*
 * Looks up an order or serial number in the asset register and lists the assets that carry it. The
 * number may come from the route or from the form. What is being typed and what has been asked are
 * separate states: only submitting moves the first into the second, and the query, the messages
 * and the result card follow the second. The hits of the search are narrowed once more in the
 * client before they count as found.
 */
import { useQuery } from '@tanstack/react-query'
import { Search, SearchX } from 'lucide-react'
import { useState, type FormEvent } from 'react'
import { useParams } from 'react-router'

import { formatTanggalIndonesia } from '@/core/dates'
import { CardFacts } from '@/facilities/CardFacts'
import { assetQueries } from '@/facilities/queries'
import { fundingSources, isSameCode, labelIn, type Asset } from '@/facilities/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Table, type TableColumn } from '@/ui/data/Table'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Notice } from '@/ui/feedback/Feedback'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card } from '@/ui/frame/Page'

import { ConditionBadge } from './ConditionBadge'

/**
 * In characters; a shorter number gets the form's error and sends no query.
 */
const SHORTEST = 3

/** Whether what was ordered through SIPLah stands in the register. The marketplace itself is not asked. */
export default function SIPLaHAuditVerifyPage() {
  const { number = '' } = useParams()
  const [typed, setTyped] = useState(number)
  // `|| undefined` keeps a page opened without a number apart from an empty submission. Undefined
  // shows no error, but a submitted "" has length 0 and counts as short.
  const [asked, ask] = useState(number || undefined)
  const isShort = asked !== undefined && asked.length < SHORTEST
  const found = useQuery({
    ...assetQueries.whole({ search: asked, search_fields: 'nomor_pesanan,serial_number' }),
    // Keeps a hit only if one of its two codes matches the asked one as a whole: asking for
    // PO-SIPLAH-700 must not report PO-SIPLAH-7001 as found.
    select: (assets) =>
      assets.filter(({ nomor_pesanan, serial_number }) =>
        [nomor_pesanan, serial_number].some((one) => isSameCode(one, asked ?? '')),
      ),
    enabled: !!asked && !isShort,
    staleTime: 0,
  })

  function submit(event: FormEvent) {
    event.preventDefault()
    // Asking the same number again leaves the state unchanged and so would start no query; this
    // refetch does it by hand. `refetch` ignores `enabled`, hence the check on length here too.
    if (typed.trim() === asked && !isShort) void found.refetch()
    ask(typed.trim())
  }

  return (
    <AcademicPageLayout title="Verifikasi Pengadaan SIPLaH">
      <Card>
        <form className="grid max-w-xl gap-2 p-4" onSubmit={submit}>
          <AppInput
            label="Nomor pesanan SIPLaH atau nomor seri (SN)"
            value={typed}
            errorText={isShort && 'Nomor pesanan SIPLaH atau SN minimal 3 karakter'}
            onChange={({ target }) => setTyped(target.value)}
          />
          <AppButton type="submit" className="justify-self-start" isLoading={found.isFetching}>
            {!found.isFetching && <Search aria-hidden />} Periksa
          </AppButton>
        </form>
      </Card>
      {asked && !isShort && (
        <Card>
          {!!found.data?.length && (
            <AppAlert variant="info" className="m-3">
              {found.data.length} aset tercatat di inventaris sekolah dengan nomor {asked}. Status pesanan di SIPLaH
              tidak diperiksa di sini.
            </AppAlert>
          )}
          <Table
            data={found}
            name="Hasil pemeriksaan"
            columns={columns}
            card={(asset) => <FoundCard asset={asset} />}
            emptyMessage={
              <Notice
                icon={SearchX}
                title="Tidak tercatat di inventaris"
                text={`Tidak ada aset dengan nomor pesanan atau SN ${asked}.`}
              />
            }
          />
        </Card>
      )}
    </AcademicPageLayout>
  )
}

/**
 * Also passed directly as a column's `render`, where it uses the cell's value alone. An empty
 * string becomes "-" as well.
 */
const orDash = (text?: string) => text || '-'

const sourceOf = ({ sumber_dana }: Asset) => orDash(labelIn(fundingSources, sumber_dana))
const boughtOn = ({ purchase_date }: Asset) => orDash(formatTanggalIndonesia(purchase_date))

/**
 * The badge is kept for exceptions; the unfolded facts state the condition in each case.
 */
const FoundCard = ({ asset }: { asset: Asset }) => (
  <UnfoldingCard
    title={asset.nama}
    badge={(asset.kondisi !== 'BAIK' || asset.rusak > 0) && <ConditionBadge {...asset} />}
    line={`${asset.jumlah} unit • ${orDash(asset.Location?.nama)}`}
  >
    <CardFacts
      facts={{
        'Nomor Pesanan': orDash(asset.nomor_pesanan),
        SN: orDash(asset.serial_number),
        'Sumber Dana': sourceOf(asset),
        Dibeli: boughtOn(asset),
        Kondisi: <ConditionBadge {...asset} />,
      }}
    />
  </UnfoldingCard>
)

const columns: TableColumn<Asset>[] = [
  { key: 'nama', label: 'Nama Aset' },
  { key: 'nomor_pesanan', label: 'Nomor Pesanan', render: orDash },
  { key: 'serial_number', label: 'SN', render: orDash },
  { key: 'jumlah', label: 'Jumlah', align: 'right' },
  { key: 'sumber_dana', label: 'Sumber Dana', render: (_, asset) => sourceOf(asset) },
  { key: 'purchase_date', label: 'Dibeli', render: (_, asset) => boughtOn(asset) },
  { key: 'Location', label: 'Lokasi', render: (location) => orDash(location?.nama) },
  { key: 'kondisi', label: 'Kondisi', render: (_, asset) => <ConditionBadge {...asset} /> },
]
