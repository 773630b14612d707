import { mustAgreeTo } from '@vandrel/framework/notifications';
import { digitsIn } from '../account-numbers/account-numbers';
import { companyProfile } from '../profile/profile';
import type { Key } from './texts/en';

const question = { header: 'company.agencyNumber.employer', text: 'company.agencyNumber.employerText' } satisfies Record<string, Key>;

/** The one that the company has from the IRS. Typed for a state's own number, it is usually a mistake. Who can't look it up isn't held up. */
export async function isEmployerNumber(caid: string, typed: string): Promise<boolean> {
  const digits = digitsIn(typed);
  if (digits.length !== 9) return false;
  const { taxpayerIdNumber = '' } = await companyProfile.demographics({ caid }).catch(() => ({ taxpayerIdNumber: '' }));
  return digits === digitsIn(`${taxpayerIdNumber}`);
}

/** Before a number is saved as the one that an agency has given the company. */
export async function mustBeGivenBy(agencyName: string, typed: string, caid: string): Promise<void> {
  const isEmployers = await isEmployerNumber(caid, typed);
  if (isEmployers) await mustAgreeTo({ ...question, yes: 'qel.core.label.save', args: [agencyName, typed] });
}
