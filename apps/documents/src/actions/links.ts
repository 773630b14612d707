import { agreed, showMessage } from '@vandrel/framework/notifications';
import { openOutside } from '@vandrel/framework/open-outside';
import type { DocumentRecord } from '../data/records';
import { faultyLinkMessage, leavingPortalMessage } from '../messages';

export type ReferenceType = 'VIEW' | 'DOWNLOAD';

/**
 * Returns the address of a document that is stored elsewhere. An external reference wins over a web
 * link.
 */
export function addressOf(document: DocumentRecord, wanted: ReferenceType): string | undefined {
  const { externalReferences: references = [], classification, webLink } = document;
  if (references.length === 0) return webLink;
  const addressFor = (type: ReferenceType) =>
    references.find((one) => one?.referenceType?.toUpperCase() === type)?.referenceValue;
  const address = addressFor(wanted);
  if (classification !== 'I9') return address;
  // A Form I-9 may have only one of the two addresses. It then serves both to view and to download.
  return address ?? addressFor(wanted === 'VIEW' ? 'DOWNLOAD' : 'VIEW');
}

export const isLink = ({ externalReferences = [], webLink }: DocumentRecord) =>
  externalReferences.length > 0 || Boolean(webLink);

/**
 * Returns the full web address, or undefined if the text isn't a valid one. The service uses the
 * same rule.
 */
export function canonicalizeUrl(text = ''): string | undefined {
  // biome-ignore lint/suspicious/noControlCharactersInRegex: these are what it must not have.
  const isClean = /^(https?:|[^:]*$)/i.test(text) && !/[\s"<>\\^`{|}\x00-\x1F\x7F]/.test(text);
  const address = text.includes(':') ? text : `http://${text}`;
  return text !== '' && isClean && URL.canParse(address) ? address : undefined;
}

interface OpenLinkOptions {
  referenceType?: ReferenceType;
  /** True for links of the firm's own library. They open without a question. */
  isTrusted: boolean;
}

/** Returns true if the link was opened. */
export const openLink = (
  document: DocumentRecord,
  { referenceType = 'VIEW', isTrusted }: OpenLinkOptions,
): Promise<boolean> =>
  openAddress(
    addressOf(document, referenceType),
    isTrusted || document.hideRedirectDialog === true,
  );

/** Opens an address in a new window. The user is asked first, as they leave the portal. */
export async function openAddress(text: string | undefined, isTrusted = false): Promise<boolean> {
  const address = canonicalizeUrl(text);
  if (!isTrusted) {
    // The question shows the host, because the link's name can say anything.
    const site = address ? new URL(address).host : (text ?? '');
    const isConfirmed = await agreed(leavingPortalMessage(site));
    if (!isConfirmed) return false;
  }
  if (!address) {
    await showMessage(faultyLinkMessage());
    return false;
  }
  await openOutside(address);
  return true;
}
