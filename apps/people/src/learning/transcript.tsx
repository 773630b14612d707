import { useController } from '@vandrel/framework/controller';
import { openDialog } from '@vandrel/framework/dialogs';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelPaginationControls } from '@vandrel/framework/kit/pagination-controls';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { PaginationService } from '@vandrel/framework/paging';
import { toast } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import type { PersonKey } from '@vandrel/people/person';
import type { TrainingAuthorities } from '@vandrel/people/records';
import { observer } from 'mobx-react-lite';
import { NoAccess } from '../person/no-access';
import type { PersonViewProps } from '../person/person-view-props';
import type { Key } from '../texts/en';
import { type AssignData, AssignDialog } from './assign-dialog';
import { noTrainingsMessage } from './bridge-messages';
import { answerOrBusy, learningService, openLearning } from './learning-service';
import { RetryLater } from './retry-later';
import { TrainingItem } from './training-item';
import { type ShownTraining, transcriptView } from './trainings';

const pageSize = 10;
const card = 'vandrel.lms.card';

class TranscriptController {
  readonly load = new Load(() => answerOrBusy(this.loadTranscript()));
  readonly paging = new PaginationService<ShownTraining>(pageSize);

  constructor(readonly person: PersonKey) {}

  connect() {
    return this.load.start();
  }

  private async loadTranscript() {
    const { ssoCaid } = this.person;
    const authorities: TrainingAuthorities = await learningService().authoritiesIn(ssoCaid);
    if (!authorities.VIEW_TRAININGS) return 'closed';
    const [reply, address] = await Promise.all([
      learningService().trainingsOf(this.person),
      learningService().addressFor(ssoCaid).catch(Tracker.errors.log),
    ]);
    const view = transcriptView(reply);
    this.paging.setCollection(view.trainings);
    return { view, address, canAssign: authorities.ENROLL_TRAININGS === true };
  }
}

/** The list of a person's trainings in the learning system. */
export const Transcript = observer(function Transcript({ person }: PersonViewProps) {
  const text = useText<Key>();
  const transcript = useController(() => new TranscriptController(person.key));
  const assign = async () => {
    const data: AssignData = { person, onFailure: transcript.load.keepAndLoad };
    const result = await openDialog(AssignDialog, data, { width: 480 });
    if (result !== 'assigned') return;
    const name = person.names.displayFirstName || text('people.assign.employee');
    void toast(text('people.assign.done', name));
    await transcript.load.keepAndLoad();
  };
  return (
    <QelLoad load={transcript.load} maxRetries={3}>
      {(shown) => {
        if (shown === 'busy') return <RetryLater onRetry={transcript.load.reload} />;
        if (shown === 'closed')
          return (
            <NoAccess title="people.training.closed.title" text="people.training.closed.text" />
          );
        const { view, address, canAssign } = shown;
        const isConnected = !view.clientNotFound && !view.userNotFound;
        return (
          <div className="people-record">
            {!canAssign && (
              <QelAlert
                status="INFORMATION"
                header="people.assign.closed.title"
                text="people.assign.closed.text"
              />
            )}
            <QelCard
              header={
                <span data-testid={`${card}.header.title`}>
                  {text('people.training.transcript')}
                </span>
              }
              description={
                <span data-testid={`${card}.header.subtitle`}>
                  {text('people.training.lastYear')}{' '}
                  {view.allTrainingsCompleted && text('people.training.allDone')}
                </span>
              }
              autoId={card}
              headerActions={
                isConnected &&
                canAssign && (
                  <QelButton
                    size="small"
                    text="people.assign.title"
                    autoId="vandrel.lms.learnerTranscriptDrawer.header.assignTraining"
                    onClick={() => void assign()}
                  />
                )
              }
              actions={
                isConnected &&
                address && (
                  <QelButton
                    kind="tertiary"
                    icon="link-out"
                    text="people.training.open"
                    autoId="vandrel.lms.learnerTranscriptDrawer.navigationButton"
                    onClick={() => openLearning(address)}
                  />
                )
              }
            >
              {noTrainingsMessage(view) ?? <TrainingPages paging={transcript.paging} />}
            </QelCard>
          </div>
        );
      }}
    </QelLoad>
  );
});

const TrainingPages = observer(function TrainingPages({
  paging,
}: {
  paging: PaginationService<ShownTraining>;
}) {
  return (
    <>
      <QelCardList>
        {paging.items.map((training) => (
          <TrainingItem key={training.id} training={training} testId="vandrel.lms.drawer" />
        ))}
      </QelCardList>
      {paging.pages > 1 && <QelPaginationControls pager={paging} />}
    </>
  );
});
