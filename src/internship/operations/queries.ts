export { usePklMatriksSigners } from './signers/queries'
