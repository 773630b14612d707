import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { codeText } from '@vandrel/framework/locale';

const looks: Record<string, string> = {
  IN_PROGRESS: 'INFO',
  COMPLETED: 'SUCCESS',
  COMPLETED_WITH_ERRORS: 'WARNING',
  FAILED: 'ERROR',
};

export function CopyStatus({ status }: { status: string | undefined }) {
  return (
    <QelStatusIndicator
      statusType={looks[status ?? '']}
      text={codeText('people.copying.status.', status)}
    />
  );
}
