import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import { httpStatusOf } from '@vandrel/framework/errors';
import { onChanges } from '@vandrel/framework/eventing';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelFold } from '@vandrel/framework/kit/fold';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { findScreen } from '@vandrel/framework/manifests';
import { useNarrow } from '@vandrel/framework/narrow';
import { PEOPLE } from '@vandrel/people/adding';
import { workerTasks } from '@vandrel/people/tasks';
import { observer } from 'mobx-react-lite';
import { useRef, useState } from 'react';
import type { Key } from '../texts/en';
import { onboardingWorkerSummary } from './onboarding-service';

function loadSummary(caids: readonly string[]) {
  const load = new Load(() => onboardingWorkerSummary(caids).then((summary) => summary ?? null));
  const connect = () => [
    load.start(),
    workerTasks.onChange((caid) => {
      if (caids.includes(caid)) void load.keepAndLoad();
    }),
    onChanges(PEOPLE, () => void load.keepAndLoad()),
  ];
  return { load, connect };
}

const tasksDrawer = 'WorkerTasksSettingsDrawer';
const autoId = 'vandrel.onboardingSummary.tile';

/**
 * The card with the progress of new employees in the selected companies. If the summary can't be
 * loaded, its button still works. The card is hidden if the user may not see it.
 */
export const CompanyDirectoryOnboardingTrackerCardTile = observer(
  function CompanyDirectoryOnboardingTrackerCardTile(props: {
    caids: readonly string[];
    onOpen(): void;
  }) {
    const text = useText<Key>();
    const { load } = useController(() => loadSummary(props.caids));
    const place = useRef<HTMLElement>(null);
    const isNarrow = useNarrow(place) === true;
    const [isOpen, setIsOpen] = useState(false);
    const { state, value, error } = load;
    const isFirstLoad = state === 'loading' && value === undefined;
    const countOf = (which: 'notStarted' | 'inProgress') =>
      isFirstLoad ? '…' : (value?.[which] ?? '–');
    if (httpStatusOf(error) === 403) return null;
    return (
      <section
        ref={place}
        className="people-tile zrt-container"
        aria-labelledby="people-onboarding"
        data-testid={autoId}
      >
        <h2 id="people-onboarding">
          {isNarrow ? (
            <QelFold aria-controls="people-onboarding-content" open={isOpen} onToggle={setIsOpen}>
              {text('people.onboarding.card')}
            </QelFold>
          ) : (
            text('people.onboarding.card')
          )}
        </h2>
        {/* Folded on narrow screens at first, because most users come to find a person. */}
        <div
          id="people-onboarding-content"
          className="people-tile-content"
          hidden={isNarrow && !isOpen}
        >
          <dl aria-busy={state === 'loading'}>
            {(['notStarted', 'inProgress'] as const).map((which) => (
              <div key={which} data-testid={`${autoId}.onboardingWorkerCount.${which}`}>
                <dt data-testid={`${autoId}.onboardingWorkerCount.${which}.workerCountLabel`}>
                  {text(`people.onboarding.${which}`)}
                </dt>
                <dd data-testid={`${autoId}.onboardingWorkerCount.${which}.workerCountValue`}>
                  {countOf(which)}
                </dd>
              </div>
            ))}
          </dl>
          <div className="people-tile-buttons">
            {findScreen('drawers', tasksDrawer) && (
              <QelButton
                text="people.onboarding.asked"
                onClick={() => openDrawer(tasksDrawer, {})}
              />
            )}
            <QelButton
              text="people.onboarding.open"
              autoId="vandrel.onboardingTracker.tile.reviewOnboardingDetailsBtn"
              onClick={props.onOpen}
            />
          </div>
        </div>
      </section>
    );
  },
);
