import type { WorkingCompany } from '@vandrel/company/identity';
import { signingStatusOf } from './envelopes';
import { type Signatory, signingService } from './signing-service';

/**
 * Nobody signs for another one, and the firm’s staff for nobody. Where the purchaser signs and nobody tells who that is, the service lets
 * only them through.
 */
export const isSigner = ({ isInternalUser, userGuid }: WorkingCompany, { ueid, purchasingAuthority = false }: Signatory = {}): boolean =>
  !isInternalUser && (ueid === undefined ? purchasingAuthority : ueid === userGuid);

/** Whether something waits for this user’s signature. */
export async function checkSignaturePending(company: WorkingCompany): Promise<boolean> {
  const { caid } = company;
  const signatory = await signingService.signatory({ caid });
  if (!isSigner(company, signatory?.current)) return false;
  const documents = await signingService.documents({ caid, onlySelected: true });
  return documents.some((task) => signingStatusOf(task, undefined) === 'unsigned');
}
