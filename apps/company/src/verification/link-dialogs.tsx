import { autoIdProps } from '@vandrel/framework/auto-id';
import { type DialogDefinition, type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { QelButton, type QelButtonProps } from '@vandrel/framework/kit/button';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { useText } from '@vandrel/framework/locale';
import type { LinkKey } from './texts/en';

export const idPrefix = 'companyVerification';

export type LinkAnswer = 'close' | 'do-not-verify' | 'start-chat' | 'unlink';
interface AnswerButton {
  answer: LinkAnswer;
  text: LinkKey;
  kind: QelButtonProps['kind'];
  /** Only for automation. */
  id: string;
}

interface Question {
  variant: DialogDefinition['variant'];
  /** Only for automation. */
  ids: { container: string; header: string; body: string };
  header: LinkKey;
  body: LinkKey;
  answers: readonly AnswerButton[];
}

const questions = {
  dismissLink: {
    variant: 'warning',
    ids: {
      container: 'dismissLinkModal.container',
      header: 'dismissLinkModal.header.caption',
      body: 'dismissLinkModal.body',
    },
    header: 'companyVerification.DIALOGS.DISMISS.HEADER',
    body: 'companyVerification.DIALOGS.DISMISS.BODY',
    answers: [
      {
        answer: 'close',
        text: 'companyVerification.DIALOGS.DISMISS.FOOTER.CLOSE',
        kind: 'secondary',
        id: 'dismissLinkModal.footer.closeButton',
      },
      {
        answer: 'do-not-verify',
        text: 'companyVerification.DIALOGS.DISMISS.FOOTER.DO_NOT_VERIFY',
        kind: 'primary',
        id: 'dismissLinkModal.footer.dontVerifyButton',
      },
    ],
  },
  noContactInfo: {
    variant: 'danger',
    ids: {
      container: 'otp.noContact.container',
      header: 'otp.noContact.header.caption',
      body: 'otp.noContact.body',
    },
    header: 'companyVerification.OTP.NO_CONTACT_INFO.HEADER',
    body: 'companyVerification.OTP.NO_CONTACT_INFO.BODY',
    answers: [
      {
        answer: 'close',
        text: 'companyVerification.OTP.NO_CONTACT_INFO.CLOSE_BUTTON',
        kind: 'primary',
        id: 'otp.noContact.footer.closeButton',
      },
    ],
  },
  startChat: {
    variant: 'danger',
    ids: {
      container: 'startChat.dialog.container',
      header: 'startChat.dialog.header',
      body: 'startChat.dialog.body',
    },
    header: 'companyVerification.DIALOGS.START_CHAT.HEADER',
    body: 'companyVerification.DIALOGS.START_CHAT.BODY',
    answers: [
      {
        answer: 'close',
        text: 'companyVerification.DIALOGS.START_CHAT.FOOTER.CLOSE_BUTTON',
        kind: 'tertiary',
        id: 'startChat.dialog.button.close',
      },
      {
        answer: 'start-chat',
        text: 'companyVerification.DIALOGS.START_CHAT.FOOTER.START_CHAT_BUTTON',
        kind: 'primary',
        id: 'startChat.dialog.button.startChat',
      },
    ],
  },
  unlink: {
    variant: 'warning',
    ids: {
      container: 'unlink.dialog.container',
      header: 'unlink.dialog.header',
      body: 'unlink.dialog.body',
    },
    header: 'companyVerification.DIALOGS.UNLINK.HEADER',
    body: 'companyVerification.DIALOGS.UNLINK.BODY',
    answers: [
      {
        answer: 'close',
        text: 'companyVerification.DIALOGS.UNLINK.CANCEL_BUTTON',
        kind: 'tertiary',
        id: 'unlink.dialog.button.cancel',
      },
      {
        answer: 'unlink',
        text: 'companyVerification.DIALOGS.UNLINK.UNLINK_BUTTON',
        kind: 'primary',
        id: 'unlink.dialog.button.unlink',
      },
    ],
  },
} as const satisfies Record<string, Question>;

interface AskedQuestion {
  question: Question;
  company: string | undefined;
}

/** Asks the user a question about a record. If they close it with Escape, the answer is "close". */
export async function askAboutLink(
  name: keyof typeof questions,
  company?: string,
): Promise<LinkAnswer> {
  const question: Question = questions[name];
  const options = { variant: question.variant, name: `${idPrefix}.${question.ids.container}` };
  const answer = await openDialog(LinkQuestion, { question, company }, options);
  return answer ?? 'close';
}

function LinkQuestion({ data, hide }: DialogProps<AskedQuestion, LinkAnswer>) {
  const text = useText<LinkKey>();
  const company = data.company ?? text('companyVerification.company');
  const { ids, header, body, answers } = data.question;
  return (
    <DialogFrame
      testId={`${idPrefix}.${ids.container}`}
      title={<span {...autoIdProps(`${idPrefix}.${ids.header}`)}>{text(header, company)}</span>}
      actions={answers.map(({ answer, text: answerText, kind, id }) => (
        <QelButton
          key={answer}
          kind={kind}
          text={answerText}
          autoId={`${idPrefix}.${id}`}
          onClick={() => hide(answer)}
        />
      ))}
    >
      <p {...autoIdProps(`${idPrefix}.${ids.body}`)}>{text(body, company)}</p>
    </DialogFrame>
  );
}
