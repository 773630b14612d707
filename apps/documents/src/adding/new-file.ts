import { logAndSwallow } from '@vandrel/framework/errors';
import { observed } from '@vandrel/framework/observed';
import { Tracker } from '@vandrel/framework/tracking';
import { extensionOf, extensionToMimeTypes } from '@vandrel/zarnet/file-types';
import { runInAction } from 'mobx';
import { namesakesOf } from '../data/documents-service';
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

/** Cheaper than a look at its pages, for which a phone has to fetch what draws them. */
async function mayBeUnreadable(file: File): Promise<boolean> {
  const ends = await new Blob([file.slice(0, 2 ** 12), file.slice(-(2 ** 16))]).text();
  return !ends.includes('%PDF-') || ends.includes('/Encrypt');
}

/** A file that somebody has picked, under the name that it will have. */
export class NewFile {
  readonly uploadId = Tracker.generateUUID();
  readonly extension: string;
  baseName: string;
  /** Once its pages have been looked at. */
  signingFault: Key | undefined = undefined;
  /** The company has a document of that name. */
  isThere = false;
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
  /** Whoever gets it may not be able to open it: banks send statements with a password. */
  async lookWhetherReadable(): Promise<void> {
    if (this.extension === 'pdf' && (await mayBeUnreadable(this.file))) await this.lookAtPages();
  }
  async lookForNamesake(caid: string): Promise<void> {
    const found = await namesakesOf(caid, this.baseName).catch(logAndSwallow('It is added without a word of others.'));
    runInAction(() => {
      this.isThere = found !== undefined && found.length > 0;
    });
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
