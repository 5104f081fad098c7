/*
 * Mounts the meeting window for signed-in accounts and checks what its chat, its seats and its
 * minutes hold. The window tests work through visible texts and wait for each answer to arrive,
 * while the last one calls the chat functions directly on a fixed clock.
 */
import { cleanup, render, screen } from '@testing-library/react'
import { hearColleagues, openNewSchool, signIn } from '@tests/app'
import { WithChannel } from '@tests/dialog'
import { fillIn, press } from '@tests/screen'
import { expect, onTestFinished, test, vi } from 'vitest'

import { useAuthStore } from '@/core/session'

import { greeting, minutesFile, withHistory } from './chat'
import VirtualMeetingModal from './VirtualMeetingModal'

test('the talk of a room is in its minutes, and not in the next room', async () => {
  await signIn('guru@sekolah.test')
  const room = (roomId: string) => <VirtualMeetingModal roomId={roomId} onClose={() => {}} />
  const { rerender } = render(room('satu'), { wrapper: WithChannel })
  await hearColleagues()
  await press('Keamanan')
  await screen.findByText('Pengaturan ini belum berlaku.')
  await press('Chat')
  await screen.findByText('Tersimpan di database sekolah.')
  await fillIn('Pesan rapat', '  Selamat pagi {Enter}')
  await screen.findByText('📥 Notulen')

  // Only the prop changes, so React keeps the mounted window: talk held in its state would carry
  // over unless it is tied to the room.
  rerender(room('dua'))
  await press('Chat')
  // The count of 0 is awaited first, because queryByText does not wait and would also pass on a
  // chat that is still loading.
  await screen.findByText('💬 Chat Rapat (0)')
  expect(screen.queryByText('Selamat pagi')).toBeNull()
})

test('whoever goes to another page has left the room', async () => {
  const seats = openNewSchool().store.of('cakrawala')
  await useAuthStore.getState().loginAction('guru@sekolah.test', 'rahasia')
  const { rerender } = render(<VirtualMeetingModal roomId="satu" onClose={() => {}} />, { wrapper: WithChannel })
  await expect.poll(() => seats.find('meeting/seat')).toMatchObject([{ left_at: null }])
  // Replacing the element unmounts the window without onClose, so leaving has to follow from the
  // unmount itself.
  rerender(<p>Halaman lain</p>)
  await expect.poll(() => seats.find('meeting/seat')).toMatchObject([{ left_at: expect.any(Number) }])
})

test('who comes last reads what the others have said, each under their own name', async () => {
  await signIn('walikelas@sekolah.test')
  const names = []
  for (const account of ['walikelas', 'kurikulum', 'guru']) {
    await useAuthStore.getState().loginAction(`${account}@sekolah.test`, 'rahasia')
    names.push(useAuthStore.getState().user!.full_name)
    // Without this the former user's window would stay on the page and each label would be found
    // twice.
    cleanup()
    render(<VirtualMeetingModal roomId="satu" onClose={() => {}} />, { wrapper: WithChannel })
    await hearColleagues()
    await press('Chat')
    await fillIn('Pesan rapat', `Salam dari ${account}{Enter}`)
    await screen.findByText(`Salam dari ${account}`)
  }
  const lines = screen.getAllByText(/^Salam dari/).map((text) => text.previousSibling!.firstChild!.textContent)
  expect(lines).toEqual(names)
})

test('the minutes carry the school’s date, and a repeated line once', () => {
  // 23:30 UTC on the 18th is 06.30 on the 19th at UTC+7, so a date taken in UTC would fail here.
  vi.setSystemTime('2026-12-18T23:30:00Z')
  onTestFinished(() => void vi.useRealTimers())
  const line = { sender_id: 'a', sender_name: 'Siti', sender_role: { name: 'GURU' }, message: 'Setuju' }
  const chat = withHistory([greeting('Rapat')], [line, line, { message: 'Baik' }])
  const { name, text } = minutesFile(
    { roomId: 'r', roomTitle: 'Rapat', user: null, seconds: 75, participants: [], chat },
    false,
  )
  expect(name).toBe('Notulen-Rapat-r-2026-12-19.txt')
  expect(text).toContain(
    'Tanggal       : Sabtu, 19 Desember 2026\nPenyelenggara : Host\nDurasi Rapat  : 1 menit 15 detik',
  )
  expect(text.split('=\n\n')[1]).toBe('[06.30] Siti (Guru):\nSetuju\n\n[06.30] Peserta Rapat (Peserta):\nBaik\n')
})
