import { QueryClientProvider } from '@tanstack/react-query'
import { render, screen } from '@testing-library/react'
import { signIn } from '@tests/app'
import { fillIn } from '@tests/screen'
import { useForm, useWatch } from 'react-hook-form'
import { expect, test } from 'vitest'

import { cache } from '@/core/cache'

import { RegionFields } from './RegionFields'

function Address() {
  const form = useForm({ defaultValues: { provinsi: 'Bali', kabupaten: '', kecamatan: '', kelurahan: '' } })
  return (
    <>
      <RegionFields form={form} />
      <output>{Object.values(useWatch({ control: form.control })).join()}</output>
    </>
  )
}

test('below a province whose regions nobody has entered, the names are typed', async () => {
  await signIn('tu@sekolah.test')
  render(<Address />, {
    wrapper: ({ children }) => <QueryClientProvider client={cache}>{children}</QueryClientProvider>,
  })
  await screen.findAllByPlaceholderText('Ketik namanya')
  await fillIn('Kabupaten / Kota', 'Badung')
  await fillIn('Kecamatan', 'Kuta')
  await fillIn('Desa / Kelurahan', 'Legian')
  expect(screen.getByRole('status').textContent).toBe('Bali,Badung,Kuta,Legian')
})
