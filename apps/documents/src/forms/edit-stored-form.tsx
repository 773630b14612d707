import './forms.css';
import { useController } from '@vandrel/framework/controller';
import { QelLoad } from '@vandrel/framework/kit/load';
import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { loadOnce } from '@vandrel/framework/load';
import { usePlace } from '@vandrel/framework/place';
import { observer } from 'mobx-react-lite';
import { loadFileContents } from '../data/documents-service';
import { useDocumentsStage } from '../stage/stage';
import { FormEditorView } from './form-editor-view';
import { formIn } from './form-source';

export const EditStoredForm = observer(function EditStoredForm() {
  const stage = useDocumentsStage();
  const { company } = usePlace();
  const document = stage.openedDocument?.document;
  const { load } = useController(() =>
    loadOnce(async () => {
      if (!company || !document) return null;
      const contents = await loadFileContents({ view: 'COMPANY', caid: company.caid }, document);
      const file = new Uint8Array(await contents.arrayBuffer());
      return { name: document.baseName, file, form: await formIn(file) };
    }),
  );
  if (!document || !company) return null;
  return (
    <>
      {!load.value && (
        <QelUnifiedHeader
          titleKey={document.baseName}
          breadcrumb={
            <BackLink text="documents.company.title" onClick={() => void stage.leave()} />
          }
        />
      )}
      <QelLoad load={load} header="documents.forms.notOpened" className="forms-opened">
        {(source) =>
          source && <FormEditorView source={source} caid={company.caid} document={document} />
        }
      </QelLoad>
    </>
  );
});
