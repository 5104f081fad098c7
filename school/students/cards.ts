import type { Family } from '../engine/action.ts'
import { fieldsOf } from '../engine/resource.ts'

const card = 'student-card-config'

/** How the school's student cards look. */
export const cards: Family = {
  actions: [
    { method: 'get', path: `academic/${card}`, run: ({ records }) => ({ data: records.get('setting', card) ?? null }) },
    {
      method: 'put',
      path: `academic/${card}`,
      needs: ['academic.students.manage', 'academic.students.update'],
      run: ({ records, body }) => {
        const design = { ...records.get('setting', card), ...fieldsOf(body), id: card }
        records.put('setting', design)
        return { data: design, message: 'Desain kartu disimpan.' }
      },
    },
  ],
}
