import { type Routes, refuse, type SandboxRequest } from '@vandrel/sandbox/area';
import { refuseWith } from './messages';

type AreaRequest = SandboxRequest<'onboarding'>;

/** Handles requests of companies that accept the agreement in the portal, and returns its state. */
const aboutAgreement = (work: (asked: AreaRequest) => void) => (asked: AreaRequest) => {
  const { signing } = asked.book;
  if (!signing.group) return refuse(404);
  work(asked);
  return { content: signing.group };
};

const groups = '/user-registration-rem/user-registration-groups';

export const agreementRoutes: Routes<'onboarding'> = {
  [`GET ${groups}/:caid`]: aboutAgreement(() => undefined),
  [`PATCH ${groups}/:caid/tou-ack/:id`]: aboutAgreement(
    ({ book: { signing }, user, body, parameters: { id } }) => {
      // Staff can't agree on behalf of a client.
      if (user.kind === 'staff') return refuse(403);
      if (id !== signing.group!.id) return refuse(404);
      if (body?.touAck !== true) return refuse(400, { reason: 'Send `{ touAck: true }`.' });
      signing.acknowledge();
    },
  ),
  [`POST ${groups}/:caid/legal-information`]: ({ book: { signing }, body, company: { caid } }) => {
    const isOwn =
      Array.isArray(body?.caids) && body.caids.every((wanted: unknown) => wanted === caid);
    if (!isOwn) return refuse(400, { reason: 'Name the company in “caids”.' });
    return { content: signing.legalInformation ? [signing.legalInformation] : [] };
  },
  [`PATCH ${groups}/:caid/legal-information`]: aboutAgreement(
    ({ book: { signing }, body, company: { caid } }) => {
      if (body?.caid !== caid || !body.legalName || !body.address)
        return refuse(400, { reason: 'See `LegalInformation`.' });
      signing.legalInformation = body;
    },
  ),
  [`PATCH ${groups}/groups/legal-information-complete`]: aboutAgreement((asked) => {
    const refusal = asked.book.signing.completeLegal();
    if (refusal) refuseWith(refusal, asked, 409);
  }),
};
