/*
 * Finds a user by search and shows the rights that result from role and posts. The search text,
 * the choice in the form and the submitted user are kept apart: typing only changes the options,
 * and submitting copies the choice into the state that drives the rights query. Once that query
 * has data, Rights joins the returned ids with the permission catalogue to get descriptions and
 * groups.
 */
import { useQuery } from '@tanstack/react-query'
import { UserSearch } from 'lucide-react'
import { useMemo, useState } from 'react'
import { z } from 'zod'

import { AppButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { Field } from '@/ui/form/Field'
import { useRecordForm } from '@/ui/form/FormModal'
import { Card } from '@/ui/frame/Page'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { groupPermissionCatalog } from './permissions'
import { permissionsQuery, userQueries } from './queries'
import { accountKey, type EffectiveCapabilities as Capabilities } from './rules'

/**
 * The form starts with an empty userId, so submitting without a choice fails here and does not
 * reach the rights query.
 */
const schema = z.object({ userId: z.string().min(1, 'User ID wajib diisi') })

/** What one user may do in the end, by role and posts together. */
export function EffectiveCapabilities() {
  const [search, setSearch] = useState('')
  // Undefined until the first valid submit, which is what keeps the hint on screen. Picking
  // another user in the select leaves the displayed rights alone until the form is submitted
  // again.
  const [userId, setUserId] = useState<string>()
  // Asks for one page of 20 users at most, so somebody who is not among the options has to be
  // found by a narrower search.
  const found = useQuery(userQueries.list({ search, role: '', status: '', tenant: '', page: 1, limit: 20 }))
  // Hooks cannot be called conditionally, so this one also runs before a user is submitted and is
  // then given undefined.
  const rights = useQuery(userQueries.capabilities(userId))
  const form = useRecordForm({ schema, blank: { userId: '' }, save: (values) => setUserId(values.userId) })
  return (
    <Card>
      <form
        noValidate
        className="flex flex-wrap items-start gap-2 border-b px-gutter py-3 lg:px-3"
        onSubmit={form.submit}
      >
        <div className="w-96 max-w-full">
          <Field form={form} name="userId" label="Pengguna">
            {(control) => (
              <SearchableSelect
                {...control}
                placeholder="Cari nama, email, atau NIP..."
                emptyMessage="Pengguna tidak ditemukan."
                options={found.data?.rows.map((user) => ({
                  value: accountKey(user),
                  label: user.full_name || user.email,
                  rightBadge: user.role,
                }))}
                isLoading={found.isFetching}
                isError={found.isError}
                refetch={found.refetch}
                onSearch={setSearch}
              />
            )}
          </Field>
        </div>
        <AppButton type="submit" className="mt-5.5" isLoading={rights.isFetching}>
          Periksa Hak Akses
        </AppButton>
      </form>
      {!userId && (
        <Notice
          icon={UserSearch}
          title="Pilih pengguna"
          text="Hak akses gabungan dari role dan jabatannya ditampilkan di sini."
        />
      )}
      {userId && !rights.data && <Reading query={rights} name="Hak akses" />}
      {rights.data && <Rights {...rights.data} />}
    </Card>
  )
}

/**
 * The number shown beside the name comes from the capabilities themselves, so it does not depend
 * on the catalogue having loaded.
 */
function Rights({ full_name, role, positions, capabilities }: Capabilities) {
  const catalog = useQuery(permissionsQuery())
  // An id that the catalogue does not know is kept as a bare `{ id }` rather than dropped. With
  // capabilities ['a', 'b'] and a catalogue that holds only 'a', the groups are built from the
  // full entry for 'a' and `{ id: 'b' }`, and 'b' is displayed by its id. The same happens to all
  // ids while the catalogue is still loading, since the map is then empty.
  const groups = useMemo(() => {
    const known = new Map(catalog.data?.map((permission) => [permission.id, permission]))
    return groupPermissionCatalog(capabilities.map((id) => known.get(id) ?? { id }))
  }, [catalog.data, capabilities])
  return (
    <div className="grid gap-3 px-gutter py-3 lg:px-3">
      <p className="flex flex-wrap items-center gap-2">
        <strong className="font-semibold">{full_name}</strong>
        <Badge>{role}</Badge>
        {positions.map(({ id, name }) => (
          <Badge key={id} variant="info">
            {name}
          </Badge>
        ))}
        <span className="text-muted">{capabilities.length} hak akses</span>
      </p>
      <dl className="grid gap-x-6 gap-y-3 text-sm sm:grid-cols-2 xl:grid-cols-3">
        {groups.map((group) => (
          <div key={group.name}>
            <dt className="font-medium">{group.name}</dt>
            {group.permissions.map(({ id, description }) => (
              <dd key={id} className="text-muted" title={id}>
                {description || id}
              </dd>
            ))}
          </div>
        ))}
      </dl>
    </div>
  )
}
