import './signing.css';
import { standardFormatName } from '@vandrel/core/person-name';
import { Action } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import type { DialogProps } from '@vandrel/framework/dialogs';

import { isUnderWay } from '@vandrel/framework/idempotent-requests';
import { inject } from '@vandrel/framework/injector';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { useText } from '@vandrel/framework/locale';
import { showMessage } from '@vandrel/framework/notifications';
import { userInfo } from '@vandrel/framework/user';
import { signedDocumentType } from '@vandrel/people/forms';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { reaction } from 'mobx';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useLayoutEffect, useState } from 'react';
import { maybeSignedMessage, notSignedMessage } from '../messages';
import type { Key } from '../texts/en';
import { Pad } from './pad';
import { SignaturePad } from './signature-pad';
import {
  DocumentSignatureService,
  isNoLongerToSign,
  type Signable,
  type SignatureOutcome,
} from './signature-service';
import { openTerms } from './terms-dialog';

export interface SignatureDialogData {
  signable: Signable;
  /** The file's name with its extension. */
  fullName: string;
  pageCount: number;
}

class Signer {
  readonly pad = new Pad();
  readonly confirming = new Action(() => this.confirm());
  readonly asking = new Action(() => this.service.findOut(this.data.signable));
  private readonly service = inject(DocumentSignatureService);
  private readonly began = new Date().toISOString();
  private isOpen = false;

  constructor(
    private readonly data: SignatureDialogData,
    private readonly hide: (outcome: SignatureOutcome) => void,
  ) {}

  connect() {
    const { service, hide } = this;
    const { signable } = this.data;
    service.forgetRefusal(signable);
    // The user may have left the page while an earlier signature was being saved. This asks the
    // service for the result.
    if (this.phase === 'unknown') void this.asking.run();
    const closeWhenDone = (outcome: SignatureOutcome | undefined) => {
      if (!outcome?.signed && !outcome?.refusal) return;
      hide(outcome);
      service.forget(signable);
    };
    this.isOpen = true;
    const stopWatching = reaction(() => service.outcomeOf(signable), closeWhenDone, {
      fireImmediately: true,
    });
    const leave = () => {
      this.isOpen = false;
    };
    return [stopWatching, leave];
  }

  get phase() {
    return this.service.phaseOf(this.data.signable);
  }

  private async confirm() {
    const { signable, fullName, pageCount } = this.data;
    const image = await this.pad.picture();
    const { firstName, lastName, email = '' } = userInfo();
    await this.service.sign(signable, {
      image,
      signedDocName: fullName,
      signedDocType: signedDocumentType,
      signedDocNumPages: pageCount,
      signerName: standardFormatName(firstName, lastName),
      signerEmail: email,
      signatureInitiatedDateTime: this.began,
    });
    if (!this.isOpen) this.tellWhoLeft();
  }

  /**
   * Tells users who have left the dialog if their signature failed, as they think that the document
   * is signed.
   */
  private tellWhoLeft() {
    const outcome = this.service.outcomeOf(this.data.signable);
    if (!outcome && !this.phase) return;
    if (outcome?.signed || isNoLongerToSign(outcome?.refusal)) return;
    const message = this.phase === 'unknown' ? maybeSignedMessage() : notSignedMessage();
    void showMessage(message, { isUnasked: true });
  }
}

const autoId = 'vandrel.app.docmanagement.signatureDialog';

interface SigningFrameProps {
  pad: Pad;
  isReadOnly?: boolean;
  above: ReactNode;
  /** The sign button. */
  children: ReactNode;
}

/** The layout of the signature dialog, with a link to the terms. */
const SigningFrame = observer(function SigningFrame({
  pad,
  isReadOnly = false,
  above,
  children,
}: SigningFrameProps) {
  const text = useText<Key>();
  return (
    <DialogFrame
      title="documents.signing.title"
      autoId={autoId}
      actions={
        <>
          <p className="documents-terms">
            {text('documents.signing.terms')}{' '}
            <ZrtButton
              data-variant="inline"
              data-vndlautoid={`${autoId}.termsOfService.link`}
              onClick={openTerms}
            >
              {text('documents.signing.termsLink')}
            </ZrtButton>
          </p>
          {children}
        </>
      }
    >
      <div className="documents-signing">
        {above}
        <p data-vndlautoid={`${autoId}.statement`}>{text('documents.statement.E_SIGNATURE')}</p>
        {!pad.isTyping && (
          <>
            <p className="documents-upright">{text('documents.signing.upright')}</p>
            <p className="documents-small">{text('documents.signing.small')}</p>
          </>
        )}
        <SignaturePad pad={pad} isReadOnly={isReadOnly} autoId={autoId} />
      </div>
    </DialogFrame>
  );
});

/** The dialog in which the user signs. It can't be closed while the signature is being saved. */
export const SignatureDialog = observer(function SignatureDialog({
  data,
  hide,
  hold,
}: DialogProps<SignatureDialogData, SignatureOutcome>) {
  const signer = useController(() => new Signer(data, hide));
  const { pad, phase, confirming, asking } = signer;
  const isOnItsWay = confirming.isRunning || isUnderWay(phase);
  const isUnknown = phase === 'unknown' || asking.isRunning;
  useLayoutEffect(() => hold(isOnItsWay), [hold, isOnItsWay]);
  return (
    <SigningFrame
      pad={pad}
      isReadOnly={isOnItsWay || isUnknown}
      above={
        <>
          {isUnknown && (
            <QelAlert
              status="WARNING"
              header="documents.signing.unknown"
              text="documents.signing.unknownText"
            />
          )}
          {phase === 'notArrived' && (
            <QelAlert
              status="ERROR"
              header="documents.signing.lost"
              text="documents.signing.lostText"
            />
          )}
        </>
      }
    >
      {isUnknown ? (
        <QelButton
          kind="primary"
          text="documents.signing.ask"
          loading={asking.isRunning}
          onClick={() => void asking.run()}
        />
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
    </SigningFrame>
  );
});

/** The same dialog for users who create a form. Its sign button is disabled. */
export function SignaturePreview() {
  const [pad] = useState(() => new Pad());
  return (
    <SigningFrame
      pad={pad}
      above={<QelAlert status="INFORMATION" text="documents.signing.preview" />}
    >
      <QelButton
        disabled
        kind="primary"
        text="documents.signing.confirm"
        autoId={`${autoId}.footer.button.confirmAndSave.preview`}
      />
    </SigningFrame>
  );
}
