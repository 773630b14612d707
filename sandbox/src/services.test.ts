import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { createServer } from 'vite';
import { expect, test, vi } from 'vitest';
import { areas } from './areas';

const root = join(import.meta.dirname, '../..');
const guide = readFileSync(join(root, 'sandbox/services.md'), 'utf8');
const files = [...new Set([...guide.matchAll(/`((?:apps|packages|shell)\/[^`]+\.tsx?)`/g)].map(([, file]) => file!))];

/** By name: of retirement plans all but the first are links, which `rels` names; those of working time are the members of `TimeOperations`. */
const named = /\/retirement-rem\/(companies|funds|library)\/|\/retirementquon-rem\/|\/time-rem\/.*:operation/;
/** The service says itself where they are: in a setting, or with what they belong to. */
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

/** In place of the module: each row says what it is before it is made. */
const noting = `
  export * from '/packages/framework/src/rest-service/rest-service.ts?real';
  import * as real from '/packages/framework/src/rest-service/rest-service.ts?real';
  // Most are told their types first.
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

/** The rows of all tables of calls in the files that the guide leads to, like `GET /party-rem/people`. */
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
  // What the files import has elements, and these are defined already.
  await import('@vandrel/zarnet/react/button');
  const define = vi.spyOn(customElements, 'define').mockReturnValue();
  try {
    for (const file of files.filter((name) => name.endsWith('.ts'))) await server.ssrLoadModule(`/${file}`);
    return (await server.ssrLoadModule(module))['calls'];
  } finally {
    define.mockRestore();
    await server.close();
  }
}

test('whoever connects their own services is led to every call that the page makes', { timeout: 60_000 }, async () => {
  const known = (await callsInFiles())
    .filter((call) => /\/\w/.test(call))
    .map((call) => {
      const [method, address] = call.split(' ') as [string, string];
      // Some tables leave out the service's own name, which the registry may replace.
      return new RegExp(`^${method} (/[\\w-]+)?${address.replace(/[^/]*:[^/]*/g, '[^/]+')}/?$`);
    });
  const asked = areas
    .filter(({ name }) => name !== 'errands')
    .flatMap(({ routes = {} }) => Object.keys(routes))
    .filter((call) => !call.includes(' /sandbox/') && !named.test(call) && !handedOut.test(call));
  // Where a phone or a frame is handed an address, it stands there as it is.
  const texts = files.map((file) => readFileSync(join(root, file), 'utf8'));
  const isWritten = (call: string) => {
    const address = new RegExp(call.replace(/^\S+ /, '').replace(/:\w+/g, '[^\\s/]+'));
    return texts.some((text) => address.test(text));
  };
  expect(asked.filter((call) => !known.some((one) => one.test(call)) && !isWritten(call))).toEqual([]);
});
