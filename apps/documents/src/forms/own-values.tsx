import './forms.css';
import { useController } from '@vandrel/framework/controller';
import { EditForm } from '@vandrel/framework/edit-form';
import { EditFields } from '@vandrel/framework/kit/edit-fields';
import { QelField } from '@vandrel/framework/kit/field';
import { FigureInput, type FigureInputProps } from '@vandrel/framework/kit/figure-field';
import { QelLoad } from '@vandrel/framework/kit/load';
import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { observer } from 'mobx-react-lite';
import { type FocusEvent, useState } from 'react';
import { flushSync } from 'react-dom';
import { nameOf } from '../data/name';
import type {
  CustomFieldType,
  PersonalCustomField,
  PersonalCustomFields,
  WorkerDocumentRecord,
} from '../data/records';
import { type DocumentsStage, useDocumentsStage } from '../stage/stage';
import type { Key } from '../texts/en';
import { customFieldsOf, saveCustomFields } from './custom-fields';
import { faultOf, shownNumber, updatesIn, valueIn } from './values';

/**
 * Shows the custom fields of the user that a form contains, before the form itself. Some are only
 * shown, others have to be filled in.
 */
export const OwnValues = observer(function OwnValues() {
  const stage = useDocumentsStage();
  const { company } = usePlace();
  const document = stage.openedDocument?.document as WorkerDocumentRecord | undefined;
  const { load } = useController(() =>
    loadOnce(async () =>
      company && document ? customFieldsOf(company.caid, document) : { categories: [] },
    ),
  );
  if (!document || !company) return null;
  return (
    <>
      <QelUnifiedHeader
        titleKey="documents.values.title"
        breadcrumb={
          <BackLink
            text={stage.openedDocument?.from ? 'documents.backToTasks' : 'documents.own.title'}
            onClick={() => void stage.leave()}
          />
        }
        information={nameOf(document)}
      />
      <QelLoad load={load} header="documents.values.notLoaded">
        {(fields) => (
          <Values caid={company.caid} document={document} categories={fields.categories} />
        )}
      </QelLoad>
    </>
  );
});

interface ValuesProps extends PersonalCustomFields {
  caid: string;
  document: WorkerDocumentRecord;
}

/** Saves the custom fields and then opens the form. */
class ValuesEdit extends EditForm<Record<string, string>> {
  constructor(
    private readonly stage: DocumentsStage,
    { caid, document, categories }: ValuesProps,
  ) {
    const all = categories.flatMap(({ customFields = [] }) => customFields);
    super({
      start: Object.fromEntries(all.map((field) => [field.entityKey, valueIn(field)])),
      save: async (values) => {
        const updates = updatesIn(all, values, this.knownRecord.possible);
        if (updates.length > 0) await saveCustomFields(caid, document, updates);
      },
      about: nameOf(document),
    });
  }

  override async save(): Promise<void> {
    await super.save();
    if (!this.isUnsaved) await this.stage.turnTo('form');
  }
}

function Values(props: ValuesProps) {
  const text = useText<Key>();
  const stage = useDocumentsStage();
  const edit = useController(() => new ValuesEdit(stage, props));
  return (
    <div className="forms-values">
      <p>{text('documents.values.text')}</p>
      <EditFields edit={edit} save="documents.values.next">
        {() =>
          props.categories.map(({ entityKey, name, customFields = [] }) => (
            <fieldset key={entityKey} className="forms-input">
              <legend>{name}</legend>
              {customFields.map((field) => (
                <Value key={field.entityKey} field={field} {...edit.field(field.entityKey)} />
              ))}
            </fieldset>
          ))
        }
      </EditFields>
    </div>
  );
}

interface ValueProps {
  field: PersonalCustomField;
  name: string;
  value?: string;
  onChange(value: string): void;
}

function Value({ field, ...edited }: ValueProps) {
  const text = useText<Key>();
  const { name: label, dataType, dropDownOptions = [] } = field;
  const fault = faultOf(field, edited.value ?? '');
  const shared = {
    ...edited,
    label,
    required: true,
    error: fault && text(fault.text, fault.max ?? ''),
    isWrong: fault !== undefined,
  };
  if (dataType === 'Boolean') {
    const options = [
      ['true', 'documents.values.yes'],
      ['false', 'documents.values.no'],
    ] as const;
    return <QelField {...shared} empty="—" options={options} />;
  }
  if (dataType === 'Dropdown')
    return (
      <QelField
        {...shared}
        empty="—"
        options={dropDownOptions.map(
          ({ entityKey, name }) => [entityKey, name || entityKey] as const,
        )}
      />
    );
  if (dataType.startsWith('Numeric'))
    return (
      <QelField {...shared}>
        {(control) => <NumberInput {...control} dataType={dataType} />}
      </QelField>
    );
  return <QelField {...shared} type={dataType === 'Date' ? 'date' : 'text'} />;
}

/** An input for numbers. While it has no focus, the number is formatted. */
function NumberInput({
  dataType,
  value,
  onBlur,
  ...input
}: FigureInputProps & { dataType: CustomFieldType }) {
  const [isInside, setIsInside] = useState(false);
  const enter = ({ currentTarget }: FocusEvent<HTMLInputElement>) => {
    // The text changes when the input gets the focus, so the browser's selection is lost. The new
    // text is selected instead.
    flushSync(() => setIsInside(true));
    currentTarget.select();
  };
  const leave = (event: FocusEvent<HTMLInputElement>) => {
    setIsInside(false);
    onBlur?.(event);
  };
  const shown = isInside ? value : shownNumber(dataType, `${value ?? ''}`);
  return <FigureInput {...input} value={shown} onFocus={enter} onBlur={leave} />;
}
