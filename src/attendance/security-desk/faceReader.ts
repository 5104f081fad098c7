/*
 * Turns a photo into the list of numbers by which a face is recognised. The first call loads the
 * library, picks a computing backend and fills three networks with weights served with the app;
 * later calls share that result. Detection, landmarks and descriptors then run in this order, each
 * building on the one before. Failures on the way to the models, an unreadable file, and no face
 * or several faces each end in a message for the user.
 */
import landmarkList from '@vladmandic/face-api/model/face_landmark_68_model-weights_manifest.json?url'
import landmarkWeights from '@vladmandic/face-api/model/face_landmark_68_model.bin?url'
import recognitionList from '@vladmandic/face-api/model/face_recognition_model-weights_manifest.json?url'
import recognitionWeights from '@vladmandic/face-api/model/face_recognition_model.bin?url'
import detectorList from '@vladmandic/face-api/model/tiny_face_detector_model-weights_manifest.json?url'
import detectorWeights from '@vladmandic/face-api/model/tiny_face_detector_model.bin?url'

import { Failure } from '@/core/request'

/** What the package's own types leave out of the engine that it brings along. */
type Engine = {
  setBackend: (name: string) => Promise<boolean>
  io: { decodeWeights: (bytes: ArrayBuffer, list: unknown) => never }
}

/**
 * Fetch does not reject on an error status, so without the check a 404 page would be decoded as if
 * it were a model.
 */
async function read(address: string) {
  const answer = await fetch(address)
  if (!answer.ok) throw new Error(`${address}: ${answer.status}`)
  return answer
}

async function loadModels() {
  // Imported here rather than at the top, so that the library is downloaded only when a face is to
  // be read.
  const faces = await import('@vladmandic/face-api')
  const engine = faces.tf as unknown as Engine
  // Left to itself it would try one that it fetches from a foreign host.
  if (!(await engine.setBackend('webgl').catch(() => false))) await engine.setBackend('cpu')
  // Each network stands with its own manifest and weights; mixing up the rows would load the wrong
  // numbers into it.
  const models = [
    [faces.nets.tinyFaceDetector, detectorList, detectorWeights],
    [faces.nets.faceLandmark68Net, landmarkList, landmarkWeights],
    [faces.nets.faceRecognitionNet, recognitionList, recognitionWeights],
  ] as const
  await Promise.all(
    models.map(async ([net, list, weights]) => {
      // The manifest is a list of which only the first group is read; it tells the decoder how to
      // divide the bytes of the one weights file.
      const [manifest] = (await (await read(list)).json()) as { weights: unknown }[]
      net.loadFromWeightMap(engine.io.decodeWeights(await (await read(weights)).arrayBuffer(), manifest?.weights))
    }),
  )
  return faces
}

/**
 * Holds the promise, not the result, so calls made during loading wait for the same download.
 */
let loading: ReturnType<typeof loadModels> | undefined

/** Seven megabytes: loaded once, and only by those who record a face. */
const loadFaceModels = () =>
  (loading ??= loadModels().catch(() => {
    // Forgetting the failed promise lets the next call try again; kept, it would hand every later
    // call the same failure.
    loading = undefined
    throw new Failure('Model pengenal wajah gagal dimuat. Periksa koneksi lalu coba lagi.')
  }))

/** The 128 measurements of the one face in a photo. */
export async function readFace(photo: Blob) {
  const faces = await loadFaceModels()
  const picture = await faces.bufferToImage(photo).catch(() => {
    throw new Failure('Berkas ini bukan foto yang dapat dibaca.')
  })
  // The second name exists only to notice a further face; how many more there are does not matter.
  const [face, another] = await faces
    .detectAllFaces(picture, new faces.TinyFaceDetectorOptions())
    .withFaceLandmarks()
    .withFaceDescriptors()
  if (!face) throw new Failure('Wajah tidak terdeteksi. Pastikan cahaya cukup dan wajah menghadap kamera.')
  if (another) throw new Failure('Terdeteksi lebih dari satu wajah. Pastikan hanya siswa ini yang terlihat.')
  // The descriptor is a Float32Array, which JSON would write as an object with numbered keys; a
  // plain array stays a list.
  return Array.from(face.descriptor)
}
