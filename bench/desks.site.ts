/*
 * Counts what pages of the running site request, with a goal of 0 for each figure. Each count
 * signs in as an account, opens pages and filters the addresses that were asked for. The desks'
 * menus supply the pages to visit, so a section added to a menu is counted as well.
 */
import { kurikulumMenuCatalog } from '@/curriculum/desk/menu'
import { bpbkMenuCatalog } from '@/student-affairs/counselling/menu'
import { kesiswaanMenuCatalog } from '@/student-affairs/desk/menu'

import type { Count } from './harness/measure.ts'
import { asUser, howMany, load, requestsOf } from './samples/site.ts'

// The curriculum's first section shows the live lessons itself.
const kurikulum = kurikulumMenuCatalog.filter(({ id }) => id !== 'monitoring_kbm')
/**
 * The keys are also the accounts that the counts sign in with.
 */
const desks = { kurikulum, kesiswaan: kesiswaanMenuCatalog, bpbk: bpbkMenuCatalog }

const scripts = (asked: string[]) => asked.filter((one) => one.endsWith('.js'))

export default [
  ...Object.entries(desks).map(([account, [first, ...further]]) => ({
    title: `Further sections of the ${account} desk whose code comes with its first`,
    goal: 0,
    count: asUser(account, async (page) => {
      const atFirst = scripts(await load(page, first!.targetPath))
      let along = 0
      for (const { targetPath } of further) {
        const needed = scripts(await load(page, targetPath))
        // One new script is enough to leave a section out of the count. A section that asks for no
        // script at all is counted, since every() holds for an empty list.
        if (needed.every((script) => atFirst.includes(script))) along++
      }
      return along
    }),
  })),
  {
    title: 'Files of the editor that are loaded before it opens',
    goal: 0,
    count: asUser('kurikulum', async (page) => {
      const editor = /hugerte|WordEditorModal/
      // Taken before the click, so it holds what the page asks for by itself.
      const before = await load(page, '/kurikulum/kosp')
      const opening = await requestsOf(page, async () => {
        await page
          .getByRole('button', { name: /^Lampiran/ })
          .first()
          .click()
        // The click resolves before the editor is there; waiting for its frame keeps the requests
        // of the opening within the recording.
        await page.getByRole('dialog').locator('iframe').waitFor()
      })
      howMany(opening, editor)
      return before.filter((one) => editor.test(one)).length
    }),
  },
  {
    title: "Loads of the whole icon set for the administrator's menu",
    goal: 0,
    count: asUser('admin', async (page) => {
      const asked = await load(page, '/academic/siswa')
      return asked.filter((one) => one.includes('/lucide-react-')).length
    }),
  },
] satisfies Count[]
