import type { OrgUnit } from '@vandrel/company/structure';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import type { RowMenuOption } from '@vandrel/framework/kit/row-menu';
import { ids } from './ids';
import type { StructureStage } from './structure-stage';
import type { OrgKey } from './texts/en';
import { type ChangeKind, changesFor } from './unit-change';
import { openChange } from './unit-dialog';

const texts: Record<ChangeKind, OrgKey> = {
  ADD: 'entOrg.addOrg',
  EDIT: 'entOrg.edit',
  MOVE: 'entOrg.move',
  COPY: 'entOrg.copy',
  END: 'entOrg.end',
};

/** What can be done with a unit: as it was or will be on another day, it can only be looked at. */
export function menuOf(unit: OrgUnit, stage: StructureStage, company: ClientSelectionItem, isAmongOthers: boolean): RowMenuOption[] {
  const mayChange = stage.access.value?.mayChange && !stage.effectiveDate;
  const change = async (kind: ChangeKind) => {
    const changed = await openChange({ kind, unit, company });
    // What has got a place shows there.
    if (changed && isAmongOthers && kind !== 'EDIT' && kind !== 'END') stage.goTo(changed.id);
  };
  const changes = (mayChange ? changesFor(unit, isAmongOthers) : []).map((kind) => ({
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
