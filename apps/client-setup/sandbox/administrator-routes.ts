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

const forSuperAdministrators = onlyIf(({ book, user }: AreaRequest) =>
  book.administrators.canChange(user),
);
/** Handles requests about the administrator whose id is in the address. */
const aboutAdministrator = (work: (asked: AreaRequest, administrator: User) => unknown) =>
  forSuperAdministrators((asked) => {
    const administrator = asked.book.administrators.find(asked.parameters['userId']);
    return administrator ? work(asked, administrator) : refuse(404);
  });

const recordOf = ({ book }: AreaRequest, user: User) =>
  markSandboxOnly(book.administrators.recordOf(user), 'isInvited');

function invite(asked: AreaRequest): unknown {
  const invited = asked.book.administrators.invite(asked.body ?? {}, asked.user);
  return 'id' in invited ? refuseWith(invited, asked) : { content: recordOf(asked, invited) };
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
  if (!changed) return refuse(400, { reason: 'See `Administrator` in the client.' });
  const refusal = administrators.change(user, changed, asked.user);
  if (refusal) return refuseWith(refusal, asked, refusal.id === 'SETUP301' ? 409 : 422);
  return { content: recordOf(asked, user) };
}

const users = '/onboarding-rem/v1/companies/:caid/users';

export const administratorRoutes: Routes<'onboarding'> = {
  [`GET ${users}`]: forSuperAdministrators((asked) => ({
    content: asked.book.administrators.users.map((user) => recordOf(asked, user)),
  })),
  [`POST ${users}/invite`]: forSuperAdministrators(invite),
  [`GET ${users}/:userId`]: aboutAdministrator((asked, user) => ({
    content: recordOf(asked, user),
  })),
  [`PATCH ${users}/:userId`]: aboutAdministrator(change),
  [`GET ${users}/:userId/roleassignments`]: ({ user, world, company, parameters }) =>
    // Only staff have role assignments, at the clients they help.
    user.guid === parameters['userId'] && company !== world.firm
      ? { content: roleAssignmentsOf(user, world.companies) }
      : refuse(403),
};
