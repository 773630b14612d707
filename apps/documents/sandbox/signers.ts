import type { Company, Person, World } from '@vandrel/sandbox/world';
import type { Kept } from './kept';

type Order = 1 | 2;

export const secondSignerOf = ({ ackSigners = [] }: Pick<Kept, 'ackSigners'>): string | undefined =>
  ackSigners.find(({ signerOrder }) => signerOrder === 2)?.signerIdentifier;

export const hasSigned = ({ signatureRecords = [] }: Pick<Kept, 'signatureRecords'>, order: Order): boolean =>
  signatureRecords.some(({ signerOrder }) => signerOrder === order);

export const needsTwo = ({ documentSigners = [] }: Pick<Kept, 'documentSigners'>): boolean => documentSigners.length > 1;

/** Whether it is somebody else's copy, which they sign after that person. */
export const isSecondSigner = (document: Kept, weid: string): boolean => secondSignerOf(document) === weid && hasSigned(document, 1);

/** As which signer somebody has to do with a document that they get to see. */
export const orderOf = (document: Kept, weid: string): Order => (document.weId && document.weId !== weid ? 2 : 1);

/** Who signs somebody's copy: they themselves, and after them their supervisor, or whom the form names. A few have neither: nobody signs after themselves. */
export function signersFor(
  { world, company }: { world: World; company: Company },
  { documentSigners }: Kept,
  person: Person,
): Kept['ackSigners'] {
  const second = documentSigners?.find(({ signerOrder }) => signerOrder === 2);
  if (!second) return undefined;
  const isSupervisor = second.signerTypeId === 'MANAGER_SIGNER';
  const signer = isSupervisor ? world.book('people', company).supervisorOf(person)?.weid : second.signerIdentifier;
  return signersNamed(person.weid, signer === person.weid ? undefined : signer);
}
export const signersNamed = (first: string, second: string | undefined): Kept['ackSigners'] => [
  { signerIdentifier: first, signerOrder: 1 },
  ...(second ? [{ signerIdentifier: second, signerOrder: 2 as const }] : []),
];
