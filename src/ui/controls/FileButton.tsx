import { Upload, type LucideIcon } from 'lucide-react'
import { useRef, type ComponentProps } from 'react'

import { AppButton, type ButtonProps } from './AppButton'

export type FileChoice = {
  /** Names the field: `Berkas logo`. */
  fileLabel: string
  /** The kinds offered: `image/*`, `.xlsx,.xls`. What is dropped or renamed may still be another one. */
  accept?: string
  /** Several at once. */
  multiple?: boolean
  /** On a phone the camera opens, not the gallery. */
  capture?: ComponentProps<'input'>['capture']
  onPick: (file: File, ...others: File[]) => void
}

type InputProps = FileChoice & Pick<ComponentProps<'input'>, 'ref' | 'disabled'>

/** The device's own file dialog. It opens when the field is clicked, which the visible button does. */
export const FileInput = ({ fileLabel, onPick, ...input }: InputProps) => (
  <input
    {...input}
    type="file"
    hidden
    aria-label={fileLabel}
    onChange={({ target }) => {
      const [file, ...others] = target.files ?? []
      target.value = '' // the same file may be chosen again after a failure
      if (file) onPick(file, ...others)
    }}
  />
)

type Props = FileChoice & Omit<ButtonProps, 'onClick'> & { icon?: LucideIcon }

/** Lets the user choose a file. */
export function FileButton({ icon: Icon = Upload, children, ...props }: Props) {
  const { fileLabel, accept, multiple, capture, onPick, ...button } = props
  const input = useRef<HTMLInputElement>(null)
  return (
    <>
      <AppButton variant="outline" {...button} onClick={() => input.current?.click()}>
        {!button.isLoading && <Icon aria-hidden />} {children}
      </AppButton>
      <FileInput ref={input} {...{ fileLabel, accept, multiple, capture, onPick }} />
    </>
  )
}
