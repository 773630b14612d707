import { delay } from 'es-toolkit';
import { expect, test, vi } from 'vitest';
import { type WatchRequest, watchForAvailable } from './dom-watcher';

/**
 * Waits until the observer has processed all changes, because it collects them before this timer is
 * set.
 */
const turn = async () => {
  await undefined;
  await delay(0);
};

function add(style = '', parent: HTMLElement = document.body) {
  const element = Object.assign(document.createElement('div'), {
    className: 'target',
    textContent: 'x',
  });
  element.style.cssText = `position: fixed; left: 0; top: 0; width: 40px; height: 20px; ${style}`;
  parent.append(element);
  return element;
}

function watch(request: WatchRequest) {
  const told: string[] = [];
  const end = watchForAvailable(
    request,
    () => told.push('here'),
    () => told.push('gone'),
  );
  return { told, end, request };
}

const width = window.innerWidth;
test.each<[string, string, boolean]>([
  ['in the window', '', true],
  ['one pixel beyond its edge', `left: ${width - 39}px`, true],
  ['two pixels beyond its edge', `left: ${width - 38}px`, false],
  ['left of it', 'left: -1px', false],
  ['without a height', 'height: 0', false],
  ['transparent', 'opacity: 0', false],
  ['hidden', 'visibility: hidden', false],
])('The watcher knows whether an element is visible: %s', (_where, style, isAvailable) => {
  const { request, end } = watch({ elem: add(style) });
  expect(request.status).toBe(isAvailable ? 'avail' : 'start');
  end();
});

test('An element that is already visible is reported after the call, unless that is turned off', async () => {
  const elem = add();
  const eager = watch({ elem });
  const patient = watch({ elem, checkAlreadyAvailable: false });
  expect(eager.told).toEqual([]);
  await turn();
  expect(eager.told).toEqual(['here']);
  expect(patient.told).toEqual([]);
  elem.title = 'changed';
  await turn();
  expect(patient.told).toEqual(['here']);
  for (const { end } of [eager, patient]) end();
});

test('The watcher reports when a matching element is added, hidden, shown and removed', async () => {
  const { told, end } = watch({ selector: '.target' });
  const parent = document.createElement('section');
  const element = add('', parent);
  document.body.append(parent);
  await turn();
  element.style.display = 'none';
  await turn();
  element.style.display = '';
  await turn();
  parent.remove();
  await turn();
  expect(told).toEqual(['here', 'gone', 'here', 'gone']);
  end();
});

test('The observer stops with its last watcher, and a stopped watcher gets no more reports', async () => {
  const disconnect = vi.spyOn(MutationObserver.prototype, 'disconnect');
  const first = watch({ selector: '.target' });
  const second = watch({ selector: '.target' });
  add();
  await Promise.resolve();
  first.end();
  first.end();
  expect(disconnect).not.toHaveBeenCalled();
  await turn();
  expect(first.told).toEqual([]);
  expect(second.told).toEqual(['here']);
  second.end();
  expect(disconnect).toHaveBeenCalledOnce();
});
