import './notes.css';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelFlyout } from '@vandrel/framework/kit/flyout';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { useRef, useState } from 'react';
import { noteListAnalytics } from './analytics';
import { areReversed, DayRangeFields } from './day-range-fields';
import type { NoteListController } from './list-controller';
import { type NoteFilter, noFilter } from './notes-service';
import { TagField } from './tags';
import type { Key } from './texts/en';

/** If only one day is set, it is both the first and the last. */
const withBothDays = ({ from, to, tags }: NoteFilter): NoteFilter => ({
  from: from || to,
  to: to || from,
  tags,
});

/** Lets the user filter the notes. The choice takes effect when it is applied. */
export const NoteFilterButton = observer(function NoteFilterButton({
  list,
}: {
  list: NoteListController;
}) {
  const text = useText<Key>();
  const [edited, setEdited] = useState(noFilter);
  const isApplying = useRef(false);
  const { from, tags } = list.filter;
  const filterCount = (from ? 1 : 0) + (tags.length > 0 ? 1 : 0);
  const label = text('vandrel.app.humanresources.hrLog.filter');
  const begin = () => {
    isApplying.current = false;
    setEdited(list.filter);
    noteListAnalytics.openFilters(list.listShown);
  };
  const apply = () => {
    isApplying.current = true;
    list.apply(withBothDays(edited));
  };
  return (
    <QelFlyout
      header={label}
      launcher={
        <QelButton
          size="small"
          icon="filter-slider"
          text={filterCount > 0 ? `${label} (${filterCount})` : label}
        />
      }
      footer={
        <QelButton
          kind="primary"
          size="small"
          text="qel.core.label.apply"
          disabled={areReversed(edited)}
          onClick={apply}
        />
      }
      onOpen={begin}
      onClose={() => {
        if (!isApplying.current) noteListAnalytics.cancelFilters(list.listShown);
      }}
    >
      <div className="notes-filter">
        <DayRangeFields value={edited} onChange={(days) => setEdited({ ...edited, ...days })} />
        <p className="notes-hint">{text('notes.oneDay')}</p>
        {!list.isOwn && (
          <TagField
            value={edited.tags}
            onChange={(chosen) => setEdited({ ...edited, tags: chosen })}
          />
        )}
      </div>
    </QelFlyout>
  );
});
