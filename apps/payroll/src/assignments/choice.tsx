import { useController } from '@vandrel/framework/controller';
import { onEvent } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { QelProgressiveSelector } from '@vandrel/framework/kit/progressive-selector';
import { type Option, openSelector } from '@vandrel/framework/kit/selector';
import { Pages } from '@vandrel/framework/pages';
import { uniqBy } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useEffect, useId, useRef } from 'react';
import { PayrollDrawerHelper } from '../services/payroll-drawer-helper';
import { assignmentReports } from './assignment-analytics';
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

/** What covers the list has to be gone before it can open again, in milliseconds. */
const PAUSE = 200;

/** The list from which a row of a check, or an earning in it, gets what it is assigned to. Draw it with the check as its key. */
export const Choice = observer(function Choice({ kind, children, isOpen, disabled, autoId, onChosen, onClosed, ...place }: ChoiceProps) {
  const id = useId();
  const element = useRef<HTMLSpanElement>(null);
  const offer: Offer = offers[kind];
  const choices = useController(
    () =>
      new Pages(async (query) => {
        assignmentReports.askForChoices(kind);
        const found = (await offer.ask?.(place, query)) ?? { rows: [] };
        assignmentReports.showChoices(kind, found.rows.length);
        return found;
      }),
  );
  const [first, last] = choices.isNew || choices.search ? [[], []] : [offer.first?.(place) ?? [], offer.last?.(place) ?? []];
  /** What stands above the list holds what it does within it. */
  const asListed = (option: Option) => ({ ...choices.rows.find(({ id: one }) => one === option.id), ...option });

  useEffect(() => {
    if (isOpen) openSelector(id);
  }, [id, isOpen]);
  useReturnOfNewJob(kind === 'job', element, () => openSelector(id));

  const choose = async (options: readonly Option[]) => {
    // It opens again, with the new job.
    if (options[0]?.id === ':add') return inject(NewJobs).add(place, element.current);
    if (options[0]?.id === ':view') {
      assignmentReports.openSpread(place.check, kind, options[0].displayName);
      onClosed?.();
      return inject(PayrollDrawerHelper).openAutoDistributionDrawer({ selectedCheck: place.check, fromDrawer: false, isGrid: true });
    }
    if (options[0]?.id === ':alone') assignmentReports.endSpread(place.check, kind, options[0].displayName ?? '');
    if (await offer.choose(place, options)) {
      if (kind === 'amount' && place.line?.kind === 'deduction')
        assignmentReports.chooseDeductionAmount(options[0]?.displayName ?? '', place);
      else assignmentReports.chooseAssignment(kind);
      onChosen?.();
    }
    onClosed?.();
  };
  return (
    <span ref={element} className="payroll-choice" data-selectorid={id}>
      <QelProgressiveSelector
        id={id}
        autoId={autoId}
        header={`payroll.charge.${kind}` satisfies Key}
        launcher={children}
        disabled={disabled}
        multiple={offer.isMultiple}
        pages={choices}
        options={uniqBy([...first.map(asListed), ...choices.rows, ...last], ({ id: one }) => one)}
        value={offer.chosen(place)}
        canSearch={offer.isSearched ?? false}
        below={(above) => new Pages((query) => offer.ask!(place, { ...query, above }))}
        onUse={(step) => assignmentReports.useChoices(kind, step)}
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
    return onEvent<NewJobReturn | undefined>('ADD_NEW_JOB_EVENT', (back) => {
      const from = back?.jobSelectorElement;
      if (from && from === element.current) setTimeout(() => again.current(), PAUSE);
    });
  }, [isOn, element]);
}
