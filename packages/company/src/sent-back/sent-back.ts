import { plain, type SentContract, sourceContract } from '@vandrel/framework/contracts';
import { difference, isEqual, isPlainObject, mapValues, union } from 'es-toolkit';

/**
 * Converts records that were read with `plain`, or edited copies of them, back to the format of the
 * service. `ours` are members that the service doesn't know.
 */
export function asContracts(data: any, ours: readonly string[] = []): unknown {
  if (Array.isArray(data)) return data.map((item) => asContracts(item, ours));
  if (!isPlainObject(data)) return data;
  const came: SentContract | undefined = data[sourceContract];
  if (!came) return mapValues(data, (value) => asContracts(value, ours));
  const before = new Map(came.attrs.map((attribute) => [attribute.name, attribute]));
  const names = union([...before.keys()], difference(Object.keys(data), ours));
  return {
    ns: came.ns,
    attrs: names.map((name) => {
      const { value: former, partialMaskType } = before.get(name) ?? {};
      const value = data[name];
      // A value that is hidden from the user isn't changed.
      const changed = !(partialMaskType && value === undefined) && !isStill(value, former);
      return {
        name,
        value: (changed || isRecord(value) ? asContracts(value, ours) : former) ?? null,
        changed,
      };
    }),
  };
}

const isRecord = (value: unknown) => typeof value === 'object' && value !== null;

/**
 * Returns whether a value still consists of the same contracts. Changes inside them don't count,
 * because each contract marks its own.
 */
function isStill(now: any, before: any): boolean {
  if (Array.isArray(now) && Array.isArray(before))
    return now.length === before.length && now.every((one, index) => isStill(one, before[index]));
  const came = now?.[sourceContract];
  return came ? isEqual(came, before) : isEqual(now ?? null, plain(before) ?? null);
}
