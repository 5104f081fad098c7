/*
 * Leads to a new module in two steps inside one component: first the subject and phase are chosen,
 * then the studio takes the place of the dialog. The planning state is held here, above both
 * steps, and is passed on once the choice is confirmed.
 */
import { useState } from 'react'

import { ModulAjarStudioModal } from '@/curriculum/modules/embeds'
import { PlanningChoice } from '@/curriculum/planning/PlanningChoice'
import { usePlanning } from '@/curriculum/planning/usePlanning'
import { JENJANG_TINGKAT_MAP } from '@/curriculum/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'

/** The studio, once it is known for which subject the new module is written. */
export default function NewModule({ guruId, onClose }: { guruId: string; onClose: () => void }) {
  const planning = usePlanning({ guruId })
  // Nothing sets this back to false, so closing the studio closes the whole flow instead of
  // returning to the choice.
  const [isChosen, choose] = useState(false)
  const { mapelId, subject, fase } = planning
  if (isChosen) {
    // A phase can cover several grades; find takes the first in the ALL list, and a phase without
    // a match gives undefined.
    const tingkat = JENJANG_TINGKAT_MAP.ALL.find((grade) => grade.fase === fase)?.tingkat
    return (
      <ModulAjarStudioModal
        perangkatId="new"
        mapelId={mapelId}
        mapelNama={subject}
        {...{ guruId, fase, tingkat, onClose }}
      />
    )
  }
  return (
    <Modal title="Susun Modul Baru" size="lg" onClose={onClose}>
      <PlanningChoice planning={planning} phases="EFDCBA">
        <ModalFooter>
          <AppButton variant="outline" onClick={onClose}>
            Batal
          </AppButton>
          <AppButton disabled={!mapelId} onClick={() => choose(true)}>
            Buka Studio
          </AppButton>
        </ModalFooter>
      </PlanningChoice>
    </Modal>
  )
}
