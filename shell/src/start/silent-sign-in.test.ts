import { expect, test, vi } from 'vitest';
import { IFrameWorker } from '../../public/assistant/iframe-worker.js';

const answerAddress = 'https://portal.example/assistant/oidc-silent-redirect.html#code=secret';

/**
 * Runs the page as if it were in an iframe, and records what it answers to its parent and to
 * others.
 */
function frame(ancestorOrigins?: string[]) {
  vi.stubGlobal('location', { hostname: 'portal.example' });
  const parent = { postMessage: vi.fn() };
  const page = Object.assign(new EventTarget(), {
    parent,
    location: { href: answerAddress, ancestorOrigins },
  });
  new IFrameWorker(page as never);
  const ask = async (origin: string, { source = parent as unknown, ports = 1 } = {}) => {
    const answers = vi.fn();
    const port = { postMessage: answers };
    page.dispatchEvent(
      Object.assign(new Event('message'), {
        origin,
        source,
        ports: Array(ports).fill(port),
        data: {},
      }),
    );
    await new Promise(setImmediate);
    return answers.mock.lastCall?.[0];
  };
  return { parent, ask };
}

const successAnswer = { result: { url: answerAddress } };
const refusalAnswer = { error: 'access_denied' };

test.each([
  ['https://portal.example', undefined, successAnswer],
  ['https://help.portal.example', ['https://help.portal.example'], successAnswer],
  ['https://evilportal.example', undefined, refusalAnswer],
  ['https://portal.example.evil.test', undefined, refusalAnswer],
  ['', undefined, refusalAnswer],
  ['null', ['null'], successAnswer],
  ['file://', ['file://'], successAnswer],
  // An iframe without an origin, inside another website. Not every browser reports the outer page.
  ['null', ['null', 'https://evil.test'], refusalAnswer],
  ['null', undefined, refusalAnswer],
])(
  'The silent sign-in answers a page at "%s" within %s only if it is trusted',
  async (origin, around, answer) => {
    const { parent, ask } = frame(around);
    expect(parent.postMessage).toHaveBeenCalledWith('ready', '*');
    expect(await ask(origin)).toEqual(answer);
  },
);

test('The silent sign-in answers only the page that contains its frame, over exactly one port', async () => {
  const { ask } = frame();
  expect(await ask('https://portal.example', { source: {} })).toBeUndefined();
  expect(await ask('https://portal.example', { ports: 0 })).toBeUndefined();
  expect(await ask('https://portal.example', { ports: 2 })).toBeUndefined();
});
