import { own, staff } from '../engine/access.ts'
import type { Family } from '../engine/action.ts'
import { placementReaders, PLACEMENTS, withPeople } from './interns.ts'

export const grading: Family = {
  actions: [
    {
      method: 'get',
      path: 'hubin/penempatan/rekap',
      who: [staff, own.student()],
      run: ({ records, onlyAllowed }) => ({ data: onlyAllowed(records.find(PLACEMENTS)) }),
    },
    {
      method: 'get',
      path: 'hubin/sertifikat/:id',
      who: placementReaders,
      run: (call) => ({ data: withPeople(call, call.allowed(call.records.get(PLACEMENTS, call.id))) }),
    },
  ],
}
