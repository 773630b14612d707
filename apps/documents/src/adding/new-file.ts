import { observed } from '@vandrel/framework/observed';
import { Tracker } from '@vandrel/framework/tracking';
import { extensionOf, extensionToMimeTypes } from '@vandrel/zarnet/file-types';
import { allowedExtensions } from '../data/file-types';
import { baseNameFault } from '../data/name';
import type { Key } from '../texts/en';

/** The sizes are in megabytes. */
export const fileLimits = { maxSizeMb: 25, maxTotalMb: 30, maxCount: 20 } as const;

/**
 * Returns why a file can't be signed. Readers sign a file on its displayed pages, so these have to
 * open.
 */
async function signingFaultOf(file: File): Promise<Key | undefined> {
  try {
    const { Pages } = await import('@vandrel/pdf/pages');
    const pages = await Pages.open(new Blob([file], { type: 'application/pdf' }));
    const isLocked = await pages.isLocked().finally(() => pages.end());
    // A signature changes the file, so a locked file can't be signed.
    if (isLocked) return 'documents.file.locked';
  } catch (error) {
    const { fault } = error as { fault?: string };
    if (fault === 'damaged' || fault === 'protected') return `documents.file.${fault}`;
    // The reason is unknown, so the file is sent as it is.
    Tracker.errors.log(error);
  }
  return undefined;
}

/** A file that the user has picked, with the name under which it will be stored. */
export class NewFile {
  readonly uploadId = Tracker.generateUUID();
  readonly extension: string;
  baseName: string;
  /** Set after the file's pages have been checked. */
  signingFault: Key | undefined = undefined;
  private checking: Promise<void> | undefined = undefined;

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
  /** Checks whether the file can be signed. Each file is only checked once. */
  checkPages(): Promise<void> {
    this.checking ??= signingFaultOf(this.file).then(this.setSigningFault);
    return this.checking;
  }
  private setSigningFault(fault: Key | undefined) {
    this.signingFault = fault;
  }
}

export const metadataOf = ({ name, extension, file }: NewFile) => ({
  name,
  mimeType: extensionToMimeTypes[extension],
  size: file.size,
});

type Named = Pick<NewFile, 'baseName' | 'extension'>;

/** Compares names without upper and lower case, as many computers don't distinguish them. */
const isSameName = (one: Named, other: Named) =>
  one.extension === other.extension && one.baseName.toLowerCase() === other.baseName.toLowerCase();

/** Returns what is wrong with a file's name. The files `others` must have other names. */
export function nameFault(file: Named, others: readonly Named[]): Key | undefined {
  if (others.some((other) => isSameName(other, file))) return 'documents.fileName.taken';
  if (!(allowedExtensions as readonly string[]).includes(file.extension))
    return 'documents.fileName.kind';
  return baseNameFault(file.baseName);
}
