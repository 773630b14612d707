import type { TaxType } from '@vandrel/company/codes';
import type { GeoArea } from '@vandrel/company/geo-areas';

const withoutIncomeTax = 'AK FL NV NH SD TN TX WA WY'.split(' ');
/** Other taxes of some states. All states have unemployment tax, and most have income tax. */
const otherTaxes: Readonly<Record<string, readonly (readonly [type: TaxType, name: string])[]>> = {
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
  const incomeTax = withoutIncomeTax.includes(abbreviation)
    ? []
    : [['stateIncomeTax', 'Income Tax'] as const];
  const taxes = [
    ...incomeTax,
    ['stateUnemployment', 'Unemployment'] as const,
    ...(otherTaxes[abbreviation] ?? []),
  ];
  return taxes.map(([type, taxName]) => [type, `${name} ${taxName}`] as const);
}
