import { translator } from '@vandrel/framework/locale';
import type { TaxAgency } from '../shared/agency-records';
import type { NamedAgency } from './content/content';
import type { Key } from './texts/en';

const textOf = translator<Key>();

/** Returns the agency's own name for its number, or a general one. */
export const numberNameOf = ({ taxpayerIdName }: TaxAgency): string =>
  taxpayerIdName || textOf('taxes.registration.numberName');

export const withNameDefaults = (agency: TaxAgency): NamedAgency => ({
  ...agency,
  numberName: numberNameOf(agency),
  stateName: agency.taxStateFullName || textOf('taxes.registration.stateName'),
});
