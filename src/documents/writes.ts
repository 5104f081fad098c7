export { useLetterRegister } from './useLetterRegister'
