import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { observer } from 'mobx-react-lite';
import { DetailsFacts, ProcessFacts } from '../posting/facts';
import { Questions } from '../preferences/questionnaires/questions';
import { useJob } from './job-controller';

const processId =
  'vandrel.app.candidatemanagement.components.jobPosting.newJobView.pjSummaryWorkflowManagersAndQuestionnaireDetailsCard';

export const DetailsTab = observer(function DetailsTab() {
  const { row, boards, questionnaires } = useJob();
  if (!row) return null;
  const { stages, managers, questionnaireId } = row;
  return (
    <div
      className="hiring-details"
      data-vndlautoid="vandrel.app.candidatemanagement.views.cmJobView.jobDetailsViewTab.jobDetailsCard"
    >
      <QelCard header="hiring.process" autoId={processId}>
        <ProcessFacts
          autoId={processId}
          stages={stages}
          managers={managers}
          questionnaire={questionnaires.value?.find(({ id }) => id === questionnaireId)?.title}
          questions={questionnaireId && <Questions key={questionnaireId} id={questionnaireId} />}
        />
      </QelCard>
      <QelCard
        header="hiring.details"
        actions={
          row.applyUrl && (
            <QelButton
              text="hiring.posting.open"
              icon="link-out"
              onClick={() => boards.openPosting()}
            />
          )
        }
        autoId="vandrel.app.candidatemanagement.components.jobPosting.pjSummaryDetailsCard"
      >
        <DetailsFacts details={row} location={row.locationDetails.name} withoutTitle />
      </QelCard>
    </div>
  );
});
