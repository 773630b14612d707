import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import type { List } from '@vandrel/framework/list';
import { observed } from '@vandrel/framework/observed';
import { observer } from 'mobx-react-lite';
import { type DocumentChange, onDocumentChange } from '../data/changes';
import { nameOf } from '../data/name';
import type { DocumentRecord } from '../data/records';
import { useOpen } from './document-list';

const rowsWithoutScrolling = 8;

/** The documents that were added since the list was opened. */
class AddedDocuments {
  documents: readonly DocumentRecord[] = [];

  constructor(private readonly caid: string) {
    observed(this);
  }
  connect() {
    return onDocumentChange('COMPANY', this.applyChange, this.caid);
  }
  forget(): void {
    this.documents = [];
  }
  private applyChange({ add = [], edit = [], remove = [] }: DocumentChange) {
    const isReplaced = (id: string) => remove.includes(id) || add.some((added) => added.id === id);
    const kept = this.documents.filter(({ id }) => !isReplaced(id));
    const current = kept.map((document) => edit.find(({ id }) => id === document.id) ?? document);
    this.documents = [...current, ...add];
  }
}

/**
 * Shows the documents that were added since the list was opened, if they are on another page or
 * further down.
 */
export const JustAdded = observer(function JustAdded({
  list,
  caid,
}: {
  list: List<DocumentRecord, any>;
  caid: string;
}) {
  const addedDocuments = useController(() => new AddedDocuments(caid));
  const open = useOpen('COMPANY', list);
  const visibleRows = list.rows.slice(0, rowsWithoutScrolling);
  const visibleIds = visibleRows.map(({ id }) => id);
  const outOfSight = addedDocuments.documents.filter(({ id }) => !visibleIds.includes(id));
  if (outOfSight.length === 0) return null;
  return (
    <QelAlert
      status="SUCCESS"
      header="documents.justAdded"
      className="documents-just-added"
      onDismiss={addedDocuments.forget}
    >
      {outOfSight.map((document) => (
        <QelButton
          key={document.id}
          kind="tertiary"
          size="small"
          text={nameOf(document)}
          onClick={() => open(document)}
        />
      ))}
    </QelAlert>
  );
});
