import './signing.css';
import { standardFormatName } from '@vandrel/core/person-name';
import { Action } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import type { DialogProps } from '@vandrel/framework/dialogs';
import { inject } from '@vandrel/framework/injector';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { useText } from '@vandrel/framework/locale';
import { UserInfoService } from '@vandrel/framework/user';
import { signedDocumentType } from '@vandrel/people/forms';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { reaction } from 'mobx';
import { observer } from 'mobx-react-lite';
import { useLayoutEffect } from 'react';
import type { Key } from '../texts/en';
import { Pad } from './pad';
import { SignaturePad } from './signature-pad';
import { DocumentSignatureService, type Outcome, type Signable } from './signature-service';
import { openTerms } from './terms-dialog';

export interface SignatureData {
  what: Signable;
  /** With its extension. */
  fullName: string;
  pages: number;
}

class Signer {
  readonly pad = new Pad();
  readonly confirming = new Action(() => this.confirm());
  readonly asking = new Action(() => this.service.findOut(this.data.what));
  private readonly service = inject(DocumentSignatureService);
  private readonly began = new Date().toISOString();

  constructor(
    private readonly data: SignatureData,
    private readonly hide: (outcome: Outcome) => void,
  ) {}

  connect() {
    const { service, hide } = this;
    const { what } = this.data;
    service.forgetRefusal(what);
    // Somebody may have left while an earlier signature was on its way.
    if (this.phase === 'unknown') void this.asking.run();
    const settled = () => service.outcomeOf(what);
    return reaction(settled, (outcome) => (outcome?.signed || outcome?.refusal) && hide(outcome), { fireImmediately: true });
  }

  get phase() {
    return this.service.phaseOf(this.data.what);
  }

  private async confirm() {
    const { what, fullName, pages } = this.data;
    const [image, { firstName, lastName, email = '' }] = await Promise.all([this.pad.picture(), inject(UserInfoService).getUserInfo()]);
    await this.service.sign(what, {
      image,
      signedDocName: fullName,
      signedDocType: signedDocumentType,
      signedDocNumPages: pages,
      signerName: standardFormatName(firstName, lastName),
      signerEmail: email,
      signatureInitiatedDateTime: this.began,
    });
  }
}

const autoId = 'vandrel.app.docmanagement.signatureDialog';

/** Somebody signs. Until the service has answered, nothing closes the dialog. */
export const SignatureDialog = observer(function SignatureDialog({ data, hide, hold }: DialogProps<SignatureData, Outcome>) {
  const text = useText<Key>();
  const signer = useController(() => new Signer(data, hide));
  const { pad, phase, confirming, asking } = signer;
  const isOnItsWay = confirming.isOn || phase === 'sending' || phase === 'findingOut';
  const isUnknown = phase === 'unknown' || asking.isOn;
  useLayoutEffect(() => hold(isOnItsWay), [hold, isOnItsWay]);
  return (
    <DialogFrame
      title={text('documents.signing.title')}
      autoId={autoId}
      actions={
        <>
          <p className="documents-terms">
            {text('documents.signing.terms')}{' '}
            <ZrtButton data-variant="inline" data-vndlautoid={`${autoId}.termsOfService.link`} onClick={openTerms}>
              {text('documents.signing.termsLink')}
            </ZrtButton>
          </p>
          {isUnknown ? (
            <QelButton kind="primary" text="documents.signing.ask" loading={asking.isOn} onClick={() => void asking.run()} />
          ) : (
            <QelButton
              kind="primary"
              text="documents.signing.confirm"
              disabled={!pad.hasSignature}
              loading={isOnItsWay}
              autoId={`${autoId}.footer.button.confirmAndSave`}
              onClick={() => void confirming.run()}
            />
          )}
        </>
      }
    >
      <div className="documents-signing">
        {isUnknown && <QelAlert status="WARNING" header="documents.signing.unknown" text="documents.signing.unknownText" />}
        {phase === 'notArrived' && <QelAlert status="ERROR" header="documents.signing.lost" text="documents.signing.lostText" />}
        <p data-vndlautoid={`${autoId}.statement`}>{text('documents.statement.E_SIGNATURE')}</p>
        <p className="documents-upright">{text('documents.signing.upright')}</p>
        <SignaturePad pad={pad} isClosed={isOnItsWay || isUnknown} autoId={autoId} />
      </div>
    </DialogFrame>
  );
});
