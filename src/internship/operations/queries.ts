export { usePklMatriksSigners } from '@/internship/operations/signers/queries'
