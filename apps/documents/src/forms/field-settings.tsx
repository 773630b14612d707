import { QelButton } from '@vandrel/framework/kit/button';
import { QelField } from '@vandrel/framework/kit/field';
import { PersonPicker } from '@vandrel/framework/kit/person-picker';
import { useText } from '@vandrel/framework/locale';
import { fieldKinds, secondSignerTypes } from '@vandrel/pdf/fields';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { loadRecipients } from '../data/sharing-service';
import { nameOfPerson } from '../sharing/recipients-setting';
import type { Key } from '../texts/en';
import type { Editor, EditorField } from './editor';
import {
  type Colour,
  colours,
  kindNameOf,
  longestFieldName,
  minFieldSize,
  textSizes,
} from './new-fields';

const prefix = 'vandrel.app.docmanagement.stage.webviewerView.fieldDetails';

export const FieldSettings = observer(function FieldSettings({
  editor,
  field,
}: {
  editor: Editor;
  field: EditorField;
}) {
  const text = useText<Key>();
  const { id, data, box } = field;
  const isText = data.type === fieldKinds.text || data.type === fieldKinds.custom;
  const isPrefilled = data.isSmartField === 'true' || data.isCustomField === 'true';
  const isFilledByReader = (isText || data.type === fieldKinds.button) && !isPrefilled;
  const isSecondSignature = data.signerType !== undefined;
  return (
    <section
      className="forms-fields"
      aria-label={text('documents.editor.settings', data.name ?? '')}
      data-vndlautoid={prefix}
    >
      <h2>{text(kindNameOf(data))}</h2>
      <QelField
        name="name"
        label="documents.editor.name"
        required
        error="documents.editor.nameMissing"
        value={data.name}
        onChange={(name) => editor.changeField(id, { name })}
      >
        {(control) => <input {...control} maxLength={longestFieldName} />}
      </QelField>
      {isFilledByReader && (
        <>
          {isText && (
            <label className="qel-check">
              <input
                type="checkbox"
                checked={data.isRequired === 'true'}
                onChange={({ target }) =>
                  editor.changeField(id, { isRequired: `${target.checked}` })
                }
              />
              <span>{text('documents.editor.required')}</span>
            </label>
          )}
          <QelField
            name="help"
            label="documents.editor.help"
            value={data.helpText ?? ''}
            onChange={(helpText) =>
              editor.changeField(id, { helpText, showHelpText: `${helpText.trim() !== ''}` })
            }
          />
        </>
      )}
      {isText && (
        <div className="forms-pair">
          <QelField
            name="textSize"
            label="documents.editor.textSize"
            value={data.textSize ?? '12'}
            options={textSizes.map((one) => [one, one] as const)}
            onChange={(textSize) => editor.changeField(id, { textSize })}
          />
          <QelField
            name="colour"
            label="documents.editor.colour"
            value={data.textColorLabel ?? 'black'}
            options={(Object.keys(colours) as Colour[]).map(
              (one) => [one, `documents.colour.${one}`] as const,
            )}
            onChange={(label) =>
              editor.changeField(id, { textColorLabel: label, hexColor: colours[label as Colour] })
            }
          />
        </div>
      )}
      {isSecondSignature && <SecondSigner editor={editor} field={field} />}
      <div className="forms-pair">
        <SizeInput
          name="width"
          value={box.width}
          onChange={(width) => editor.move(id, { ...box, width })}
        />
        <SizeInput
          name="height"
          value={box.height}
          onChange={(height) => editor.move(id, { ...box, height })}
        />
      </div>
      <QelButton
        text="documents.editor.remove"
        destructive
        autoId={`${prefix}.delete`}
        onClick={() => void editor.remove(id)}
      />
    </section>
  );
});

interface SizeInputProps {
  name: 'width' | 'height';
  value: number;
  onChange(value: number): void;
}

/**
 * The input for the width or the height. The size only changes when the number is large enough, as
 * the user may still be typing.
 */
function SizeInput({ name, value, onChange }: SizeInputProps) {
  const [typed, setTyped] = useState<string>();
  const type = (text: string) => {
    setTyped(text);
    if (Number(text) >= minFieldSize) onChange(Number(text));
  };
  return (
    <QelField
      name={name}
      label={`documents.editor.${name}`}
      value={typed ?? `${Math.round(value)}`}
      onChange={type}
    >
      {(control) => <input {...control} type="number" onBlur={() => setTyped(undefined)} />}
    </QelField>
  );
}

/**
 * Lets the user choose the second signer: each reader's supervisor, or one person for all readers.
 */
const SecondSigner = observer(function SecondSigner({
  editor,
  field: { id, data },
}: {
  editor: Editor;
  field: EditorField;
}) {
  const isPerson = data.signerType === secondSignerTypes.person;
  return (
    <>
      <QelField
        name="signer"
        label="documents.editor.signer"
        value={data.signerType}
        options={[
          [secondSignerTypes.supervisor, 'documents.editor.supervisor'],
          [secondSignerTypes.person, 'documents.editor.person'],
        ]}
        onChange={(signerType) => editor.changeField(id, { signerType, signerWeid: undefined })}
      />
      {isPerson && (
        <PersonPicker
          label="documents.editor.person"
          load={async ({ caid }) => {
            const { individuals } = await loadRecipients(caid);
            return individuals.map((person) => ({
              id: person.weid,
              name: nameOfPerson(person),
              detail: person.employeeId,
            }));
          }}
          value={data.signerWeid ? { id: data.signerWeid } : undefined}
          onChange={({ id: signerWeid }) => editor.changeField(id, { signerWeid })}
        />
      )}
    </>
  );
});
