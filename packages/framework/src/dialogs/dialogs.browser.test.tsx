import { ZrtButton } from '@vandrel/zarnet/react/button';
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { drawTestDrawers } from '../drawers/fixture';
import { GlobalStateService } from '../global-state/global-state';
import { inject } from '../injector/injector';
import { DialogFrame } from '../kit/dialog-frame';
import { QelForm } from '../kit/form';
import {
  type DialogDefinition,
  type DialogProps,
  IVandrelDialogService,
  openDialog,
} from './dialogs';

const view = ({ data = 'Asks', hide, cancel }: DialogProps<string>) => (
  <DialogFrame title={data} actions={<ZrtButton onClick={() => hide('SAVE')}>Save</ZrtButton>}>
    <button type="button" onClick={() => cancel('NO_SHIFTS')}>
      Give up
    </button>
  </DialogFrame>
);
const titles = () =>
  [...document.querySelectorAll('zrt-dialog h2')].map((title) => title.textContent);
const focused = () => document.activeElement?.textContent;
const press = (text: string) => {
  const all = [...document.querySelectorAll<HTMLElement>('zrt-dialog :is(button, zrt-button)')];
  return userEvent.click(all.findLast((one) => (one.ariaLabel ?? one.textContent) === text)!);
};
const pressOutside = () => userEvent.click(document.documentElement, { position: { x: 5, y: 5 } });
const pressEscape = () => userEvent.keyboard('{Escape}');

interface Way {
  name: string;
  definition?: Partial<DialogDefinition>;
  close(): Promise<void>;
  /** The result of `open`. */
  value?: string;
  /** The reason with which `show` rejects. Undefined if the user has made a choice. */
  rejection?: unknown;
}
const quiet = expect.objectContaining({ name: 'UserCancellationError', severity: 'NONE' });
const ways: Way[] = [
  { name: 'a choice', close: () => press('Save'), value: 'SAVE' },
  { name: 'giving up', close: () => press('Give up'), rejection: 'NO_SHIFTS' },
  {
    name: 'its close button',
    definition: { showClose: true },
    close: () => press('Close'),
    value: '$closeButton',
    rejection: quiet,
  },
  {
    name: 'Escape',
    definition: { closeByEscape: true },
    close: pressEscape,
    rejection: quiet,
  },
  {
    name: 'a click outside',
    definition: { closeByDocument: true },
    close: pressOutside,
    rejection: quiet,
  },
];

test.each(ways)(
  'After $name, `open` resolves with the result of the dialog',
  async ({ definition, close, value }) => {
    const { closePromise } = inject(IVandrelDialogService).open({ view, ...definition });
    await expect.poll(titles).toEqual(['Asks']);
    await close();
    await expect(closePromise).resolves.toEqual({ value });
  },
);

test.each(ways)(
  'After $name, `show` resolves with a choice, or else rejects',
  async ({ definition, close, value, rejection }) => {
    const shown = inject(IVandrelDialogService).show({ view, ...definition });
    const outcome = shown.catch((reason) => ({ reason }));
    await expect.poll(titles).toEqual(['Asks']);
    await close();
    expect(await outcome).toEqual(rejection ? { reason: rejection } : value);
    await expect.poll(titles).toEqual([]);
  },
);

test.each(ways)(
  'After $name, `openDialog` resolves with a choice, or else with undefined',
  async ({ definition, close, value, rejection }) => {
    const chosen = openDialog(view, 'Asks', definition);
    await expect.poll(titles).toEqual(['Asks']);
    await close();
    expect(await chosen).toBe(rejection ? undefined : value);
    await expect.poll(titles).toEqual([]);
  },
);

test('The first dialog opens before the rest of the page is drawn', async () => {
  inject(IVandrelDialogService).open({ view });
  await Promise.resolve();
  expect(titles()).toEqual(['Asks']);
});

test('Escape or a click outside closes a dialog only if it allows that', async () => {
  const service = inject(IVandrelDialogService);
  service.open({ view });
  await expect.poll(titles).toEqual(['Asks']);
  await pressEscape();
  await pressEscape();
  await pressOutside();
  service.open({ view, data: 'Outside', closeByDocument: true });
  await expect.poll(titles).toEqual(['Asks', 'Outside']);
  const title = [...document.querySelectorAll('zrt-dialog h2')].at(-1)!;
  await userEvent.dragAndDrop(title, document.documentElement, { targetPosition: { x: 5, y: 5 } });
  expect(titles()).toEqual(['Asks', 'Outside']);
});

test('While a dialog is on hold, the user can’t close it', async () => {
  const signing = ({ hide, hold }: DialogProps<undefined, string>) => (
    <DialogFrame
      title="Sign"
      actions={
        <>
          <ZrtButton onClick={() => hold(true)}>Confirm</ZrtButton>
          <ZrtButton onClick={() => hide('SIGNED')}>Done</ZrtButton>
        </>
      }
    />
  );
  const ways = { showClose: true, closeByEscape: true, closeByDocument: true };
  const { closePromise } = inject(IVandrelDialogService).open({ view: signing, ...ways });
  await expect.poll(titles).toEqual(['Sign']);
  await press('Confirm');
  document.querySelector<HTMLElement>('.qel-dialog-close')!.click();
  for (const leave of [pressEscape, pressEscape, pressOutside]) await leave();
  await press('Done');
  await expect(closePromise).resolves.toEqual({ value: 'SIGNED' });
});

test.each([
  ['Escape', pressEscape],
  ['its cross', () => press('Close')],
  ['a press outside', pressOutside],
  ['the way out that it offers', () => press('Cancel')],
])(
  'Asks about unsaved input in the dialog on %s, but not about the drawer below',
  async (_way, leave) => {
    const { stack, ask, user } = await drawTestDrawers();
    await stack('a');
    const writing = ({ leave: cancel }: DialogProps) => (
      <DialogFrame title="Write" actions={<ZrtButton onClick={cancel}>Cancel</ZrtButton>}>
        <QelForm id="writing">
          <input name="words" aria-label="Words" />
        </QelForm>
      </DialogFrame>
    );
    const ways = { showClose: true, closeByEscape: true, closeByDocument: true };
    const service = inject(IVandrelDialogService);
    service.open({ view: writing, ...ways });
    await expect.poll(titles).toEqual(['Write']);
    await leave();
    await expect.poll(titles).toEqual([]);
    expect(ask).not.toHaveBeenCalled();

    service.open({ view: writing, ...ways });
    await expect.poll(titles).toEqual(['Write']);
    await userEvent.fill(document.querySelector('[name=words]')!, 'Leave?');
    user.leaves = false;
    await leave();
    await expect.poll(() => ask).toHaveBeenCalledOnce();
    expect(titles()).toEqual(['Write']);
    user.leaves = true;
    await leave();
    await expect.poll(titles).toEqual([]);
  },
);

test('The top dialog has the focus and handles Escape, and then returns the focus', async () => {
  const { stack, open } = await drawTestDrawers();
  const service = inject(IVandrelDialogService);
  await stack('a');
  const nextButton = [...document.querySelectorAll<HTMLElement>('.qel-drawer button')].find(
    (one) => one.textContent === 'Next of a',
  )!;
  nextButton.focus();
  service.open({ view, data: 'Lower', closeByEscape: true });
  await expect.poll(focused).toBe('Give up');
  service.open({ view, data: 'Upper', closeByEscape: true });
  await expect.poll(titles).toEqual(['Lower', 'Upper']);
  const upper = [...document.querySelectorAll('zrt-dialog')].at(-1)!;
  for (let stop = 0; stop < 3; stop++) {
    await userEvent.tab();
    expect(document.activeElement === document.body || upper.contains(document.activeElement)).toBe(
      true,
    );
  }
  await pressEscape();
  await expect.poll(titles).toEqual(['Lower']);
  await expect.poll(focused).toBe('Give up');
  await pressEscape();
  await expect.poll(titles).toEqual([]);
  await expect.poll(() => document.activeElement).toBe(nextButton);
  expect(open()).toBe('a');
});

test('A dialog whose content fails shows an error and can be closed', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => undefined);
  const { closePromise } = inject(IVandrelDialogService).open({
    view: () => {
      throw new Error('No data');
    },
  });
  await expect
    .poll(() => document.querySelector('zrt-dialog')?.textContent)
    .toContain('Something went wrong');
  await press('Close');
  await expect(closePromise).resolves.toEqual({ value: undefined });
});

test('Dialogs close when the user leaves the screen that opened them, unless they are for the whole page', async () => {
  const state = inject(GlobalStateService);
  const service = inject(IVandrelDialogService);
  service.open({ view, data: 'Sign in', isForPage: true });
  const { closePromise } = service.open({ view, data: 'Old screen' });
  const execute = () => void service.open({ view, data: 'Which company?' });
  state.registerStateChangeHandler('mode', { execute }, 50);
  await state.setState({ mode: 'employee' });
  await expect(closePromise).resolves.toEqual({ value: undefined });
  await expect.poll(titles).toEqual(['Sign in', 'Which company?']);
});
