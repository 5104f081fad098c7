/**
 * Keeps log entries in memory and, outside production builds, prints them to the console. The
 * level methods go through `add`, which turns an Error into a plain object, stores a copy of the
 * data made by `sanitizeData`, and drops the oldest entry once the list is over its limit. The
 * readers, the filter and the JSON export work on that same list, and importers of `logger` share
 * one instance.
 */
type LogLevel = 'debug' | 'info' | 'warn' | 'error'

type LogEntry = {
  timestamp: string
  level: LogLevel
  message: string
  data?: unknown
  source?: string
  context?: Record<string, unknown>
}

type LogFilter = {
  from?: Date
  to?: Date
  level?: LogLevel
  source?: string
  invoiceId?: unknown
  activity?: unknown
}

/** Whatever names one of these is not for anybody's eyes. */
const sensitiveKeys = [
  'payment_method',
  'payment_reference',
  'card_number',
  'cvv',
  'bank_account',
  'server_key',
  'client_key',
  'secret_key',
  'publishable_key',
  'authorization',
  'token',
  'password',
]

/** These only as a whole: "pin" is also a part of `shippingFee`. */
const pinKeys = ['pin', 'newpin', 'registerpin']

/** Remembers the latest events of this page, without secrets. Nothing leaves the browser. */
class Logger {
  private readonly maxLogs = 1000
  private logs: LogEntry[] = []
  isProduction = import.meta.env.PROD

  debug(message: string, data?: unknown, source?: string, context?: LogEntry['context']) {
    if (!this.isProduction) this.add('debug', message, data, source, context)
  }
  info(message: string, data?: unknown, source?: string, context?: LogEntry['context']) {
    this.add('info', message, data, source, context)
  }
  warn(message: string, data?: unknown, source?: string, context?: LogEntry['context']) {
    this.add('warn', message, data, source, context)
  }
  error(message: string, error?: unknown, source?: string, context?: LogEntry['context']) {
    this.add('error', message, error, source, context)
  }

  /**
   * Copies arrays and objects on the way down, so the caller's value is not altered. A key such as
   * `New_Password` contains `password` once lowered, and its whole value is replaced without
   * looking inside.
   */
  sanitizeData(value: unknown): unknown {
    if (typeof value !== 'object' || value === null) return value
    if (Array.isArray(value)) return value.map((item) => this.sanitizeData(item))
    const isSensitive = (key: string) =>
      pinKeys.includes(key.toLowerCase()) || sensitiveKeys.some((word) => key.toLowerCase().includes(word))
    return Object.fromEntries(
      Object.entries(value).map(([key, item]) => [key, isSensitive(key) ? '[REDACTED]' : this.sanitizeData(item)]),
    )
  }

  /**
   * A new array, so sorting or cutting it leaves the log alone; the entries in it are the same
   * objects.
   */
  getLogs = () => [...this.logs]
  clearLogs = () => void (this.logs = [])
  getLogsByLevel = (level: LogLevel) => this.filterLogs({ level })
  getRecentLogs = (count = 50) => this.logs.slice(-count)
  exportLogs = (filter: LogFilter = {}) => JSON.stringify(this.filterLogs(filter), null, 2)

  /**
   * A condition left out lets every entry pass, and both dates are inclusive. `invoiceId` and
   * `activity` are compared with undefined, so 0 or an empty text is still searched for, while an
   * empty `source` means no condition.
   */
  filterLogs({ from, to, level, source, invoiceId, activity }: LogFilter) {
    return this.logs.filter((entry) => {
      const at = Date.parse(entry.timestamp)
      return (
        (!from || at >= from.getTime()) &&
        (!to || at <= to.getTime()) &&
        (!level || entry.level === level) &&
        (!source || entry.source === source) &&
        (invoiceId === undefined || entry.context?.invoiceId === invoiceId) &&
        (activity === undefined || entry.context?.activity === activity)
      )
    })
  }

  private add(level: LogLevel, message: string, given?: unknown, source?: string, context?: LogEntry['context']) {
    // An Error's message and stack are not enumerable, so `Object.entries` would miss them and the
    // entry would hold an empty object.
    const data = given instanceof Error ? { message: given.message, stack: given.stack, name: given.name } : given
    const entry: LogEntry = { timestamp: new Date().toISOString(), level, message, data: this.sanitizeData(data) }
    if (source) entry.source = source
    if (context) entry.context = context
    this.logs.push(entry)
    if (this.logs.length > this.maxLogs) this.logs.shift()
    if (this.isProduction) return
    const words = [`[${entry.timestamp}] [${level.toUpperCase()}]`, source && `[${source}]`, message]
    if (context) words.push(`context=${JSON.stringify(context)}`)
    console[level === 'debug' ? 'log' : level](
      words.filter(Boolean).join(' '),
      ...(data === undefined ? [] : [entry.data]),
    )
  }
}

export const logger = new Logger()
