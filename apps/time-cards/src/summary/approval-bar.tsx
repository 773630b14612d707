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

const own = 'vandrel.app.time.cards.approval';
const ids = 'vandrel.app.time.timecardsummary.batchapproval';

/** The way into approving, and out of it. */
export const ApprovalSwitch = observer(function ApprovalSwitch({ controller }: { controller: SummaryController }) {
  const { approval, approver, list } = controller;
  if (approval.isOn)
    return (
      <QelButton text={`${own}.leave`} autoId={`${ids}.leave`} waiting={approval.submitting.isRunning} onClick={onePress(approval.leave)} />
    );
  // In its place from the start: it would push the list down when the answer comes.
  if (!approver.canApprove && approver.role.state !== 'loading') return null;
  return (
    <QelButton
      kind="primary"
      text={`${own}.begin`}
      autoId={`${ids}.begin`}
      disabled={!approver.canApprove || list.isNew}
      onClick={onePress(approval.begin)}
    />
  );
});

/** What came of the last approval, and what is left to do. */
export const ApprovalNotes = observer(function ApprovalNotes({ controller }: { controller: SummaryController }) {
  const text = useText<Key>();
  const { approval, approver, host } = controller;
  const { changed, refused, incomplete, failure } = approval;
  const place = useRef<HTMLDivElement>(null);
  const hasNews = failure !== '' || refused.length + changed.length + incomplete > 0;
  const isLoaded = controller.list.state === 'loaded';
  // The button stands at the foot of a long list: nobody may press it again without having read this. While the list loads anew it is
  // short, and then pushes away whatever is in sight.
  useEffect(() => {
    if (hasNews && isLoaded) place.current?.scrollIntoView({ block: 'nearest' });
  }, [hasNews, isLoaded]);
  return (
    <div ref={place} className="time-cards-notes">
      {approval.isOn && !approval.isOver && <p className="time-cards-note">{text(`${own}.choose`)}</p>}
      {approver.canOnlyView && <p className="time-cards-note">{text('vandrel.app.time.cards.reader')}</p>}
      {approver.role.state === 'failed' && (
        <QelAlert status="WARNING" text="vandrel.app.time.cards.roleFailed">
          <QelButton kind="tertiary" text="qel.core.label.retry" onClick={() => void approver.role.again()} />
        </QelAlert>
      )}
      {failure && <QelAlert status="ERROR" text={failure} autoId={`${ids}.failed`} />}
      {refused.length > 0 && (
        <QelAlert status="ERROR" header={`${own}.refused`} autoId={`${ids}.refused`}>
          <People people={refused} />
        </QelAlert>
      )}
      {incomplete > 0 && (
        <QelAlert status="WARNING" text={text(`${own}.incomplete`, incomplete)} autoId={`${ids}.incomplete`}>
          <QelButton
            kind="tertiary"
            text="vandrel.app.time.cards.alert.show"
            onClick={() => {
              approval.forget();
              controller.showAlert('missing');
            }}
          />
        </QelAlert>
      )}
      {changed.length > 0 && (
        <QelAlert status="WARNING" header={`${own}.changed`} text={`${own}.changedText`} autoId={`${ids}.changed`}>
          <People people={changed} preference={host.preference} />
        </QelAlert>
      )}
    </div>
  );
});

/** With their paid hours, where somebody has to look at them again. */
function People({ people, preference }: { people: readonly SummaryEmployee[]; preference?: TimePreference }) {
  const text = useText<Key>();
  return (
    <ul className="time-cards-people">
      {people.map((person) => {
        const name = nameWithNumber(person);
        const hours = preference && displayDuration(person.SumShiftTotalPaidSecs, preference);
        return <li key={person.UserID}>{hours ? text(`${own}.changedHours`, name, hours) : name}</li>;
      })}
    </ul>
  );
}

/** What can be done with those who are ticked. */
export const ApprovalActions = observer(function ApprovalActions({ controller }: { controller: SummaryController }) {
  const text = useText<Key>();
  const { approval, tickingAll, list } = controller;
  const isCounted = controller.isCounted.get();
  const exceptions = approval.withExceptions.length;
  const approve = useRef<HTMLElementTagNameMap['zrt-button']>(null);
  // The button that was pressed goes, and all of them with the last tick.
  const focusList = () => document.querySelector<HTMLElement>('.time-cards .qel-list')?.focus({ preventScroll: true });
  const leaveOut = () => {
    if (exceptions < list.selected.length) approve.current?.focus();
    else focusList();
    approval.leaveOutExceptions();
  };
  const submit = async () => {
    await approval.submitting.run();
    if (document.activeElement === document.body) focusList();
  };
  return (
    <>
      {list.pages > 1 && (!isCounted || list.selected.length < list.total) && (
        <QelButton
          kind="tertiary"
          size="small"
          text={isCounted ? text(`${own}.all`, list.total) : `${own}.everybody`}
          autoId={`${ids}.all`}
          loading={tickingAll.isRunning}
          waiting={approval.submitting.isRunning}
          onClick={() => void tickingAll.run()}
        />
      )}
      {exceptions > 0 && (
        <QelButton
          kind="tertiary"
          size="small"
          text={text(`${own}.leaveOut`, exceptions)}
          autoId={`${ids}.leaveOut`}
          waiting={approval.submitting.isRunning || tickingAll.isRunning}
          onClick={leaveOut}
        />
      )}
      <QelButton
        ref={approve}
        kind="primary"
        text={text(`${own}.submit`, list.selected.length)}
        autoId={`${ids}.submit`}
        loading={approval.submitting.isRunning}
        waiting={tickingAll.isRunning}
        onClick={onePress(submit)}
      />
    </>
  );
});
