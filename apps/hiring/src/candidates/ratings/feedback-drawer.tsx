import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { listed, translator, useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { candidateService } from '../client';
import { feedbackProposalAnalytics } from '../opened/feedback-proposal-analytics';
import { IndividualsField } from '../opened/individuals-field';
import { type CandidateSubject, keyOf } from '../opened/subject';
import type { Individual } from '../records';
import type { Key } from '../texts/en';
import { ratingAnalytics } from './rating-analytics';

const textOf = translator<Key>();

export interface FeedbackDrawerContext extends CandidateSubject {
  /** True if the drawer was opened from the question that appears after a move. */
  isAfterMove?: boolean;
}

interface FeedbackForm {
  individuals: readonly Individual[];
  /** The `ueid` of each colleague who was already asked. */
  asked: ReadonlySet<string>;
  /** Their names, as a text for the user. */
  names: string;
}

const requestsOf = async (subject: CandidateSubject) =>
  await candidateService.feedback(keyOf(subject));
const askedIn = async (subject: CandidateSubject) => {
  const requests = await requestsOf(subject);
  return new Set(requests.map(({ individual }) => individual.ueid));
};

function feedback() {
  let seen = { available: 0, search: '' };
  const edit = new EditDrawer<FeedbackForm, FeedbackDrawerContext>({
    async open(subject) {
      const requests = await requestsOf(subject);
      const all = requests.map(({ individual }) => individual);
      const names = listed(all.map(({ displayText }) => displayText));
      if (all.length > 0)
        ratingAnalytics.showRequests(subject, textOf('candidate.feedback.already', names));
      return { individuals: [], asked: new Set(all.map(({ ueid }) => ueid)), names };
    },
    async save({ individuals, asked }, subject) {
      // Loads the requests again, so that nobody is asked twice. A colleague may have asked them,
      // or an earlier try whose response was lost.
      const before = await askedIn(subject);
      const missing = individuals.map(({ ueid }) => ueid).filter((ueid) => !before.has(ueid));
      if (missing.length > 0) {
        await new IdempotentRequest().send(
          async () => await candidateService.askFeedback(keyOf(subject), { individuals: missing }),
          async () => {
            const now = await askedIn(subject);
            return missing.every((ueid) => now.has(ueid));
          },
        );
      }
      if (subject.isAfterMove)
        feedbackProposalAnalytics.leave(true, individuals.length, seen.search);
      else ratingAnalytics.sendRequest(individuals.length, asked.size, seen.available);
    },
    toast: 'candidate.feedback.sent',
    onLeft({ cause }, { isAfterMove }) {
      if (cause !== 'cancel') return;
      if (isAfterMove)
        feedbackProposalAnalytics.leave(false, edit.value?.individuals.length ?? 0, seen.search);
      else ratingAnalytics.cancelRequest({ displayed: seen.available, ...seen });
    },
  });
  const see = (choice: typeof seen) => {
    seen = choice;
  };
  return { edit, see, connect: edit.connect.bind(edit) };
}

/** Asks colleagues for feedback on a candidate. They get a task. */
export const FeedbackDrawer = observer(function FeedbackDrawer() {
  const text = useText<Key>();
  const { edit, see } = useController(feedback);
  return (
    <EditDrawerFrame
      edit={edit}
      title="candidate.feedback.ask"
      subtitle={edit.context?.name}
      save="candidate.feedback.send"
      canSave={edit.value !== undefined && edit.value.individuals.length > 0}
    >
      {({ asked, names }) => (
        <div className="candidate-form">
          <p>{text('candidate.feedback.explained')}</p>
          {names && (
            <QelAlert status="INFORMATION" text="candidate.feedback.already" args={[names]} />
          )}
          <IndividualsField
            {...edit.field('individuals')}
            subject={edit.context!}
            header="candidate.feedback.whom"
            launcher="candidate.individuals.choose"
            excludedIds={asked}
            analytics={{
              open: () => undefined,
              search: (...found) => ratingAnalytics.searchColleagues(edit.context!, ...found),
              apply: see,
              cancel: ratingAnalytics.cancelRequest,
            }}
          />
        </div>
      )}
    </EditDrawerFrame>
  );
});
