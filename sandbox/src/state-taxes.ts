import type { TaxType } from '@vandrel/company/codes';
import type { GeoArea } from '@vandrel/company/geo-areas';

const withoutIncomeTax = 'AK FL NV NH SD TN TX WA WY'.split(' ');
/** Other taxes of some states. All states have unemployment tax, and most have income tax. */
const others: Readonly<Record<string, readonly (readonly [type: TaxType, name: string])[]>> = {
  CA: [
    ['stateSurcharge', 'Employment Training Tax'],
    ['stateDisability', 'Disability'],
  ],
  CO: [
    ['stateSurcharge', 'Support Surcharge'],
    ['statePaidLeave', 'Paid Leave'],
  ],
  KY: [['stateSurcharge', 'Service Capacity Upgrade Fund']],
  NJ: [
    ['stateDisability', 'Disability'],
    ['statePaidLeave', 'Family Leave'],
  ],
  NY: [
    ['stateDisability', 'Disability'],
    ['statePaidLeave', 'Family Leave'],
  ],
  OH: [['stateWorkersCompensation', 'Workers’ Compensation']],
  OR: [
    ['stateTransit', 'Statewide Transit Tax'],
    ['statePaidLeave', 'Paid Leave'],
  ],
  WA: [
    ['statePaidLeave', 'Paid Leave'],
    ['stateLongTermCare', 'Long-Term Care'],
    ['stateWorkersCompensation', 'Workers’ Compensation'],
  ],
};

/** Returns the taxes that every employer in a state pays or withholds. */
export function stateTaxesOf({
  name,
  abbreviation,
}: Pick<GeoArea, 'name' | 'abbreviation'>): (readonly [type: TaxType, name: string])[] {
  const income = withoutIncomeTax.includes(abbreviation)
    ? []
    : [['stateIncomeTax', 'Income Tax'] as const];
  return [
    ...income,
    ['stateUnemployment', 'Unemployment'] as const,
    ...(others[abbreviation] ?? []),
  ].map(([type, tax]) => [type, `${name} ${tax}`] as const);
}
