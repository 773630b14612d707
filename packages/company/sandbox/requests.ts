import { type AskedByUser, type Asked as AskedOf, refuse } from '@vandrel/sandbox/area';
import { change } from '@vandrel/sandbox/refusals';
import { mayOf, type Part } from './rights';

export type Asked = AskedOf<'company'>;

/** By its `caid`. Some addresses also name its account and the user, who has to be the one that asks. */
export function companyOf({ world, user, parameters, body }: AskedByUser): string | undefined {
  const { caid = body?.caid, cltacctnbrs, userguid } = parameters;
  const account = `CA:${world.company(caid)?.displayId}`;
  if (cltacctnbrs !== undefined && cltacctnbrs !== account) return refuse(400, [], `“${cltacctnbrs}” is not the company’s ${account}.`);
  return userguid === undefined || userguid === `QELSSO:${user.guid}` ? caid : undefined;
}

/** For whoever may look at a part of the settings, or may change it. */
export const guarded = (part: Part, right: 'visible' | 'enabled', handle: (asked: Asked) => unknown) => (asked: Asked) =>
  mayOf(asked.user, asked.company)[part][right] ? handle(asked) : refuse(403);
export const looking = (part: Part, handle: (asked: Asked) => unknown) => guarded(part, 'visible', handle);
export const changing = (part: Part, handle: (asked: Asked) => unknown) => guarded(part, 'enabled', change(handle));

/** The service takes no members that it doesn't know. */
export function checkMembers(sent: object | undefined, known: readonly string[]): void {
  const strange = Object.keys(sent ?? {}).filter((name) => !known.includes(name));
  if (strange.length > 0) refuse(400, [], `There is no ${strange.join(', ')} here, only ${known.join(', ')}.`);
}
