// What the previews' sheets share. Sizes are in `em`, so that they follow a sheet that is shrunk to fit.
import clsx from 'clsx'
import type { ReactNode } from 'react'

import type { RaporSigner } from '@/grades/rules'
import { cleanSignerNip } from '@/print/signers/rules'

import type { Signing } from './rules'

/** Labels with their values; the first value is the one to look for. */
export const FactList = ({ facts, labelWidth = '13em' }: { facts: string[][]; labelWidth?: string }) => (
  <dl
    className="grid content-start gap-x-[0.5em] gap-y-[0.15em]"
    style={{ gridTemplateColumns: `${labelWidth} auto 1fr` }}
  >
    {facts.map(([label, value], place) => (
      <div key={label} className="contents">
        <dt>{label}</dt>
        <span aria-hidden>:</span>
        <dd className={clsx('whitespace-pre-line', !place && 'font-bold')}>{value}</dd>
      </div>
    ))}
  </dl>
)

/**
 * The margin counts from the title's own size: 0.7em of 1.3em is 0.91em of the sheet's text.
 */
export const SheetTitle = ({ children }: { children: ReactNode }) => (
  <h3 className="my-[0.7em] text-center font-bold" style={{ fontSize: '1.3em' }}>
    {children}
  </h3>
)

/**
 * Borders and padding reach every cell from here, so that callers write plain rows. These
 * selectors outrank a utility set on a cell, so other padding needs `!`; width, height and
 * alignment are left to the callers. Rows are not split between pages.
 */
export const RuledTable = ({ children }: { children: ReactNode }) => (
  <table className="mb-[0.9em] w-full border-collapse [&_:is(td,th)]:border [&_:is(td,th)]:border-black [&_:is(td,th)]:px-[0.5em] [&_:is(td,th)]:py-[0.5em] [&_thead]:bg-black/10 [&_tr]:break-inside-avoid">
    {children}
  </table>
)

/**
 * Without a `signer` there are fifty dots and no NIP line, as for a parent. A signer without a
 * name gets the dots and the NIP line, and a NIP that is empty after cleaning shows as `-`. The
 * 4.5em leave room for the signature.
 */
export const Signer = ({ above, signer }: { above: string; signer?: RaporSigner }) => (
  <div className="break-inside-avoid">
    <p className="mb-[4.5em] whitespace-pre-line">{above}</p>
    {signer?.nama ? <p className="font-bold underline">{signer.nama}</p> : <p>{'.'.repeat(50)}</p>}
    {signer && <p>NIP. {cleanSignerNip(signer.nip) || '-'}</p>}
  </div>
)

/**
 * The parents' heading begins with a line break to be two lines high like its neighbour with place
 * and date. Without it the two signature lines would stand at different heights.
 */
export const Signatures = ({ place, date, homeroom, principal }: Signing) => (
  <div className="mt-[1em] grid break-inside-avoid grid-cols-[1fr_34%] gap-[0.8em]">
    <Signer above={'\nOrang Tua/Wali Siswa,'} />
    <Signer above={`${place}, ${date}\nWali Kelas,`} signer={homeroom} />
    <div className="col-span-2 text-center">
      <Signer above={'Mengetahui,\nKepala Sekolah,'} signer={principal} />
    </div>
  </div>
)
