/*
 * Lets the user settle what becomes of the entities of one kind at a time, with the mappings and
 * the open tab held by the parent. A choice in a row, or one of the two buttons for the whole tab,
 * goes through `change`, which hands the full mappings to the parent and to the import memory.
 * Clearing the memory takes another path and covers the three tabs at once.
 */
import toast from 'react-hot-toast'

import { AppButton } from '@/ui/controls/AppButton'
import { TabSwitcher } from '@/ui/controls/Tabs'

import { MappingRow } from './MappingRow'
import {
  ASC_KINDS,
  byKind,
  countsOf,
  IGNORED,
  mapEntities,
  mappingOf,
  proposalOf,
  type AscAnalysisResult,
  type AscKind,
  type AscMappings,
} from './mappings'
import { mappingTexts } from './mappingTexts'
import { saveAscImportMemory } from './state'

type Props = {
  analysis: AscAnalysisResult
  mappings: AscMappings
  onChange: (mappings: AscMappings) => void
  tab: AscKind
  onTab: (tab: AscKind) => void
}

/** Which of the school's records each teacher, class and subject of the file stands for. */
export function MappingStep({ analysis, mappings, onChange, tab, onTab }: Props) {
  // `set` replaces the whole set of the open tab, so a caller that alters one entity must spread
  // the others in, as `onChoose` does. The memory gets `next`, since `mappings` still holds the
  // old choices here.
  function change(set: AscMappings[AscKind]) {
    const next = { ...mappings, [tab]: set }
    onChange(next)
    saveAscImportMemory(next)
  }
  function forget() {
    // The proposals go straight to `onChange`: `change` would write them back to the memory, and
    // would reach the open tab alone.
    saveAscImportMemory()
    onChange(byKind((kind) => mapEntities(analysis[kind], proposalOf)))
    toast.success('Memori pilihan impor berhasil dibersihkan ke default auto-match.')
  }
  // The counts come from the mappings: 3 imported out of 5 reads "(3/5)".
  const tabs = ASC_KINDS.map((id) => {
    const { imported, total } = countsOf(mappings[id])
    return { id, label: `${mappingTexts[id].noun} (${imported}/${total})` }
  })
  // An entity without a mapping is shown as CREATE, but nothing is stored for it until a choice is
  // made. The key on the table body remounts the rows when the tab changes, so no row state passes
  // from one kind to another.
  return (
    <>
      <div className="mb-3 flex flex-wrap items-center gap-2">
        <TabSwitcher className="mr-auto" options={tabs} value={tab} onChange={onTab} />
        <AppButton variant="outline" size="sm" onClick={() => change(mapEntities(analysis[tab], proposalOf))}>
          Centang Semua
        </AppButton>
        <AppButton variant="outline" size="sm" onClick={() => change(mapEntities(analysis[tab], () => IGNORED))}>
          Abaikan Semua
        </AppButton>
        <AppButton variant="ghost" size="sm" onClick={forget}>
          Bersihkan Memori Pilihan
        </AppButton>
      </div>
      <div className="relative overflow-x-auto">
        <table className="w-full min-w-4xl table-fixed text-left text-sm [&_:is(td,th)]:px-2 [&_:is(td,th)]:py-1.5">
          <thead className="bg-sunken text-xs text-muted">
            <tr>
              <th className="w-14">Impor</th>
              <th>Nama di XML</th>
              <th className="w-30">Jam</th>
              <th>Status</th>
              <th className="w-2/6">Tujuan</th>
            </tr>
          </thead>
          <tbody key={tab} className="divide-y">
            {analysis[tab].map((entity) => (
              <MappingRow
                key={entity.asc_id}
                kind={tab}
                entity={entity}
                choice={mappings[tab][entity.asc_id] ?? { action: 'CREATE' }}
                targets={analysis[`db_${tab}`]}
                onChoose={(choice) => change({ ...mappings[tab], [entity.asc_id]: mappingOf(entity, choice) })}
              />
            ))}
          </tbody>
        </table>
      </div>
    </>
  )
}
