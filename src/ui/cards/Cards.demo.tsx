/*
 * Lays out the card components with sample data, so that their variants can be looked at side by
 * side. One list of actions feeds both a grid and a slider, and a second, derived from it,
 * lengthens that slider and fills another. The handlers do nothing, but their presence matters: it
 * decides which cards and tiles can be pressed. What changes between renders comes from the
 * loading hook.
 */
import { Building2, CalendarDays, ClipboardCheck, Handshake, MapPin, Printer, Users, UserX } from 'lucide-react'

import { AppButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'
import { useShowsLoading } from '@/ui/frame/kitLoading'

import { HubActionSlider, QuickActionSlider } from './ActionSlider'
import { AnalyticsCard, AnalyticsRow } from './AnalyticsCard'
import { AppCard } from './AppCard'
import { HubActionGrid, HubBentoGrid, HubCard, HubListRow, HubStatusStrip, type HubActionItem } from './Hub'
import { CompactSectionCard, DetailRow, FormSectionCard, SectionCard, SettingsGroup } from './SectionCard'

/**
 * Stands where a component behaves differently with a handler than without one; being one shared
 * function, it also keeps its identity between renders.
 */
const nothing = () => {}

/**
 * Covers a badge of 4, a badge of 0 and none. The last entry has neither a colour nor `onClick`,
 * so the slider draws it disabled. The list stands outside the component and is the same object on
 * each render, but the slider is given a fresh array made from it and so draws again with the
 * demo.
 */
const actions: HubActionItem[] = [
  { id: 'mitra', label: 'Mitra', icon: Handshake, iconColorClass: 'text-teal-ink', onClick: nothing },
  { id: 'tempat', label: 'Penempatan', icon: MapPin, iconColorClass: 'text-blue-ink', badge: 4, onClick: nothing },
  { id: 'nilai', label: 'Nilai', icon: ClipboardCheck, iconColorClass: 'text-purple-ink', badge: 0, onClick: nothing },
  { id: 'cetak', label: 'Cetak', icon: Printer },
]

/**
 * Copies of the first action, so icon, colour and handler are shared. Each takes its label as `id`
 * too, because the slider uses `id` as key and a repeated `mitra` would clash. The `!` tells
 * TypeScript that the first entry exists.
 */
const many = ['Jurnal', 'Kunjungan', 'Sidang', 'Rekap', 'Arsip'].map((label) => ({ ...actions[0]!, id: label, label }))

export default function CardsDemo() {
  // Goes to one card only, `Jurnal Terisi`: its `92%` gives way to the placeholder while the cards
  // beside it keep their figures, so both states can be compared.
  const isLoading = useShowsLoading()
  // The first slider gets 4 + 5 = 9 tiles. At the usual root size they are 70 px wide with 4 px
  // between them and need 662 px, more than a phone held upright shows, so the capsule appears; on
  // large screens the ninth wraps to a second row of the eight-column grid. The second slider gets
  // five tiles of 68 px, 356 px in all, with badges 0 to 4, where the 0 is drawn as well.
  return (
    <div className="grid gap-2 lg:gap-4">
      <AnalyticsRow>
        <AnalyticsCard title="Kehadiran Siswa" value="94,2%" subtitle="turun 0,2 dari kemarin" icon={<Users />} />
        <AnalyticsCard title="Sesi Berjalan" value="31 / 38" subtitle="7 kelas belum dibuka" onClick={nothing} />
        <AnalyticsCard
          title="Guru Belum Masuk"
          value="3"
          subtitle="sudah lewat 12 menit"
          icon={<UserX />}
          gradient="from-danger-soft to-surface"
        />
        <AnalyticsCard isLoading={isLoading} title="Jurnal Terisi" value="92%" />
      </AnalyticsRow>
      <div className="grid gap-2 lg:grid-cols-2 lg:gap-4">
        <AppCard title="Profil Mitra">Bengkel resmi dengan 14 teknisi dan 6 tempat magang.</AppCard>
        <SectionCard
          title="Perjanjian"
          icon={Building2}
          actions={
            <AppButton variant="ghost" size="sm">
              Ubah
            </AppButton>
          }
        >
          <DetailRow icon={<CalendarDays />} label="Berakhir" value="12 Sep 2026" />
          <DetailRow icon={<Users />} label="Kuota" value={0} />
        </SectionCard>
        <FormSectionCard title="Data Pribadi" subtitle="sesuai ijazah" icon={Users} badge={<Badge>Draf</Badge>}>
          <DetailRow label="Nama Lengkap" value="Raden Ajeng Kartika Sari Dewi Pramesti" colSpan={2} />
          <DetailRow label="NISN" />
        </FormSectionCard>
        <SectionCard isActive fullWidth title="Sedang dikerjakan" icon={ClipboardCheck}>
          <CompactSectionCard title="Hari ini" icon={CalendarDays} iconColor="emerald">
            <p>7 kelas belum dibuka</p>
          </CompactSectionCard>
          <SettingsGroup title="Identitas Sekolah" defaultOpen>
            SMK Bina Nusa 2 Karangsari
          </SettingsGroup>
        </SectionCard>
        <AppCard hoverable gradient onClick={nothing}>
          Kartu yang dapat ditekan
        </AppCard>
      </div>
      <HubStatusStrip
        items={[
          { id: 'hadir', title: 33, subtitle: 'Hadir' },
          { id: 'absen', title: 3, subtitle: 'Tidak hadir', onClick: nothing },
          { id: 'izin', title: 2, subtitle: 'Izin menunggu' },
        ]}
      />
      <div className="grid gap-2 lg:grid-cols-2 lg:gap-4">
        <HubCard title="Hubungan industri" subtitle="216 siswa PKL" actionLabel="Semua" onAction={nothing}>
          <HubActionGrid items={actions} />
        </HubCard>
        <HubCard noPadding title="Perlu perhatian hari ini">
          <div className="divide-y">
            <HubListRow
              title="Anak Agung Ngurah Bagus Wiratama"
              subtitle="Belum ada kabar"
              rightBadge={<Badge variant="red">Alpa</Badge>}
            />
            <HubListRow icon={Users} title="Siti Nurhaliza Rahmawati" subtitle="Surat dokter terlampir" />
          </div>
        </HubCard>
        <HubCard noPadding title="Ringkasan">
          <HubBentoGrid
            cells={[
              {
                id: 'a',
                title: 'Jurnal',
                value: '87%',
                subtext: '14 belum diisi',
                icon: ClipboardCheck,
                onClick: nothing,
              },
              {
                id: 'b',
                title: 'Mitra',
                value: 74,
                icon: Handshake,
                isActive: true,
                onClick: nothing,
                showChevron: true,
              },
              { id: 'c', title: 'Kunjungan', value: 12 },
            ]}
          />
        </HubCard>
        <HubCard>
          <HubActionSlider items={[...actions, ...many]} />
        </HubCard>
        <HubCard>
          <QuickActionSlider
            items={many.map(({ label, icon }, i) => ({ title: label, icon, badge: i, onClick: nothing }))}
          />
        </HubCard>
      </div>
    </div>
  )
}
