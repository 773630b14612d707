import { logAndSwallow } from '@vandrel/framework/errors';
import { loadRights, type Right, rightCodes } from '@vandrel/framework/rights';
import { guardedFieldRights } from '@vandrel/people/codes';
import { zip } from 'es-toolkit';
import type { ReportClient, ReportInputs } from '../data/records';

const codes = { ...rightCodes, taxId: guardedFieldRights.taxId };

/**
 * Returns the options that would show numbers in full, or their last digits, if the user may not
 * see them.
 */
function unseenMasksOf(option: string, right: Right | undefined): string[] {
  if (right && !right.isMasked) return [];
  const canSeeLastDigits = right?.visible && right.partialMask;
  return canSeeLastDigits ? [`${option}.OV_UNMASK`] : [`${option}.OV_UNMASK`, `${option}.OV_MASK`];
}
const payOptions = [
  'employeeDataGroups.OV_EEIC_PAY_RATES_SAL',
  'employeeDataGroups.OV_EE_EARN_DED',
  'employeeAnnualWage.true',
];

async function loadUnseenOptionsOf(caid: string): Promise<string[]> {
  const rights = await loadRights(caid, codes).catch(
    logAndSwallow('What may be hidden isn’t offered.'),
  );
  return [
    ...unseenMasksOf('maskSsn', rights?.taxId),
    ...unseenMasksOf('maskBankAccount', rights?.workerAccounts),
    ...(rights?.pay.isMasked === false ? [] : payOptions),
  ];
}

/**
 * Returns the options that would add data to the file that the user may not see elsewhere. The keys
 * are companies, the values have the form "option.value".
 */
export async function loadUnseenOptions(
  clients: readonly ReportClient[],
): Promise<Record<string, string[]>> {
  const caids = clients.map(({ caid }) => caid);
  const options = await Promise.all(caids.map(loadUnseenOptionsOf));
  return Object.fromEntries(zip(caids, options));
}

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
export function visibleValuesOf<Value extends readonly [value: unknown, ...rest: unknown[]]>(
  option: string,
  values: readonly Value[],
  inputs: ReportInputs,
  clients: readonly ReportClient[],
): readonly Value[] {
  const visible = values.filter(([value]) => !isUnseen(option, value, inputs, clients));
  return visible.length > 0 ? visible : values.slice(0, 1);
}
