import { useText } from '@vandrel/framework/locale';
import type { Key } from '../texts/en';
import { TrainingStatus } from './training-status';
import { percentOf, type ShownTraining } from './trainings';
import './learning.css';

/** One training in a list, with how far somebody has got. */
export function TrainingItem({ training, testId }: { training: ShownTraining; testId?: string }) {
  const text = useText<Key>();
  const { title, liveTraining, display } = training;
  const percent = percentOf(training);
  return (
    <li data-testid={testId && `${testId}.section`}>
      <span className="people-training">
        <strong>{title}</strong>
        <small>
          <TrainingStatus training={training} />
        </small>
      </span>
      {!liveTraining && !display.completed && (
        <span className="people-progress">
          {percent > 0 && <progress max={100} value={percent} aria-label={title} />}
          <small>{percent > 0 ? text('people.training.percent', percent.toFixed(0)) : text('people.training.notStarted')}</small>
        </span>
      )}
    </li>
  );
}
