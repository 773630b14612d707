import type { StructureUnit } from '@vandrel/company/structure';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import type { RowMenuOption } from '@vandrel/framework/kit/row-menu';
import { partition } from 'es-toolkit';
import { ids } from './ids';
import type { StructureStage } from './structure-stage';
import type { OrgKey } from './texts/en';
import { possibleChangesOf, type UnitChangeKind } from './unit-change';
import { openUnitChange } from './unit-dialog';

const texts: Record<UnitChangeKind, OrgKey> = {
  ADD: 'entOrg.addOrg',
  EDIT: 'entOrg.edit',
  MOVE: 'entOrg.move',
  COPY: 'entOrg.copy',
  END: 'entOrg.end',
};

interface UnitMenuPlace {
  stage: StructureStage;
  company: ClientSelectionItem;
  /** True in a list or tree, and false on the unit's own page. */
  isInList: boolean;
}

/** Returns the menu of a unit. If the structure of another day is shown, nothing can be changed. */
export function unitMenu(
  unit: StructureUnit,
  { stage, company, isInList }: UnitMenuPlace,
): RowMenuOption[] {
  const canChange = stage.access.value?.canChange && !stage.effectiveDate;
  const change = async (kind: UnitChangeKind) => {
    const changed = await openUnitChange({ kind, unit, company });
    // Selects the new or moved unit in the tree.
    if (changed && isInList && kind !== 'EDIT' && kind !== 'END') stage.goTo(changed.id);
  };
  const kinds = canChange ? possibleChangesOf(unit, { isInList }) : [];
  const optionOf = (kind: UnitChangeKind) => ({
    text: texts[kind],
    autoId: ids.ENT_ORG.ACTIONS[kind],
    onClick: () => void change(kind),
  });
  const timeline = {
    text: 'entOrg.viewTimeline',
    autoId: ids.ENT_ORG.ACTIONS.TIMELINE,
    onClick: () => stage.openUnit(unit, 'unitHistory'),
  };
  const [endKinds, otherKinds] = partition(kinds, (kind) => kind === 'END');
  return [...otherKinds.map(optionOf), timeline, ...endKinds.map(optionOf)];
}
