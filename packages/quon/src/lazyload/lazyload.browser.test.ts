import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { html, render } from 'lit';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { hostTestComponents } from './fixture';
import './lazyload';

let page: ReturnType<typeof hostTestComponents>;
let container: HTMLElement;
beforeEach(() => {
  page = hostTestComponents();
  container = document.body.appendChild(document.createElement('div'));
});
afterEach(() => page.end());

function draw(component: string, args: unknown[] = []) {
  render(html`<quon-lazyload component=${component} .args=${args}></quon-lazyload>`, container);
  return container.querySelector('quon-lazyload')!;
}
const shows = (text: string) => expect.poll(() => container.textContent?.trim()).toBe(text);

test('A new component replaces the current one only when that agrees to close', async () => {
  const host = draw('a', [{ year: 2025 }]);
  await shows('a');
  page.stay.add('a');
  host.component = 'b';
  await expect.poll(() => host.component).toBe('a');
  await shows('a');
  page.stay.clear();
  host.component = 'b';
  await shows('b');
  host.args = [{ year: 2026 }];
  await expect.poll(() => page.log).toContain('load b {"year":2026}');
  container.remove();
  await expect.poll(() => page.log.at(-1)).toBe('unload b');
  expect(page.log).toEqual([
    'load a {"year":2025}',
    'ask a',
    'ask a',
    'unload a',
    'load b {"year":2025}',
    'ask b',
    'load b {"year":2026}',
    'unload b',
  ]);
});

test('If several components are requested quickly, only the last one is shown', async () => {
  const host = draw('a');
  const outcomes = ['b', 'c', 'd'].map((component) => host.show(component));
  await Promise.all(outcomes);
  await shows('d');
  expect(host.querySelectorAll('section')).toHaveLength(1);
});

test('If the host is removed while it switches components, the new one loads only when it returns', async () => {
  const host = draw('a');
  await shows('a');
  const unloading = promiseWithResolvers();
  Object.assign(host.querySelector('section')!, { unload: () => unloading.promise });
  const outcome = host.show('b');
  container.remove();
  unloading.resolve();
  await outcome;
  expect(page.log).not.toContain('load b');
  document.body.append(container);
  await shows('b');
});

test('A component that rejects without a reason counts as failed', async () => {
  container.addEventListener('lazyload', (event) => {
    event.stopPropagation();
    event.preventDefault();
    (event as CustomEvent).detail.reject();
  });
  const host = draw('silent');
  await expect.poll(() => host.hasFailed).toBe(true);
});

test('A component that fails to load shows an error with a retry button', async () => {
  const host = draw('broken');
  const failure = () => host.shadowRoot!.querySelector('quon-error')!;
  await expect.poll(() => failure().shadowRoot!.textContent).toContain("didn't load");
  await expect(host.show('broken')).rejects.toThrow('No answer');
  page.fixed = true;
  await expect.poll(() => failure().querySelector('zrt-button')!.checkVisibility()).toBe(true);
  failure().querySelector('zrt-button')!.click();
  await shows('broken');
  expect(failure().querySelector('zrt-button')!.checkVisibility()).toBe(false);
});

test('A component without lifecycle methods works, and screen readers announce slow loading', async () => {
  page.end();
  let arrive: (element: Element) => void = () => undefined;
  container.lang = 'es';
  container.addEventListener('lazyload', (event) => {
    event.preventDefault();
    arrive = (event as CustomEvent).detail.resolve;
  });
  const host = draw('plain');
  const announcements = () =>
    [...document.querySelectorAll('[aria-live]')].map((region) => region.textContent).join();
  await expect.poll(announcements).toBe('cargando…');
  arrive(Object.assign(document.createElement('p'), { textContent: 'Listo' }));
  await shows('Listo');
  await expect.poll(announcements).toContain('carga completa');
  await host.mayLeave();
  await host.show('');
  expect(host.children).toHaveLength(0);
});
