/*
 * Turns the failed reads of a desk into one alert: destructive, with the first error, while they
 * block the document, and a warning once it may go without them. Retrying asks for all the failed
 * reads again. Going on without them is offered only when each failure is optional, and the choice
 * is handed back through waive.
 */
import { errorText } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { AppAlert } from '@/ui/feedback/AppAlert'

import type { Readiness } from './readiness'

/** Says above a document what of it could not be read, and offers the ways on. */
export function ReadinessAlert({ failures, isBlocked, waive }: Readiness) {
  if (!failures.length) return null
  // Two failed pictures that share the name Gambar are named once.
  const names = [...new Set(failures.map(({ name }) => name))]
  return (
    <AppAlert variant={isBlocked ? 'destructive' : 'warning'} className="shrink-0 rounded-none border-x-0 border-t-0">
      <div className="flex flex-wrap items-center justify-between gap-2">
        <div>
          <p className="font-semibold">Gagal dimuat: {names.join(', ')}.</p>
          <p>
            {isBlocked
              ? errorText(failures[0]?.error, 'Periksa koneksi, lalu coba lagi.')
              : 'Dokumen akan dicetak tanpa bagian ini.'}
          </p>
        </div>
        <div className="flex flex-wrap gap-2">
          {isBlocked && failures.every(({ isOptional }) => isOptional) && (
            <AppButton variant="ghost" size="sm" onClick={waive}>
              Lanjutkan tanpa ini
            </AppButton>
          )}
          <AppButton variant="outline" size="sm" onClick={() => failures.forEach(({ retry }) => retry())}>
            Coba lagi
          </AppButton>
        </div>
      </div>
    </AppAlert>
  )
}
