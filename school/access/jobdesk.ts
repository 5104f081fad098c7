/*
 * Keeps a description and a list of tasks for each role and each kind of post, shows people their
 * own and lets administrators edit them. Both sorts share one kind of document and are told apart
 * by an id prefix, role_id- or position_id-, which save writes and wording looks up. The two must
 * stay in step, or stored texts are no longer found.
 */
import { kindsOfPost, titleOf } from '../academic/posts.ts'
import { signedIn } from '../engine/access.ts'
import { action, found, text, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is } from '../engine/body.ts'
import { postsOf, rolesOf } from './people.ts'

const kind = 'jobdesk'
const right = ['core.users.roles.update', 'academic.structures.update']

const wording = ({ records }: Call, of: string) => records.get(kind, of) ?? null

const described = { description: is.text, tasks: is.list(is.text) }

/**
 * The id follows from field and address, so a second save replaces the first: role-guru under
 * role_id is stored as role_id-role-guru. Fields left out are not kept from before but become null
 * and an empty list.
 */
function save(call: CallWith<typeof described>, field: 'role_id' | 'position_id') {
  const { description = null, tasks = [] } = call.body
  const id = `${field}-${call.id}`
  const jobdesk = { id, [field]: call.id, description, tasks }
  call.records.put(kind, jobdesk)
  return { data: jobdesk, message: 'Uraian tugas berhasil disimpan.' }
}

/** What the holders of roles and posts are there for. */
export const jobdesk: Family = {
  actions: [
    {
      method: 'get',
      path: 'jobdesk/my',
      who: signedIn,
      run: (call) => {
        const { user, records } = call
        // Texts hang on the unit's kode, not its id, so the homeroom teachers of all classes share
        // position_id-WALIKELAS.
        const posts = postsOf(records, user.id).map(({ member, unit }) => ({
          id: unit.id,
          name: titleOf({ member, unit }),
          code: unit.kode,
          jobdesk: wording(call, `position_id-${text(unit.kode)}`),
        }))
        const { id } = found(rolesOf(call.store, records.school).find(({ name }) => name === user.role.name))
        return {
          data: { role: { id, name: user.role.name, jobdesk: wording(call, `role_id-${id}`) }, positions: posts },
        }
      },
    },
    {
      method: 'get',
      path: 'jobdesk/admin/roles',
      who: right,
      // Roles whose names begin with SUPERADMIN or PLATFORM_ are left out of a school's list.
      run: (call) => ({
        data: rolesOf(call.store, call.records.school)
          .filter(({ name }) => !/^(SUPERADMIN|PLATFORM_)/.test(name))
          .map(({ id, name, description }) => ({ id, name, description, jobdesk: wording(call, `role_id-${id}`) })),
      }),
    },
    action({
      method: 'put',
      path: 'jobdesk/admin/roles/:id',
      who: right,
      body: described,
      run: (call) => save(call, 'role_id'),
    }),
    {
      method: 'get',
      path: 'jobdesk/admin/positions',
      who: right,
      run: (call) => ({
        data: kindsOfPost(call.records).map(({ code, name }) => {
          return { id: code, code, name, jobdesk: wording(call, `position_id-${code}`) }
        }),
      }),
    },
    action({
      method: 'put',
      path: 'jobdesk/admin/positions/:id',
      who: right,
      body: described,
      run: (call) => save(call, 'position_id'),
    }),
  ],
  seeds: {
    cakrawala: {
      // These ids must follow the pattern that save builds, or an edit would add a second document
      // beside the seeded one.
      [kind]: () => [
        {
          id: 'role_id-role-guru',
          role_id: 'role-guru',
          description: 'Merencanakan, melaksanakan, dan menilai pembelajaran.',
          tasks: ['Menyusun perangkat ajar', 'Mengisi jurnal mengajar setiap sesi', 'Menilai hasil belajar siswa'],
        },
        {
          id: 'position_id-WALIKELAS',
          position_id: 'WALIKELAS',
          description: 'Membina siswa satu kelas dan menjadi penghubung dengan orang tua.',
          tasks: ['Memantau kehadiran harian', 'Menyelesaikan rapor kelas', 'Menghubungi orang tua bila diperlukan'],
        },
      ],
    },
  },
}
