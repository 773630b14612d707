import { IVandrelDialogService } from '@vandrel/framework/dialogs';
import { provide } from '@vandrel/framework/injector';
import { quon } from '@vandrel/quon/quon';
import { expect, test, vi } from 'vitest';
import { openRecommendation, runRecommendationAction } from './open-recommendation';
import { selectOutletContents } from './presentations';
import type { Launch, RecommendedActivity } from './records';

const launch = (type: Launch['type'], name: string, id: string, context?: object): Launch => ({
  type,
  name,
  id,
  context: context && JSON.stringify(context),
});
const two = {
  type: 'Primary',
  ctaType: 'Internal',
  context: [
    launch('Secondary', 'DRAWER', 'task', { task: 7 }),
    launch('Primary', 'APPLICATION', 'TASKS'),
  ],
} as const;

test('The second screen opens after the first, and not at all if the first is refused', async () => {
  const opened: unknown[][] = [];
  const application = vi
    .spyOn(quon.api, 'loadApplication')
    .mockImplementation(async (...given) => opened.push(given));
  vi.spyOn(quon.api, 'loadDrawer').mockImplementation(async (...given) => void opened.push(given));
  const call = { ...two, context: [...two.context] };
  await runRecommendationAction(call);
  expect(opened).toEqual([
    ['TASKS', undefined],
    ['task', { task: 7 }],
  ]);
  application.mockRejectedValueOnce(new Error('The user stays.'));
  await runRecommendationAction(call).catch(() => undefined);
  expect(opened.length).toBe(2);
});

test('Staff are told that only the company can act, unless the action allows staff too', async () => {
  vi.stubGlobal('jspVars', { isExternalUser: false });
  const opened = vi.spyOn(quon.api, 'loadApplication').mockResolvedValue(undefined);
  const open = vi.fn(() => ({ closePromise: Promise.resolve({}) }));
  provide(IVandrelDialogService, { open } as never);
  const activity = (allowedForInternalAlso: boolean): RecommendedActivity => ({
    activity: 'NEW',
    order: 1,
    metadata: {
      presentationcontext: { type: 'OPEN', allowedForInternalAlso },
      deeplinkcontexts: [{ ...two, context: [two.context[1]] }],
    },
  });
  await openRecommendation(activity(false));
  expect(open.mock.calls.length).toBe(1);
  expect(opened.mock.calls.length).toBe(0);
  await openRecommendation(activity(true));
  expect(open.mock.calls.length).toBe(1);
  expect(opened.mock.calls.length).toBe(1);
});

test('The first four quick actions and one recommendation that the user can open are shown', () => {
  const contents = [6, 5, 4, 3, 2, 1].map(
    (order): RecommendedActivity => ({ activity: `${order}`, order, metadata: {} }),
  );
  const outlets = ['QuickActions', 'DynamicPersonalizations', 'Empty'].map((outlet) => ({
    outlet,
    contents: outlet === 'Empty' ? [] : contents,
  }));
  const shown = selectOutletContents(outlets, ({ order }) => order !== 2);
  expect(shown.map((one) => [one.outlet, one.contents.map(({ order }) => order)])).toEqual([
    ['QuickActions', [1, 3, 4, 5]],
    ['DynamicPersonalizations', [1]],
  ]);
});
