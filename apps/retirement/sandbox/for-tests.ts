import { type Day, dayOf } from '@vandrel/core/day';
import { createSandbox } from '@vandrel/sandbox';
import { askAs } from '@vandrel/sandbox/for-tests';
import { rels } from '../src/shared/codes';
import type { Linked, PlanCompany, PlanList, RetirementWorker } from '../src/shared/records';

export const bakeryName = 'Juniper & Finch Bakery';
export const marketsCompanyName = 'Larkspur Markets';
export const buildersName = 'Alder & Wren Builders';

/**
 * Returns functions that send requests as the page does. They follow links, and only use the path
 * of each link.
 */
export function sandboxClientFor(username = 'admin', sandbox = createSandbox(username)) {
  const ask = (address: string, sent?: object) => askAs(sandbox, username, address, sent);
  const plans = async (query = ''): Promise<PlanList> =>
    (await ask(`GET /retirement-rem/plans${query}`)).json();
  const findCompany = async (name = bakeryName): Promise<PlanCompany> =>
    (await plans())
      .plansList!.flatMap(({ companies }) => companies)
      .find(({ companyName }) => companyName === name)!;
  const follow = (
    of: Linked,
    rel: string,
    suffix = '',
    sent?: object,
    method = sent ? 'POST' : 'GET',
  ) => {
    const link = of.links!.find((one) => one.rel === rel);
    if (!link) throw new Error(`${username} has no link “${rel}”.`);
    const { pathname, search } = new URL(link.href);
    return ask(`${method} ${pathname.replace(/\/$/, '')}${suffix}${search}`, sent);
  };
  const read = async <T>(...link: Parameters<typeof follow>): Promise<T> =>
    (await (await follow(...link)).json()).content;
  const people = async (name?: string, query = '') =>
    (
      await read<{ retirementWorkers: RetirementWorker[] }>(
        await findCompany(name),
        rels.workers,
        query,
      )
    ).retirementWorkers;
  const today = (): Day => dayOf(sandbox.world.now(), 'America/New_York');
  return { sandbox, ask, plans, findCompany, follow, read, people, today };
}

const heads =
  'Employee ID,Social Security number,Last name,Salary,Hours,Social Security wages,Pre-tax,Roth,Employer match,Loan 1 number,Loan 1 payment';
/**
 * Returns a payroll file for the bakery with two errors: the loan of Marisol Alvarez has no number,
 * and the last row belongs to no employee.
 */
export const payrollFile = (
  name = 'payroll.csv',
  rows = [alvarez, '103,,Chowdhury,"$2,500.00",80,2500,100.10,50,75,,', '999,,Nobody,1,1,1,,,,,'],
) => new File([[heads, ...rows].join('\r\n')], name, { type: 'text/csv' });
const alvarez = '101,,Alvarez,1960,80,1960,117.60,,58.80,,150.00';
