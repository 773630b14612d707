import { onePress } from '@vandrel/framework/double-click-guard';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { useText } from '@vandrel/framework/locale';
import { displayDuration } from '@vandrel/time/clock';
import type { SummaryEmployee } from '@vandrel/time/operations';
import { nameWithNumber, type TimePreference } from '@vandrel/time/records';
import { observer } from 'mobx-react-lite';
import { useEffect, useRef } from 'react';
import type { SummaryController } from './summary-controller';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.cards.approval';
const testIdPrefix = 'vandrel.app.time.timecardsummary.batchapproval';

export const ApprovalSwitch = observer(function ApprovalSwitch({
  controller,
}: {
  controller: SummaryController;
}) {
  const { approval, approver, list } = controller;
  if (approval.isOn)
    return (
      <QelButton
        text={`${textPrefix}.leave`}
        autoId={`${testIdPrefix}.leave`}
        waiting={approval.submitting.isRunning}
        onClick={onePress(approval.leave)}
      />
    );
  // The button is shown while the role is loading. If it appeared later, it would push the list
  // down.
  if (!approver.canApprove && approver.role.state !== 'loading') return null;
  return (
    <QelButton
      kind="primary"
      text={`${textPrefix}.begin`}
      autoId={`${testIdPrefix}.begin`}
      disabled={!approver.canApprove || list.isNew}
      onClick={onePress(approval.begin)}
    />
  );
});

/** Shows the result of the last approval, and what is left to do. */
export const ApprovalNotes = observer(function ApprovalNotes({
  controller,
}: {
  controller: SummaryController;
}) {
  const text = useText<Key>();
  const { approval, approver, host } = controller;
  const { changedPeople, refusedPeople, incompleteCount, failure } = approval;
  const notes = useRef<HTMLDivElement>(null);
  const hasNews =
    failure !== '' || refusedPeople.length + changedPeople.length + incompleteCount > 0;
  const isLoaded = controller.list.state === 'loaded';
  // Scrolls to the result, because the button is at the bottom of a long list and the user must
  // read this before pressing it again. It waits for the list, which would push the result out of
  // sight when it loads.
  useEffect(() => {
    if (hasNews && isLoaded) notes.current?.scrollIntoView({ block: 'nearest' });
  }, [hasNews, isLoaded]);
  return (
    <div ref={notes} className="time-cards-notes">
      {approval.isOn && !approval.isAllApproved && (
        <p className="time-cards-note">{text(`${textPrefix}.choose`)}</p>
      )}
      {approver.canOnlyView && (
        <p className="time-cards-note">{text('vandrel.app.time.cards.reader')}</p>
      )}
      {approver.role.state === 'failed' && (
        <QelAlert status="WARNING" text="vandrel.app.time.cards.roleFailed">
          <QelButton
            kind="tertiary"
            text="qel.core.label.retry"
            onClick={() => void approver.role.reload()}
          />
        </QelAlert>
      )}
      {failure && <QelAlert status="ERROR" text={failure} autoId={`${testIdPrefix}.failed`} />}
      {refusedPeople.length > 0 && (
        <QelAlert
          status="ERROR"
          header={`${textPrefix}.refused`}
          autoId={`${testIdPrefix}.refused`}
        >
          <People people={refusedPeople} />
        </QelAlert>
      )}
      {incompleteCount > 0 && (
        <QelAlert
          status="WARNING"
          text={text(`${textPrefix}.incomplete`, incompleteCount)}
          autoId={`${testIdPrefix}.incomplete`}
        >
          <QelButton
            kind="tertiary"
            text="vandrel.app.time.cards.alert.show"
            onClick={() => {
              approval.clearResults();
              controller.showAlert('missing');
            }}
          />
        </QelAlert>
      )}
      {changedPeople.length > 0 && (
        <QelAlert
          status="WARNING"
          header={`${textPrefix}.changed`}
          text={`${textPrefix}.changedText`}
          autoId={`${testIdPrefix}.changed`}
        >
          <People people={changedPeople} preference={host.preference} />
        </QelAlert>
      )}
    </div>
  );
});

/** Lists employees whose cards have to be reviewed again, with their paid hours. */
function People({
  people,
  preference,
}: {
  people: readonly SummaryEmployee[];
  preference?: TimePreference;
}) {
  const text = useText<Key>();
  return (
    <ul className="time-cards-people">
      {people.map((person) => {
        const name = nameWithNumber(person);
        const hours = preference && displayDuration(person.SumShiftTotalPaidSecs, preference);
        return (
          <li key={person.UserID}>
            {hours ? text(`${textPrefix}.changedHours`, name, hours) : name}
          </li>
        );
      })}
    </ul>
  );
}

/** The buttons for the selected employees. */
export const ApprovalActions = observer(function ApprovalActions({
  controller,
}: {
  controller: SummaryController;
}) {
  const text = useText<Key>();
  const { approval, tickingAll, list } = controller;
  const isCounted = controller.hasTotalCount.get();
  const exceptionCount = approval.withExceptions.length;
  const approveButton = useRef<HTMLElementTagNameMap['zrt-button']>(null);
  // The pressed button disappears, so the list gets the focus.
  const focusList = () =>
    document.querySelector<HTMLElement>('.time-cards .qel-list')?.focus({ preventScroll: true });
  const leaveOut = () => {
    if (exceptionCount < list.selected.length) approveButton.current?.focus();
    else focusList();
    approval.leaveOutExceptions();
  };
  const submit = async () => {
    await approval.submitting.run();
    if (document.activeElement === document.body) focusList();
  };
  const areAllSelected = isCounted && list.selected.length >= list.total;
  return (
    <>
      {list.pages > 1 && !areAllSelected && (
        <QelButton
          kind="tertiary"
          size="small"
          text={isCounted ? text(`${textPrefix}.all`, list.total) : `${textPrefix}.everybody`}
          autoId={`${testIdPrefix}.all`}
          loading={tickingAll.isRunning}
          waiting={approval.submitting.isRunning}
          onClick={() => void tickingAll.run()}
        />
      )}
      {exceptionCount > 0 && (
        <QelButton
          kind="tertiary"
          size="small"
          text={text(`${textPrefix}.leaveOut`, exceptionCount)}
          autoId={`${testIdPrefix}.leaveOut`}
          waiting={approval.submitting.isRunning || tickingAll.isRunning}
          onClick={leaveOut}
        />
      )}
      <QelButton
        ref={approveButton}
        kind="primary"
        text={text(`${textPrefix}.submit`, list.selected.length)}
        autoId={`${testIdPrefix}.submit`}
        loading={approval.submitting.isRunning}
        waiting={tickingAll.isRunning}
        onClick={onePress(submit)}
      />
    </>
  );
});
