import { importService, type SavedMapping } from '@vandrel/company/imports';
import { Action } from '@vandrel/framework/action';
import { ensureDeleted } from '@vandrel/framework/answers';
import { useController } from '@vandrel/framework/controller';
import type { DialogProps } from '@vandrel/framework/dialogs';
import { QelButton } from '@vandrel/framework/kit/button';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { agreedToDelete } from '@vandrel/framework/notifications';
import { toast } from '@vandrel/framework/toasts';
import { observer } from 'mobx-react-lite';
import { importType } from './uploads';

export const loadMappings = (caid: string): Promise<SavedMapping[]> =>
  importService.savedMappings({ caid, importType });

const messages = 'savedMappings';

class MappingsController {
  readonly load = new Load(loadMappings);
  readonly removing = new Action((mapping: SavedMapping) => this.remove(mapping), messages);

  constructor(private readonly caid: string) {}
  connect() {
    return this.load.start(this.caid);
  }

  private async remove({ id, name }: SavedMapping) {
    const isConfirmed = await agreedToDelete({
      header: 'company.imports.deleteMapping',
      text: 'company.imports.deleteMappingText',
      args: name,
    });
    if (!isConfirmed) return;
    const { caid } = this;
    const isThere = async () => {
      const mappings = await loadMappings(caid);
      return mappings.some((one) => one.id === id);
    };
    await ensureDeleted(
      importService.deleteSavedMapping({ caid, importType, mappingId: id }),
      isThere,
    );
    this.load.value = this.load.value?.filter((one) => one.id !== id);
    await toast('company.imports.mappingDeleted');
  }
}

export const SavedMappingsDialog = observer(function SavedMappings({
  data: caid,
}: DialogProps<string>) {
  const text = useText();
  const { load, removing } = useController(() => new MappingsController(caid));
  return (
    <DialogFrame title="company.imports.mappings">
      <QelMessages id={messages} />
      <QelLoad load={load}>
        {(mappings) =>
          mappings.length > 0 ? (
            <QelCardList>
              {mappings.map((mapping) => (
                <QelRow key={mapping.id}>
                  <span className="company-mapping">
                    {mapping.name}
                    <small>{Object.values(mapping.mapping ?? {}).join(', ')}</small>
                  </span>
                  <QelButton
                    kind="tertiary"
                    size="small"
                    destructive
                    loading={removing.isRunningFor(mapping)}
                    waiting={removing.isRunning}
                    onClick={() => void removing.run(mapping)}
                  >
                    {text('qel.core.label.delete')}
                    <span className="sr-only"> {mapping.name}</span>
                  </QelButton>
                </QelRow>
              ))}
            </QelCardList>
          ) : (
            <QelEmptyStateMessage
              title="company.imports.noMappings"
              description="company.imports.noMappingsText"
            />
          )
        }
      </QelLoad>
    </DialogFrame>
  );
});
