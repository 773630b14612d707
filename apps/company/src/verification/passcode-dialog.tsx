import {
  type CompanyLink,
  companyLinks,
  type PasscodeWay,
  type SentPasscode,
} from '@vandrel/company/links';
import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { QelButton } from '@vandrel/framework/kit/button';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import { QelField, QelRadios } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import { formats } from '@vandrel/quon/formats';
import { observer } from 'mobx-react-lite';
import { focusOnceDrawn } from '../focus-once-drawn';
import { linkAnalyticsByPlace, type OwnLinksPlace } from './link-analytics';
import { idPrefix } from './link-dialogs';
import type { LinkKey } from './texts/en';
import { hasVerification } from './verification-check';

interface PasscodeProps {
  link: CompanyLink;
  place: OwnLinksPlace;
}
interface PasscodeForm {
  by: PasscodeWay;
  passcode: string;
}

/** Resolves to true if the record is now verified. */
export async function askForPasscode(link: CompanyLink, place: OwnLinksPlace): Promise<boolean> {
  const options = { width: 480, name: `${idPrefix}.otp.dialog` };
  const isVerified = await openDialog(PasscodeDialog, { link, place }, options);
  return isVerified === true;
}

/** Sends a passcode to the user, and then checks the one that they enter. */
class PasscodeController {
  sentPasscode: SentPasscode | undefined = undefined;
  readonly edit: EditForm<PasscodeForm>;

  /**
   * A passcode can only be used once. If a response is lost, a second request with it would fail.
   */
  private readonly verifying = new IdempotentRequest();

  constructor(
    private readonly props: PasscodeProps,
    private readonly hide: (isVerified: true) => void,
  ) {
    this.edit = new EditForm<PasscodeForm>({
      start: { by: props.link.email ? 'email' : 'sms', passcode: '' },
      save: (form) => (this.sentPasscode ? this.verify(form) : this.send(form)),
      about: props.link.clientName,
    });
    observed(this, { edit: false });
  }

  sendAnother(): Promise<unknown> {
    const withoutPasscode = () => ({ ...this.edit.value, passcode: '' });
    return this.edit.send((form) => this.send(form), { nextRecord: withoutPasscode });
  }

  private async send({ by }: PasscodeForm): Promise<void> {
    linkAnalyticsByPlace[this.props.place].send();
    const sent = await companyLinks.sendPasscode({ id: this.props.link.id }, { by });
    this.sentPasscode = sent ?? {};
  }
  private async verify({ passcode }: PasscodeForm): Promise<void> {
    const { link, place } = this.props;
    linkAnalyticsByPlace[place].verify();
    const send = () =>
      companyLinks.verify({ id: link.id }, { passcode: passcode.replace(/\s/g, '') });
    await this.verifying.send(send, () => hasVerification(link, 'VERIFIED'));
    this.hide(true);
  }
}

const PasscodeDialog = observer(function PasscodeDialog({
  data,
  hide,
  leave,
}: DialogProps<PasscodeProps, true>) {
  const text = useText<LinkKey>();
  const controller = useController(() => new PasscodeController(data, hide));
  const { edit, sentPasscode } = controller;
  const { clientName = text('companyVerification.company') } = data.link;
  return (
    <EditDialog
      edit={edit}
      title={text('companyVerification.OTP.HEADER', clientName)}
      save={sentPasscode ? 'companyVerification.OTP.VERIFY' : 'companyVerification.OTP.SEND'}
      autoId={`${idPrefix}.otp`}
      onCancel={leave}
      actions={
        sentPasscode && (
          <QelButton
            kind="tertiary"
            text="companyVerification.OTP.SEND_ANOTHER"
            waiting={edit.isSending}
            onClick={() => void controller.sendAnother()}
          />
        )
      }
    >
      {() =>
        sentPasscode ? (
          <PasscodeField edit={edit} passcode={sentPasscode} />
        ) : (
          <ContactChoice edit={edit} link={data.link} />
        )
      }
    </EditDialog>
  );
});

interface ContactChoiceProps {
  edit: EditForm<PasscodeForm>;
  link: CompanyLink;
}

/**
 * Before a passcode is sent: lets the user choose between email and phone, if the record has both.
 */
const ContactChoice = observer(function ContactChoice({
  edit,
  link: { phone, email },
}: ContactChoiceProps) {
  const text = useText<LinkKey>();
  if (!phone || !email) return <p>{text('companyVerification.OTP.TO', email ?? phone ?? '')}</p>;
  return (
    <QelRadios
      {...edit.field('by')}
      label="companyVerification.OTP.WHERE"
      options={[
        ['email', email],
        ['sms', phone],
      ]}
    />
  );
});

interface PasscodeFieldProps {
  edit: EditForm<PasscodeForm>;
  passcode: SentPasscode;
}

const PasscodeField = observer(function PasscodeField({ edit, passcode }: PasscodeFieldProps) {
  const text = useText<LinkKey>();
  const { sentTo = text('companyVerification.OTP.CONTACT'), length = 6, expiresAt } = passcode;
  return (
    <>
      <p>
        {text('companyVerification.OTP.SENT', sentTo)}
        {expiresAt && ` ${text('companyVerification.OTP.HOLDS', formats.time.display(expiresAt))}`}
      </p>
      <QelField
        {...edit.field('passcode')}
        label="companyVerification.OTP.PASSCODE"
        required
        error={text('companyVerification.OTP.INCOMPLETE', length)}
      >
        {(control) => (
          <input
            {...control}
            ref={focusOnceDrawn}
            inputMode="numeric"
            autoComplete="one-time-code"
            pattern={`\\s*(\\d\\s*){${length}}`}
          />
        )}
      </QelField>
    </>
  );
});
