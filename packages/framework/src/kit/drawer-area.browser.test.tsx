import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import axe from 'axe-core';
import { expect, test, vi } from 'vitest';
import { page as browser, cdp, userEvent } from 'vitest/browser';
import { drawTestDrawers } from '../drawers/fixture';
import { lazyHostedComponent, lazyScreen } from '../manifests/manifests';
import { DrawerFrame } from './drawer-frame';

const focused = () => document.activeElement?.ariaLabel ?? document.activeElement?.textContent;
const button = (text: string) =>
  [...document.querySelectorAll<HTMLElement>('button, zrt-button')].find(
    (one) => one.textContent === text,
  )!;
const dialogs = () =>
  [...document.querySelectorAll<HTMLElement>('.qel-drawer')].filter((one) =>
    one.checkVisibility({ visibilityProperty: true }),
  );

test('The focus moves into a drawer, stays within the top one and returns to what opened it', async () => {
  const { drawers, open } = await drawTestDrawers();
  button('Opener').focus();
  await drawers.openDrawer('a', 'listPanelDrawer');
  await expect.poll(focused).toBe('Drawer a');
  button('Next of a').focus();
  await drawers.pushDrawer('b', 'listPanelDrawer');
  await expect.poll(focused).toBe('Drawer b');
  button('Next of b').focus();
  await drawers.openDrawer('c', 'appDrawer');
  await expect
    .poll(() => dialogs().map(({ ariaLabel }) => ariaLabel))
    .toEqual(['Drawer b', 'Drawer c']);
  for (const stop of ['Note c', 'Next of c', 'Note c']) {
    await userEvent.keyboard('{Tab}');
    expect(focused()).toBe(stop);
  }
  for (const opener of ['Next of b', 'Next of a', 'Opener']) {
    await userEvent.keyboard('{Escape}');
    await expect.poll(focused).toBe(opener);
  }
  expect(open()).toBe('');

  await drawers.openDrawer('a', 'appDrawer');
  button('Next of a').focus();
  await drawers.openDrawer('b', 'appDrawer');
  await drawers.closeDrawer('b');
  await expect.poll(focused).toBe('Opener');
});

test('Screen readers announce the title of a drawer when it has loaded', async () => {
  const code = promiseWithResolvers();
  const { drawers } = await drawTestDrawers({ code: { a: () => code.promise } });
  const opened = drawers.openDrawer('a', 'appDrawer');
  await expect.poll(focused).toBe('Drawer');
  code.resolve();
  await opened;
  await expect.poll(() => document.querySelector('[aria-live]')?.textContent).toBe('Drawer a');
});

test('Closing the question about unsaved changes without an answer keeps the drawer open', async () => {
  const { drawers, forms, open } = await drawTestDrawers({ asksOnPage: true });
  await drawers.openDrawer('a', 'appDrawer');
  await drawers.pushDrawer('b', 'appDrawer');
  await userEvent.type(document.querySelector('[aria-label="Note b"]')!, 'x');
  const question = () => document.querySelector('.qel-dialog');
  await userEvent.keyboard('{Escape}');
  await expect.poll(() => question()?.textContent).toContain('Leave without saving?');
  await userEvent.keyboard('{Escape}');
  await expect.poll(question).toBeNull();
  await expect.poll(focused).toBe('Note b');
  expect(open()).toBe('ab');
  expect(forms.isDirty('form of b')).toBe(true);
  await userEvent.keyboard('{Escape}');
  await expect.poll(question).not.toBeNull();
  await userEvent.click(button('Leave without saving'));
  await expect.poll(open).toBe('a');
});

test('A drawer whose code fails to load shows an error, and the user can retry or close it', async () => {
  let isOnline = false;
  const code = () => isOnline || Promise.reject(new Error('Offline'));
  const { drawers, open } = await drawTestDrawers({ code: { b: code } });
  await expect(drawers.openDrawer('b', 'appDrawer')).rejects.toMatchObject({
    severity: 'NONE',
    causedBy: { message: 'Offline' },
  });
  await expect
    .poll(() => document.querySelector('[role="alert"]')?.textContent)
    .toContain('Something went wrong');
  await userEvent.click(await vi.waitUntil(() => document.querySelector('[aria-label="Close"]')));
  await expect.poll(open).toBe('');

  await drawers.openDrawer('b', 'appDrawer').catch(() => undefined);
  isOnline = true;
  await userEvent.click(button('Try again'));
  await expect.poll(() => dialogs()[0]?.ariaLabel).toBe('Drawer b');
});

test.each(['init', 'load', 'drawing'])(
  'A drawer whose %s fails shows an error, can be retried, and closes without a question',
  async (step) => {
    let isBroken = true;
    const work = () => {
      if (isBroken) throw new Error('No answer');
    };
    const View = () => {
      work();
      return <h2>Drawer a</h2>;
    };
    const navigateCheck = vi.fn(() => false);
    const { drawers, open } = await drawTestDrawers({
      steps: { a: { [step]: work, navigateCheck } },
      screens: step === 'drawing' ? { a: lazyScreen(async () => View) } : {},
    });
    const openAndFail = async () => {
      isBroken = true;
      drawers.openDrawer('a', 'appDrawer').catch(() => undefined);
      await expect.poll(() => button('Try again')).toBeDefined();
    };
    await openAndFail();
    await drawers.closeDrawer('a');
    expect(open()).toBe('');
    expect(navigateCheck.mock.calls).toHaveLength(0);

    await openAndFail();
    isBroken = false;
    await userEvent.click(button('Try again'));
    await expect.poll(() => dialogs()[0]?.querySelector('h2')?.textContent).toBe('Drawer a');
  },
);

/**
 * Adds a hosted component that logs the events it gets. `beforeunload` is its response when it is
 * asked whether it may close.
 */
function hosted(log: unknown[], beforeunload: () => Promise<unknown> = async () => undefined) {
  const answer = (event: Event) => {
    const { component: id, resolve } = (event as CustomEvent).detail;
    event.preventDefault();
    const close = Object.assign(document.createElement('button'), { textContent: 'Done' });
    close.addEventListener('click', () =>
      close.dispatchEvent(new CustomEvent('quonEventClose', { bubbles: true })),
    );
    const element = Object.assign(document.createElement('div'), {
      load: async (...given: unknown[]) => log.push(['load', id, ...given]),
      beforeunload,
      unload: () => log.push('unload'),
    });
    element.append(close);
    resolve(element);
  };
  document.body.addEventListener('lazyload', answer, { once: true });
}

test('A hosted component in a drawer gets the state and its context, and can refuse to close', async () => {
  const log: any[] = [];
  const answers = [Promise.reject(new Error('Stay'))];
  answers[0]!.catch(() => undefined);
  hosted(log, () => answers.shift() ?? Promise.resolve());
  const { drawers, globalState, open } = await drawTestDrawers({
    screens: { entry: lazyHostedComponent(() => Promise.reject()) },
  });
  const context = { refresh: () => undefined };
  await drawers.openDrawer('a', 'appDrawer');
  await drawers.pushDrawer('entry', 'appDrawer', { incomingDrawerContext: context });
  const state = globalState.getState();
  expect(log).toEqual([['load', 'entry', { ...state, current: state, proposed: state }, context]]);
  expect(log[0][3]).toBe(context);
  await userEvent.click(button('Done'));
  expect(open()).toBe('aentry');
  await drawers.pushDrawer('b', 'appDrawer');
  await drawers.popDrawer('appDrawer');
  expect(log).toHaveLength(1);
  await userEvent.click(button('Done'));
  await expect.poll(open).toBe('a');
  expect(log.slice(1)).toEqual(['unload']);
});

test('A drawer slides in below the header, respects reduced motion, and fills the screen of a phone', async () => {
  const { drawers } = await drawTestDrawers();
  const sheet = document.querySelector('[data-target="appDrawer"] .qel-drawers-sheet')!;
  await drawers.openDrawer('a', 'appDrawer');
  const motion = () => sheet.getAnimations().map((one) => one.effect?.getTiming().duration);
  expect(motion()).toEqual([160]);
  await Promise.all(sheet.getAnimations().map((one) => one.finished));
  expect(sheet.getBoundingClientRect()).toMatchObject({ top: 56, width: 440, right: innerWidth });
  await drawers.closeDrawer('a');
  await browser.viewport(390, 844);
  await cdp().send('Emulation.setEmulatedMedia', {
    features: [{ name: 'prefers-reduced-motion', value: 'reduce' }],
  });
  try {
    await drawers.openDrawer('a', 'appDrawer');
    expect(motion()).toEqual([]);
    expect(sheet.getBoundingClientRect()).toMatchObject({
      top: 0,
      left: 0,
      width: 390,
      height: 844,
    });
  } finally {
    await cdp().send('Emulation.setEmulatedMedia', { features: [] });
  }
});

test.each(['mouse', 'touch'])(
  'If the first click of a double click opens or closes a drawer, the second one is ignored: %s',
  async (pointerType) => {
    const { drawers, open } = await drawTestDrawers();
    const clickedTexts: unknown[] = [];
    const recordClick = ({ target }: MouseEvent) =>
      clickedTexts.push((target as Element).textContent);
    document.addEventListener('click', recordClick);
    // Browsers count clicks only for a mouse. On a touch screen, the guard has to recognise the
    // second tap by its position.
    let clientX = 0;
    const press = (element: Element, count: number) => {
      if (count === 1) clientX += 100;
      const detail = pointerType === 'mouse' ? count : 1;
      element.dispatchEvent(
        new PointerEvent('click', {
          bubbles: true,
          cancelable: true,
          detail,
          pointerType,
          clientX,
        }),
      );
    };
    const opener = document.querySelector('main button')!;
    press(opener, 1);
    await drawers.openDrawer('a', 'appDrawer');
    const drawerButton = document.querySelector('.qel-drawer button[type="button"]:last-of-type')!;
    press(drawerButton, 2);
    expect(clickedTexts).toEqual(['Opener']);
    press(drawerButton, 1);
    press(drawerButton, 2);
    expect(clickedTexts).toEqual(['Opener', 'Next of a', 'Next of a']);
    press(document.querySelector('[data-open] .qel-drawers-overlay')!, 1);
    await expect.poll(open).toBe('');
    press(opener, 2);
    document.removeEventListener('click', recordClick);
    expect(clickedTexts).toHaveLength(4);
  },
);

test('A loading, failed or open drawer has no accessibility violations', async () => {
  const code = promiseWithResolvers();
  const View = () => (
    <DrawerFrame
      title="Federal income tax"
      subtitle="Samir Farouk"
      actions={<button type="button">Save</button>}
    >
      <label>
        Percentage <input />
      </label>
    </DrawerFrame>
  );
  const { drawers } = await drawTestDrawers({
    code: { b: () => code.promise, c: () => Promise.reject(new Error('Offline')) },
    screens: { tax: lazyScreen(async () => View) },
  });
  const faults = async () => {
    await Promise.all(document.getAnimations().map((one) => one.finished));
    const { violations } = await axe.run(document.querySelector('.qel-drawers[data-open]')!);
    return violations.map(({ id, nodes }) => [id, nodes.map(({ html }) => html)]);
  };
  drawers.openDrawer('b', 'listPanelDrawer').catch(() => undefined);
  await expect.poll(dialogs).toHaveLength(1);
  expect(await faults()).toEqual([]);
  code.resolve();
  await drawers.openDrawer('c', 'listPanelDrawer').catch(() => undefined);
  expect(await faults()).toEqual([]);
  await drawers.pushDrawer('tax', 'listPanelDrawer');
  await expect
    .poll(() => dialogs().map(({ ariaLabel }) => ariaLabel))
    .toEqual(['Federal income tax']);
  expect(await faults()).toEqual([]);
});
