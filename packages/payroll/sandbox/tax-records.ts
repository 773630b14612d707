import { mapValues, startCase } from 'es-toolkit';
import type { CheckWithholdingsRecord, KeyOrEntry, TaxCalculationMethod, WithholdingRecord } from '../src/records/records';
import { withholdingIdOf } from './taxes';

/** Kept by its key, a kind of check, tax or method travels with its name. */
export const asNamedEntry = <Key extends string>(value: Key) => ({ id: value, value, name: startCase(value.toLowerCase()) });
const keyOf = <Key extends string>(entry: KeyOrEntry<Key>): Key => (typeof entry === 'string' ? entry : entry.value!);

const shownMethod = (method: TaxCalculationMethod): TaxCalculationMethod => ({ ...method, type: asNamedEntry(keyOf(method.type)) });
const shownTax = ({ id: _id, ...tax }: WithholdingRecord) => ({
  ...tax,
  regulationType: asNamedEntry(keyOf(tax.regulationType)),
  selectedCalculationMethod: tax.selectedCalculationMethod && shownMethod(tax.selectedCalculationMethod),
  availableCalculationMethods: tax.availableCalculationMethods.map(shownMethod),
});
/** As the page gets them. A tax has no id there: its state and its name tell which it is. */
export const shownTaxes = (taxes: CheckWithholdingsRecord) =>
  mapValues(taxes, (some) => some.map(shownTax)) as unknown as CheckWithholdingsRecord;

export const keptMethod = (method: TaxCalculationMethod): TaxCalculationMethod => ({ ...method, type: keyOf(method.type) });
/** As the page sends them back. */
export const keptTaxes = (taxes: CheckWithholdingsRecord): CheckWithholdingsRecord =>
  mapValues(taxes, (some) =>
    some.map((tax) => ({
      ...tax,
      id: withholdingIdOf(tax),
      regulationType: keyOf(tax.regulationType),
      selectedCalculationMethod: tax.selectedCalculationMethod && keptMethod(tax.selectedCalculationMethod),
    })),
  );
