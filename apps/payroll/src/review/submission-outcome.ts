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

/** Why the service has refused a payroll, in its own words if it gave any. */
export function reasonsOf(error: unknown): string {
  const reasons = (error as RemoteOperationError).messageGroup?.messages.map(messageTextOf).join(' ');
  return reasons || textOf('payroll.review.refusedText');
}

/** Tells users what has become of their submission when they have left the review meanwhile. */
export function notifyOfSubmission(
  { companyName, checkDay }: ReviewedPayroll,
  refusal: string | undefined,
  phase: SubmissionPhase | undefined,
) {
  // They are back at the review, which says so itself.
  if (phase === 'findingOut') return;
  const locale = inject(LocaleService);
  const about = (news: string) => locale.text('payroll.review.about', [companyName, dates.day(checkDay, 'long'), news]);
  if (refusal === undefined && !phase) {
    void toast(about(locale.text('payroll.review.submitted')));
    return;
  }
  const text = about(refusal ?? locale.text(`payroll.review.${phase}Text`));
  const message = new VandrelMessage(undefined, text, 'ERROR', [], `payroll.review.${phase ?? 'refused'}`);
  void showMessage(message, { isUnasked: true });
}
