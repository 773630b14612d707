import '../charges/charges.css';
import './import.css';
import { useController } from '@vandrel/framework/controller';
import { QelSteps } from '@vandrel/framework/kit/steps';
import { AddressImport } from './address-import';
import { ImportContext } from './import-context';

export function AddressImportStage() {
  const importing = useController(() => new AddressImport());
  return (
    <ImportContext value={importing}>
      <QelSteps steps={importing.steps} />
    </ImportContext>
  );
}
