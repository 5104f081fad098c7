/*
 * Reads and saves the design of the student cards, kept as one setting row under a fixed id;
 * before the first save the answer is null.
 */
import { insiders } from '../engine/access.ts'
import { action, type Family } from '../engine/action.ts'
import { texts } from '../engine/body.ts'

const card = 'student-card-config'

/** How the school's student cards look. */
export const cards: Family = {
  actions: [
    {
      method: 'get',
      path: `academic/${card}`,
      who: insiders,
      run: ({ records }) => ({ data: records.get('setting', card) ?? null }),
    },
    action({
      method: 'put',
      path: `academic/${card}`,
      who: ['academic.students.manage', 'academic.students.update'],
      body: texts('template', 'card_title', 'header_text', 'subheader_text', 'logo_url'),
      otherFields: true,
      run: ({ records, body }) => {
        // Fields not sent keep their stored value. The id comes last so that nothing in the body
        // can replace it.
        const design = { ...records.get('setting', card), ...body, id: card }
        records.put('setting', design)
        return { data: design, message: 'Desain kartu disimpan.' }
      },
    }),
  ],
}
