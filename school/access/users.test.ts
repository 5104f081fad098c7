/*
 * Checks, through the routes of a trial server, how far changes to roles and accounts reach. Each
 * test opens its own trial.
 */
import { expect, test } from 'vitest'

import { openTrial } from '../engine/trial.ts'

test('rights replace the whole set, and a school changes a shared role for itself alone', async () => {
  const { ask } = openTrial()
  await ask('admin', 'PUT', 'users/roles/role-guru/permissions', { permissions: ['core.auth.logout'] })
  await ask('admin', 'PUT', 'academic/struktur-organisasi/bpbk/permissions', { permission_ids: ['bpbk.view'] })
  // The result joins the rights of the role with those of the post, and nothing of the role's
  // earlier set is left.
  expect((await ask('bpbk', 'GET', 'auth/me')).data.capabilities).toEqual(['core.auth.logout', 'bpbk.view'])

  const roles = (await ask('admin@sekolah2.test', 'GET', 'users/roles')).data as { id: string; permissions: string[] }[]
  expect(roles.find(({ id }) => id === 'role-guru')!.permissions.length).toBeGreaterThan(5)
  expect(roles.some(({ id }) => id === 'role-superadmin')).toBe(false)
})

test('whoever may delete accounts does not remove the principal’s', async () => {
  const { ask, records } = openTrial()
  // The right is given to this teacher directly, so the 403 below comes from whose account it is;
  // the pupil's deletion with 200 proves the right itself works.
  records.put('user', { ...records.get('user', 'guru')!, capabilities: ['core.users.delete'] })
  const remove = async (id: string) => (await ask('guru', 'DELETE', `users/${id}`)).status
  expect([await remove('kepsek'), await remove('siswa-0009')]).toEqual([403, 200])
})
