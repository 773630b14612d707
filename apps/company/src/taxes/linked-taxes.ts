import { linkedTaxes } from '@vandrel/company/codes';
import type { ClientTax, TaxInfoGroup } from '@vandrel/company/taxes';
import { textBy } from '@vandrel/framework/locale';
import { VandrelMessageConfirmDelete } from '@vandrel/framework/messages';
import type { Key } from '../texts/en';
import { visible } from './state-taxes';

/** What is deleted along with a tax: it comes first. */
export function linkedTo(tax: ClientTax, { stateTaxInfoGroup }: TaxInfoGroup): ClientTax[] {
  const sets: readonly (readonly string[])[] = linkedTaxes[tax.systemTax?.stateGeoAreaType?.value ?? ''] ?? [];
  const linked = sets.find((types) => types.includes(tax.taxType)) ?? [];
  const inState = Object.entries(stateTaxInfoGroup ?? {}).flatMap(([member, held]) => (member.startsWith('state') && held) || []);
  return [tax, ...inState.filter(({ taxId, taxType }) => taxId !== tax.taxId && linked.includes(taxType))];
}

const textOf = textBy<Key>();
const question = (text: Key, header: Key, names: string) => new VandrelMessageConfirmDelete(undefined, text, header, names);

/** Names all that goes. Who has taxes in Washington knows them by what they are for. */
export function deleteQuestion(taxes: readonly ClientTax[], several: Key = 'company.taxes.deleteSeveral'): VandrelMessageConfirmDelete {
  const name = taxes[0]!.systemTax?.stateGeoAreaType?.name;
  if (name === 'Washington') return question('company.taxes.deleteWashington', 'company.taxes.deleteHeader', name);
  const names = visible(taxes).map(({ taxName }) => taxName);
  return question(names.length > 1 ? several : 'company.taxes.deleteOne', 'company.taxes.deleteHeader', names.join(', '));
}

/** The same, where people still work in the state: whoever believes it empty has to read that first. */
export function warnedOf(people: number, state: string, asked: VandrelMessageConfirmDelete): VandrelMessageConfirmDelete {
  if (people === 0) return asked;
  const text = `${textOf(asked.text as Key, asked.messageArgs as string)}\n\n${textOf('company.taxes.stillWork', state, people)}`;
  return new VandrelMessageConfirmDelete(undefined, text, asked.header!);
}
