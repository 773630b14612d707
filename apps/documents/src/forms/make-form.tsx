import './forms.css';
import { Action } from '@vandrel/framework/action';
import { QelFilePicker } from '@vandrel/framework/kit/file-picker';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { fileLimits } from '../adding/new-file';
import { useStage } from '../stage/stage';
import type { Key } from '../texts/en';
import { FormDesk } from './form-desk';
import { sourceIn } from './source';
import { unreadable } from './unreadable';

const errors = 'docmanagement-make-form-error';

/** Somebody makes a form out of a file that they have. */
export const MakeForm = observer(function MakeForm() {
  const text = useText<Key>();
  const stage = useStage();
  const { company } = usePlace();
  const [source, setSource] = useState<Awaited<ReturnType<typeof sourceIn>>>();
  const [opening] = useState(() => new Action(async (file: File) => setSource(await sourceIn(file).catch(unreadable)), errors));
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
        accept=".pdf,.docx"
        maxSizeMb={fileLimits.maxSizeMb}
        disabled={opening.isOn}
        autoId="vandrel.app.docmanagement.stage.makeFormView.filePicker"
        onFiles={([file]) => file && void opening.run(file)}
      />
    </>
  );
});
