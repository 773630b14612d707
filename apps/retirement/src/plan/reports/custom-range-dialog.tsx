import type { DayRange } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { DayField } from '@vandrel/framework/kit/day-field';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import { observer } from 'mobx-react-lite';
import { ids } from '../ids';

/** Returns undefined if the user cancels. */
export const askForRange = (
  initial: DayRange = { from: '', to: '' },
): Promise<DayRange | undefined> => openDialog(CustomRange, initial, { width: 480 });

const CustomRange = observer(function CustomRange({
  data,
  hide,
  cancel,
}: DialogProps<DayRange, DayRange>) {
  const edit = useController(() => new EditForm<DayRange>({ start: data, save: hide }));
  const { from, to } = edit.value;
  const isReversed = from !== '' && to !== '' && from > to;
  // If the dates are in the wrong order, the one that the user entered last stays, and the other
  // one is cleared.
  const clearIfReversed = (other: keyof DayRange) => {
    if (isReversed) edit.change({ [other]: '' });
  };
  return (
    <EditDialog
      edit={edit}
      autoId={ids.CLIENT_REPORTS.CUSTOM_RANGE}
      title="retirement.clientReports.results.customDateRange.heading"
      save="retirement.clientReports.results.customDateRange.done"
      canSave={from !== '' && to !== '' && !isReversed}
      onCancel={cancel}
    >
      {() => (
        <div className="retirement-range">
          {/* biome-ignore lint/a11y/noStaticElementInteractions: only the field in it gets the focus. */}
          <div onBlur={() => clearIfReversed('to')}>
            <DayField
              {...edit.field('from')}
              label="retirement.clientReports.results.customDateRange.startDate"
              required
            />
          </div>
          {/* biome-ignore lint/a11y/noStaticElementInteractions: the same. */}
          <div onBlur={() => clearIfReversed('from')}>
            <DayField
              {...edit.field('to')}
              label="retirement.clientReports.results.customDateRange.endDate"
              required
            />
          </div>
        </div>
      )}
    </EditDialog>
  );
});
