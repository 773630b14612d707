import { BaseDTO, contract } from '@vandrel/framework/contracts';
import { remoteOperation, restService } from '@vandrel/framework/rest-service';
import type { PersonKey } from '@vandrel/people/person';

interface Company {
  ssoCaid: string;
  clientNumber: string;
}
const PayrollClientInfo = contract<Company>(
  'com.vandrel.qel.common.payroll.dto.PayrollClientInfo',
  BaseDTO,
  ['ssoCaid', 'clientNumber'],
);

const reportingSecurity = remoteOperation<{ hasEmployeeProfile?: boolean } | null, Company>()(
  '/people-rem/do/json/PartyReportingSecurityRemote/getPartyReportingSecurityResponse',
  (_, company) => Object.assign(new PayrollClientInfo(), company),
);

/** Returns true if the company has profiles of its employees and the user may see them. */
export async function hasEmployeeProfile({ ssoCaid, clientId }: PersonKey): Promise<boolean> {
  const { ask } = restService(
    'tovlik.people.remote.url',
    { ask: reportingSecurity },
    { headers: () => ({ 'X-vndl-caid': ssoCaid }) },
  );
  const answer = await ask({}, { ssoCaid, clientNumber: clientId });
  return answer?.hasEmployeeProfile === true;
}
