/** A record as remote services write it: a class name and a list of attributes. */
export function remoteObject(ns: string, record: Record<string, unknown>) {
  return { ns, attrs: Object.entries(record).map(([name, value]) => ({ name, value, changed: false })) };
}

/** The reply of a remote operation. */
export const remoteReply = (data: unknown, messages: unknown[] = []) => ({ data, messages });
/** Most of them say no in a reply, which counts as one that went well. */
export function refuseRemote(message: unknown): never {
  throw Response.json(remoteReply(null, [message]));
}

/** Remote objects as plain records. */
function plain(value: any): any {
  if (Array.isArray(value)) return value.map(plain);
  if (value === null || typeof value !== 'object' || !Array.isArray(value.attrs)) return value;
  return Object.fromEntries(value.attrs.map((one: { name: string; value: unknown }) => [one.name, plain(one.value)]));
}

/** The fields of an operation's first parameter. */
export const remoteParameterOf = (envelope: any): Record<string, any> => plain(envelope.params?.[0]) ?? {};

/** What a service is sent: of a remote operation its parameter, or the list of them. */
export function bodyOf(sent: any): any {
  if (!Array.isArray(sent?.params)) return sent;
  return sent.params.length === 1 ? plain(sent.params[0]) : plain(sent.params);
}
