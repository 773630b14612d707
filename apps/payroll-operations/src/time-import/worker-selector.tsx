import { initials } from '@vandrel/core/person-name';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { type Option, QelOptionSelector } from '@vandrel/framework/kit/selector';
import { useText } from '@vandrel/framework/locale';
import type { ImportPreviewWorker } from '@vandrel/payroll/records';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { memo } from 'react';
import { workerField } from './hours';
import type { Key } from './texts/en';

interface WorkerSelectorProps {
  isDisabled: boolean;
  availableWorkers: readonly ImportPreviewWorker[];
  worker: ImportPreviewWorker | null;
  isWrong: boolean;
  onSelectWorker(worker: ImportPreviewWorker): void;
}

/**
 * Lets the user choose whose hours these are. It is memoized, as there may be thousands of
 * employees.
 */
export const WorkerSelector = memo(function WorkerSelector(props: WorkerSelectorProps) {
  const { isDisabled, availableWorkers, worker, isWrong, onSelectWorker } = props;
  const text = useText<Key>();
  const optionOf = (one: ImportPreviewWorker): Option => ({
    id: one.id,
    displayName: nameWithNumber(one, text),
    worker: one,
  });
  const chosenText = worker
    ? nameWithNumber(worker, text)
    : text('timeImport.workerSelector.selectorEmptyState');
  return (
    <QelOptionSelector
      name="workerId"
      header="timeImport.editEntry.worker"
      className="time-import-worker"
      disabled={isDisabled}
      options={availableWorkers.map(optionOf)}
      value={worker ? [optionOf(worker)] : []}
      empty={text('timeImport.workerSelector.noWorkersAvailable')}
      renderItem={(option) => <Person worker={option['worker']} />}
      onApply={([option]) => option && onSelectWorker(option['worker'])}
      launcher={
        <ZrtButton
          id={workerField}
          data-variant="secondary"
          disabled={isDisabled}
          aria-label={`${text('timeImport.editEntry.worker')} ${chosenText}`}
          aria-describedby={isWrong ? `${workerField}-error` : undefined}
          data-wrong={isWrong}
          data-autofocus={isWrong}
        >
          {worker ? <Person worker={worker} /> : <span>{chosenText}</span>}
          <QelIcon name="arrow-line-down" />
        </ZrtButton>
      }
    />
  );
});

type Text = (key: Key) => string;
const numberOf = ({ refNbr }: ImportPreviewWorker, text: Text) =>
  refNbr && `${text('timeImport.workerSelector.id')} ${refNbr}`;
const nameOf = ({ workerName }: ImportPreviewWorker, text: Text) =>
  workerName.trim() || text('timeImport.workerSelector.blankWorkerName');
const nameWithNumber = (worker: ImportPreviewWorker, text: Text) =>
  `${nameOf(worker, text)} ${numberOf(worker, text)}`.trim();

function Person({ worker }: { worker: ImportPreviewWorker }) {
  const text = useText<Key>();
  const [firstWord, ...otherWords] = worker.workerName.trim().split(' ');
  const number = numberOf(worker, text);
  return (
    <span className="time-import-person">
      <QelAvatar imageId={worker.photo} initials={initials(firstWord, otherWords.at(-1))} />
      <span>
        {nameOf(worker, text)} {number && <small>{number}</small>}
      </span>
    </span>
  );
}
