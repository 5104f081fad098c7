import { strukturQueries } from '@/academic/organisation/queries'
import { academicQueries } from '@/academic/queries'
import { getCoopDocSettings } from '@/cooperative/settings/api'
import { NO_SIGNER, type CoopSettings } from '@/cooperative/settings/rules'
import { cache } from '@/core/cache'
import { myTenantQuery } from '@/core/tenant'
import { resolveSigners } from '@/print/signers/useDocumentSigners'

const orNothing = <Read>(read: Promise<Read>) => read.catch(() => undefined)

/** The profile for a signed paper: whom it does not name, the organisation chart does, as it stands now. */
export async function getSignedPaperSettings(): Promise<CoopSettings> {
  const [settings, tree, sekolah, tenantInfo] = await Promise.all([
    getCoopDocSettings(),
    orNothing(cache.fetchQuery(strukturQueries.tree())),
    orNothing(cache.fetchQuery(academicQueries.sekolah())),
    orNothing(cache.fetchQuery(myTenantQuery())),
  ])
  const { bendaharaKoperasi, ketuaKoperasi, kepsek } = resolveSigners({ tree: tree ?? {}, sekolah, tenantInfo })
  const chart = { bendahara: bendaharaKoperasi, ketua: ketuaKoperasi, kepsek }
  const nameOf = (post: keyof typeof chart) => {
    const typed = settings.signatures[post]
    return (typed !== NO_SIGNER && typed) || chart[post].personName || NO_SIGNER
  }
  return {
    ...settings,
    signatures: { bendahara: nameOf('bendahara'), ketua: nameOf('ketua'), kepsek: nameOf('kepsek') },
  }
}
