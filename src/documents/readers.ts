/*
 * Lets users read the letter book by a single capability.
 */
import { userHasCapability } from '@/core/permissions'
import type { Reader } from '@/core/viewer'

export const readsLetterBook: Reader = ({ user }) => userHasCapability(user, 'correspondence.outbox.view')
