import type { Day } from '@vandrel/core/day';
import { canonicalizeUrl, isLink } from '../actions/links';
import { dayIn, endInstantOf, startInstantOf } from '../data/days';
import { fileNameOf } from '../data/name';
import type { DocumentRecord, DocumentUpdate } from '../data/records';

/** The details of a company document that can be edited. Its readers are edited elsewhere. */
export interface EditableDetails {
  /** Empty for a link without a name. Lists show its address. */
  name: string;
  /** Only for links. */
  address: string;
  category: string;
  start?: Day;
  end?: Day;
}

export const editableDetailsOf = ({
  baseName,
  webLink = '',
  category,
  startDate,
  endDate,
}: DocumentRecord): EditableDetails => ({
  name: webLink && [baseName, canonicalizeUrl(baseName)].includes(webLink) ? '' : baseName,
  address: webLink,
  category,
  start: dayIn(startDate),
  end: dayIn(endDate),
});

const nameIn = ({ name, address }: EditableDetails) => name.trim() || address.trim();

/** Returns the changed members. */
export function updateOf(
  next: EditableDetails,
  before: EditableDetails,
  document: DocumentRecord,
): Omit<DocumentUpdate, 'type'> {
  const name = nameIn(next);
  return {
    ...(name !== nameIn(before) && {
      name: isLink(document) ? name : fileNameOf(name, document.fileExtension),
    }),
    ...(next.address.trim() !== before.address && {
      webLink: canonicalizeUrl(next.address.trim()),
    }),
    ...(next.category !== before.category && { category: next.category }),
    ...(next.start !== before.start && { startDate: startInstantOf(next.start) }),
    ...(next.end !== before.end && { endDate: endInstantOf(next.end) }),
  };
}
