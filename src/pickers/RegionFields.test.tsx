/*
 * Checks what the region fields do when there is nothing to pick from. A list that is empty or not
 * found turns the fields into typed ones, while a failed request offers another try. The answers
 * are replaced before the form is rendered, because rendering sends the requests.
 */
import { QueryClientProvider } from '@tanstack/react-query'
import { render, screen } from '@testing-library/react'
import { answerOnce, signIn } from '@tests/app'
import { fillIn, press, pressLabel } from '@tests/screen'
import { useForm, useWatch } from 'react-hook-form'
import { expect, test } from 'vitest'

import { cache } from '@/core/cache'

import { RegionFields } from './RegionFields'

/**
 * The province is filled in from the start, so its regencies are wanted at once. An `output` has
 * the role `status`, by which the test reads the four values.
 */
function Address() {
  const form = useForm({ defaultValues: { provinsi: 'Bali', kabupaten: '', kecamatan: '', kelurahan: '' } })
  return (
    <>
      <RegionFields form={form} />
      <output>{Object.values(useWatch({ control: form.control })).join()}</output>
    </>
  )
}

function show() {
  render(<Address />, {
    wrapper: ({ children }) => <QueryClientProvider client={cache}>{children}</QueryClientProvider>,
  })
}

test.each([{ body: { success: true, data: [] } }, { status: 404 }])(
  'where a province has no list of regions, as in %j, the names are typed',
  async (regencies) => {
    await signIn('tu@sekolah.test')
    answerOnce('get', '/reference/wilayah', regencies)
    show()
    await screen.findAllByPlaceholderText('Ketik namanya')
    await fillIn('Kabupaten / Kota', 'Badung')
    await fillIn('Kecamatan', 'Kuta')
    await fillIn('Desa / Kelurahan', 'Legian')
    expect(screen.getByRole('status').textContent).toBe('Bali,Badung,Kuta,Legian')
  },
)

test('regions that could not be read can be read again', async () => {
  await signIn('tu@sekolah.test')
  // The regencies are asked for twice, and the provinces once.
  for (const status of [503, 503, 503]) answerOnce('get', '/reference/wilayah', { status })
  show()
  await pressLabel('Kabupaten / Kota')
  await press('Coba lagi')
  // The typed field shows that the second reading got through: after another error the select
  // would have stayed.
  expect(await screen.findByPlaceholderText('Ketik namanya')).toBeTruthy()
})
