import {
  type FieldMapping,
  type ImportField,
  importService,
  type SavedMapping,
} from '@vandrel/company/imports';
import { useController } from '@vandrel/framework/controller';
import { EditForm } from '@vandrel/framework/edit-form';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { EditFields } from '@vandrel/framework/kit/edit-fields';
import { QelField } from '@vandrel/framework/kit/field';
import { QelLoad } from '@vandrel/framework/kit/load';
import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { pickBy } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { Key } from '../texts/en';
import type { AddressImport } from './address-import';
import { applySavedMapping, guessMapping } from './columns';
import { useAddressImport } from './import-context';
import { loadMappings } from './saved-mappings-dialog';
import { importType } from './uploads';

interface Choices {
  fields: readonly ImportField[];
  mappings: readonly SavedMapping[];
}
async function choicesFor(caid: string): Promise<Choices> {
  const [fields, mappings] = await Promise.all([
    importService.fields({ caid, importType }),
    loadMappings(caid),
  ]);
  return { fields, mappings };
}

/** The view in which the user assigns the columns of a file to fields. */
export const MappingView = observer(function MappingView() {
  const text = useText<Key>();
  const importing = useAddressImport();
  const { load } = useController(() => loadOnce(() => choicesFor(importing.caid)));
  const [{ fileName, columnHeaders }] = useState(() => importing.document!);
  return (
    <>
      <QelUnifiedHeader
        titleKey="company.imports.match"
        breadcrumb={
          <BackLink text="company.places.import" onClick={() => void importing.steps.open()} />
        }
      />
      <QelCard
        header={fileName}
        description={text('company.imports.columns', columnHeaders.length)}
      >
        <QelLoad load={load}>
          {(choices) => <Mapping importing={importing} choices={choices} />}
        </QelLoad>
      </QelCard>
    </>
  );
});

/** The chosen column for each field. `saveAs` is the name under which the mapping is saved. */
type MappingForm = Record<string, string>;
const saveAs = 'saveAs';

const noColumns = (fields: readonly ImportField[]): MappingForm =>
  Object.fromEntries(fields.map(({ name }) => [name, '']));

function mappingForm(importing: AddressImport, { fields }: Choices) {
  const document = importing.document!;
  const guessed = guessMapping(fields, document.columnHeaders);
  return new EditForm<MappingForm>({
    start: { ...noColumns(fields), ...guessed, [saveAs]: '' },
    async save({ [saveAs]: name = '', ...columns }) {
      const mapping = pickBy(columns, (column) => column !== '') as FieldMapping;
      const body = { mapping, ...(name.trim() && { saveAs: name.trim() }) };
      const ids = { caid: importing.caid, importType, documentId: document.id };
      const send = () => importService.mapFields(ids, body);
      await importing.begin(document, { send, isMatched: true });
      void importing.steps.open();
    },
    about: document.fileName,
  });
}

const Mapping = observer(function Mapping({
  importing,
  choices,
}: {
  importing: AddressImport;
  choices: Choices;
}) {
  const edit = useController(() => mappingForm(importing, choices));
  const [savedMappingId, setSavedMappingId] = useState('');
  const { fields, mappings } = choices;
  const [{ columnHeaders }] = useState(() => importing.document!);
  const findMapping = (id: string) => mappings.find((one) => one.id === id);
  const { missing } = applySavedMapping(findMapping(savedMappingId)?.mapping, columnHeaders);
  const chooseMapping = (id: string) => {
    setSavedMappingId(id);
    const chosen = findMapping(id);
    if (!chosen) return;
    const { mapping } = applySavedMapping(chosen.mapping, columnHeaders);
    edit.change({ ...noColumns(fields), ...mapping });
  };
  const columns = columnHeaders.map((column) => [column, column] as const);
  return (
    <EditFields
      edit={edit}
      save="company.imports.import"
      actions={
        <QelButton
          kind="tertiary"
          text="qel.core.label.cancel"
          onClick={() => void importing.steps.open()}
        />
      }
    >
      {() => (
        <>
          {mappings.length > 0 && (
            <QelField
              name="savedMapping"
              label="company.imports.useMapping"
              empty="company.charge.none"
              options={mappings.map(({ id, name }) => [id, name])}
              value={savedMappingId}
              onChange={chooseMapping}
            />
          )}
          {missing.length > 0 && (
            <QelAlert
              status="WARNING"
              text="company.imports.missingColumns"
              args={[missing.join(', ')]}
            />
          )}
          {fields.map(({ name, label, isRequired }) => (
            <QelField
              key={name}
              {...edit.field(name)}
              label={label}
              required={isRequired}
              error="company.imports.columnNeeded"
              empty="company.imports.noColumn"
              options={columns}
            />
          ))}
          <QelField {...edit.field(saveAs)} label="company.imports.saveMapping" />
        </>
      )}
    </EditFields>
  );
});
