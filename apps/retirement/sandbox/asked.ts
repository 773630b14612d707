import { type AskedByUser, forUser, refuse } from '@vandrel/sandbox/area';
import { withoutPay, withoutTaxIds } from '../src/shared/pay-figures';
import type { Census } from './census';
import type { Member } from './member';
import { accessOf, censusOf, type Employer, employersIn, mayAskAbout, type Seen, seenBy } from './plans';

export interface AskedHere extends AskedByUser, Seen {
  employer: Employer;
  census: Census;
}

/** What the plan service wraps its answers in. */
export const answer = <Content>(content: Content, more: object = {}) => ({ content, ...more });
export const refuseWith = (codes: readonly string[]) => Response.json({ errors: codes.map((code) => ({ code })) }, { status: 422 });

const about = (mayNot: (asked: AskedByUser) => boolean, work: (asked: AskedHere) => unknown) =>
  forUser(async (asked) => {
    const { world, user, parameters } = asked;
    const employer = employersIn(world).find(({ companyId }) => `${companyId}` === parameters['companyId']);
    if (!employer || !mayAskAbout(user, employer) || mayNot(asked)) return refuse(403);
    const seen = seenBy(world, user)(employer);
    const found = await work({ ...asked, ...seen, employer, census: censusOf(world, employer) });
    const shown = seen.seesPay ? found : withoutPay(found);
    return seen.seesTaxIds ? shown : withoutTaxIds(shown);
  });
export const looking = (work: (asked: AskedHere) => unknown) => about(({ user }) => accessOf(user) === 'nothing', work);
export const opening = (work: (asked: AskedHere) => unknown) =>
  about(({ user }) => !['open', 'change'].includes(`${accessOf(user)}`), work);
export const changing = (work: (asked: AskedHere) => unknown) => about(({ user }) => accessOf(user) !== 'change', work);

/** Amounts from which pay can be worked out, also those in a file. */
export const seeingPay = (work: (asked: AskedHere) => unknown) => (asked: AskedHere) => (asked.seesPay ? work(asked) : refuse(403));

export const aboutMember = (work: (asked: AskedHere, member: Member) => unknown) => (asked: AskedHere) => {
  const member = asked.census.find(Number(asked.parameters['employeeNumber']));
  return member ? work(asked, member) : refuse(404);
};
