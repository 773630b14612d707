import { textMatcher } from '@vandrel/core/search-text';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelCheck } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { difference } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { QuestionTopic } from '../../data/review-records';
import { questionAnalytics } from '../analytics/wizard-analytics';
import { questionSetupFactsOf } from '../analytics/words';
import { isFromLibrary, questionsIn } from '../model/scoring';
import type { Key } from '../texts/en';
import type { QuestionsDrawerContext } from './open-drawer';

interface LibraryForm {
  /** The IDs of the chosen questions. */
  ids: readonly number[];
}

const libraryIdsIn = ({ draft, place }: QuestionsDrawerContext) =>
  draft
    .sectionAt(place)!
    .questions.filter(isFromLibrary)
    .map(({ questionId }) => questionId!);

const createLibraryForm = () =>
  new EditDrawer<LibraryForm, QuestionsDrawerContext>({
    open: (context) => ({ ids: libraryIdsIn(context) }),
    save({ ids }, context) {
      const { draft, place } = context;
      const idsBefore = libraryIdsIn(context);
      const addedIds = ids.filter((id) => !idsBefore.includes(id));
      const addedQuestions = addedIds.map((questionId) => ({
        questionId,
        topicId: topicOf(questionId, draft.setupData.library)?.topicId,
        isScoringRequired: true,
        isWrittenResponseRequired: false,
      }));
      draft.change(() => {
        const section = draft.sectionAt(place)!;
        const keptQuestions = section.questions.filter(
          (one) => !isFromLibrary(one) || ids.includes(one.questionId!),
        );
        section.questions = [...keptQuestions, ...addedQuestions];
      });
    },
  });

const topicOf = (id: number, library: readonly QuestionTopic[]) =>
  library.find(({ questions }) => questions.some(({ questionId }) => questionId === id));

/** Returns the topics with a matching title, and the matching questions of all others. */
function searchLibrary(
  library: readonly QuestionTopic[],
  searchText: string,
): readonly QuestionTopic[] {
  const matches = textMatcher(searchText);
  const topics = library.map((topic) => {
    if (matches(topic.title)) return topic;
    return { ...topic, questions: topic.questions.filter(({ text }) => matches(text)) };
  });
  return topics.filter(({ questions }) => questions.length > 0);
}

/** Lets the user choose questions from the library, which are grouped by topic. */
export const LibraryDrawer = observer(function LibraryDrawer() {
  const text = useText<Key>();
  const edit = useController(createLibraryForm);
  const [searchText, setSearchText] = useState('');
  return (
    <EditDrawerFrame edit={edit} title="reviews.library" save="qel.core.label.apply">
      {({ ids }) => {
        const { draft, place } = edit.context!;
        const definition = draft.review.definitions[place.type]!;
        const idsInSection = libraryIdsIn(edit.context!);
        const allIds = questionsIn(definition).map(({ questionId = 0 }) => questionId);
        const idsInOtherSections = difference(allIds, idsInSection);
        const choose = (id: number, topic: string, isIn: boolean) => {
          edit.member('ids', id).onChange(isIn);
          if (isIn) return;
          questionAnalytics.removeQuestion(questionSetupFactsOf(draft.review, place.type), {
            isPredefined: true,
            isInDrawer: true,
            topic,
          });
        };
        const topics = searchLibrary(draft.setupData.library, searchText);
        return (
          <>
            <ZrtInputContainer>
              <input
                type="search"
                aria-label={text('reviews.library.search')}
                placeholder={text('reviews.library.search')}
                value={searchText}
                onChange={({ target }) => setSearchText(target.value)}
              />
            </ZrtInputContainer>
            {topics.length === 0 && <QelEmptyStateMessage title="qel.core.selector.notFound" />}
            {topics.map(({ topicId, title, questions }) => (
              <fieldset key={topicId} className="reviews-group">
                <legend>{title}</legend>
                {questions.map(({ questionId, text: question }) => (
                  <QelCheck
                    key={questionId}
                    name={`question.${questionId}`}
                    label={question}
                    value={ids.includes(questionId) || idsInOtherSections.includes(questionId)}
                    disabled={idsInOtherSections.includes(questionId)}
                    onChange={(isIn) => choose(questionId, title, isIn)}
                  />
                ))}
              </fieldset>
            ))}
          </>
        );
      }}
    </EditDrawerFrame>
  );
});
