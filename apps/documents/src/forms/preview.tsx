import { useAction } from '@vandrel/framework/action';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { fieldKinds, signatureFieldNames } from '@vandrel/pdf/fields';
import type { FormField, PdfForm } from '@vandrel/pdf/write';
import { type ReactNode, useState } from 'react';
import { openSignaturePreview } from '../signing/ask-for-signature';
import type { Editor } from './editor';
import { isPrefilled } from './fill-form-controller';
import { FilledSheets } from './filled-sheets';
import { FormFieldInput } from './form-field-input';
import { formEditorMessageArea } from './form-saving';
import { formIn } from './form-source';
import { personalFieldOf } from './personal-fields';
import { PrefilledFields, PrefilledNotice } from './prefilled-fields';

export async function previewOf(editor: Editor): Promise<{ file: Uint8Array; form: PdfForm }> {
  const exported = await editor.export();
  const file = new Uint8Array(await exported.arrayBuffer());
  return { file, form: await formIn(file) };
}

/** Returns a sample value for fields that are filled in with personal data. */
const sampleOf = ({ value, places: [place] }: FormField): string => {
  const { isSmartField, smartFieldId, isCustomField, name = '' } = place?.data ?? {};
  if (isCustomField === 'true') return name;
  return isSmartField === 'true' ? (personalFieldOf(smartFieldId)?.sample ?? '') : value;
};

interface PreviewProps {
  file: Uint8Array;
  form: PdfForm;
  actions: ReactNode;
  children: ReactNode;
}

/** Shows the form as its readers will see it. Entered values aren't stored. */
export function Preview({ file, form, actions, children }: PreviewProps) {
  const { fields } = form;
  const prefilled = fields.filter(isPrefilled);
  const [values, setValues] = useState<Record<string, string>>({});
  const [current, setCurrent] = useState('');
  const signing = useAction(openSignaturePreview, formEditorMessageArea);
  const valueIn = (field: FormField) => values[field.name] ?? sampleOf(field);
  const typed = fields.filter(
    (field) => !isPrefilled(field) && field.kind !== fieldKinds.signature && field.kind !== 'other',
  );
  return (
    <>
      <QelUnifiedHeader titleKey="documents.editor.preview" actions={actions} />
      {children}
      <QelAlert status="INFORMATION" text="documents.editor.previewText" />
      <div className="forms-desk">
        <div className="forms-side">
          <div className="forms-fields">
            {prefilled.length > 0 && (
              <PrefilledNotice
                header="documents.editor.examples"
                text="documents.editor.examplesText"
              />
            )}
            {fields.some(({ name }) => name === signatureFieldNames[1]) && (
              <QelAlert status="INFORMATION" text="documents.forms.secondSigner" />
            )}
            {typed.map((field) => (
              <FormFieldInput
                key={field.name}
                field={field}
                value={valueIn(field)}
                onChange={(value) => {
                  setCurrent(field.name);
                  setValues({ ...values, [field.name]: value });
                }}
              />
            ))}
            <PrefilledFields fields={prefilled} valueIn={valueIn} />
          </div>
          {fields.some(({ kind, isReadOnly }) => kind === fieldKinds.signature && !isReadOnly) && (
            <div className="forms-foot">
              <QelButton
                kind="primary"
                text="documents.sign"
                loading={signing.isRunning}
                onClick={() => void signing.run()}
              />
            </div>
          )}
        </div>
        <FilledSheets file={file} form={form} valueIn={valueIn} currentFieldName={current} />
      </div>
    </>
  );
}
