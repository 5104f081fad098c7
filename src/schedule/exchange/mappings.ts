type Text = string | null

/** A teacher, class or subject of the file, with the record that the server proposes for it. */
export type AscEntity = {
  asc_id: string
  name: string
  code?: Text
  matched_db_id?: Text
  matched_db_name?: Text
  match_status?: string
  total_jp?: number
  total_lessons?: number
  detected_jurusan?: Text
  saved_action?: Text
  saved_parent_mapel_id?: Text
  saved_target_id?: Text
  saved_unit_name?: Text
  suggested_parent_mapel_id?: Text
  suggested_unit_name?: Text
}

/** A record of the school. Only classes have more than a name. */
export type AscTarget = {
  id: string
  name: string
  nama_kelas?: Text
  tingkat?: number | null
  jurusan_kode?: Text
  jurusan_nama?: Text
  total_siswa_aktif?: number
  is_active?: boolean
}

export const ASC_KINDS = ['teachers', 'classes', 'subjects'] as const
export type AscKind = (typeof ASC_KINDS)[number]

export type AscAnalysisResult = Record<AscKind, AscEntity[]> &
  Record<`db_${AscKind}`, AscTarget[]> & { summary?: unknown; filename: string; xml_content: string }

export type AscChoice = {
  action: 'MATCH' | 'CREATE' | 'IGNORE' | 'UNIT_OF_PARENT'
  target_id?: Text
  parent_mapel_id?: Text
  unit_name?: Text
}

export type AscEntityMapping = AscChoice & { asc_id: string; name: string; code: string }

/** By the entities' ids in the file. */
export type AscMappings = Record<AscKind, Record<string, AscEntityMapping>>
/** With the name that it was made for. */
type Remembered = AscChoice & { name?: string }
export type AscImportMemory = Partial<Record<AscKind, Record<string, Remembered>>>

export const byKind = <Value>(of: (kind: AscKind) => Value) =>
  Object.fromEntries(ASC_KINDS.map((kind) => [kind, of(kind)])) as Record<AscKind, Value>

export const IGNORED: AscChoice = { action: 'IGNORE' }

export const proposalOf = ({ matched_db_id }: AscEntity): AscChoice =>
  matched_db_id ? { action: 'MATCH', target_id: matched_db_id } : { action: 'CREATE' }

export const unitOf = (parentId: Text | undefined, unit_name: string): AscChoice => ({
  action: 'UNIT_OF_PARENT',
  target_id: parentId,
  parent_mapel_id: parentId,
  unit_name,
})

export const mappingOf = ({ asc_id, name, code }: AscEntity, choice: AscChoice): AscEntityMapping => ({
  asc_id,
  name,
  code: code ?? '',
  ...choice,
})

export const mapEntities = (entities: AscEntity[], choose: (entity: AscEntity) => AscChoice) =>
  Object.fromEntries(entities.map((entity) => [entity.asc_id, mappingOf(entity, choose(entity))]))

const nameKey = (name: string) => name.trim().toLowerCase()
const withoutTitles = (name: string) => nameKey(name.split(',')[0]!)

/** An id of the file may have passed to somebody else: a teacher's successor, or the next in a new count. */
function kept({ asc_id, name }: AscEntity, memory: Record<string, Remembered>) {
  const byId = memory[asc_id]
  return byId && withoutTitles(byId.name ?? name) === withoutTitles(name) ? byId : memory[nameKey(name)]
}

function recall(entity: AscEntity, memory: Record<string, Remembered>, targets: AscTarget[]): AscChoice | undefined {
  const found = kept(entity, memory)
  if (!found?.action) return undefined
  const { name: _name, ...choice } = found
  // What was to be created last time exists by now.
  if (choice.action === 'CREATE' && entity.match_status === 'EXACT_MATCH') return undefined
  const target_id = choice.target_id ?? entity.matched_db_id
  const needsTarget = choice.action === 'MATCH' || choice.action === 'UNIT_OF_PARENT'
  const target = targets.find(({ id }) => id === target_id)
  if (needsTarget && !target) return undefined
  // A class that has been closed since may have a successor of its name.
  const hasSuccessor = target?.is_active === false && entity.matched_db_id && entity.matched_db_id !== target_id
  return hasSuccessor ? undefined : { ...choice, target_id }
}

export const initialMappings = (analysis: AscAnalysisResult, memory: AscImportMemory): AscMappings =>
  byKind((kind) =>
    mapEntities(analysis[kind], (entity) => {
      const savedParent = entity.saved_parent_mapel_id || entity.saved_target_id
      const unitName = entity.suggested_unit_name || entity.name
      if (entity.saved_action === 'UNIT_OF_PARENT' && savedParent) {
        return unitOf(savedParent, entity.saved_unit_name || unitName)
      }
      const isUnit = entity.suggested_parent_mapel_id && !entity.matched_db_id
      return (
        recall(entity, memory[kind] ?? {}, analysis[`db_${kind}`]) ??
        (isUnit ? unitOf(entity.suggested_parent_mapel_id, unitName) : proposalOf(entity))
      )
    }),
  )

/** Each choice stands under its name as well: another export may number its entities anew. */
export const memoryOf = (mappings: AscMappings): AscImportMemory =>
  byKind((kind) =>
    Object.fromEntries(
      Object.values(mappings[kind]).flatMap(({ asc_id, code: _code, ...choice }) => [
        [asc_id, choice],
        [nameKey(choice.name), choice],
      ]),
    ),
  )

export function countsOf(set: AscMappings[AscKind]) {
  const all = Object.values(set)
  const count = (action: AscChoice['action']) => all.filter((mapping) => mapping.action === action).length
  return {
    total: all.length,
    imported: all.length - count('IGNORE'),
    ignored: count('IGNORE'),
    created: count('CREATE'),
  }
}
