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

interface SelectorProps extends AssignmentTarget {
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
const CLOSING_TIME = 200;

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
  ...target
}: SelectorProps) {
  const id = useId();
  const element = useRef<HTMLSpanElement>(null);
  const source: AssignmentSource = sourceByAssignmentKind[kind];
  const pages = useController(
    () =>
      new Pages(async (query) => {
        assignmentAnalytics.askForChoices(kind);
        const page = (await source.loadOptions?.(target, query)) ?? { rows: [] };
        assignmentAnalytics.showChoices(kind, page.rows.length);
        return page;
      }),
  );
  const hasFixedOptions = !pages.isNew && !pages.search;
  const optionsAbove = (hasFixedOptions && source.optionsAbove?.(target)) || [];
  const optionsBelow = (hasFixedOptions && source.optionsBelow?.(target)) || [];
  /** An option above the list may also be in the list, which then has its record. */
  const withListedRecord = (option: Option) => ({
    ...pages.rows.find(({ id: listedId }) => listedId === option.id),
    ...option,
  });
  const options = [...optionsAbove.map(withListedRecord), ...pages.rows, ...optionsBelow];

  useEffect(() => {
    if (isOpen) openSelector(id);
  }, [id, isOpen]);
  useReturnOfNewJob(kind === 'job', element, () => openSelector(id));

  const trackChoice = (option: Option | undefined) => {
    if (kind === 'amount' && target.line?.kind === 'deduction')
      assignmentAnalytics.chooseDeductionAmount(option?.displayName ?? '', target);
    else assignmentAnalytics.chooseAssignment(kind);
  };
  const choose = async (chosen: readonly Option[]) => {
    const [option] = chosen;
    // The list opens again after the job was created, and offers it.
    if (option?.id === ':add') return inject(NewJobs).add(target, element.current);
    if (option?.id === ':view') {
      assignmentAnalytics.openDistribution(target.check, kind, option.displayName);
      onClose?.();
      return inject(PayrollDrawerHelper).openAutoDistributionDrawer({
        selectedCheck: target.check,
        fromDrawer: false,
        isGrid: true,
      });
    }
    if (option?.id === ':alone')
      assignmentAnalytics.endDistribution(target.check, kind, option.displayName ?? '');
    const isChanged = await source.choose(target, chosen);
    if (isChanged) {
      trackChoice(option);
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
        multiple={source.isMultiple}
        pages={pages}
        options={uniqBy(options, (option) => option.id)}
        value={source.chosenOptions(target)}
        canSearch={source.isSearched ?? false}
        childPagesOf={(above) =>
          new Pages((query) => source.loadOptions!(target, { ...query, above }))
        }
        onUse={(step) => assignmentAnalytics.useChoices(kind, step)}
        onApply={(chosen) => void choose(chosen)}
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
  const latestReopen = useRef(reopen);
  latestReopen.current = reopen;
  useEffect(() => {
    if (!isOn) return;
    return onEvent<NewJobReturn | undefined>('ADD_NEW_JOB_EVENT', (result) => {
      const selectorElement = result?.jobSelectorElement;
      if (selectorElement && selectorElement === element.current)
        setTimeout(() => latestReopen.current(), CLOSING_TIME);
    });
  }, [isOn, element]);
}
