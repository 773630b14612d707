import { STRUCTURE_CHANGED } from '@vandrel/company/structure';
import { useController } from '@vandrel/framework/controller';
import { Filters, optionsFilter } from '@vandrel/framework/filters';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelFilterPills } from '@vandrel/framework/kit/filter-pills';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelRowMenu } from '@vandrel/framework/kit/row-menu';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { QelTree } from '@vandrel/framework/kit/tree';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import { type PlaceInCompany, useCompany } from '@vandrel/framework/place';
import { mapValues } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { openStructureCopy } from './copy-dialog';
import type { StructureAccess } from './structure-access';
import type { StructureStage } from './structure-stage';
import {
  areFew,
  labelOf,
  levelOf,
  loadStructure,
  nodesWithStatus,
  type StructureNode,
  statuses,
  withDescendants,
} from './structure-units';
import type { OrgKey } from './texts/en';
import { openUnitChange } from './unit-dialog';
import { unitMenu } from './unit-menu';
import { LevelIndicator, UnitStatus } from './unit-parts';

class TreeController {
  readonly load = new Load(loadStructure, { follows: STRUCTURE_CHANGED });
  readonly filters = new Filters({
    status: optionsFilter(
      mapValues(statuses, ({ text }) => text),
      ['ACTIVE', 'PENDING'],
      'entOrg.status' satisfies OrgKey,
    ),
  });

  constructor(readonly stage: StructureStage) {
    observed(this);
  }
  connect({ company }: PlaceInCompany) {
    void this.open(company.caid);
    return this.load.end;
  }
  /** If the status filter hides the selected unit, the filter is removed. */
  private async open(caid: string): Promise<void> {
    await this.load.clearAndLoad(caid, this.stage.effectiveDate);
    const containSelected = (nodes: readonly StructureNode[]) =>
      withDescendants(nodes).some(({ id }) => id === this.stage.treeUnitId);
    if (containSelected(this.load.value ?? []) && !containSelected(this.visibleNodes))
      this.showAll();
  }
  get visibleNodes(): readonly StructureNode[] {
    return nodesWithStatus(this.load.value ?? [], this.filters.applied.status);
  }
  showAll(): void {
    this.filters.edit({ status: [] });
    this.filters.apply();
  }
}

interface TreeProps {
  stage: StructureStage;
  access: StructureAccess;
}

export const StructureTree = observer(function StructureTree({ stage, access }: TreeProps) {
  const tree = useController(() => new TreeController(stage));
  const company = useCompany();
  const isDated = stage.effectiveDate !== '';
  const canAdd = access.canChange && !isDated;
  const addUnit = async () => {
    const added = await openUnitChange({ kind: 'ADD', company });
    if (added) stage.goTo(added.id);
  };
  const add = canAdd && (
    <QelButton kind="primary" text="entOrg.add" onClick={() => void addUnit()} />
  );
  const copy = canAdd && !access.isLinked && access.companies.length > 0 && (
    <QelButton
      text="entOrg.copyStructure"
      onClick={() => openStructureCopy({ company, companies: access.companies })}
    />
  );
  return (
    <QelLoad
      load={tree.load}
      skeleton={<QelSkeleton className="zrt-container" rows={8} />}
      className="org-structure"
    >
      {(units) =>
        units.length === 0 ? (
          <QelEmptyStateMessage
            title={isDated ? 'entOrg.noneThen' : 'entOrg.none'}
            description={canAdd ? 'entOrg.noneText' : undefined}
          >
            {copy}
            {add}
          </QelEmptyStateMessage>
        ) : (
          <>
            <div className="org-tools">
              {!isDated && <QelFilterPills filters={tree.filters} />}
              <span className="org-add">
                {copy}
                {add}
              </span>
            </div>
            <Units tree={tree} />
          </>
        )
      }
    </QelLoad>
  );
});

const Units = observer(function Units({ tree }: { tree: TreeController }) {
  const text = useText<OrgKey>();
  const company = useCompany();
  const { stage, visibleNodes, load } = tree;
  if (visibleNodes.length === 0)
    return (
      <QelEmptyStateMessage title="entOrg.noneLeft">
        <QelButton text="entOrg.showAll" onClick={tree.showAll} />
      </QelEmptyStateMessage>
    );
  const open = (unit: StructureNode['unit']) => {
    stage.goTo(unit.id);
    stage.openUnit(unit);
  };
  return (
    <QelTree
      label="entOrg.organizations"
      options={visibleNodes}
      value={stage.treeUnitId || undefined}
      isUnfolded={areFew(load.value!)}
      renderItem={(option) => (
        <UnitRow unit={(option as StructureNode).unit} isDated={stage.effectiveDate !== ''} />
      )}
      renderTools={({ displayName, unit }) => (
        <QelRowMenu
          label={text('entOrg.actions', displayName)}
          options={() => [
            { text: 'entOrg.viewDetails', onClick: () => open(unit) },
            ...unitMenu(unit, { stage, company, isInList: true }),
          ]}
        />
      )}
      onOpen={({ unit }) => open(unit)}
      onLevel={(id) => stage.goTo(id === undefined ? undefined : `${id}`)}
    />
  );
});

const UnitRow = ({ unit, isDated }: { unit: StructureNode['unit']; isDated: boolean }) => (
  <span className="org-unit">
    <LevelIndicator level={levelOf(unit)} isInTree />
    {/* Screen readers read the status as a word of its own. */}
    <span>{labelOf(unit)}</span> {!isDated && <UnitStatus unit={unit} />}
  </span>
);
