import { initials } from '@vandrel/core/person-name';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import { useGuide } from './codes-guide';
import { keyOf, nameOf } from './entry';
import type { Key } from './texts/en';

/** The number of workers shown at first, so that the next button stays visible. */
const shownAtFirst = 3;

interface ChosenWorkersProps {
  title: Key;
  startsCollapsed?: boolean;
  autoId?: string;
  /** Shown below the workers, for example the code that they got. */
  children?: ReactNode;
}

export const ChosenWorkers = observer(function ChosenWorkers({
  title,
  startsCollapsed = false,
  autoId,
  children,
}: ChosenWorkersProps) {
  const text = useText<Key>();
  const { workers } = useGuide();
  // A worker who is registered in two states has two entries, but counts once.
  const workerIds = new Set(workers.map(({ workerSOCCode }) => workerSOCCode.workerId));
  const idOf = (part: string) => autoId && `${autoId}.${part}`;
  const [isOpen, setIsOpen] = useState(!startsCollapsed);
  const [showsAll, setShowsAll] = useState(workers.length <= shownAtFirst);
  const shownWorkers = showsAll ? workers : workers.slice(0, shownAtFirst);
  return (
    <QelCard
      autoId={autoId}
      header={text(title, workerIds.size)}
      collapsible={startsCollapsed}
      open={isOpen}
      onToggle={setIsOpen}
    >
      {isOpen && (
        <QelCardList autoId={idOf('taxDetail.id')}>
          {shownWorkers.map((worker, index) => {
            const { demographic, employeeId, photoId, workerSOCCode } = worker;
            const details = [
              employeeId && text('taxes.codes.idIs', employeeId),
              workerSOCCode.state,
            ].filter(Boolean);
            return (
              <QelRow key={keyOf(worker)}>
                <QelAvatar
                  autoId={idOf(`avatar.${index}`)}
                  imageId={photoId}
                  initials={initials(demographic.displayLastName, demographic.displayFirstName)}
                  size="small"
                />
                <span className="taxes-codes-worker">
                  {nameOf(worker)}
                  <small>{details.join(' · ')}</small>
                </span>
                {children && (
                  <span className="taxes-codes-given">
                    <small data-testid={idOf(`position.label.${index}`)}>
                      {text('taxes.codes.type.label')}
                    </small>
                    <span data-testid={idOf(`position.value.${index}`)}>{children}</span>
                  </span>
                )}
              </QelRow>
            );
          })}
        </QelCardList>
      )}
      {isOpen && !showsAll && (
        <QelButton
          kind="tertiary"
          size="small"
          text={text('taxes.codes.showAll', workers.length)}
          onClick={() => setShowsAll(true)}
        />
      )}
    </QelCard>
  );
});
