import { signedIn } from '../../engine/access.ts'
import type { Family } from '../../engine/action.ts'

export const shu: Family = {
  actions: [{ method: 'get', path: 'cooperative/shu/periods', who: signedIn, run: () => ({ data: [] }) }],
}
