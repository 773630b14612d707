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

interface PeriodButtonProps {
  filterController: ActivityFilterController;
  linkedRecord: Linked;
}

/** Hidden if the user may not see the activity. */
export function PeriodButton({ filterController, linkedRecord }: PeriodButtonProps) {
  if (!can(linkedRecord, relOf(filterController.scope))) return null;
  const open = () =>
    void openDialog(PeriodDialog, filterController, { name: id.DIALOG, width: 480 });
  return (
    <QelButton
      icon="filter-slider"
      text="retirement.planActivity.filters"
      autoId={id.BUTTON}
      onClick={open}
    />
  );
}

const filterForm = (filterController: ActivityFilterController, close: () => void) =>
  new EditForm<ActivityFilter>({
    start: filterController.filter,
    save(filter) {
      if (isReversed(filter)) return;
      filterController.setFilter(filter);
      close();
    },
  });

function PeriodDialog({
  data: filterController,
  hide,
  cancel,
}: DialogProps<ActivityFilterController>) {
  const edit = useController(() => filterForm(filterController, hide));
  const choosePeriod = (period: PeriodName) => edit.change({ period, ...periods[period]() });
  const limits = { required: true, min: earliestDay(), max: today() };
  return (
    <EditDialog
      edit={edit}
      title="retirement.planActivity.filters"
      save="retirement.planActivity.filters.apply"
      onCancel={cancel}
    >
      {(filter) => {
        const error = isReversed(filter)
          ? ('retirement.planActivity.stage.filters.dialog.date.dateRange.errorMsg.startAfterEnd' satisfies Key)
          : undefined;
        return (
          <>
            <QelRadios
              name="period"
              label="retirement.planActivity.filters.date"
              value={filter.period}
              options={Object.entries(periodTextKeys) as [PeriodName, Key][]}
              onChange={choosePeriod}
            />
            {filter.period === 'custom' && (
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
            {filterController.scope === 'CLIENT' && (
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
