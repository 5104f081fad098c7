import { Fragment } from 'react'

/** Roles are named in code words, which break only between their parts: `ANGGOTA_KOPERASI_EXTERNAL`. */
export const CodeWord = ({ children }: { children: string }) =>
  children.split(/(?<=_)/).map((part, i) => (
    <Fragment key={i}>
      {i > 0 && <wbr />}
      {part}
    </Fragment>
  ))
