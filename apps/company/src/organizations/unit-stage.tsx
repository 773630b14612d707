import { STRUCTURE_CHANGED, type StructureUnit } from '@vandrel/company/structure';
import { autoIdProps } from '@vandrel/framework/auto-id';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { type PlaceInCompany, useCompany } from '@vandrel/framework/place';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtMenu } from '@vandrel/zarnet/react/menu';
import { ZrtMenuitem } from '@vandrel/zarnet/react/menuitem';
import { ZrtPopup } from '@vandrel/zarnet/react/popup';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { AsOfBanner } from './as-of';
import { ids } from './ids';
import { useStructure } from './structure-stage';
import {
  levelOf,
  loadStructureUnit,
  parentNameOf,
  type StructureUnitRecord,
} from './structure-units';
import type { OrgKey } from './texts/en';
import { UnitFrame } from './unit-frame';
import { unitMenu } from './unit-menu';
import { LevelIndicator, ReportsTo, UnitStatus, useLabel } from './unit-parts';

/** The page about one unit, with its data and the possible changes. */
export const EntOrgStage = observer(function EntOrgStage() {
  const stage = useStructure();
  const company = useCompany();
  const { effectiveDate, unitId } = stage;
  const { load } = useController(() => new UnitController(unitId, effectiveDate));
  const unit = load.value?.unit;
  const label = useLabel(unit ?? stage.knownUnit);
  return (
    <UnitFrame
      breadcrumbs={[{ text: label }]}
      titleKey={label}
      information={
        unit && (
          <span className="org-place">
            <LevelIndicator level={levelOf(unit)} />
            <ReportsTo unit={unit} company={company} />
          </span>
        )
      }
      actions={<UnitOptions unit={load.state === 'loaded' ? unit : undefined} />}
      body={
        <QelLoad
          load={load}
          skeleton={<QelSkeleton className="zrt-container" rows={6} />}
          autoId={ids.ENT_ORG.ORG_DETAILS.ERROR}
          className="org-page"
        >
          {(record) => (
            <Contents record={record} onReset={() => load.clearAndLoad(company.caid, unitId, '')} />
          )}
        </QelLoad>
      }
    />
  );
});

class UnitController {
  readonly load = new Load(loadStructureUnit, { follows: STRUCTURE_CHANGED });
  constructor(
    private readonly unitId: string,
    private readonly day: string,
  ) {}
  connect({ company }: PlaceInCompany) {
    return this.load.start(company.caid, this.unitId, this.day);
  }
}

const UnitOptions = observer(function UnitOptions({ unit }: { unit: StructureUnit | undefined }) {
  const text = useText<OrgKey>();
  const stage = useStructure();
  const company = useCompany();
  return (
    <ZrtPopup activation="menu" alignment="end">
      <ZrtButton slot="trigger" className="qel-button" data-variant="secondary" disabled={!unit}>
        <QelIcon name="dots-three" />
        {text('entOrg.options')}
      </ZrtButton>
      <ZrtMenu>
        {unit &&
          unitMenu(unit, { stage, company, isInList: false }).map((one) => (
            <ZrtMenuitem
              key={one.text}
              data-close
              {...autoIdProps(one.autoId)}
              onClick={() => void one.onClick()}
            >
              {text(one.text as OrgKey)}
            </ZrtMenuitem>
          ))}
      </ZrtMenu>
    </ZrtPopup>
  );
});

const Contents = observer(function Contents({
  record,
  onReset,
}: {
  record: StructureUnitRecord;
  onReset(): void;
}) {
  const stage = useStructure();
  const { unit, today } = record;
  const { effectiveDate } = stage;
  if (effectiveDate) {
    const reset = () => {
      stage.reset();
      onReset();
    };
    return (
      <>
        <AsOfBanner day={effectiveDate} onReset={reset} />
        <Details unit={unit} />
      </>
    );
  }
  return (
    <>
      {unit.effectivityTimeline?.some((entry) => entry.effectiveDate > today) && (
        <ComingChanges unit={unit} />
      )}
      <div className="org-columns">
        <QelCard header="entOrg.employees">
          <QelEmptyStateMessage
            icon="quon-i-people-people-01"
            title="entOrg.employeeEmptyTitle"
            description="entOrg.employeeEmptyDesc"
          />
        </QelCard>
        <div>
          <Details unit={unit} hasStatus />
          <QelCard header="entOrg.locationsAssigned">
            <QelEmptyStateMessage
              icon="quon-i-building-office-01"
              title="entOrg.locationsEmptyTitle"
              description="entOrg.locationsEmptyDesc"
            />
          </QelCard>
        </div>
      </div>
    </>
  );
});

function ComingChanges({ unit }: { unit: StructureUnit }) {
  const stage = useStructure();
  const [isDismissed, setIsDismissed] = useState(false);
  if (isDismissed) return null;
  return (
    <QelAlert
      status="INFORMATION"
      header="entOrg.scheduledEditsCaption"
      text="entOrg.scheduledEditsDesc"
      onDismiss={() => setIsDismissed(true)}
      dismissId={ids.ENT.ORG.FUTURE_CHANGES_BANNER.CLOSE}
    >
      <QelButton text="entOrg.gotoTimeline" onClick={() => stage.openUnit(unit, 'unitHistory')} />
    </QelAlert>
  );
}

function Details({ unit, hasStatus }: { unit: StructureUnit; hasStatus?: boolean }) {
  const dates = useDates();
  const company = useCompany();
  const { unitNumber, startDate, endDate } = unit;
  const id = ids.ENT_ORG_DETAILS;
  return (
    <QelCard header="entOrg.details">
      <Facts>
        {hasStatus && (
          <Fact label="entOrg.status">
            <span data-testid={id.STATUS}>
              <UnitStatus unit={unit} always />
            </span>
          </Fact>
        )}
        <Fact label="entOrg.level">
          <span data-testid={id.LEVEL}>{levelOf(unit)}</span>
        </Fact>
        <Fact label="entOrg.reportsTo">
          <span data-testid={id.PARENT}>{parentNameOf(unit, company)}</span>
        </Fact>
        <Fact label="entOrg.number">
          <span data-testid={id.NUMBER}>{unitNumber}</span>
        </Fact>
        <Fact label="entOrg.startDate">
          <span data-testid={id.START_DATE}>{dates.day(startDate)}</span>
        </Fact>
        <Fact label="entOrg.endDate">
          <span data-testid={id.END_DATE}>{dates.day(endDate) || '—'}</span>
        </Fact>
      </Facts>
    </QelCard>
  );
}
