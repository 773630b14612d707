import type { DialogProps } from '@vandrel/framework/dialogs';
import { isRefusal } from '@vandrel/framework/errors';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { QelForm } from '@vandrel/framework/kit/form';
import { useText } from '@vandrel/framework/locale';
import { quon } from '@vandrel/quon/quon';
import { ZrtFormError } from '@vandrel/zarnet/react/form-error';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { useId, useRef, useState } from 'react';
import { helpCenter } from '../data/help-center';
import type { HrQuestion } from '../records/center';
import { hrQuestionCategories, shortestHrQuestion } from '../records/codes';
import type { Key } from '../texts/en';
import type { HrRepliesProps } from './hr-replies';

type Category = (typeof hrQuestionCategories)[number];
type SentQuestion = Omit<HrQuestion, 'caid'>;
/** `unsure` means that no response came, so the question may have arrived. */
type Outcome = 'sent' | 'failed' | 'unsure';
type State = 'writing' | 'sending' | Outcome;

const faultOf = (question: string): Key | undefined => {
  if (!question) return 'hrRepliesDialogQuestionDescriptionRequired';
  return question.length < shortestHrQuestion
    ? 'hrRepliesDialogQuestionDescriptionLimits'
    : undefined;
};

/** Only successful requests are measured. */
async function send({ caid, dashboard }: HrRepliesProps, question: SentQuestion): Promise<Outcome> {
  const { category } = question;
  quon.tracker.event(`hrReplies.${category}`, { category, heap: true });
  const stopTimer = quon.tracker.start(
    dashboard === 'HR_DASHBOARD' ? 'HR Replies: HR Dashboard' : 'HR Replies: Main Dashboard',
  );
  try {
    // A response without a status code means success.
    const { statusCode = 200 } = (await helpCenter.askHr({}, { caid, ...question })) ?? {};
    if (statusCode !== 200) return 'failed';
    stopTimer({ category: 'HRReplies', tags: ['hrreplies', 'submitquestion'] });
    return 'sent';
  } catch (error) {
    quon.tracker.error(error);
    return isRefusal(error) ? 'failed' : 'unsure';
  }
}

export function QuestionDialog({ data, hide, leave, hold }: DialogProps<HrRepliesProps>) {
  const text = useText<Key>();
  const id = useId();
  const [state, setState] = useState<State>('writing');
  const [category, setCategory] = useState<Category>(hrQuestionCategories[0]);
  const [question, setQuestion] = useState('');
  const [fault, setFault] = useState<Key>();
  const lastSent = useRef<SentQuestion>(undefined);

  const submit = async () => {
    const trimmed = question.trim();
    const newFault = faultOf(trimmed);
    setQuestion(trimmed);
    setFault(newFault);
    setState(newFault ? 'writing' : 'sending');
    if (newFault) return;
    hold(true);
    // The question may have arrived although the response was lost. The same question is sent with
    // the same id, so that it arrives only once.
    if (lastSent.current?.question !== trimmed || lastSent.current.category !== category) {
      lastSent.current = { category, question: trimmed, requestId: crypto.randomUUID() };
    }
    const outcome = await send(data, lastSent.current);
    hold(false);
    setState(outcome);
  };

  if (state === 'sent') {
    return (
      <DialogFrame
        title="hrReplies.sent"
        actions={<QelButton kind="primary" text="qel.core.label.close" onClick={() => hide()} />}
      >
        {text('hrReplies.sentText')}
      </DialogFrame>
    );
  }
  const isSending = state === 'sending';
  const actions = (
    <>
      <QelButton
        kind="tertiary"
        text="qel.core.label.cancel"
        disabled={isSending}
        onClick={() => leave()}
      />
      <QelButton
        kind="primary"
        type="submit"
        form={`${id}-form`}
        text="hrReplies.send"
        loading={isSending}
      />
    </>
  );
  return (
    <DialogFrame title="hrRepliesCardHeader" actions={actions}>
      <QelForm id={`${id}-form`} className="help-trouble" onSubmit={submit}>
        {state === 'failed' && (
          <QelAlert status="ERROR" header="hrReplies.failed" text="hrReplies.failedText" />
        )}
        {state === 'unsure' && (
          <QelAlert status="WARNING" header="hrReplies.unsure" text="hrReplies.unsureText" />
        )}
        <ZrtInputContainer>
          <label slot="label" htmlFor={`${id}-category`}>
            {text('hrReplies.category')}
          </label>
          <select
            id={`${id}-category`}
            value={category}
            onChange={({ target }) => setCategory(target.value as Category)}
          >
            {hrQuestionCategories.map((one) => (
              <option key={one} value={one}>
                {text(`hrReplies.category.${one}`)}
              </option>
            ))}
          </select>
        </ZrtInputContainer>
        <ZrtInputContainer data-invalid={fault ? '' : undefined}>
          <label slot="label" htmlFor={`${id}-question`}>
            {text('hrReplies.question')}
          </label>
          <textarea
            id={`${id}-question`}
            name="question"
            rows={5}
            readOnly={isSending}
            aria-invalid={fault !== undefined}
            aria-describedby={fault && `${id}-fault`}
            value={question}
            onChange={({ target }) => {
              setQuestion(target.value);
              setFault(undefined);
            }}
          />
          {fault && (
            <ZrtFormError slot="error" id={`${id}-fault`}>
              {text(fault, shortestHrQuestion)}
            </ZrtFormError>
          )}
        </ZrtInputContainer>
        {isSending && (
          <p role="status">
            <strong>{text('hrRepliesSubmitQuestionProgressIllutrateCaptionAt0And25')}</strong>{' '}
            {text('hrRepliesSubmitQuestionProgressIllutrateDescriptionAt0And25')}
          </p>
        )}
      </QelForm>
    </DialogFrame>
  );
}
