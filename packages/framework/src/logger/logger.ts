import { Listeners } from '../listeners/listeners';
import type { Remover } from '../remover/remover';

export type LogLevel = 'ALL' | 'DEBUG' | 'INFO' | 'WARN' | 'ERROR' | 'OFF';
type Log = (...parts: unknown[]) => void;

export interface NamedLogger {
  readonly name: string;
  /** Can be changed while the page runs. */
  level: LogLevel;
  debug: Log;
  info: Log;
  warn: Log;
  error: Log;
}

export interface LogEntry {
  logger: string;
  level: LogLevel;
  time: Date;
  parts: unknown[];
}

export const levels: readonly LogLevel[] = ['ALL', 'DEBUG', 'INFO', 'WARN', 'ERROR', 'OFF'];
const loggers = new Map<string, NamedLogger>();
const appenders = new Listeners<(entry: LogEntry) => void>();

/** Named loggers. No password, token, identity number, pay figure or whole reply goes into a log. */
export const Logger = {
  get(name: string, options: { level?: LogLevel } = {}): NamedLogger {
    const known = loggers.get(name) ?? make(name);
    if (options.level) known.level = options.level;
    return known;
  },
  all: (): NamedLogger[] => [...loggers.values()],
  /** Hears every entry that its logger's level lets through. */
  addAppender: (append: (entry: LogEntry) => void): Remover => appenders.add(append),
};

function make(name: string): NamedLogger {
  const log =
    (level: LogLevel, method: 'debug' | 'info' | 'warn' | 'error'): Log =>
    (...parts) => {
      if (levels.indexOf(level) < levels.indexOf(logger.level)) return;
      console[method](`[${name}]`, ...parts);
      for (const append of appenders) {
        try {
          append({ logger: name, level, time: new Date(), parts });
        } catch {
          // A broken appender must not break what it was told of.
        }
      }
    };
  const logger: NamedLogger = {
    name,
    level: 'WARN',
    debug: log('DEBUG', 'debug'),
    info: log('INFO', 'info'),
    warn: log('WARN', 'warn'),
    error: log('ERROR', 'error'),
  };
  loggers.set(name, logger);
  return logger;
}
