import type { Company, Person, World } from '@vandrel/sandbox/world';
import type { KeptDocument } from './kept-document';

type Order = 1 | 2;

export const secondSignerWeidOf = ({
  ackSigners = [],
}: Pick<KeptDocument, 'ackSigners'>): string | undefined =>
  ackSigners.find(({ signerOrder }) => signerOrder === 2)?.signerIdentifier;

export const hasSigned = (
  { signatureRecords = [] }: Pick<KeptDocument, 'signatureRecords'>,
  order: Order,
): boolean => signatureRecords.some(({ signerOrder }) => signerOrder === order);

export const needsTwo = ({
  documentSigners = [],
}: Pick<KeptDocument, 'documentSigners'>): boolean => documentSigners.length > 1;

/**
 * True if this person has to sign the document as second signer, and the owner has already signed
 * it.
 */
export const isSecondSigner = (document: KeptDocument, weid: string): boolean =>
  secondSignerWeidOf(document) === weid && hasSigned(document, 1);

/** Returns whether this person is the first or the second signer of the document. */
export const signerOrderFor = (document: KeptDocument, weid: string): Order =>
  document.weId && document.weId !== weid ? 2 : 1;

/**
 * Returns the signers of a person's copy: the person, and then their supervisor or the person whom
 * the form names. Some copies have no second signer, as nobody can sign their own copy twice.
 */
export function signersFor(
  { world, company }: { world: World; company: Company },
  { documentSigners }: KeptDocument,
  person: Person,
): KeptDocument['ackSigners'] {
  const second = documentSigners?.find(({ signerOrder }) => signerOrder === 2);
  if (!second) return undefined;
  const isSupervisor = second.signerTypeId === 'MANAGER_SIGNER';
  const signer = isSupervisor
    ? world.book('people', company).supervisorOf(person)?.weid
    : second.signerIdentifier;
  return ackSignersOf(person.weid, signer === person.weid ? undefined : signer);
}
export const ackSignersOf = (
  first: string,
  second: string | undefined,
): KeptDocument['ackSigners'] => [
  { signerIdentifier: first, signerOrder: 1 },
  ...(second ? [{ signerIdentifier: second, signerOrder: 2 as const }] : []),
];
