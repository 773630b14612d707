import { refuse, type SandboxRequest, type SandboxUserRequest } from '@vandrel/sandbox/area';
import { forClientChanges } from '@vandrel/sandbox/refusals';
import { permissionsOf, type SettingsPart } from './rights';

export type AreaRequest = SandboxRequest<'company'>;

/**
 * Returns the `caid` in a request. Some addresses also contain the company's account number and the
 * user's id, which both have to match.
 */
export function requestedCaid({
  world,
  user,
  parameters,
  body,
}: SandboxUserRequest): string | undefined {
  const { caid = body?.caid, cltacctnbrs, userguid } = parameters;
  const account = `CA:${world.company(caid)?.displayId}`;
  if (cltacctnbrs !== undefined && cltacctnbrs !== account)
    return refuse(400, { reason: `“${cltacctnbrs}” is not the company’s ${account}.` });
  return userguid === undefined || userguid === `QELSSO:${user.guid}` ? caid : undefined;
}

export const withRight =
  (part: SettingsPart, right: 'visible' | 'enabled', handle: (asked: AreaRequest) => unknown) =>
  (asked: AreaRequest) =>
    permissionsOf(asked.user, asked.company)[part][right] ? handle(asked) : refuse(403);
export const forViewers = (part: SettingsPart, handle: (asked: AreaRequest) => unknown) =>
  withRight(part, 'visible', handle);
export const forEditors = (part: SettingsPart, handle: (asked: AreaRequest) => unknown) =>
  withRight(part, 'enabled', forClientChanges(handle));

/** Refuses a request with members that the service doesn't know. */
export function checkMembers(sent: object | undefined, known: readonly string[]): void {
  const unknown = Object.keys(sent ?? {}).filter((name) => !known.includes(name));
  if (unknown.length > 0)
    refuse(400, { reason: `There is no ${unknown.join(', ')} here, only ${known.join(', ')}.` });
}
