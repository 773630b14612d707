import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import type { TaxAgency } from '../shared/agency-records';
import type { Named } from './content/content';
import type { Key } from './texts/en';

const text = (key: Key) => inject(LocaleService).text(key);

/** What the agency calls its number, or what anybody would. */
export const numberNameOf = ({ taxpayerIdName }: TaxAgency): string => taxpayerIdName || text('taxes.registration.numberName');

export const namesOf = (agency: TaxAgency): Named => ({
  ...agency,
  numberName: numberNameOf(agency),
  stateName: agency.taxStateFullName || text('taxes.registration.stateName'),
});
