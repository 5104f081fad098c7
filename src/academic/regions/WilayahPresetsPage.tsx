/*
 * Shows the regions page: the trail from Indonesia to the current place, the list of that place,
 * and the dialog for adding or renaming. The code in the address drives both queries; the trail's
 * last region becomes the parent that the list and the form work with. Opening a region changes
 * the address, which gives the list a new key and so mounts it anew, with none of the state it
 * held for the previous region.
 */
import { useQuery } from '@tanstack/react-query'
import clsx from 'clsx'
import { ChevronRight } from 'lucide-react'
import { lazy, useState } from 'react'
import { Link, useSearchParams } from 'react-router'

import { OnDemand } from '@/ui/form/OnDemand'
import { SuperAdminPageLayout } from '@/ui/frame/SuperAdminPageLayout'

import { wilayahQueries } from './queries'
import type { Wilayah } from './rules'
import { WilayahList } from './WilayahList'

/**
 * Loaded when a dialog is first opened, not with the page.
 */
const WilayahForm = lazy(() => import('./WilayahForm'))

/**
 * With `wilayah` the form renames it; with `parent` it adds below that; with neither it adds a
 * province.
 */
type Dialog = { wilayah?: Wilayah; parent?: Wilayah }

/** The country's regions, one level at a time. The address holds where one is, so that "back" leads upwards. */
export default function WilayahPresetsPage() {
  const [place, setPlace] = useSearchParams()
  // Absent at the top, where the provinces are listed; "?induk=34" lists what lies in region 34.
  const kode = place.get('induk') ?? undefined
  const trail = useQuery(wilayahQueries.trail(kode))
  // Undefined means that no dialog is open.
  const [dialog, open] = useState<Dialog>()
  // Empty until the trail has arrived. Meanwhile the list has the code but no parent, and
  // "Indonesia" is the trail's only step, already a link.
  const regions = trail.data ?? []
  return (
    <SuperAdminPageLayout
      title="Master Wilayah"
      description="Provinsi, kabupaten/kota, kecamatan, dan desa/kelurahan untuk isian alamat di semua sekolah."
      breadcrumbs={[{ label: 'Master Preset Global' }, { label: 'Master Wilayah' }]}
    >
      <WilayahList
        key={kode}
        parentKode={kode}
        parent={kode ? regions.at(-1) : undefined}
        heading={
          <nav
            aria-label="Letak wilayah"
            className={clsx('flex flex-wrap items-center gap-x-1 text-base', kode ? 'max-lg:w-full' : 'max-lg:hidden')}
          >
            <Step name="Indonesia" isLast={!kode} />
            {regions.map((region, i) => (
              <Step key={region.kode} {...region} name={region.nama} isLast={i === regions.length - 1} />
            ))}
          </nav>
        }
        onOpen={(region) => setPlace({ induk: region.kode })}
        onAdd={(parent) => open({ parent })}
        onEdit={(wilayah) => open({ wilayah })}
      />
      <OnDemand>{dialog && <WilayahForm {...dialog} onClose={() => open(undefined)} />}</OnDemand>
    </SuperAdminPageLayout>
  )
}

/**
 * One step of the trail. The last is where one stands, so it is text and not a link. "Indonesia"
 * has no code: it gets no arrow before it, and its link "?" drops the code from the address.
 */
const Step = ({ kode, name, isLast }: { kode?: string; name: string; isLast: boolean }) => (
  <>
    {kode && <ChevronRight className="size-4 text-faint" aria-hidden />}
    {isLast ? (
      <span aria-current="location" className="font-semibold">
        {name}
      </span>
    ) : (
      <Link to={kode ? `?induk=${kode}` : '?'} className="target text-work-ink hover:underline">
        {name}
      </Link>
    )}
  </>
)
