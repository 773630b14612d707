/** Converts a record to the format of remote services: a class name and a list of attributes. */
export function remoteObject(ns: string, record: Record<string, unknown>) {
  return {
    ns,
    attrs: Object.entries(record).map(([name, value]) => ({ name, value, changed: false })),
  };
}

export const remoteReply = (data: unknown, messages: unknown[] = []) => ({ data, messages });
/**
 * Refuses a remote operation. Most of them send the refusal in a response with a successful status.
 */
export function refuseRemote(message: unknown): never {
  throw Response.json(remoteReply(null, [message]));
}

/** Converts remote objects to plain records. */
function plain(value: any): any {
  if (Array.isArray(value)) return value.map(plain);
  if (value === null || typeof value !== 'object' || !Array.isArray(value.attrs)) return value;
  return Object.fromEntries(
    value.attrs.map((one: { name: string; value: unknown }) => [one.name, plain(one.value)]),
  );
}

/** Returns the members of an operation's first parameter. */
export const remoteParameterOf = (envelope: any): Record<string, any> =>
  plain(envelope.params?.[0]) ?? {};

/**
 * Returns the data of a request. For a remote operation, it is the parameter, or the list of
 * parameters.
 */
export function bodyOf(sent: any): any {
  if (!Array.isArray(sent?.params)) return sent;
  return sent.params.length === 1 ? plain(sent.params[0]) : plain(sent.params);
}
