/*
 * Runs a plain HTTP server as the school and a Vite preview with the proxy in front, then sends
 * real requests through both. The server answers with the host header and address it received, so
 * one string shows what the proxy changed and what it kept.
 */
import { once } from 'node:events'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'

import { preview } from 'vite'
import { expect, onTestFinished, test } from 'vitest'

import { realSchool } from './school.ts'

test("requests, files and events reach a school's own server under its own name", async () => {
  const school = createServer(({ url, headers }, response) => response.end(`${String(headers['x-tenant-host'])}${url}`))
  await once(school.listen(0, '127.0.0.1'), 'listening')
  const plugins = [realSchool(`http://127.0.0.1:${(school.address() as AddressInfo).port}/`)]
  const site = await preview({ configFile: false, plugins, build: { outDir: 'public' }, preview: { port: 0 } })
  onTestFinished(async () => {
    await site.close()
    school.close()
  })

  for (const path of ['/api/auth/me?a=1', '/kelvora-storage/a.png', '/socket.io/?EIO=4']) {
    // The page's own `page` must be gone on arrival: the proxy replaces it with the school's host
    // name.
    const answer = await fetch(new URL(path, site.resolvedUrls!.local[0]), { headers: { 'X-Tenant-Host': 'page' } })
    expect(await answer.text()).toBe(`127.0.0.1${path}`)
  }
  expect(() => realSchool('sekolah.example')).toThrow('SCHOOL_SERVER must be an address')
})
