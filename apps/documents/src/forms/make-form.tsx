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
import { useStage } from '../stage/stage';
import type { Key } from '../texts/en';
import { FormDesk } from './form-desk';
import { sourceIn, withoutEntries } from './source';
import { formFiles, theOne, unreadable } from './unreadable';

const errors = 'docmanagement-make-form-error';

/** Somebody makes a form out of a file that they have. */
export const MakeForm = observer(function MakeForm() {
  const text = useText<Key>();
  const stage = useStage();
  const { company } = usePlace();
  const [source, setSource] = useState<Awaited<ReturnType<typeof sourceIn>>>();
  const opening = useAction(
    async (files: readonly File[]) => setSource(await withoutEntries(await sourceIn(theOne(files)).catch(unreadable))),
    errors,
  );
  if (!company) return null;
  if (source) return <FormDesk source={source} caid={company.caid} onBack={() => setSource(undefined)} />;
  return (
    <>
      <QelUnifiedHeader
        titleKey="documents.makeForm.title"
        breadcrumb={<BackLink text="documents.company.title" onClick={() => void stage.leave()} />}
        information={text('documents.makeForm.text')}
      />
      <QelMessages id={errors} />
      <QelFilePicker
        label="documents.makeForm.pick"
        {...formFiles}
        takesAll
        disabled={opening.isOn}
        autoId="vandrel.app.docmanagement.stage.makeFormView.filePicker"
        onFiles={(files) => void opening.run(files)}
      />
      <ZrtBusyIndicator busy={opening.isOn} />
    </>
  );
});
