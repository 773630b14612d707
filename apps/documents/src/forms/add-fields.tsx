import { QelButton } from '@vandrel/framework/kit/button';
import { Failure } from '@vandrel/framework/kit/failure';
import { QelOptionSelector } from '@vandrel/framework/kit/selector';
import { useText } from '@vandrel/framework/locale';
import { useRights } from '@vandrel/framework/rights';
import { fieldKinds } from '@vandrel/pdf/fields';
import { observer } from 'mobx-react-lite';
import type { Key } from '../texts/en';
import type { Editor } from './editor';
import { guardsOfFields, personalFields } from './personal-fields';

const prefix = 'vandrel.app.docmanagement.stage.webviewerView.addField';

/** The buttons that add a field to the visible page. */
export const AddFields = observer(function AddFields({ editor }: { editor: Editor }) {
  const text = useText<Key>();
  const { canSign, hasSecondSigner, customFields, fields, add } = editor;
  const rights = useRights(guardsOfFields);
  // Returns whether the user may see the data of a field. Without that right they can't add it, as
  // they could be the second signer, who reads all values.
  const maySee = (guard: string | undefined) =>
    !guard || (rights[guard]!.visible && !rights[guard]!.isMasked);
  const personalOptions = personalFields.map(({ title, fields: children }) => ({
    id: title,
    displayName: text(title),
    selectable: false,
    children: children
      .filter(({ securityGuid }) => maySee(securityGuid))
      .map(({ id, name }) => ({ id, displayName: name })),
  }));
  const customOptions = (customFields.value ?? []).map(
    ({ entityKey, name, customFields: children }) => ({
      id: entityKey,
      displayName: name,
      selectable: false,
      children: children.map((field) => ({
        id: field.entityKey,
        displayName: field.name,
        secondaryText: text('documents.editor.type', field.dataType),
        field,
      })),
    }),
  );
  const isSecondSignature =
    hasSecondSigner && fields.some(({ type }) => type === fieldKinds.signature);
  return (
    <fieldset className="forms-add">
      <legend className="sr-only">{text('documents.editor.add')}</legend>
      <QelButton
        size="small"
        text="documents.editor.text"
        autoId={`${prefix}.text`}
        onClick={() => add({ kind: 'text' })}
      />
      <QelButton
        size="small"
        text="documents.editor.check"
        autoId={`${prefix}.checkbox`}
        onClick={() => add({ kind: 'check' })}
      />
      <QelButton
        size="small"
        text={isSecondSignature ? 'documents.editor.secondSignature' : 'documents.editor.signature'}
        disabled={!canSign}
        autoId={`${prefix}.signature`}
        onClick={() => add({ kind: 'signature' })}
      />
      <QelOptionSelector
        header="documents.editor.personal"
        launcher={
          <QelButton size="small" text="documents.editor.personal" autoId={`${prefix}.smart`} />
        }
        options={personalOptions}
        value={[]}
        onApply={([field]) => field && add({ kind: 'personal', id: `${field.id}` })}
      />
      {customOptions.length > 0 && (
        <QelOptionSelector
          header="documents.editor.custom"
          launcher={
            <QelButton size="small" text="documents.editor.custom" autoId={`${prefix}.custom`} />
          }
          options={customOptions}
          value={[]}
          onApply={([field]) => field && add({ kind: 'custom', field: field['field'] })}
        />
      )}
      {!canSign && !editor.source.form.isProtected && (
        <small>{text('documents.editor.signaturesDone')}</small>
      )}
      {customFields.state === 'failed' && (
        <Failure
          header="documents.editor.customFailed"
          error={customFields.error}
          action={{ text: 'qel.core.label.retry', run: () => void customFields.reload() }}
        />
      )}
    </fieldset>
  );
});
