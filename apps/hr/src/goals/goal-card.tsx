import '../notes/notes.css';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelRowMenu, type RowMenuOption } from '@vandrel/framework/kit/row-menu';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { useText } from '@vandrel/framework/locale';
import type { Goal } from '../data/goals';
import { AuthorAndDate, useAuthorName } from '../notes/author-and-date';
import { FileLink, LinkButton } from '../notes/note-card';
import { Tags } from '../notes/tags';
import type { Key } from '../notes/texts/en';
import { dayIn } from '../reviews/model/local-time';
import { goals } from './goals-service';

interface GoalCardProps {
  goal: Goal;
  /** Called when the menu opens. If missing, the card has no menu. */
  optionsOf?(goal: Goal): readonly RowMenuOption[];
  onComments?(goal: Goal): void;
}

export function GoalCard({ goal, optionsOf, onComments }: GoalCardProps) {
  const text = useText<Key>();
  const {
    title,
    description,
    tags,
    isComplete,
    createdBy,
    createdByUEId,
    createdDate,
    lastChangedDate,
  } = goal;
  const [file] = goal.attachments;
  const author = useAuthorName()(
    createdByUEId,
    createdBy.name?.displayFirstName,
    createdBy.name?.displayLastName,
  );
  return (
    <article className="notes-card">
      <header>
        <div>
          <h3>{title}</h3>
          <AuthorAndDate
            author={author}
            createdDate={createdDate}
            changedDate={lastChangedDate}
            hasTimes={!onComments}
          />
        </div>
        {optionsOf && (
          <QelRowMenu label={text('notes.options', title)} options={() => optionsOf(goal)} />
        )}
      </header>
      {description && <p className="notes-words">{description}</p>}
      <GoalDays goal={goal} />
      <Tags tags={tags} />
      {file &&
        // Without a `docId`, the file can't be opened, so only its name is shown.
        (file.docId ? (
          <FileLink file={file} onOpen={() => goals.download(goal, file)} />
        ) : (
          <small>{file.name}</small>
        ))}
      {onComments && (
        <footer>
          <span>
            {isComplete && <QelStatusIndicator statusType="SUCCESS" text="goals.completed.one" />}
          </span>
          <Comments goal={goal} onOpen={() => onComments(goal)} />
        </footer>
      )}
    </article>
  );
}

/** Shows the period of the goal, or the day on which it was completed. */
export function GoalDays({
  goal: { isComplete, completedDate, startDate, endDate },
}: {
  goal: Goal;
}) {
  const text = useText<Key>();
  const dates = useDates();
  const daysText = () => {
    if (isComplete && completedDate)
      return text('goals.completedOn', dates.day(dayIn(completedDate)));
    if (endDate) return dates.period({ startDate, endDate });
    return startDate && text('goals.since', dates.day(startDate));
  };
  return <small>{daysText()}</small>;
}

const keys = 'vandrel.app.humanresources.goals';

function Comments({ goal: { title, commentCount = 0 }, onOpen }: { goal: Goal; onOpen(): void }) {
  const text = useText<Key>();
  const linkText = () => {
    if (commentCount === 0) return text(`${keys}.addComment`);
    if (commentCount === 1) return text(`${keys}.viewOneComment`);
    return text(`${keys}.viewMultipleComments`, commentCount);
  };
  return (
    <LinkButton onClick={onOpen}>
      {linkText()}
      <span className="sr-only">: {title}</span>
    </LinkButton>
  );
}
