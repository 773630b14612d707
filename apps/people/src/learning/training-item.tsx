import './learning.css';
import { useText } from '@vandrel/framework/locale';
import type { Key } from '../texts/en';
import { TrainingStatus } from './training-status';
import { percentOf, type ShownTraining } from './trainings';

export function TrainingItem({ training, testId }: { training: ShownTraining; testId: string }) {
  const text = useText<Key>();
  const { title, liveTraining, display } = training;
  const percent = percentOf(training);
  return (
    <li data-testid={`${testId}.section`}>
      <span className="people-training" data-testid={`${testId}.description`}>
        <strong data-testid={`${testId}.description.title`}>{title}</strong>
        <small data-testid={`${testId}.description.date`}>
          <TrainingStatus training={training} testId={testId} />
        </small>
      </span>
      {!liveTraining && !display.completed && (
        <span className="people-progress">
          {percent > 0 && <progress max={100} value={percent} aria-label={title} />}
          <small>
            {percent > 0
              ? text('people.training.percent', percent.toFixed(0))
              : text('people.training.notStarted')}
          </small>
        </span>
      )}
    </li>
  );
}
