import axe from 'axe-core';
import { autorun } from 'mobx';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { page as browser, userEvent } from 'vitest/browser';
import { drawTestDrawers } from '../drawers/fixture';
import { EventingService } from '../eventing/eventing';
import { inject } from '../injector/injector';
import { ListPanelArea } from '../kit/list-panel-area';
import { addManifests, lazyHostedComponent, lazyScreen } from '../manifests/manifests';
import { ListPanelManager, SideNav } from './panels';

/**
 * Creates a page with two panels. The one for tasks is a hosted component, which decides whether it
 * may be closed.
 */
async function panelPage() {
  const drawn = await drawTestDrawers();
  const log: unknown[] = [];
  const user = { leaves: true };
  const People = () => <button type="button">Marisol</button>;
  addManifests({
    listPanels: {
      people: lazyScreen(async () => People),
      tasks: lazyHostedComponent(() => Promise.reject()),
    },
  });
  const answer = (event: Event) => {
    event.preventDefault();
    const element = Object.assign(document.createElement('div'), {
      load: async (...given: unknown[]) => log.push(given),
      beforeunload: async () => (user.leaves ? undefined : Promise.reject(new Error('Stay'))),
    });
    (event as CustomEvent).detail.resolve(element);
  };
  const place = document.body.appendChild(document.createElement('div'));
  place.addEventListener('lazyload', answer);
  createRoot(place).render(<ListPanelArea />);
  const panels = inject(ListPanelManager);
  const changes: string[] = [];
  const remove = panels.on(panels.LIST_PANEL_STATE_HAS_CHANGED, ({ panelId, listPanelState }) => {
    changes.push(`${panelId} ${listPanelState === panels.OPEN ? 'opens' : 'closes'}`);
  });
  return {
    ...drawn,
    panels,
    changes,
    log,
    user,
    remove,
    panel: () => document.querySelector('.qel-list-panel'),
  };
}

test('The list panel opens and closes, reports it, and returns the focus', async () => {
  const { panels, changes, panel, remove } = await panelPage();
  const opener = document.querySelector('button')!;
  opener.focus();
  await Promise.all([panels.openListPanel('people'), panels.openListPanel('people')]);
  expect(panel()?.textContent).toContain('Marisol');
  await Promise.all(document.getAnimations().map((one) => one.finished));
  expect((await axe.run(panel()!)).violations).toEqual([]);
  await userEvent.keyboard('{Escape}');
  await expect.poll(() => document.activeElement).toBe(opener);
  expect(panel()).toBeNull();
  await expect(panels.closeListPanel()).rejects.toMatchObject({ severity: 'NONE' });
  await expect(panels.openListPanel('nowhere')).rejects.toMatchObject({ panel: 'nowhere' });
  expect(await panels.toggleListPanel('people')).toEqual({ isOpen: true });
  expect(await panels.toggleListPanel('people')).toEqual({ isOpen: false });
  expect(changes).toEqual(['people opens', 'people closes', 'people opens', 'people closes']);
  remove();
});

test('A hosted panel receives the state, and can refuse to close', async () => {
  const { panels, changes, log, user, globalState, remove } = await panelPage();
  await panels.openListPanel('tasks');
  const state = globalState.getState();
  expect(log).toEqual([[{ ...state, current: state, proposed: state }, undefined]]);
  user.leaves = false;
  await expect(panels.openListPanel('people')).rejects.toMatchObject({ severity: 'NONE' });
  await expect(globalState.setState({ clients: ['A'] })).rejects.toMatchObject({
    severity: 'NONE',
  });
  user.leaves = true;
  await globalState.setState({ clients: ['A'] });
  expect(changes).toEqual(['tasks opens', 'tasks closes']);
  remove();
});

test('The navigation is always open on a wide page, and opens on demand on a narrow one', async () => {
  const nav = new SideNav();
  const lockedStates: boolean[] = [];
  const stop = autorun(() => lockedStates.push(nav.isLockedOpen()));
  const onClosed = vi.fn();
  const remove = nav.onClose(onClosed);
  expect(nav.isOpen()).toBe(true);
  await browser.viewport(390, 844);
  try {
    await expect.poll(() => lockedStates).toEqual([true, false]);
    expect(nav.isOpen()).toBe(false);
    await nav.toggle();
    expect(nav.isOpen()).toBe(true);
    await inject(EventingService).announce('test', 'VANDREL_GLOBAL_LISTPANEL_CLOSE_REQUESTED', {
      slideoutId: 'leftNav',
    });
    nav.close();
    expect(nav.isOpen()).toBe(false);
    expect(onClosed.mock.calls).toHaveLength(1);
  } finally {
    stop();
    remove();
  }
});
