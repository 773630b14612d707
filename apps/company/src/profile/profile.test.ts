import {
  companyProfile,
  type Demographics,
  type JsonPatchOperation,
} from '@vandrel/company/profile';
import { onEvent } from '@vandrel/framework/eventing';
import { QEL_AVATAR_CHANGE } from '@vandrel/framework/kit/avatar';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test, vi } from 'vitest';
import { ProfileEditor } from './profile-editor';
import { changesTo, daysOf, formOf, noSeason, type ProfileForm, seasonText } from './profile-form';

const summer = { isSeasonal: true, startMonth: '05', startDay: '1', endMonth: '09', endDay: '30' };
const storedProfile: Demographics = {
  ceid: 'E1',
  clientId: '71',
  accountNumber: '0071 1',
  companyName: 'Harbor Bakery',
  displayName: 'Harbor',
  industryType: 'NAICS',
  industryCode: '311',
  seasonalBusiness: {
    seasonalBusiness: true,
    beginMonth: '05',
    beginDay: 1,
    endMonth: '09',
    endDay: 30,
  },
};
const seasonParts = ['beginMonth', 'beginDay', 'endMonth', 'endDay', 'seasonalBusiness'];

/** Returns a text such as "add industryCode 722". */
function operationText({ op, path, value }: JsonPatchOperation): string {
  const member = path.replace('/clientAccounts/0071 1/', '');
  return value === undefined ? `${op} ${member}` : `${op} ${member} ${value}`;
}

test.each<{
  what: string;
  edited: Partial<ProfileForm>;
  /** The stored data that differs from `stored`. */
  known?: Partial<Demographics>;
  operations: string[];
}>([
  { what: 'nothing', edited: {}, operations: [] },
  {
    what: 'nothing if the stored profile is empty',
    edited: {},
    known: { displayName: undefined, industryCode: undefined, seasonalBusiness: undefined },
    operations: [],
  },
  {
    what: 'the first industry',
    edited: { industry: { classificationCode: '722', name: 'Bars' } },
    known: { industryType: undefined, industryCode: undefined },
    operations: ['add industryType NAICS', 'add industryCode 722'],
  },
  {
    what: 'the end of seasonal work',
    edited: { season: noSeason },
    operations: seasonParts.map((part) => `remove seasonalBusiness/${part}`),
  },
  {
    what: 'another last day of the season',
    edited: { season: { ...summer, endDay: '15' } },
    operations: [
      'add seasonalBusiness/beginMonth 05',
      'add seasonalBusiness/beginDay 1',
      'add seasonalBusiness/endMonth 09',
      'add seasonalBusiness/endDay 15',
      'replace seasonalBusiness/seasonalBusiness true',
    ],
  },
  {
    what: 'another name',
    edited: { displayName: ' Harbor & Co ' },
    operations: ['add names/DISPLAY/0/name Harbor & Co'],
  },
  {
    what: 'no name',
    edited: { displayName: '' },
    operations: ['remove names/DISPLAY/0/name'],
  },
])('Saving an edited profile sends only the changes: $what', ({ edited, known, operations }) => {
  const record = { ...storedProfile, ...known };
  const changes = changesTo(record, { ...formOf(record), ...edited });
  expect(changes.map(operationText)).toEqual(operations);
});

test('A season can only start and end on days that exist', () => {
  signInToSandbox('admin');
  expect(daysOf('')).toHaveLength(0);
  expect(daysOf('02').at(-1)).toBe('29');
  expect(daysOf('04').at(-1)).toBe('30');
  expect(daysOf('12').at(-1)).toBe('31');
  expect(seasonText(summer)).toBe('May 1 - September 30');
});

const caid = 'A10071';
const picture = (name: string) => new File(['x'], name, { type: 'image/png' });

async function openProfile() {
  const { fetch, user, alter, conditions } = signInToSandbox('admin');
  // Some services leave out the ids with which a change is sent.
  alter('/clientdemographics', (answer) => {
    for (const one of [answer, ...(answer.clients ?? [])])
      for (const name of ['accountNumber', 'ceid']) delete one[name];
  });
  const service = fetch.getMockImplementation()!;
  const avatarListener = vi.fn();
  onEvent(QEL_AVATAR_CHANGE, avatarListener);
  const editor = new ProfileEditor(user.clients.find((client) => client.caid === caid)!);
  const start = await editor.read();
  fetch.mockClear();
  return {
    editor,
    start,
    avatarListener,
    conditions,
    /** Returns the changes that were sent since the last call, such as "POST logo". */
    changes: () => {
      const calls = fetch.mock.calls.filter(([, { method = 'GET' } = {}]) => method !== 'GET');
      fetch.mockClear();
      return calls.map(([address, init]) => {
        const resource = `${address}`.replace(/^.*company-rem\/\w+\/(\w+).*$/, '$1');
        return `${init!.method} ${resource}`;
      });
    },
    /**
     * The next request about the logo fails. If `isStored` is true, only its response is lost.
     */
    failNextLogoUpload({ isStored }: { isStored: boolean }) {
      fetch.mockImplementation(async (address, init) => {
        if (!`${address}`.includes('/logo')) return service(address, init);
        fetch.mockImplementation(service);
        if (isStored) await service(address, init);
        throw new TypeError('Failed to fetch');
      });
    },
  };
}

test('A new logo replaces the old one wherever it is shown, and a new name doesn’t change it', async () => {
  const { editor, start, changes, avatarListener } = await openProfile();
  const storedLogoId = async () => {
    const { logoId } = await companyProfile.demographics({ caid });
    return logoId;
  };
  await editor.save({ ...start, logo: picture('first.png') });
  const firstId = await storedLogoId();
  expect(changes()).toEqual(['POST logo']);
  expect(avatarListener.mock.lastCall).toEqual([{ key: caid, action: 'update', id: firstId }]);
  await editor.save({ ...(await editor.read()), logo: picture('second.png') });
  await editor.save({ ...(await editor.read()), displayName: 'The Bakery' });
  expect(changes()).toEqual(['PUT logo', 'PATCH clientdemographics']);
  expect(await storedLogoId()).toEqual(expect.not.stringContaining(firstId!));
  expect(avatarListener.mock.calls).toHaveLength(2);
  await editor.save({ ...(await editor.read()), logo: '' });
  expect(changes()).toEqual(['DELETE logo']);
  expect(await storedLogoId()).toBeUndefined();
  expect(avatarListener.mock.lastCall![0].action).toBe('delete');
});

test('If only the logo fails to save, the error says so and the retry sends just the logo', async () => {
  const { editor, start, changes, failNextLogoUpload, avatarListener } = await openProfile();
  const form = { ...start, displayName: 'The Bakery', logo: picture('logo.png') };
  failNextLogoUpload({ isStored: false });
  await expect(editor.save(form)).rejects.toMatchObject({
    messageGroup: {
      messages: [{ text: 'company.profile.missing', messageArgs: ['company.profile.part.logo'] }],
    },
  });
  expect(changes()).toEqual(['PATCH clientdemographics', 'POST logo']);
  failNextLogoUpload({ isStored: true });
  await editor.read();
  await editor.save(form);
  expect(changes()).toEqual(['POST logo']);
  expect(avatarListener.mock.calls).toHaveLength(1);
});

test('Deleting a logo fails if the service can’t find it, and the logo stays visible', async () => {
  const { editor, start, conditions, avatarListener } = await openProfile();
  await editor.save({ ...start, logo: picture('first.png') });
  conditions.add({ address: '/logo/', status: 404 });
  await expect(editor.save({ ...(await editor.read()), logo: '' })).rejects.toThrow();
  expect(avatarListener.mock.calls).toHaveLength(1);
});
