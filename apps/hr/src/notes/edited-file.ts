import type { EditDrawer } from '@vandrel/framework/edit-drawer';
import { inject } from '@vandrel/framework/injector';
import { observed } from '@vandrel/framework/observed';
import { ServerMessageService } from '@vandrel/framework/server-messages';
import type { FileDrawerContext } from './file-drawer';
import { type AttachedFile, FileFault, hasVirus } from './files';

/** The file of a note or goal that is being edited. The user chooses it in a separate drawer. */
export class EditedFile {
  private infectedFile: AttachedFile | undefined = undefined;

  constructor(private readonly edit: EditDrawer<any>) {
    observed(this);
  }

  get value(): AttachedFile | undefined {
    return this.edit.value?.file;
  }
  /** False if the file has a virus. The user must remove it before they can save. */
  get canBeSent(): boolean {
    const { value } = this;
    if (value === undefined) return true;
    return value !== this.infectedFile && !hasVirus(value);
  }

  choose(context: FileDrawerContext = {}): void {
    void this.edit.openDrawer(
      'vandrel.app.humanresources.drawers.hlDocumentAttachmentsDrawer',
      context,
    );
  }
  remove(): void {
    this.edit.change({ file: undefined });
    inject(ServerMessageService).getRegisteredClearMessagesHandler(this.edit.formId)?.();
  }

  /** Waits for the save, and remembers if the service found a virus in the file. */
  async watchSaving<T>(saving: Promise<T>): Promise<T> {
    const { value } = this;
    try {
      return await saving;
    } catch (error) {
      if (error instanceof FileFault && error['fault'] === 'infected') this.infectedFile = value;
      throw error;
    }
  }
}
