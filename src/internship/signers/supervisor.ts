import { DOTTED_NAME } from '@/internship/papers/parts'
import type { Penempatan } from '@/internship/placements/rules'

/** Signs an intern's papers. */
export const supervisorSigner = ({ Pembimbing }: Partial<Penempatan> = {}) => ({
  personName: Pembimbing?.nama_guru || DOTTED_NAME,
  nip: Pembimbing?.nip,
})
