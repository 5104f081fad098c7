/*
 * Draws one optional file field across the full width of a form. The caller keeps the file: a pick
 * is passed up, and removal calls onChange with nothing.
 */
import { FileDrop } from '@/ui/controls/FileDrop'

type Props = { title: string; file?: File; hasStored: boolean; onChange: (file?: File) => void }

/** The one file that a counselling record may carry. */
export const ReportFile = ({ title, file, hasStored, onChange }: Props) => (
  <div className="col-span-full">
    <FileDrop
      fileLabel={title}
      title={title}
      hint={hasStored ? 'Berkas baru menggantikan lampiran yang ada' : 'Foto atau PDF, boleh dikosongkan'}
      accept="image/*,.pdf"
      file={file}
      onPick={(picked) => onChange(picked)}
      onRemove={() => onChange()}
    />
  </div>
)
