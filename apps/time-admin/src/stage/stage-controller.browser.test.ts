import { GlobalStateService } from '@vandrel/framework/global-state';
import { hashQuery } from '@vandrel/framework/hash-query';
import { inject } from '@vandrel/framework/injector';
import { SubappManager } from '@vandrel/framework/subapps';
import { signIn } from '@vandrel/time/for-tests';
import { expect, test, vi } from 'vitest';
import { StageController, type TimeAdminContext } from './stage-controller';

/** Opens a company that has both the classic application and the new time cards. */
function open() {
  const { company, conditions, world } = signIn('group', 'A10140');
  vi.stubGlobal('deviceCategoryName', 'desktop');
  world.company(company.caid)!.features.set('ADMINUNIFICATIONTIMECARDSUMMARY', true);
  const stage = new StageController(new Set(['OVERVIEW', 'TIME_CARDS']));
  const start = (controller = stage) => controller.connect({ id: 'TAA_ADMIN', company });
  const openFromElsewhere = (context: TimeAdminContext) =>
    inject(SubappManager)
      .find('TAA_ADMIN')!
      .load({} as never, context);
  const loaded = () => expect.poll(() => stage.facts.state).toBe('loaded');
  const shown = () => ({ tab: stage.tab?.id, version: stage.version });
  return { stage, company, conditions, start, openFromElsewhere, loaded, shown };
}

test('The application can be started again after loading fails', async () => {
  const { stage, conditions, start, loaded, shown } = open();
  conditions.add({ address: 'GET_CUSTOMER_FEATURE_ASSIGNMENTS', status: 500, times: 1 });
  start();
  await expect.poll(() => stage.facts.state).toBe('failed');
  expect(stage.tab).toBeUndefined();
  void stage.facts.reload();
  await loaded();
  expect(shown()).toEqual({ tab: 'OVERVIEW', version: 'new' });
});

test('Another application can open a tab, and each tab keeps its new or classic version', async () => {
  const { stage, start, openFromElsewhere, loaded, shown } = open();
  start();
  await openFromElsewhere({ activeTab: 'TIME_CARDS' });
  await loaded();
  expect(shown()).toEqual({ tab: 'TIME_CARDS', version: 'classic' });
  stage.switchVersion();
  stage.openTab('SCHEDULES');
  expect(shown()).toEqual({ tab: 'SCHEDULES', version: 'classic' });
  stage.openTab('TIME_CARDS');
  expect(shown()).toEqual({ tab: 'TIME_CARDS', version: 'new' });
  // This tab isn't available, for example because the user's rights have changed.
  await openFromElsewhere({ activeTab: 'TIME_OFF' });
  expect(shown()).toEqual({ tab: 'OVERVIEW', version: 'new' });
});

test('Returning from a new time card opens the new time card list with the same dates once', async () => {
  const { stage, start, openFromElsewhere, loaded, shown } = open();
  start();
  const days = { fromDate: '2026-03-02', toDate: '2026-03-08', navMode: 'Week' } as const;
  await openFromElsewhere({ activeTab: 'TIME_CARDS', isFromAdminTimeCardDetail: true, ...days });
  await loaded();
  expect(shown()).toEqual({ tab: 'TIME_CARDS', version: 'new' });
  expect(stage.days).toEqual({ from: '2026-03-02', to: '2026-03-08', selection: 'Week' });
  void stage.openTab('OVERVIEW');
  expect(stage.days).toBeUndefined();
});

test('The selected tab and version are restored when the user comes back', async () => {
  const { stage, company, start, loaded, shown } = open();
  await inject(GlobalStateService).setState({
    app: { id: 'TAA_ADMIN' } as never,
    clients: [company],
  });
  hashQuery.assign({ app: 'TAA_ADMIN', clients: [company.caid] });
  start();
  await loaded();
  stage.openTab('TIME_CARDS');
  stage.switchVersion();
  expect(shown()).toEqual({ tab: 'TIME_CARDS', version: 'new' });

  const nextVisit = new StageController(new Set(['OVERVIEW', 'TIME_CARDS']));
  start(nextVisit);
  await expect.poll(() => nextVisit.tab?.id).toBe('TIME_CARDS');
  expect(nextVisit.version).toBe('new');
});
