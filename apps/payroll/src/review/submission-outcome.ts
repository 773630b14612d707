import type { RemoteOperationError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { dates } from '@vandrel/framework/kit/dates';
import { LocaleService, translator } from '@vandrel/framework/locale';
import { messageTextOf, VandrelMessage } from '@vandrel/framework/messages';
import { showMessage } from '@vandrel/framework/notifications';
import { toast } from '@vandrel/framework/toasts';
import type { SubmissionPhase } from './payroll-submission';
import type { ReviewedPayroll } from './reviewed-payroll';
import type { Key } from './texts/en';

const textOf = translator<Key>();

/** Returns why the service refused the payroll, in its own words if there are any. */
export function reasonsOf(error: unknown): string {
  const { messages = [] } = (error as RemoteOperationError).messageGroup ?? {};
  return messages.map(messageTextOf).join(' ') || textOf('payroll.review.refusedText');
}

/** Notifies users of the result of their submission if they have left the review. */
export function notifyOfSubmission(
  { companyName, checkDay }: ReviewedPayroll,
  refusal: string | undefined,
  phase: SubmissionPhase | undefined,
) {
  // The user is back at the review, which shows the result itself.
  if (phase === 'findingOut') return;
  const locale = inject(LocaleService);
  /** Adds the company and the check date, because the user may be anywhere in the portal. */
  const withPayroll = (news: string) =>
    locale.text('payroll.review.about', [companyName, dates.day(checkDay, 'long'), news]);
  if (refusal === undefined && !phase) {
    void toast(withPayroll(locale.text('payroll.review.submitted')));
    return;
  }
  const text = withPayroll(refusal ?? locale.text(`payroll.review.${phase}Text`));
  const message = new VandrelMessage(
    undefined,
    text,
    'ERROR',
    [],
    `payroll.review.${phase ?? 'refused'}`,
  );
  void showMessage(message, { isUnasked: true });
}
