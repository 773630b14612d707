import './shifts.css';
import { addDays, daysBetween, daysFrom } from '@vandrel/core/day';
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
import { type SegmentKind, SegmentsEditor, ShiftPlaceFields } from '@vandrel/time/segments-editor';
import { TimeField } from '@vandrel/time/time-field';
import { parseISO } from 'date-fns';
import { identity } from 'es-toolkit';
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

function templateShift() {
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
    now: async ({ account, template, selectedShiftData, placed = identity }) => {
      if (!selectedShiftData) return undefined;
      const templateShifts = await readTemplateShifts(account, template);
      const found = templateShifts.find(({ ShiftID }) => ShiftID === selectedShiftData.ShiftID);
      return found && { ...edit.value!, ...templateShiftEntryOf(daysOf(template), placed(found)) };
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
      await trackOutcome(saving.save(account, template, shift, selectedShiftData), report).finally(
        refresh,
      );
    },
    toast: 'vandrel.app.time.admin.shift.saved',
    onAsked: ({ cause }, context) => {
      if (isEdit(context)) shiftAnalytics.asked(true, triggerOf(cause), true);
      else reports.asked(triggerOf(cause));
    },
    onAnswered: (stays, context) => {
      if (isEdit(context)) shiftAnalytics.answered(true, stays, true);
      else reports.answered(stays);
    },
    onLeft: ({ cause }, context) => {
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
  const edit = useController(templateShift);
  const { value, context } = edit;
  const remove = async () => {
    if (
      await agreed(
        new DeleteConfirmMessage(
          'deleteTemplateShift',
          text('vandrel.app.time.admin.shift.template.deleteText'),
        ),
      )
    )
      await edit.send((_, { selectedShiftData, deleteShiftFunction }) =>
        deleteShiftFunction!(selectedShiftData!, true),
      );
  };
  const isThere = isEdit(context);
  return (
    <EditDrawerFrame
      edit={edit}
      title={`vandrel.app.time.admin.shift.${isThere ? 'edit' : 'add'}` satisfies Key}
      canSave={value && fits(daysOf(context!.template), value) && (!isThere || edit.isUnsaved)}
      actions={
        isThere &&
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

const tellSegment = (isChange: boolean, isRemoval: boolean) => (kind: SegmentKind) => {
  const isBreak = kind === 'break';
  if (kind === 'transfer') {
    if (isChange) reports[isRemoval ? 'removeTransfer' : 'addTransfer']();
    else reports[isRemoval ? 'removeTransferOfNew' : 'addTransferToNew']();
  } else if (isChange) reports[isRemoval ? 'removeBreak' : 'addBreak'](isBreak);
  else reports[isRemoval ? 'removeBreakOfNew' : 'addBreakToNew']({ isBreak });
};

interface FieldsProps {
  edit: EditDrawer<Edited, Context>;
  shift: Edited;
  days: TemplateDays;
}

const Fields = observer(function Fields({ edit, shift, days }: FieldsProps) {
  const text = useText<Key>();
  const isChange = isEdit(edit.context);
  const { levels, preference } = shift;
  /**
   * If the last day is before the first one, the shift continues when the template starts again.
   */
  const change = (day: Partial<ShiftTimes>) => {
    edit.change(day);
    const { startDay, endDay } = edit.value!;
    const after = daysBetween(startDay, endDay);
    if (days.count > 1 && (after < 0 || after >= days.count))
      edit.change({ endDay: addDays(startDay, (after + days.count) % days.count) });
  };
  const weekday = dateFormat({ weekday: 'long' });
  const nameOf = (number: number) =>
    text(
      'vandrel.app.time.admin.shift.template.dayNumber',
      weekday.format(parseISO(dayNumbered(days, number))),
      number,
    );
  const options = daysFrom(days.first, addDays(days.first, days.count - 1)).map(
    (_, index) => [index + 1, nameOf(index + 1)] as const,
  );
  const isComplete = isTime(shift.start) && isTime(shift.end);
  const isWrong = isComplete && (shiftMinutesOf(shift) === undefined || !fits(days, shift));
  const tellLevel = () => (isChange ? reports.changeLevel() : reports.changeLevelOfNew());
  return (
    <div className="shift-form">
      {(['start', 'end'] as const).map((end) => (
        <div key={end} className="shift-times">
          <QelField
            name={`${end}Day`}
            label={`vandrel.app.time.admin.shift.${end}Day`}
            value={`${dayNumberOf(days, shift[`${end}Day`])}`}
            options={options}
            onChange={(number) => change({ [`${end}Day`]: dayNumbered(days, Number(number)) })}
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
      {!isChange && days.count > 1 && (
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
          {displayDuration(
            isWrong ? 0 : Math.max(0, paidAndUnpaidSecondsOf(shift, unpaid).paid),
            preference,
          )}
        </Fact>
      </Facts>
      <ShiftPlaceFields
        levels={levels}
        preference={preference}
        autoId="shift"
        details={shift.details}
        onChange={(details) => edit.change({ details })}
        onPlaceChange={tellLevel}
      />
      <SegmentsEditor
        shift={shift}
        policyOf={unpaid}
        preference={preference}
        levels={levels}
        nameOf={(day) => nameOf(dayNumberOf(days, day))}
        onChange={edit.change}
        onAdd={tellSegment(isChange, false)}
        onRemove={tellSegment(isChange, true)}
        onPlaceChange={tellLevel}
      />
    </div>
  );
});
