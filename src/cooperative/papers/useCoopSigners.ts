import { useQuery } from '@tanstack/react-query'

import { coopSettingsQuery } from '@/cooperative/settings/queries'
import { signedToday, useDocumentSigners } from '@/print/signers/useDocumentSigners'

import { signersNamedIn } from './signers'

/** Who signs a paper of today: whom the cooperative's profile names, and else the holder of the post. */
export function useCoopSigners() {
  // The letterhead holds the paper back until this is read.
  const settings = useQuery(coopSettingsQuery()).data
  return useDocumentSigners({ ...signedToday, customSigners: signersNamedIn(settings?.signatures) })
}
