import {
  IMPORT_ERROR_RESOLVED,
  type ImportField,
  type ImportRow,
  importService,
} from '@vandrel/company/imports';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { quon } from '@vandrel/quon/quon';
import { observer } from 'mobx-react-lite';
import type { ResolvedError } from './address-import';
import { importAnalytics } from './import-analytics';
import { importType } from './uploads';

export interface ImportRowDrawerContext {
  fileId: string;
  row: ImportRow;
}

class RowController {
  fields: readonly ImportField[] = [];
  readonly edit = new EditDrawer<Record<string, string>, ImportRowDrawerContext>({
    open: async ({ row }) => {
      this.fields = await importService.fields({ caid: this.edit.company.caid, importType });
      return Object.fromEntries(this.fields.map(({ name }) => [name, row.values[name] ?? '']));
    },
    save: async (values, { fileId, row: { rowId } }) => {
      await importService.repairRow(
        { caid: this.edit.company.caid, importType, fileId, rowId },
        { values },
      );
      importAnalytics.repair();
      const resolved: ResolvedError = { importFileId: fileId, rowId };
      void quon.bus.fire(IMPORT_ERROR_RESOLVED, resolved);
    },
    toast: 'company.place.saved',
  });

  readonly connect = this.edit.connect;
}

/**
 * The drawer in which the user corrects a row with errors. Its address is added when it is saved.
 */
export const RowDrawer = observer(function RowDrawer() {
  const text = useText();
  const controller = useController(() => new RowController());
  const { edit } = controller;
  const { row } = edit.context ?? {};
  const labelOf = (name: string | undefined) =>
    controller.fields.find((field) => field.name === name)?.label;
  return (
    <EditDrawerFrame
      edit={edit}
      title={text('qel.core.import.correct', row?.rowId)}
      save="company.place.add"
    >
      {() => (
        <>
          {row?.errors?.map(({ fieldName, message }) => (
            <QelAlert
              key={`${fieldName} ${message}`}
              status="ERROR"
              header={labelOf(fieldName)}
              text={message}
            />
          ))}
          {controller.fields.map(({ name, label, isRequired }) => (
            <QelField
              key={name}
              {...edit.field(name)}
              label={label}
              required={isRequired}
              error="company.imports.needed"
            />
          ))}
        </>
      )}
    </EditDrawerFrame>
  );
});
