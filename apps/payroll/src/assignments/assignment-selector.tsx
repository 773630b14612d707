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
import { assignmentAnalytics } from './assignment-analytics';
import { type AssignmentSource, sourceByAssignmentKind } from './assignment-sources';
import type { AssignmentKind, AssignmentTarget } from './kinds';
import { type NewJobReturn, NewJobs } from './new-jobs';
import type { Key } from './texts/en';

interface ChoiceProps extends AssignmentTarget {
  kind: AssignmentKind;
  /** The button that opens the list and shows the current choice. */
  children: ReactNode;
  isOpen?: boolean;
  disabled?: boolean;
  autoId?: string;
  onChoose?(): void;
  /** Called when the list has closed, and any question after the choice is answered. */
  onClose?(): void;
}

/**
 * How long a closing layer takes to disappear, in milliseconds. Before that, the list can't open
 * again.
 */
const PAUSE = 200;

/**
 * The list in which the user assigns a row of a check, or an earning in it. Render it with the
 * check as its `key`.
 */
export const AssignmentSelector = observer(function AssignmentSelector({
  kind,
  children,
  isOpen,
  disabled,
  autoId,
  onChoose,
  onClose,
  ...place
}: ChoiceProps) {
  const id = useId();
  const element = useRef<HTMLSpanElement>(null);
  const offer: AssignmentSource = sourceByAssignmentKind[kind];
  const choices = useController(
    () =>
      new Pages(async (query) => {
        assignmentAnalytics.askForChoices(kind);
        const found = (await offer.loadOptions?.(place, query)) ?? { rows: [] };
        assignmentAnalytics.showChoices(kind, found.rows.length);
        return found;
      }),
  );
  const [first, last] =
    choices.isNew || choices.search
      ? [[], []]
      : [offer.optionsAbove?.(place) ?? [], offer.optionsBelow?.(place) ?? []];
  /** An option above the list is also in the list, which has its record. */
  const asListed = (option: Option) => ({
    ...choices.rows.find(({ id: one }) => one === option.id),
    ...option,
  });

  useEffect(() => {
    if (isOpen) openSelector(id);
  }, [id, isOpen]);
  useReturnOfNewJob(kind === 'job', element, () => openSelector(id));

  const choose = async (options: readonly Option[]) => {
    // The list opens again after the job was created, and offers it.
    if (options[0]?.id === ':add') return inject(NewJobs).add(place, element.current);
    if (options[0]?.id === ':view') {
      assignmentAnalytics.openSpread(place.check, kind, options[0].displayName);
      onClose?.();
      return inject(PayrollDrawerHelper).openAutoDistributionDrawer({
        selectedCheck: place.check,
        fromDrawer: false,
        isGrid: true,
      });
    }
    if (options[0]?.id === ':alone')
      assignmentAnalytics.endSpread(place.check, kind, options[0].displayName ?? '');
    if (await offer.choose(place, options)) {
      if (kind === 'amount' && place.line?.kind === 'deduction')
        assignmentAnalytics.chooseDeductionAmount(options[0]?.displayName ?? '', place);
      else assignmentAnalytics.chooseAssignment(kind);
      onChoose?.();
    }
    onClose?.();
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
        value={offer.chosenOptions(place)}
        canSearch={offer.isSearched ?? false}
        childPagesOf={(above) =>
          new Pages((query) => offer.loadOptions!(place, { ...query, above }))
        }
        onUse={(step) => assignmentAnalytics.useChoices(kind, step)}
        onApply={(options) => void choose(options)}
        onCancel={onClose}
      />
    </span>
  );
});

/**
 * After the user has added a job from this list, the list opens again with the focus where it was.
 */
function useReturnOfNewJob(
  isOn: boolean,
  element: { readonly current: Element | null },
  reopen: () => void,
) {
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
