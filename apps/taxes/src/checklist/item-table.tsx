import { useAction } from '@vandrel/framework/action';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelRowMenu } from '@vandrel/framework/kit/row-menu';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { useText } from '@vandrel/framework/locale';
import { useNarrow } from '@vandrel/framework/narrow';
import { observer } from 'mobx-react-lite';
import { useRef } from 'react';
import { itemStatuses } from '../shared/codes';
import type { ChecklistItem } from '../shared/records';
import { openItemsFirst, useChecklist } from './checklist';
import { ids } from './ids';
import { ChecklistStatusChip, statusOptions } from './status';
import type { Key } from './texts/en';

const id = ids.TAX_CHECKLIST.TAX_CHECKLIST_TABLE;

export const TaxChecklistTable = observer(function TaxChecklistTable({
  canEdit,
}: {
  canEdit: boolean;
}) {
  const text = useText<Key>();
  const dates = useDates();
  const { items, quarter, lastDay } = useChecklist();
  const due = text('taxes.checklist.due', dates.day(lastDay, 'weekday'));
  return (
    <QelCard
      autoId={id}
      className="taxes-checklist"
      header={text('taxes.checklist.quarter', quarter)}
      description={due}
    >
      <QelMessages id={id} />
      <QelLoad load={items} partsId={id} skeleton={<QelSkeleton rows={4} />}>
        {(loaded) =>
          loaded.length > 0 ? (
            <Table items={openItemsFirst(loaded)} canEdit={canEdit} />
          ) : (
            <QelEmptyStateMessage
              title="taxes.checklist.none"
              description="taxes.checklist.noneText"
            />
          )
        }
      </QelLoad>
    </QelCard>
  );
});

interface RowsProps {
  canEdit: boolean;
  /** True if there is no room for a status column. */
  isNarrow?: boolean;
}

function Table({ items, canEdit }: RowsProps & { items: readonly ChecklistItem[] }) {
  const text = useText<Key>();
  const place = useRef<HTMLDivElement>(null);
  const isNarrow = useNarrow(place, 560);
  return (
    <div ref={place}>
      <table className="zrt-table">
        <thead>
          <tr>
            <th scope="col">{text('taxes.checklist.item')}</th>
            {!isNarrow && <th scope="col">{text('taxes.checklist.status')}</th>}
            <th scope="col">
              <span className="sr-only">{text('taxes.checklist.actions')}</span>
            </th>
          </tr>
        </thead>
        <tbody>
          {items.map((item) => (
            <Row key={item.itemName} item={item} canEdit={canEdit} isNarrow={isNarrow} />
          ))}
        </tbody>
      </table>
    </div>
  );
}

const Row = observer(function Row({
  item,
  canEdit,
  isNarrow,
}: RowsProps & { item: ChecklistItem }) {
  const text = useText<Key>();
  const checklist = useChecklist();
  const { itemName, itemChecked } = item;
  const title = item.title ?? text('taxes.checklist.unnamed');
  const open = () => void checklist.steps.open(itemName);
  const isOpen = itemChecked === itemStatuses.incomplete;
  const hasReview = !canEdit || isOpen || itemChecked === itemStatuses.complete;
  const isToReview = canEdit && isOpen;
  const idOf = (part: string) => `${id}.entry.${part}.${itemName}`;
  const chip = (
    <ChecklistStatusChip
      itemChecked={itemChecked}
      autoId={idOf(isNarrow ? 'status.mobile' : 'status')}
    />
  );
  return (
    <tr data-testid={`${id}.entry.${itemName}`}>
      <th scope="row">
        {title}
        {item.subtitle && <small>{item.subtitle}</small>}
        {isNarrow && <div>{chip}</div>}
      </th>
      {!isNarrow && <td>{chip}</td>}
      <td>
        <div className="taxes-checklist-actions">
          {hasReview && (
            <QelButton
              kind={isToReview ? 'secondary' : 'tertiary'}
              autoId={idOf(isToReview ? 'review' : 'view')}
              onClick={open}
            >
              {text(isToReview ? 'taxes.checklist.review' : 'taxes.checklist.view')}{' '}
              <span className="sr-only">{title}</span>
              {!canEdit && <QelIcon name="arrow-line-right" autoId={idOf('rightArrowGlyph')} />}
            </QelButton>
          )}
          {canEdit && <ChecklistRowControls item={item} title={title} />}
        </div>
      </td>
    </tr>
  );
});

/** The menu of a row, which changes the status without opening the item. */
function ChecklistRowControls({ item, title }: { item: ChecklistItem; title: string }) {
  const text = useText<Key>();
  const checklist = useChecklist();
  const setting = useAction((status: string) => checklist.update(item, status), {
    id,
    about: title,
  });
  const others = statusOptions.filter(([status]) => status !== item.itemChecked);
  const options = () =>
    others.map(([status, name]) => ({
      text: name,
      disabled: setting.isRunning,
      onClick: () => setting.run(status),
    }));
  return <QelRowMenu label={text('taxes.checklist.more', title)} options={options} />;
}
