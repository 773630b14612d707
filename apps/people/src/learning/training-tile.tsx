import './learning.css';
import { logAndSwallow } from '@vandrel/framework/errors';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { Failure } from '@vandrel/framework/kit/failure';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { useTile } from '@vandrel/framework/tile';
import { Tracker } from '@vandrel/framework/tracking';
import type { Trainings } from '@vandrel/people/records';
import { useRef } from 'react';
import { noTrainingsMessage } from './bridge-messages';
import { answerOrBusy, learningService, openLearning } from './learning-service';
import { RetryLater } from './retry-later';
import { TrainingItem } from './training-item';
import { employeeView } from './trainings';

/**
 * The trainings, or what is shown instead: a message that the learning system is busy, or an error.
 */
type Answer = Trainings | 'busy' | { error: unknown };

/**
 * The tile with the open trainings of the signed-in employee. The link to the learning system also
 * works if the trainings can't be loaded.
 */
export function LmsEmployeeTrainingTile() {
  const again = useRef(() => {});
  const shown = useTile({
    async load({ caid }) {
      const [answer, address] = await Promise.all([
        answerOrBusy(learningService().ownTrainings(caid)).catch((error): Answer => {
          Tracker.errors.log(error);
          return { error };
        }),
        learningService()
          .addressFor(caid)
          .catch(logAndSwallow('The way to the learning system is not known.')),
      ]);
      return { answer, address };
    },
    onChange(changed) {
      again.current = changed;
    },
  });
  if (!shown) return null;
  const { answer, address } = shown;
  return (
    <QelCard
      header="people.training.mine"
      actions={
        <QelButton
          kind="tertiary"
          icon="link-out"
          text="people.training.open"
          autoId="vandrel.lms.employeeTile.navigationButton"
          disabled={!address}
          onClick={() => address && openLearning(address)}
        />
      }
    >
      <OwnTrainings answer={answer} onRetry={() => again.current()} />
    </QelCard>
  );
}

function OwnTrainings({ answer, onRetry }: { answer: Answer; onRetry(): void }) {
  if (answer === 'busy') return <RetryLater onRetry={onRetry} />;
  if ('error' in answer) {
    return (
      <Failure
        header="qel.core.error.notLoaded"
        error={answer.error}
        action={{ text: 'qel.core.label.retry', run: onRetry }}
      />
    );
  }
  const view = employeeView(answer);
  return (
    noTrainingsMessage(view) ?? (
      <QelCardList>
        {view.trainings.map((training) => (
          <TrainingItem key={training.id} training={training} testId="vandrel.lms.employeeTile" />
        ))}
      </QelCardList>
    )
  );
}
