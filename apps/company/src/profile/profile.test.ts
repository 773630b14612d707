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
const stored: Demographics = {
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
const season = ['beginMonth', 'beginDay', 'endMonth', 'endDay', 'seasonalBusiness'];
const brief = ({ op, path, value }: JsonPatchOperation) =>
  [op, path.replace('/clientAccounts/0071 1/', ''), ...(value === undefined ? [] : [value])].join(
    ' ',
  );

test.each<[string, Partial<ProfileForm>, Partial<Demographics>, string[]]>([
  ['nothing', {}, {}, []],
  [
    'nothing, of one that has been told nothing',
    {},
    { displayName: undefined, industryCode: undefined, seasonalBusiness: undefined },
    [],
  ],
  [
    'an industry where there was none',
    { industry: { classificationCode: '722', name: 'Bars' } },
    { industryType: undefined, industryCode: undefined },
    ['add industryType NAICS', 'add industryCode 722'],
  ],
  [
    'no season any more',
    { season: noSeason },
    {},
    season.map((part) => `remove seasonalBusiness/${part}`),
  ],
  [
    'the last day alone',
    { season: { ...summer, endDay: '15' } },
    {},
    [
      'add seasonalBusiness/beginMonth 05',
      'add seasonalBusiness/beginDay 1',
      'add seasonalBusiness/endMonth 09',
      'add seasonalBusiness/endDay 15',
      'replace seasonalBusiness/seasonalBusiness true',
    ],
  ],
  ['another name', { displayName: ' Harbor & Co ' }, {}, ['add names/DISPLAY/0/name Harbor & Co']],
  ['no name', { displayName: '' }, {}, ['remove names/DISPLAY/0/name']],
])('Saving an edited profile sends only the changes: %s', (_, change, known, expected) => {
  const record = { ...stored, ...known };
  expect(changesTo(record, { ...formOf(record), ...change }).map(brief)).toEqual(expected);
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

async function visitor() {
  const { fetch, user, alter, conditions } = signInToSandbox('admin');
  // Some services leave out the ids with which a change is sent.
  alter('/clientdemographics', (answer) => {
    for (const one of [answer, ...(answer.clients ?? [])])
      for (const name of ['accountNumber', 'ceid']) delete one[name];
  });
  const service = fetch.getMockImplementation()!;
  const shown = vi.fn();
  onEvent(QEL_AVATAR_CHANGE, shown);
  const editor = new ProfileEditor(user.clients.find((client) => client.caid === caid)!);
  const start = await editor.read();
  fetch.mockClear();
  return {
    editor,
    start,
    shown,
    conditions,
    changes: () => {
      const calls = fetch.mock.calls.filter(([, { method = 'GET' } = {}]) => method !== 'GET');
      fetch.mockClear();
      return calls.map(
        ([address, init]) =>
          `${init!.method} ${`${address}`.replace(/^.*company-rem\/\w+\/(\w+).*$/, '$1')}`,
      );
    },
    /**
     * Loses the next response about the logo. If `isDone` is true, the service still does its work.
     */
    lose(isDone: boolean) {
      fetch.mockImplementation(async (address, init) => {
        if (!`${address}`.includes('/logo')) return service(address, init);
        fetch.mockImplementation(service);
        if (isDone) await service(address, init);
        throw new TypeError('Failed to fetch');
      });
    },
  };
}

test('A new logo replaces the old one wherever it is shown, and a new name doesn’t change it', async () => {
  const { editor, start, changes, shown } = await visitor();
  const logoId = async () => (await companyProfile.demographics({ caid })).logoId;
  await editor.save({ ...start, logo: picture('first.png') });
  const first = await logoId();
  expect(changes()).toEqual(['POST logo']);
  expect(shown.mock.lastCall).toEqual([{ key: caid, action: 'update', id: first }]);
  await editor.save({ ...(await editor.read()), logo: picture('second.png') });
  await editor.save({ ...(await editor.read()), displayName: 'The Bakery' });
  expect(changes()).toEqual(['PUT logo', 'PATCH clientdemographics']);
  expect(await logoId()).toEqual(expect.not.stringContaining(first!));
  expect(shown.mock.calls).toHaveLength(2);
  await editor.save({ ...(await editor.read()), logo: '' });
  expect(changes()).toEqual(['DELETE logo']);
  expect(await logoId()).toBeUndefined();
  expect(shown.mock.lastCall![0].action).toBe('delete');
});

test('If only the logo fails to save, the error says so and the retry sends just the logo', async () => {
  const { editor, start, changes, lose, shown } = await visitor();
  const form = { ...start, displayName: 'The Bakery', logo: picture('logo.png') };
  lose(false);
  await expect(editor.save(form)).rejects.toMatchObject({
    messageGroup: {
      messages: [{ text: 'company.profile.missing', messageArgs: ['company.profile.part.logo'] }],
    },
  });
  expect(changes()).toEqual(['PATCH clientdemographics', 'POST logo']);
  lose(true);
  await editor.read();
  await editor.save(form);
  expect(changes()).toEqual(['POST logo']);
  expect(shown.mock.calls).toHaveLength(1);
});

test('Deleting a logo fails if the service can’t find it, and the logo stays visible', async () => {
  const { editor, start, conditions, shown } = await visitor();
  await editor.save({ ...start, logo: picture('first.png') });
  conditions.add({ address: '/logo/', status: 404 });
  await expect(editor.save({ ...(await editor.read()), logo: '' })).rejects.toThrow();
  expect(shown.mock.calls).toHaveLength(1);
});
