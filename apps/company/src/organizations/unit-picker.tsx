import type { StructureUnit } from '@vandrel/company/structure';
import { useController } from '@vandrel/framework/controller';
import type { EditForm } from '@vandrel/framework/edit-form';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelRadios } from '@vandrel/framework/kit/field';
import { QelLoad } from '@vandrel/framework/kit/load';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { observer } from 'mobx-react-lite';
import { type KeyboardEvent, useState } from 'react';
import { ids } from './ids';
import { findUnits, labelOf, levelOf, parentNameOf } from './structure-units';
import type { OrgKey } from './texts/en';
import { topLevelId, type UnitChangeForm } from './unit-change';
import { LevelIndicator, NothingFound, ReportsTo, UnitStatus } from './unit-parts';

/** The maximum number of units to choose from. */
const maxToChoose = 50;

interface Found {
  units: readonly StructureUnit[];
  areTooMany: boolean;
}

/** Searches for the unit to which another one will report. */
export class ParentUnitSearch {
  text = '';
  /** The last text that was searched. */
  searchedText = '';
  readonly found = new Load((text: string) => this.find(text));

  constructor(
    readonly company: ClientSelectionItem,
    /**
     * The id of the unit that is moved. It can't be placed below itself or below one of its own
     * units.
     */
    private readonly movedId?: string,
  ) {
    observed(this);
  }
  connect() {
    return this.found.end;
  }

  /** The first search result. */
  get proposed(): StructureUnit | undefined {
    return this.found.value?.units[0];
  }
  write(text: string): void {
    this.text = text;
  }
  run(): void {
    this.searchedText = this.text.trim();
    if (this.searchedText) void this.found.clearAndLoad(this.searchedText);
  }

  private async find(searchText: string): Promise<Found> {
    const { units, total, areTooMany } = await findUnits(this.company.caid, {
      filters: { searchText, status: ['ACTIVE', 'PENDING'] },
      paging: { page: 0, size: maxToChoose },
      projections: ['ancestors'],
    });
    if (areTooMany || total > maxToChoose) return { units: [], areTooMany: true };
    const isPossible = (unit: StructureUnit) =>
      [unit, ...(unit.ancestors ?? [])].every(({ id }) => id !== this.movedId);
    return { units: units.filter(isPossible), areTooMany: false };
  }
}

interface ParentChoiceProps {
  edit: EditForm<UnitChangeForm>;
  search: ParentUnitSearch;
  /** The current unit above. The user can keep it. */
  present?: StructureUnit;
}

/** The field to choose the unit to which another one will report. */
export const ParentChoice = observer(function ParentChoice({
  edit,
  search,
  present,
}: ParentChoiceProps) {
  const text = useText<OrgKey>();
  const [isOpen, setIsOpen] = useState(!present);
  const open = () => {
    edit.change({ parentId: '' });
    setIsOpen(true);
  };
  if (isOpen) return <ParentSearchField edit={edit} search={search} />;
  return (
    <p className="org-place">
      {text('entOrg.reportsToWhom', parentNameOf(present!, search.company))}
      <QelButton kind="tertiary" size="small" text="entOrg.otherPlace" onClick={open} />
    </p>
  );
});

const ParentSearchField = observer(function ParentSearchField({
  edit,
  search,
}: Omit<ParentChoiceProps, 'present'>) {
  const text = useText<OrgKey>();
  useController(() => search);
  const { found, company, searchedText } = search;
  const { parentId } = edit.value;
  const run = () => {
    // The previous choice may not be among the new results.
    edit.change({ parentId: '' });
    search.run();
  };
  const press = (event: KeyboardEvent) => {
    if (event.key !== 'Enter') return;
    event.preventDefault();
    run();
  };
  return (
    <>
      <div className="org-search">
        <ZrtInputContainer>
          <input
            type="search"
            aria-label={text('entOrg.searchOrgs')}
            placeholder={text('entOrg.searchOrgs')}
            maxLength={60}
            value={search.text}
            onChange={({ target }) => search.write(target.value)}
            onKeyDown={press}
          />
        </ZrtInputContainer>
        <QelButton text="entOrg.search" onClick={run} />
      </div>
      {searchedText !== '' && (
        <QelLoad
          load={found}
          header="entOrg.genericLoadingError"
          autoId={ids.ENT_ORG.SEARCH_RESULTS.ERROR}
          className="org-nothing"
        >
          {({ units, areTooMany }) =>
            units.length === 0 && <NothingFound searchText={searchedText} areTooMany={areTooMany} />
          }
        </QelLoad>
      )}
      <QelRadios
        {...edit.field('parentId')}
        className="org-places"
        label="entOrg.chooseOne"
        value={parentId || search.proposed?.id}
        options={[
          ...(found.value?.units ?? []).map((unit) => {
            const details = (
              <span className="org-place">
                <LevelIndicator level={levelOf(unit)} />
                <ReportsTo unit={unit} company={company} />
                <UnitStatus unit={unit} />
              </span>
            );
            return [unit.id, labelOf(unit), details] as const;
          }),
          [topLevelId, text('entOrg.top', company.displayName)] as const,
        ]}
      />
    </>
  );
});
