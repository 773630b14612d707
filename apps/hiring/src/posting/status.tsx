import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { codeText } from '@vandrel/framework/locale';
import { jobPhases, jobStates } from '../codes';
import type { JobRow } from '../records';
import type { Key } from '../texts/en';

export const statusTexts = {
  [jobPhases.published]: 'hiring.status.PUBLISHED',
  [jobPhases.publishing]: 'hiring.status.PUBLISHING',
  [jobPhases.failed]: 'hiring.status.PUBLICATION_FAILED',
  [jobPhases.draft]: 'hiring.status.DRAFT',
  [jobStates.closed]: 'hiring.status.CLOSED',
} as const satisfies Record<string, Key>;

const looks: Readonly<Record<string, string>> = {
  [jobPhases.published]: 'SUCCESS',
  [jobPhases.publishing]: 'INFORMATION',
  [jobPhases.failed]: 'WARNING',
};

/**
 * Services have different words for jobs that people can apply for. All of them are shown as
 * "published".
 */
export const shownStatusKeyOf = ({ statusKey }: Pick<JobRow, 'statusKey'>): string =>
  statusKey && !Object.hasOwn(statusTexts, statusKey) ? jobPhases.published : statusKey;

export function JobStatus({ row }: { row: Pick<JobRow, 'statusKey'> }) {
  const statusKey = shownStatusKeyOf(row);
  return (
    <QelStatusIndicator
      statusType={looks[statusKey] ?? 'WAITING'}
      text={codeText('hiring.status.', statusKey)}
    />
  );
}

/** Returns a text like "3 candidates". */
export const applicantsText = (
  text: (key: Key, ...args: unknown[]) => string,
  count: number,
): string => (count === 1 ? text('hiring.applied.one') : text('hiring.applied', count));
