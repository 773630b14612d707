import { lastNameFirst } from '@vandrel/core/person-name';
import { useDates } from '@vandrel/framework/kit/dates';
import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import type { EntryEditing } from '../details';
import type { CardStage } from '../stage-controller';
import { EntryEditor } from './entry-editor';

const idPrefix = 'vandrel.app.time.card.entry';

/**
 * The page for editing an entry on phones. The previous page returns when the entry is saved or
 * discarded.
 */
export function EntryPage({ stage, editing }: { stage: CardStage; editing: EntryEditing }) {
  const dates = useDates();
  const { person, day: below } = stage.details;
  const name = lastNameFirst(person!.LastName, person!.FirstName);
  const day = dates.day(editing.day, 'weekday');
  const [from, about] = below ? [day, name] : [name, day];
  return (
    <>
      <QelUnifiedHeader
        breadcrumb={<BackLink text={from} onClick={() => void stage.giveUp()} />}
        titleKey={editing.entry ? `${idPrefix}.edit` : `${idPrefix}.add`}
        information={about}
      />
      <EntryEditor
        context={stage.context}
        editing={editing}
        onEnd={stage.details.endEditing}
        onCancel={stage.giveUp}
      />
    </>
  );
}
