import './activity.css';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { Facts } from '@vandrel/framework/kit/facts';
import { KeyFigure, KeyFigures } from '@vandrel/framework/kit/key-figures';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { compact } from 'es-toolkit';
import { reaction } from 'mobx';
import { observer } from 'mobx-react-lite';
import { activities } from '../shared/codes';
import { OnlyLinked } from '../shared/only-linked';
import type { Linked } from '../shared/records';
import { amountText } from '../shared/typed-cell';
import type { ActivityFilterController } from './activity-filter-controller';
import { type ActivityCategory, activitySumOf, contributionsIn, othersIn } from './groups';
import { ids } from './ids';
import { activityName } from './names';
import type { ActivityFilter } from './period';
import { type Activity, activityOf, relOf } from './plan-activity';
import { PlanActivityItem } from './plan-activity-item';
import type { Key } from './texts/en';
import { Transactions } from './transactions';

interface ActivityViewProps {
  filterController: ActivityFilterController;
  linkedRecord: Linked;
}

/**
 * Shows the activity of a plan or account, and how it leads from the opening to the closing
 * balance.
 */
export const ActivityView = ({ filterController, linkedRecord }: ActivityViewProps) => (
  <OnlyLinked record={linkedRecord} rel={relOf(filterController.scope)}>
    <FilterText filterController={filterController} />
    <LoadedActivity filterController={filterController} linkedRecord={linkedRecord} />
  </OnlyLinked>
);

const FilterText = observer(function FilterText({
  filterController: { filter },
}: Pick<ActivityViewProps, 'filterController'>) {
  const text = useText<Key>();
  const dates = useDates();
  const parts = compact([
    text('retirement.planActivity.filters.date.description.start'),
    filter.hasForfeitures &&
      text('retirement.planActivity.filters.date.description.withForfeiture'),
    text(
      'retirement.planActivity.filters.date.customDateRange.description',
      dates.day(filter.from),
      dates.day(filter.to),
    ),
  ]);
  return (
    <p className="retirement-shown" data-testid={ids.PLAN_ACTIVITY.FILTER.BANNER}>
      {parts.join(' ')}
    </p>
  );
});

/** Loads the activity again when the user changes the filter. */
class ActivityLoader {
  readonly load = new Load((filter: ActivityFilter) =>
    activityOf(this.props.filterController.scope, this.props.linkedRecord, filter),
  );

  constructor(private readonly props: ActivityViewProps) {}

  connect() {
    const stopReaction = reaction(
      () => this.props.filterController.filter,
      (filter) => void this.load.clearAndLoad(filter),
      { fireImmediately: true },
    );
    return [stopReaction, this.load.end];
  }
}

function LoadedActivity(props: ActivityViewProps) {
  const { load } = useController(() => new ActivityLoader(props));
  return (
    <QelLoad
      className="quon-layout-macro-col-one"
      load={load}
      skeleton={<QelSkeleton className="zrt-container" />}
    >
      {(activity) => <Sums activity={activity} scope={props.filterController.scope} />}
    </QelLoad>
  );
}

function Sums({
  activity,
  scope,
}: {
  activity: Activity;
  scope: ActivityFilterController['scope'];
}) {
  const others = othersIn(activity);
  const figure = (code: string) => amountText(activitySumOf(activity, code));
  return (
    <>
      <div className="retirement-activity-sums">
        <KeyFigures>
          <KeyFigure label="retirement.planActivity.start">
            {figure(activities.STARTING_BALANCE)}
          </KeyFigure>
          <KeyFigure label="retirement.planActivity.gains">
            {figure(activities.GAINS_LOSSES_TOTAL)}
          </KeyFigure>
          <KeyFigure label="retirement.planActivity.end">
            {figure(activities.ENDING_BALANCE)}
          </KeyFigure>
        </KeyFigures>
      </div>
      <div className="retirement-activity-cards">
        <QelCard header="retirement.planActivity.contributions">
          <Category {...contributionsIn(activity)} />
        </QelCard>
        {others.length > 0 && (
          <QelCard header="retirement.planActivity.others">
            {others.map((category) => (
              <Category key={category.label} {...category} />
            ))}
          </QelCard>
        )}
      </div>
      {activity.hasMore && <QelAlert status="INFORMATION" text="retirement.planActivity.tooMany" />}
      <Transactions transactions={activity.transactionHistoryList} scope={scope} />
    </>
  );
}

/**
 * Shows the total of a category, and its amounts below. A single amount is shown without a total.
 */
function Category({ label, value, items }: ActivityCategory) {
  const text = useText();
  const [first, ...others] = items;
  if (first && others.length === 0)
    return (
      <Facts align="end">
        <PlanActivityItem
          isMainItem
          name={first.activity}
          label={activityName(first.activity, first.description)}
          value={value}
        />
      </Facts>
    );
  return (
    <Facts align="end">
      <PlanActivityItem isMainItem name={label} label={text(label)} value={value} />
      {items.map((item) => (
        <PlanActivityItem
          key={item.activity}
          name={item.activity}
          label={activityName(item.activity, item.description)}
          value={item.value}
        />
      ))}
    </Facts>
  );
}
