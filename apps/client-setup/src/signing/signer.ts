import type { WorkingCompany } from '@vandrel/company/identity';
import { signingStatusOf } from './envelopes';
import { type Signatory, signingService } from './signing-service';

/**
 * True if this user is the one who signs. Staff never are. If the purchaser signs but their user id
 * isn't known, every client user counts, and the service checks who it is.
 */
export const isSigner = (
  { isInternalUser, userGuid }: WorkingCompany,
  { ueid, purchasingAuthority = false }: Signatory = {},
): boolean => {
  if (isInternalUser) return false;
  return ueid === undefined ? purchasingAuthority : ueid === userGuid;
};

/** Returns whether this user still has to sign a document. */
export async function checkSignaturePending(company: WorkingCompany): Promise<boolean> {
  const { caid } = company;
  const signatory = await signingService.signatory({ caid });
  if (!isSigner(company, signatory?.current)) return false;
  const documents = await signingService.documents({ caid, onlySelected: true });
  return documents.some((task) => signingStatusOf(task) === 'unsigned');
}
