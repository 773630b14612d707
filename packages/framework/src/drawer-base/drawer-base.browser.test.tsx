import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { drawTestDrawers } from '../drawers/fixture';
import { DrawerBase, type DrawerLeave } from './drawer-base';

/** Opens drawer "b" above drawer "a". Drawer "b" uses `DrawerBase` and has unsaved changes. */
async function buyoutDrawer({ isSaving = false, code = {} } = {}) {
  const drawn = await drawTestDrawers({ code });
  const reports: unknown[] = [];
  const report = (event: 'asked' | 'left') => (leave: DrawerLeave) =>
    reports.push({ event, ...leave });
  const base = new DrawerBase<string>({
    forms: 'form of b',
    isSaving: () => isSaving,
    onLeaveQuestion: report('asked'),
    onLeaveAnswer: (stays) => reports.push(stays ? 'stays' : 'leaves'),
    onLeave: report('left'),
  });
  const init = vi.fn();
  await drawn.drawers.openDrawer('a', 'listPanelDrawer');
  await drawn.drawers.pushDrawer('b', 'listPanelDrawer', { incomingDrawerContext: 'Marisol' });
  await base.register({}, { id: 'b', init });
  drawn.forms.setDirty('form of b');
  return {
    ...drawn,
    base,
    init,
    reports,
    open: () => drawn.drawers.stacks.listPanelDrawer.map(({ id }) => id).join(''),
  };
}

test('Each way of closing a drawer asks the user once and reports the cause', async () => {
  const { base, user, reports, open } = await buyoutDrawer();
  user.leaves = false;
  await userEvent.click(document.querySelector('[data-open] .qel-drawers-overlay')!, {
    position: { x: 9, y: 9 },
  });
  await expect.poll(() => reports).toHaveLength(2);
  await userEvent.keyboard('{Escape}');
  await expect.poll(() => reports).toHaveLength(4);
  await expect(base.close('cancel')).rejects.toMatchObject({ severity: 'NONE' });
  expect(reports.splice(0)).toEqual([
    { event: 'asked', cause: 'overlay', all: true, wasDirty: true },
    'stays',
    { event: 'asked', cause: 'escape', all: false, wasDirty: true },
    'stays',
    { event: 'asked', cause: 'cancel', all: false, wasDirty: true },
    'stays',
  ]);
  user.leaves = true;
  await base.goBack();
  expect(open()).toBe('a');
  expect(reports).toEqual([
    { event: 'asked', cause: 'back', all: false, wasDirty: true },
    'leaves',
    { event: 'left', cause: 'back', all: false, wasDirty: true },
  ]);
});

test('Returning to a drawer keeps its state, unless it gets another context', async () => {
  const { base, drawers, forms, init, reports, open } = await buyoutDrawer({ isSaving: true });
  expect(base.context).toBe('Marisol');
  await base.open('c', 'detail');
  expect(open()).toBe('abc');
  expect(reports).toEqual([]);
  await drawers.popDrawer('listPanelDrawer');
  expect(init).toHaveBeenCalledOnce();
  expect(base.context).toBe('Marisol');
  await base.open('c');
  await base.goBack();
  expect(open()).toBe('abc');
  await drawers.popDrawer('listPanelDrawer', { incomingDrawerContext: 'Cole' });
  await expect.poll(() => init).toHaveBeenCalledTimes(2);
  expect(base.context).toBe('Cole');
  forms.setPristine('form of b');
  await base.close();
  expect(reports.at(-1)).toEqual({
    event: 'left',
    cause: undefined,
    all: false,
    wasDirty: false,
  });
});

test('Closing a drawer that covers unsaved changes asks the user first, even while it still loads', async () => {
  const code = promiseWithResolvers();
  const { base, drawers, user, log, open } = await buyoutDrawer({
    code: { c: () => code.promise },
  });
  const covered = base.open('c');
  await expect.poll(open).toBe('abc');
  user.leaves = false;
  await drawers.requestClose('listPanelDrawer', 'closeButton');
  expect(open()).toBe('abc');
  expect(log).toEqual(['stay']);
  code.resolve();
  await covered;
});

test('A late response doesn’t affect the next drawer of the same kind', async () => {
  const { base, drawers, forms, open } = await buyoutDrawer();
  await drawers.openDrawer('b', 'listPanelDrawer', 'Cole');
  forms.setDirty('form of b');
  base.setPristine();
  await base.goBack();
  await base.close();
  expect(open()).toBe('b');
  expect(forms.isDirty('form of b')).toBe(true);
});
