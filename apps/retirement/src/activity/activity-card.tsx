import { useController } from '@vandrel/framework/controller';
import { QelCard } from '@vandrel/framework/kit/card';
import { Facts } from '@vandrel/framework/kit/facts';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { activities } from '../shared/codes';
import type { PlanCompany } from '../shared/records';
import { activitySumOf, contributionsIn, othersIn } from './groups';
import { initialActivityFilter } from './period';
import { type Activity, activityOf } from './plan-activity';
import { PlanActivityItem } from './plan-activity-item';
import type { Key } from './texts/en';

/** A summary of the plan's activity since the start of the year. */
export function ActivityCard({ company }: { company: PlanCompany }) {
  const { load } = useController(() =>
    loadOnce(() => activityOf('CLIENT', company, initialActivityFilter())),
  );
  return (
    <QelCard header="retirement.planActivity.card">
      <QelLoad load={load} skeleton={<QelSkeleton rows={5} />}>
        {(activity) => <Sums activity={activity} />}
      </QelLoad>
    </QelCard>
  );
}

/** Shows the amounts that lead from the opening to the closing balance. */
function Sums({ activity }: { activity: Activity }) {
  const text = useText<Key>();
  const single = (code: string, label: Key) => ({
    name: code,
    label: text(label),
    value: activitySumOf(activity, code),
  });
  return (
    <Facts align="end">
      <PlanActivityItem {...single(activities.STARTING_BALANCE, 'retirement.planActivity.start')} />
      {[contributionsIn(activity), ...othersIn(activity)].map(({ label, value }) => (
        <PlanActivityItem key={label} name={label} label={text(label)} value={value} />
      ))}
      <PlanActivityItem
        {...single(activities.GAINS_LOSSES_TOTAL, 'retirement.planActivity.gains')}
      />
      <PlanActivityItem
        isMainItem
        {...single(activities.ENDING_BALANCE, 'retirement.planActivity.end')}
      />
    </Facts>
  );
}
