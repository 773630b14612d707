import { STRUCTURE_CHANGED, type StructureUnit } from '@vandrel/company/structure';
import { useController } from '@vandrel/framework/controller';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelPaginationControls } from '@vandrel/framework/kit/pagination-controls';
import { QelRowMenu } from '@vandrel/framework/kit/row-menu';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { PaginationService } from '@vandrel/framework/paging';
import { type PlaceInCompany, useCompany } from '@vandrel/framework/place';
import { observer } from 'mobx-react-lite';
import { type StructureStage, useStructure } from './structure-stage';
import { findUnits, labelOf, levelOf } from './structure-units';
import type { OrgKey } from './texts/en';
import { unitMenu } from './unit-menu';
import { LevelIndicator, NothingFound, ReportsTo, UnitStatus } from './unit-parts';

const maxResults = 250;
const pageSize = 10;

class ResultsController {
  readonly load = new Load((caid: string) => this.find(caid), { follows: STRUCTURE_CHANGED });
  readonly paging = new PaginationService<StructureUnit>(pageSize);

  constructor(private readonly stage: StructureStage) {}

  connect({ company }: PlaceInCompany) {
    return this.load.start(company.caid);
  }
  private async find(caid: string) {
    const filters = { searchText: this.stage.searchText };
    const { units, areTooMany } = await findUnits(caid, {
      filters,
      paging: { page: 0, size: maxResults },
      projections: ['ancestors'],
    });
    this.paging.setCollection(units);
    return { count: units.length, areTooMany };
  }
}

export const SearchResults = observer(function SearchResults() {
  const text = useText<OrgKey>();
  const stage = useStructure();
  const { load, paging } = useController(() => new ResultsController(stage));
  return (
    <QelLoad
      load={load}
      header="entOrg.genericLoadingError"
      skeleton={<QelSkeleton className="zrt-container" rows={6} />}
    >
      {({ count, areTooMany }) =>
        count === 0 ? (
          <NothingFound searchText={stage.searchText} areTooMany={areTooMany} />
        ) : (
          <QelCard
            header={count === 1 ? 'entOrg.foundOne' : text('entOrg.found', count)}
            className="org-results"
          >
            <QelCardList>
              {paging.items.map((unit) => (
                <Result key={unit.id} unit={unit} />
              ))}
            </QelCardList>
            {count > pageSize && <QelPaginationControls pager={paging} />}
          </QelCard>
        )
      }
    </QelLoad>
  );
});

function Result({ unit }: { unit: StructureUnit }) {
  const text = useText<OrgKey>();
  const stage = useStructure();
  const company = useCompany();
  return (
    <li>
      <button type="button" className="qel-row" onClick={() => stage.openUnit(unit)}>
        <LevelIndicator level={levelOf(unit)} />
        <span>
          {labelOf(unit)}
          <ReportsTo unit={unit} company={company} />
        </span>
        <UnitStatus unit={unit} />
      </button>
      <QelRowMenu
        label={text('entOrg.actions', labelOf(unit))}
        options={() => [
          { text: 'entOrg.showInTree', onClick: () => stage.showInTree(unit.id) },
          ...unitMenu(unit, { stage, company, isInList: true }),
        ]}
      />
    </li>
  );
}
