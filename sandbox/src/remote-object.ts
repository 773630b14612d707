/** A record as remote services write it: a class name and a list of attributes. */
export function remoteObject(ns: string, record: Record<string, unknown>) {
  return { ns, attrs: Object.entries(record).map(([name, value]) => ({ name, value, changed: false })) };
}

/** The reply of a remote operation. */
export const reply = (data: unknown, messages: unknown[] = []) => ({ data, messages });

/** The fields of an operation's first parameter. */
export function fieldsOf(envelope: any): Record<string, any> {
  const read = (value: any): any =>
    value && typeof value === 'object' && Array.isArray(value.attrs)
      ? Object.fromEntries(value.attrs.map((one: { name: string; value: unknown }) => [one.name, read(one.value)]))
      : Array.isArray(value)
        ? value.map(read)
        : value;
  return read(envelope.params?.[0]) ?? {};
}
