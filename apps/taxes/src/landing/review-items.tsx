import { quarterOf, today, yearOf } from '@vandrel/core/day';
import { isAppAvailable, openApp } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { useText } from '@vandrel/framework/locale';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { observer } from 'mobx-react-lite';
import { taskTypes, taxApps, taxSwitches } from '../shared/codes';
import { lastDayOf } from '../shared/days';
import { ids } from './ids';
import type { TaxCenterController } from './tax-center';
import type { Key } from './texts/en';

interface ReviewTask {
  type: string;
  /** The page on which the task is completed. */
  app: string;
  featureSwitch?: string;
  caption: Key;
  description: Key;
}

/** The tasks of administrators, in display order. */
const reviewTasks: readonly ReviewTask[] = [
  {
    type: taskTypes.checklist,
    app: taxApps.checklist,
    caption: 'taxes.review.checklist',
    description: 'taxes.review.checklistText',
  },
  {
    type: taskTypes.occupationCodes,
    app: taxApps.occupationCodes,
    featureSwitch: taxSwitches.occupationCodes,
    caption: 'taxes.review.codes',
    description: 'taxes.review.codesText',
  },
  {
    type: taskTypes.agencies,
    app: taxApps.agencies,
    caption: 'taxes.ways.agencies',
    description: 'taxes.review.agenciesText',
  },
  {
    type: taskTypes.numbers,
    app: taxApps.numbers,
    caption: 'taxes.review.numbers',
    description: 'taxes.review.numbersText',
  },
];

const hasPage = ({ app, featureSwitch }: ReviewTask) =>
  isAppAvailable(app) && (!featureSwitch || isSwitchedOn(featureSwitch));

/** The card with the open tax tasks. Completed tasks disappear. */
export const ReviewItems = observer(function ReviewItems({
  center,
}: {
  center: TaxCenterController;
}) {
  const dates = useDates();
  const now = today();
  const lastDay = lastDayOf(yearOf(now), quarterOf(now));
  return (
    <QelCard className="taxes-reviews" header="taxes.reviews">
      <QelLoad
        load={center.tasks}
        partsId={ids.reviewItems}
        text="taxes.reviews.failed"
        skeleton={<QelSkeleton rows={3} />}
      >
        {(tasks) => {
          const countOf = (type: string) => tasks.find((task) => task.type === type)?.count ?? 0;
          const openTasks = reviewTasks.filter((task) => countOf(task.type) > 0 && hasPage(task));
          if (openTasks.length === 0) {
            // The service can return tasks without a page here, so all of them are counted.
            const isAllSettled = tasks.every(({ count }) => count === 0);
            const description = isAllSettled ? 'taxes.reviews.noneText' : undefined;
            return (
              <QelEmptyStateMessage
                icon="control-checkmark"
                title="taxes.reviews.none"
                description={description}
              />
            );
          }
          return (
            <QelCardList>
              {openTasks.map((task) => (
                <ReviewItem
                  key={task.type}
                  task={task}
                  count={countOf(task.type)}
                  deadline={
                    task.type === taskTypes.checklist ? dates.day(lastDay, 'weekday') : undefined
                  }
                />
              ))}
            </QelCardList>
          );
        }}
      </QelLoad>
    </QelCard>
  );
});

interface ReviewItemProps {
  task: ReviewTask;
  count: number;
  deadline: string | undefined;
}

function ReviewItem({ task, count, deadline }: ReviewItemProps) {
  const { type, app, caption, description } = task;
  const text = useText<Key>();
  const id = (part?: string) => ids.reviewItem(type, part);
  return (
    <li data-testid={id()}>
      <QelStatusIndicator statusType="DANGER" text={`${count}`} autoId={id('status')} />
      <span>
        <strong data-testid={id('caption')}>{text(caption)}</strong>
        <small data-testid={id('description')}>
          {text(description)} {deadline && text('taxes.review.due', deadline)}
        </small>
      </span>
      <QelButton autoId={id('review')} onClick={() => openApp(app)}>
        <span data-testid={id('reviewButtonText')}>{text('taxes.review')}</span>{' '}
        <span className="sr-only">{text(caption)}</span>
        <QelIcon name="arrow-line-right" autoId={id('reviewButtonIcon')} />
      </QelButton>
    </li>
  );
}
