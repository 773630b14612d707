import { useAction } from '@vandrel/framework/action';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { fieldKinds, signatureFields } from '@vandrel/pdf/fields';
import type { Form, FormField } from '@vandrel/pdf/write';
import { type ReactNode, useState } from 'react';
import { showSigning } from '../signing/sign';
import type { Editor } from './editor';
import { FilledSheets } from './filled-sheets';
import { isGiven } from './filling';
import { FormFieldInput } from './form-field-input';
import { editorErrors } from './form-saving';
import { GivenFields, GivenNotice } from './given-fields';
import { personalFieldOf } from './personal-fields';
import { formIn } from './source';

/** As it is going to be stored. */
export async function previewOf(editor: Editor): Promise<{ file: Uint8Array; form: Form }> {
  const file = new Uint8Array(await (await editor.export()).arrayBuffer());
  return { file, form: await formIn(file) };
}

/** What somebody would find there whom nobody knows. */
const sampleOf = ({ value, places: [place] }: FormField): string => {
  const { isSmartField, smartFieldId, isCustomField, name = '' } = place?.data ?? {};
  if (isCustomField === 'true') return name;
  return isSmartField === 'true' ? (personalFieldOf(smartFieldId)?.sample ?? '') : value;
};

interface PreviewProps {
  file: Uint8Array;
  form: Form;
  actions: ReactNode;
  /** What is said of it. */
  children: ReactNode;
}

/** The form as its readers are going to see it. Nothing that is entered here is kept. */
export function Preview({ file, form, actions, children }: PreviewProps) {
  const { fields } = form;
  const given = fields.filter(isGiven);
  const [values, setValues] = useState<Record<string, string>>({});
  const [current, setCurrent] = useState('');
  const signing = useAction(showSigning, editorErrors);
  const valueIn = (field: FormField) => values[field.name] ?? sampleOf(field);
  const typed = fields.filter((field) => !isGiven(field) && field.kind !== fieldKinds.signature && field.kind !== 'other');
  return (
    <>
      <QelUnifiedHeader titleKey="documents.editor.preview" actions={actions} />
      {children}
      <QelAlert status="INFORMATION" text="documents.editor.previewText" />
      <div className="forms-desk">
        <div className="forms-side">
          <div className="forms-fields">
            {given.length > 0 && <GivenNotice header="documents.editor.examples" text="documents.editor.examplesText" />}
            {fields.some(({ name }) => name === signatureFields[1]) && (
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
            <GivenFields fields={given} valueIn={valueIn} />
          </div>
          {fields.some(({ kind, isReadOnly }) => kind === fieldKinds.signature && !isReadOnly) && (
            <div className="forms-foot">
              <QelButton kind="primary" text="documents.sign" loading={signing.isOn} onClick={() => void signing.run()} />
            </div>
          )}
        </div>
        <FilledSheets file={file} form={form} valueIn={valueIn} current={current} />
      </div>
    </>
  );
}
