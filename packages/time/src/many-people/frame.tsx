import './many-people.css';
import { useController } from '@vandrel/framework/controller';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelSteps } from '@vandrel/framework/kit/steps';
import { useText } from '@vandrel/framework/locale';
import { PlaceContext, usePlace } from '@vandrel/framework/place';
import { QuonNavContainer } from '@vandrel/quon/react/nav-container';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { ManyPeople, ManyPeopleContext, type ManyPeopleOptions } from './many-people';
import { ManyPeopleResult } from './result';

export type {
  DetailsProps,
  ManyAction,
  ManyPeopleEnvironment,
  ManyPerson,
  ReviewLine,
  ReviewProps,
} from './action';
export { loadManyPeopleEnvironment, manyAction } from './action';
export { nameOf } from './people-list';

interface ManyPeopleFrameProps extends ManyPeopleOptions {
  /** The heading above the list of actions: a key or a translated text. */
  title: string;
  /** For tests and automation: the suffix of an action's id in the list of actions. */
  cardId?: string;
}

/**
 * Makes one change for many people. Each kind of change is a record, created with `manyAction({ …
 * })`. All of them share the steps in which the user chooses people, reviews the change and sees
 * the result:
 *
 *     <ManyPeopleFrame address="batch" title="…" host={await loadManyPeopleEnvironment(company)} actions={{ ADD_PUNCH: addPunch }} leave={toTimeCards} />
 */
export function ManyPeopleFrame(props: ManyPeopleFrameProps) {
  const { company } = usePlace();
  // Inside a stage, this belongs to the stage's application. The current step is stored in the
  // address, so that it opens again when the user comes back.
  const [place] = useState(() => ({
    id: inject(GlobalStateService).getComingState().app?.id ?? '',
    company,
  }));
  return (
    <PlaceContext value={place}>
      <Wizard {...props} />
    </PlaceContext>
  );
}

const Wizard = observer(function Wizard({ title, cardId, ...options }: ManyPeopleFrameProps) {
  const many = useController(() => new ManyPeople(options));
  const text = useText();
  const { run, steps } = many;
  const header = run && <h1>{text(run.action.title)}</h1>;
  if (run?.outcome)
    return (
      <ManyPeopleResult many={many} run={run} outcome={run.outcome}>
        {header}
      </ManyPeopleResult>
    );
  return (
    <ManyPeopleContext value={many}>
      <QelSteps
        steps={steps}
        header={header}
        failedHeader="vandrel.app.time.many.failed"
        otherwise={<Cards many={many} title={title} cardId={cardId} />}
      />
    </ManyPeopleContext>
  );
});

type CardsProps = Pick<ManyPeopleFrameProps, 'title' | 'cardId'> & { many: ManyPeople };

function Cards({ many, title, cardId = '' }: CardsProps) {
  const text = useText();
  const { availableActions, steps } = many;
  return (
    <section>
      <h1>{text(title)}</h1>
      {availableActions.length === 0 && <QelEmptyStateMessage title="vandrel.app.time.many.none" />}
      <ul className="many-cards">
        {availableActions.map(([id, action]) => (
          <QuonNavContainer
            key={id}
            role="listitem"
            data-testid={`${action.testId}${cardId}`}
            onQuonEventNavContainerAction={() => void steps.open(id)}
          >
            <span slot="start" data-testid={`${action.testId}.icon`}>
              <QelIcon name={action.icon} />
            </span>
            <span slot="caption" data-testid={`${action.testId}.title`}>
              {text(action.title)}
            </span>
            <span slot="description" data-testid={`${action.testId}.description`}>
              {text(action.text)}
            </span>
          </QuonNavContainer>
        ))}
      </ul>
    </section>
  );
}
