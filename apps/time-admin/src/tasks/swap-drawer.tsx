import { lastNameFirst } from '@vandrel/core/person-name';
import { BigDecimal } from '@vandrel/framework/big-decimal';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelCheck } from '@vandrel/framework/kit/field';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { qelBigDecimalToCurrency } from '@vandrel/framework/money';
import { displayTimes } from '@vandrel/time/clock';
import type { TimePerson } from '@vandrel/time/records';
import type { ShiftRequester } from '@vandrel/time/tasks';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { useHoursFormatter } from './hours-formatter';
import {
  maxEstimateRetries,
  type ShiftWithRequesters as OfferedShift,
  SwapTask,
} from './swap-task';
import { TaskDrawerFrame } from './task-drawer-frame';
import type { Key } from './texts/en';

/** The drawer for a shift that an employee offers, or that others want to pick up. */
export const ShiftSwapDrawer = observer(function ShiftSwapDrawer() {
  const swap = useController(() => new SwapTask());
  const { task, isPickUp, canApprove } = swap;
  return (
    <TaskDrawerFrame
      task={task}
      title={`vandrel.app.time.admin.tasks.${isPickUp ? 'ShiftSwapPick' : 'ShiftSwapPost'}`}
      save="vandrel.app.time.admin.tasks.approve"
      canSave={canApprove}
      canDeny
      // If several employees want the shift, "Deny" applies to all of them, not only to the
      // selected ones.
      isForAll={isPickUp && task.record && task.record.Requesters.length > 1}
    >
      {(record) => <Shift swap={swap} record={record} />}
    </TaskDrawerFrame>
  );
});

const nameOf = ({ FirstName, LastName }: TimePerson) => lastNameFirst(LastName, FirstName);

const Shift = observer(function Shift({ swap, record }: { swap: SwapTask; record: OfferedShift }) {
  const text = useText<Key>();
  const dates = useDates();
  const hours = useHoursFormatter();
  const { isPickUp, hasTooManyChosen } = swap;
  const {
    StartDateTime,
    EndDateTime,
    DurationSecs,
    LaborLevelName,
    Poster,
    EmployeeNote,
    Requesters,
    NumberOfShifts,
    showsWages,
  } = record;
  const people = Poster ? [...Requesters, Poster] : Requesters;
  return (
    <>
      <Facts>
        <Fact label="vandrel.app.time.admin.tasks.day">{dates.day(StartDateTime, 'weekday')}</Fact>
        <Fact label="vandrel.app.time.admin.tasks.time">
          {[displayTimes(StartDateTime, EndDateTime, swap.task.preference), hours(DurationSecs)]
            .filter(Boolean)
            .join(', ')}
        </Fact>
        <Fact label="vandrel.app.time.admin.tasks.where">{LaborLevelName}</Fact>
        <Fact label="vandrel.app.time.admin.tasks.poster">{Poster && nameOf(Poster)}</Fact>
        <Fact label="vandrel.app.time.admin.tasks.note">{EmployeeNote?.trim()}</Fact>
      </Facts>
      {isPickUp && NumberOfShifts && (
        <QelAlert
          status="INFORMATION"
          text={text(
            `vandrel.app.time.admin.tasks.open.${NumberOfShifts === 1 ? 'one' : 'several'}`,
            NumberOfShifts,
          )}
        />
      )}
      {!isPickUp && Requesters.length === 0 && (
        <QelAlert status="INFORMATION" text="vandrel.app.time.admin.tasks.offered" />
      )}
      {Requesters.length > 0 && (
        <QelCardList className="time-task-people">
          {Requesters.map((requester) => (
            <Requester key={requester.ShiftSwapRequestID} swap={swap} requester={requester} />
          ))}
        </QelCardList>
      )}
      {hasTooManyChosen && <QelAlert status="WARNING" text="vandrel.app.time.admin.tasks.full" />}
      {showsWages && <Wages swap={swap} people={people} />}
    </>
  );
});

/** An employee who wants the shift. If there is a choice between several, they have a checkbox. */
const Requester = observer(function Requester({
  swap,
  requester,
}: {
  swap: SwapTask;
  requester: ShiftRequester;
}) {
  const text = useText<Key>();
  const hours = useHoursFormatter();
  const { isPickUp, selectedRequestIds, updateSelectedRequesters } = swap;
  const { ShiftSwapRequestID: id, EmployeeNote, OvertimeSecs = 0, HasConflict } = requester;
  const remarks = [
    OvertimeSecs > 0 && text('vandrel.app.time.admin.tasks.wouldWorkOver', hours(OvertimeSecs)),
    HasConflict && text('vandrel.app.time.admin.tasks.conflict'),
    EmployeeNote?.trim() && `“${EmployeeNote.trim()}”`,
  ].filter(Boolean);
  return (
    <li>
      {isPickUp ? (
        <QelCheck
          name={`requester.${id}`}
          label={nameOf(requester)}
          value={selectedRequestIds.includes(id)}
          onChange={(isChecked) => updateSelectedRequesters(id, isChecked)}
        />
      ) : (
        <span>{nameOf(requester)}</span>
      )}
      {remarks.map((remark) => (
        <small key={`${remark}`}>{remark}</small>
      ))}
    </li>
  );
});

/** Shows what the shift would cost with each employee. It loads only when the user asks for it. */
function Wages({ swap: { wages }, people }: { swap: SwapTask; people: readonly TimePerson[] }) {
  const text = useText<Key>();
  const [isAsked, setIsAsked] = useState(false);
  const ask = () => {
    setIsAsked(true);
    void wages.clearAndLoad();
  };
  if (!isAsked)
    return (
      <QelButton
        className="time-task-mode"
        kind="tertiary"
        text="vandrel.app.time.admin.tasks.wages"
        autoId="task.estimateWages"
        onClick={ask}
      />
    );
  return (
    <QelLoad
      load={wages}
      header="vandrel.app.time.admin.tasks.wages.failed"
      maxRetries={maxEstimateRetries}
    >
      {(estimates) => (
        <div className="time-task-wages">
          <strong>{text('vandrel.app.time.admin.tasks.wages.title')}</strong>
          <Facts align="end">
            {people.map((person) => {
              const wage = estimates.get(person.UserID);
              return (
                <Fact key={person.UserID} label={nameOf(person)}>
                  {wage === undefined
                    ? text('vandrel.app.time.admin.tasks.wages.unknown')
                    : qelBigDecimalToCurrency(new BigDecimal(wage))}
                </Fact>
              );
            })}
          </Facts>
        </div>
      )}
    </QelLoad>
  );
}
