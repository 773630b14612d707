import type { Steps } from '@vandrel/framework/steps';
import { pick } from 'es-toolkit';
import { expect, test } from 'vitest';
import { type StructurePageContext, StructureStage } from './structure-stage';

const stageAt = (place: Partial<StructureStage>) =>
  Object.assign(new StructureStage({ place: {} } as Steps<any>), {
    searchText: '',
    effectiveDate: '',
    treeUnitId: '',
    ...place,
  });
const placeOf = (stage: StructureStage) =>
  Object.values(pick(stage, ['searchText', 'effectiveDate', 'treeUnitId']));

test.each<[string, Partial<StructureStage>, (stage: StructureStage) => void, string[]]>([
  [
    'a search ends the day',
    { effectiveDate: '2027-01-01', treeUnitId: 'U1' },
    (stage) => stage.search('shop'),
    ['shop', '', ''],
  ],
  [
    'a day ends the search',
    { searchText: 'shop', treeUnitId: 'U1' },
    (stage) => stage.viewAsOf('2027-01-01'),
    ['', '2027-01-01', ''],
  ],
  [
    'what was found shows in today’s tree',
    { searchText: 'shop' },
    (stage) => stage.showInTree('U1'),
    ['', '', 'U1'],
  ],
  [
    'back to today ends all',
    { effectiveDate: '2027-01-01', treeUnitId: 'U1' },
    (stage) => stage.reset(),
    ['', '', ''],
  ],
  [
    'whoever goes down through another day’s tree stays in it',
    { effectiveDate: '2027-01-01' },
    (stage) => stage.goTo('U1'),
    ['', '2027-01-01', 'U1'],
  ],
  [
    'and comes up again',
    { effectiveDate: '2027-01-01', treeUnitId: 'U1' },
    (stage) => stage.goTo(),
    ['', '2027-01-01', ''],
  ],
])('Navigating the structure: %s', (_, from, act, expected) => {
  const stage = stageAt(from);
  act(stage);
  expect(placeOf(stage)).toEqual(expected);
});

test.each<[entry: object, opens: object | undefined, place: string[]]>([
  [{ searchText: 'shop' }, undefined, ['shop', '', '']],
  [{ searchText: 'shop', effectiveDate: '2027-01-01' }, undefined, ['', '2027-01-01', '']],
  [{ effectiveDate: 'soon', searchText: 7, navigationStack: 'U1' }, undefined, ['', '', '']],
  [{ navigationStack: [{ orgUnit: null }, { orgUnit: { id: 'U1' } }] }, undefined, ['', '', 'U1']],
  [{ navigationStack: [{ orgUnit: null }] }, undefined, ['', '', '']],
  [
    { currentView: 'ENT_ORG_STAGE', orgUnit: { id: 'U2' } },
    { step: 'unit', subjectId: 'U2' },
    ['', '', ''],
  ],
  [
    { currentView: 'ENT_ORG_STAGE', screen: 'TIMELINE', orgUnit: { id: 'U2' } },
    { step: 'unitHistory', subjectId: 'U2' },
    ['', '', ''],
  ],
  [{ currentView: 'ENT_ORG_STAGE' }, undefined, ['', '', '']],
])('The structure page opens with the context %o', (entry, opens, place) => {
  const stage = stageAt({ treeUnitId: 'before' });
  expect(stage.enter(entry as StructurePageContext)).toEqual(opens);
  expect(placeOf(stage)).toEqual(place);
});
