import './summary.css';
import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import { isMissing } from '@vandrel/framework/errors';
import type { Choice } from '@vandrel/framework/filters';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { type FilterEvent, QelFilterDialog } from '@vandrel/framework/kit/filter-dialog';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { QelList } from '@vandrel/framework/kit/list';
import { QelLoad } from '@vandrel/framework/kit/load';
import { useText } from '@vandrel/framework/locale';
import { useNarrow } from '@vandrel/framework/narrow';
import { pageFrame } from '@vandrel/framework/page-frame';
import { type Place, PlaceContext } from '@vandrel/framework/place';
import { timeCardAppOf } from '@vandrel/time/admin-stage';
import type { SummaryEmployee } from '@vandrel/time/operations';
import { PeriodNavigator } from '@vandrel/time/period-navigator';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import { observer } from 'mobx-react-lite';
import { useRef, useState } from 'react';
import { PunchPlacesButton } from '../places/places-dialog';
import { ApprovalActions, ApprovalNotes, ApprovalSwitch } from './approval-bar';
import { Alerts, ClassicTools, ListHead } from './classic-head';
import { type InsightsSection, insightsSections } from './insights';
import { InsightsPanel } from './insights-panel';
import { LayoutMenu } from './layouts/layout-menu';
import { MoreMenu } from './more-menu';
import { canOpenPerson, openCardOf, openPerson } from './open-person';
import { summaryAnalytics } from './summary-analytics';
import { SummaryController, type SummaryHost } from './summary-controller';
import { shownSummaryOf } from './summary-usage';
import type { Key } from './texts/en';
import { SummaryTotals } from './totals';

const textPrefix = 'vandrel.app.time.cards';
const testIdPrefix = 'vandrel.app.time.timecardsummary';
/** The longest period that users can choose, in days. */
const maxDays = 92;
/** In pixels. On narrower screens, the table needs all the room. */
const roomForInsights = 1080;

/**
 * The summary is a part of the application around it, so its state is stored under that
 * application.
 */
export function Summary({ host }: { host: SummaryHost }) {
  const [place] = useState<Place>(() => ({
    id: inject(GlobalStateService).getComingState().app?.id ?? '',
    company: host.company,
  }));
  return (
    <PlaceContext value={place}>
      <TimeCards host={host} />
    </PlaceContext>
  );
}

const TimeCards = observer(function TimeCards({ host }: { host: SummaryHost }) {
  const summary = useRef<HTMLDivElement>(null);
  const isNarrow = useNarrow(summary, roomForInsights);
  const controller = useController(() => new SummaryController(host));
  const { list, approval, approvals, layouts, period, turnTo } = controller;
  const { isClassic } = host;
  const [wantsApprovals, setWantsApprovals] = useState(false);
  const { own: byEmployees, manager } = list.filters.applied;
  const showsApprovals = wantsApprovals || byEmployees.length + manager.length > 0;
  const toggleApprovals = () => {
    setWantsApprovals(!showsApprovals);
    // Hidden filters must not stay active.
    if (showsApprovals) controller.clearApprovalFilters();
  };
  /** Returns what happens when the user clicks a row. Undefined if rows can't be opened. */
  const rowOpener = () => {
    if (approval.isOn) return undefined;
    const canOpenCard = host.rights.timeCards || !host.hasNewerCard;
    const cardApp = canOpenCard ? timeCardAppOf(host.hasNewerCard) : undefined;
    if (cardApp)
      return (person: SummaryEmployee) => openCardOf(person, cardApp, list, approvals.latest);
    if (host.hasDetails && canOpenPerson())
      return (person: SummaryEmployee) => openPerson(person, host.rights.timeCards);
    return undefined;
  };
  return (
    <div
      ref={summary}
      tabIndex={-1}
      className="time-cards"
      data-paged={list.pages > 1 || undefined}
    >
      <header className="time-cards-head">
        {!period && <span className="time-cards-coming" />}
        {period && (
          <PeriodNavigator
            account={host.account}
            period={period}
            maxDays={maxDays}
            isBusy={approval.submitting.isRunning}
            autoId={`${testIdPrefix}.period`}
            onChange={turnTo}
          />
        )}
        <div className="time-cards-actions">
          {isNarrow && <InsightsButton controller={controller} />}
          <LayoutMenu layouts={layouts} rights={host.rights} />
          {isClassic ? (
            <ClassicTools controller={controller} isFullScreen={pageFrame.fullScreen} />
          ) : (
            <MoreMenu controller={controller} />
          )}
          {period && (
            <PunchPlacesButton
              account={host.account}
              preference={host.preference}
              period={period}
            />
          )}
          <ApprovalSwitch controller={controller} />
          {host.classicToggle && (
            <QelButton
              kind="tertiary"
              text={host.classicToggle.text}
              autoId={host.classicToggle.testId}
              onClick={host.classicToggle.onClick}
            />
          )}
        </div>
      </header>
      <ApprovalNotes controller={controller} />
      {isClassic && <Alerts controller={controller} />}
      {isClassic && (
        <ListHead
          controller={controller}
          showsApprovals={showsApprovals}
          onToggle={toggleApprovals}
        />
      )}
      <div className="time-cards-main">
        <QelList
          list={list}
          label={`${textPrefix}.title`}
          autoId={`${testIdPrefix}.employees`}
          ids={listIds}
          onOpen={rowOpener()}
          tools={
            <>
              <QelFilterDialog
                filters={list.filters}
                names={
                  isClassic
                    ? ['time', 'status', 'unit', 'custom']
                    : ['status', 'unit', 'custom', 'employee']
                }
                quick="attention"
                onUse={isClassic ? (step) => reportFilterEvent(step, list) : undefined}
              />
              <Units units={list.filters.applied.unit} />
            </>
          }
          empty={<QelEmptyStateMessage icon="search_people" title={`${textPrefix}.nobody`} />}
          instead={approval.isAllApproved && <NothingLeft />}
          actions={<ApprovalActions controller={controller} />}
        />
        {isNarrow === false && !(list.isNew && list.state === 'failed') && (
          <InsightsAside controller={controller} />
        )}
      </div>
      {!list.isNew && list.total > 0 && <SummaryTotals controller={controller} />}
    </div>
  );
});

/** Names the units of the hours, because two units can look alike. */
const Units = ({ units }: { units: readonly Choice[] }) => {
  const names = units.map(({ name }) => name).join(', ');
  return names && <small className="time-cards-units">{names}</small>;
};

/** Applied filters are reported later, when the response has arrived. */
function reportFilterEvent(step: FilterEvent, list: SummaryController['list']) {
  if (step === 'open') summaryAnalytics.openFilters(shownSummaryOf(list));
  if (step === 'cancel') summaryAnalytics.cancelFilters();
}

const listIds = {
  head: (column: string) => `${testIdPrefix}.employees.header_${column}`,
  row: (index: number) => `${testIdPrefix}.employees.row.${index}`,
  cell: (index: number, column: string) => `${testIdPrefix}.employees.row.${index}.${column}`,
  onlyAttribute: 'data-testid',
} as const;

const illustrationTestId = 'time-card-summary-empty-batch-approval-illustration';

const NothingLeft = () => (
  <div className="time-cards-nothing">
    <span data-testid={illustrationTestId}>
      <svg zrt-glyph="" aria-hidden="true" data-testid={`${illustrationTestId}-svg`}>
        <use href="#quon-i-people-people-01" />
      </svg>
    </span>
    <QelEmptyStateMessage
      title={`${textPrefix}.approval.empty`}
      description={`${textPrefix}.approval.emptyText`}
    />
  </div>
);

const sectionsOf = ({ insights, host }: SummaryController): InsightsSection[] =>
  insights.value ? insightsSections(insights.value, host.preference, host.rights.adjustments) : [];

const InsightsButton = observer(function InsightsButton({
  controller,
}: {
  controller: SummaryController;
}) {
  const open = () => {
    const context = { insightsData: { sections: sectionsOf(controller) } };
    openDrawer('TimeCardSummaryInsightsDrawer', context);
  };
  const { value, state } = controller.insights;
  if (state === 'failed') return null;
  return (
    <QelButton
      kind="tertiary"
      text={`${textPrefix}.insights`}
      autoId={`${testIdPrefix}.insights.open`}
      disabled={!value}
      onClick={open}
    />
  );
});

const InsightsAside = observer(function InsightsAside({
  controller,
}: {
  controller: SummaryController;
}) {
  const text = useText<Key>();
  const [isOpen, setIsOpen] = useState(true);
  const { insights, list } = controller;
  // Not every company's service offers insights.
  if (!insights.value && isMissing(insights.error)) return null;
  return (
    <aside
      id="horizontal-collapsible-panel"
      className="time-cards-aside"
      aria-label={text(`${textPrefix}.insights`)}
    >
      <IconButton
        icon={isOpen ? 'arrow-double-right' : 'arrow-double-left'}
        label={text(isOpen ? `${textPrefix}.insights.fold` : `${textPrefix}.insights.unfold`)}
        aria-controls="target"
        aria-expanded={isOpen}
        data-testid={`${testIdPrefix}.insights.toggle`}
        onClick={() => setIsOpen(!isOpen)}
      />
      <div id="target" hidden={!isOpen}>
        <div
          id="horizontal-collapsible-panel-container-content"
          data-testid="horizontal-collapsible-panel-container-content"
        >
          {/* While the list is loading, the insights may still be those of another period. */}
          {list.isNew ? (
            <ZrtSkeletalLoader />
          ) : (
            <QelLoad load={insights} header={`${textPrefix}.insights.failed`}>
              {() => (
                <InsightsPanel
                  sections={sectionsOf(controller)}
                  testIdPrefix={`${testIdPrefix}.insights`}
                />
              )}
            </QelLoad>
          )}
        </div>
      </div>
    </aside>
  );
});
