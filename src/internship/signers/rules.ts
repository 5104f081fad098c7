export type PklSigner = {
  /** The office's title while nobody holds it. */
  nama: string
  nip: string
  jabatan: string
  isAssigned: boolean
}

export type PklSignerSet = Record<'kaprog' | 'wakasekHubin' | 'kepsek', PklSigner> & { isLoading: boolean }

export const withoutStaff = (title: string) => title.replace(/\s*&\s*Staf/i, '').trim()

/** Name and NIP as a signature shows them: empty for what is not known. */
export const personOf = ({ nama, nip, isAssigned }: PklSigner) =>
  isAssigned ? { nama, nip: nip === '-' ? '' : nip } : { nama: '', nip: '' }
