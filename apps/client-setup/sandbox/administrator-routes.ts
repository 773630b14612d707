import { markSandboxOnly, onlyIf, type Routes, refuse, type SandboxRequest } from '@vandrel/sandbox/area';
import { withJsonPatch } from '@vandrel/sandbox/json-patch';
import type { User } from '@vandrel/sandbox/world';
import { refuseWith } from './messages';
import { roleAssignmentsOf } from './onboarding-book';

type AreaRequest = SandboxRequest<'onboarding'>;

/** For super administrators, and the firm’s staff. */
const administering = onlyIf(({ book, user }: AreaRequest) => book.administrators.canChange(user));
const about = (work: (asked: AreaRequest, user: User) => unknown) =>
  administering((asked) => work(asked, asked.book.administrators.find(asked.parameters['userId']) ?? refuse(404)));

const shown = ({ book }: AreaRequest, user: User) => markSandboxOnly(book.administrators.recordOf(user), 'isInvited');

function invite(asked: AreaRequest): unknown {
  const invited = asked.book.administrators.invite(asked.body ?? {}, asked.user);
  return 'id' in invited ? refuseWith(invited, asked) : { content: shown(asked, invited) };
}

const noPhone = { country: '', areaCode: '', number: '' };
function change(asked: AreaRequest, user: User): unknown {
  const { administrators } = asked.book;
  // Whoever has no phone yet can have one put in its place, too.
  const changed = withJsonPatch({ primaryTelephone: noPhone, ...administrators.recordOf(user) }, asked.body);
  if (!changed) return refuse(400, [], 'See `Administrator` in the client.');
  const refusal = administrators.change(user, changed, asked.user);
  return refusal ? refuseWith(refusal, asked, refusal.id === 'SETUP301' ? 409 : 422) : { content: shown(asked, user) };
}

const users = '/onboarding-rem/v1/companies/:caid/users';

/** Who sets a company up. */
export const administratorRoutes: Routes<'onboarding'> = {
  [`GET ${users}`]: administering((asked) => ({ content: asked.book.administrators.users.map((user) => shown(asked, user)) })),
  [`POST ${users}/invite`]: administering(invite),
  [`GET ${users}/:userId`]: about((asked, user) => ({ content: shown(asked, user) })),
  [`PATCH ${users}/:userId`]: about(change),
  [`GET ${users}/:userId/roleassignments`]: ({ user, world, company, parameters }) =>
    // Staff have their roles at the clients whom they help.
    user.guid === parameters['userId'] && company !== world.firm ? { content: roleAssignmentsOf(user, world.companies) } : refuse(403),
};
