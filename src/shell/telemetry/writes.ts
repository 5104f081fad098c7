/*
 * Reports the phone and the versions in use to the student or the teacher API. The exported
 * functions pick the kind of person, and `ping` does the rest: it checks the session, gathers the
 * versions, decides whether a report is due, sends it and remembers that. The two kinds keep their
 * memory under separate storage keys, so one does not hold back the other.
 */
import { getCurrentBundleVersion, getOrCreateDeviceUuid } from '@/core/device'
import { logger } from '@/core/logger'
import { isNativeApp } from '@/core/phone'
import type { SessionUser } from '@/core/session'
import { readSessionKey } from '@/core/storage'
import { siswaApi } from '@/students/api'
import { guruApi } from '@/teachers/api'

import { parseDeviceModelAndOs } from './rules'

const HALF_HOUR = 30 * 60 * 1000

/** Tells the school with which phone, and which versions, somebody uses the application. */
const pings = {
  siswa: {
    send: siswaApi.syncSiswaAppTelemetry,
    sentAt: 'kelvora_last_telemetry_ping',
    sentVersion: 'kelvora_last_telemetry_version',
    failed: '[Telemetry] Telemetry sync skipped or network unavailable:',
  },
  guru: {
    send: guruApi.syncGuruAppTelemetryApi,
    sentAt: 'kelvora_last_telemetry_ping_guru',
    sentVersion: 'kelvora_last_telemetry_version_guru',
    failed: '[Telemetry] Guru telemetry sync skipped or network unavailable:',
  },
}

/** Whether it was sent: from the phone app, and again only after half an hour or a new version. */
async function ping(kind: keyof typeof pings, isForced: boolean) {
  const { send, sentAt, sentVersion, failed } = pings[kind]
  // Force lets a browser report too, but does not replace the access token: without a session
  // nothing is sent.
  if (!readSessionKey('access_token') || !(isNativeApp() || isForced)) return false
  try {
    const [{ platform, app_version }, ota_version] = await Promise.all([shell(), getCurrentBundleVersion()])
    const versions = `${app_version}::${ota_version}`
    // With nothing stored, `Number(null)` is 0, a time long past, so the first report of a session
    // counts as due.
    const isRecent = Date.now() - Number(sessionStorage.getItem(sentAt)) < HALF_HOUR
    // The time lives in session storage and the versions in local storage. A new session therefore
    // reports again even with unchanged versions, and changed versions report even within the half
    // hour.
    if (!isForced && isRecent && localStorage.getItem(sentVersion) === versions) return false

    const { model, os } = parseDeviceModelAndOs()
    await send({
      is_installed: isNativeApp(),
      platform,
      app_version,
      ota_version,
      device_model: model,
      device_os: os,
      device_uuid: await getOrCreateDeviceUuid(),
    })
    // Only reached after the server has answered; a failed report is not remembered, so the next
    // call tries again.
    remember(sentAt, sentVersion, versions)
    return true
  } catch (error) {
    // A failure ends as a warning and false, so callers need not catch anything from the sending.
    logger.warn(failed, error)
    return false
  }
}

function remember(sentAt: string, sentVersion: string, versions: string) {
  try {
    sessionStorage.setItem(sentAt, String(Date.now()))
    localStorage.setItem(sentVersion, versions)
  } catch {} // full: it is sent once more than needed
}

/**
 * The plugins are loaded only inside the phone app. If the app cannot tell its version, the real
 * platform is kept beside the fallback `1.0.3`.
 */
async function shell() {
  const unknown = { platform: 'web', app_version: '1.0.3' }
  if (!isNativeApp()) return unknown
  const [{ Capacitor }, { App }] = await Promise.all([import('@capacitor/core'), import('@capacitor/app')])
  const platform = Capacitor.getPlatform()
  return App.getInfo().then(
    ({ version }) => ({ platform, app_version: version }),
    () => ({ ...unknown, platform }),
  )
}

export const sendStudentAppTelemetryPing = (force = false) => ping('siswa', force)
export const sendGuruAppTelemetryPing = (force = false) => ping('guru', force)

/** Students and teachers, by the user's role or record. Nobody else is counted. */
export async function sendUniversalAppTelemetryPing(user: SessionUser | null | undefined, force = false) {
  // The student's role is looked at first, so it wins even if the user also carries a teacher's
  // record.
  if (user?.role.name === 'SISWA') return sendStudentAppTelemetryPing(force)
  const isTeacher = user && (user.role.name === 'GURU' || user.guru_profile || user.guru_id || user.Guru)
  return isTeacher ? sendGuruAppTelemetryPing(force) : false
}
