import type { EditDrawer } from '@vandrel/framework/edit-drawer';
import { inject } from '@vandrel/framework/injector';
import { observed } from '@vandrel/framework/observed';
import { ServerMessageService } from '@vandrel/framework/server-messages';
import type { FileDrawerContext } from './file-drawer';
import { type AttachedFile, FileFault, hasVirus } from './files';

/** The one file of a record that is being edited. It is chosen in a drawer above that. */
export class EditedFile {
  private infected: AttachedFile | undefined = undefined;

  constructor(private readonly edit: EditDrawer<any>) {
    observed(this);
  }

  get value(): AttachedFile | undefined {
    return this.edit.value?.file;
  }
  /** One with a virus is never taken: it has to go first. */
  get canBeSent(): boolean {
    const { value } = this;
    return value === undefined || (value !== this.infected && !hasVirus(value));
  }

  choose(context: FileDrawerContext = {}): void {
    void this.edit.ask('vandrel.app.humanresources.drawers.hlDocumentAttachmentsDrawer', context);
  }
  remove(): void {
    this.edit.change({ file: undefined });
    inject(ServerMessageService).getRegisteredClearMessagesHandler(this.edit.formId)?.();
  }

  /** Saves the record, and learns what is found in the file. */
  async watchSaving<T>(saving: Promise<T>): Promise<T> {
    const { value } = this;
    try {
      return await saving;
    } catch (error) {
      if (error instanceof FileFault && error['fault'] === 'infected') this.infected = value;
      throw error;
    }
  }
}
