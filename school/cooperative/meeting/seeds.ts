// Today's annual meeting, with its election running.
import { momentOf, today, toTime } from '../../engine/clock.ts'
import type { Seeds } from '../../engine/store.ts'
import { lastYear } from '../books/common.ts'
import type { Reader } from '../ledger.ts'
import { numberOf, standardDrafts } from './decrees.ts'
import { standardAgenda } from './proceedings.ts'
import { activeMembers } from './room.ts'
import { voterMark } from './voters.ts'

/**
 * Fixed, because the agenda, attendance, vote, resolutions and minutes below all refer to it.
 */
const meetingId = 'rat-tahunan'
const election = 'pemilihan-ketua'

/** These are present and have yet to vote; `walikelas` has not arrived. */
const demo = ['guru', 'siswa', 'anggota', 'koperasi', 'ketuakoperasi'].map((login) => `anggota-${login}`)

/**
 * Leaves out every third attendee, at index 0, 3, 6 and so on, and the demo members, who can then
 * still vote. Both the voter marks and the vote counts are drawn from this list, which keeps them
 * equal in number.
 */
const votersOf = (school: Reader) =>
  school.find('cooperative/rat-attendance').filter(({ memberId }, n) => n % 3 && !demo.includes(memberId))

/**
 * Several entries read what others provide: voters need the attendance and the vote's key, the
 * vote needs the attendance, and the resolutions need the meeting. A changed id or kind must be
 * followed through all of them.
 */
export const meetingSeeds: Seeds = {
  cakrawala: {
    'cooperative/rat': (school) => [
      {
        id: meetingId,
        title: `Rapat Anggota Tahunan (RAT) Tahun Buku ${lastYear()}`,
        kind: 'RAT_TAHUNAN',
        format: 'OFFLINE',
        year: lastYear(),
        meetingDate: momentOf(today(), '08:00'),
        location: 'Aula Utama Sekolah',
        description: 'Setiap pembicara pada pandangan umum diberi waktu paling lama 5 menit.',
        status: 'IN_SESSION',
        totalEligibleMembers: activeMembers(school).length,
        closedAt: null,
      },
    ],
    'cooperative/rat-agenda': () =>
      standardAgenda(meetingId, (order) => `acara-${order}`).map((agenda) =>
        agenda.order > 8 ? agenda : { ...agenda, status: agenda.order === 8 ? 'IN_PROGRESS' : 'COMPLETED' },
      ),
    'cooperative/rat-attendance': (school) =>
      activeMembers(school)
        .filter(({ id }, n) => demo.includes(id) || (n % 5 < 3 && id !== 'anggota-walikelas'))
        .map(({ id: memberId }, n) => {
          // `n` counts those present, not all members. Arrivals are spread over the hour before
          // the meeting at 08:00: number 5 comes at 07:05, number 75 at 07:15.
          const checkInTime = momentOf(today(), toTime(7 * 60 + (n % 60)))
          // The id joins meeting and member, so a member has one attendance row for the meeting.
          // Numbers 0, 7, 14 and so on were entered by hand.
          return { id: `${meetingId}:${memberId}`, meetingId, memberId, checkInTime, method: n % 7 ? 'RFID' : 'MANUAL' }
        }),
    // Seeds are made anew at every start, and a ballot cast before it must still be known.
    'cooperative/rat-vote-key': () => [{ id: election, key: 'pemilihan-latihan' }],
    'cooperative/rat-voter': (school) =>
      votersOf(school).map(({ memberId }) => ({ id: voterMark(school, election, memberId)! })),
    'cooperative/rat-vote': (school) => {
      const cast = votersOf(school).length
      // Only two shares are rounded; the third candidate gets the remainder, so the counts always
      // add up to `cast`. With 20 voters that gives 9, 7 and 4.
      const [first, second] = [Math.round(cast * 0.45), Math.round(cast * 0.35)]
      const options = [
        { id: 'calon-1', title: 'Drs. Wahyu Nugroho', description: 'Melanjutkan perluasan toko', voteCount: first },
        {
          id: 'calon-2',
          title: 'Hj. Euis Kurniasih, M.Pd.',
          description: 'Menurunkan jasa pinjaman',
          voteCount: second,
        },
        {
          id: 'calon-3',
          title: 'Dadang Hermawan, S.T.',
          description: 'Membuka unit usaha bengkel',
          voteCount: cast - first - second,
        },
      ]
      const description = 'Pilih satu calon untuk masa bakti tiga tahun.'
      return [
        {
          id: election,
          meetingId,
          agendaId: 'acara-8',
          title: 'Pemilihan Ketua Koperasi',
          description,
          status: 'ACTIVE',
          options,
        },
      ]
    },
    'cooperative/rat-resolution': (school) => {
      // Found by the fixed id under which the meeting is seeded above, hence the `!`.
      const meeting = school.get('cooperative/rat', meetingId)!
      // Matched to the standard drafts by position, so there must be a verdict for each of them.
      // The fourth stays a draft, which leaves one resolution still to be decided.
      const verdicts = ['PASSED', 'PASSED', 'AMENDED', 'DRAFT', 'PASSED'] as const
      // Numbers count from 1 as the ids do, so `tap-1` has the first. Drafts added later through
      // `addDrafts` find these taken and continue with the next free one.
      return standardDrafts(school, meeting).map((draft, n) => {
        return { ...draft, id: `tap-${n + 1}`, meetingId, resolutionNo: numberOf(n + 1, meeting), status: verdicts[n]! }
      })
    },
    'cooperative/rat-minute': () => [
      {
        id: 'notulen-1',
        meetingId,
        agendaId: 'acara-3',
        category: 'REPORT',
        timeRecord: '08.55 WIB',
        speakerName: 'Drs. Wahyu Nugroho',
        speakerRole: 'Ketua Koperasi',
        topic: 'Laporan keuangan dan keanggotaan',
        content: 'Pengurus memaparkan neraca, laba rugi, dan perkembangan jumlah anggota.',
      },
      {
        id: 'notulen-2',
        meetingId,
        agendaId: 'acara-5',
        category: 'PROPOSAL',
        timeRecord: '10.20 WIB',
        speakerName: 'Joko Widianto',
        topic: 'Jam buka toko',
        content: 'Toko diusulkan tetap buka sampai kegiatan ekstrakurikuler selesai.',
        actionItem: 'Pengurus mencoba jam buka baru selama satu semester.',
      },
    ],
  },
}
