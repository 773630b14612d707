import { observed } from '@vandrel/framework/observed';
import { Tracker } from '@vandrel/framework/tracking';
import { extensionOf, extensionToMimeTypes } from '@vandrel/zarnet/file-types';
import { allowedExtensions } from '../data/file-types';
import { baseNameFault } from '../data/name';
import type { Key } from '../texts/en';

/** In megabytes, but for the number. */
export const fileLimits = { maxSizeMb: 25, maxTotalMb: 30, maxCount: 20 } as const;

/** Why nobody could sign it: people do so where its pages show. */
async function signingFaultOf(file: File): Promise<Key | undefined> {
  try {
    const { Pages } = await import('@vandrel/pdf/pages');
    const pages = await Pages.open(new Blob([file], { type: 'application/pdf' }));
    // A signature changes it.
    if (await pages.isLocked().finally(() => pages.end())) return 'documents.file.locked';
  } catch (error) {
    const { fault } = error as { fault?: string };
    if (fault === 'damaged' || fault === 'protected') return `documents.file.${fault}`;
    // Nobody knows: then it goes as it is.
    Tracker.errors.log(error);
  }
  return undefined;
}

/** A file that somebody has picked, under the name that it will have. */
export class NewFile {
  readonly uploadId = Tracker.generateUUID();
  readonly extension: string;
  baseName: string;
  /** Once its pages have been looked at. */
  signingFault: Key | undefined = undefined;
  private looking: Promise<void> | undefined = undefined;

  constructor(readonly file: File) {
    this.extension = extensionOf(file.name);
    this.baseName = this.extension ? file.name.slice(0, -this.extension.length - 1) : file.name;
    observed(this);
  }

  get name(): string {
    return this.extension ? `${this.baseName}.${this.extension}` : this.baseName;
  }
  rename(baseName: string): void {
    this.baseName = baseName.trim();
  }
  lookAtPages(): Promise<void> {
    this.looking ??= signingFaultOf(this.file).then(this.learn);
    return this.looking;
  }
  private learn(fault: Key | undefined) {
    this.signingFault = fault;
  }
}

/** As it travels with the file. */
export const metadataOf = ({ name, extension, file }: NewFile) => ({ name, mimeType: extensionToMimeTypes[extension], size: file.size });

type Named = Pick<NewFile, 'baseName' | 'extension'>;

/** Regardless of capitals: many computers don't tell them apart. */
const isSameName = (one: Named, other: Named) =>
  one.extension === other.extension && one.baseName.toLowerCase() === other.baseName.toLowerCase();

/** What speaks against the name of a file, besides those before it. */
export function nameFault(file: Named, before: readonly Named[]): Key | undefined {
  if (before.some((other) => isSameName(other, file))) return 'documents.fileName.taken';
  if (!(allowedExtensions as readonly string[]).includes(file.extension)) return 'documents.fileName.kind';
  return baseNameFault(file.baseName);
}
