import { linkedTaxes } from '@vandrel/company/codes';
import { findGeoArea, StateGeoAreaType } from '@vandrel/company/geo-areas';
import type { ClientTax, TaxInfoGroup } from '@vandrel/company/taxes';
import { VandrelMessageConfirmDelete } from '@vandrel/framework/messages';
import type { Key } from '../texts/en';
import { visibleTaxes } from './state-taxes';

/** Returns a tax and all others that have to be deleted with it. The given tax comes first. */
export function taxesDeletedWith(tax: ClientTax, { stateTaxInfoGroup }: TaxInfoGroup): ClientTax[] {
  const { value, name } = tax.systemTax?.stateGeoAreaType ?? {};
  const state = findGeoArea(StateGeoAreaType, value, name)?.value ?? '';
  const linkedTypeSets: readonly (readonly string[])[] = linkedTaxes[state] ?? [];
  const linkedTypes = linkedTypeSets.find((types) => types.includes(tax.taxType)) ?? [];
  const stateMembers = Object.entries(stateTaxInfoGroup ?? {}).filter(([member]) =>
    member.startsWith('state'),
  );
  const stateTaxes = stateMembers.flatMap(([, held]) => held || []);
  const linked = stateTaxes.filter(
    ({ taxId, taxType }) => taxId !== tax.taxId && linkedTypes.includes(taxType),
  );
  return [tax, ...linked];
}

const question = (text: Key, names: string) =>
  new VandrelMessageConfirmDelete(
    undefined,
    text,
    'company.taxes.deleteHeader' satisfies Key,
    names,
  );

/**
 * Returns the question with the names of all taxes that will be deleted. Washington has its own
 * text, because companies know the taxes there by their purpose.
 */
export function deleteQuestion(
  taxes: readonly ClientTax[],
  textForSeveral: Key = 'company.taxes.deleteSeveral',
): VandrelMessageConfirmDelete {
  const name = taxes[0]!.systemTax?.stateGeoAreaType?.name;
  if (name === 'Washington') return question('company.taxes.deleteWashington', name);
  const names = visibleTaxes(taxes).map(({ taxName }) => taxName);
  return question(names.length > 1 ? textForSeveral : 'company.taxes.deleteOne', names.join(', '));
}
