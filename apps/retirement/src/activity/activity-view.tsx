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

interface StageProps {
  filterController: ActivityFilterController;
  linkedRecord: Linked;
}

/**
 * Shows the activity of a plan or account, and how it leads from the opening to the closing
 * balance.
 */
export const ActivityView = ({ filterController, linkedRecord }: StageProps) => (
  <OnlyLinked of={linkedRecord} rel={relOf(filterController.scope)}>
    <WhatIsShown filterController={filterController} />
    <Stage filterController={filterController} linkedRecord={linkedRecord} />
  </OnlyLinked>
);

const WhatIsShown = observer(function WhatIsShown({
  filterController: { filter },
}: Pick<StageProps, 'filterController'>) {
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

class Loading {
  readonly load = new Load((shown: ActivityFilter) =>
    activityOf(this.props.filterController.scope, this.props.linkedRecord, shown),
  );

  constructor(private readonly props: StageProps) {}

  connect() {
    const following = reaction(
      () => this.props.filterController.filter,
      (shown) => void this.load.run(shown),
      { fireImmediately: true },
    );
    return [following, this.load.end];
  }
}

function Stage(props: StageProps) {
  const { load } = useController(() => new Loading(props));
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
  const [first] = items;
  const isAlone = first && items.length === 1;
  return (
    <Facts align="end">
      <PlanActivityItem
        isMainItem
        name={isAlone ? first.activity : label}
        label={isAlone ? activityName(first.activity, first.description) : text(label)}
        value={value}
      />
      {!isAlone &&
        items.map(({ activity, value, description }) => (
          <PlanActivityItem
            key={activity}
            name={activity}
            label={activityName(activity, description)}
            value={value}
          />
        ))}
    </Facts>
  );
}
