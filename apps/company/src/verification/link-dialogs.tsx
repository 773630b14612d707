import { autoIdProps } from '@vandrel/framework/auto-id';
import { type DialogDefinition, type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { QelButton, type QelButtonProps } from '@vandrel/framework/kit/button';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { useText } from '@vandrel/framework/locale';
import type { LinkKey } from './texts/en';

export const idPrefix = 'companyVerification';

export type LinkAnswer = 'close' | 'do-not-verify' | 'start-chat' | 'unlink';
type Answer = readonly [kind: QelButtonProps['kind'], text: LinkKey, answer: LinkAnswer, id: string];

interface Question {
  variant: DialogDefinition['variant'];
  /** Only for automation, like the last item of each answer. */
  ids: { container: string; header: string; body: string };
  header: LinkKey;
  body: LinkKey;
  answers: readonly Answer[];
}

const questions = {
  dismissLink: {
    variant: 'warning',
    ids: { container: 'dismissLinkModal.container', header: 'dismissLinkModal.header.caption', body: 'dismissLinkModal.body' },
    header: 'companyVerification.DIALOGS.DISMISS.HEADER',
    body: 'companyVerification.DIALOGS.DISMISS.BODY',
    answers: [
      ['secondary', 'companyVerification.DIALOGS.DISMISS.FOOTER.CLOSE', 'close', 'dismissLinkModal.footer.closeButton'],
      ['primary', 'companyVerification.DIALOGS.DISMISS.FOOTER.DO_NOT_VERIFY', 'do-not-verify', 'dismissLinkModal.footer.dontVerifyButton'],
    ],
  },
  noContactInfo: {
    variant: 'danger',
    ids: { container: 'otp.noContact.container', header: 'otp.noContact.header.caption', body: 'otp.noContact.body' },
    header: 'companyVerification.OTP.NO_CONTACT_INFO.HEADER',
    body: 'companyVerification.OTP.NO_CONTACT_INFO.BODY',
    answers: [['primary', 'companyVerification.OTP.NO_CONTACT_INFO.CLOSE_BUTTON', 'close', 'otp.noContact.footer.closeButton']],
  },
  startChat: {
    variant: 'danger',
    ids: { container: 'startChat.dialog.container', header: 'startChat.dialog.header', body: 'startChat.dialog.body' },
    header: 'companyVerification.DIALOGS.START_CHAT.HEADER',
    body: 'companyVerification.DIALOGS.START_CHAT.BODY',
    answers: [
      ['tertiary', 'companyVerification.DIALOGS.START_CHAT.FOOTER.CLOSE_BUTTON', 'close', 'startChat.dialog.button.close'],
      ['primary', 'companyVerification.DIALOGS.START_CHAT.FOOTER.START_CHAT_BUTTON', 'start-chat', 'startChat.dialog.button.startChat'],
    ],
  },
  unlink: {
    variant: 'warning',
    ids: { container: 'unlink.dialog.container', header: 'unlink.dialog.header', body: 'unlink.dialog.body' },
    header: 'companyVerification.DIALOGS.UNLINK.HEADER',
    body: 'companyVerification.DIALOGS.UNLINK.BODY',
    answers: [
      ['tertiary', 'companyVerification.DIALOGS.UNLINK.CANCEL_BUTTON', 'close', 'unlink.dialog.button.cancel'],
      ['primary', 'companyVerification.DIALOGS.UNLINK.UNLINK_BUTTON', 'unlink', 'unlink.dialog.button.unlink'],
    ],
  },
} as const satisfies Record<string, Question>;

interface Asked {
  question: Question;
  company: string | undefined;
}

/** Asks the user a question about a record. If they close it with Escape, the answer is "close". */
export async function askAboutLink(name: keyof typeof questions, company?: string): Promise<LinkAnswer> {
  const question: Question = questions[name];
  const look = { variant: question.variant, name: `${idPrefix}.${question.ids.container}` };
  return (await openDialog(LinkQuestion, { question, company }, look)) ?? 'close';
}

function LinkQuestion({ data: { question, company: known }, hide }: DialogProps<Asked, LinkAnswer>) {
  const text = useText<LinkKey>();
  const company = known ?? text('companyVerification.company');
  const { ids, header, body, answers } = question;
  return (
    <DialogFrame
      testId={`${idPrefix}.${ids.container}`}
      title={<span {...autoIdProps(`${idPrefix}.${ids.header}`)}>{text(header, company)}</span>}
      actions={answers.map(([kind, words, answer, id]) => (
        <QelButton key={answer} kind={kind} text={words} autoId={`${idPrefix}.${id}`} onClick={() => hide(answer)} />
      ))}
    >
      <p {...autoIdProps(`${idPrefix}.${ids.body}`)}>{text(body, company)}</p>
    </DialogFrame>
  );
}
