// What the internship's papers share.
import type { ReactNode } from 'react'

/** In place of a name that is written in by hand. */
export const DOTTED_NAME = '.'.repeat(32)

export const PaperTitle = ({ title, children }: { title: string; children?: ReactNode }) => (
  <div className="my-3 text-center">
    <h1 className="text-[14px] font-bold tracking-wider uppercase underline">{title}</h1>
    <p className="text-[11px]">{children}</p>
  </div>
)

/** What was noted, or lines to note it on. */
export const NoteOrLines = ({ note }: { note?: string | null }) =>
  note ? (
    <p className="text-justify wrap-anywhere whitespace-pre-line">{note}</p>
  ) : (
    <div className="pb-1.5">
      {[1, 2, 3].map((line) => (
        <div key={line} className="h-5 border-b border-dotted border-black" />
      ))}
    </div>
  )
