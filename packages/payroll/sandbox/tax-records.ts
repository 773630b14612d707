import { mapValues, startCase } from 'es-toolkit';
import type {
  CheckWithholdingsRecord,
  KeyOrEntry,
  TaxCalculationMethod,
  WithholdingRecord,
} from '../src/records/records';
import { withholdingIdOf } from './taxes';

/**
 * Returns a kind of check, tax or method in the format in which it is sent, with a name. It is
 * stored by its key.
 */
export const asNamedEntry = <Key extends string>(value: Key) => ({
  id: value,
  value,
  name: startCase(value.toLowerCase()),
});
const keyOf = <Key extends string>(entry: KeyOrEntry<Key>): Key =>
  typeof entry === 'string' ? entry : entry.value!;

const methodToSend = (method: TaxCalculationMethod): TaxCalculationMethod => ({
  ...method,
  type: asNamedEntry(keyOf(method.type)),
});
const taxToSend = ({ id: _id, ...tax }: WithholdingRecord) => ({
  ...tax,
  regulationType: asNamedEntry(keyOf(tax.regulationType)),
  selectedCalculationMethod:
    tax.selectedCalculationMethod && methodToSend(tax.selectedCalculationMethod),
  availableCalculationMethods: tax.availableCalculationMethods.map(methodToSend),
});
/**
 * Returns taxes in the format for the page. They have no id there, and are identified by state and
 * name.
 */
export const taxesToSend = (taxes: CheckWithholdingsRecord) =>
  mapValues(taxes, (list) => list.map(taxToSend)) as unknown as CheckWithholdingsRecord;

export const methodToStore = (method: TaxCalculationMethod): TaxCalculationMethod => ({
  ...method,
  type: keyOf(method.type),
});
/** Returns taxes from the page in the format in which they are stored. */
export const taxesToStore = (taxes: CheckWithholdingsRecord): CheckWithholdingsRecord =>
  mapValues(taxes, (list) =>
    list.map((tax) => ({
      ...tax,
      id: withholdingIdOf(tax),
      regulationType: keyOf(tax.regulationType),
      selectedCalculationMethod:
        tax.selectedCalculationMethod && methodToStore(tax.selectedCalculationMethod),
    })),
  );
