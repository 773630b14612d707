import './stage.css';
import { lastNameFirst } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCapsule } from '@vandrel/framework/kit/capsule';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelFilterDialog } from '@vandrel/framework/kit/filter-dialog';
import { QelFilterPills } from '@vandrel/framework/kit/filter-pills';
import { QelFlyout, QelFlyoutRow } from '@vandrel/framework/kit/flyout';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { QelTabs } from '@vandrel/framework/kit/tabs';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useNarrow } from '@vandrel/framework/narrow';
import { usePlace } from '@vandrel/framework/place';
import { keepScreenState } from '@vandrel/framework/way-back';
import { quon } from '@vandrel/quon/quon';
import { PeriodNavigator, type ShownPeriod } from '@vandrel/time/period-navigator';
import { observer } from 'mobx-react-lite';
import { useEffect, useRef } from 'react';
import { AdjustmentPage, AdjustmentsView } from '../pay-adjustments/adjustments-view';
import { PointsPage, PointsView } from '../points/points-view';
import { DATE_RANGE_CHANGED } from '../summary/drawer-contexts';
import { cardMessageAreaOf, hasTimeToApprove } from './card-actions';
import type { CardKind } from './card-kind';
import { DayList } from './day-list';
import { DayPage } from './day-page';
import { type DetailsHost, type DetailsStart, TimeCardDetails } from './details';
import { isOpenFor } from './entry/card-context';
import { EntryPage } from './entry/entry-page';
import { Grid } from './grid';
import { PeopleBar } from './people-bar';
import { PeriodFigures, ScheduledHours } from './period-figures';
import { ScheduleComparison } from './schedule-comparison';
import { useScrollRestoration } from './scroll-restoration';
import { CardStage, type StageHost } from './stage-controller';
import type { Key } from './texts/en';
import { Totals } from './totals';

const textPrefix = 'vandrel.app.time.card';
const testIdPrefix = 'vandrel.app.time.timecarddetails.stage';
/** The width that the table and the list of employees need side by side, in pixels. */
const roomForPeople = 1080;
/** The longest period that users can choose, in days. */
const maxDays = 92;
/** The storage key for the open time card. */
export const keptCardKey = 'time.card';

export interface StageProps {
  kind: CardKind;
  host: StageHost;
  start: DetailsStart;
  firstCard?: DetailsHost['firstCard'];
}

/** Shows the time cards of several employees, one after another. */
export const Stage = observer(function Stage({ kind, host, start, firstCard }: StageProps) {
  const place = usePlace();
  const details = useController(
    () =>
      new TimeCardDetails(
        {
          account: host.account,
          askToLeave: () => inject(FormManager).mayLeave(),
          onNavigate: (left) => keepScreenState(keptCardKey, place, left),
          measure: kind.measure,
          firstCard,
          onLateChange: () => void quon.bus.fire(DATE_RANGE_CHANGED),
        },
        { view: kind.views(host.access)[0], ...start },
      ),
  );
  const stage = useController(() => new CardStage(details, host, kind));
  const whole = useRef<HTMLDivElement>(null);
  // Widths are undefined until they have been measured.
  const hasRoom = useNarrow(whole, roomForPeople) === false;
  // If the employees can't be loaded, the list is hidden, so that the error appears only once.
  const hasPeopleBeside =
    hasRoom &&
    kind.People !== undefined &&
    stage.views.length > 0 &&
    details.people.state !== 'failed';
  const card = useRef<HTMLDivElement>(null);
  const isNarrow = useNarrow(card, kind.minGridWidth);
  useEffect(() => stage.setIsOnPhone(isNarrow === true), [stage, isNarrow]);
  const openPage = (details.editing && 'entry') || details.day || stage.recordPage;
  useScrollRestoration(card, isNarrow ? openPage : undefined);
  return (
    <div ref={whole} className={hasPeopleBeside ? 'card-beside' : undefined}>
      {hasPeopleBeside && kind.People && <kind.People stage={stage} />}
      <div ref={card} className="card-stage">
        {isNarrow !== undefined && (
          <Pages stage={stage} isNarrow={isNarrow} hasPeopleBeside={hasPeopleBeside} host={host} />
        )}
      </div>
    </div>
  );
});

interface PagesProps {
  stage: CardStage;
  isNarrow: boolean;
  /** True if the list of employees is beside the card. */
  hasPeopleBeside: boolean;
  host: StageProps['host'];
}

const Pages = observer(function Pages({ stage, isNarrow, hasPeopleBeside, host }: PagesProps) {
  const { details, kind } = stage;
  const { person, period, editing, day, people } = details;
  const { search } = details.filters.applied;
  if (stage.views.length === 0)
    return <QelEmptyStateMessage icon="no-search-results" title={`${textPrefix}.noRight`} />;
  if (!person) {
    if (people.state === 'loaded')
      return <QelEmptyStateMessage icon="search_people" title={`${textPrefix}.nobody`} />;
    return (
      <QelLoad
        load={people}
        skeleton={
          <QelSkeleton autoId="vandrel.app.time.admintimecardlanding.stage.skeletalloader" />
        }
      >
        {() => null}
      </QelLoad>
    );
  }
  if (isNarrow && editing) return <EntryPage stage={stage} editing={editing} />;
  if (isNarrow && day) return <DayPage stage={stage} date={day} />;
  if (isNarrow && stage.recordPage === 'adjustments')
    return <AdjustmentPage adjustments={stage.adjustments} />;
  if (isNarrow && stage.recordPage === 'points') return <PointsPage points={stage.points} />;
  const hasPills = !isNarrow && !kind.People;
  const isUnknown = details.card.state === 'loaded' && !details.card.value;
  const changePeriod = async (nextPeriod: ShownPeriod) => {
    const hasTurned = await details.turnTo(nextPeriod);
    if (hasTurned) kind.onPeriodChange?.(period, nextPeriod);
  };
  return (
    <>
      <QelUnifiedHeader
        titleKey={lastNameFirst(person.LastName, person.FirstName)}
        information={person.EmpIdentifier}
        actions={
          <>
            <PeopleBar stage={stage} isBeside={hasPeopleBeside} />
            {isNarrow && !kind.People && (
              <QelFilterDialog filters={details.filters} names={details.filters.pills} />
            )}
          </>
        }
      />
      {!hasPeopleBeside && (hasPills || search) && (
        <div className="card-filters">
          {hasPills && (
            <QelFilterPills
              filters={details.filters}
              autoId={`${testIdPrefix}.employeelist.header.filterpills`}
            />
          )}
          {search && <QelCapsule text={search} onDismiss={() => details.searchPeople('')} />}
        </div>
      )}
      <div className="card-stage-head">
        <PeriodNavigator
          account={host.account}
          period={period}
          userId={person.UserID}
          maxDays={maxDays}
          autoId={`${testIdPrefix}.period`}
          onChange={changePeriod}
        />
        <kind.Actions stage={stage} />
      </div>
      <QelMessages key={person.UserID} id={cardMessageAreaOf(person)} />
      <QelTabs
        label={`${textPrefix}.views`}
        tabs={stage.views.map((id) => ({ id, text: `${textPrefix}.view.${id}` satisfies Key }))}
        value={details.view}
        onChange={(view) => void details.turnView(view)}
        actions={
          details.view === 'entries' && !isNarrow && !isUnknown && <TableOptions stage={stage} />
        }
      >
        {details.view === 'adjustments' && (
          <AdjustmentsView adjustments={stage.adjustments} isOnPhone={isNarrow} />
        )}
        {details.view === 'points' && <PointsView points={stage.points} isOnPhone={isNarrow} />}
        {details.view !== 'adjustments' && details.view !== 'points' && (
          <CardViews stage={stage} isNarrow={isNarrow} isUnknown={isUnknown} />
        )}
      </QelTabs>
    </>
  );
});

interface CardViewsProps extends Pick<PagesProps, 'stage' | 'isNarrow'> {
  /** True if the service doesn't send whole cards. */
  isUnknown: boolean;
}

/** The views of the card's own data. */
const CardViews = observer(function CardViews({ stage, isNarrow, isUnknown }: CardViewsProps) {
  const { view, period, card: load } = stage.details;
  if (isUnknown)
    return (
      <QelEmptyStateMessage
        icon="no-search-results"
        title={`${textPrefix}.unknown`}
        description={`${textPrefix}.unknownText`}
      />
    );
  return (
    <QelLoad load={load} header={`${textPrefix}.failed`} skeleton={<QelSkeleton rows={8} />}>
      {(card) => (
        <div className="card-stage-view">
          <PeriodNote stage={stage} />
          {view !== 'totals' && (
            <PeriodFigures key={`${card.UserID} ${period.from}`} stage={stage} />
          )}
          {view === 'entries' && (isNarrow ? <DayList stage={stage} /> : <Grid stage={stage} />)}
          {view === 'schedule' && (
            <ScheduleComparison key={`${card.UserID} ${period.from} ${period.to}`} stage={stage} />
          )}
          {view === 'totals' && (
            <Totals card={card} preference={stage.preference}>
              <ScheduledHours key={`${card.UserID} ${period.from} ${period.to}`} stage={stage} />
            </Totals>
          )}
        </div>
      )}
    </QelLoad>
  );
});

/** If the whole period is locked or closed, one message says so. */
const PeriodNote = observer(function PeriodNote({ stage }: { stage: CardStage }) {
  const { Days = [] } = stage.details.card.value ?? {};
  if (Days.length === 0) return null;
  if (Days.every((day) => day.IsTimeCardClosed))
    return <QelAlert status="INFORMATION" text={`${textPrefix}.periodClosed`} />;
  if (Days.some((day) => isOpenFor(day, stage.rights))) return null;
  const { canApproveTime } = stage.approval.approver;
  return (
    <QelAlert
      status="INFORMATION"
      text={canApproveTime ? `${textPrefix}.periodLockedToApprove` : `${textPrefix}.periodLocked`}
    />
  );
});

export const ApprovePeriod = observer(function ApprovePeriod({ stage }: { stage: CardStage }) {
  const { details, approval } = stage;
  const card = details.card.value;
  const isUnknown = details.card.state === 'loaded' && !card;
  if (!approval.approver.canApproveTime || isUnknown) return null;
  const approve = async () => {
    const mayLeave = await details.askToLeave();
    if (mayLeave) await approval.approvingPeriod.run(stage.context, details.period);
  };
  return (
    <QelButton
      kind="primary"
      text={`${textPrefix}.approvePeriod`}
      autoId={`${testIdPrefix}.approve`}
      loading={approval.approvingPeriod.isRunning}
      waiting={approval.isRunning}
      disabled={!hasTimeToApprove(card)}
      onClick={() => void approve()}
    />
  );
});

const TableOptions = observer(function TableOptions({ stage }: { stage: CardStage }) {
  const { foldedDays, days } = stage;
  return (
    <QelFlyout
      header={`${textPrefix}.options`}
      launcher={
        <QelButton
          kind="tertiary"
          size="small"
          icon="arrow-solid-down"
          text={`${textPrefix}.options`}
        />
      }
    >
      {foldedDays.size < days.length && (
        <QelFlyoutRow text={`${textPrefix}.collapse`} onClick={() => void stage.foldAll()} />
      )}
      {foldedDays.size > 0 && (
        <QelFlyoutRow text={`${textPrefix}.expand`} onClick={() => void stage.unfoldAll()} />
      )}
    </QelFlyout>
  );
});
