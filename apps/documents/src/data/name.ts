import { lastNameFirst } from '@vandrel/core/person-name';
import type { Key } from '../texts/en';
import type { DocumentRecord, PersonRecord, WorkerDocumentRecord } from './records';

/** A request is called by what is asked for. */
export const nameOf = ({ reqTitle, baseName }: DocumentRecord) => reqTitle || baseName;

/** "Alvarez, Marisol", or what a contractor is called that is a company. */
export const nameOfOwner = ({ companyContractor, companyName, firstName, middleName, lastName }: PersonRecord): string | undefined =>
  (companyContractor ? companyName : lastNameFirst(lastName, firstName, middleName)) || undefined;

/** Who has signed it before the user, whose turn it is now. */
export function previousSignerNameOf(document: DocumentRecord): string | undefined {
  const { previousSignerLastName: lastName, previousSignerFirstName: firstName } = document as WorkerDocumentRecord;
  return document.isNeedsAttn ? lastNameFirst(lastName, firstName) || undefined : undefined;
}

export const longestName = 100;

/** What a file may be called wherever it is saved. */
// biome-ignore lint/suspicious/noControlCharactersInRegex: these are what it must not have.
export const isAllowedName = (name: string) => !/[\\/:*?"<>|\x00-\x1F\x7F]/.test(name);

export function baseNameFault(baseName: string): Key | undefined {
  if (baseName.length > longestName) return 'documents.fileName.tooLong';
  if (!isAllowedName(baseName)) return 'documents.fileName.wrong';
  return baseName.trim() ? undefined : 'documents.fileName.missing';
}

/** Whoever has typed the extension, too, doesn’t want it twice. */
export const fileNameOf = (name: string, extension = ''): string =>
  !extension || name.toLowerCase().endsWith(`.${extension.toLowerCase()}`) ? name : `${name}.${extension}`;
