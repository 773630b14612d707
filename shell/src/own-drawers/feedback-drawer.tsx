import { done } from '@vandrel/framework/answers';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { inject } from '@vandrel/framework/injector';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { TranslationService, useText } from '@vandrel/framework/locale';
import { PluginManager } from '@vandrel/framework/plugins';
import { post, restService } from '@vandrel/framework/rest-service';
import { toast } from '@vandrel/framework/toasts';
import { UserInfoService } from '@vandrel/framework/user';
import { observer } from 'mobx-react-lite';
import { emailPattern } from './email';
import type { Key } from './texts/en';

/** The user, the company and the current page. */
export interface FeedbackDrawerContext {
  customFields: { userName?: string; clientId?: string; location?: string };
}

interface Feedback {
  name: string;
  email: string;
  message: string;
  custom: { 'user name'?: string; 'client number'?: string; location?: string };
}

const feedbackService = restService('quon.feedback.remote.url', {
  submit: done(post<unknown, Feedback>()('/feedback-rem/feedback')),
});

/** Thanks the user: with a native dialog in the phone app, or else with a toast. */
async function thank() {
  const keys = [
    'qel.landing.feedback.sent',
    'qel.landing.feedback.sent.text',
    'qel.core.label.ok',
  ] as const satisfies Key[];
  const [title, message, ok] = await inject(TranslationService).translate(keys);
  await inject(PluginManager)
    .firePluginEvent(
      'show-native-confirm-dialog',
      { title, message, buttonNames: [ok] },
      { quiet: true },
    )
    .catch(() => toast(`${title}. ${message}`));
}

const createEditDrawer = () =>
  new EditDrawer({
    async open(_: FeedbackDrawerContext) {
      const { email } = await inject(UserInfoService).getUserInfo();
      return { email: email ?? '', message: '' };
    },
    async save({ email, message }, { customFields: { userName = '', clientId, location } }) {
      const custom = { 'user name': userName, 'client number': clientId, location };
      await feedbackService.submit({}, { name: userName, email, message, custom });
      void thank();
    },
  });

export const FeedbackDrawer = observer(function FeedbackDrawer() {
  const text = useText<Key>();
  const edit = useController(createEditDrawer);
  return (
    <EditDrawerFrame edit={edit} title="qel.landing.feedback" save="qel.landing.feedback.send">
      {({ message }) => (
        <>
          <p>{text('qel.landing.feedback.text')}</p>
          <QelField
            {...edit.field('email')}
            label="qel.landing.feedback.email"
            required
            error="qel.landing.feedback.email.wrong"
          >
            {(control) => (
              <input {...control} inputMode="email" autoComplete="email" pattern={emailPattern} />
            )}
          </QelField>
          <QelField
            {...edit.field('message')}
            label="qel.landing.feedback.comment"
            required
            error="qel.landing.feedback.comment.missing"
            // Spaces alone count as empty, because the service rejects them.
            isWrong={message.trim() === ''}
            rows={6}
          />
        </>
      )}
    </EditDrawerFrame>
  );
});
