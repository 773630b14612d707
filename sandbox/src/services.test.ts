import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { createServer } from 'vite';
import { expect, test, vi } from 'vitest';
import { areas } from './areas';

const root = join(import.meta.dirname, '../..');
const guide = readFileSync(join(root, 'sandbox/services.md'), 'utf8');
const files = [
  ...new Set(
    [...guide.matchAll(/`((?:apps|packages|shell)\/[^`]+\.tsx?)`/g)].map(([, file]) => file!),
  ),
];

/**
 * Services whose calls are listed by name, not by address. For retirement plans, the links are in
 * `rels`. For working time, the operations are in `TimeOperations`.
 */
const named =
  /\/retirement-rem\/(companies|funds|library)\/|\/retirementquon-rem\/|\/time-rem\/.*:operation/;
/** Addresses that services return themselves, in a setting or in a record. */
const handedOut =
  /\/photos-rem\/|\/attachments\/:file|\/example-files\/|\/sign-in|\/classic\/open|\/chat-rem\/(suggestions|files)|\/oauth\/token/;
const methods = {
  get: 'GET',
  head: 'HEAD',
  post: 'POST',
  put: 'PUT',
  patch: 'PATCH',
  del: 'DELETE',
  openFile: 'GET',
  remoteOperation: 'POST',
};

/** Replaces the module, and records the address of each call that is defined. */
const noting = `
  export * from '/packages/framework/src/rest-service/rest-service.ts?real';
  import * as real from '/packages/framework/src/rest-service/rest-service.ts?real';
  // Most are first called without arguments, only to set their types.
  const noted = (method, make) => (...given) => {
    if (typeof given[0] !== 'string') return noted(method, make(...given));
    calls.push(method + ' ' + given[0].replace(/[?][^]*$/, ''));
    return make(...given);
  };
  export const calls = [];
  ${Object.entries(methods)
    .map(([name, method]) => `export const ${name} = noted('${method}', real.${name});`)
    .join('\n')}
`;

/** Returns all calls in the files that the guide names, such as `GET /party-rem/people`. */
async function callsInFiles(): Promise<string[]> {
  const module = '/packages/framework/src/rest-service/rest-service.ts';
  const server = await createServer({
    root,
    configFile: false,
    logLevel: 'error',
    optimizeDeps: { noDiscovery: true },
    server: { middlewareMode: true, hmr: false, ws: false },
    plugins: [{ name: 'noting', load: (id) => (id === root + module ? noting : undefined) }],
  });
  // The files import custom elements that are already defined, so defining them again must do
  // nothing.
  await import('@vandrel/zarnet/react/button');
  const define = vi.spyOn(customElements, 'define').mockReturnValue();
  try {
    for (const file of files.filter((name) => name.endsWith('.ts')))
      await server.ssrLoadModule(`/${file}`);
    return (await server.ssrLoadModule(module))['calls'];
  } finally {
    define.mockRestore();
    await server.close();
  }
}

test('The service guide covers every call that the sandbox handles', {
  timeout: 60_000,
}, async () => {
  const documentedCalls = (await callsInFiles())
    .filter((call) => /\/\w/.test(call))
    .map((call) => {
      const [method, address] = call.split(' ') as [string, string];
      // Some tables leave out the name of the service, as the registry can replace it.
      return new RegExp(`^${method} (/[\\w-]+)?${address.replace(/[^/]*:[^/]*/g, '[^/]+')}/?$`);
    });
  const handledCalls = areas
    .filter(({ name }) => name !== 'errands')
    .flatMap(({ routes = {} }) => Object.keys(routes))
    .filter((call) => !call.includes(' /sandbox/') && !named.test(call) && !handedOut.test(call));
  // Addresses that are passed to a phone or a frame are searched in the text of the files.
  const texts = files.map((file) => readFileSync(join(root, file), 'utf8'));
  const isWritten = (call: string) => {
    const address = new RegExp(call.replace(/^\S+ /, '').replace(/:\w+/g, '[^\\s/]+'));
    return texts.some((text) => address.test(text));
  };
  expect(
    handledCalls.filter(
      (call) => !documentedCalls.some((one) => one.test(call)) && !isWritten(call),
    ),
  ).toEqual([]);
});
