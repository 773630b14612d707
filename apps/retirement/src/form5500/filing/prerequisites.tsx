import './filing.css';
import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { logAndSwallow, UserCancellationError } from '@vandrel/framework/errors';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { EditFields } from '@vandrel/framework/kit/edit-fields';
import { useFieldFault } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { testId } from '@vandrel/quon/test-ids';
import { ZrtFormError } from '@vandrel/zarnet/react/form-error';
import { ZrtTooltip } from '@vandrel/zarnet/react/tooltip';
import { observer } from 'mobx-react-lite';
import { loadSpecialist } from '../../shared/contacts';
import type { Specialist } from '../../shared/records';
import { HelpText } from '../help-text';
import type { Form5500Loader } from '../opening';
import type { PrerequisiteAnswers, PrerequisiteQuestion } from '../records';
import { ids } from './ids';
import { PrereqSpecialistContact } from './specialist';
import type { Key } from './texts/en';

/** Returns the answers that the firm already knows. */
function knownAnswers(questions: readonly PrerequisiteQuestion[]): PrerequisiteAnswers {
  const answers: PrerequisiteAnswers = {};
  for (const { name, options } of questions)
    for (const { label, isCorrect } of options) if (isCorrect) answers[name] = label;
  return answers;
}
const questionsShown = (
  questions: readonly PrerequisiteQuestion[],
  answers: PrerequisiteAnswers,
): PrerequisiteQuestion[] =>
  questions.filter(({ showWhen }) => !showWhen || answers[showWhen.name] === showWhen.label);

/** Warns the user if their answers differ from the firm's data, and says whom they can ask. */
async function confirmDifferences(
  loader: Form5500Loader,
  questions: readonly PrerequisiteQuestion[],
  answers: PrerequisiteAnswers,
) {
  const known = knownAnswers(questions);
  const hasOtherAnswer = ({ name }: PrerequisiteQuestion) =>
    known[name] !== undefined && known[name] !== answers[name];
  if (!questionsShown(questions, answers).some(hasOtherAnswer)) return;
  const specialist = await loadSpecialist(loader.company).catch(logAndSwallow('Nobody is named.'));
  const wantsToContinue = await openDialog(DifferentAnswersDialog, specialist);
  if (!wantsToContinue) throw new UserCancellationError('The user looks at the answers again.');
}

function DifferentAnswersDialog({
  data,
  hide,
  cancel,
}: DialogProps<Specialist | undefined, boolean>) {
  return (
    <DialogFrame
      title="form5500.prerequisites.other"
      actions={
        <>
          <QelButton text="form5500.prerequisites.lookAgain" onClick={() => cancel()} />
          <QelButton kind="primary" text="form5500.prerequisites.goOn" onClick={() => hide(true)} />
        </>
      }
    >
      <PrereqSpecialistContact specialist={data} />
    </DialogFrame>
  );
}

/** The questions before the return. The answers decide which kind of return the plan files. */
export const PrerequisiteGate = observer(function PrerequisiteGate({
  loader,
}: {
  loader: Form5500Loader;
}) {
  const questions = loader.load.value?.record.inputConfig ?? [];
  const edit = useController(
    () =>
      new EditForm<PrerequisiteAnswers>({
        start: knownAnswers(questions),
        save: async (answers) => {
          await confirmDifferences(loader, questions, answers);
          await loader.answerPrerequisites(answers);
        },
      }),
  );
  return (
    <QelCard header="form5500.prerequisites" description="form5500.prerequisites.text">
      <EditFields
        edit={edit}
        className="form5500-prerequisites"
        save="form5500.prerequisites.continue"
      >
        {() => <PrerequisiteQuestions edit={edit} questions={questions} />}
      </EditFields>
    </QelCard>
  );
});

interface QuestionsProps {
  edit: EditForm<PrerequisiteAnswers>;
  questions: readonly PrerequisiteQuestion[];
}

const PrerequisiteQuestions = observer(function PrerequisiteQuestions({
  edit,
  questions,
}: QuestionsProps) {
  return questionsShown(questions, edit.value).map((question, index) => (
    <Question
      key={question.name}
      edit={edit}
      question={question}
      id={testId(ids.PREREQUISITE_QUESTION, `${index}`)}
    />
  ));
});

const Question = observer(function Question({
  edit,
  question,
  id,
}: {
  edit: QuestionsProps['edit'];
  question: PrerequisiteQuestion;
  id: string;
}) {
  const text = useText<Key>();
  const { name, label, tooltip, options } = question;
  const { isWrong } = useFieldFault(name);
  const errorId = `${question.id}_error`;
  const { value, onChange } = edit.field(name);
  return (
    <fieldset
      className="qel-radios"
      data-testid={id}
      aria-describedby={isWrong ? errorId : undefined}
    >
      <legend>
        {label}
        {tooltip && (
          <ZrtTooltip id={`${question.id}_tooltip`}>
            <HelpText>{tooltip}</HelpText>
          </ZrtTooltip>
        )}
      </legend>
      <div className="form5500-choices">
        {options.map(({ label: option, required, isCorrect }) => (
          <label key={option} className="qel-check">
            <input
              type="radio"
              name={name}
              value={option}
              required={required}
              checked={value === option}
              data-is-correct={isCorrect}
              onChange={() => onChange(option)}
            />
            {option}
          </label>
        ))}
      </div>
      {isWrong && (
        <ZrtFormError id={errorId}>{text('form5500.prerequisites.missing')}</ZrtFormError>
      )}
    </fieldset>
  );
});
