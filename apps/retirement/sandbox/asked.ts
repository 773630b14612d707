import { forUser, onlyIf, refuse, type SandboxUserRequest } from '@vandrel/sandbox/area';
import { withoutPay, withoutTaxIds } from '../src/shared/pay-figures';
import type { Census } from './census';
import type { Member } from './member';
import {
  accessOf,
  canOpenForms,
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

const forAllowedUsers = (
  isAllowed: (asked: SandboxUserRequest) => boolean,
  work: (asked: AreaRequest) => unknown,
) =>
  forUser(async (asked) => {
    const { world, user, parameters } = asked;
    const employer = employersIn(world).find(
      ({ companyId }) => `${companyId}` === parameters['companyId'],
    );
    if (!employer || !mayAskAbout(user, employer) || !isAllowed(asked)) return refuse(403);
    const rights = dataRightsLookup(world, user)(employer);
    const census = censusOf(world, employer);
    const content = await work({ ...asked, ...rights, employer, census });
    const contentWithoutPay = rights.seesPay ? content : withoutPay(content);
    return rights.seesTaxIds ? contentWithoutPay : withoutTaxIds(contentWithoutPay);
  });
export const forViewers = (work: (asked: AreaRequest) => unknown) =>
  forAllowedUsers(({ user }) => accessOf(user) !== 'nothing', work);
export const forStaffAndEditors = (work: (asked: AreaRequest) => unknown) =>
  forAllowedUsers(({ user }) => canOpenForms(user), work);
export const forEditors = (work: (asked: AreaRequest) => unknown) =>
  forAllowedUsers(({ user }) => accessOf(user) === 'change', work);

/** For responses and files whose amounts reveal an employee's pay. */
export const forPayViewers = onlyIf(({ seesPay }: AreaRequest) => seesPay);

export const aboutMember =
  (work: (asked: AreaRequest, member: Member) => unknown) => (asked: AreaRequest) => {
    const member = asked.census.find(Number(asked.parameters['employeeNumber']));
    return member ? work(asked, member) : refuse(404);
  };
