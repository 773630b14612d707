import { codeText } from '@vandrel/framework/locale';
import type { StatusVariant } from '../../shared/records';
import type { F5500FormType, FilingStatus } from '../records';

const variants: Readonly<Record<FilingStatus, StatusVariant>> = {
  NOT_STARTED: 'neutral',
  IN_PROGRESS: 'informational',
  READY_TO_SIGN: 'warning',
  FILED: 'affirmative',
  REJECTED: 'danger',
};
export const determineStatusIconVariant = (status: string | undefined): StatusVariant => variants[status as FilingStatus] ?? 'neutral';

export const displayFilingStatus = (status: string | undefined): string => codeText('form5500.filing.', status);
export const displayFormType = (formType: F5500FormType | undefined): string => codeText('form5500.type.', formType);
