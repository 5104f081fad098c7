/*
 * Lets an administrator pick one post and have its stored rights copied to the posts with the same
 * code in all schools. The choice is held as an id, from which the unit and the check for unsaved
 * changes are worked out anew on each render. Only a known unit without unsaved changes can be
 * sent. Success closes the dialog, while a failure leaves it open with the error and the choice,
 * so the user can try again.
 */
import { useState } from 'react'

import { errorText } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import type { StrukturGrants } from './strukturGrants'
import { unsavedFirst } from './ticks'
import { useDistribute } from './writes'

type Props = {
  units: StrukturGrants[]
  /**
   * May give undefined, in which case the option has no school to show as its badge.
   */
  schoolOf: (unit: StrukturGrants) => string | undefined
  /** Posts with rights that are not saved yet: the server would copy the old ones. */
  changed: ReadonlyMap<string, unknown>
  /**
   * Called by Cancel, by the dialog itself and after a successful copy; the first two are disabled
   * while the copy is running.
   */
  onClose: () => void
}

/** Copies one post's rights to the same post of every school. */
export function DistributePermissions({ units, schoolOf, changed, onClose }: Props) {
  // The empty string stands for no choice yet: it matches no unit, so the button starts out
  // disabled.
  const [chosen, choose] = useState('')
  const distribute = useDistribute()
  // Looked up in the current list, so a post that drops out of `units` while the dialog is open
  // can no longer be sent.
  const unit = units.find(({ id }) => id === chosen)
  // The map is keyed by post id. A hit both shows the error at the field and disables the button,
  // and it clears as soon as the post leaves the map.
  const isChanged = changed.has(chosen)
  return (
    <Modal
      title="Distribusi Permission"
      description="Pilih struktur yang akan didistribusikan konfigurasinya ke seluruh tenant. Pastikan Anda telah menyimpan perubahan sebelum melakukan distribusi."
      disableClose={distribute.isPending}
      onClose={onClose}
    >
      <div className="grid gap-3">
        <FieldFrame label="Struktur Organisasi Target" required error={isChanged && unsavedFirst}>
          <SearchableSelect
            placeholder="Pilih Struktur..."
            emptyMessage="Struktur tidak ditemukan."
            value={chosen}
            options={units.map((one) => ({
              value: one.id,
              label: `${one.nama} (${one.kode})`,
              rightBadge: schoolOf(one),
            }))}
            onValueChange={choose}
          />
        </FieldFrame>
        <AppAlert variant="warning">
          <strong>Peringatan Keamanan:</strong> Aksi ini akan menyalin permission dari struktur yang dipilih ke{' '}
          <strong className="uppercase">Semua</strong> struktur dengan kode yang sama di seluruh tenant sistem.
        </AppAlert>
        {distribute.error && (
          <AppAlert variant="destructive">{errorText(distribute.error, 'Gagal mendistribusikan permission')}</AppAlert>
        )}
      </div>
      <ModalFooter>
        <AppButton variant="outline" disabled={distribute.isPending} onClick={onClose}>
          Batalkan
        </AppButton>
        <AppButton
          disabled={!unit || isChanged}
          isLoading={distribute.isPending}
          onClick={() => unit && distribute.mutate(unit, { onSuccess: onClose })}
        >
          Distribusikan Sekarang
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
