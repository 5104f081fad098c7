import { cleanup } from '@testing-library/react'
import { afterAll } from 'vitest'

// Files share one page: the next begins with an empty one.
afterAll(cleanup)
