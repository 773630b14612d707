import { forUser, onlyIf, refuse, type SandboxUserRequest } from '@vandrel/sandbox/area';
import { withoutPay, withoutTaxIds } from '../src/shared/pay-figures';
import type { Census } from './census';
import type { Member } from './member';
import {
  accessOf,
  censusOf,
  type DataRights,
  dataRightsLookup,
  type Employer,
  employersIn,
  mayAskAbout,
} from './plans';

export interface AreaRequest extends SandboxUserRequest, DataRights {
  employer: Employer;
  census: Census;
}

/** Wraps a response in the format of the plan service. */
export const answer = <Content>(content: Content, more: object = {}) => ({ content, ...more });
export function refuseWith(codes: readonly string[]): never {
  throw Response.json({ errors: codes.map((code) => ({ code })) }, { status: 422 });
}

const about = (
  mayNot: (asked: SandboxUserRequest) => boolean,
  work: (asked: AreaRequest) => unknown,
) =>
  forUser(async (asked) => {
    const { world, user, parameters } = asked;
    const employer = employersIn(world).find(
      ({ companyId }) => `${companyId}` === parameters['companyId'],
    );
    if (!employer || !mayAskAbout(user, employer) || mayNot(asked)) return refuse(403);
    const seen = dataRightsLookup(world, user)(employer);
    const found = await work({ ...asked, ...seen, employer, census: censusOf(world, employer) });
    const shown = seen.seesPay ? found : withoutPay(found);
    return seen.seesTaxIds ? shown : withoutTaxIds(shown);
  });
export const forViewers = (work: (asked: AreaRequest) => unknown) =>
  about(({ user }) => accessOf(user) === 'nothing', work);
export const forStaffAndEditors = (work: (asked: AreaRequest) => unknown) =>
  about(({ user }) => !['open', 'change'].includes(`${accessOf(user)}`), work);
export const forEditors = (work: (asked: AreaRequest) => unknown) =>
  about(({ user }) => accessOf(user) !== 'change', work);

/** For responses and files whose amounts reveal an employee's pay. */
export const forPayViewers = onlyIf(({ seesPay }: AreaRequest) => seesPay);

export const aboutMember =
  (work: (asked: AreaRequest, member: Member) => unknown) => (asked: AreaRequest) =>
    work(asked, asked.census.find(Number(asked.parameters['employeeNumber'])) ?? refuse(404));
