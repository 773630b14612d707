import { batchModifierTypes } from '@vandrel/time/codes';
import { nothingChosen } from '@vandrel/time/labor-levels';
import { expect, test } from 'vitest';
import { emptyRow, modifiersRequest, withChosenModifiers } from './modifiers-request';

const modifier = (ModifierID: number, type: keyof typeof batchModifierTypes) => ({
  ModifierID,
  ModifierName: type,
  ModifierType: batchModifierTypes[type],
});
const points = modifier(4, 'MODIFIERSTYPE_ADDPOINTS');
const night = modifier(6, 'MODIFIERSTYPE_APPLYSHIFTDIFFERENTIAL');
const rate = modifier(1, 'OVERRIDE_SHIFT_PAY_RATE');
const fields = {
  from: '',
  to: '',
  action: 'APPLY_MODIFIERS',
  rate: '',
  where: nothingChosen,
  usesHomeLaborLevels: false,
} as const;
const levels = { pathTo: () => ({ LLDetailID1: 10, LLDetailID2: 20, LLDetailID3: 0 }) as any };

test('Each modifier row is sent as one detail, and a night range ends at its time of day', () => {
  const rows = {
    4: [{ ...emptyRow, rule: '7', points: '1.5' }, emptyRow],
    6: [{ ...emptyRow, differential: '2', start: '21:30', end: '06:00' }],
  };
  const where = { ...nothingChosen, LaborLevelDetailID: 20, JobCostingDetailID: 31 };
  const details = { ...fields, where, chosenModifiers: [points, night], rows };
  expect(modifiersRequest(details, [1, 2], levels, '2026-03-05')).toEqual({
    LaborLevelIds: ['10', '20'],
    LLDetailIDJC: '31',
    LLDetailIDLD: '0',
    UserIds: [1, 2],
    OverridenPayRate: '0',
    UseHomeLaborLevels: false,
    ModifiersDetailsList: [
      { ModifierID: 4, ModifierParam1: 7, ModifierParam3: 1.5 },
      { ModifierID: 4 },
      {
        ModifierID: 6,
        ModifierParam1: 2,
        ModifierDateTime1: '2026-03-05T21:30',
        ModifierDateTime2: '2026-03-05T06:00',
      },
    ],
  });
});

test('Removing a modifier also removes the values entered for it', () => {
  const chosen = withChosenModifiers({ rows: {} }, [points, rate]);
  expect(chosen.rows).toEqual({ 4: [emptyRow] });
  const pointsRow = { ...emptyRow, rule: '7' };
  const entered = { rows: { 4: [pointsRow] } };
  const withNight = withChosenModifiers(entered, [points, night]);
  expect(withNight.rows).toEqual({ 4: [pointsRow], 6: [emptyRow] });
  const withoutPoints = withChosenModifiers(entered, [rate]);
  const withPointsAgain = withChosenModifiers(withoutPoints, [points]);
  expect(withPointsAgain.rows).toEqual({ 4: [emptyRow] });
});
