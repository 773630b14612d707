import './signing.css';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { useText } from '@vandrel/framework/locale';
import { PageViewer } from '@vandrel/pdf/viewer';
import { observer } from 'mobx-react-lite';
import type { Key } from '../texts/en';
import { FormSigning } from './form-signing';
import { PageSteps } from './page-steps';

const autoId = 'vandrel.app.docmanagement.components.dialogs.documentViewDialog';
const stepIds = {
  previous: `${autoId}.previousPage`,
  next: `${autoId}.nextPage`,
  sign: `${autoId}.signDocument`,
};

/** Shows a tax or bank form that was generated for one person, who can sign it here. */
export const FormDrawer = observer(function FormDrawer() {
  const text = useText<Key>();
  const form = useController(() => new FormSigning());
  const { drawer, pageViewer, signing, downloading, canSign, isSigned, otherLanguage, leave } =
    form;
  const { context } = drawer;
  if (!context) return null;
  const title = text(context.modalTitle);
  const download = form.form ? downloading : undefined;
  return (
    <DrawerFrame
      title={title}
      actions={
        !context.previewOnly && (
          <>
            <QelButton
              kind={isSigned ? 'primary' : 'tertiary'}
              text={isSigned ? 'documents.signing.finish' : 'qel.core.label.cancel'}
              autoId={`${autoId}.cancel`}
              onClick={leave}
            />
            {canSign && <PageSteps pageViewer={pageViewer} signing={signing} ids={stepIds} />}
          </>
        )
      }
    >
      <div className="documents-form">
        {isSigned && (
          <QelAlert
            status="SUCCESS"
            header="documents.signing.signed"
            text="documents.signing.signedText"
          />
        )}
        {canSign && (
          <div className="documents-language">
            <span>{text('documents.signing.language')}</span>
            <QelButton
              kind="tertiary"
              size="small"
              text={`documents.signing.language.${otherLanguage}`}
              autoId={`${autoId}.changeLanguage.link.${otherLanguage}`}
              onClick={form.changeLanguage}
            />
          </div>
        )}
        <PageViewer viewing={pageViewer} label={title} download={download} autoId={autoId} />
      </div>
    </DrawerFrame>
  );
});
