import { today } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { QelButton } from '@vandrel/framework/kit/button';
import { DayField } from '@vandrel/framework/kit/day-field';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import { QelCheck, QelRadios } from '@vandrel/framework/kit/field';
import type { Linked } from '../shared/records';
import { can } from '../shared/remote';
import type { ActivityFilterController } from './activity-filter-controller';
import { ids } from './ids';
import {
  type ActivityFilter,
  earliestDay,
  isReversed,
  type PeriodName,
  periods,
  periodTextKeys,
} from './period';
import { relOf } from './plan-activity';
import type { Key } from './texts/en';

const id = ids.PLAN_ACTIVITY.FILTER;

/** Hidden if the user may not see the activity. */
export function PeriodButton({ page, of }: { page: ActivityFilterController; of: Linked }) {
  if (!can(of, relOf(page.scope))) return null;
  const open = () => void openDialog(PeriodDialog, page, { name: id.DIALOG, width: 480 });
  return (
    <QelButton
      icon="filter-slider"
      text="retirement.planActivity.filters"
      autoId={id.BUTTON}
      onClick={open}
    />
  );
}

const choosing = (page: ActivityFilterController, close: () => void) =>
  new EditForm<ActivityFilter>({
    start: page.filter,
    save(shown) {
      if (isReversed(shown)) return;
      page.setFilter(shown);
      close();
    },
  });

function PeriodDialog({ data: page, hide, cancel }: DialogProps<ActivityFilterController>) {
  const edit = useController(() => choosing(page, hide));
  const choose = (period: PeriodName) => edit.change({ period, ...periods[period]() });
  const limits = { required: true, min: earliestDay(), max: today() };
  return (
    <EditDialog
      edit={edit}
      title="retirement.planActivity.filters"
      save="retirement.planActivity.filters.apply"
      onCancel={cancel}
    >
      {(shown) => {
        const error = isReversed(shown)
          ? ('retirement.planActivity.stage.filters.dialog.date.dateRange.errorMsg.startAfterEnd' satisfies Key)
          : undefined;
        return (
          <>
            <QelRadios
              name="period"
              label="retirement.planActivity.filters.date"
              value={shown.period}
              options={Object.entries(periodTextKeys) as [PeriodName, Key][]}
              onChange={choose}
            />
            {shown.period === 'custom' && (
              <>
                <DayField
                  {...edit.field('from')}
                  {...limits}
                  label="retirement.planActivity.filters.date.from"
                  error={error}
                />
                <DayField
                  {...edit.field('to')}
                  {...limits}
                  label="retirement.planActivity.filters.date.to"
                  error={error}
                />
              </>
            )}
            {page.scope === 'CLIENT' && (
              <QelCheck
                {...edit.field('hasForfeitures')}
                label="retirement.planActivity.filters.forfeiture"
              />
            )}
          </>
        );
      }}
    </EditDialog>
  );
}
