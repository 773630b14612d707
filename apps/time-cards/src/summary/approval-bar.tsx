import { lastNameFirst } from '@vandrel/core/person-name';
import { inject } from '@vandrel/framework/injector';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { useText } from '@vandrel/framework/locale';
import { ToastFactory } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { displayDuration } from '@vandrel/time/clock';
import { observer } from 'mobx-react-lite';
import { type MouseEvent, useEffect, useRef, useState } from 'react';
import type { SummaryController } from './summary-controller';
import type { Key } from './texts/en';

const own = 'vandrel.app.time.cards.approval';
const ids = 'vandrel.app.time.timecardsummary.batchapproval';

/** The way into approving, and out of it. */
export const ApprovalSwitch = observer(function ApprovalSwitch({ controller }: { controller: SummaryController }) {
  const { approval, mayApprove, role, list } = controller;
  // One button takes the other's place: the end of a double click would lead straight back.
  const once = (action: () => void) => (event: MouseEvent) => event.detail < 2 && action();
  if (approval.isOn)
    return (
      <QelButton
        text={`${own}.leave` satisfies Key}
        autoId={`${ids}.leave`}
        waiting={approval.isSubmitting}
        onClick={once(approval.leave)}
      />
    );
  // In its place from the start: it would push the list down when the answer comes.
  if (!mayApprove && role.state !== 'loading') return null;
  return (
    <QelButton
      kind="primary"
      text={`${own}.begin` satisfies Key}
      autoId={`${ids}.begin`}
      disabled={!mayApprove || list.isNew}
      onClick={once(approval.begin)}
    />
  );
});

/** What came of the last approval, and what is left to do. */
export const ApprovalNotes = observer(function ApprovalNotes({ controller }: { controller: SummaryController }) {
  const text = useText<Key>();
  const { approval, isReader, role, host } = controller;
  const { refused, hasFailed } = approval;
  const place = useRef<HTMLDivElement>(null);
  const hasNews = hasFailed || refused.length > 0;
  // The button stands at the foot of a long list: nobody may press it again without having read this.
  useEffect(() => {
    if (hasNews) place.current?.scrollIntoView({ block: 'nearest' });
  }, [hasNews]);
  return (
    <div ref={place} className="time-cards-notes">
      {isReader && <p className="time-cards-note">{text('vandrel.app.time.cards.reader')}</p>}
      {role.state === 'failed' && (
        <QelAlert status="WARNING" text={'vandrel.app.time.cards.roleFailed' satisfies Key}>
          <QelButton kind="tertiary" text="qel.core.label.retry" onClick={() => void role.again()} />
        </QelAlert>
      )}
      {hasFailed && <QelAlert status="ERROR" text={`${own}.failed` satisfies Key} autoId={`${ids}.failed`} />}
      {refused.length > 0 && (
        <QelAlert
          status="WARNING"
          header={`${own}.refused` satisfies Key}
          text={`${own}.refusedText` satisfies Key}
          autoId={`${ids}.refused`}
        >
          <ul className="time-cards-refused">
            {refused.map((one) => (
              <li key={one.UserID}>
                {text(
                  `${own}.refusedHours`,
                  lastNameFirst(one.LastName, one.FirstName),
                  displayDuration(one.SumShiftTotalPaidSecs, host.preference),
                )}
              </li>
            ))}
          </ul>
        </QelAlert>
      )}
    </div>
  );
});

/** What can be done with those who are ticked. */
export const ApprovalActions = observer(function ApprovalActions({ controller }: { controller: SummaryController }) {
  const text = useText<Key>();
  const [isTicking, setIsTicking] = useState(false);
  const { approval, list } = controller;
  const submit = async ({ detail }: MouseEvent) => {
    // The end of a double click is no second press: it would approve what has changed, unseen.
    if (isTicking || detail > 1) return;
    await approval.submit();
    // The button that was pressed goes with the last tick.
    if (document.activeElement === document.body) document.querySelector<HTMLElement>('.time-cards')?.focus({ preventScroll: true });
  };
  const tickAll = async () => {
    if (isTicking) return;
    setIsTicking(true);
    await controller.tickAll().catch((error) => {
      Tracker.errors.log(error);
      return inject(ToastFactory).showSimpleToast(`${own}.allFailed` satisfies Key);
    });
    setIsTicking(false);
  };
  return (
    <>
      {list.pages > 1 && list.selected.length < list.total && (
        <QelButton
          kind="tertiary"
          size="small"
          text={text(`${own}.all`, list.total)}
          autoId={`${ids}.all`}
          loading={isTicking}
          waiting={approval.isSubmitting}
          onClick={() => void tickAll()}
        />
      )}
      <QelButton
        kind="primary"
        text={text(`${own}.submit`, list.selected.length)}
        autoId={`${ids}.submit`}
        loading={approval.isSubmitting}
        waiting={isTicking}
        onClick={(event) => void submit(event)}
      />
    </>
  );
});
