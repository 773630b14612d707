import { lastNameFirst } from '@vandrel/core/person-name';
import type { Key } from '../texts/en';
import type { DocumentRecord, PersonRecord, WorkerDocumentRecord } from './records';

/** Returns the name of a document. A request has the title of what is asked for. */
export const nameOf = ({ reqTitle, baseName }: DocumentRecord) => reqTitle || baseName;

/** Returns "Alvarez, Marisol", or the company's name for a contractor that is a company. */
export const nameOfOwner = ({
  companyContractor,
  companyName,
  firstName,
  middleName,
  lastName,
}: PersonRecord): string | undefined =>
  (companyContractor ? companyName : lastNameFirst(lastName, firstName, middleName)) || undefined;

/**
 * Returns the name of the person who signed before the user. Only set while it is the user's turn.
 */
export function previousSignerNameOf(document: DocumentRecord): string | undefined {
  const { previousSignerLastName: lastName, previousSignerFirstName: firstName } =
    document as WorkerDocumentRecord;
  return document.isNeedsAttn ? lastNameFirst(lastName, firstName) || undefined : undefined;
}

export const longestName = 100;

/** True if a file can have this name on all operating systems. */
// biome-ignore lint/suspicious/noControlCharactersInRegex: these are what it must not have.
export const isAllowedName = (name: string) => !/[\\/:*?"<>|\x00-\x1F\x7F]/.test(name);

export function baseNameFault(baseName: string): Key | undefined {
  if (baseName.length > longestName) return 'documents.fileName.tooLong';
  if (!isAllowedName(baseName)) return 'documents.fileName.wrong';
  return baseName.trim() ? undefined : 'documents.fileName.missing';
}

/**
 * Returns the file name with its extension. If the user has typed the extension, it isn't added
 * again.
 */
export const fileNameOf = (name: string, extension = ''): string =>
  !extension || name.toLowerCase().endsWith(`.${extension.toLowerCase()}`)
    ? name
    : `${name}.${extension}`;
