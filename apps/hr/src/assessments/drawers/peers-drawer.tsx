import '../../reviews/reviews.css';
import '../assessments.css';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { QelOptionSelector } from '@vandrel/framework/kit/selector';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { useRef, useState } from 'react';
import { usePeriodText } from '../../reviews/lists/period-text';
import { nameOf } from '../../reviews/model/name';
import { titleOf } from '../../reviews/model/scoring';
import { peerAnalytics } from '../analytics';
import type { Key } from '../texts/en';
import { PeersController } from './peers-controller';

/** Lets a supervisor choose the peers who review each of their employees. */
export const PeersDrawer = observer(function PeersDrawer() {
  const controller = useController(() => new PeersController());
  const { edit, employees } = controller;
  const { title } = edit.context?.peerReview.review ?? {};
  return (
    <EditDrawerFrame
      edit={edit}
      title="assessments.toChoose"
      subtitle={title}
      canSave={employees.state === 'loaded'}
    >
      {() => (
        <div className="assessments-read">
          <Questions controller={controller} />
          <QelLoad
            load={employees}
            header="assessments.candidatesFailed"
            autoId="assign-peer-reviewers-error"
          >
            {() => (
              <QelCardList>
                {controller.reviewees.map((weid) => (
                  <Reviewee key={weid} controller={controller} weid={weid} />
                ))}
              </QelCardList>
            )}
          </QelLoad>
        </div>
      )}
    </EditDrawerFrame>
  );
});

/** Shows the questions that the peers will get. */
const Questions = observer(function Questions({
  controller: { edit },
}: {
  controller: PeersController;
}) {
  const [isOpen, setIsOpen] = useState(false);
  const { peerReview, isEmployee } = edit.context!;
  const { sections = [], topics = [], scoringMethod } = peerReview.review.definitions.peer ?? {};
  const toggle = (next: boolean) => {
    if (edit.isSending) return;
    peerAnalytics.fold(peerReview, isEmployee, next);
    setIsOpen(next);
  };
  const topicOf = (id: number | undefined) => topics.find(({ topicId }) => topicId === id)?.title;
  return (
    <QelCard
      collapsible
      open={isOpen}
      onToggle={toggle}
      header="assessments.peers.questions"
      description={scoringMethod?.title ? titleOf(scoringMethod) : undefined}
    >
      <ol className="assessments-questions">
        {sections.flatMap(({ questions }, place) =>
          questions.map((question, index) => (
            <li key={`${place} ${index}`}>
              <p>{question.text}</p>
              <small>{topicOf(question.topicId)}</small>
            </li>
          )),
        )}
      </ol>
    </QelCard>
  );
});

const Reviewee = observer(function Reviewee({
  controller,
  weid,
}: {
  controller: PeersController;
  weid: string;
}) {
  const text = useText<Key>();
  const periodText = usePeriodText();
  const { edit, employees } = controller;
  const { peerReview, isEmployee } = edit.context!;
  const hasSearched = useRef(false);
  const reviewee = employees.value!.find(({ workerId }) => workerId === weid);
  const chosenIds = edit.value![weid] ?? [];
  const startedPeers = controller.startedPeersOf(weid);
  const options = controller.candidatesFor(weid).map((one) => ({
    id: one.workerId,
    displayName: nameOf(one),
    ...(startedPeers.includes(one.workerId)
      ? { secondaryText: text('assessments.peers.begun'), disabled: true }
      : { secondaryText: one.employeeId }),
  }));
  const chosenOptions = options.filter(({ id }) => chosenIds.includes(id));
  const peerTexts = chosenOptions.map(({ displayName }) => displayName);
  const hiddenCount = controller.hiddenPeersOf(weid).length;
  if (hiddenCount > 0) peerTexts.push(text('assessments.peers.unseen', hiddenCount));
  const flyout = () => ({ chosen: chosenIds.length, hasSearched: hasSearched.current });
  const search = () => {
    if (hasSearched.current) return;
    hasSearched.current = true;
    peerAnalytics.searchPeople(peerReview, isEmployee, flyout());
  };
  const apply = (peerIds: readonly string[]) => {
    const applied = { ...flyout(), chosen: peerIds.length };
    peerAnalytics.applyPeople(peerReview, isEmployee, applied, options.length);
    controller.choose(weid, peerIds);
  };
  const revieweeName = reviewee ? nameOf(reviewee) : weid;
  return (
    // Catches the input of the search field in the open list, because input events bubble.
    <li onInput={({ target }) => (target as HTMLInputElement).type === 'search' && search()}>
      <span className="zrt-lines">
        {revieweeName}
        <small>{periodText(controller.daysOf(weid))}</small>
        <small>{peerTexts.join(', ') || text('assessments.peers.none')}</small>
      </span>
      <QelOptionSelector
        multiple
        header={text('assessments.peers.of', revieweeName)}
        options={options}
        value={chosenOptions}
        launcher={
          <QelButton
            kind="tertiary"
            size="small"
            text={
              chosenIds.length > 0
                ? 'vandrel.app.humanresources.edit.label'
                : 'assessments.peers.add'
            }
          />
        }
        onOpen={() => {
          hasSearched.current = false;
          peerAnalytics.openPeople(peerReview, isEmployee, flyout());
        }}
        onApply={(peers) => apply(peers.map(({ id }) => String(id)))}
        onCancel={() =>
          peerAnalytics.cancelPeople(peerReview, isEmployee, flyout(), options.length)
        }
      />
    </li>
  );
});
