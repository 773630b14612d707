import { newFile } from '@vandrel/core/browser-file';
import { fill } from '@vandrel/core/fill';
import { sumBy } from 'es-toolkit';
import { acceptedExtensions, isAccepted } from '../file-types/file-types';
import type { Language } from '../locale-utils/locale-utils';
import { texts } from './texts';

export type FileNotification = { severity: string; caption: string; message: string };
export type ProcessedFile = File & {
  /** The whole content; not there for a file that was too large to be read. */
  buffer?: ArrayBuffer;
  /** What speaks against the file; nothing when it may be used. */
  notifications: FileNotification[];
};

const toBytes = (megabytes: number) => megabytes * 1024 * 1024;

/** Checks the files that were picked together and reads them. The sizes are megabytes; a limit that is left out does not hold. */
export async function readPickedFiles(
  files: readonly File[],
  locale: Language,
  accept = '',
  maxEachSize = Number.POSITIVE_INFINITY,
  maxTotalSize = Number.POSITIVE_INFINITY,
  maxCount = Number.POSITIVE_INFINITY,
): Promise<ProcessedFile[]> {
  const { errors } = texts[locale];
  const readable = (megabytes: number) =>
    new Intl.NumberFormat(locale, { style: 'unit', unit: 'megabyte', maximumFractionDigits: 2 }).format(megabytes);
  const overTotalSize = sumBy(files, ({ size }) => size) > toBytes(maxTotalSize);

  return Promise.all(
    files.map(async (file, position) => {
      const overSized = file.size > toBytes(maxEachSize);
      const findings = [
        position >= maxCount && finding(errors.extraneous, maxCount),
        overTotalSize && finding(errors.overTotalSize, readable(maxTotalSize)),
        overSized && finding(errors.overSized, readable(maxEachSize)),
        !isAccepted(file, accept) && finding(errors.invalidType, acceptedExtensions(accept).join(', ').toUpperCase()),
      ];
      // What is over a limit may also be more than the memory holds.
      const buffer = overSized || overTotalSize ? undefined : await file.arrayBuffer();
      // Browsers send no file that has been changed or moved since it was picked.
      // Macs write an accent as a letter of its own: no search would find it.
      const kept = buffer ? newFile([buffer], file.name.normalize(), { type: file.type, lastModified: file.lastModified }) : file;
      return Object.assign(kept, { buffer, notifications: findings.filter((found) => found !== false) });
    }),
  );
}

const finding = ({ caption, message }: { caption: string; message: string }, value: string | number): FileNotification => ({
  severity: 'error',
  caption: fill(caption, value),
  message: fill(message, value),
});
