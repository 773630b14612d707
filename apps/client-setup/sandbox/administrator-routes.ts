import {
  markSandboxOnly,
  onlyIf,
  type Routes,
  refuse,
  type SandboxRequest,
} from '@vandrel/sandbox/area';
import { withJsonPatch } from '@vandrel/sandbox/json-patch';
import type { User } from '@vandrel/sandbox/world';
import { refuseWith } from './messages';
import { roleAssignmentsOf } from './onboarding-book';

type AreaRequest = SandboxRequest<'onboarding'>;

const administering = onlyIf(({ book, user }: AreaRequest) => book.administrators.canChange(user));
const about = (work: (asked: AreaRequest, user: User) => unknown) =>
  administering((asked) =>
    work(asked, asked.book.administrators.find(asked.parameters['userId']) ?? refuse(404)),
  );

const shown = ({ book }: AreaRequest, user: User) =>
  markSandboxOnly(book.administrators.recordOf(user), 'isInvited');

function invite(asked: AreaRequest): unknown {
  const invited = asked.book.administrators.invite(asked.body ?? {}, asked.user);
  return 'id' in invited ? refuseWith(invited, asked) : { content: shown(asked, invited) };
}

const noPhone = { country: '', areaCode: '', number: '' };
function change(asked: AreaRequest, user: User): unknown {
  const { administrators } = asked.book;
  // A JSON patch can only replace a member that exists, so users without a phone get an empty one
  // first.
  const changed = withJsonPatch(
    { primaryTelephone: noPhone, ...administrators.recordOf(user) },
    asked.body,
  );
  if (!changed) return refuse(400, [], 'See `Administrator` in the client.');
  const refusal = administrators.change(user, changed, asked.user);
  return refusal
    ? refuseWith(refusal, asked, refusal.id === 'SETUP301' ? 409 : 422)
    : { content: shown(asked, user) };
}

const users = '/onboarding-rem/v1/companies/:caid/users';

export const administratorRoutes: Routes<'onboarding'> = {
  [`GET ${users}`]: administering((asked) => ({
    content: asked.book.administrators.users.map((user) => shown(asked, user)),
  })),
  [`POST ${users}/invite`]: administering(invite),
  [`GET ${users}/:userId`]: about((asked, user) => ({ content: shown(asked, user) })),
  [`PATCH ${users}/:userId`]: about(change),
  [`GET ${users}/:userId/roleassignments`]: ({ user, world, company, parameters }) =>
    // Only staff have role assignments, at the clients they help.
    user.guid === parameters['userId'] && company !== world.firm
      ? { content: roleAssignmentsOf(user, world.companies) }
      : refuse(403),
};
