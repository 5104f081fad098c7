/*
 * Shows the signed-in user's card, taking the person from the profile hook.
 */
import IdentityCard from './IdentityCard'
import { useMyProfile } from './useMyProfile'

export default function MyIdentityCard() {
  return <IdentityCard me={useMyProfile()} />
}
