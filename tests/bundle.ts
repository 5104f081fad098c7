import { pack } from '../school/platform/bundle.ts'

/** The backup of a school that has no records yet. */
export const bundleFile = (tenant: { name: string; subdomain: string }) =>
  new File([new Uint8Array(pack({ tenant, records: {}, media: {} }))], 'sekolah.kelvora')
