/*
 * Draws the account dialog as a list of rows, with the logout confirmation as a second dialog next
 * to it. One state value, `shown`, stands for either the expanded notifications or the
 * confirmation, so opening one folds the other. The parent owns `isOpen`; rows that lead elsewhere
 * call onClose first and then navigate or open another store's dialog. The session store gives the
 * role and the way out, and the name block at the top takes its text from whichever profile is
 * present.
 */
import { Bell, ChevronRight, LogOut, MapPin, MessageCircle, Moon, UserRound, Wifi } from 'lucide-react'
import { Suspense, useState, type ReactNode } from 'react'
import toast from 'react-hot-toast'
import { useNavigate } from 'react-router'

import { useUnreadChats } from '@/communication/messenger/queries'
import { openMessenger } from '@/communication/messenger/state'
import { useIsPhoneFrame } from '@/core/breakpoints'
import { useNotifications } from '@/core/notifications'
import { useAuthStore } from '@/core/session'
import { NetworkStatusPanel } from '@/shell/embeds'
import { useMySiswaProfile } from '@/students/identity/queries'
import { normalizeStudentIdentity } from '@/students/identity/rules'
import { useMyGuruProfile } from '@/teachers/identity/queries'
import { Switch } from '@/ui/controls/Switch'
import { ConfirmModal } from '@/ui/dialog/ConfirmModal'
import { Modal } from '@/ui/dialog/Modal'
import { NotificationFeed } from '@/ui/feedback/NotificationFeed'
import { PersonPhoto } from '@/ui/people/PersonPhoto'
import { useTheme } from '@/ui/theme/ThemeProvider'

import { teacherLocatorStore } from './state'

type Props = { isOpen: boolean; onClose: () => void }

/** What a phone's user finds behind his own picture: who he is here, what is new, the theme, and the way out. */
export default function MobileAccountSheet({ isOpen, onClose }: Props) {
  const navigate = useNavigate()
  const isPhone = useIsPhoneFrame()
  const { theme, toggle } = useTheme()
  const logout = useAuthStore((session) => session.logout)
  // Undefined while nobody is signed in. The locator row matches it against whole role names:
  // 'ADMIN' passes, but 'SUPERADMIN' does not, because the pattern is anchored at both ends.
  const role = useAuthStore((session) => session.user?.role.name)
  // The sheet's open state is the feed's `enabled` switch. One feed object serves both the badge
  // and the expanded list, so the two count the same notifications.
  const feed = useNotifications({ enabled: isOpen })
  // Undefined leaves the chat row out altogether, whereas 0 keeps the row and hides just its
  // badge.
  const unread = useUnreadChats()
  // Undefined means that neither is open. Pressing "Keluar" while the notifications are unfolded
  // replaces that value, so cancelling the question leaves the list folded.
  const [shown, show] = useState<'notifications' | 'logout'>()

  // Runs when the confirmation is accepted, not when the row is pressed. The session ends before
  // the login page is asked for, so that page is reached as a signed-out user.
  function leave() {
    logout()
    onClose()
    void navigate('/login')
    toast.success('Anda telah keluar.')
  }

  return (
    <>
      <Modal
        isOpen={isOpen}
        onClose={onClose}
        title="Akun Saya"
        size="lg"
        placement={isPhone ? 'bottom' : 'center'}
        contentClassName="p-0"
      >
        <Me />
        <div className="divide-y border-t">
          <Entry
            icon={<UserRound />}
            text="Profil Saya"
            onPress={() => {
              // Closing is the parent's state and has to be requested here; the row does not count
              // on the route change to do it.
              onClose()
              void navigate('/profile')
            }}
          />
          <Entry
            icon={<Bell />}
            text="Notifikasi"
            isOpen={shown === 'notifications'}
            onPress={() => show(shown === 'notifications' ? undefined : 'notifications')}
          >
            <Unread count={feed.unreadCount} />
          </Entry>
          {shown === 'notifications' && (
            <div className="bg-sunken">
              <NotificationFeed feed={feed} onLeave={onClose} />
            </div>
          )}
          {unread !== undefined && (
            <Entry
              icon={<MessageCircle />}
              text="Obrolan"
              onPress={() => {
                onClose()
                openMessenger()
              }}
            >
              <Unread count={unread} />
            </Entry>
          )}
          {isPhone && /^(ADMIN|GURU|TENDIK|SISWA)$/.test(role ?? '') && (
            <Entry
              icon={<MapPin />}
              text="Cari Posisi Guru"
              onPress={() => {
                onClose()
                // getState() reads the store at the moment of the press without subscribing, so
                // this sheet does not render again when the locator changes.
                // TeacherLocatorShortcut subscribes to the same store and draws the dialog.
                teacherLocatorStore.getState().open()
              }}
            />
          )}
          <label htmlFor="dark-theme" className="flex min-h-row items-center gap-3 px-5">
            <Moon className="size-5 text-muted" aria-hidden />
            <span className="grow font-medium">Tema gelap</span>
            <Switch id="dark-theme" checked={theme === 'dark-default'} onCheckedChange={toggle} />
          </label>
          {/* A phone's top bar has no room for it. */}
          <div className="flex min-h-row items-center gap-3 px-5">
            <Wifi className="size-5 shrink-0 text-muted" aria-hidden />
            <span className="grow font-medium">Jaringan</span>
            <Suspense>
              <NetworkStatusPanel showTooltip={false} />
            </Suspense>
          </div>
          <Entry icon={<LogOut />} text="Keluar" isDanger onPress={() => show('logout')} />
        </div>
      </Modal>
      <ConfirmModal
        isOpen={shown === 'logout'}
        title="Keluar dari aplikasi?"
        message="Anda perlu masuk lagi untuk melanjutkan."
        confirmText="Keluar"
        variant="danger"
        onConfirm={leave}
        onClose={() => show(undefined)}
      />
    </>
  )
}

/** Staff are named with titles and duties, students with number and class, everybody else with the address they use. */
function Me() {
  const user = useAuthStore((session) => session.user)
  const { siswaProfile } = useMySiswaProfile()
  const { identity: guru, guruProfile } = useMyGuruProfile()
  // The later spread wins, so profile fields replace session fields of the same name. Spreading
  // null or undefined adds nothing, which makes this callable before either has loaded. The result
  // is read just when there is a student profile.
  const siswa = normalizeStudentIdentity({ ...user, ...siswaProfile })
  // The student profile is tried first, then the teacher profile, then the bare account. A teacher
  // whose profile has not arrived yet therefore appears with the account's name and email, and
  // changes to the titled name afterwards.
  const me = siswaProfile
    ? { name: siswa.nama, foto: siswa.fotoUrl, lines: [`NIS: ${siswa.nis}`, siswa.namaKelas] }
    : guruProfile
      ? { name: guru.namaLengkapGelar, foto: guru.fotoUrl, lines: [guru.nipFormatted, guru.tugasTambahanLabel] }
      : { name: user?.full_name ?? user?.name ?? '', foto: user?.avatar_url, lines: [user?.email] }
  // Missing or empty lines are dropped before drawing. The text itself is the React key, so the
  // lines of one person have to differ.
  return (
    <div className="flex items-center gap-4 px-5 py-4">
      <PersonPhoto name={me.name} foto={me.foto} size="lg" />
      <div className="min-w-0">
        <p className="text-lg font-semibold wrap-break-word">{me.name}</p>
        {me.lines.filter(Boolean).map((line) => (
          <p key={line} className="text-sm text-muted">
            {line}
          </p>
        ))}
      </div>
    </div>
  )
}

/**
 * The comparison gives false for 0, which React draws as nothing, while a plain `count &&` would
 * print the 0. The bare number is hidden from screen readers so that they hear "3 belum dibaca"
 * once.
 */
const Unread = ({ count }: { count: number }) =>
  count > 0 && (
    <span className="rounded-full bg-danger px-2 text-sm font-semibold text-on-status">
      <span aria-hidden>{count}</span>
      <span className="sr-only">{count} belum dibaca</span>
    </span>
  )

type EntryProps = {
  icon: ReactNode
  text: string
  isDanger?: boolean
  /**
   * Left undefined by rows that do not unfold, which omits aria-expanded. False is different: it
   * announces a row that can unfold and is shut.
   */
  isOpen?: boolean
  onPress: () => void
  children?: ReactNode
}

/**
 * The button's own class sizes the icons inside it, so callers pass them without a size. Children
 * stand between the text and the arrow, and a danger row has no arrow.
 */
const Entry = ({ icon, text, isDanger, isOpen, onPress, children }: EntryProps) => (
  <button
    type="button"
    aria-expanded={isOpen}
    className={`flex min-h-row w-full items-center gap-3 px-5 text-left font-medium hover:bg-hover [&_svg]:size-5 ${isDanger ? 'text-danger-ink' : '[&_svg]:text-muted'}`}
    onClick={onPress}
  >
    {icon}
    <span className="grow">{text}</span> {children}
    {!isDanger && <ChevronRight className={`transition-transform ${isOpen ? 'rotate-90' : ''}`} aria-hidden />}
  </button>
)
