import '../details/stage.css';
import './classic-card.css';
import { BigDecimal } from '@vandrel/framework/big-decimal';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { HiddenValue } from '@vandrel/framework/kit/secret';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { QelTabs } from '@vandrel/framework/kit/tabs';
import { useText } from '@vandrel/framework/locale';
import { qelBigDecimalToCurrency } from '@vandrel/framework/money';
import type { AdminTimeCard } from '@vandrel/time/admin-time-card';
import { dayIn, displayDuration } from '@vandrel/time/clock';
import { observer } from 'mobx-react-lite';
import { cardMessageAreaOf } from '../details/card-actions';
import { detailsRights } from '../details/entry/card-context';
import { NextDayActionButton } from '../details/next-day-action';
import { PeriodApproval } from '../details/period-approval';
import { dayStatus } from '../details/statuses';
import type { Key as CardKey } from '../details/texts/en';
import { Totals } from '../details/totals';
import type { AdjustmentList } from '../pay-adjustments/adjustment-list';
import type { Key as AdjustmentsKey } from '../pay-adjustments/texts/en';
import { nextDayActionOf } from './day-actions';
import { RangeDrawerController } from './range-drawer-controller';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.card.range';
const testIdPrefix = 'vandrel.app.time.timecardsummary.range';
const tabs = {
  SUMMARY: `${textPrefix}.summary`,
  APPROVALS: `${textPrefix}.approvals`,
} as const satisfies Record<string, Key>;

/** Shows an employee's totals and approvals for the days of the time card list. */
export const RangeDrawer = observer(function RangeDrawer() {
  const dates = useDates();
  const range = useController(() => new RangeDrawerController());
  const { drawerContext, load, tab } = range;
  if (!drawerContext) return null;
  const { from, to } = range.period;
  return (
    <DrawerFrame
      title={drawerContext.employeeName}
      subtitle={[dates.period({ startDate: from, endDate: to }), drawerContext.inactiveStatus]
        .filter(Boolean)
        .join(' · ')}
      actions={<ApproveRange range={range} />}
    >
      <QelMessages id={cardMessageAreaOf(range.person)} />
      <QelTabs
        label={`${textPrefix}.views`}
        tabs={(['SUMMARY', 'APPROVALS'] as const).map((id) => ({
          id,
          text: tabs[id],
          autoId: `${testIdPrefix}.${id}`,
        }))}
        value={tab}
        onChange={range.openTab}
      >
        <QelLoad
          load={load}
          header="vandrel.app.time.card.failed"
          skeleton={<QelSkeleton rows={6} />}
          className="card-stage-view"
        >
          {({ card, adjustments, preference, access }) => {
            if (!card && !adjustments?.rows.length) {
              const withoutCardRight = adjustments
                ? 'vandrel.app.time.card.adjustments.none'
                : 'vandrel.app.time.card.noRight';
              const reason: CardKey | AdjustmentsKey = detailsRights(access).view
                ? 'vandrel.app.time.card.unknown'
                : withoutCardRight;
              return <QelEmptyStateMessage icon="no-search-results" title={reason} />;
            }
            if (tab === 'APPROVALS')
              return (
                <>
                  {card && <Days range={range} card={card} />}
                  {adjustments && <AdjustmentsStatus adjustments={adjustments} />}
                </>
              );
            return (
              <>
                {card && <Totals card={card} preference={preference} />}
                {adjustments && <AdjustmentTotals adjustments={adjustments} />}
              </>
            );
          }}
        </QelLoad>
      </QelTabs>
    </DrawerFrame>
  );
});

const ApproveRange = observer(function ApproveRange({ range }: { range: RangeDrawerController }) {
  const { load, period } = range;
  const { approval, card } = load.value ?? {};
  if (!card || !approval?.approver.canApproveTime) return null;
  return (
    <QelButton
      kind="primary"
      text="vandrel.app.time.card.approvePeriod"
      autoId={`${testIdPrefix}.approve`}
      loading={approval.approvingPeriod.isRunning}
      waiting={approval.isRunning}
      disabled={!range.needsApproval}
      onClick={() => void approval.approvingPeriod.run(range.context, period)}
    />
  );
});

const Days = observer(function Days({
  range,
  card,
}: {
  range: RangeDrawerController;
  card: AdminTimeCard;
}) {
  const text = useText<Key | CardKey>();
  const dates = useDates();
  const { approval, access, preference } = range.load.value!;
  const days = card.Days.filter(
    (day) => day.TimeCardShiftDetails.length > 0 || day.MissingPunchCount > 0,
  );
  const nextActionOf = (day: AdminTimeCard['Days'][number]) =>
    nextDayActionOf(
      { approval, access, context: range.context, addMissingPunch: range.addMissingPunch },
      day,
    );
  return (
    <>
      <p className="card-approvals">
        <PeriodApproval card={card} autoId={testIdPrefix} />
      </p>
      {days.length === 0 && (
        <QelEmptyStateMessage icon="no-search-results" title={`${textPrefix}.empty`} />
      )}
      {days.length > 0 && (
        <QelCardList>
          {days.map((day) => {
            const status = dayStatus(day);
            const date = dayIn(day.ApplyToDate);
            return (
              <QelRow key={date} isFaulty={day.MissingPunchCount > 0}>
                <span className="card-day">
                  {dates.day(date, 'shortWeekday')}
                  {status && <QelStatusIndicator statusType={status.look} text={status.text} />}
                  {day.PaidSecs >= 0 && (
                    <small>
                      {text(
                        'vandrel.app.time.card.hours',
                        displayDuration(day.PaidSecs, preference),
                      )}
                    </small>
                  )}
                </span>
                <NextDayActionButton day={day} tools={{ nextActionOf }} />
              </QelRow>
            );
          })}
        </QelCardList>
      )}
    </>
  );
});

function AdjustmentsStatus({ adjustments: { rows } }: { adjustments: AdjustmentList }) {
  const text = useText<Key>();
  if (rows.length === 0) return null;
  const openCount = rows.filter(({ IsAcknowledged }) => !IsAcknowledged).length;
  return (
    <p className="card-approvals">
      <QelStatusIndicator
        statusType={openCount > 0 ? 'WAITING' : 'SUCCESS'}
        text={
          openCount > 0
            ? text(`${textPrefix}.adjustmentsOpen`, openCount)
            : `${textPrefix}.adjustmentsSeen`
        }
        autoId={`${testIdPrefix}.adjustments`}
      />
    </p>
  );
}

function AdjustmentTotals({ adjustments: { totals } }: { adjustments: AdjustmentList }) {
  const text = useText<CardKey>();
  if (totals.length === 0) return null;
  return (
    <section className="card-details">
      <h3>{text('vandrel.app.time.card.view.adjustments')}</h3>
      <Facts align="end">
        {totals.map(({ PayAdjustmentID, PayAdjustmentType, Total }) => (
          <Fact key={PayAdjustmentID} label={PayAdjustmentType ?? ''}>
            {Total == null ? <HiddenValue /> : qelBigDecimalToCurrency(new BigDecimal(Total))}
          </Fact>
        ))}
      </Facts>
    </section>
  );
}
