import { logAndSwallow } from '@vandrel/framework/errors';
import { type Right, rightCodes, rightsOf } from '@vandrel/framework/rights';
import { guardedFieldRights } from '@vandrel/people/codes';
import type { ReportClient, ReportInputs } from '../data/records';

const codes = { ...rightCodes, taxId: guardedFieldRights.taxId };

/** In full, or their last digits. */
function numbers(option: string, right: Right | undefined): string[] {
  if (right && !right.isMasked) return [];
  return [`${option}.OV_UNMASK`, ...(right?.visible && right.partialMask ? [] : [`${option}.OV_MASK`])];
}
const pay = ['employeeDataGroups.OV_EEIC_PAY_RATES_SAL', 'employeeDataGroups.OV_EE_EARN_DED', 'employeeAnnualWage.true'];

async function unseenOf(caid: string): Promise<string[]> {
  const found = await rightsOf(caid, codes).catch(logAndSwallow('What may be hidden isn’t offered.'));
  return [
    ...numbers('maskSsn', found?.taxId),
    ...numbers('maskBankAccount', found?.workerAccounts),
    ...(found?.pay.isMasked === false ? [] : pay),
  ];
}

/** What a report could tell in a file that is hidden from the user elsewhere: by company, each as "option.value". */
export const loadUnseenOptions = async (clients: readonly ReportClient[]): Promise<Record<string, string[]>> =>
  Object.fromEntries(await Promise.all(clients.map(async ({ caid }) => [caid, await unseenOf(caid)] as const)));

/** Whether it is hidden in any of these companies. */
export const isUnseen = (option: string, value: unknown, { unseen }: ReportInputs, clients: readonly ReportClient[]): boolean =>
  clients.some(({ caid }) => unseen?.[caid]?.includes(`${option}.${value}`));

/** Numbers that can’t be left out come masked. */
export function offeredOf<Value extends readonly [value: unknown, ...rest: unknown[]]>(
  option: string,
  values: readonly Value[],
  inputs: ReportInputs,
  clients: readonly ReportClient[],
): readonly Value[] {
  const offered = values.filter(([value]) => !isUnseen(option, value, inputs, clients));
  return offered.length > 0 ? offered : values.slice(0, 1);
}
