import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { EditFrame } from '@vandrel/framework/kit/edit-frame';
import { listed, textBy, useText } from '@vandrel/framework/locale';
import { SingleEntry } from '@vandrel/framework/sent-once';
import { observer } from 'mobx-react-lite';
import { candidateService } from '../client';
import { IndividualsField } from '../opened/individuals-field';
import { moveEvents } from '../opened/move-events';
import { keyOf, type Subject } from '../opened/subject';
import type { Individual } from '../records';
import type { Key } from '../texts/en';
import { ratingEvents } from './rating-events';

const textOf = textBy<Key>();

export interface FeedbackContext extends Subject {
  /** Somebody was asked whether they want it, when they had moved the candidate. */
  isAfterMove?: boolean;
}

interface FeedbackForm {
  individuals: readonly Individual[];
  /** The `ueid` of each who has been asked. */
  asked: ReadonlySet<string>;
  /** Their names, for the user to read. */
  names: string;
}

const requestsOf = async (subject: Subject) => await candidateService.feedback(keyOf(subject));
const askedIn = async (subject: Subject) => new Set((await requestsOf(subject)).map(({ individual }) => individual.ueid));

function feedback() {
  let seen = { available: 0, search: '' };
  const edit = new EditDrawer<FeedbackForm, FeedbackContext>({
    async open(subject) {
      const all = (await requestsOf(subject)).map(({ individual }) => individual);
      const names = listed(all.map(({ displayText }) => displayText));
      if (all.length > 0) ratingEvents.showRequests(subject, textOf('candidate.feedback.already', names));
      return { individuals: [], asked: new Set(all.map(({ ueid }) => ueid)), names };
    },
    async save({ individuals, asked }, subject) {
      // Nobody is asked twice: by a colleague, or by an earlier try whose answer was lost.
      const before = await askedIn(subject);
      const missing = individuals.map(({ ueid }) => ueid).filter((ueid) => !before.has(ueid));
      if (missing.length > 0) {
        await new SingleEntry().send(
          async () => await candidateService.askFeedback(keyOf(subject), { individuals: missing }),
          async () => {
            const now = await askedIn(subject);
            return missing.every((ueid) => now.has(ueid));
          },
        );
      }
      if (subject.isAfterMove) moveEvents.leave(true, individuals.length, seen.search);
      else ratingEvents.sendRequest(individuals.length, asked.size, seen.available);
    },
    toast: 'candidate.feedback.sent',
    onLeft({ cause }, { isAfterMove }) {
      if (cause !== 'cancel') return;
      if (isAfterMove) moveEvents.leave(false, edit.value?.individuals.length ?? 0, seen.search);
      else ratingEvents.cancelRequest({ displayed: seen.available, ...seen });
    },
  });
  const see = (choice: typeof seen) => {
    seen = choice;
  };
  return { edit, see, connect: edit.connect.bind(edit) };
}

/** Asks colleagues what they think of somebody. Each finds it among their tasks. */
export const FeedbackDrawer = observer(function FeedbackDrawer() {
  const text = useText<Key>();
  const { edit, see } = useController(feedback);
  return (
    <EditFrame
      edit={edit}
      title="candidate.feedback.ask"
      subtitle={edit.context?.name}
      save="candidate.feedback.send"
      canSave={edit.value !== undefined && edit.value.individuals.length > 0}
    >
      {({ asked, names }) => (
        <div className="candidate-form">
          <p>{text('candidate.feedback.explained')}</p>
          {names && <QelAlert status="INFORMATION" text="candidate.feedback.already" args={[names]} />}
          <IndividualsField
            {...edit.field('individuals')}
            subject={edit.context!}
            header="candidate.feedback.whom"
            launcher="candidate.individuals.choose"
            without={asked}
            reports={{
              open: () => undefined,
              search: (...found) => ratingEvents.searchColleagues(edit.context!, ...found),
              apply: see,
              cancel: ratingEvents.cancelRequest,
            }}
          />
        </div>
      )}
    </EditFrame>
  );
});
