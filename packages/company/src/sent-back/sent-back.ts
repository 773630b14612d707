import { plain, type SentContract, sourceContract } from '@vandrel/framework/contracts';
import { difference, isEqual, isPlainObject, mapValues, union } from 'es-toolkit';

/**
 * Converts records that were read with `plain`, or edited copies of them, back to the format of the
 * service. `addedNames` are members that the service doesn't know.
 */
export function asContracts(data: any, addedNames: readonly string[] = []): unknown {
  if (Array.isArray(data)) return data.map((item) => asContracts(item, addedNames));
  if (!isPlainObject(data)) return data;
  const source: SentContract | undefined = data[sourceContract];
  if (!source) return mapValues(data, (value) => asContracts(value, addedNames));
  const sourceAttributes = new Map(source.attrs.map((attribute) => [attribute.name, attribute]));
  const names = union([...sourceAttributes.keys()], difference(Object.keys(data), addedNames));
  const attrs = names.map((name) => {
    const { value: sourceValue, partialMaskType } = sourceAttributes.get(name) ?? {};
    const value = data[name];
    const isHiddenFromUser = Boolean(partialMaskType) && value === undefined;
    const changed = !isHiddenFromUser && !isSame(value, sourceValue);
    // An unchanged record may still contain changed ones.
    const isConverted = changed || isRecord(value);
    const sentValue = isConverted ? asContracts(value, addedNames) : sourceValue;
    return { name, value: sentValue ?? null, changed };
  });
  return { ns: source.ns, attrs };
}

const isRecord = (value: unknown) => typeof value === 'object' && value !== null;

/**
 * Returns whether a value still consists of the same contracts. Changes inside them don't count,
 * because each contract marks its own.
 */
function isSame(value: any, sourceValue: any): boolean {
  if (Array.isArray(value) && Array.isArray(sourceValue)) {
    if (value.length !== sourceValue.length) return false;
    return value.every((item, index) => isSame(item, sourceValue[index]));
  }
  const source = value?.[sourceContract];
  if (source) return isEqual(source, sourceValue);
  return isEqual(value ?? null, plain(sourceValue) ?? null);
}
