import { lazy } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, test } from 'vitest';
import { GlobalStateService } from '../global-state/global-state';
import { inject } from '../injector/injector';
import { QelMultiView, useViewController } from '../kit/multi-view';
import { MultiViewManager } from './multi-view';

/**
 * Creates a page with three views, which log the calls that they get. The code of one of them is
 * loaded later.
 */
function multiViewPage() {
  const log: string[] = [];
  const user = { leaves: true };
  const view = (name: string) => {
    const controller = {
      afterShow: async () =>
        void log.push(`${name} shown with ${document.querySelector(`#${name}`)?.textContent}`),
      afterHide: () => void log.push(`${name} hidden`),
      canHide: () => user.leaves,
      unload: (state: unknown) =>
        void log.push(`${name} unloaded ${state === inject(GlobalStateService).getState()}`),
    };
    return function View({ payload = 'nothing' }: { payload?: any }) {
      useViewController(controller);
      return (
        <button type="button" id={name}>
          {payload}
        </button>
      );
    };
  };
  const views = {
    list: view('list'),
    wizard: lazy(async () => ({ default: view('wizard') })),
    editor: view('editor'),
  };
  const root = createRoot(document.body.appendChild(document.createElement('div')));
  const draw = () => root.render(<QelMultiView id="documents" views={views} eager={['editor']} />);
  const multiView = inject(MultiViewManager).getMultiView('documents');
  const showWith = (viewId: string, payload: string) =>
    multiView.setActiveView(viewId, false, true, payload);
  const shown = () =>
    [...document.querySelectorAll('.qel-view:not([hidden]) button')].map(({ id }) => id).join();
  return { multiView, showWith, log, user, draw, root, shown };
}

test('A view appears with its data, even if it was requested before the page was drawn', async () => {
  const { multiView, showWith, log, draw, shown } = multiViewPage();
  const changes: string[] = [];
  const remove = multiView.onViewChange(({ args: [viewId] }) => changes.push(viewId));
  const first = showWith('list', 'all');
  draw();
  await first;
  expect(shown()).toBe('list');
  expect(document.querySelector('#editor') !== null).toBe(true);
  document.querySelector<HTMLElement>('#list')!.focus();
  await showWith('wizard', 'step 1');
  expect(document.activeElement?.contains(document.querySelector('#wizard'))).toBe(true);
  await showWith('wizard', 'step 2');
  await multiView.previousView();
  expect(log).toEqual([
    'list shown with all',
    'list hidden',
    'list unloaded true',
    'wizard shown with step 1',
    'wizard shown with step 2',
    'wizard hidden',
    'wizard unloaded true',
    'list shown with nothing',
  ]);
  expect(changes).toEqual(['list', 'wizard', 'wizard', 'list']);
  remove();
});

test('A view can refuse to close unless it is forced, and the latest request wins', async () => {
  const { multiView, user, draw, shown, root, log } = multiViewPage();
  draw();
  await multiView.setActiveView('list');
  user.leaves = false;
  const isForced = true;
  const quiet = { severity: 'NONE' };
  await expect(multiView.setActiveView('editor')).rejects.toMatchObject(quiet);
  expect(shown()).toBe('list');
  await multiView.setActiveView('editor', isForced);
  user.leaves = true;
  const overtaken = multiView.setActiveView('wizard');
  const latest = multiView.setActiveView('list');
  await expect(overtaken).rejects.toMatchObject(quiet);
  await latest;
  expect(shown()).toBe('list');
  await expect(multiView.setActiveView('nowhere')).rejects.toThrow('nowhere');
  multiView.hideAllViews();
  await expect.poll(shown).toBe('');
  await multiView.setActiveView('list');
  log.length = 0;
  root.unmount();
  await expect.poll(() => log).toEqual(['list hidden', 'list unloaded true']);
});

test('If two places have the same id, new views open in the newer one until it is removed', async () => {
  const { multiView, showWith, draw, root, shown } = multiViewPage();
  draw();
  await showWith('list', 'lower');
  const upper = multiViewPage();
  upper.draw();
  await expect.poll(() => document.querySelectorAll('.qel-multi-view')).toHaveLength(2);
  await showWith('editor', 'upper');
  expect(shown()).toBe('list,editor');
  upper.root.unmount();
  await multiView.setActiveView('wizard');
  expect(shown()).toBe('wizard');
  root.unmount();
});
