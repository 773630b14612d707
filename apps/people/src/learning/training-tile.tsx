import './learning.css';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelRows } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { useTile } from '@vandrel/framework/tile';
import { Tracker } from '@vandrel/framework/tracking';
import type { Key } from '../texts/en';
import { noTrainingsMessage } from './bridge-messages';
import { learning, openLearning, unlessBusy } from './learning-service';
import { TrainingItem } from './training-item';
import { employeeView } from './trainings';

/** The trainings that wait for whoever is signed in. */
export function LmsEmployeeTrainingTile() {
  const text = useText<Key>();
  const shown = useTile({
    async load({ caid }) {
      const [reply, address] = await Promise.all([
        unlessBusy(learning().ownTrainings(caid)),
        learning()
          .addressFor(caid)
          .catch((error) => void Tracker.errors.log(error)),
      ]);
      return { view: reply === 'busy' ? reply : employeeView(reply), address };
    },
  });
  if (!shown) return null;
  const { view, address } = shown;
  return (
    <QelCard
      header={text('people.training.mine')}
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
      {view === 'busy' ? (
        <p className="people-note">{text('people.training.busy.text')}</p>
      ) : (
        (noTrainingsMessage(view) ?? (
          <QelRows>
            {view.trainings.map((training) => (
              <TrainingItem key={training.id} training={training} testId="vandrel.lms.employeeTile" />
            ))}
          </QelRows>
        ))
      )}
    </QelCard>
  );
}
