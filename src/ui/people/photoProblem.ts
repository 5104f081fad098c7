/** Why a file cannot be somebody's photo; nothing when it can. */
export function photoProblem({ type, size }: Pick<File, 'type' | 'size'>) {
  if (!type.startsWith('image/')) return 'File harus berupa gambar (JPG, PNG, WebP).'
  return size > 5 * 1024 * 1024 ? 'Ukuran file maksimum 5 MB.' : undefined
}
