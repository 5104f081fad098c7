// The attendance service, bound to each of the two programmes. Reports name the kind as it is printed.
import {
  getKegiatanGuardStatus,
  getKegiatanLaporanKelas,
  getKegiatanLaporanTim,
  getKegiatanPendamping,
  getKegiatanSesiHariIni,
  getKegiatanStats,
  tapKegiatan,
  type KegiatanParams,
} from './unifiedKegiatanApi'

/**
 * The shape that the service's reads share, so that one wrapper can bind the kind for each of
 * them.
 */
type Read<Answer> = (params: KegiatanParams) => Promise<Answer>
export type Mark = Omit<Parameters<typeof tapKegiatan>[0], 'jenis_kegiatan'>

/**
 * The kind is spread in last, so it wins over a jenis_kegiatan in the caller's params. The default
 * lets a read be called with no argument, as the guard query does.
 */
const ofKind =
  <Answer>(jenis_kegiatan: string, read: Read<Answer>) =>
  (params: KegiatanParams = {}) =>
    read({ ...params, jenis_kegiatan })

/** Schools spell the prayer in two ways. Where the first finds nothing, the second has the last word. */
const inEitherSpelling =
  <Answer>(read: Read<Answer>, isFound: (answer: Answer) => boolean) =>
  async (params: KegiatanParams = {}) => {
    // Only an answer that isFound turns down leads to a second request. A failed first read
    // rejects here, and the other spelling is not tried.
    const answer = await ofKind('DUHA', read)(params)
    return isFound(answer) ? answer : ofKind('DHUHA', read)(params)
  }

/**
 * An inactive status counts as not found, since the active schedule may stand under the other
 * spelling.
 */
export const getDhuhaGuardStatus = inEitherSpelling(getKegiatanGuardStatus, ({ is_active }) => is_active)
export const getDhuhaSesiHariIni = inEitherSpelling(getKegiatanSesiHariIni, (meeting) => !!meeting)
export const getDhuhaPendamping = inEitherSpelling(getKegiatanPendamping, ({ rows }) => rows.length > 0)
/**
 * An empty trend decides alone, whatever other figures the first answer holds.
 */
export const getDhuhaStats = inEitherSpelling(getKegiatanStats, ({ trend }) => trend.length > 0)
/**
 * The reports take the printed name of the kind, so they are asked once, without a second
 * spelling.
 */
export const getDhuhaLaporanTim = ofKind('Pembiasaan Dhuha', getKegiatanLaporanTim)
export const getDhuhaLaporanKelas = ofKind('Pembiasaan Dhuha', getKegiatanLaporanKelas)
/**
 * A tap is a write and goes out once, under this spelling, also where the reads found their answer
 * under the other.
 */
export const tapDhuha = (mark: Mark) => tapKegiatan({ ...mark, jenis_kegiatan: 'DUHA' })

export const getKetarunaanGuardStatus = ofKind('KETARUNAAN', getKegiatanGuardStatus)
export const getKetarunaanSesiHariIni = ofKind('KETARUNAAN', getKegiatanSesiHariIni)
export const getKetarunaanPendamping = ofKind('KETARUNAAN', getKegiatanPendamping)
export const getKetarunaanStats = ofKind('KETARUNAAN', getKegiatanStats)
export const getKetarunaanLaporanTim = ofKind('Ketarunaan', getKegiatanLaporanTim)
export const getKetarunaanLaporanKelas = ofKind('Ketarunaan', getKegiatanLaporanKelas)
export const tapKetarunaan = (mark: Mark) => tapKegiatan({ ...mark, jenis_kegiatan: 'KETARUNAAN' })

/** Who came to a club's practice. */
export const getEskulLaporanKelas = ofKind('ESKUL', getKegiatanLaporanKelas)

/**
 * Both programmes carry the same keys, so the queries can pick a read with programmeApi[of] and
 * need no case for each programme.
 */
export const programmeApi = {
  dhuha: {
    guard: getDhuhaGuardStatus,
    meeting: getDhuhaSesiHariIni,
    companions: getDhuhaPendamping,
    stats: getDhuhaStats,
    teamReport: getDhuhaLaporanTim,
    classReport: getDhuhaLaporanKelas,
    tap: tapDhuha,
  },
  cadet: {
    guard: getKetarunaanGuardStatus,
    meeting: getKetarunaanSesiHariIni,
    companions: getKetarunaanPendamping,
    stats: getKetarunaanStats,
    teamReport: getKetarunaanLaporanTim,
    classReport: getKetarunaanLaporanKelas,
    tap: tapKetarunaan,
  },
}

export * from './unifiedKegiatanApi'
