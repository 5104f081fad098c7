/*
 * Checks the pure rules of backups, settings, support and tunnels without opening a page. Most
 * tests put several inputs through one function and compare the list of results, so the order of
 * inputs and expectations must match.
 */
import { expect, test } from 'vitest'

import {
  backupSize,
  cloneDefaults,
  cloneProblem,
  getReplicaSyncStatus,
  migrationFileName,
} from '@/platform/backups/rules'
import { anotherPreset, daysUntilDeletion, matchThemePreset } from '@/platform/settings/rules'
import { normalizeTicket, type RawTicket } from '@/platform/support/rules'
import { lineKind, publicHost, setupProblem, verdictOf } from '@/platform/tunnel/rules'

/**
 * The key lies in another folder than the path under test, so it matches by file name alone.
 */
const holds = { enabled: true, status: 'ONLINE', keys: ['other/a.kelvora'] }

// In the third case tier 3 still lists the file, but as it is not online it does not count:
// primary and tier 2 make 2 of 3.
test.each([
  [{}, 'Mesin 1 (Primer)', 'PRIMARY_STANDALONE', 'MinIO Primer (Mesin 1)'],
  [{ replica: { ...holds, keys: [] } }, '1/2 Sync', 'PARTIALLY_SYNCED', '• Tier 2 (Belum Sync)'],
  [{ tier2: holds, tier3: { ...holds, status: 'DOWN' } }, '2/3 Sync', 'REPLICA_OFFLINE', '• Tier 3 (Offline)'],
  [{ tier3: holds }, '2/2 Sync (HA)', 'HA_SYNCED', '• Tier 3 (Cloud): Cloudflare R2'],
  [{ tier2: holds, tier3: holds }, '3/3 Sync (HA Max)', 'HA_SYNCED', '• Tier 2 (LAN): Mesin 2'],
])('the copies of a bundle under %j read "%s"', (status, label, type, line) => {
  expect(getReplicaSyncStatus('s3://bucket/school/a.kelvora', status)).toEqual({
    label,
    type,
    tooltip: expect.stringContaining(line),
  })
})

test('sizes, file names and the names of a clone', () => {
  // The limit itself still reads in KB, one byte more in MB, and an unreadable size as 0.
  expect([1_048_576, '1048577', 'x'].map(backupSize)).toEqual(['1.024,0 KB', '1,00 MB', '0,0 KB'])
  expect(migrationFileName('SMK Negeri 1')).toMatch(/^kelvora_migration_smk_negeri_1_\d{4}-\d\d-\d\d\.kelvora$/)
  expect([{ subdomain: 'Smk.Satu' }, {}].map((source) => cloneDefaults(source).subdomain)).toEqual([
    'smksatu-demo',
    'tenant-demo',
  ])
  // Equal to the source once trimmed and lower-cased.
  expect(cloneProblem({ subdomain: ' Asal', name: 'A' }, 'asal')).toContain('harus berbeda')
  // Refused for its leading hyphen.
  expect(cloneProblem({ subdomain: '-demo', name: 'A' })).toContain('Harap lengkapi')
})

test('themes match in all three colours, and deletion counts whole days', () => {
  // Mixed case on purpose: the colours must match regardless of it.
  const blue = { primary_color: '#2563eb', secondary_color: '#1D4ED8', accent_color: '#3B82F6' }
  expect([blue, { ...blue, accent_color: '#a855f7' }].map(matchThemePreset)).toEqual(['royal-blue', undefined])
  // Repeated a hundred times, as a single draw could miss the current preset by chance.
  expect(Array.from({ length: 100 }, () => anotherPreset(blue).id)).not.toContain('royal-blue')
  const ago = (hours: number) => new Date(Date.now() - hours * 3_600_000).toISOString()
  // A day begun counts as whole, and neither a time long past nor a missing one goes below 0.
  expect([ago(29 * 24 + 1), ago(31 * 24), null].map(daysUntilDeletion)).toEqual([1, 0, 0])
})

// In the last case the reply is the agent's latest message, "2", not the later one without a
// sender.
test.each<[RawTicket, object]>([
  [
    { id: 'serverticket', priority: 'high', status: 'closed' },
    { nomorTiket: 'TCK-SERVERTI', prioritas: 'URGENT', status: 'RESOLVED' },
  ],
  [
    { id: 'a1b2', priority: 'MEDIUM', status: 'ANSWERED' },
    { nomorTiket: 'TCK-a1b2', prioritas: 'PENTING', status: 'IN_PROGRESS' },
  ],
  [
    { messages: [{ sender: 'agent', message: '1' }, { sender: 'agent', message: '2' }, { message: '3' }] },
    { adminReply: '2' },
  ],
])('the ticket %j is read as %j', (raw, ticket) => {
  expect(normalizeTicket(raw)).toMatchObject(ticket)
})

test('a tunnel’s host, its form and its diagnosis', () => {
  expect(['smk', 'app.smk.id', ''].map(publicHost)).toEqual(['smk.tunnel.kelvora.test', 'app.smk.id', undefined])
  // Ports run from 1 to 65,535, so the first two lie just outside.
  const problems = [0, 65_536, NaN, 443].map((local_port) => !!setupProblem({ local_port, app_name: 'SMK' }))
  expect(problems).toEqual([true, true, true, false])
  // A cross among the details outweighs both `success: true` and a tick on the same line.
  const results = [
    { success: false },
    { success: true, details: ['✅ ❌'] },
    { success: true, details: ['⚠️'] },
    { success: true },
  ]
  expect(results.map(verdictOf)).toEqual(['failure', 'failure', 'warning', 'healthy'])
  // For a single line the leading sign decides, so the same text that fails a verdict reads as
  // passed here.
  expect(['1️⃣ ❌', '✅ ❌'].map(lineKind)).toEqual(['heading', 'passed'])
})
