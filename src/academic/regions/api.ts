import { PROVINSI_OPTIONS, regionOption } from '@/academic/reference/rules'
import { fill, recordApi, type Raw } from '@/core/records'
import { apiRequest, orNone } from '@/core/request'

import type { Wilayah, WilayahFilter } from './rules'

const path = '/reference/wilayah'

const clean = (raw: Raw<Wilayah>) =>
  fill<Wilayah>(
    { ...raw, id: raw.id ?? raw.kode },
    { kode: '', nama: '', tingkat: 1, parent_kode: null, Parent: null, _count: { Children: 0 } },
  )

const requests = recordApi<Wilayah, WilayahFilter>(path, { clean, wholeLimit: 500 })

/** A school without such a list has no regions to choose from: their names are typed. */
const named = async (filter: WilayahFilter) =>
  (await requests.getAll(filter).catch(orNone)).map(({ nama }) => regionOption(nama))

/** The region with this code, after those that it lies in, from the province down. */
async function getTrail(kode: string): Promise<Wilayah[]> {
  const region = await requests.detail(kode)
  return [...(region.parent_kode ? await getTrail(region.parent_kode) : []), region]
}

export const wilayahApi = {
  ...requests,
  getTrail,
  getProvinsiList: async () => {
    const provinces = await named({ tingkat: 1 }).catch(() => [])
    return provinces.length > 0 ? provinces : PROVINSI_OPTIONS
  },
  getKabupatenList: (provinsi: string) => named({ tingkat: 2, provinsi }),
  getKecamatanList: (kabupaten: string) => named({ tingkat: 3, kabupaten }),
  getKelurahanList: (kecamatan: string, kabupaten: string) => named({ tingkat: 4, kecamatan, kabupaten }),
  /** Nothing where the code is not known: people can type it. */
  lookupKodePos: (kecamatan: string, kelurahan: string, kabupaten: string) =>
    apiRequest<string | null>('get', '/reference/kode-pos', { params: { kecamatan, kelurahan, kabupaten } }).then(
      ({ data }) => data || undefined,
      () => undefined,
    ),
}
