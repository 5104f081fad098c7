import { logger } from '@/core/logger'
import { isNativeApp } from '@/core/phone'
import { getServerOrigin } from '@/core/server'

type Answer = { success?: boolean; data?: { iceServers?: RTCIceServer[]; coturnEnabled?: boolean } }

/** The servers that help peers find each other, if the school names any. It is asked without the session. */
export async function getIceServers() {
  try {
    const origin = isNativeApp() ? getServerOrigin() : location.origin
    const { success, data } = (await (await fetch(`${origin}/api/v1/communication/ice-servers`)).json()) as Answer
    if (!success || !data?.iceServers?.length) return undefined
    const relay = data.coturnEnabled ? 'ON' : 'OFF'
    logger.info(`[ICE Config] Loaded ${data.iceServers.length} ICE server definitions (Coturn: ${relay})`)
    return data.iceServers
  } catch {
    logger.info('[ICE Config] Using the default STUN servers')
    return undefined
  }
}
