import { useController } from '@vandrel/framework/controller';
import { EditForm } from '@vandrel/framework/edit-form';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelRadios } from '@vandrel/framework/kit/field';
import { EditStep } from '@vandrel/framework/kit/steps';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { itemStatuses } from '../shared/codes';
import { LockedCard } from '../shared/locked-card';
import { useChecklist } from './checklist';
import { ids } from './ids';
import { ChecklistInstructionsCard } from './instructions-card';
import { ChecklistStatusChip, statusOptions } from './status';
import type { Key } from './texts/en';

const { ID: id, VIEW_ONLY_CARD, STATUS_SELECTION_CARD } = ids.CHECKLIST_ITEM_REVIEW_STEP;

export const ItemReview = observer(function ItemReview({ canEdit }: { canEdit: boolean }) {
  const text = useText<Key>();
  const dates = useDates();
  const { reviewedItem, deadline } = useChecklist();
  // Keeps the item as it was when it was opened.
  const [{ item, content }] = useState(reviewedItem!);
  return (
    <div className="quon-layout-macro-col-one" data-testid={id}>
      {content && (
        <>
          <QelAlert
            status="INFORMATION"
            header={content.banner.caption}
            text={content.banner.description}
          />
          <ChecklistInstructionsCard
            instructions={content.instructions}
            deadline={deadline ? dates.day(deadline, 'weekday') : text('taxes.checklist.deadline')}
            isDone={item.itemChecked === itemStatuses.complete}
          />
        </>
      )}
      <div>
        {canEdit ? (
          <StatusForm />
        ) : (
          <LockedCard
            autoId={VIEW_ONLY_CARD}
            header="taxes.checklist.status"
            headerActions={<ChecklistStatusChip itemChecked={item.itemChecked} />}
          />
        )}
      </div>
    </div>
  );
});

function StatusForm() {
  const checklist = useChecklist();
  const edit = useController(() => {
    const { item } = checklist.reviewedItem!;
    return new EditForm({
      start: { status: item.itemChecked },
      loadCurrent: async () => ({ status: await checklist.readCurrentStatus(item) }),
      isStored: true,
      save: ({ status }) => checklist.update(item, status!),
      about: item.title,
    });
  });
  return (
    <EditStep
      edit={edit}
      text="taxes.checklist.confirm"
      errorId={ids.TAX_CHECKLIST.UPDATE_STATUS_ERROR}
      onDone={() => checklist.steps.open()}
    >
      {({ status }) => (
        <QelCard autoId={STATUS_SELECTION_CARD} header="taxes.checklist.status">
          <QelRadios
            name="checklistItemStatusRadioButtons"
            label="taxes.checklist.question"
            required
            error="taxes.checklist.choose"
            value={status}
            options={statusOptions}
            onChange={(chosen) => edit.change({ status: chosen })}
          />
        </QelCard>
      )}
    </EditStep>
  );
}
