import '../time-off.css';
import { type Day, daysBetween } from '@vandrel/core/day';
import { trackOutcome } from '@vandrel/framework/analytics';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { isValidDayRange, QelDayRange } from '@vandrel/framework/kit/day-range';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { useText } from '@vandrel/framework/locale';
import { dayIn, realDay } from '@vandrel/time/clock';
import { sendNotice } from '@vandrel/time/notices';
import type { AdminTimeOffAccrual, PauseChange, TimeOffBalance } from '@vandrel/time/time-off';
import { observer } from 'mobx-react-lite';
import type { TimeOffPerson, TimeOffPersonDrawerContext } from '../environment';
import type { Key } from '../texts/en';
import { leaveTrackingOptions, pauseAnalytics } from './drawer-analytics';
import { ledgerLineSaver, readBalances } from './ledger';
import { type EditedRow, type EditedRows, RowFields, removedRowsIn } from './rows-editing';

const textPrefix = 'vandrel.app.time.admin.timeOff';
const maxPauseDays = 5 * 366;

export interface PauseDrawerContext extends TimeOffPersonDrawerContext {
  /** The line of the ledger to change. Missing for a new pause. */
  line?: AdminTimeOffAccrual;
}
interface Pause extends EditedRow {
  /** `from` and `to` are the first and the last day without accruals. */
  from: Day;
  to: Day;
}

const blankPause = ({ today }: TimeOffPerson) => ({ type: '', from: today, to: '' });
const rowOf = ({
  TimeOffPausedUserID,
  PayTypeID,
  ApplyToDateTime,
  PausedUntil,
}: AdminTimeOffAccrual): Pause => ({
  key: 1,
  id: TimeOffPausedUserID,
  type: `${PayTypeID}`,
  from: dayIn(ApplyToDateTime),
  to: realDay(PausedUntil) ?? '',
});

async function open({ person, line }: PauseDrawerContext): Promise<EditedRows<Pause>> {
  const savedRows = line ? [rowOf(line)] : [];
  pauseAnalytics.opened(person.weid, savedRows.length);
  return {
    balances: await readBalances(person),
    savedRows,
    rows: line ? savedRows : [{ ...blankPause(person), key: 1, id: 0 }],
  };
}

const serviceFields = ({ id, type, from, to }: Pause) => ({
  TimeOffPausedUserID: id,
  PayTypeID: Number(type),
  FromDate: from,
  ToDate: to,
});
const changesIn = (entered: EditedRows<Pause>): PauseChange[] => [
  ...entered.rows.map((row) => ({ ...serviceFields(row), IsRemoved: false })),
  ...removedRowsIn(entered).map((row) => ({ ...serviceFields(row), IsRemoved: true })),
];
const nameOfType = (balances: readonly TimeOffBalance[], id: number | string) =>
  balances.find(({ PayTypeID }) => PayTypeID === Number(id))?.PayTypeName ?? '';

const pauseSaver = (person: TimeOffPerson) =>
  ledgerLineSaver<PauseChange>(person, {
    send: (Pauses, requestId) =>
      person.account.call(
        'ADMIN.TIMEOFF.SAVE_PAUSES',
        { TLRUserID: person.userId, Pauses },
        { requestId },
      ),
    isNew: ({ TimeOffPausedUserID }) => TimeOffPausedUserID === 0,
    types: ['PAUSE'],
    idOf: ({ TimeOffPausedUserID }) => TimeOffPausedUserID,
    isIt: (line, added) => added.FromDate === dayIn(line.ApplyToDateTime),
  });

async function save(
  entered: EditedRows<Pause>,
  person: TimeOffPerson,
  saver: ReturnType<typeof pauseSaver>,
) {
  const { balances, rows } = entered;
  const changes = changesIn(entered);
  const report = (isDone: boolean) => {
    const types = balances.map(({ PayTypeName = '' }) => PayTypeName);
    for (const { type, from, to } of rows)
      pauseAnalytics.saved(person.weid, {
        type: nameOfType(balances, type),
        isDone,
        days: daysBetween(from, to),
        types,
        pauses: rows.length,
      });
  };
  await trackOutcome(saver.save(changes), report);
  sendNotice('TIME_OFF_CHANGED', { userId: person.userId });
}

function pauseDrawer() {
  let saver: ReturnType<typeof pauseSaver>;
  const firstType = () => nameOfType(edit.value?.balances ?? [], edit.value?.rows[0]?.type ?? '');
  const { leavePromptShown, leavePromptAnswered, cancelled } = pauseAnalytics;
  const leaveAnalytics = {
    leavePromptShown: (weid: string, button: string) => leavePromptShown(weid, button, firstType()),
    leavePromptAnswered: (weid: string, stays: boolean) =>
      leavePromptAnswered(weid, stays, firstType()),
    cancelled,
  };
  const edit: EditDrawer<EditedRows<Pause>, PauseDrawerContext> = new EditDrawer<
    EditedRows<Pause>,
    PauseDrawerContext
  >({
    open: (context) => {
      saver = pauseSaver(context.person);
      return open(context);
    },
    loadCurrent: async ({ line }) => {
      const currentLine = line && (await saver.readCurrentLine(line));
      if (!currentLine) return undefined;
      const row = rowOf(currentLine);
      return { ...edit.value!, savedRows: [row], rows: [row] };
    },
    save: (entered, { person }) => save(entered, person, saver),
    toast: `${textPrefix}.pause.done`,
    ...leaveTrackingOptions(leaveAnalytics, { closeButton: 'X', back: 'Back Arrow' }),
  });
  return edit;
}

/** The drawer for days on which an employee earns no time off. */
export const PauseAccrualDrawer = observer(function PauseAccrualDrawer() {
  const text = useText<Key>();
  const edit = useController(pauseDrawer);
  const { value, context } = edit;
  const person = context?.person;
  const canSave =
    value &&
    changesIn(value).length > 0 &&
    value.rows.every((row) => isValidDayRange(row, maxPauseDays));
  return (
    <EditDrawerFrame
      edit={edit}
      title={`${textPrefix}.pause`}
      subtitle={person?.name}
      canSave={canSave}
    >
      {({ rows, balances }) => (
        <div className="days-off-drawer">
          <RowFields
            rows={rows}
            balances={balances}
            preference={person!.preference}
            name={text(`${textPrefix}.onePause`)}
            addText={text(`${textPrefix}.onePause.add`)}
            empty={<QelEmptyStateMessage title={`${textPrefix}.onePause.none`} />}
            newRow={() => blankPause(person!)}
            onChange={(changedRows, { added, removed }) => {
              edit.change({ rows: changedRows });
              const { weid } = person!;
              const { length } = changedRows;
              if (added) pauseAnalytics.added(weid, nameOfType(balances, added.type), length);
              if (removed) pauseAnalytics.removed(weid, nameOfType(balances, removed.type), length);
              if (length === 0) pauseAnalytics.noneLeft(weid, text(`${textPrefix}.onePause.none`));
            }}
          >
            {(row, change) => (
              <QelDayRange
                value={row}
                mostDays={maxPauseDays}
                onChange={({ from, to }) => change({ from, to })}
              />
            )}
          </RowFields>
        </div>
      )}
    </EditDrawerFrame>
  );
});
