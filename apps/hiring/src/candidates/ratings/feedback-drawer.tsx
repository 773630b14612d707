import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { joinNames, translator, useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { candidateService } from '../client';
import { feedbackProposalAnalytics } from '../opened/feedback-proposal-analytics';
import type { SearchCounts } from '../opened/individual-search';
import { IndividualsField } from '../opened/individuals-field';
import { applicationKeyOf, type CandidateSubject } from '../opened/subject';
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
  askedIds: ReadonlySet<string>;
  /** Their names, as a text for the user. */
  names: string;
}

const requestsOf = async (subject: CandidateSubject) =>
  await candidateService.feedback(applicationKeyOf(subject));
const askedIdsOf = async (subject: CandidateSubject): Promise<ReadonlySet<string>> => {
  const requests = await requestsOf(subject);
  return new Set(requests.map(({ individual }) => individual.ueid));
};

function feedbackDrawer() {
  /** What the user last saw in the list of colleagues. */
  let lastSearch: SearchCounts = { displayed: 0, available: 0, search: '' };
  const edit = new EditDrawer<FeedbackForm, FeedbackDrawerContext>({
    async open(subject) {
      const requests = await requestsOf(subject);
      const askedPeople = requests.map(({ individual }) => individual);
      const names = joinNames(askedPeople.map(({ displayText }) => displayText));
      if (askedPeople.length > 0)
        ratingAnalytics.showRequests(subject, textOf('candidate.feedback.already', names));
      const askedIds = new Set(askedPeople.map(({ ueid }) => ueid));
      return { individuals: [], askedIds, names };
    },
    async save({ individuals, askedIds }, subject) {
      // Loads the requests again, so that nobody is asked twice. A colleague may have asked them,
      // or an earlier try whose response was lost.
      const askedByNow = await askedIdsOf(subject);
      const chosenIds = individuals.map(({ ueid }) => ueid);
      const missingIds = chosenIds.filter((ueid) => !askedByNow.has(ueid));
      if (missingIds.length > 0) await askForFeedback(subject, missingIds);
      const chosen = individuals.length;
      if (subject.isAfterMove) {
        const { search } = lastSearch;
        feedbackProposalAnalytics.closeDrawer({ isSent: true, chosenCount: chosen, search });
      } else {
        const { available } = lastSearch;
        ratingAnalytics.sendRequest({ chosen, askedBefore: askedIds.size, available });
      }
    },
    toast: 'candidate.feedback.sent',
    onLeave({ cause }, { isAfterMove }) {
      if (cause !== 'cancel') return;
      if (!isAfterMove) {
        ratingAnalytics.cancelRequest(lastSearch);
        return;
      }
      const chosenCount = edit.value?.individuals.length ?? 0;
      const { search } = lastSearch;
      feedbackProposalAnalytics.closeDrawer({ isSent: false, chosenCount, search });
    },
  });
  const rememberSearch = (counts: SearchCounts) => {
    lastSearch = counts;
  };
  return { edit, rememberSearch, connect: edit.connect.bind(edit) };
}

async function askForFeedback(subject: CandidateSubject, individuals: string[]) {
  const key = applicationKeyOf(subject);
  const areAsked = async () => {
    const askedIds = await askedIdsOf(subject);
    return individuals.every((ueid) => askedIds.has(ueid));
  };
  await new IdempotentRequest().send(
    async () => await candidateService.askFeedback(key, { individuals }),
    areAsked,
  );
}

/** Asks colleagues for feedback on a candidate. They get a task. */
export const FeedbackDrawer = observer(function FeedbackDrawer() {
  const text = useText<Key>();
  const { edit, rememberSearch } = useController(feedbackDrawer);
  return (
    <EditDrawerFrame
      edit={edit}
      title="candidate.feedback.ask"
      subtitle={edit.context?.name}
      save="candidate.feedback.send"
      canSave={edit.value !== undefined && edit.value.individuals.length > 0}
    >
      {({ askedIds, names }) => (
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
            excludedIds={askedIds}
            analytics={{
              open: () => undefined,
              search: (counts) => ratingAnalytics.searchColleagues(edit.context!, counts),
              apply: rememberSearch,
              cancel: ratingAnalytics.cancelRequest,
            }}
          />
        </div>
      )}
    </EditDrawerFrame>
  );
});
