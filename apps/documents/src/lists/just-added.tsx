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

/** The number of rows that are visible without scrolling. */
const inSight = 8;

class Added {
  documents: readonly DocumentRecord[] = [];

  constructor(private readonly caid: string) {
    observed(this);
  }
  connect() {
    return onDocumentChange('COMPANY', this.take, this.caid);
  }
  forget(): void {
    this.documents = [];
  }
  private take({ add = [], edit = [], remove = [] }: DocumentChange) {
    const left = this.documents.filter(
      ({ id }) => !remove.includes(id) && !add.some((one) => one.id === id),
    );
    this.documents = [
      ...left.map((document) => edit.find(({ id }) => id === document.id) ?? document),
      ...add,
    ];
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
  const added = useController(() => new Added(caid));
  const open = useOpen('COMPANY', list);
  const shown = new Set(list.rows.slice(0, inSight).map(({ id }) => id));
  const away = added.documents.filter(({ id }) => !shown.has(id));
  if (away.length === 0) return null;
  return (
    <QelAlert
      status="SUCCESS"
      header="documents.justAdded"
      className="documents-just-added"
      onDismiss={added.forget}
    >
      {away.map((document) => (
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
