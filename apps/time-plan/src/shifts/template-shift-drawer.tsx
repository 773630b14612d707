import './shifts.css';
import { addDays, daysBetween } from '@vandrel/core/day';
import { trackOutcome } from '@vandrel/framework/analytics';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { QelButton } from '@vandrel/framework/kit/button';
import { dateFormat } from '@vandrel/framework/kit/dates';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { changedMeanwhileError } from '@vandrel/framework/known-record';
import { useText } from '@vandrel/framework/locale';
import { DeleteConfirmMessage } from '@vandrel/framework/messages';
import { agreed } from '@vandrel/framework/notifications';
import { Tracker } from '@vandrel/framework/tracking';
import { triggerOf } from '@vandrel/time/analytics';
import { displayDuration, isTime } from '@vandrel/time/clock';
import type { LaborLevels } from '@vandrel/time/labor-levels';
import type { TimePreference } from '@vandrel/time/records';
import {
  endDayProposal,
  hasValidSegments,
  paidAndUnpaidSecondsOf,
  type ShiftTimes,
  shiftMinutesOf,
} from '@vandrel/time/segments';
import {
  type SegmentKind,
  SegmentsEditor,
  ShiftBookingFields,
} from '@vandrel/time/segments-editor';
import { TimeField } from '@vandrel/time/time-field';
import { parseISO } from 'date-fns';
import { identity, range } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { shiftAnalytics } from './shift-analytics';
import type {
  TemplateShiftAddDrawerContext,
  TemplateShiftEditDrawerContext,
} from './shift-context';
import {
  dayNumbered,
  dayNumberOf,
  daysOf,
  fits,
  newTemplateShift,
  readAllLevels,
  readTemplateShifts,
  type TemplateDays,
  type TemplateShiftEntry,
  TemplateShiftSaving,
  templateShiftEntryOf,
  unpaid,
} from './template-shift';
import { templateShiftAnalytics as reports } from './template-shift-analytics';
import type { Key } from './texts/en';

interface Edited extends TemplateShiftEntry {
  levels: LaborLevels;
  preference: TimePreference;
}
type Context = TemplateShiftAddDrawerContext & Partial<TemplateShiftEditDrawerContext>;

const isEdit = (context: Context | undefined) => context?.selectedShiftData !== undefined;

function templateShiftDrawer() {
  const saving = new TemplateShiftSaving();
  const edit: EditDrawer<Edited, Context> = new EditDrawer<Edited, Context>({
    open: async ({ account, template, selectedShiftData, dayNumber }) => {
      const [levels, preference] = await Promise.all([
        readAllLevels(account),
        account.preference(),
      ]);
      const days = daysOf(template);
      const shift = selectedShiftData
        ? templateShiftEntryOf(days, selectedShiftData)
        : newTemplateShift(days, dayNumber);
      return { ...shift, levels, preference };
    },
    proposed: endDayProposal,
    loadCurrent: async ({
      account,
      template,
      selectedShiftData,
      withNewDayAndTimes = identity,
    }) => {
      if (!selectedShiftData) return undefined;
      const templateShifts = await readTemplateShifts(account, template);
      const found = templateShifts.find(({ ShiftID }) => ShiftID === selectedShiftData.ShiftID);
      return (
        found && {
          ...edit.value!,
          ...templateShiftEntryOf(daysOf(template), withNewDayAndTimes(found)),
        }
      );
    },
    save: async (shift, context) => {
      // A colleague's change can mean that the meals no longer fit into the shift.
      if (!hasValidSegments(shift)) throw changedMeanwhileError();
      const { account, template, selectedShiftData, scheduleRefreshFunction } = context;
      const report = (isSaved: boolean) => {
        if (isEdit(context)) reports.save(isSaved);
        else reports.saveNew({ ...shift, isSaved });
      };
      // Also runs after an error, because only the response may have been lost, or the shift may be
      // deleted.
      const refresh = () => void scheduleRefreshFunction().catch(Tracker.errors.log);
      const savingShift = saving.save(account, template, shift, selectedShiftData);
      await trackOutcome(savingShift, report).finally(refresh);
    },
    toast: 'vandrel.app.time.admin.shift.saved',
    onLeaveQuestion: ({ cause }, context) => {
      if (isEdit(context)) shiftAnalytics.leaveQuestionShown('editTemplate', triggerOf(cause));
      else reports.leaveQuestionShown(triggerOf(cause));
    },
    onLeaveAnswer: (stays, context) => {
      if (isEdit(context)) shiftAnalytics.leaveQuestionAnswered('editTemplate', stays);
      else reports.leaveQuestionAnswered(stays);
    },
    onLeave: ({ cause }, context) => {
      if (cause === 'saved') return;
      if (isEdit(context)) reports.cancel(triggerOf(cause));
      else reports.cancelNew(triggerOf(cause));
    },
  });
  return edit;
}

/**
 * Adds or edits a shift of a template. It has no date, but begins on one of the template's days.
 */
export const TemplateShiftDrawer = observer(function TemplateShiftDrawer() {
  const text = useText<Key>();
  const edit = useController(templateShiftDrawer);
  const { value, context } = edit;
  const remove = async () => {
    const question = new DeleteConfirmMessage(
      'deleteTemplateShift',
      text('vandrel.app.time.admin.shift.template.deleteText'),
    );
    const isConfirmed = await agreed(question);
    if (!isConfirmed) return;
    await edit.send((_, { selectedShiftData, deleteShiftFunction }) =>
      deleteShiftFunction!(selectedShiftData!, { isFromLink: true }),
    );
  };
  const isStored = isEdit(context);
  return (
    <EditDrawerFrame
      edit={edit}
      title={`vandrel.app.time.admin.shift.${isStored ? 'edit' : 'add'}` satisfies Key}
      canSave={value && fits(daysOf(context!.template), value) && (!isStored || edit.isUnsaved)}
      actions={
        isStored &&
        context!.canDeleteShift && (
          <QelButton
            kind="tertiary"
            destructive
            text="vandrel.app.time.admin.shift.delete"
            onClick={() => void remove()}
          />
        )
      }
    >
      {(shift) => <Fields edit={edit} shift={shift} days={daysOf(context!.template)} />}
    </EditDrawerFrame>
  );
});

const storedShiftReports = {
  add(kind: SegmentKind) {
    if (kind === 'transfer') reports.addTransfer();
    else reports.addBreak({ isBreak: kind === 'break' });
  },
  remove(kind: SegmentKind) {
    if (kind === 'transfer') reports.removeTransfer();
    else reports.removeBreak({ isBreak: kind === 'break' });
  },
  changeLevel: () => reports.changeLevel(),
};
const newShiftReports = {
  add(kind: SegmentKind) {
    if (kind === 'transfer') reports.addTransferToNew();
    else reports.addBreakToNew({ isBreak: kind === 'break' });
  },
  remove(kind: SegmentKind) {
    if (kind === 'transfer') reports.removeTransferOfNew();
    else reports.removeBreakOfNew({ isBreak: kind === 'break' });
  },
  changeLevel: () => reports.changeLevelOfNew(),
};

interface FieldsProps {
  edit: EditDrawer<Edited, Context>;
  shift: Edited;
  days: TemplateDays;
}

const Fields = observer(function Fields({ edit, shift, days }: FieldsProps) {
  const text = useText<Key>();
  const isNew = !isEdit(edit.context);
  const report = isNew ? newShiftReports : storedShiftReports;
  const { levels, preference } = shift;
  /**
   * If the last day is before the first one, the shift continues when the template starts again.
   */
  const changeDay = (day: Partial<ShiftTimes>) => {
    edit.change(day);
    const { startDay, endDay } = edit.value!;
    const nights = daysBetween(startDay, endDay);
    const isWithinTemplate = nights >= 0 && nights < days.dayCount;
    if (days.dayCount > 1 && !isWithinTemplate)
      edit.change({ endDay: addDays(startDay, (nights + days.dayCount) % days.dayCount) });
  };
  const weekday = dateFormat({ weekday: 'long' });
  const nameOf = (number: number) =>
    text(
      'vandrel.app.time.admin.shift.template.dayNumber',
      weekday.format(parseISO(dayNumbered(days, number))),
      number,
    );
  const options = range(1, days.dayCount + 1).map((number) => [number, nameOf(number)] as const);
  const isComplete = isTime(shift.start) && isTime(shift.end);
  const isWrong = isComplete && (shiftMinutesOf(shift) === undefined || !fits(days, shift));
  const paidSeconds = isWrong ? 0 : Math.max(0, paidAndUnpaidSecondsOf(shift, unpaid).paid);
  return (
    <div className="shift-form">
      {(['start', 'end'] as const).map((end) => (
        <div key={end} className="shift-times">
          <QelField
            name={`${end}Day`}
            label={`vandrel.app.time.admin.shift.${end}Day`}
            value={`${dayNumberOf(days, shift[`${end}Day`])}`}
            options={options}
            onChange={(number) => changeDay({ [`${end}Day`]: dayNumbered(days, Number(number)) })}
          />
          <TimeField
            {...edit.field(end)}
            label={`vandrel.app.time.admin.shift.${end}` satisfies Key}
            preference={preference}
            earlierTime={end === 'end' ? shift.start : undefined}
            required
            fault={
              end === 'end' && isWrong
                ? 'vandrel.app.time.admin.shift.template.sameTime'
                : undefined
            }
          />
        </div>
      ))}
      {isNew && days.dayCount > 1 && (
        <div>
          <QelCheck
            {...edit.field('applyToAllDays')}
            label="vandrel.app.time.admin.shift.template.allDays"
          />
          {shift.applyToAllDays && (
            <QelCheck
              {...edit.field('excludeWeekends')}
              label="vandrel.app.time.admin.shift.template.noWeekends"
            />
          )}
        </div>
      )}
      <Facts>
        <Fact label="vandrel.app.time.admin.shift.template.hours">
          {displayDuration(paidSeconds, preference)}
        </Fact>
      </Facts>
      <ShiftBookingFields
        levels={levels}
        preference={preference}
        autoId="shift"
        details={shift.details}
        onChange={(details) => edit.change({ details })}
        onBookingChange={report.changeLevel}
      />
      <SegmentsEditor
        shift={shift}
        policyOf={unpaid}
        preference={preference}
        levels={levels}
        nameOf={(day) => nameOf(dayNumberOf(days, day))}
        onChange={edit.change}
        onAdd={report.add}
        onRemove={report.remove}
        onBookingChange={report.changeLevel}
      />
    </div>
  );
});
