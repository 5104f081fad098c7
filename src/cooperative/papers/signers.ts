import { strukturQueries } from '@/academic/organisation/queries'
import { academicQueries } from '@/academic/queries'
import { getCoopDocSettings } from '@/cooperative/settings/api'
import { NO_SIGNER, type CoopSettings } from '@/cooperative/settings/rules'
import { cache } from '@/core/cache'
import { orNull } from '@/core/request'
import { myTenantQuery } from '@/core/tenant'
import { resolveSigners } from '@/print/signers/useDocumentSigners'

/** Whom the cooperative's profile names for its papers. Where it names nobody, the holder of the post signs. */
export function signersNamedIn(signatures: Partial<CoopSettings['signatures']> = {}) {
  const named = (name?: string) => ({ personName: name === NO_SIGNER ? '' : name })
  return {
    ketuaKoperasi: named(signatures.ketua),
    bendaharaKoperasi: named(signatures.bendahara),
    kepsek: named(signatures.kepsek),
  }
}

/**
 * The profile with those who sign a drawn paper of today. Not everybody who prints may read all of it. Where a read fails
 * otherwise, the paper would lose its signers unseen.
 */
export async function getSignedPaperSettings(): Promise<CoopSettings> {
  const [settings, tree, sekolah, tenantInfo] = await Promise.all([
    getCoopDocSettings(),
    cache.fetchQuery(strukturQueries.tree()).catch(orNull),
    cache.fetchQuery(academicQueries.sekolah()).catch(orNull),
    cache.fetchQuery(myTenantQuery()).catch(orNull),
  ])
  const school = { tree: tree ?? {}, sekolah, tenantInfo }
  const { bendaharaKoperasi, ketuaKoperasi, kepsek } = resolveSigners(school, {}, signersNamedIn(settings.signatures))
  return {
    ...settings,
    signatures: {
      bendahara: bendaharaKoperasi.personName || NO_SIGNER,
      ketua: ketuaKoperasi.personName || NO_SIGNER,
      kepsek: kepsek.personName || NO_SIGNER,
    },
  }
}
