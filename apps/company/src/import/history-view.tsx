import { useController } from '@vandrel/framework/controller';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useAddressImport } from './import-context';
import { importedFileList } from './imported-files';

/** Lists all files that were ever imported. */
export function HistoryView() {
  const { steps } = useAddressImport();
  const files = useController(importedFileList);
  return (
    <>
      <QelUnifiedHeader
        titleKey="company.imports.history"
        breadcrumb={<BackLink text="company.places.import" onClick={() => void steps.open()} />}
      />
      <QelList
        list={files}
        label="company.imports.history"
        empty={<QelEmptyStateMessage title="company.imports.none" />}
      />
    </>
  );
}
