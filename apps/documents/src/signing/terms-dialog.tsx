import { Action } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { DeviceProfile } from '@vandrel/framework/device';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { QelButton } from '@vandrel/framework/kit/button';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { useText } from '@vandrel/framework/locale';
import { saveFile } from '@vandrel/framework/save-file';
import { PageViewer, PageViewerController } from '@vandrel/pdf/viewer';
import type { Key } from '../texts/en';
import { signingTerms } from './documents';

class Terms {
  readonly pageViewer = new PageViewerController();
  readonly saving = new Action(async (name: string) =>
    saveFile(`${name}.pdf`, await signingTerms()),
  );

  connect() {
    void this.pageViewer.show(signingTerms);
    return this.pageViewer.end;
  }
}

const autoId = 'vandrel.app.docmanagement.termsOfServiceDialog';

/** Shows the terms for signing, on top of the signature dialog. */
function TermsDialog({ hide }: DialogProps) {
  const text = useText<Key>();
  const { pageViewer, saving } = useController(() => new Terms());
  const title = text('documents.signing.termsTitle');
  const download = { isRunning: saving.isRunning, run: () => saving.run(title) };
  return (
    <DialogFrame
      title={title}
      autoId={autoId}
      actions={
        <QelButton
          kind="primary"
          text="qel.core.label.close"
          autoId={`${autoId}.dismiss`}
          onClick={() => hide()}
        />
      }
    >
      <PageViewer
        viewing={pageViewer}
        label={title}
        download={DeviceProfile.isNative ? undefined : download}
        autoId={`${autoId}.message`}
      />
    </DialogFrame>
  );
}

export const openTerms = () =>
  void openDialog(TermsDialog, undefined, { name: 'termsOfServiceDialog', width: 720 });
