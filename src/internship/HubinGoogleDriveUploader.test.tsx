/*
 * Drives the uploader inside a dialog to check when removing a photo sends a delete request. A
 * link that came from outside is merely let go, while one uploaded a moment ago is deleted on the
 * server.
 */
import { screen, waitFor } from '@testing-library/react'
import { answerOnce, requests, signIn } from '@tests/app'
import { showDialog } from '@tests/dialog'
import { gone, pressLabel, user } from '@tests/screen'
import { useState } from 'react'
import { expect, test } from 'vitest'

import { HubinGoogleDriveUploader } from './HubinGoogleDriveUploader'

/**
 * Holds the link as an owning form would, so that an upload or a removal returns to the uploader
 * as its new value.
 */
function Form() {
  const [photo, setPhoto] = useState('/file/d/bersama/view')
  return <HubinGoogleDriveUploader value={photo} onChange={setPhoto} />
}

test('only a photo that no record holds yet is deleted from the storage', async () => {
  await signIn('pembimbing@sekolah.test')
  showDialog(<Form />)
  await pressLabel('Hapus foto')
  await gone('Lihat Foto')
  // Checked only once the photo has gone, since an empty list before that would prove nothing.
  expect(requests('delete')).toEqual([])

  answerOnce('post', '/hubin/upload', { body: { success: true, data: { url: '/file/d/baru/view' } } })
  await user.upload(screen.getByLabelText('Foto Bukti Kegiatan'), new File(['x'], 'baru.png', { type: 'image/png' }))
  await pressLabel('Hapus foto')
  await waitFor(() =>
    expect(requests('delete', '/hubin/upload')).toMatchObject([{ body: { url: '/file/d/baru/view' } }]),
  )
})
