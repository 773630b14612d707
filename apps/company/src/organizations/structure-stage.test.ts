import type { Steps } from '@vandrel/framework/steps';
import { pick } from 'es-toolkit';
import { expect, test } from 'vitest';
import {
  type StructurePageContext,
  type StructurePlace,
  StructureStage,
  type StructureUnitView,
} from './structure-stage';

const startPlace: StructurePlace = { searchText: '', effectiveDate: '', treeUnitId: '' };
const stageAt = (place: Partial<StructurePlace>) =>
  Object.assign(new StructureStage({ place: {} } as Steps<any>), { ...startPlace, ...place });
const placeOf = (stage: StructureStage): StructurePlace =>
  pick(stage, ['searchText', 'effectiveDate', 'treeUnitId']);

test.each<{
  what: string;
  from: Partial<StructurePlace>;
  act(stage: StructureStage): void;
  to: Partial<StructurePlace>;
}>([
  {
    what: 'a search resets the day',
    from: { effectiveDate: '2027-01-01', treeUnitId: 'U1' },
    act: (stage) => stage.search('shop'),
    to: { searchText: 'shop' },
  },
  {
    what: 'choosing a day resets the search',
    from: { searchText: 'shop', treeUnitId: 'U1' },
    act: (stage) => stage.viewAsOf('2027-01-01'),
    to: { effectiveDate: '2027-01-01' },
  },
  {
    what: 'a search result is shown in today’s tree',
    from: { searchText: 'shop' },
    act: (stage) => stage.showInTree('U1'),
    to: { treeUnitId: 'U1' },
  },
  {
    what: 'going back to today resets everything',
    from: { effectiveDate: '2027-01-01', treeUnitId: 'U1' },
    act: (stage) => stage.reset(),
    to: {},
  },
  {
    what: 'selecting a unit in the tree of another day keeps the day',
    from: { effectiveDate: '2027-01-01' },
    act: (stage) => stage.goTo('U1'),
    to: { effectiveDate: '2027-01-01', treeUnitId: 'U1' },
  },
  {
    what: 'going back to the top of that tree keeps the day, too',
    from: { effectiveDate: '2027-01-01', treeUnitId: 'U1' },
    act: (stage) => stage.goTo(),
    to: { effectiveDate: '2027-01-01' },
  },
])('Navigating the structure: $what', ({ from, act, to }) => {
  const stage = stageAt(from);
  act(stage);
  expect(placeOf(stage)).toEqual({ ...startPlace, ...to });
});

test.each<{
  context: object;
  /** The view of a unit that opens instead of the structure. */
  opens?: { step: StructureUnitView; subjectId: string };
  place: Partial<StructurePlace>;
}>([
  { context: { searchText: 'shop' }, place: { searchText: 'shop' } },
  {
    context: { searchText: 'shop', effectiveDate: '2027-01-01' },
    place: { effectiveDate: '2027-01-01' },
  },
  { context: { effectiveDate: 'soon', searchText: 7, navigationStack: 'U1' }, place: {} },
  {
    context: { navigationStack: [{ orgUnit: null }, { orgUnit: { id: 'U1' } }] },
    place: { treeUnitId: 'U1' },
  },
  { context: { navigationStack: [{ orgUnit: null }] }, place: {} },
  {
    context: { currentView: 'ENT_ORG_STAGE', orgUnit: { id: 'U2' } },
    opens: { step: 'unit', subjectId: 'U2' },
    place: {},
  },
  {
    context: { currentView: 'ENT_ORG_STAGE', screen: 'TIMELINE', orgUnit: { id: 'U2' } },
    opens: { step: 'unitHistory', subjectId: 'U2' },
    place: {},
  },
  { context: { currentView: 'ENT_ORG_STAGE' }, place: {} },
])('The structure page opens with the context $context', ({ context, opens, place }) => {
  const stage = stageAt({ treeUnitId: 'before' });
  expect(stage.enter(context as StructurePageContext)).toEqual(opens);
  expect(placeOf(stage)).toEqual({ ...startPlace, ...place });
});
