import { useController } from '@vandrel/framework/controller';
import { EventingService } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { type Option, openSelector, QelProgressiveSelector } from '@vandrel/framework/kit/selector';
import { useText } from '@vandrel/framework/locale';
import { uniqBy } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useEffect, useId, useRef } from 'react';
import { PayrollAnalytics } from '../services/payroll-analytics';
import { PayrollDrawerHelper } from '../services/payroll-drawer-helper';
import { Choices } from './choices';
import type { ChoiceKind, ChoicePlace } from './kinds';
import { type NewJobReturn, NewJobs } from './new-jobs';
import { type Offer, offers } from './offers';
import type { Key } from './texts/en';

interface ChoiceProps extends ChoicePlace {
  kind: ChoiceKind;
  /** What opens it, and shows the choice. */
  children: ReactNode;
  /** It opens by itself. */
  isOpen?: boolean;
  disabled?: boolean;
  autoId?: string;
  onChosen?(): void;
  /** After what a choice leads to, such as a question. */
  onClosed?(): void;
}

const nothing = async () => ({ options: [], isLast: true });
/** What covers the list has to be gone before it can open again, in milliseconds. */
const PAUSE = 200;

/** The list from which a row of a check, or an earning in it, gets what it is assigned to. Draw it with the check as its key. */
export const Choice = observer(function Choice({ kind, children, isOpen, disabled, autoId, onChosen, onClosed, ...place }: ChoiceProps) {
  const text = useText<Key>();
  const id = useId();
  const element = useRef<HTMLSpanElement>(null);
  const offer: Offer = offers[kind];
  const choices = useController(() => new Choices((wanted) => (offer.ask ?? nothing)(place, wanted), offer.errorDisplayId));
  const analytics = inject(PayrollAnalytics);
  const { shown, isLoading, isSearching } = choices;
  const isThere = !offer.ask || shown.page >= 0;
  const first = isThere && !shown.isFound ? (offer.first?.(place) ?? []) : [];

  useEffect(() => {
    if (isOpen) openSelector(id);
  }, [id, isOpen]);
  useReturnOfNewJob(kind === 'job', element, () => openSelector(id));

  const choose = async (options: readonly Option[]) => {
    // It opens again, with the new job.
    if (options[0]?.id === ':add') return inject(NewJobs).add(place, element.current);
    if (options[0]?.id === ':view') {
      analytics.trackViewAutoDistribution(place.check, kind);
      onClosed?.();
      return inject(PayrollDrawerHelper).openAutoDistributionDrawer({ selectedCheck: place.check, fromDrawer: false, isGrid: true });
    }
    if (options[0]?.id === ':alone') analytics.trackDisableAutoDistribution(place.check, kind);
    if (await offer.choose(place, options)) {
      if (kind === 'amount' && place.line?.kind === 'deduction') analytics.chooseDeductionAmount(options[0]?.displayName ?? '', place);
      else analytics.chooseAssignment(kind);
      onChosen?.();
    }
    onClosed?.();
  };
  const report =
    <A extends unknown[]>(name: 'searchChoices' | 'loadMoreChoices' | 'expandChoice', work: (...args: A) => unknown) =>
    (...args: A) => {
      analytics[name](kind);
      return work(...args);
    };
  return (
    <span ref={element} className="payroll-choice" data-selectorid={id}>
      <QelProgressiveSelector
        id={id}
        autoId={autoId}
        header={text(`payroll.charge.${kind}`)}
        launcher={children}
        disabled={disabled}
        multiple={offer.isMultiple}
        options={uniqBy([...first, ...shown.options], ({ id: one }) => one)}
        value={offer.chosen(place)}
        loading={isLoading}
        hasMore={!shown.isLast}
        errorDisplayId={offer.ask && offer.errorDisplayId}
        search={
          offer.isSearched ? { searching: isSearching, onSearch: report('searchChoices', choices.find), onClear: choices.clear } : undefined
        }
        onOpen={() => {
          analytics.openChoices(kind);
          void choices.open();
        }}
        onLoadMore={report('loadMoreChoices', choices.more)}
        onExpand={report('expandChoice', choices.expand)}
        onApply={(options) => void choose(options)}
        onCancel={onClosed}
      />
    </span>
  );
});

/** Whoever has added a job from here goes on choosing where they were. */
function useReturnOfNewJob(isOn: boolean, element: { readonly current: Element | null }, reopen: () => void) {
  const again = useRef(reopen);
  again.current = reopen;
  useEffect(() => {
    if (!isOn) return;
    return inject(EventingService).subscribe<NewJobReturn | undefined>('ADD_NEW_JOB_EVENT', ({ payload }) => {
      const from = payload?.jobSelectorElement;
      if (from && from === element.current) setTimeout(() => again.current(), PAUSE);
    });
  }, [isOn, element]);
}
