import { lastNameFirst } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelCheck } from '@vandrel/framework/kit/field';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { displayMoment } from '@vandrel/time/clock';
import type { RequestedDay } from '@vandrel/time/tasks';
import { observer } from 'mobx-react-lite';
import { Fragment, useEffect, useState } from 'react';
import { useHoursFormatter } from './hours-formatter';
import { RequestStatus } from './request-status';
import { DecidedFacts, TaskDrawerFrame } from './task-drawer-frame';
import type { Key } from './texts/en';
import type { RequestedTimeOff } from './time-off-request';
import { TimeOffTask } from './time-off-task';

/** The drawer for a time off request, or for the cancellation of one. */
export const TimeOffRequestDrawer = observer(function TimeOffRequestDrawer() {
  const request = useController(() => new TimeOffTask());
  const { task } = request;
  const isCancellation =
    task.record?.isCancellation ?? task.edit.context?.taskData.TaskTypeObject.isCancellation;
  return (
    <TaskDrawerFrame
      task={task}
      title={`vandrel.app.time.admin.tasks.TimeOffRequest${isCancellation ? '.cancellation' : ''}`}
      save={`vandrel.app.time.admin.tasks.${task.isByDay ? 'submit' : 'approve'}`}
      canDeny
      actions={
        // The days of a cancellation can't be edited, as they were already approved.
        !isCancellation && (
          <QelButton
            kind="tertiary"
            text="vandrel.app.time.admin.tasks.edit"
            autoId="task.edit"
            onClick={request.openEdit}
          />
        )
      }
    >
      {(record, isOpen) =>
        isOpen ? (
          <Request request={request} record={record} />
        ) : (
          <SettledRequest request={request} record={record} />
        )
      }
    </TaskDrawerFrame>
  );
});

function SettledRequest({ request, record }: RequestProps) {
  const dates = useDates();
  const hours = useHoursFormatter();
  const { days, secondsPerDay } = record;
  return (
    <>
      <About request={request} record={record} />
      <QelCardList>
        {days.map(({ TimeOffRequestDetailID, StartDateTime, DetailStatus }) => (
          <li key={TimeOffRequestDetailID}>
            <span className="zrt-lines">{dates.day(StartDateTime, 'weekday')}</span>
            <RequestStatus status={DetailStatus} />
          </li>
        ))}
      </QelCardList>
      <Facts align="end">
        <Fact label="vandrel.app.time.admin.tasks.requested">
          {hours(days.length * secondsPerDay)}
        </Fact>
      </Facts>
    </>
  );
}

function About({ request, record }: RequestProps) {
  return (
    <Facts>
      <Fact label="vandrel.app.time.admin.tasks.type">{record.PayTypeName}</Fact>
      <Fact label="vandrel.app.time.admin.tasks.asked">
        {displayMoment(record.DateTimeSubmitted, request.task.preference)}
      </Fact>
      <Fact label="vandrel.app.time.admin.tasks.note">{record.EmployeeNote?.trim()}</Fact>
      <DecidedFacts decided={record.earlierDecision} />
    </Facts>
  );
}

interface RequestProps {
  request: TimeOffTask;
  record: RequestedTimeOff;
}

const Request = observer(function Request({ request, record }: RequestProps) {
  const text = useText<Key>();
  const { approvedDayCount, remaining = 0 } = request;
  const { isCancellation, available, secondsPerDay } = record;
  const hours = useHoursFormatter();
  return (
    <>
      {isCancellation && (
        <QelAlert
          status="WARNING"
          header="vandrel.app.time.admin.drawers.TimeOffRequestTaskDrawer.alert.title.cancel"
          text="vandrel.app.time.admin.drawers.TimeOffRequestTaskDrawer.alert.content.cancel"
        />
      )}
      {remaining < 0 && <QelAlert status="WARNING" text="vandrel.app.time.admin.tasks.low" />}
      <About request={request} record={record} />
      <Days request={request} record={record} />
      <Facts align="end">
        <Fact label="vandrel.app.time.admin.tasks.available">
          {available === undefined
            ? text('vandrel.app.time.admin.tasks.unlimited')
            : hours(available)}
        </Fact>
        <Fact
          label={
            `vandrel.app.time.admin.tasks.${isCancellation ? 'returned' : 'requested'}` satisfies Key
          }
        >
          {hours(approvedDayCount * secondsPerDay)}
        </Fact>
        {available !== undefined && (
          <Fact label="vandrel.app.time.admin.tasks.remaining" isTotal>
            {hours(remaining)}
          </Fact>
        )}
      </Facts>
      {/* If the days or the type change, the results below no longer apply. */}
      <Fragment key={`${record.PayTypeId} ${record.StartDateTime} ${record.EndDateTime}`}>
        {available !== undefined && <ProjectedBalance request={request} record={record} />}
        <OthersAway request={request} />
      </Fragment>
    </>
  );
});

/** Shows all days with one answer, or each day with its own. */
const Days = observer(function Days({ request, record: { days } }: RequestProps) {
  const text = useText<Key>();
  const dates = useDates();
  const { task, approvals, setDayApproval, toggleApprovalMode } = request;
  const dayText = ({ StartDateTime }: RequestedDay) => dates.day(StartDateTime, 'weekday') || '–';
  return (
    <div>
      {task.isByDay ? (
        <fieldset className="time-task-days">
          <legend>{text('vandrel.app.time.admin.tasks.individually.hint')}</legend>
          {days.map((day, index) => (
            <QelCheck
              key={day.TimeOffRequestDetailID}
              name={`day.${index}`}
              label={dayText(day)}
              value={approvals[index]!}
              onChange={(isApproved) => setDayApproval(day, isApproved)}
            />
          ))}
        </fieldset>
      ) : (
        <QelCardList>
          {days.map((day) => (
            <li key={day.TimeOffRequestDetailID}>{dayText(day)}</li>
          ))}
        </QelCardList>
      )}
      {days.length > 1 && (
        <QelButton
          className="time-task-mode"
          kind="tertiary"
          text={
            `vandrel.app.time.admin.tasks.${task.isByDay ? 'together' : 'individually'}` satisfies Key
          }
          autoId="task.approvalMode"
          onClick={() => void toggleApprovalMode()}
        />
      )}
    </div>
  );
});

function ProjectedBalance({ request: { projectedBalance }, record: { days } }: RequestProps) {
  const text = useText<Key>();
  const dates = useDates();
  const hours = useHoursFormatter();
  const [isAsked, setIsAsked] = useState(false);
  const label = text(
    'vandrel.app.time.admin.tasks.balanceThen',
    dates.day(days.at(-1)!.StartDateTime, 'shortWeekday'),
  );
  const ask = () => {
    setIsAsked(true);
    void projectedBalance.clearAndLoad();
  };
  if (!isAsked)
    return (
      <QelButton
        className="time-task-mode"
        kind="tertiary"
        text={label}
        autoId="task.calculate"
        onClick={ask}
      />
    );
  return (
    <QelLoad load={projectedBalance}>
      {(seconds) => (
        <Facts align="end">
          <Fact label={label}>{hours(seconds) || '–'}</Fact>
        </Facts>
      )}
    </QelLoad>
  );
}

/**
 * Shows who else is away on the same days. It loads separately, so that the user can decide without
 * waiting for it.
 */
const OthersAway = observer(function OthersAway({
  request: { othersAway },
}: Pick<RequestProps, 'request'>) {
  const text = useText<Key>();
  const dates = useDates();
  const [isOpen, setIsOpen] = useState(true);
  useEffect(() => void othersAway.clearAndLoad(), [othersAway]);
  const count = othersAway.value?.length ? ` (${othersAway.value.length})` : '';
  return (
    <QelCard
      header={`${text('vandrel.app.time.admin.tasks.others')}${count}`}
      collapsible
      open={isOpen}
      onToggle={setIsOpen}
      autoId="task.othersOff"
    >
      {isOpen && (
        <QelLoad load={othersAway}>
          {(people) =>
            people.length === 0 ? (
              <p>{text('vandrel.app.time.admin.tasks.others.none')}</p>
            ) : (
              <QelCardList>
                {people.map(
                  ({
                    UserID,
                    FirstName,
                    LastName,
                    PayTypeName,
                    StartDateTime: startDate,
                    EndDateTime: endDate,
                  }) => (
                    <li key={`${UserID} ${startDate}`}>
                      <span>{lastNameFirst(LastName, FirstName)}</span>
                      <small>
                        {[PayTypeName, dates.period({ startDate, endDate })]
                          .filter(Boolean)
                          .join(', ')}
                      </small>
                    </li>
                  ),
                )}
              </QelCardList>
            )
          }
        </QelLoad>
      )}
    </QelCard>
  );
});
