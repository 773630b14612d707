import { type AskedByUser, forUser, refuse } from '@vandrel/sandbox/area';
import type { Census } from './census';
import type { Member } from './member';
import { accessOf, censusOf, type Employer, employersIn, mayAskAbout } from './plans';

export interface AskedHere extends AskedByUser {
  employer: Employer;
  census: Census;
}

/** What the plan service wraps its answers in. */
export const answer = <Content>(content: Content, more: object = {}) => ({ content, ...more });
export const refuseWith = (codes: readonly string[]) => Response.json({ errors: codes.map((code) => ({ code })) }, { status: 422 });

const about = (mayNot: (asked: AskedByUser) => boolean, work: (asked: AskedHere) => unknown) =>
  forUser((asked) => {
    const { world, user, parameters } = asked;
    const employer = employersIn(world).find(({ companyId }) => `${companyId}` === parameters['companyId']);
    if (!employer || !mayAskAbout(user, employer) || mayNot(asked)) return refuse(403);
    return work({ ...asked, employer, census: censusOf(world, employer) });
  });
export const looking = (work: (asked: AskedHere) => unknown) => about(({ user }) => accessOf(user) === 'nothing', work);
export const opening = (work: (asked: AskedHere) => unknown) =>
  about(({ user }) => !['open', 'change'].includes(`${accessOf(user)}`), work);
export const changing = (work: (asked: AskedHere) => unknown) => about(({ user }) => accessOf(user) !== 'change', work);

export const aboutMember = (work: (asked: AskedHere, member: Member) => unknown) => (asked: AskedHere) => {
  const member = asked.census.find(Number(asked.parameters['employeeNumber']));
  return member ? work(asked, member) : refuse(404);
};
