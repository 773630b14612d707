import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { useText } from '@vandrel/framework/locale';
import { openPerson } from '@vandrel/people/drawers';
import { initialsOf, nameOf } from '@vandrel/people/person';
import { observer } from 'mobx-react-lite';
import { createContext, useContext } from 'react';
import { noValueText } from '../person/no-value-text';
import type { Key } from '../texts/en';
import type { OnboardingWorkerRow } from './onboarding-tracker-controller';

interface CellProps {
  row: OnboardingWorkerRow;
}

/** Returns the test id of a row, which depends on its position on the page. */
export const RowIdContext = createContext<(row: OnboardingWorkerRow) => string>(() => '');

export const WorkerName = observer(function WorkerName({ row }: CellProps) {
  const text = useText<Key>();
  const id = useContext(RowIdContext)(row);
  const { worker, companyName, clientId } = row;
  const names = worker.partyName ?? {};
  return (
    <span className="people-name">
      <QelAvatar initials={initialsOf(names)} size="small" autoId={`${id}.avatar`} />
      <span>
        {nameOf(names, { order: 'last' })}
        {(worker.id || companyName) && (
          <small>
            {worker.id && text('people.onboarding.id', worker.id)}
            {worker.id && companyName && ' · '}
            {companyName && (
              <>
                <span data-testid={`${id}.companyName`}>{companyName}</span>{' '}
                <span data-testid={`${id}.clientId`}>{clientId}</span>
              </>
            )}
          </small>
        )}
      </span>
    </span>
  );
});

export function HireDate({ row: { worker } }: CellProps) {
  const dates = useDates();
  return worker.hireDate ? dates.day(worker.hireDate) : noValueText;
}

const indicators: Partial<Record<NonNullable<OnboardingWorkerRow['workerType']>, Key>> = {
  PEO: 'people.onboarding.online',
  PAPER_ONBOARDING: 'people.onboarding.onPaper',
};

export function Progress({ row: { onboardingStatus = {}, workerType } }: CellProps) {
  const text = useText<Key>();
  const { completed = 0, total = 0 } = onboardingStatus.progress ?? {};
  if (onboardingStatus.complete)
    return <QelStatusIndicator statusType="SUCCESS" text="people.onboarding.complete" />;
  const indicator = workerType && indicators[workerType];
  return (
    <span className="people-tasks-done">
      {total > 0
        ? text('people.onboarding.tasks', completed, total)
        : text('people.onboarding.noTasks')}
      {indicator && total > 0 && <small>{text(indicator)}</small>}
    </span>
  );
}

export function Review({ row: { worker, clientId } }: CellProps) {
  const text = useText<Key>();
  const { caid: ssoCaid, weid, partyName } = worker;
  const open = () =>
    void openPerson({ clientId, ssoCaid, weid, hideHeaderNavigation: true }, 'onboarding');
  return (
    <QelButton kind="tertiary" size="small" className="people-review" onClick={open}>
      {text('people.onboarding.review')}
      <span className="sr-only"> {nameOf(partyName ?? {})}</span>
    </QelButton>
  );
}
