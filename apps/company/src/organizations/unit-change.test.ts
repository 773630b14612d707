import { addDays, today } from '@vandrel/core/day';
import { inject } from '@vandrel/framework/injector';
import { dates } from '@vandrel/framework/kit/dates';
import { LocaleService } from '@vandrel/framework/locale';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { beforeEach, expect, test, vi } from 'vitest';
import { loadStructure, withDescendants } from './structure-units';
import {
  formFor,
  type StructureChange,
  structureChangeIn,
  structureChangeSave,
  type UnitChangeForm,
  type UnitChangeKind,
} from './unit-change';

const caid = 'A10120';
let visitor: ReturnType<typeof signInToSandbox>;
beforeEach(() => {
  visitor = signInToSandbox('group');
});

const unitNamed = async (name: string, day = '') => {
  const nodes = withDescendants(await loadStructure(caid, day));
  return nodes.find(({ unit }) => unit.unitName === name)?.unit;
};
const change = async (kind: UnitChangeKind, name: string, form: Partial<UnitChangeForm>) => {
  const unit = await unitNamed(name);
  const sending = structureChangeSave(caid, { isNewUnit: kind === 'ADD' });
  return sending.save(structureChangeIn(kind, { ...formFor(kind, unit), ...form }, unit));
};
const kiosk = { unitNumber: 'K-1', unitName: 'Kiosk' };

test('A unit is added once despite a lost response, and a changed retry reports that it exists', async () => {
  const { bodiesSentTo, loseNextAnswer, conditions } = visitor;
  const sending = structureChangeSave(caid, { isNewUnit: true });
  const { id } = (await unitNamed('Branch 002'))!;
  loseNextAnswer('/orgunits');
  // The search fails, too, so the page can't find out whether the change was stored.
  const action: StructureChange = { action: 'ADD', parentId: id, startDate: today(), ...kiosk };
  conditions.add({ address: '/orgunits/search', status: 500, times: 1 });
  await expect(sending.save(action)).rejects.toThrow();
  await expect(sending.save({ ...action, unitNumber: 'K-2' })).rejects.toMatchObject({
    messageGroup: { messages: [{ text: 'entOrg.alreadyThere' }] },
  });
  expect(await unitNamed('Kiosk')).toMatchObject({ unitNumber: 'K-1' });
  expect(bodiesSentTo('/orgunits').filter(({ action: kind }) => kind === 'ADD')).toHaveLength(1);
});

test('A unit moves on the effective date', async () => {
  await change('ADD', 'Branch 002', kiosk);
  const { id: parentId } = (await unitNamed('Branch 003'))!;
  const day = addDays(today(), 20);
  await change('MOVE', 'Kiosk', { parentId, day });
  const kioskToday = await unitNamed('Kiosk');
  expect(kioskToday!.parent!.unitName).toBe('Branch 002');
  const kioskThen = await unitNamed('Kiosk', day);
  expect(kioskThen!.parent!.unitName).toBe('Branch 003');
});

test('A search for another day finds only the units active then, and today’s also finds future ones', async () => {
  const day = addDays(today(), 9);
  await change('ADD', 'Branch 002', { ...kiosk, day });
  expect(await unitNamed('Kiosk')).toMatchObject({ status: 'PENDING' });
  expect(await unitNamed('Kiosk', addDays(day, -1))).toBeUndefined();
  expect(await unitNamed('Kiosk', day)).toMatchObject({ status: 'ACTIVE' });
});

test.each<{
  code: string;
  kind: UnitChangeKind;
  unitName: string;
  form: Partial<UnitChangeForm>;
  fieldName: string;
}>([
  {
    code: 'NUMBER_TAKEN',
    kind: 'ADD',
    unitName: 'Branch 002',
    form: { ...kiosk, unitNumber: '001' },
    fieldName: 'unitNumber',
  },
  {
    code: 'BEFORE_PARENT_START',
    kind: 'ADD',
    unitName: 'Branch 002',
    form: { ...kiosk, day: '2001-01-01' },
    fieldName: 'day',
  },
  { code: 'HAS_CHILDREN', kind: 'END', unitName: 'Branch 002', form: {}, fieldName: 'day' },
])(
  'The error $code is shown next to the field that caused it',
  async ({ code, kind, unitName, form, fieldName }) => {
    await expect(change(kind, unitName, form)).rejects.toMatchObject({
      messageGroup: { messages: [{ messageId: code, entityIdList: [{ entityKey: fieldName }] }] },
    });
  },
);

test('The error for a unit that would outlast its parent names the parent’s end date', async () => {
  const text = vi.spyOn(inject(LocaleService), 'text');
  const { endDate } = (await unitNamed('Branch 062'))!;
  await expect(change('ADD', 'Branch 062', kiosk)).rejects.toThrow();
  expect(text).toHaveBeenCalledWith('entOrg.afterParentEndOn', [dates.day(endDate)]);
});

test('Loads the lower units that the service has left out of the structure', async () => {
  const whole = withDescendants(await loadStructure(caid, '')).length;
  visitor.alter('/orgunits/search', ({ content }) => {
    for (const unit of content[0].organizationUnits.slice(0, 3))
      if (unit.children?.length) Object.assign(unit, { children: undefined, hasChildren: true });
  });
  expect(withDescendants(await loadStructure(caid, '')).length).toBe(whole);
});
