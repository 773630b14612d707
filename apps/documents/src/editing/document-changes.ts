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
}: DocumentRecord): EditableDetails => {
  const isNamedByAddress = webLink === baseName || webLink === canonicalizeUrl(baseName);
  return {
    name: webLink && isNamedByAddress ? '' : baseName,
    address: webLink,
    category,
    start: dayIn(startDate),
    end: dayIn(endDate),
  };
};

const nameOrAddress = ({ name, address }: EditableDetails) => name.trim() || address.trim();

/** Returns the changed members. */
export function updateOf(
  newDetails: EditableDetails,
  storedDetails: EditableDetails,
  document: DocumentRecord,
): Omit<DocumentUpdate, 'type'> {
  const update: Omit<DocumentUpdate, 'type'> = {};
  const name = nameOrAddress(newDetails);
  const address = newDetails.address.trim();
  if (name !== nameOrAddress(storedDetails))
    update.name = isLink(document) ? name : fileNameOf(name, document.fileExtension);
  if (address !== storedDetails.address) update.webLink = canonicalizeUrl(address);
  if (newDetails.category !== storedDetails.category) update.category = newDetails.category;
  if (newDetails.start !== storedDetails.start) update.startDate = startInstantOf(newDetails.start);
  if (newDetails.end !== storedDetails.end) update.endDate = endInstantOf(newDetails.end);
  return update;
}
