import { logAndSwallow } from '@vandrel/framework/errors';
import { type Right, rightCodes, rightsOf } from '@vandrel/framework/rights';
import { guardedFieldRights } from '@vandrel/people/codes';
import type { ReportClient, ReportInputs } from '../data/records';

const codes = { ...rightCodes, taxId: guardedFieldRights.taxId };

/**
 * Returns the options that would show numbers in full, or their last digits, if the user may not
 * see them.
 */
function numbers(option: string, right: Right | undefined): string[] {
  if (right && !right.isMasked) return [];
  return [
    `${option}.OV_UNMASK`,
    ...(right?.visible && right.partialMask ? [] : [`${option}.OV_MASK`]),
  ];
}
const pay = [
  'employeeDataGroups.OV_EEIC_PAY_RATES_SAL',
  'employeeDataGroups.OV_EE_EARN_DED',
  'employeeAnnualWage.true',
];

async function unseenOf(caid: string): Promise<string[]> {
  const found = await rightsOf(caid, codes).catch(
    logAndSwallow('What may be hidden isn’t offered.'),
  );
  return [
    ...numbers('maskSsn', found?.taxId),
    ...numbers('maskBankAccount', found?.workerAccounts),
    ...(found?.pay.isMasked === false ? [] : pay),
  ];
}

/**
 * Returns the options that would add data to the file that the user may not see elsewhere. The keys
 * are companies, the values have the form "option.value".
 */
export const loadUnseenOptions = async (
  clients: readonly ReportClient[],
): Promise<Record<string, string[]>> =>
  Object.fromEntries(
    await Promise.all(clients.map(async ({ caid }) => [caid, await unseenOf(caid)] as const)),
  );

/** True if the user may not see this option's data in at least one of the companies. */
export const isUnseen = (
  option: string,
  value: unknown,
  { unseen }: ReportInputs,
  clients: readonly ReportClient[],
): boolean => clients.some(({ caid }) => unseen?.[caid]?.includes(`${option}.${value}`));

/**
 * Returns the values that the user can choose. If none is allowed, it returns the first one, which
 * masks the numbers.
 */
export function offeredOf<Value extends readonly [value: unknown, ...rest: unknown[]]>(
  option: string,
  values: readonly Value[],
  inputs: ReportInputs,
  clients: readonly ReportClient[],
): readonly Value[] {
  const offered = values.filter(([value]) => !isUnseen(option, value, inputs, clients));
  return offered.length > 0 ? offered : values.slice(0, 1);
}
