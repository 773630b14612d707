import { useDoubleClickGuard } from '@vandrel/framework/double-click-guard';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import type { InsightWorker } from '@vandrel/payroll/records';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useId, useLayoutEffect, useRef } from 'react';
import { nameOf } from './insight-groups';
import type { IssueQueue } from './issue-queue';
import type { Key } from './texts/en';

interface Item {
  readonly id: string;
  readonly worker: InsightWorker;
}
interface IssueQueueCardsProps<I extends Item, S extends string> {
  queue: IssueQueue<I, S>;
  statusText(status: S): Key;
  /**
   * Draws the form that settles an item. It is drawn only when its card opens, so that hundreds of
   * cards stay fast.
   */
  children(item: I): ReactNode;
}

/** Shows a card for each open item, and below them the items that are done. */
export const IssueQueueCards = observer(function IssueQueueCards<I extends Item, S extends string>(
  props: IssueQueueCardsProps<I, S>,
) {
  const { queue, statusText, children } = props;
  // The next card moves under the pointer. Without this guard, a double click would also settle
  // that one.
  useDoubleClickGuard(() => queue.pending);
  return (
    <div className="health-cards">
      {queue.pending.map((item) => (
        <SettleCard key={item.id} item={item} queue={queue}>
          {children}
        </SettleCard>
      ))}
      {queue.done.map(({ item, status }) => (
        <div key={item.id} className="health-card health-card-done">
          <QelIcon name="notification-checked" />
          <strong>{nameOf(item.worker)}</strong>
          <QelStatusIndicator statusType="SUCCESS" text={statusText(status)} />
        </div>
      ))}
    </div>
  );
}) as <I extends Item, S extends string>(props: IssueQueueCardsProps<I, S>) => ReactNode;

interface CardProps {
  item: Item;
  queue: IssueQueue<any, any>;
  children(item: any): ReactNode;
}

const SettleCard = observer(function SettleCard({ item, queue, children }: CardProps) {
  const id = useId();
  const isOpen = queue.openId === item.id;
  // A card that was opened stays drawn, so that typed text isn't lost when another card opens.
  const hasOpened = useRef(false);
  hasOpened.current ||= isOpen;
  const canCollapse = queue.items.length > 1;
  const { worker } = item;
  const nameAndJob = (
    <>
      <strong>{nameOf(worker)}</strong> <small>{worker.job}</small>
    </>
  );
  return (
    <section className="health-card" aria-labelledby={`${id}-name`}>
      <h2 id={`${id}-name`}>
        {canCollapse ? (
          <button
            type="button"
            aria-expanded={isOpen}
            aria-controls={isOpen ? id : undefined}
            onClick={() => queue.toggle(item.id, !isOpen)}
          >
            <span>{nameAndJob}</span>
            <QelIcon name={isOpen ? 'arrow-line-up' : 'arrow-line-down'} />
          </button>
        ) : (
          <span>{nameAndJob}</span>
        )}
      </h2>
      {hasOpened.current && (
        <CardContent id={id} isOpen={isOpen} takesFocus={isOpen && queue.takesFocus}>
          {children(item)}
        </CardContent>
      )}
    </section>
  );
});

interface CardContentProps {
  id: string;
  isOpen: boolean;
  takesFocus: boolean;
  children: ReactNode;
}

function CardContent({ id, isOpen, takesFocus, children }: CardContentProps) {
  const place = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    if (!takesFocus) return;
    // The field can get the focus only after its web component is drawn.
    const frame = requestAnimationFrame(() =>
      (place.current?.querySelector('input') ?? place.current)?.focus(),
    );
    return () => cancelAnimationFrame(frame);
  }, [takesFocus]);
  return (
    <div id={id} ref={place} tabIndex={-1} className="health-card-content" hidden={!isOpen}>
      {children}
    </div>
  );
}
