import { type ImportFile, importService } from '@vandrel/company/imports';
import { PLACES_CHANGED } from '@vandrel/company/places';
import { tellChange } from '@vandrel/framework/eventing';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { list } from '@vandrel/framework/list';
import { useText } from '@vandrel/framework/locale';
import { repeatWhileVisible } from '@vandrel/framework/refreshing-load';
import type { Key } from '../texts/en';
import { useAddressImport } from './import-context';
import { importType } from './uploads';

const columns = {
  fileName: { text: 'company.imports.file' },
  processDate: {
    text: 'company.imports.date',
    value: ({ processDate }: ImportFile) => new Date(processDate),
    date: 'medium',
  },
  status: { text: 'company.charge.span', draw: Status },
  action: { text: 'company.imports.next', draw: Next },
} as const;

const isProcessing = ({ status }: ImportFile) => status === 'PROCESSING';
const latestFirst = { importType, sort: 'processDate-,id', include: 'COUNTS' } as const;
/** How often the list reloads while a file is being imported, in milliseconds. */
const reloadInterval = 5000;

/** The list of the latest files. It reloads regularly while one of them is being imported. */
export function recentFileList() {
  let files: readonly ImportFile[] = [];
  return list<ImportFile>()({
    key: ({ id }) => id,
    async load({ caid }) {
      const before = files;
      const { rows } = await importService.getImportedFiles({ ...latestFirst, caid, limit: 24 });
      files = rows;
      const hasFinished = ({ id }: ImportFile) =>
        files.some((file) => file.id === id && !isProcessing(file));
      if (before.filter(isProcessing).some(hasFinished)) tellChange(PLACES_CHANGED);
      return files;
    },
    columns,
    size: 5,
    onChange: (changed) =>
      repeatWhileVisible(() => files.some(isProcessing) && changed(), reloadInterval),
  });
}

export const importedFileList = () =>
  list<ImportFile>()({
    key: ({ id }) => id,
    async load({ caid }, { page, size }) {
      const statuses = 'PROCESSING,COMPLETED,COMPLETED_WITH_ERRORS';
      const query = { ...latestFirst, caid, statuses, offset: (page - 1) * size, limit: size };
      const { rows, total = 0 } = await importService.getImportedFiles(query);
      return { rows, total };
    },
    columns,
    size: 10,
  });

const statuses: Partial<Record<string, { statusType: string; text: Key }>> = {
  PROCESSING: { statusType: 'INFORMATION', text: 'company.imports.status.PROCESSING' },
  COMPLETED: { statusType: 'SUCCESS', text: 'company.imports.status.COMPLETED' },
};

function Status({ row: { status, errorCount = 0, rowCount = 1 } }: { row: ImportFile }) {
  const text = useText<Key>();
  if (status === 'COMPLETED_WITH_ERRORS')
    return (
      <QelStatusIndicator
        statusType="WARNING"
        text={text('company.imports.status.errors', errorCount, rowCount)}
      />
    );
  const known = statuses[status];
  return (
    <QelStatusIndicator statusType={known?.statusType ?? 'WAITING'} text={known?.text ?? status} />
  );
}

function Next({ row: file }: { row: ImportFile }) {
  const text = useText<Key>();
  const importing = useAddressImport();
  const hasErrors = file.status === 'COMPLETED_WITH_ERRORS';
  if (!hasErrors && file.status !== 'COMPLETED') return null;
  return (
    <QelButton
      size="small"
      kind={hasErrors ? 'primary' : 'secondary'}
      onClick={() => importing.openReview(file)}
    >
      {text(hasErrors ? 'company.imports.review' : 'company.imports.view')}
      <span className="sr-only"> {file.fileName}</span>
    </QelButton>
  );
}
