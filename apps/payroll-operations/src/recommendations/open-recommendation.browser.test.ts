import { IVandrelDialogService } from '@vandrel/framework/dialogs';
import { provide } from '@vandrel/framework/injector';
import { quon } from '@vandrel/quon/quon';
import { expect, test, vi } from 'vitest';
import { openRecommendation, runRecommendationAction } from './open-recommendation';
import { selectOutletContents } from './presentations';
import type { Launch, Presentation, RecommendedActivity } from './records';

const launch = (type: Launch['type'], name: string, id: string, context?: object): Launch => ({
  type,
  name,
  id,
  context: context && JSON.stringify(context),
});
const callWithTwoScreens = {
  type: 'Primary',
  ctaType: 'Internal',
  context: [
    launch('Secondary', 'DRAWER', 'task', { task: 7 }),
    launch('Primary', 'APPLICATION', 'TASKS'),
  ],
} as const;

test('The second screen opens after the first, and not at all if the first is refused', async () => {
  const openedScreens: unknown[][] = [];
  const application = vi
    .spyOn(quon.api, 'loadApplication')
    .mockImplementation(async (...given) => openedScreens.push(given));
  vi.spyOn(quon.api, 'loadDrawer').mockImplementation(
    async (...given) => void openedScreens.push(given),
  );
  const call = { ...callWithTwoScreens, context: [...callWithTwoScreens.context] };
  await runRecommendationAction(call);
  expect(openedScreens).toEqual([
    ['TASKS', undefined],
    ['task', { task: 7 }],
  ]);
  application.mockRejectedValueOnce(new Error('The user stays.'));
  await runRecommendationAction(call).catch(() => undefined);
  expect(openedScreens.length).toBe(2);
});

test('Staff are told that only the company can act, unless the action allows staff too', async () => {
  vi.stubGlobal('jspVars', { isExternalUser: false });
  const openApplication = vi.spyOn(quon.api, 'loadApplication').mockResolvedValue(undefined);
  const openDialog = vi.fn(() => ({ closePromise: Promise.resolve({}) }));
  provide(IVandrelDialogService, { open: openDialog } as never);
  const activityWith = (presentation: Presentation): RecommendedActivity => ({
    activity: 'NEW',
    order: 1,
    metadata: {
      presentationcontext: { type: 'OPEN', ...presentation },
      deeplinkcontexts: [
        {
          type: 'Primary',
          ctaType: 'Internal',
          context: [launch('Primary', 'APPLICATION', 'TASKS')],
        },
      ],
    },
  });
  await openRecommendation(activityWith({ allowedForInternalAlso: false }));
  expect(openDialog).toHaveBeenCalledOnce();
  expect(openApplication).not.toHaveBeenCalled();
  await openRecommendation(activityWith({ allowedForInternalAlso: true }));
  expect(openDialog).toHaveBeenCalledOnce();
  expect(openApplication).toHaveBeenCalledOnce();
});

test('The first four quick actions and one recommendation that the user can open are shown', () => {
  const contents = [6, 5, 4, 3, 2, 1].map(
    (order): RecommendedActivity => ({ activity: `${order}`, order, metadata: {} }),
  );
  const outlets = [
    { outlet: 'QuickActions', contents },
    { outlet: 'DynamicPersonalizations', contents },
    { outlet: 'Empty', contents: [] },
  ];
  const shown = selectOutletContents(outlets, ({ order }) => order !== 2);
  expect(shown).toMatchObject([
    { outlet: 'QuickActions', contents: [{ order: 1 }, { order: 3 }, { order: 4 }, { order: 5 }] },
    { outlet: 'DynamicPersonalizations', contents: [{ order: 1 }] },
  ]);
});
