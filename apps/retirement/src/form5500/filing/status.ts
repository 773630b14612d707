import { inject } from '@vandrel/framework/injector';
import { codeText, LocaleService } from '@vandrel/framework/locale';
import type { StatusVariant } from '../../shared/records';
import type { F5500FormType, FilingStatus } from '../records';

const variants: Readonly<Record<FilingStatus, StatusVariant>> = {
  NOT_STARTED: 'neutral',
  IN_PROGRESS: 'informational',
  READY_TO_SIGN: 'warning',
  FILED: 'affirmative',
  REJECTED: 'danger',
};
export const determineStatusIconVariant = (status: string | undefined): StatusVariant =>
  variants[status as FilingStatus] ?? 'neutral';

/** Returns the text for a status. An unknown status is shown as the service sends it. */
export function displayFilingStatus(status: string): string {
  const key = `form5500.filing.${status}`;
  const { has, text } = inject(LocaleService);
  return has(key) ? text(key) : status;
}
export const displayFormType = (formType: F5500FormType | undefined): string =>
  codeText('form5500.type.', formType);
