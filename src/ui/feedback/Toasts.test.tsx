/*
 * Enters a lasting toast with one kind of pointer, raises a success toast, and compares whether
 * that one is still on screen after seven seconds of fake time with the flag of its row.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import toast from 'react-hot-toast'
import { afterEach, expect, test, vi } from 'vitest'

import { Toasts } from './Toasts'

afterEach(() => {
  cleanup()
  // Toasts live in a store outside React, so unmounting alone would hand them to the next case.
  toast.remove()
  vi.useRealTimers()
})

test.each([
  ['touch', false],
  ['mouse', true],
])('a toast is entered by %s: later ones stay (%s)', (pointerType, stays) => {
  vi.useFakeTimers()
  render(<Toasts />)
  act(() => void toast.custom(<button>Pengingat</button>, { duration: Infinity }))
  fireEvent.pointerOver(screen.getByText('Pengingat'), { pointerType })
  fireEvent.mouseOver(screen.getByText('Pengingat')) // browsers send it after a tap, too
  act(() => void toast.success('Tersimpan'))
  act(() => void vi.advanceTimersByTime(5000))
  act(() => void vi.advanceTimersByTime(2000))
  expect(!!screen.queryByText('Tersimpan')).toBe(stays)
})
