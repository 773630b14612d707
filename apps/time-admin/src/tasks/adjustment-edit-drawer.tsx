import { reported } from '@vandrel/framework/analytics';
import { BigDecimal } from '@vandrel/framework/big-decimal';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { logAndSwallow } from '@vandrel/framework/errors';
import { useDates } from '@vandrel/framework/kit/dates';
import { EditFrame } from '@vandrel/framework/kit/edit-frame';
import { figureText } from '@vandrel/framework/money';
import { noneIfUnknown, type TimeAccount } from '@vandrel/time/account';
import { AdjustmentFigure, AdjustmentTotal } from '@vandrel/time/adjustment-fields';
import { dayIn } from '@vandrel/time/clock';
import { bookingOf, chosenFor, type LaborLevels, readWorkerLevels } from '@vandrel/time/labor-levels';
import { unitsIn } from '@vandrel/time/pay-adjustments';
import type { TimePreference, WorkDetails } from '@vandrel/time/records';
import { Where } from '@vandrel/time/segments-editor';
import type { AdjustmentToReview } from '@vandrel/time/tasks';
import { isEmptyObject, isEqual } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { formulaOf, readAdjustment, showsUnits } from './adjustment';
import { type AdjustmentReport, adjustmentAnalytics } from './adjustment-analytics';
import { NoteField } from './note-field';
import type { TaskData } from './task-context';
import { askToReload, wayOf } from './task-drawer';
import { noneIfRefused, outdated } from './task-kind';

export interface AdjustmentEditContext {
  account: TimeAccount;
  task: TaskData;
  adjustment: AdjustmentToReview;
  report: AdjustmentReport;
  /** It has changed: the drawer below loads it anew. */
  onSaved(): Promise<void>;
}
interface EnteredAdjustment {
  units: string;
  note: string;
  details: WorkDetails;
  levels: LaborLevels | undefined;
  preference: TimePreference;
  /** Whoever changes money has to say why, in some companies. */
  isNoteRequired: boolean;
}

const fieldsOf = (adjustment: AdjustmentToReview) => ({
  units: adjustment.Unit ? figureText(new BigDecimal(adjustment.Unit)) : '',
  note: adjustment.Notes ?? '',
  details: chosenFor(adjustment),
});

async function open({ account, adjustment }: AdjustmentEditContext): Promise<EnteredAdjustment> {
  const [levels, preference, { FeatureAccessTemplateDetailSettings: settings = [] }] = await Promise.all([
    readWorkerLevels(account, adjustment.UserID, dayIn(adjustment.PayAdjustmentDate)).catch(noneIfUnknown),
    account.preference(),
    account.access(),
  ]);
  return {
    ...fieldsOf(adjustment),
    levels,
    preference,
    isNoteRequired: settings.some((one) => one.AdditionalSettingsType === 'REQUIRE_MANAGER_NOTE_WITH_EDIT' && one.IsEnabled),
  };
}

/** Only what somebody has changed: what they may not see stays as it is. */
function changesIn({ units, note, details, levels }: EnteredAdjustment, before: AdjustmentToReview) {
  const Unit = showsUnits(before) ? unitsIn(units, formulaOf(before))?.asNumber() : undefined;
  return {
    ...(Unit !== undefined && Unit !== before.Unit && { Unit }),
    ...(note.trim() !== (before.Notes ?? '') && { Notes: note.trim() }),
    ...(!isEqual(details, chosenFor(before)) && bookingOf(details, levels)),
  };
}

async function send(entered: EnteredAdjustment, account: TimeAccount, now: AdjustmentToReview | undefined): Promise<void> {
  if (!now) throw outdated();
  const { UserID: userId, PayAdjustmentDataID: payAdjustmentDataID, HashCode } = now;
  const changes = changesIn(entered, now);
  // An earlier try may have arrived without an answer.
  if (isEmptyObject(changes)) return;
  const asked = { userId, payAdjustmentDataID, HashCode, ...changes };
  await account.call('ADMIN.TIMETRACK.PAYADJUSTMENT.SAVE_PAY_ADJUSTMENT_DATA', asked);
}

/** Tells whether it was saved: a colleague may have been quicker. */
async function save(sent: Promise<void>, { report, onSaved }: AdjustmentEditContext): Promise<boolean> {
  const isSaved = await reported(sent, (isDone) => adjustmentAnalytics.save(report, isDone)).then(() => true, askToReload);
  await onSaved().catch(logAndSwallow('The adjustment was not loaded again.'));
  return isSaved;
}

const editDrawer = () => {
  /** As the service has it by now. */
  let found: AdjustmentToReview | undefined;
  const edit: EditDrawer<EnteredAdjustment, AdjustmentEditContext> = new EditDrawer({
    open,
    now: async ({ account, task, adjustment }) => {
      const now = await readAdjustment(account, task).catch(noneIfRefused);
      // None that is settled, gone, or of another type, which the figure wasn’t typed for.
      found = now?.PayAdjustmentID === adjustment.PayAdjustmentID ? now : undefined;
      return found && { ...edit.value!, ...fieldsOf(found) };
    },
    save: (entered, context) => save(send(entered, context.account, found), context),
    toast: (isSaved) => (isSaved ? 'vandrel.app.time.admin.tasks.adjusted' : undefined),
    onAsked: ({ cause }, { report }) => {
      if (cause === 'cancel') adjustmentAnalytics.cancel(report, true);
      adjustmentAnalytics.asked(report, wayOf(cause, 'Cancel'));
    },
    onAnswered: adjustmentAnalytics.answered,
    onLeft: ({ cause, wasDirty }, { report }) => {
      if (cause !== 'saved' && !wasDirty) adjustmentAnalytics.cancel(report, cause === 'cancel');
    },
  });
  return edit;
};

/** Corrects what an employee has entered. */
export const PayAdjustmentEditDrawer = observer(function PayAdjustmentEditDrawer() {
  const dates = useDates();
  const edit = useController(editDrawer);
  const { adjustment } = edit.context ?? {};
  return (
    <EditFrame
      edit={edit}
      title="vandrel.app.time.admin.tasks.editAdjustment"
      subtitle={[adjustment?.PayAdjustmentName, dates.day(adjustment?.PayAdjustmentDate, 'weekday')].filter(Boolean).join(', ')}
      canSave={edit.isUnsaved}
    >
      {({ units, details, levels, preference, isNoteRequired }) => (
        <>
          {showsUnits(adjustment!) && (
            <>
              <AdjustmentFigure {...edit.field('units')} formula={formulaOf(adjustment!)} />
              <AdjustmentTotal formula={formulaOf(adjustment!)} entered={units} />
            </>
          )}
          <Where
            levels={levels}
            preference={preference}
            name="adjustment"
            details={details}
            onChange={(chosen) => edit.change({ details: chosen })}
          />
          <NoteField {...edit.field('note')} label="vandrel.app.time.admin.tasks.note" required={isNoteRequired} />
        </>
      )}
    </EditFrame>
  );
});
