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
import { useStage } from '../stage/stage';
import type { Key } from '../texts/en';
import { AddFields } from './add-fields';
import { Editor, isFaulty, type Source } from './editor';
import { FieldSettings } from './field-settings';
import { editorErrors, FormSaving, isShared } from './form-saving';
import { leaveForm, toList, within } from './leaving';
import { kindNameOf } from './new-fields';
import { PlacedFields } from './placed-fields';
import { Preview, previewOf } from './preview';
import { formReports } from './reports';
import { SheetsView } from './sheets-view';
import type { Losses } from './source';

const prefix = 'vandrel.app.docmanagement.stage.webviewerView';

interface FormDeskProps {
  source: Source & Partial<Losses>;
  caid: string;
  /** A form that is there already. */
  document?: DocumentRecord;
  /** Of a new one, to the choice of another file. */
  onBack?(): void;
}

/** Where somebody makes a form: its pages, and what stands on them. */
export const FormDesk = observer(function FormDesk({ source, caid, document, onBack }: FormDeskProps) {
  const text = useText<Key>();
  const stage = useStage();
  const editor = useController(() => new Editor(source, caid, !document));
  const [{ saving }] = useState(() => new FormSaving(editor, stage, caid, document));
  const [preview, setPreview] = useState<Awaited<ReturnType<typeof previewOf>>>();
  const { current, placed, isReady, isChanged } = editor;
  const isSaved = document !== undefined && isShared(document);
  const canSave = isReady && (isChanged || !isSaved);
  const previewing = useAction(async () => {
    formReports.preview(editor.making, source.form.pages.length);
    setPreview(await previewOf(editor));
  }, editorErrors);
  const closePreview = () => {
    formReports.back(editor.making);
    setPreview(undefined);
  };
  const leave = async () => {
    const { guard, making } = editor;
    if (!(await leaveForm(guard, onBack ? within(guard, onBack) : toList(stage), making))) return;
    if (!document) formReports.end('Cancel');
    formReports.leave(editor.making, document);
  };
  const save = (
    <QelButton
      kind="primary"
      text={isSaved ? 'qel.core.label.save' : 'documents.editor.publish'}
      disabled={!canSave}
      loading={saving.isOn}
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
            <QelButton text="documents.editor.back" autoId={`${prefix}.button.customize`} onClick={closePreview} />
            {save}
          </>
        }
      >
        <QelMessages id={editorErrors} />
      </Preview>
    );
  return (
    <>
      <QelUnifiedHeader
        titleKey={source.name}
        breadcrumb={<BackLink text={onBack ? 'documents.makeForm.title' : 'documents.company.title'} onClick={() => void leave()} />}
        actions={
          <>
            <QelButton
              text="documents.editor.preview"
              disabled={!isReady}
              loading={previewing.isOn}
              autoId={`${prefix}.button.preview`}
              onClick={() => void previewing.run()}
            />
            {save}
          </>
        }
      />
      <QelMessages id={editorErrors} />
      {source.missing && <QelAlert status="WARNING" header="documents.editor.letters" text={[...source.missing].join(' ')} />}
      {source.hasGaps && <QelAlert status="WARNING" header="documents.editor.gaps" text="documents.editor.gapsText" />}
      {source.form.isProtected && <QelAlert status="INFORMATION" text="documents.editor.protected" />}
      {placed.length > 0 && editor.asksNothing && <QelAlert status="INFORMATION" text="documents.editor.asksNothing" />}
      <div className="forms-desk forms-editor">
        <div className="forms-side">
          <AddFields editor={editor} />
          {current ? (
            <FieldSettings key={current.id} editor={editor} field={current} />
          ) : (
            <p className="forms-fields">{text(placed.length > 0 ? 'documents.editor.choose' : 'documents.editor.begin')}</p>
          )}
          {placed.some(isFaulty) && <p className="forms-unfinished">{text('documents.editor.unfinished')}</p>}
          {placed.length > 0 && <AllFields editor={editor} />}
        </div>
        <SheetsView
          file={source.file}
          sizes={source.form.pages}
          onPage={editor.lookAt}
          onZoom={(zoom, former) => formReports.zoom(zoom, former, editor.making)}
        >
          {(layout) => <PlacedFields editor={editor} layout={layout} />}
        </SheetsView>
      </div>
    </>
  );
});

const AllFields = observer(function AllFields({ editor }: { editor: Editor }) {
  const text = useText<Key>();
  const { placed, making } = editor;
  return (
    <details className="forms-fields" onToggle={({ currentTarget }) => formReports.fold(making, currentTarget.open)}>
      <summary>{text('documents.editor.all', placed.length)}</summary>
      <ol>
        {placed.map((field) => (
          <li key={field.id}>
            <button
              type="button"
              className="zrt-link forms-link"
              data-faulty={isFaulty(field) || undefined}
              onClick={() => editor.locate(field.id)}
            >
              {text('documents.editor.place', field.data.name ?? '', text(kindNameOf(field.data)), field.box.page)}
            </button>
          </li>
        ))}
      </ol>
    </details>
  );
});
