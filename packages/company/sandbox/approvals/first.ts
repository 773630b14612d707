import { maskedAccount } from '@vandrel/sandbox/banks';
import { firstAndLastNameAt } from '@vandrel/sandbox/people';
import type { Company, World } from '@vandrel/sandbox/world';
import { range } from 'es-toolkit';
import { approverTypes, changesBy, changeTypes } from '../../src/approvals/approvals';
import { accessRequest } from './access';
import type { KeptRule } from './book';
import { type HeldChange, namedPersonOf } from './change';

const bakery = 'A10071';
const caterer = 'A10088';
const larkspur = 'A10120';
const day = 86_400_000;

/** Only Larkspur has rules from the start. */
export const firstRules = ({ caid }: Company): KeptRule[] =>
  caid === larkspur
    ? [
        {
          id: 'R1',
          changeTypes: [changeTypes.directDeposit],
          changesBy: changesBy.employees,
          approverType: approverTypes.administrators,
        },
      ]
    : [];

/**
 * The requests that exist from the start: requests for access, and changes that were decided
 * before. The services for people and payroll add their own.
 */
export function firstRequests(company: Company, world: World): HeldChange[] {
  const daysAgo = (days: number) => new Date(world.now().getTime() - days * day).toISOString();
  const userBy = (name: string) => world.users.find(({ username }) => username === name)!;
  const nobody = () => false;

  if (company.caid === caterer) {
    const change = accessRequest(
      company,
      world,
      userBy('newcomer'),
      'I do the books from January on.',
    );
    return [{ ...change, requestedAt: daysAgo(1), status: 'PENDING' }];
  }
  if (company.caid === bakery) {
    const [marisol] = company.people;
    if (!marisol) return [];
    const decidedBy = namedPersonOf(userBy('admin'));
    return [
      {
        id: 'H1',
        changeType: changeTypes.personalData,
        requestedBy: namedPersonOf(userBy('employee')),
        requestedAt: daysAgo(383),
        changes: [{ name: 'lastName', before: 'Ibarra', after: 'Alvarez' }],
        mayDecide: nobody,
        status: 'APPROVED',
        decidedBy,
        decidedAt: daysAgo(381),
      },
      {
        id: 'H2',
        changeType: changeTypes.clientAccess,
        requestedBy: { name: 'Dana Whitfield' },
        requestedAt: daysAgo(41),
        changes: [{ name: 'access', after: `${company.name} (${company.displayId})` }],
        comment: 'For the new website.',
        mayDecide: nobody,
        status: 'DECLINED',
        decidedBy,
        decidedAt: daysAgo(40),
        reason: 'The website needs no access to our payroll.',
      },
    ];
  }
  if (company.caid !== larkspur) return [];

  const administrator = userBy('group');
  const waiting = range(1000).map((index): HeldChange => {
    const requester = { name: firstAndLastNameAt(index).join(' ') };
    const comment = index % 3 === 0 ? '' : `For store ${1 + (index % 60)}.`;
    return {
      ...accessRequest(company, world, requester, comment),
      id: `A${index + 1}`,
      requestedAt: daysAgo(2 + index / 12),
      status: 'PENDING',
    };
  });
  const statuses = ['APPROVED', 'APPROVED', 'DECLINED', 'APPROVED', 'WITHDRAWN'] as const;
  const decided = company.people.slice(0, 300).map(({ firstName, lastName }, index): HeldChange => {
    const status = statuses[index % statuses.length]!;
    const isDecided = status !== 'WITHDRAWN';
    return {
      id: `H${index + 1}`,
      changeType: changeTypes.directDeposit,
      requestedBy: { name: `${firstName} ${lastName}` },
      requestedAt: daysAgo(95 + index),
      changes: [
        {
          name: 'bankAccount',
          before: maskedAccount(`${4000 + index}`),
          after: maskedAccount(`${6000 + index}`),
        },
      ],
      mayDecide: nobody,
      status,
      ...(isDecided && { decidedBy: namedPersonOf(administrator), decidedAt: daysAgo(94 + index) }),
      ...(status === 'DECLINED' && { reason: 'The account belongs to someone else.' }),
    };
  });
  return [...waiting, ...decided];
}
