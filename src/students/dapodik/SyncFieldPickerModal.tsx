/*
 * Lets the user tick the columns that Dapodik's values may overwrite, and passes their keys to the
 * caller. Fields are listed under their category in the order of syncCategories, so a field whose
 * category is missing there would not appear. Confirming does not close the window: the caller
 * decides that, and it also receives an empty selection as it is.
 */
import clsx from 'clsx'
import { useState } from 'react'

import { AppButton } from '@/ui/controls/AppButton'
import { Checkbox } from '@/ui/controls/Checkbox'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'

import { SYNC_FIELDS, syncCategories } from './rules'

type Props = { onConfirm: (fields: string[]) => void; onClose: () => void }

export default function SyncFieldPickerModal({ onConfirm, onClose }: Props) {
  // Starts empty, so no column is chosen without a tick. Keys stand in the order of ticking:
  // ticking a, then b, then clearing a leaves ['b'].
  const [ticked, tick] = useState<string[]>([])
  return (
    <Modal
      size="2xl"
      title="Pilih Kolom yang Diperbarui"
      description="Kolom yang dicentang ditimpa dengan nilai Dapodik."
      onClose={onClose}
    >
      {Object.entries(syncCategories).map(([category, title]) => (
        <section key={category} className="mb-3 grid gap-2 sm:grid-cols-2">
          <h3 className="col-span-full text-sm font-semibold text-muted">{title}</h3>
          {SYNC_FIELDS.filter((field) => field.category === category).map(
            ({ key, label, description, badge, badgeVariant }) => {
              const isTicked = ticked.includes(key)
              // The badge's danger variant doubles as the mark of a risky column and colours the
              // ticked card accordingly. A badge of any other variant is drawn as success.
              const isRisky = badgeVariant === 'danger'
              return (
                <label
                  key={key}
                  htmlFor={`sync-${key}`}
                  className={clsx(
                    'flex cursor-pointer items-start gap-3 rounded-lg border p-3',
                    isTicked && (isRisky ? 'border-danger bg-danger-soft' : 'border-pick bg-pick-soft'),
                  )}
                >
                  <Checkbox
                    id={`sync-${key}`}
                    aria-label={label}
                    checked={isTicked}
                    onCheckedChange={(isOn) => tick(isOn ? [...ticked, key] : ticked.filter((one) => one !== key))}
                  />
                  <span>
                    <span className="font-medium">{label}</span>{' '}
                    {badge && <Badge variant={isRisky ? 'danger' : 'success'}>{badge}</Badge>}
                    <span className="block text-sm text-muted">{description}</span>
                  </span>
                </label>
              )
            },
          )}
        </section>
      ))}
      <ModalFooter>
        <AppButton variant="outline" onClick={onClose}>
          Batal
        </AppButton>
        <AppButton onClick={() => onConfirm(ticked)}>Perbarui Data</AppButton>
      </ModalFooter>
    </Modal>
  )
}
