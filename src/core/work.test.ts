/*
 * Starts a file opening, a save, a cached read and a batch of deletions for one user, then signs
 * in another while they are under way. Nothing of the first user's work may reach the second, so
 * the promises must stay unsettled, not fail.
 */
import { answerOnce, requests, signIn } from '@tests/app'
import { catchDownloads } from '@tests/files'
import toast from 'react-hot-toast'
import { expect, test, vi } from 'vitest'

import { runBatch } from './bulk'
import { cache } from './cache'
import { openFile, saveFile } from './files'
import { apiRequest, downloadFileBlob } from './request'
import { useAuthStore } from './session'

test('what is under way when its user leaves opens, saves, says and asks nothing for the next one', async () => {
  await signIn('walikelas@sekolah.test')
  const { loginAction, logout } = useAuthStore.getState()
  const downloads = catchDownloads()
  const tab = { document: { body: {} }, close: vi.fn<() => void>(), location: { replace: vi.fn<() => void>() } }
  vi.spyOn(window, 'open').mockReturnValue(tab as unknown as Window)
  const said: unknown[] = []
  // Every outcome is noted, failure too, since an error message would also reach the next user.
  const end = (how: string) => () => said.push(how)

  for (const path of ['/file', '/academic/kelas', '/academic/sekolah']) answerOnce('get', path, { delay: 60 })
  void openFile(downloadFileBlob('/file'), 'Rapor.pdf').then(end('opened'), end('failed'))
  void apiRequest('get', '/academic/kelas').then(() => saveFile(new Blob(), 'Kelas.xlsx'), end('refused'))
  void cache
    .fetchQuery({ queryKey: ['sekolah'], queryFn: () => apiRequest('get', '/academic/sekolah') })
    .then(end('read'), end('cancelled'))
  const ids = Array.from({ length: 20 }, (_, n) => `k-${n}`)
  for (const id of ids) answerOnce('delete', `/academic/kelas/${id}`, { delay: 60 })
  void runBatch(ids, (id) => apiRequest('delete', `/academic/kelas/${id}`)).then(end('counted'))
  toast.loading('Menghapus...')

  // Long enough for requests to go out, too short for the answers, which take 60 ms.
  await new Promise((resolve) => setTimeout(resolve, 20))
  logout()
  await loginAction('kurikulum@sekolah.test', 'rahasia')
  // Late answers have arrived by now and would show in `said` or `downloads`.
  await new Promise((resolve) => setTimeout(resolve, 200))
  expect(said).toEqual([])
  expect(downloads).toEqual([])
  expect(tab.close).toHaveBeenCalled()
  expect(tab.location.replace).not.toHaveBeenCalled()
  // Six of the 20 deletions were out before the logout; the other 14 are never sent.
  expect(requests('delete')).toHaveLength(6)
})
