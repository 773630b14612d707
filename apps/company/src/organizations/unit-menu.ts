import type { StructureUnit } from '@vandrel/company/structure';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import type { RowMenuOption } from '@vandrel/framework/kit/row-menu';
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

/** Returns the menu of a unit. If the structure of another day is shown, nothing can be changed. */
export function menuOf(
  unit: StructureUnit,
  stage: StructureStage,
  company: ClientSelectionItem,
  isAmongOthers: boolean,
): RowMenuOption[] {
  const canChange = stage.access.value?.canChange && !stage.effectiveDate;
  const change = async (kind: UnitChangeKind) => {
    const changed = await openUnitChange({ kind, unit, company });
    // Selects the new or moved unit in the tree.
    if (changed && isAmongOthers && kind !== 'EDIT' && kind !== 'END') stage.goTo(changed.id);
  };
  const changes = (canChange ? possibleChangesOf(unit, isAmongOthers) : []).map((kind) => ({
    text: texts[kind],
    autoId: ids.ENT_ORG.ACTIONS[kind],
    onClick: () => void change(kind),
  }));
  const timeline = {
    text: 'entOrg.viewTimeline',
    autoId: ids.ENT_ORG.ACTIONS.TIMELINE,
    onClick: () => stage.openUnit(unit, 'unitHistory'),
  };
  const isEnd = ({ text }: RowMenuOption) => text === texts.END;
  return [...changes.filter((one) => !isEnd(one)), timeline, ...changes.filter(isEnd)];
}
