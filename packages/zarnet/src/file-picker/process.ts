import { newFile } from '@vandrel/core/browser-file';
import { fill } from '@vandrel/core/fill';
import { sumBy } from 'es-toolkit';
import { acceptedExtensions, isAccepted } from '../file-types/file-types';
import type { Language } from '../locale-utils/locale-utils';
import { texts } from './texts';

export type FileNotification = { severity: string; caption: string; message: string };
export type ProcessedFile = File & {
  /** The content of the file. Missing if the file is too large. */
  buffer?: ArrayBuffer;
  /** Reasons why the file can't be used. Empty if it is fine. */
  notifications: FileNotification[];
};

const toBytes = (megabytes: number) => megabytes * 1024 * 1024;

interface FileLimits {
  /** The allowed types, as in the attribute `accept` of a file input. */
  accept?: string;
  /** In megabytes. Without a value, there is no limit. */
  maxEachSize?: number;
  maxTotalSize?: number;
  maxCount?: number;
}

/** Checks and reads files that were selected together. The errors are in the language `locale`. */
export async function readPickedFiles(
  files: readonly File[],
  locale: Language,
  {
    accept = '',
    maxEachSize = Number.POSITIVE_INFINITY,
    maxTotalSize = Number.POSITIVE_INFINITY,
    maxCount = Number.POSITIVE_INFINITY,
  }: FileLimits = {},
): Promise<ProcessedFile[]> {
  const { errors } = texts[locale];
  const formatSize = (megabytes: number) =>
    new Intl.NumberFormat(locale, {
      style: 'unit',
      unit: 'megabyte',
      maximumFractionDigits: 2,
    }).format(megabytes);
  const acceptedTypes = acceptedExtensions(accept).join(', ').toUpperCase();
  const overTotalSize = sumBy(files, ({ size }) => size) > toBytes(maxTotalSize);

  return Promise.all(
    files.map(async (file, position) => {
      const overSized = file.size > toBytes(maxEachSize);
      const findings = [
        position >= maxCount && finding(errors.extraneous, maxCount),
        overTotalSize && finding(errors.overTotalSize, formatSize(maxTotalSize)),
        overSized && finding(errors.overSized, formatSize(maxEachSize)),
        !isAccepted(file, accept) && finding(errors.invalidType, acceptedTypes),
      ];
      // Doesn't read files above the limit, because they may not fit into the memory.
      const buffer = overSized || overTotalSize ? undefined : await file.arrayBuffer();
      // Copies the file, because browsers refuse to upload a file that was changed or moved after
      // its selection. The name is normalized, because macOS stores accents as separate characters,
      // which a search wouldn't find.
      const copy = buffer
        ? newFile([buffer], file.name.normalize(), {
            type: file.type,
            lastModified: file.lastModified,
          })
        : file;
      const notifications = findings.filter((found) => found !== false);
      return Object.assign(copy, { buffer, notifications });
    }),
  );
}

const finding = (
  { caption, message }: { caption: string; message: string },
  value: string | number,
): FileNotification => ({
  severity: 'error',
  caption: fill(caption, value),
  message: fill(message, value),
});
