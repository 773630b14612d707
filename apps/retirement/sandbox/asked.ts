import { type AskedByUser, forUser, onlyIf, refuse } from '@vandrel/sandbox/area';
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
export function refuseWith(codes: readonly string[]): never {
  throw Response.json({ errors: codes.map((code) => ({ code })) }, { status: 422 });
}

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
export const seeingPay = onlyIf(({ seesPay }: AskedHere) => seesPay);

export const aboutMember = (work: (asked: AskedHere, member: Member) => unknown) => (asked: AskedHere) =>
  work(asked, asked.census.find(Number(asked.parameters['employeeNumber'])) ?? refuse(404));
