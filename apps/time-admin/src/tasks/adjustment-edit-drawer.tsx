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
import { ShiftBookingFields } from '@vandrel/time/segments-editor';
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
  facts: AdjustmentFacts;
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
  const isNoteRequired = settings.some(
    ({ AdditionalSettingsType, IsEnabled }) =>
      AdditionalSettingsType === 'REQUIRE_MANAGER_NOTE_WITH_EDIT' && IsEnabled,
  );
  return { ...fieldsOf(adjustment), levels, preference, isNoteRequired };
}

/** Returns only what the user has changed. Values that they may not see stay as they are. */
function changesIn(
  { units, note, details, levels }: EnteredAdjustment,
  adjustment: AdjustmentToReview,
) {
  const Unit = hasVisibleUnits(adjustment)
    ? unitsIn(units, formulaOf(adjustment))?.asNumber()
    : undefined;
  return {
    ...(Unit !== undefined && Unit !== adjustment.Unit && { Unit }),
    ...(note.trim() !== (adjustment.Notes ?? '') && { Notes: note.trim() }),
    ...(!isEqual(details, workDetailsOfAdjustment(adjustment)) && bookingOf(details, levels)),
  };
}

async function send(
  entered: EnteredAdjustment,
  account: TimeAccount,
  latestAdjustment: AdjustmentToReview | undefined,
): Promise<void> {
  if (!latestAdjustment) throw outdatedError();
  const { UserID: userId, PayAdjustmentDataID: payAdjustmentDataID, HashCode } = latestAdjustment;
  const changes = changesIn(entered, latestAdjustment);
  // If there are no changes, an earlier try was saved, but its response was lost.
  if (isEmptyObject(changes)) return;
  const params = { userId, payAdjustmentDataID, HashCode, ...changes };
  await account.call('ADMIN.TIMETRACK.PAYADJUSTMENT.SAVE_PAY_ADJUSTMENT_DATA', params);
}

/**
 * Resolves with `false` if a colleague has changed the adjustment in the meantime. Nothing is saved
 * then.
 */
async function save(
  entered: EnteredAdjustment,
  { account, facts, onSaved }: AdjustmentEditDrawerContext,
  latestAdjustment: AdjustmentToReview | undefined,
): Promise<boolean> {
  const sending = trackOutcome(send(entered, account, latestAdjustment), (isDone) =>
    adjustmentAnalytics.save(facts, isDone),
  );
  const isSaved = await sending.then(() => true, explainIfOutdated);
  await onSaved().catch(logAndSwallow('The adjustment was not loaded again.'));
  return isSaved;
}

const editDrawer = () => {
  /** The latest state of the adjustment on the service. */
  let latestAdjustment: AdjustmentToReview | undefined;
  const edit: EditDrawer<EnteredAdjustment, AdjustmentEditDrawerContext> = new EditDrawer({
    open,
    loadCurrent: async ({ account, task, adjustment }) => {
      const currentAdjustment = await readAdjustment(account, task).catch(undefinedIfRefused);
      // `undefined` if the adjustment was decided or deleted, or if its type has changed. The typed
      // figure would then have another meaning.
      latestAdjustment =
        currentAdjustment?.PayAdjustmentID === adjustment.PayAdjustmentID
          ? currentAdjustment
          : undefined;
      return latestAdjustment && { ...edit.value!, ...fieldsOf(latestAdjustment) };
    },
    save: (entered, context) => save(entered, context, latestAdjustment),
    toast: (isSaved) => (isSaved ? 'vandrel.app.time.admin.tasks.adjusted' : undefined),
    onLeaveQuestion: ({ cause }, { facts }) => {
      if (cause === 'cancel') adjustmentAnalytics.cancel(facts, { isByButton: true });
      adjustmentAnalytics.leavePromptShown(facts, leaveButtonText(cause, 'Cancel'));
    },
    onLeaveAnswer: adjustmentAnalytics.leavePromptAnswered,
    onLeave: ({ cause, wasDirty }, { facts }) => {
      if (cause !== 'saved' && !wasDirty)
        adjustmentAnalytics.cancel(facts, { isByButton: cause === 'cancel' });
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
          <ShiftBookingFields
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
