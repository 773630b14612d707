import {
  type ApplicationInfo,
  GlobalStateService,
  type StateChange,
} from '@vandrel/framework/global-state';
import { inject, provide } from '@vandrel/framework/injector';
import { LocalStorage } from '@vandrel/framework/local-storage';
import { SubappManager } from '@vandrel/framework/subapps';
import { signIn } from '@vandrel/time/for-tests';
import { expect, test, vi } from 'vitest';
import { ClassicTimeChoice } from './classic-time-choice';

const classic = { id: 'TLR_EMP' } as ApplicationInfo;
const phones = { id: 'TLR_MOB_EMP' } as ApplicationInfo;
const newScreens = 'A10120';
const olderScreens = 'A10140';

/** Opens the time application from another application. */
async function opens(
  company: string,
  from: string,
  {
    apps = [classic],
    kept = {} as Record<string, unknown>,
    device = 'desktop',
    refuses = false,
  } = {},
) {
  const page = signIn('group', company);
  vi.stubGlobal('deviceCategoryName', device);
  const setState = vi.fn(async () => (refuses ? Promise.reject(new Error('Refused')) : undefined));
  Object.assign(inject(GlobalStateService), { getAvailable: () => apps, setState });
  provide(LocalStorage, {
    get: (key: string) => kept[key],
    set: (key: string, value: unknown) => void Object.assign(kept, { [key]: value }),
  } as never);
  const experience = new ClassicTimeChoice();
  const leave = experience.connect({ id: 'TAHTML_EMP', company: page.company });
  await inject(SubappManager)
    .find('TAHTML_EMP')!
    .load({ current: { app: { id: from } } } as StateChange, {});
  leave();
  return { experience, kept, ledTo: setState.mock.calls.map(([change]: any) => change.app.id) };
}

test.each<
  [
    what: string,
    ...Parameters<typeof opens>,
    outcome: [isOpen: boolean, canChoose: boolean, ledTo: string[]],
  ]
>([
  ['no classic application', olderScreens, 'DASHBOARD_EMP', { apps: [] }, [true, false, []]],
  ['a company that has decided', newScreens, 'DASHBOARD_EMP', {}, [true, false, []]],
  ['the first visit', olderScreens, 'DASHBOARD_EMP', {}, [false, true, ['TLR_EMP']]],
  [
    'a phone',
    olderScreens,
    'DASHBOARD_EMP',
    { apps: [phones], device: 'phone' },
    [true, true, ['TLR_MOB_EMP']],
  ],
  ['the way back from the classic one', olderScreens, 'TLR_EMP', {}, [true, true, []]],
  [
    'a choice made before',
    olderScreens,
    'DASHBOARD_EMP',
    { kept: { HtmlDefaultSelected: true } },
    [true, true, []],
  ],
])('%s', async (_what, company, from, more, outcome) => {
  const { experience, ledTo } = await opens(company, from, more);
  expect([experience.showsNewScreens, experience.canChoose, ledTo]).toEqual(outcome);
});

test('If the classic screens don’t open, the new ones do, and the user’s choice is remembered', async () => {
  const { experience, kept } = await opens(olderScreens, 'DASHBOARD_EMP', { refuses: true });
  await expect.poll(() => experience.showsNewScreens).toBe(true);
  experience.makeDefault(true);
  experience.dismiss();
  const again = await opens(olderScreens, 'DASHBOARD_EMP', { kept });
  expect(again.experience.showsNewScreens).toBe(true);
  expect(again.experience.canChoose).toBe(false);
  expect(again.ledTo).toEqual([]);
});
