import { useQuery } from '@tanstack/react-query'

import { myTenantQuery } from '@/core/tenant'
import { AppButton } from '@/ui/controls/AppButton'
import { AppAlert } from '@/ui/feedback/AppAlert'

/** Warns above a document whose letterhead could not be read: it would go out under that of no school. */
export function LetterheadAlert() {
  // Only looks: a document with a letterhead of its own asks for nothing.
  const { isError, data, isFetching, refetch } = useQuery({ ...myTenantQuery(), enabled: false })
  if (!isError || data) return null
  return (
    <AppAlert variant="destructive" className="m-3">
      <div className="flex flex-wrap items-center justify-between gap-2">
        Kop surat sekolah gagal dimuat. Muat ulang sebelum dokumen ini dicetak.
        <AppButton variant="toolbarOutline" isLoading={isFetching} onClick={() => void refetch()}>
          Coba lagi
        </AppButton>
      </div>
    </AppAlert>
  )
}
