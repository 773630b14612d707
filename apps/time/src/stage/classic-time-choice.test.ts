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
async function openTimeApplication(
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
  const choice = new ClassicTimeChoice();
  const leave = choice.connect({ id: 'TAHTML_EMP', company: page.company });
  await inject(SubappManager)
    .find('TAHTML_EMP')!
    .load({ current: { app: { id: from } } } as StateChange, {});
  leave();
  return {
    experience: choice,
    kept,
    ledTo: setState.mock.calls.map(([change]: any) => change.app.id),
  };
}

interface Case {
  what: string;
  company?: string;
  from?: string;
  options?: Parameters<typeof openTimeApplication>[2];
  showsNewScreens: boolean;
  canChoose: boolean;
  /** The classic application to which the user is sent. */
  ledTo?: string;
}
test.each<Case>([
  {
    what: 'a user without a classic application',
    options: { apps: [] },
    showsNewScreens: true,
    canChoose: false,
  },
  {
    what: 'a user whose company has chosen the new screens',
    company: newScreens,
    showsNewScreens: true,
    canChoose: false,
  },
  {
    what: 'a user on the first visit',
    showsNewScreens: false,
    canChoose: true,
    ledTo: 'TLR_EMP',
  },
  {
    what: 'a user on a phone',
    options: { apps: [phones], device: 'phone' },
    showsNewScreens: true,
    canChoose: true,
    ledTo: 'TLR_MOB_EMP',
  },
  {
    what: 'a user who comes from the classic application',
    from: 'TLR_EMP',
    showsNewScreens: true,
    canChoose: true,
  },
  {
    what: 'a user who has chosen the new screens before',
    options: { kept: { HtmlDefaultSelected: true } },
    showsNewScreens: true,
    canChoose: true,
  },
])(
  'Opens the new or the classic screens for $what',
  async ({ company = olderScreens, from = 'DASHBOARD_EMP', options, ...expected }) => {
    const { experience, ledTo } = await openTimeApplication(company, from, options);
    expect(experience.showsNewScreens).toBe(expected.showsNewScreens);
    expect(experience.canChoose).toBe(expected.canChoose);
    expect(ledTo).toEqual(expected.ledTo ? [expected.ledTo] : []);
  },
);

test('If the classic screens don’t open, the new ones do, and the user’s choice is remembered', async () => {
  const { experience, kept } = await openTimeApplication(olderScreens, 'DASHBOARD_EMP', {
    refuses: true,
  });
  await expect.poll(() => experience.showsNewScreens).toBe(true);
  experience.makeDefault(true);
  experience.dismiss();
  const secondVisit = await openTimeApplication(olderScreens, 'DASHBOARD_EMP', { kept });
  expect(secondVisit.experience.showsNewScreens).toBe(true);
  expect(secondVisit.experience.canChoose).toBe(false);
  expect(secondVisit.ledTo).toEqual([]);
});
