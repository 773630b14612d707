import { openDrawer } from '@vandrel/framework/drawers';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { stageSequenceText } from '../posting/job-record';
import { Questions } from '../preferences/questionnaires/questions';
import { ManagersCard } from './managers-card';
import { usePostingEditor } from './posting-editor';
import { StepForm } from './step-form';
import type { Key } from './texts/en';
import { wizardAnalytics } from './wizard-analytics';

const cardId = (name: string) =>
  `vandrel.app.candidatemanagement.views.pjNewJobView.workflowAndManagers.${name}`;

/** The step with the stages, the hiring managers and the questionnaire. */
export const ProcessStep = observer(function ProcessStep() {
  const editor = usePostingEditor();
  const { edit, choices, stage } = editor;
  const addQuestionnaire = () =>
    openDrawer('vandrel.app.candidatemanagement.drawers.questionnaire', {
      caid: stage.company!.caid,
      onAdded: editor.addQuestionnaire,
    });
  return (
    <StepForm>
      {(form) => (
        <>
          <Template />
          <ManagersCard chosenManagers={form.managers} autoId={cardId('pjJobManagersCard')} />
          <QelCard
            autoId={cardId('pjJobQuestionnaireCard')}
            header="posting.questionnaire"
            description="posting.questionnaire.text"
          >
            <div className="posting-fields">
              <QelField
                {...edit!.field('questionnaireId')}
                label="posting.questionnaire.choice"
                empty="posting.questionnaire.none"
                options={choices!.questionnaires.map(({ id, title }) => [id, title])}
              />
              {form.questionnaireId && (
                <Questions key={form.questionnaireId} id={form.questionnaireId} />
              )}
              {stage.rights.canManage && (
                <div>
                  <QelButton
                    size="small"
                    icon="cross-plus"
                    text="questionnaire.add"
                    onClick={addQuestionnaire}
                  />
                </div>
              )}
            </div>
          </QelCard>
        </>
      )}
    </StepForm>
  );
});

const Template = observer(function Template() {
  const text = useText<Key>();
  const editor = usePostingEditor();
  const { edit, choices, template, stages, isDraft, stage, storedPosting } = editor;
  const { templates, isProcessKept } = choices!;
  const { value } = edit!.field('hiringPipelineTemplateId');
  const choose = (id: string) => {
    edit!.change({ hiringPipelineTemplateId: id });
    const names = templates.map(({ name }) => name);
    const chosen = templates.find((one) => one.id === id);
    wizardAnalytics.chooseTemplate(!isDraft, names, chosen?.name);
  };
  const addTemplate = () => {
    wizardAnalytics.addTemplate(!isDraft, templates.length);
    openDrawer('vandrel.app.candidatemanagement.drawers.hiringProcess', {
      caid: stage.company!.caid,
      wizard: { isEdit: !isDraft },
      onAdded: editor.addTemplate,
    });
  };
  const editProcess = () => {
    const { id, details, state } = storedPosting!;
    const job = { id, title: details.title, status: state, onSaved: editor.takeStages };
    openDrawer('vandrel.app.candidatemanagement.drawers.hiringProcess', {
      caid: stage.company!.caid,
      job,
    });
  };
  return (
    <QelCard
      autoId={cardId('pjJobHiringTemplateCard')}
      header="posting.template"
      description="posting.template.text"
    >
      <div className="posting-fields">
        <QelField
          name="hiringPipelineTemplateId"
          label="posting.template.choice"
          disabled={isProcessKept}
          value={template?.id ?? value}
          onChange={choose}
          options={[
            ...(template ? [] : [[value, 'posting.template.own'] as const]),
            ...templates.map(({ id, name }) => [id, name] as const),
          ]}
        />
        <p>{stageSequenceText(stages)}</p>
        {isProcessKept && <p className="posting-note">{text('posting.template.kept')}</p>}
        <div>
          {isProcessKept ? (
            <QelButton size="small" text="hiring.editProcess" onClick={editProcess} />
          ) : (
            stage.rights.canManage && (
              <QelButton
                size="small"
                icon="cross-plus"
                text="posting.template.add"
                onClick={addTemplate}
              />
            )
          )}
        </div>
      </div>
    </QelCard>
  );
});
