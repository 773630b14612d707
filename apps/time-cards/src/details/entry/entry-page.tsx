import { lastNameFirst } from '@vandrel/core/person-name';
import { useDates } from '@vandrel/framework/kit/dates';
import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import type { EntryEditing } from '../details';
import type { CardStage } from '../stage-controller';
import { EntryEditor } from './entry-editor';

const textPrefix = 'vandrel.app.time.card.entry';

/**
 * The page for editing an entry on phones. The previous page returns when the entry is saved or
 * discarded.
 */
export function EntryPage({ stage, editing }: { stage: CardStage; editing: EntryEditing }) {
  const dates = useDates();
  const { person, day: openDay } = stage.details;
  const name = lastNameFirst(person!.LastName, person!.FirstName);
  const day = dates.day(editing.day, 'weekday');
  // The link back leads to the page of the day, or else to the time card.
  const [backText, information] = openDay ? [day, name] : [name, day];
  return (
    <>
      <QelUnifiedHeader
        breadcrumb={<BackLink text={backText} onClick={() => void stage.cancelEditing()} />}
        titleKey={editing.entry ? `${textPrefix}.edit` : `${textPrefix}.add`}
        information={information}
      />
      <EntryEditor
        context={stage.context}
        editing={editing}
        onEnd={stage.details.endEditing}
        onCancel={stage.cancelEditing}
      />
    </>
  );
}
