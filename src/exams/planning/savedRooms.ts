import type { CbtEvent } from '@/exams/rules'
import { loadRoomMappingObject, loadRoomMappings } from '@/exams/state'

import { syncRoomMappingsForDesk, type PlannedKelas } from './rules'

/** An event's rooms as the desk shows them: the server's, else this device's, else one for each class in turn. */
export function savedRooms(classes: PlannedKelas[], scope?: string, event?: CbtEvent) {
  const known = event?.room_mappings.length ? event.room_mappings : loadRoomMappings(scope, event?.id)
  return syncRoomMappingsForDesk(classes, known, loadRoomMappingObject(scope, event?.id))
}
