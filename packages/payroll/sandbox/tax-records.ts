import { mapValues, startCase } from 'es-toolkit';
import type { CalculationMethod, CheckWithholdingsRecord, Entry, WithholdingRecord } from '../src/records/records';
import { taxId } from './taxes';

/** Kept by its key, a kind of check, tax or method travels with its name. */
export const named = <Key extends string>(value: Key) => ({ id: value, value, name: startCase(value.toLowerCase()) });
const keyOf = <Key extends string>(entry: Entry<Key>): Key => (typeof entry === 'string' ? entry : entry.value!);

const shownMethod = (method: CalculationMethod): CalculationMethod => ({ ...method, type: named(keyOf(method.type)) });
const shownTax = ({ id: _id, ...tax }: WithholdingRecord) => ({
  ...tax,
  regulationType: named(keyOf(tax.regulationType)),
  selectedCalculationMethod: tax.selectedCalculationMethod && shownMethod(tax.selectedCalculationMethod),
  availableCalculationMethods: tax.availableCalculationMethods.map(shownMethod),
});
/** As the page gets them. A tax has no id there: its state and its name tell which it is. */
export const shownTaxes = (taxes: CheckWithholdingsRecord) =>
  mapValues(taxes, (some) => some.map(shownTax)) as unknown as CheckWithholdingsRecord;

export const keptMethod = (method: CalculationMethod): CalculationMethod => ({ ...method, type: keyOf(method.type) });
/** As the page sends them back. */
export const keptTaxes = (taxes: CheckWithholdingsRecord): CheckWithholdingsRecord =>
  mapValues(taxes, (some) =>
    some.map((tax) => ({
      ...tax,
      id: taxId(tax),
      regulationType: keyOf(tax.regulationType),
      selectedCalculationMethod: tax.selectedCalculationMethod && keptMethod(tax.selectedCalculationMethod),
    })),
  );
