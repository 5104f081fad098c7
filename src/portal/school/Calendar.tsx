/*
 * Shows the school's agenda and its extracurricular activities as two sections of cards, each left
 * out when it has nothing to show. The only state is the chosen kind of event, which narrows the
 * cards but not the downloaded calendar: toICalendar turns the complete agenda into text and
 * saveText delivers it. Dates are compared with the tenant's today to find where the coming events
 * start.
 */
import { useState } from 'react'

import { platformDomain } from '@/core/platform'
import { getTenantToday, getTimezoneLabel } from '@/core/time'
import { AppButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'

import { toICalendar } from './iCalendar'
import { Choices, FewCards, Foot, Muted, Section, Tile } from './parts'
import type { PortalActivity, PortalCalendar, PortalEvent, PortalProfile } from './rules'
import { saveText } from './saveText'

const spaced = (kind: string) => kind.replaceAll('_', ' ')
/**
 * These must equal the jenis of an event exactly, since the filter compares them unchanged; only
 * their labels are made readable.
 */
const kinds = ['KEGIATAN_SEKOLAH', 'UJIAN', 'PENGUMUMAN', 'LIBUR_AKADEMIK']
/**
 * 'ALL' is no kind of event but the choice that lets all pass. The others map code to label, as in
 * 'LIBUR_AKADEMIK' to 'LIBUR AKADEMIK'.
 */
const filters = { ALL: 'Semua Agenda', ...Object.fromEntries(kinds.map((kind) => [kind, spaced(kind)])) }
/**
 * Words searched for inside the kind, the first hit deciding: 'LIBUR_AKADEMIK' contains 'LIBUR'
 * and turns amber. A kind with none of them, such as 'KEGIATAN_SEKOLAH', becomes blue.
 */
const colours = [
  ['UJIAN', 'red'],
  ['LIBUR', 'amber'],
  ['PENGUMUMAN', 'purple'],
] as const

export function Calendar({ tahun_ajaran, calendar, ekskul, school }: PortalCalendar & { school: PortalProfile }) {
  // Has to stay above the early return, because hooks must run in the same order on every render.
  const [kind, setKind] = useState('ALL')
  if (!calendar.length && !ekskul.length) return null
  const events = calendar.filter(({ jenis }) => kind === 'ALL' || jenis === kind)
  // Finds the first event that has not ended; one that ends today still counts. The dates are
  // compared as strings, which needs the year-month-day form on both sides. With ends 2030-01-10
  // and 2030-02-05 and today 2030-01-20 the result is 1. When all are over it is -1, and the cards
  // are given the length of the list instead.
  const next = events.findIndex(({ tanggal_selesai }) => tanggal_selesai >= getTenantToday())
  return (
    <div id="kalender" className="scroll-mt-16">
      {calendar.length > 0 && (
        <Section
          label={`Agenda Resmi Tahun Pelajaran ${tahun_ajaran}`}
          title="Kalender Akademik & Kegiatan Sekolah"
          text="Jadwal resmi pelaksanaan ujian, kegiatan pembelajaran, praktik industri, hingga libur akademik bagi siswa dan orang tua."
        >
          <div className="flex flex-wrap items-center justify-between gap-3">
            <Choices labels={filters} value={kind} onChange={setKind} />
            <AppButton
              variant="outline"
              onClick={() => void saveText(toICalendar(calendar, school.nama, platformDomain), 'text/calendar')}
            >
              Sinkronkan ke Google Calendar (.ics)
            </AppButton>
          </div>
          <Muted>{!events.length && 'Tidak ada agenda jenis ini.'}</Muted>
          <FewCards from={next < 0 ? events.length : next}>
            {events.map((event) => (
              <Event key={event.id} event={event} year={tahun_ajaran} />
            ))}
          </FewCards>
        </Section>
      )}
      {ekskul.length > 0 && (
        <Section
          label="Pengembangan Bakat, Minat & Karakter"
          title="Unit Kegiatan Ekstrakurikuler & Pembiasaan"
          text="Wadah aktualisasi talenta kepemimpinan, sains terapan, olahraga, seni budaya, dan ketakwaan peserta didik."
        >
          <FewCards>
            {ekskul.map((activity) => (
              <Activity key={activity.id} activity={activity} zone={getTimezoneLabel(school.timezone || undefined)} />
            ))}
          </FewCards>
        </Section>
      )}
    </div>
  )
}

/**
 * Hides the browser's global Event within this module. An event that starts and ends on the same
 * date shows that date once, not as a range.
 */
const Event = ({
  event: { jenis, judul, keterangan, tanggal_mulai: from, tanggal_selesai: to },
  year,
}: {
  event: PortalEvent
  year: string
}) => (
  <Tile>
    <Badge variant={colours.find(([word]) => jenis.toUpperCase().includes(word))?.[1] ?? 'blue'}>{spaced(jenis)}</Badge>
    <Muted>{from === to ? from : `${from} s/d ${to}`}</Muted>
    <h3 className="font-semibold">{judul}</h3>
    {keterangan && <p className="line-clamp-2 text-sm">{keterangan}</p>}
    <Foot left="Terjadwal di Kurikulum" right={`TP ${year}`} />
  </Tile>
)

/**
 * Without a start time the line with the hours stays empty; with a start but no end it reads like
 * 'Pukul 15:00 - Selesai' followed by the zone.
 */
const Activity = ({ activity, zone }: { activity: PortalActivity; zone: string }) => (
  <Tile>
    <Badge>{activity.tipe === 'PEMBIASAAN' ? 'PEMBIASAAN KARAKTER' : 'EKSTRAKURIKULER'}</Badge>
    <h3 className="font-semibold">{activity.nama}</h3>
    <Muted>{activity.jadwal_hari?.length ? `Hari: ${activity.jadwal_hari.join(', ')}` : ''}</Muted>
    <Muted>
      {activity.waktu_mulai && `Pukul ${activity.waktu_mulai} - ${activity.waktu_selesai || 'Selesai'} ${zone}`}
    </Muted>
    <Foot left="Anggota Aktif" right={`${activity.jumlah_anggota}+ Siswa`} />
  </Tile>
)
