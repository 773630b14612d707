import { initials } from '@vandrel/core/person-name';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import type { PreviewWorker } from '@vandrel/payroll/records';
import { setValueAndFireChange } from '@vandrel/zarnet/component-utils';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtMenu } from '@vandrel/zarnet/react/menu';
import { ZrtMenuitem } from '@vandrel/zarnet/react/menuitem';
import { ZrtPopup } from '@vandrel/zarnet/react/popup';
import { type CSSProperties, type MouseEvent, memo, useRef, useState } from 'react';
import { workerField } from './hours';
import type { Key } from './texts/en';

interface WorkerSelectorProps {
  isDisabled: boolean;
  availableWorkers: readonly PreviewWorker[];
  worker: PreviewWorker | null;
  isWrong: boolean;
  onSelectWorker(event: MouseEvent, worker: PreviewWorker, index: number): void;
}

/** Whose hours they are. */
export const WorkerSelector = memo(function WorkerSelector(props: WorkerSelectorProps) {
  const { isDisabled, availableWorkers, worker, isWrong, onSelectWorker } = props;
  const text = useText<Key>();
  const trigger = useRef<HTMLElementTagNameMap['zrt-button']>(null);
  const field = useRef<HTMLInputElement>(null);
  const [width, setWidth] = useState<number>();
  const chosen = worker ? nameOf(worker, text) : text('timeImport.workerSelector.selectorEmptyState');
  // There may be hundreds: they are drawn for whoever is about to look.
  const measure = () => setWidth(trigger.current?.offsetWidth);
  const select: WorkerSelectorProps['onSelectWorker'] = (event, chosen, index) => {
    setValueAndFireChange(field.current!, chosen.id);
    onSelectWorker(event, chosen, index);
  };
  return (
    <>
      <input ref={field} type="hidden" name="workerId" defaultValue={worker?.id ?? ''} />
      <ZrtPopup activation="menu">
        <ZrtButton
          ref={trigger}
          slot="trigger"
          id={workerField}
          className="time-import-worker"
          data-variant="secondary"
          disabled={isDisabled}
          onFocus={measure}
          onPointerDown={measure}
          aria-label={`${text('timeImport.editEntry.worker')} ${chosen}`}
          aria-describedby={isWrong ? `${workerField}-error` : undefined}
          data-wrong={isWrong}
          data-autofocus={isWrong}
        >
          {worker ? <Person worker={worker} /> : <span>{chosen}</span>}
          <QelIcon name="arrow-line-down" />
        </ZrtButton>
        <ZrtMenu style={{ inlineSize: width } as CSSProperties}>
          {width !== undefined && <AvailableWorkersMenu availableWorkers={availableWorkers} onSelectWorker={select} />}
        </ZrtMenu>
      </ZrtPopup>
    </>
  );
});

function AvailableWorkersMenu({ availableWorkers, onSelectWorker }: Pick<WorkerSelectorProps, 'availableWorkers' | 'onSelectWorker'>) {
  const text = useText<Key>();
  if (availableWorkers.length === 0) return <ZrtMenuitem data-close>{text('timeImport.workerSelector.noWorkersAvailable')}</ZrtMenuitem>;
  return availableWorkers.map((worker, index) => (
    <ZrtMenuitem key={worker.id} data-close onClick={(event) => onSelectWorker(event, worker, index)}>
      <Person worker={worker} />
    </ZrtMenuitem>
  ));
}

type Text = (key: Key) => string;
const numberOf = ({ refNbr }: PreviewWorker, text: Text) => refNbr && `${text('timeImport.workerSelector.id')} ${refNbr}`;
const nameOf = (worker: PreviewWorker, text: Text) =>
  `${worker.workerName.trim() || text('timeImport.workerSelector.blankWorkerName')} ${numberOf(worker, text)}`.trim();

function Person({ worker }: { worker: PreviewWorker }) {
  const text = useText<Key>();
  const name = worker.workerName.trim();
  const [first, ...others] = name.split(' ');
  const number = numberOf(worker, text);
  return (
    <span className="time-import-person">
      <QelAvatar imageId={worker.photo} initials={initials(first, others.at(-1))} />
      <span>
        {name || text('timeImport.workerSelector.blankWorkerName')} {number && <small>{number}</small>}
      </span>
    </span>
  );
}
