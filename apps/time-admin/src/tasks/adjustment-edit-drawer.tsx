import { trackOutcome } from '@vandrel/framework/analytics';
import { BigDecimal } from '@vandrel/framework/big-decimal';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { logAndSwallow } from '@vandrel/framework/errors';
import { useDates } from '@vandrel/framework/kit/dates';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { figureText } from '@vandrel/framework/money';
import { type TimeAccount, undefinedIfMissing } from '@vandrel/time/account';
import { AdjustmentFigure, AdjustmentTotalLine } from '@vandrel/time/adjustment-fields';
import { dayIn } from '@vandrel/time/clock';
import {
  bookingOf,
  type LaborLevels,
  readWorkerLevels,
  workDetailsOfAdjustment,
} from '@vandrel/time/labor-levels';
import { unitsIn } from '@vandrel/time/pay-adjustments';
import type { TimePreference, WorkDetails } from '@vandrel/time/records';
import { ShiftPlaceFields } from '@vandrel/time/segments-editor';
import type { AdjustmentToReview } from '@vandrel/time/tasks';
import { isEmptyObject, isEqual } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { formulaOf, hasVisibleUnits, readAdjustment } from './adjustment';
import { type AdjustmentFacts, adjustmentAnalytics } from './adjustment-analytics';
import { NoteField } from './note-field';
import type { TaskData } from './task-context';
import { explainIfOutdated, leaveButtonText } from './task-drawer';
import { outdatedError, undefinedIfRefused } from './task-kind';

export interface AdjustmentEditDrawerContext {
  account: TimeAccount;
  task: TaskData;
  adjustment: AdjustmentToReview;
  report: AdjustmentFacts;
  /** Called after a change, so that the drawer below reloads the adjustment. */
  onSaved(): Promise<void>;
}
interface EnteredAdjustment {
  units: string;
  note: string;
  details: WorkDetails;
  levels: LaborLevels | undefined;
  preference: TimePreference;
  /** Some companies require a note when a manager changes an adjustment. */
  isNoteRequired: boolean;
}

const fieldsOf = (adjustment: AdjustmentToReview) => ({
  units: adjustment.Unit ? figureText(new BigDecimal(adjustment.Unit)) : '',
  note: adjustment.Notes ?? '',
  details: workDetailsOfAdjustment(adjustment),
});

async function open({
  account,
  adjustment,
}: AdjustmentEditDrawerContext): Promise<EnteredAdjustment> {
  const [levels, preference, { FeatureAccessTemplateDetailSettings: settings = [] }] =
    await Promise.all([
      readWorkerLevels(account, adjustment.UserID, dayIn(adjustment.PayAdjustmentDate)).catch(
        undefinedIfMissing,
      ),
      account.preference(),
      account.access(),
    ]);
  return {
    ...fieldsOf(adjustment),
    levels,
    preference,
    isNoteRequired: settings.some(
      (one) => one.AdditionalSettingsType === 'REQUIRE_MANAGER_NOTE_WITH_EDIT' && one.IsEnabled,
    ),
  };
}

/** Returns only what the user has changed. Values that they may not see stay as they are. */
function changesIn(
  { units, note, details, levels }: EnteredAdjustment,
  before: AdjustmentToReview,
) {
  const Unit = hasVisibleUnits(before) ? unitsIn(units, formulaOf(before))?.asNumber() : undefined;
  return {
    ...(Unit !== undefined && Unit !== before.Unit && { Unit }),
    ...(note.trim() !== (before.Notes ?? '') && { Notes: note.trim() }),
    ...(!isEqual(details, workDetailsOfAdjustment(before)) && bookingOf(details, levels)),
  };
}

async function send(
  entered: EnteredAdjustment,
  account: TimeAccount,
  now: AdjustmentToReview | undefined,
): Promise<void> {
  if (!now) throw outdatedError();
  const { UserID: userId, PayAdjustmentDataID: payAdjustmentDataID, HashCode } = now;
  const changes = changesIn(entered, now);
  // If there are no changes, an earlier try was saved, but its response was lost.
  if (isEmptyObject(changes)) return;
  const asked = { userId, payAdjustmentDataID, HashCode, ...changes };
  await account.call('ADMIN.TIMETRACK.PAYADJUSTMENT.SAVE_PAY_ADJUSTMENT_DATA', asked);
}

/**
 * Resolves with `false` if a colleague has changed the adjustment in the meantime. Nothing is saved
 * then.
 */
async function save(
  sent: Promise<void>,
  { report, onSaved }: AdjustmentEditDrawerContext,
): Promise<boolean> {
  const isSaved = await trackOutcome(sent, (isDone) =>
    adjustmentAnalytics.save(report, isDone),
  ).then(() => true, explainIfOutdated);
  await onSaved().catch(logAndSwallow('The adjustment was not loaded again.'));
  return isSaved;
}

const editDrawer = () => {
  /** The latest state of the adjustment on the service. */
  let found: AdjustmentToReview | undefined;
  const edit: EditDrawer<EnteredAdjustment, AdjustmentEditDrawerContext> = new EditDrawer({
    open,
    now: async ({ account, task, adjustment }) => {
      const now = await readAdjustment(account, task).catch(undefinedIfRefused);
      // `undefined` if the adjustment was decided or deleted, or if its type has changed. The typed
      // figure would then have another meaning.
      found = now?.PayAdjustmentID === adjustment.PayAdjustmentID ? now : undefined;
      return found && { ...edit.value!, ...fieldsOf(found) };
    },
    save: (entered, context) => save(send(entered, context.account, found), context),
    toast: (isSaved) => (isSaved ? 'vandrel.app.time.admin.tasks.adjusted' : undefined),
    onAsked: ({ cause }, { report }) => {
      if (cause === 'cancel') adjustmentAnalytics.cancel(report, true);
      adjustmentAnalytics.asked(report, leaveButtonText(cause, 'Cancel'));
    },
    onAnswered: adjustmentAnalytics.answered,
    onLeft: ({ cause, wasDirty }, { report }) => {
      if (cause !== 'saved' && !wasDirty) adjustmentAnalytics.cancel(report, cause === 'cancel');
    },
  });
  return edit;
};

export const PayAdjustmentEditDrawer = observer(function PayAdjustmentEditDrawer() {
  const dates = useDates();
  const edit = useController(editDrawer);
  const { adjustment } = edit.context ?? {};
  return (
    <EditDrawerFrame
      edit={edit}
      title="vandrel.app.time.admin.tasks.editAdjustment"
      subtitle={[adjustment?.PayAdjustmentName, dates.day(adjustment?.PayAdjustmentDate, 'weekday')]
        .filter(Boolean)
        .join(', ')}
      canSave={edit.isUnsaved}
    >
      {({ units, details, levels, preference, isNoteRequired }) => (
        <>
          {hasVisibleUnits(adjustment!) && (
            <>
              <AdjustmentFigure {...edit.field('units')} formula={formulaOf(adjustment!)} />
              <AdjustmentTotalLine formula={formulaOf(adjustment!)} entered={units} />
            </>
          )}
          <ShiftPlaceFields
            levels={levels}
            preference={preference}
            autoId="adjustment"
            details={details}
            onChange={(chosen) => edit.change({ details: chosen })}
          />
          <NoteField
            {...edit.field('note')}
            label="vandrel.app.time.admin.tasks.note"
            required={isNoteRequired}
          />
        </>
      )}
    </EditDrawerFrame>
  );
});
