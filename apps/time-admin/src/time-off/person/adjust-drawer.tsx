import '../time-off.css';
import { addDays, type Day } from '@vandrel/core/day';
import { trackOutcome } from '@vandrel/framework/analytics';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { DayField } from '@vandrel/framework/kit/day-field';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelCheck } from '@vandrel/framework/kit/field';
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { useText } from '@vandrel/framework/locale';
import { dayIn, durationForInput, orNaN, realDay, signedSecondsIn } from '@vandrel/time/clock';
import { sendNotice } from '@vandrel/time/notices';
import type { Seconds, TimePreference } from '@vandrel/time/records';
import type { AdminTimeOffAccrual, BalanceAdjustmentChange } from '@vandrel/time/time-off';
import { observer } from 'mobx-react-lite';
import { NoteField } from '../../tasks/note-field';
import { maxAdjustedHours } from '../batch/figures';
import type { Key as BatchKey } from '../batch/texts/en';
import type { TimeOffPerson, TimeOffPersonDrawerContext } from '../environment';
import { readPolicy } from '../policy';
import type { Key } from '../texts/en';
import { drawerAnalytics, leaveTrackingOptions } from './drawer-analytics';
import { ledgerLineSaver } from './ledger';
import { type EditedRow, type EditedRows, RowFields, removedRowsIn } from './rows-editing';

const textPrefix = 'vandrel.app.time.admin.timeOff';

export interface AdjustDrawerContext extends TimeOffPersonDrawerContext {
  /** The line of the ledger to change. Missing for a new adjustment. */
  line?: AdminTimeOffAccrual;
}
interface Adjustment extends EditedRow {
  day: Day;
  /** The hours as the user typed them. A negative number is subtracted from the balance. */
  hours: string;
  /** If true, the hours are the new balance from that day on. */
  isAnchor: boolean;
  notes: string;
}
interface Entered extends EditedRows<Adjustment> {
  /**
   * A balance can be set only after this day. If the service doesn't send it, this is the day from
   * which the employee earns time off.
   */
  firstAnchor: Day | undefined;
}

/** Reads the hours. 0 is valid as a new balance, but not as a change. */
function readHours(
  typed: string,
  row: Adjustment,
  preference: TimePreference,
): Seconds | undefined {
  const seconds = signedSecondsIn(typed, preference);
  if (seconds === 0 && !row.isAnchor) return undefined;
  return isTooLarge({ ...row, hours: typed }, preference) ? undefined : seconds;
}
/**
 * True if the change is so large that it is probably a typing error, such as "8000" for "80.00".
 * This doesn't apply to a new balance, as sick time may have been saved for decades.
 */
const isTooLarge = ({ hours, isAnchor }: Adjustment, preference: TimePreference) =>
  !isAnchor && Math.abs(signedSecondsIn(hours, preference) ?? 0) > maxAdjustedHours * 3600;

async function open({ person, line }: AdjustDrawerContext): Promise<Entered> {
  const { account, userId: TLRUserID, weid } = person;
  drawerAnalytics.adjust.opened(weid);
  const [{ TimeOffBalances = [], MinAnchorPointDate }, policy] = await Promise.all([
    account.call('ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.GET_TIME_OFF_BALANCES', { TLRUserID }),
    readPolicy(person),
  ]);
  const savedRows = line ? [rowOf(line, person.preference)] : [];
  return {
    balances: TimeOffBalances,
    savedRows,
    rows: line ? savedRows : [{ ...blankAdjustment(person), key: 1, id: 0 }],
    firstAnchor: realDay(MinAnchorPointDate) ?? realDay(policy?.AccrualStartDate),
  };
}
const blankAdjustment = ({ today }: TimeOffPerson) => ({
  type: '',
  day: today,
  hours: '',
  isAnchor: false,
  notes: '',
});
const rowOf = (
  {
    TimeOffDataID,
    PayTypeID,
    ApplyToDateTime,
    DurationSecs,
    ActionType,
    Notes,
  }: AdminTimeOffAccrual,
  preference: TimePreference,
): Adjustment => ({
  key: 1,
  id: TimeOffDataID,
  type: `${PayTypeID}`,
  day: dayIn(ApplyToDateTime),
  hours: durationForInput(orNaN(DurationSecs), preference),
  isAnchor: ActionType === 'ANCHORPOINT',
  notes: Notes ?? '',
});

function changeOf(
  ActionType: BalanceAdjustmentChange['ActionType'],
  { id, type, day, hours, isAnchor, notes }: Adjustment,
): BalanceAdjustmentChange {
  return {
    ActionType,
    TimeOffDataID: id,
    PayTypeID: Number(type),
    ApplyToDate: day,
    DurationSecs: signedSecondsIn(hours) ?? 0,
    IsAnchorPoint: isAnchor,
    Notes: notes.trim(),
  };
}
const changesIn = (entered: EditedRows<Adjustment>): BalanceAdjustmentChange[] => [
  ...entered.rows.map((row) => changeOf(row.id > 0 ? 'UPDATE' : 'INSERT', row)),
  ...removedRowsIn(entered).map((row) => changeOf('DELETE', row)),
];

const adjustmentSaver = (person: TimeOffPerson) =>
  ledgerLineSaver<BalanceAdjustmentChange>(person, {
    send: (Adjustments, requestId) =>
      person.account.call(
        'ADMIN.TIMEOFF.SAVE_ADJUSTMENTS',
        { TLRUserID: person.userId, Adjustments },
        { requestId },
      ),
    isNew: ({ ActionType }) => ActionType === 'INSERT',
    types: ['ADJUSTMENT', 'ANCHORPOINT'],
    idOf: ({ TimeOffDataID }) => TimeOffDataID,
    isIt: (line, added) =>
      added.ApplyToDate === dayIn(line.ApplyToDateTime) && added.DurationSecs === line.DurationSecs,
  });

function adjustDrawer() {
  let saver: ReturnType<typeof adjustmentSaver>;
  const edit: EditDrawer<Entered, AdjustDrawerContext> = new EditDrawer<
    Entered,
    AdjustDrawerContext
  >({
    open: (context) => {
      saver = adjustmentSaver(context.person);
      return open(context);
    },
    loadCurrent: async ({ line, person: { preference } }) => {
      const currentLine = line && (await saver.readCurrentLine(line));
      if (!currentLine) return undefined;
      const row = rowOf(currentLine, preference);
      return { ...edit.value!, savedRows: [row], rows: [row] };
    },
    save: async (entered, { person }) => {
      const changes = changesIn(entered);
      const report = (isDone: boolean) =>
        drawerAnalytics.adjust.saved(person.weid, '', isDone, {
          shown: `${changes.length} Adjustments`,
        });
      await trackOutcome(saver.save(changes), report);
      sendNotice('TIME_OFF_CHANGED', { userId: person.userId });
    },
    toast: `${textPrefix}.adjust.done`,
    ...leaveTrackingOptions(drawerAnalytics.adjust),
  });
  return edit;
}

/**
 * The drawer that changes a balance by hand. The user can add or subtract hours, or set the balance
 * from a day on.
 */
export const AddAdjustmentDrawer = observer(function AddAdjustmentDrawer() {
  const text = useText<Key>();
  const edit = useController(adjustDrawer);
  const { person } = edit.context ?? {};
  return (
    <EditDrawerFrame
      edit={edit}
      title={`${textPrefix}.adjust`}
      subtitle={person?.name}
      canSave={edit.value && changesIn(edit.value).length > 0}
    >
      {({ rows, balances, firstAnchor }) => (
        <div className="days-off-drawer">
          <RowFields
            rows={rows}
            balances={balances}
            preference={person!.preference}
            name={text(`${textPrefix}.adjustment`)}
            addText={text(`${textPrefix}.adjustment.add`)}
            empty={<QelEmptyStateMessage title={`${textPrefix}.adjustment.removed`} />}
            newRow={() => blankAdjustment(person!)}
            onChange={(changedRows, { added, removed }) => {
              edit.change({ rows: changedRows });
              if (added)
                drawerAnalytics.adjust.changed(person!.weid, 'Add', { shown: rows.length });
              if (!removed) return;
              const type = balances.find(({ PayTypeID }) => `${PayTypeID}` === removed.type);
              drawerAnalytics.adjust.changed(person!.weid, 'Remove', {
                subject: type?.PayTypeName ?? 'Not Selected',
              });
            }}
          >
            {(row, change) => (
              <>
                <DayField
                  name={`day.${row.key}`}
                  label={`${textPrefix}.day`}
                  required
                  value={row.day}
                  min={row.isAnchor && firstAnchor ? addDays(firstAnchor, 1) : undefined}
                  onChange={(day) => change({ day })}
                />
                <QelFigureField
                  name={`hours.${row.key}`}
                  label={`${textPrefix}.${row.isAnchor ? 'balance' : 'adjustedBy'}` satisfies Key}
                  value={row.hours}
                  required
                  read={(typed) => readHours(typed, row, person!.preference)}
                  // The numeric keyboard of some phones has no minus sign.
                  inputMode="text"
                  error={
                    isTooLarge(row, person!.preference)
                      ? (`${textPrefix}.batch.adjustFault.range` satisfies BatchKey)
                      : (`${textPrefix}.${row.isAnchor ? 'balanceWrong' : 'adjustedWrong'}` satisfies Key)
                  }
                  onChange={(hours) => change({ hours })}
                />
                {person!.rights.canSetAnchorPoint && (
                  <QelCheck
                    name={`anchor.${row.key}`}
                    label={`${textPrefix}.anchor`}
                    value={row.isAnchor}
                    onChange={(isAnchor) => change({ isAnchor })}
                  />
                )}
                <NoteField
                  name={`notes.${row.key}`}
                  value={row.notes}
                  label="vandrel.app.time.admin.tasks.yourNote"
                  onChange={(notes) => change({ notes })}
                />
              </>
            )}
          </RowFields>
        </div>
      )}
    </EditDrawerFrame>
  );
});
