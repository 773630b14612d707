import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { type TileProps, useTile } from '@vandrel/framework/tile';
import { openPerson } from '@vandrel/people/drawers';
import { noTrainingsMessage } from './bridge-messages';
import { answerOrBusy, learningService } from './learning-service';
import { trackTileLoaded } from './track-tile';
import { TrainingItem } from './training-item';
import { transcriptView } from './trainings';

/**
 * The tile on a person's dashboard with their most urgent trainings. Hidden if the user may not see
 * this person's trainings.
 */
export function LearnerTranscriptTile({ worker }: TileProps) {
  const view = useTile({
    async load() {
      const { ssoCaid, weid, workerPromise } = worker!;
      const authorities = await learningService().authoritiesIn(ssoCaid);
      if (!authorities.VIEW_TRAININGS) return undefined;
      const reply = await answerOrBusy(learningService().trainingsOf(worker!));
      if (reply === 'busy') return undefined;
      const view = transcriptView(reply);
      void trackTileLoaded(weid, workerPromise, view);
      return view;
    },
  });
  if (!view) return null;
  return (
    <QelCard
      header="people.training.transcript"
      description="people.training.lastYear"
      actions={
        <QelButton
          kind="tertiary"
          text="people.training.all"
          onClick={() => void openPerson(worker!, 'trainings')}
        />
      }
    >
      {noTrainingsMessage(view) ?? (
        <QelCardList>
          {view.trainings.slice(0, 4).map((training) => (
            <TrainingItem key={training.id} training={training} testId="vandrel.lms.learnerTile" />
          ))}
        </QelCardList>
      )}
    </QelCard>
  );
}
