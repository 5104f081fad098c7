/*
 * Holds the requests of the public school portal, both the visitors' questions and the staff's
 * writes. Visitors' requests go through ask, which turns a refusal under status 200 into an answer
 * without data; writes go through manage straight to call, so there a refusal stays an error. Both
 * build the path from separately encoded steps and log failures in call. On top of these,
 * loadPortal and loadArticle gather what a whole page needs.
 */
import type { Method, RequestOptions } from '@/core/client'
import { logger } from '@/core/logger'
import { present } from '@/core/records'
import { apiRequest, Failure, isRefusal, type Envelope } from '@/core/request'

import type * as Portal from './rules'

type Params = RequestOptions['params']

/** One step of a path, whatever a visitor has put into it. Browsers would follow the dots, encoded or not. */
function step(value: string) {
  // encodeURIComponent leaves dots as they are, so these values need their own check, and an empty
  // one would leave a gap in the path. The refusal is thrown before a request is made. Its status
  // 404 keeps ask from turning it into an empty answer, so the caller sees an error.
  if (['', '.', '..'].includes(value)) throw new Failure('', { isRefusal: true, status: 404 })
  return encodeURIComponent(value)
}

/**
 * The name serves only the log. Steps are encoded one by one and then joined, so a slash inside a
 * value cannot add a step: 421.5/082 becomes 421.5%2F082.
 */
async function call<T>(name: string, method: Method, steps: string[], options?: RequestOptions) {
  try {
    return await apiRequest<T>(method, `/public/portal/${steps.map(step).join('/')}`, options)
  } catch (error) {
    // This also logs the refusals that ask goes on to turn into plain answers. The error is thrown
    // again because callers decide by its kind and status.
    logger.error(`publicPortalApi.${name}`, error)
    throw error
  }
}

/** For visitors, a "no" under status 200 is an answer without data. */
async function ask<T>(
  name: string,
  method: Method,
  steps: string[],
  options?: RequestOptions,
): Promise<Envelope<T | null>> {
  try {
    // A school of this name would be asked with the staff's token.
    if (steps[0] === 'manage') throw new Failure('', { isRefusal: true, status: 404 })
    return await call<T>(name, method, steps, options)
  } catch (error) {
    // Only a refusal under status 200 becomes null data, with the server's message kept. Other
    // refusals and connection errors still reject, so callers must handle both.
    if (isRefusal(error) && error.status === 200) return { success: false, data: null, message: error.message }
    throw error
  }
}

/**
 * Makes a getter in two stages: name and path are fixed here, slug and params come with the call.
 * For slug abc, getStaff asks for /public/portal/abc/staff.
 */
const read =
  <T>(name: string, path: string) =>
  (slug: string, params?: Params) =>
    ask<T>(name, 'get', [slug, path], { params })

/** Only the platform's staff name the school that they write for. */
const manage = (name: string, method: Method, steps: string[], data: unknown, tenant_id?: string) =>
  call<unknown>(name, method, ['manage', ...steps], { data, params: { tenant_id } })

export const publicPortalApi = {
  getProfile: read<Portal.PortalProfile>('getProfile', 'profile'),
  getEcosystem: read<Portal.PortalPosition[]>('getEcosystem', 'ecosystem'),
  getLivePulse: read<Portal.LivePulse>('getLivePulse', 'live-pulse'),
  getCalendarAndEkskul: read<Portal.PortalCalendar>('getCalendarAndEkskul', 'calendar-ekskul'),
  getCurriculumAndP5: read<Portal.PortalCurriculum>('getCurriculumAndP5', 'curriculum-p5'),
  // Without kelasId no class is named; loadPortal asks this way for the schedule that the page
  // starts with.
  getClassSchedule: (slug: string, kelasId?: string) =>
    read<Portal.PortalSchedule>('getClassSchedule', 'class-schedule')(slug, { kelas_id: kelasId }),
  getPublicDocuments: read<Portal.PublicDocument[]>('getPublicDocuments', 'ppid-docs'),
  getStaff: read<Portal.PortalStaff[]>('getStaff', 'staff'),
  getPrograms: read<Portal.PortalMajor[]>('getPrograms', 'programs'),
  getAchievements: (slug: string, limit = 12) =>
    read<Portal.PortalAchievement[]>('getAchievements', 'achievements')(slug, { limit }),
  getHubin: read<Portal.PortalHubin>('getHubin', 'hubin'),
  getFacilities: read<Portal.PortalFacility[]>('getFacilities', 'facilities'),
  getArticles: read<Portal.PortalArticle[]>('getArticles', 'articles'),
  getArticleDetail: (slug: string, articleSlug: string) =>
    ask<Portal.PortalArticle>('getArticleDetail', 'get', [slug, 'articles', articleSlug]),

  verifyDocument: (slug: string, kind: Portal.DocumentKind, code: string) =>
    ask<Portal.VerifiedDocument>('verifyDocument', 'get', [slug, 'verify', kind, code]),
  trackTicket: (slug: string, code: string) =>
    ask<Portal.PortalTicket>('trackTicket', 'get', [slug, 'track-ticket', code]),
  // The nisn travels in the body, so it does not appear in the address. This is the only request
  // here marked repeatable; the two submit requests are not.
  checkGraduation: (slug: string, nisn: string) =>
    ask<Portal.GraduationResult>('checkGraduation', 'post', [slug, 'graduation-check'], {
      data: { nisn },
      repeatable: true,
    }),
  submitGuestBook: (slug: string, data: Portal.GuestEntry) =>
    ask<Portal.Receipt>('submitGuestBook', 'post', [slug, 'guestbook'], { data }),
  submitAspirasi: (slug: string, data: Portal.Aspiration) =>
    ask<Portal.Receipt>('submitAspirasi', 'post', [slug, 'aspirasi'], { data }),

  saveWebConfig: (config: object, tenantId?: string) => manage('saveWebConfig', 'post', ['config'], config, tenantId),
  createArticle: (article: Portal.ArticleFields, tenantId?: string) =>
    manage('createArticle', 'post', ['articles'], article, tenantId),
  updateArticle: (id: string, article: Portal.ArticleFields, tenantId?: string) =>
    manage('updateArticle', 'put', ['articles', id], article, tenantId),
  deleteArticle: (id: string, tenantId?: string) =>
    manage('deleteArticle', 'delete', ['articles', id], undefined, tenantId),
}

/** The answer's data, for those to whom an answer without any is a failure. */
export async function dataOf<T>(asking: Promise<Envelope<T | null>>) {
  const { data, message = '' } = await asking
  // Status 200 matches the refusals that ask had turned into null, so callers can treat both as a
  // refusal through isRefusal. An empty list passes, since only falsy data is refused.
  if (!data) throw new Failure(message, { isRefusal: true, status: 200 })
  return data
}

/** All that the portal's page shows, asked for at once. */
export async function loadPortal(slug: string) {
  const api = publicPortalApi
  // One failing needed request makes the whole load fail. It may still give null, when the server
  // answered without data.
  const needed = async <T>(asking: Promise<Envelope<T>>) => (await asking).data
  // A failure here becomes null, so the rest of the page can still load.
  const optional = <T>(asking: Promise<Envelope<T>>) => needed(asking).catch(() => null)
  // These names are matched to the requests below by position alone, so a new request must be
  // added at the same place in both lists.
  const [
    profile,
    pulse,
    calendar,
    curriculum,
    schedule,
    documents,
    positions,
    majors,
    staff,
    achievements,
    hubin,
    facilities,
    articles,
  ] = await Promise.all([
    needed(api.getProfile(slug)),
    optional(api.getLivePulse(slug)),
    optional(api.getCalendarAndEkskul(slug)),
    optional(api.getCurriculumAndP5(slug)),
    optional(api.getClassSchedule(slug)),
    optional(api.getPublicDocuments(slug)),
    optional(api.getEcosystem(slug)),
    needed(api.getPrograms(slug)),
    needed(api.getStaff(slug)),
    needed(api.getAchievements(slug, 6)),
    needed(api.getHubin(slug)),
    needed(api.getFacilities(slug)),
    needed(api.getArticles(slug, { limit: 6 })),
  ]).catch((error: unknown) => {
    logger.error('Failed to load public portal data:', error)
    throw error
  })
  // Lists, calendar and hubin get empty values in place of null, so the page can go through them
  // directly. The profile, pulse, curriculum and schedule may still be null and have to be
  // checked.
  return {
    profile,
    pulse,
    curriculum: curriculum && present(curriculum),
    schedule: schedule && present(schedule),
    calendar: calendar ?? { tahun_ajaran: '', calendar: [], ekskul: [] },
    hubin: hubin ?? { mitra: [], lowongan: [], tefa_projects: [] },
    documents: documents ?? [],
    positions: positions ?? [],
    majors: majors ?? [],
    staff: staff ?? [],
    achievements: achievements ?? [],
    facilities: facilities ?? [],
    articles: articles ?? [],
  }
}

export async function loadArticle(slug: string, articleSlug: string) {
  // Both requests run at once and either failure rejects the pair. Answers without data do not
  // reject, so school and article can each be null.
  const [school, article] = await Promise.all([
    publicPortalApi.getProfile(slug),
    publicPortalApi.getArticleDetail(slug, articleSlug),
  ]).catch((error: unknown) => {
    logger.error('Failed to load article detail:', error)
    throw error
  })
  return { school: school.data, article: article.data }
}
