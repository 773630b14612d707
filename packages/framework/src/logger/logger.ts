import { Listeners } from '../listeners/listeners';
import type { Remover } from '../remover/remover';

export type LogLevel = 'ALL' | 'DEBUG' | 'INFO' | 'WARN' | 'ERROR' | 'OFF';
type Log = (...parts: unknown[]) => void;

export interface NamedLogger {
  readonly name: string;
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

/**
 * Returns loggers by name. Never log passwords, tokens, identity numbers, pay amounts or whole
 * responses.
 */
export const Logger = {
  get(name: string, options: { level?: LogLevel } = {}): NamedLogger {
    const known = loggers.get(name) ?? createLogger(name);
    if (options.level) known.level = options.level;
    return known;
  },
  all: (): NamedLogger[] => [...loggers.values()],
  /** Adds a function that gets every log entry, unless the logger's level excludes it. */
  addAppender: (append: (entry: LogEntry) => void): Remover => appenders.add(append),
};

function createLogger(name: string): NamedLogger {
  const log =
    (level: LogLevel, method: 'debug' | 'info' | 'warn' | 'error'): Log =>
    (...parts) => {
      if (levels.indexOf(level) < levels.indexOf(logger.level)) return;
      console[method](`[${name}]`, ...parts);
      for (const append of appenders) {
        try {
          append({ logger: name, level, time: new Date(), parts });
        } catch {
          // An error in an appender must not affect the code that writes the log.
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
