import { afterEach, expect, test, vi } from 'vitest';
import { IGNORE } from '../errors/errors';
import { type FrameBus, type FrameBusOptions, frameBus } from './frame-bus';

const source = new URL('./frame-bus.ts', import.meta.url).href;
const buses: FrameBus[] = [];
const open = (options: FrameBusOptions) => {
  const opened = frameBus(options);
  buses.push(opened);
  return opened;
};

/** Returns a page of the same origin that runs the script and has a bus to its parent. */
const page = (script: string, options: FrameBusOptions = {}) => {
  const text = `<script type="module">
    import { frameBus } from ${JSON.stringify(source)};
    const bus = frameBus(${JSON.stringify(options)});
    ${script}
  </script>`;
  return URL.createObjectURL(new Blob([text], { type: 'text/html' }));
};

/**
 * A page with the origin "null", as an attacker could use it. It offers a port that answers every
 * event with "intruder".
 */
const strangePage = `data:text/html,${encodeURIComponent(`<script>
  const { port1, port2 } = new MessageChannel();
  port1.onmessage = ({ ports }) => ports[0].postMessage(['success', 'intruder']);
  parent.postMessage('connect:', '*', [port2]);
  parent.postMessage('offered', '*');
</script>`)}`;

const message = (expected: string) =>
  new Promise<void>((resolve) => {
    const listen = ({ data }: MessageEvent) => {
      if (data !== expected) return;
      window.removeEventListener('message', listen);
      resolve();
    };
    window.addEventListener('message', listen);
  });

afterEach(() => {
  for (const opened of buses.splice(0)) opened.dispose();
});

test('The page and its frame receive each other’s events, and get the results', async () => {
  const bus = open({
    key: 'pay',
    url: page(
      `bus.on('double', (value) => value * 2);
       bus.on('element', () => document.body);
       bus.on('fail', () => { throw Object.assign(new Error('No'), { severity: 'NONE', field: 'hours', callback() {} }); });
       bus.on('refuse', () => Promise.reject({ message: 'Stay', severity: 'NONE', field: 'hours' }));
       bus.on('ask', (port) => bus.fire('question', 'Why?').then((answer) => port.postMessage(answer)));`,
      { key: 'pay' },
    ),
  });
  expect(bus.frame).toMatchObject({ hidden: true, isConnected: true });
  bus.on('question', (text) => `${text} Because.`);
  bus.on('double', () => 'own listeners do not hear own events');

  expect(await bus.fire('double', 21)).toEqual([42]);
  expect(await bus.fire('element')).toBeUndefined();
  await expect(bus.fire('fail')).rejects.toMatchObject({ message: 'No', severity: IGNORE });
  await expect(bus.fire('refuse')).rejects.toMatchObject({
    message: 'Stay',
    severity: IGNORE,
    field: 'hours',
  });
  await expect(bus.fire('double', () => 1)).rejects.toThrow('could not be cloned');

  const askOverPort = async () => {
    const { port1, port2 } = new MessageChannel();
    const reply = new Promise((resolve) => {
      port1.onmessage = ({ data }) => resolve(data);
    });
    await bus.fire('ask', port2);
    return reply;
  };
  expect(await askOverPort()).toEqual(['Why? Because.']);
  bus.stop();
  expect(await askOverPort()).toBe(false);
});

test('A framed page connects to any parent if it allows all origins', async () => {
  expect(await open({ url: strangePage, origins: ['*'] }).fire('who')).toBe('intruder');
});

test('The page ignores connections from other origins, other windows and frames with another key', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const offered = message('offered');
  const outcome = open({ url: strangePage })
    .fire('who')
    .catch((failure) => failure.message);
  await offered;
  // This message comes from the test's own window. Its origin is right, but it isn't the frame that
  // was opened.
  const sent = message('connect:');
  window.postMessage('connect:', location.origin, [new MessageChannel().port2]);
  await sent;
  const ready = message('ready');
  const other = open({ key: 'a', url: page(`parent.postMessage('ready');`, { key: 'b' }) });
  const unheard = other.fire('who').catch((failure) => failure.message);
  await ready;
  await vi.advanceTimersByTimeAsync(30_000);
  expect(await Promise.all([outcome, unheard])).toEqual(
    Array(2).fill('The other window has not answered "who".'),
  );
});

test('A framed page connects only to a parent whose origin it accepts', async () => {
  const receivedArgs: unknown[] = [];
  const listen = ({ data }: MessageEvent) => receivedArgs.push(data);
  window.addEventListener('message', listen);
  for (const origins of [
    ['https://other.example'],
    [location.origin.slice(0, -1), location.origin],
  ]) {
    const ready = message('ready');
    open({ url: page(`parent.postMessage('ready');`, { key: String(origins.length), origins }) });
    await ready;
  }
  window.removeEventListener('message', listen);
  expect(receivedArgs.filter((data) => String(data).startsWith('connect:'))).toEqual(['connect:2']);
});

test('Disposing the bus removes the frame and rejects pending events', async () => {
  const bus = open({ url: 'about:blank' });
  const outcome = expect(bus.fire('who')).rejects.toThrow('has not answered');
  bus.dispose();
  await outcome;
  expect(bus.frame!.isConnected).toBe(false);
  await expect(bus.fire('who')).rejects.toThrow('has not answered');
});
