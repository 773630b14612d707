import './forms.css';
import { useAction } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { DocumentRecord } from '../data/records';
import { useDocumentsStage } from '../stage/stage';
import type { Key } from '../texts/en';
import { AddFields } from './add-fields';
import { Editor, type FormSource, isFaulty } from './editor';
import { FieldSettings } from './field-settings';
import { formAnalytics } from './form-analytics';
import { FormSaving, formEditorMessageArea, isShared } from './form-saving';
import type { Losses } from './form-source';
import { leaveForm, leaveWithinStage, toList } from './leaving';
import { kindNameOf } from './new-fields';
import { PlacedFields } from './placed-fields';
import { Preview, previewOf } from './preview';
import { SheetsView } from './sheets-view';

const prefix = 'vandrel.app.docmanagement.stage.webviewerView';

interface FormEditorViewProps {
  source: FormSource & Partial<Losses>;
  caid: string;
  /** The form to edit. Missing for a new one. */
  document?: DocumentRecord;
  /** Returns to the choice of a file. Only for new forms. */
  onBack?(): void;
}

export const FormEditorView = observer(function FormEditorView({
  source,
  caid,
  document,
  onBack,
}: FormEditorViewProps) {
  const text = useText<Key>();
  const stage = useDocumentsStage();
  const editor = useController(() => new Editor(source, caid, !document));
  const [{ saving }] = useState(() => new FormSaving(editor, stage, caid, document));
  const [preview, setPreview] = useState<Awaited<ReturnType<typeof previewOf>>>();
  const { selectedField, placedFields, isReady, isChanged } = editor;
  const isSaved = document !== undefined && isShared(document);
  const canSave = isReady && (isChanged || !isSaved);
  const previewing = useAction(async () => {
    formAnalytics.preview(editor.formToTrack, source.form.pages.length);
    setPreview(await previewOf(editor));
  }, formEditorMessageArea);
  const closePreview = () => {
    formAnalytics.back(editor.formToTrack);
    setPreview(undefined);
  };
  const leave = async () => {
    const { guard, formToTrack } = editor;
    const goBack = onBack ? leaveWithinStage(guard, onBack) : toList(stage);
    const hasLeft = await leaveForm(guard, goBack, { form: formToTrack });
    if (!hasLeft) return;
    if (!document) formAnalytics.end('Cancel');
    formAnalytics.leave(editor.formToTrack, document);
  };
  const save = (
    <QelButton
      kind="primary"
      text={isSaved ? 'qel.core.label.save' : 'documents.editor.publish'}
      disabled={!canSave}
      loading={saving.isRunning}
      autoId={`${prefix}.button.save`}
      onClick={() => void saving.run()}
    />
  );
  if (preview)
    return (
      <Preview
        {...preview}
        actions={
          <>
            <QelButton
              text="documents.editor.back"
              autoId={`${prefix}.button.customize`}
              onClick={closePreview}
            />
            {save}
          </>
        }
      >
        <QelMessages id={formEditorMessageArea} />
      </Preview>
    );
  return (
    <>
      <QelUnifiedHeader
        titleKey={source.name}
        breadcrumb={
          <BackLink
            text={onBack ? 'documents.makeForm.title' : 'documents.company.title'}
            onClick={() => void leave()}
          />
        }
        actions={
          <>
            <QelButton
              text="documents.editor.preview"
              disabled={!isReady}
              loading={previewing.isRunning}
              autoId={`${prefix}.button.preview`}
              onClick={() => void previewing.run()}
            />
            {save}
          </>
        }
      />
      <QelMessages id={formEditorMessageArea} />
      {source.missingLetters && (
        <QelAlert
          status="WARNING"
          header="documents.editor.letters"
          text={[...source.missingLetters].join(' ')}
        />
      )}
      {source.hasMissingPictures && (
        <QelAlert
          status="WARNING"
          header="documents.editor.gaps"
          text="documents.editor.gapsText"
        />
      )}
      {source.form.isProtected && (
        <QelAlert status="INFORMATION" text="documents.editor.protected" />
      )}
      {placedFields.length > 0 && editor.asksNothing && (
        <QelAlert status="INFORMATION" text="documents.editor.asksNothing" />
      )}
      <div className="forms-desk forms-editor">
        <div className="forms-side">
          <AddFields editor={editor} />
          {selectedField ? (
            <FieldSettings key={selectedField.id} editor={editor} field={selectedField} />
          ) : (
            <p className="forms-fields">
              {text(placedFields.length > 0 ? 'documents.editor.choose' : 'documents.editor.begin')}
            </p>
          )}
          {placedFields.some(isFaulty) && (
            <p className="forms-unfinished">{text('documents.editor.unfinished')}</p>
          )}
          {placedFields.length > 0 && <AllFields editor={editor} />}
        </div>
        <SheetsView
          file={source.file}
          sizes={source.form.pages}
          onPageChange={editor.lookAt}
          onZoomChange={(zoom, former) => formAnalytics.zoom(zoom, former, editor.formToTrack)}
        >
          {(layout) => <PlacedFields editor={editor} layout={layout} />}
        </SheetsView>
      </div>
    </>
  );
});

const AllFields = observer(function AllFields({ editor }: { editor: Editor }) {
  const text = useText<Key>();
  const { placedFields, formToTrack } = editor;
  return (
    <details
      className="forms-fields"
      onToggle={({ currentTarget }) => formAnalytics.fold(formToTrack, currentTarget.open)}
    >
      <summary>{text('documents.editor.all', placedFields.length)}</summary>
      <ol>
        {placedFields.map((field) => (
          <li key={field.id}>
            <button
              type="button"
              className="zrt-link forms-link"
              data-faulty={isFaulty(field) || undefined}
              onClick={() => editor.locate(field.id)}
            >
              {text(
                'documents.editor.place',
                field.data.name ?? '',
                text(kindNameOf(field.data)),
                field.box.page,
              )}
            </button>
          </li>
        ))}
      </ol>
    </details>
  );
});
