import './drawers.css';
import type { Day } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { useDates } from '@vandrel/framework/kit/dates';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import { QelCheck } from '@vandrel/framework/kit/field';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { countText } from '@vandrel/framework/money';
import { observer } from 'mobx-react-lite';
import { IdempotentCopy } from '../../shifts/idempotent-copy';
import type { Plan } from '../plan';
import { CopyDayField } from './copy-day-field';
import { type CopiedDays, type CopyFault, faultOfCopyAll, usualTarget } from './copy-days';
import type { Key } from './texts/en';

const prefix = 'vandrel.app.time.admin.scheduler.drawer.copy';

export const openCopyAllDialog = (plan: Plan) =>
  void openDialog(CopyAllDialog, plan, { width: 480 });

class CopyingAll {
  private readonly idempotentCopy = new IdempotentCopy();
  readonly edit: EditForm<{ day: Day; withPeople: boolean }, void>;
  readonly count = new Load(() => this.plan.count());

  constructor(
    readonly plan: Plan,
    hide: () => void,
  ) {
    this.edit = new EditForm({
      start: { day: usualTarget(this.copiedDays), withPeople: true as boolean },
      save: async ({ day, withPeople }) => {
        await plan.copyAll({ day, withPeople }, this.idempotentCopy);
        hide();
      },
      toast: `${prefix}.allDone`,
    });
  }

  connect() {
    return this.count.start();
  }

  get isWeek(): boolean {
    return this.plan.query!.duration === 'WEEK';
  }
  private get copiedDays(): CopiedDays {
    const { query, host } = this.plan;
    return { duration: query!.duration, day: query!.days.from, weekStartDay: host.weekStartDay };
  }
  get fault(): CopyFault | undefined {
    const { day } = this.edit.value;
    return day ? faultOfCopyAll(day, this.copiedDays) : undefined;
  }
}

const CopyAllDialog = observer(function CopyAllDialog({
  data: plan,
  hide,
  cancel,
}: DialogProps<Plan>) {
  const text = useText<Key>();
  const dates = useDates();
  const copying = useController(() => new CopyingAll(plan, hide));
  const { edit, count, fault, isWeek } = copying;
  const { days, grouping } = plan.query!;
  const { day } = edit.value;
  const source = dates.period({ startDate: days.from, endDate: days.to });
  const singular = grouping ? 'need' : 'shift';
  const noun = count.value === 1 ? singular : (`${singular}s` as const);
  const isCounted = count.value !== undefined && !Number.isNaN(count.value);
  const number = isCounted ? countText(count.value) : '—';
  return (
    <EditDialog
      edit={edit}
      title={isWeek ? `${prefix}.week` : `${prefix}.wholeDay`}
      save={`${prefix}.copy`}
      canSave={day !== '' && !fault && count.value !== 0}
      autoId="scheduler.copySchedules"
      onCancel={cancel}
    >
      {() => (
        <div className="planned-form">
          <p role="status">
            {text(`${prefix}.${isWeek ? 'duration_Week' : 'duration_Day'}.${noun}`, number, source)}
          </p>
          <CopyDayField
            {...edit.field('day')}
            label={isWeek ? `${prefix}.firstDay` : `${prefix}.day`}
            fault={fault}
          />
          {grouping && <QelCheck {...edit.field('withPeople')} label={`${prefix}.withPeople`} />}
        </div>
      )}
    </EditDialog>
  );
});
