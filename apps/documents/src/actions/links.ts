import { agreed, showMessage } from '@vandrel/framework/notifications';
import { openOutside } from '@vandrel/framework/open-outside';
import type { DocumentRecord } from '../data/records';
import { faultyLinkMessage, leavingPortalMessage } from '../messages';

export type ReferenceType = 'VIEW' | 'DOWNLOAD';

/** Where it stands, if that is elsewhere. What its outside system says wins over a web address. */
export function addressOf(document: DocumentRecord, wanted: ReferenceType): string | undefined {
  const { externalReferences: references = [], classification, webLink } = document;
  if (references.length === 0) return webLink;
  const find = (type: ReferenceType) => references.find((one) => one?.referenceType?.toUpperCase() === type)?.referenceValue;
  // A Form I-9 is looked at where it is downloaded, and the other way round.
  return find(wanted) ?? (classification === 'I9' ? find(wanted === 'VIEW' ? 'DOWNLOAD' : 'VIEW') : undefined);
}

export const isLink = ({ externalReferences = [], webLink }: DocumentRecord) => externalReferences.length > 0 || Boolean(webLink);

/** Whole, if it is a web address by the rule that the service checks it with, too. */
export function canonicalizeUrl(text = ''): string | undefined {
  // biome-ignore lint/suspicious/noControlCharactersInRegex: these are what it must not have.
  const isClean = /^(https?:|[^:]*$)/i.test(text) && !/[\s"<>\\^`{|}\x00-\x1F\x7F]/.test(text);
  const address = text.includes(':') ? text : `http://${text}`;
  return text !== '' && isClean && URL.canParse(address) ? address : undefined;
}

/** Links of the firm's own library lead nowhere strange. */
export const openLink = (document: DocumentRecord, wanted: ReferenceType = 'VIEW', isTrusted = false): Promise<boolean> =>
  openAddress(addressOf(document, wanted), isTrusted || document.hideRedirectDialog === true);

/** In a window of its own. Who leaves the portal for it is told so before. */
export async function openAddress(text: string | undefined, isTrusted = false): Promise<boolean> {
  const address = canonicalizeUrl(text);
  // Only its host tells where a link leads: its name is whatever somebody has given it.
  if (!isTrusted && !(await agreed(leavingPortalMessage(address ? new URL(address).host : (text ?? ''))))) return false;
  if (address) await openOutside(address);
  else await showMessage(faultyLinkMessage());
  return address !== undefined;
}
