/*
 * Takes a query's result and shows one of three things: a loading view, a reason why there is no
 * person, or whatever `children` draws from the data. `children` therefore never has to handle
 * null.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import { ArrowLeft, UserX } from 'lucide-react'
import type { ReactNode } from 'react'

import { Failure } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { Notice, Reading, Spinner } from '@/ui/feedback/Feedback'

type Props<Person> = {
  query: UseQueryResult<Person | null>
  /** What such a person is called: "siswa". */
  noun: string
  onBack: () => void
  children: (person: Person) => ReactNode
}

/** A person's detail that fills the page, with the way back. It tells one who does not exist from a failed read. */
export function PersonDetail<Person>({ query, noun, onBack, children }: Props<Person>) {
  if (query.isPending) {
    return <Reading query={query} loading={<Spinner text={`Memuat profil lengkap ${noun}...`} />} />
  }
  // Data is looked at before the error, so a person already read stays on the page when a later
  // refetch fails.
  if (!query.data) {
    // A read that succeeds with null counts as missing, as does a `Failure` with status 404. A
    // status of 500 goes to `Reading` instead.
    const isMissing = !query.isError || (query.error instanceof Failure && query.error.status === 404)
    return (
      <section className="card">
        {isMissing ? (
          <Notice icon={UserX} title={`Data ${noun} tidak ditemukan.`}>
            <AppButton variant="outline" onClick={onBack}>
              Kembali ke Daftar
            </AppButton>
          </Notice>
        ) : (
          <Reading query={query} name={`Data ${noun}`} />
        )}
      </section>
    )
  }
  return (
    <div className="grid grid-cols-1 gap-2 lg:gap-3">
      <AppButton variant="ghost" className="justify-self-start max-lg:hidden" onClick={onBack}>
        <ArrowLeft aria-hidden /> Kembali ke Daftar
      </AppButton>
      {children(query.data)}
    </div>
  )
}
