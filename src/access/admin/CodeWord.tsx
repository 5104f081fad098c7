import { Fragment } from 'react'

/** Roles are named in code words, which break only between their parts: `ANGGOTA_KOPERASI_EXTERNAL`. */
export const CodeWord = ({ children }: { children: string }) =>
  (children.match(/[^_]*_|[^_]+$/g) ?? []).map((part, i) => (
    <Fragment key={i}>
      {i > 0 && <wbr />}
      {part}
    </Fragment>
  ))
