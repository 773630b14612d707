import type { Service } from '../area';
import { fieldsOf, reply } from '../remote-object';

const digits = (companyId: unknown) => String(companyId ?? '').replace(/\D/g, '');

/** Companies that only this service knows, for the refusals that those of the sample world don't give. */
const refused: Readonly<Record<string, string>> = {
  '00930011': 'USR_REM_107',
  '00930028': 'USR_REM_104',
  '00930035': 'USR_REM_120',
};

interface AccessRequest {
  id: string;
  guid: string;
  companyId: string;
  comment: string;
}

/** Requests for access to a company: they wait for its administrator. */
export function userAccess(app: Service) {
  app.post('/legacyuseraccess-rem/do/json/userRemote/saveChangeRequestForUser', async (context) => {
    const { world, session } = context.var;
    const { clientAccountNbr, ssoGuid, comment } = fieldsOf(await context.req.json());
    // Nobody asks in another's name.
    if (ssoGuid !== session.user.guid) return context.json({ messages: [] }, 403);

    const requests = world.part<AccessRequest[]>('access-requests', () => []);
    const companyId = digits(clientAccountNbr);
    const company = world.companies.find((one) => digits(one.displayId) === companyId);
    const refuse = (responseCode: string) => context.json(reply({ responseCode }));
    if (Object.hasOwn(refused, companyId)) return refuse(refused[companyId]!);
    if (!company) return refuse('USR_REM_102');
    if (session.user.caids.includes(company.caid)) return refuse('USR_REM_104');
    if (requests.some((one) => one.guid === ssoGuid && one.companyId === companyId)) return refuse('USR_REM_106');
    const id = `CR-${1001 + requests.length}`;
    requests.push({ id, guid: ssoGuid, companyId, comment });
    return context.json(reply({ changeRequestId: id }));
  });
}
