import './categories';
import { useController } from '@vandrel/framework/controller';
import type { DialogProps } from '@vandrel/framework/dialogs';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import { QelField } from '@vandrel/framework/kit/field';
import { QelFilePicker } from '@vandrel/framework/kit/file-picker';
import { useText } from '@vandrel/framework/locale';
import { without } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { useLayoutEffect, useState } from 'react';
import { largestTicketMb } from '../../records/tickets';
import type { Key } from '../texts/en';
import { ticketCategories } from './category-registry';
import { type NewTicketData, newTicket, type TicketFormProps } from './new-ticket';

export const testIdPrefix = 'ticket-management-banner';

export const CreateTicketDialog = observer(function CreateTicketDialog(
  props: DialogProps<NewTicketData>,
) {
  const { data, hold, leave } = props;
  const text = useText<Key>();
  const edit = useController(() => newTicket(props));
  const canCloseWhileSending = data.fromReportingApp;
  const isHeld = edit.isSending && (canCloseWhileSending ? 'free' : true);
  useLayoutEffect(() => hold(isHeld), [hold, isHeld]);
  const cancel = () => {
    if (!edit.isSending || canCloseWhileSending) leave();
  };
  const { ticketCategory, files } = edit.value;
  return (
    <EditDialog
      edit={edit}
      title={<span data-testid={`${testIdPrefix}.headerText`}>{text('tickets.create')}</span>}
      save="tickets.send"
      canSave={!ticketCategory || ticketCategories.getFormComponent(ticketCategory) !== undefined}
      autoId={testIdPrefix}
      testId={`${testIdPrefix}.dialog`}
      errorId={`${testIdPrefix}.errorMessage`}
      onCancel={cancel}
    >
      {() => (
        <div className="tickets-form">
          <p className="tickets-note">
            {text('tickets.client')}: {data.company.displayName}
          </p>
          <TicketCategorySelect edit={edit} />
          {ticketCategory && (
            <>
              <TicketCategoryForm edit={edit} company={data.company} testIdPrefix={testIdPrefix} />
              <QelField {...edit.field('additionalDetails')} label="tickets.details" rows={4} />
              <QelFilePicker
                label="tickets.files"
                multiple
                maxSizeMb={largestTicketMb}
                onFiles={(added) => edit.change({ files: [...edit.value.files, ...added] })}
                onRemove={(file) => edit.change({ files: without(files, file) })}
              />
            </>
          )}
        </div>
      )}
    </EditDialog>
  );
});

function TicketCategorySelect({ edit }: Pick<TicketFormProps, 'edit'>) {
  const text = useText<Key>();
  const [categories] = useState(() => ticketCategories.getCategories());
  return (
    <div data-testid={`${testIdPrefix}.category.field`}>
      <QelField
        {...edit.field('ticketCategory')}
        label="tickets.category"
        partId={(part) => (part === 'label' ? `${testIdPrefix}.selectCategoryLabel` : undefined)}
        required
        error="tickets.categoryMissing"
      >
        {(control) => (
          <select {...control} data-testid={`${testIdPrefix}.categorySelect`}>
            <option value="">{text('tickets.choose')}</option>
            {categories.map(({ id, displayName, description }) => (
              <option key={id} value={id} title={text(description as Key)}>
                {text(displayName as Key)}
              </option>
            ))}
          </select>
        )}
      </QelField>
    </div>
  );
}

const TicketCategoryForm = observer(function TicketCategoryForm(props: TicketFormProps) {
  const { ticketCategory } = props.edit.value;
  const Form = ticketCategories.getFormComponent(ticketCategory);
  if (Form) return <Form {...props} />;
  return (
    <QelAlert
      status="ERROR"
      header="tickets.unsupported"
      text="tickets.unsupportedText"
      args={[ticketCategory]}
      autoId={`${testIdPrefix}.unsupported-category`}
    />
  );
});
