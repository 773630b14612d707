import './forms.css';
import { useAction } from '@vandrel/framework/action';
import { QelFilePicker } from '@vandrel/framework/kit/file-picker';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { ZrtBusyIndicator } from '@vandrel/zarnet/react/busy-indicator';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { useDocumentsStage } from '../stage/stage';
import type { Key } from '../texts/en';
import { FormEditorView } from './form-editor-view';
import { formFiles, refuseUnreadableFile, requireSingleFile } from './form-file-checks';
import { formSourceOf, offerToClearEntries } from './form-source';

const messageArea = 'docmanagement-make-form-error';

export const MakeForm = observer(function MakeForm() {
  const text = useText<Key>();
  const stage = useDocumentsStage();
  const { company } = usePlace();
  const [source, setSource] = useState<Awaited<ReturnType<typeof formSourceOf>>>();
  const opening = useAction(async (files: readonly File[]) => {
    const file = requireSingleFile(files);
    const picked = await formSourceOf(file).catch(refuseUnreadableFile);
    setSource(await offerToClearEntries(picked));
  }, messageArea);
  if (!company) return null;
  if (source)
    return (
      <FormEditorView source={source} caid={company.caid} onBack={() => setSource(undefined)} />
    );
  return (
    <>
      <QelUnifiedHeader
        titleKey="documents.makeForm.title"
        breadcrumb={<BackLink text="documents.company.title" onClick={() => void stage.leave()} />}
        information={text('documents.makeForm.text')}
      />
      <QelMessages id={messageArea} />
      <QelFilePicker
        label="documents.makeForm.pick"
        {...formFiles}
        takesAll
        disabled={opening.isRunning}
        autoId="vandrel.app.docmanagement.stage.makeFormView.filePicker"
        onFiles={(files) => void opening.run(files)}
      />
      <ZrtBusyIndicator busy={opening.isRunning} />
    </>
  );
});
