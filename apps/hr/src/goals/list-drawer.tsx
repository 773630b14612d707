import '../notes/notes.css';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelReusableError } from '@vandrel/framework/kit/reusable-error';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { isOwn } from '../notes/notes-service';
import type { Key } from '../notes/texts/en';
import { GoalCard } from './goal-card';
import { GoalListController, goalCompletionMessageArea, goalFilters } from './list-controller';

export const GoalListDrawer = observer(function GoalListDrawer() {
  const list = useController(() => new GoalListController());
  const { drawer, load, subject } = list;
  const title = isOwn(subject)
    ? 'goals.own'
    : 'vandrel.app.humanresources.drawers.gdGoalsListDrawers.header.title';
  return (
    <DrawerFrame
      title={title}
      subtitle={drawer.context?.personName}
      actions={<QelButton kind="primary" icon="cross-plus" text="goals.new" onClick={list.add} />}
    >
      <QelReusableError id={goalCompletionMessageArea} onRetry={list.retryCompletion} />
      <QelLoad
        load={load}
        header="goals.failed"
        className="notes-form"
        skeleton={<QelSkeleton rows={4} />}
      >
        {(all) =>
          all.length === 0 ? (
            <QelEmptyStateMessage
              icon="ico_document_list_pen"
              title="goals.none"
              description={isOwn(subject) ? 'goals.noneText' : 'goals.noneText.others'}
            />
          ) : (
            <Goals list={list} />
          )
        }
      </QelLoad>
    </DrawerFrame>
  );
});

const Goals = observer(function Goals({ list }: { list: GoalListController }) {
  const text = useText<Key>();
  const { goals, filter } = list;
  return (
    <div className="notes-form">
      <fieldset className="notes-group">
        <legend className="sr-only">{text('goals.show')}</legend>
        <div className="notes-boxes">
          {goalFilters.map((one) => (
            <label key={one} className="qel-check">
              <input
                type="radio"
                name="goals.shown"
                checked={filter === one}
                onChange={() => list.setFilter(one)}
              />
              {text(`goals.${one}`)}
            </label>
          ))}
        </div>
      </fieldset>
      {goals.length === 0 ? (
        <QelEmptyStateMessage title="goals.nothingShown" />
      ) : (
        <ul className="notes-cards">
          {goals.map((goal) => (
            <li key={goal.id}>
              <GoalCard goal={goal} optionsOf={list.optionsOf} onComments={list.openComments} />
            </li>
          ))}
        </ul>
      )}
    </div>
  );
});
