import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { FormManager } from '../forms/forms';
import { inject } from '../injector/injector';
import { QelZrtLazyload } from './zrt-lazyload';

/**
 * Creates a place for a component that logs the calls that it gets. Its code is loaded when `code`
 * resolves. The first `failures` requests fail.
 */
function piecePlace({ failures = 0, code = Promise.resolve() } = {}) {
  const log: unknown[] = [];
  let remainingFailures = failures;
  const place = document.body.appendChild(document.createElement('div'));
  place.addEventListener('lazyload', (event) => {
    const { component, resolve, reject } = (event as CustomEvent).detail;
    event.preventDefault();
    if (remainingFailures-- > 0) return reject(new Error('Offline'));
    const element = Object.assign(document.createElement('p'), {
      load: async (...given: unknown[]) => log.push([component, ...given]),
      beforeunload: () => Promise.reject(new Error('Stay')),
      unload: () => log.push('unloaded'),
    });
    void code.then(() => resolve(element));
  });
  const root = createRoot(place);
  return { log, root, place };
}

test('A lazy-loaded component loads again only if its arguments have changed', async () => {
  const { log, root } = piecePlace();
  const onLoaded = vi.fn();
  const draw = (caid: string) =>
    root.render(
      <QelZrtLazyload
        component="HrReplies"
        loadArguments={[{ caid }, 'admin']}
        onLoaded={onLoaded}
      />,
    );
  draw('A');
  await expect.poll(() => onLoaded).toHaveBeenCalledOnce();
  draw('A');
  draw('B');
  await expect.poll(() => onLoaded).toHaveBeenCalledTimes(2);
  expect(log).toEqual([
    ['HrReplies', { caid: 'A' }, 'admin'],
    ['HrReplies', { caid: 'B' }, 'admin'],
  ]);
  const forms = inject(FormManager);
  await expect(forms.mayLeave()).rejects.toMatchObject({ severity: 'NONE' });
  root.unmount();
  await expect.poll(() => log.at(-1)).toBe('unloaded');
  await forms.mayLeave();
});

test('A component that fails to load shows an error, and the user can retry', async () => {
  const { log, root, place } = piecePlace({ failures: 1 });
  root.render(<QelZrtLazyload component="HrReplies" loadArguments={['A']} />);
  await expect.poll(() => place.querySelector('[role="alert"]')).not.toBeNull();
  await page.elementLocator(place).getByRole('button').click();
  await expect.poll(() => log).toEqual([['HrReplies', 'A']]);
  expect(place.querySelector('[role="alert"]')).toBeNull();
});

test('An error disappears when the next arguments work, and a failing unload is ignored', async () => {
  const { root, place } = piecePlace();
  const element = Object.assign(document.createElement('p'), {
    load: async (caid: string) =>
      caid === 'A' ? Promise.reject(new Error('No such company')) : undefined,
    unload: () => Promise.reject(new Error('Already gone')),
  });
  place.addEventListener('lazyload', (event) => (event as CustomEvent).detail.resolve(element), {
    capture: true,
  });
  const alert = () => place.querySelector('[role="alert"]');
  root.render(<QelZrtLazyload component="HrReplies" loadArguments={['A']} />);
  await expect.poll(alert).not.toBeNull();
  root.render(<QelZrtLazyload component="HrReplies" loadArguments={['B']} />);
  await expect.poll(alert).toBeNull();
  // An unhandled rejection would make this test run fail. For users, it would replace the page with
  // an error message.
  root.unmount();
  await expect.poll(() => element.isConnected).toBe(false);
});

test('A component whose code arrives after its place was removed isn’t started', async () => {
  const code = promiseWithResolvers();
  const { log, root, place } = piecePlace({ code: code.promise });
  const onRequest = vi.fn();
  place.addEventListener('lazyload', onRequest);
  root.render(<QelZrtLazyload component="HrReplies" />);
  await expect.poll(() => onRequest).toHaveBeenCalledOnce();
  root.unmount();
  code.resolve();
  const later = piecePlace();
  later.root.render(<QelZrtLazyload component="HrReplies" />);
  await expect.poll(() => later.log).toHaveLength(1);
  expect(log).toEqual([]);
});
