import { SocketService } from '@/core/socket'

/** All that calls and meetings need of the world. Tests pass their own. */
export type Platform = {
  channel: Pick<typeof SocketService, 'subscribe' | 'unsubscribe' | 'emit'>
  capture: (wanted: MediaStreamConstraints) => Promise<MediaStream>
  captureScreen: () => Promise<MediaStream>
  connect: (setup: RTCConfiguration) => RTCPeerConnection
  streamOf: (tracks: MediaStreamTrack[]) => MediaStream
}

/** Browsers keep cameras and microphones from a page that came by plain http. */
function devices() {
  if (!navigator.mediaDevices) throw new Error('Halaman ini harus dibuka melalui https.')
  return navigator.mediaDevices
}

export const browser: Platform = {
  channel: SocketService,
  capture: async (wanted) => devices().getUserMedia(wanted),
  captureScreen: async () => devices().getDisplayMedia({ video: true }),
  connect: (setup) => new RTCPeerConnection(setup),
  streamOf: (tracks) => new MediaStream(tracks),
}

/** Hears these events until what it returns is called. */
export function listen(channel: Platform['channel'], handlers: Record<string, (payload: never) => unknown>) {
  const entries = Object.entries(handlers)
  for (const [event, handler] of entries) channel.subscribe(event, handler)
  return () => {
    for (const [event, handler] of entries) channel.unsubscribe(event, handler)
  }
}

export function stopTracks(stream?: MediaStream) {
  for (const track of stream?.getTracks() ?? []) track.stop()
}

export const messageOf = (error: unknown) => (error as Partial<Error> | undefined)?.message ?? String(error)

/** For a step whose failure changes nothing for the user. */
export const ignore = () => {}
