import { settingsRights } from '@vandrel/company/codes';
import { importService } from '@vandrel/company/imports';
import { openSettings } from '@vandrel/company/open-settings';
import { Action } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { openDialog } from '@vandrel/framework/dialogs';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelFilePicker } from '@vandrel/framework/kit/file-picker';
import { QelList } from '@vandrel/framework/kit/list';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelRowMenu } from '@vandrel/framework/kit/row-menu';
import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import { useRights } from '@vandrel/framework/rights';
import { saveFile } from '@vandrel/framework/save-file';
import { observer } from 'mobx-react-lite';
import type { Key } from '../texts/en';
import type { AddressImport } from './address-import';
import { fileTypes } from './file-check';
import { useAddressImport } from './import-context';
import { SavedMappingsDialog } from './saved-mappings-dialog';
import { UploadRow } from './upload-row';
import { importType } from './uploads';

const toPlaces = () => openSettings('addresses');

const messages = 'company.imports';
const templateDownload = new Action(async (caid: string) => {
  const fields = await importService.fields({ caid, importType });
  const firstLine = fields.map(({ label }) => label).join();
  // Spreadsheet programs need the byte order mark to recognize UTF-8.
  const contents = `\uFEFF${firstLine}\r\n`;
  await saveFile('Addresses.csv', new Blob([contents], { type: 'text/csv' }));
}, messages);

export const ImportView = observer(function ImportView() {
  const importing = useAddressImport();
  const recent = useController(() => importing.recent);
  const { imports, places } = useRights(settingsRights);
  const { caid, uploads } = importing;
  return (
    <>
      <QelUnifiedHeader
        titleKey="company.places.import"
        breadcrumb={
          <BackLink text="vandrel.app.company.addressDetails.breadcrumb.text" onClick={toPlaces} />
        }
        actions={imports.enableFull && <Options importing={importing} />}
      />
      {places.isEnabled && (
        <QelCard
          header="company.imports.choose"
          description="company.imports.chooseText"
          headerActions={
            <QelButton
              kind="tertiary"
              text="qel.core.import.template"
              loading={templateDownload.isRunning}
              onClick={() => void templateDownload.run(caid)}
            />
          }
        >
          <div className="company-import">
            <QelMessages id={messages} />
            <QelFilePicker
              label="company.imports.choose"
              multiple
              accept={fileTypes}
              takesAll
              onFiles={(files) => uploads.add(caid, files)}
            />
            {uploads.all.map((upload) => (
              <UploadRow key={upload.id} upload={upload} />
            ))}
          </div>
        </QelCard>
      )}
      <QelCard header="company.imports.recent" description="company.imports.recentText">
        <QelList
          list={recent}
          label="company.imports.file"
          empty={<QelEmptyStateMessage title="company.imports.none" />}
        />
      </QelCard>
    </>
  );
});

function Options({ importing }: { importing: AddressImport }) {
  const text = useText<Key>();
  const showMappings = () =>
    openDialog(SavedMappingsDialog, importing.caid, { width: 520, showClose: true });
  return (
    <QelRowMenu
      label={text('company.imports.options')}
      options={() => [
        {
          text: 'company.imports.history',
          onClick: () => importing.steps.open(undefined, 'history'),
        },
        { text: 'company.imports.mappings', onClick: showMappings },
      ]}
    />
  );
}
