import { DrawerBase } from '@vandrel/framework/drawer-base';
import { inject } from '@vandrel/framework/injector';
import { VandrelMessageConfirmDelete } from '@vandrel/framework/messages';
import { INotificationService } from '@vandrel/framework/notifications';
import type { Place } from '@vandrel/framework/place';
import { ProgressService } from '@vandrel/framework/progress';
import { M3Service } from '@vandrel/framework/server-messages';
import { makeObservable, observableRef, runInAction } from 'mobx';
import { PayrollPreferencesService } from '../state/payroll-preferences-service';
import { type PayrollPreferences, PayrollState } from '../state/payroll-state';
import type { Key } from './texts/en';

/** A drawer with what has been saved under names: one is chosen, changed, made the default, or deleted. */
export abstract class SavedList<Context, Answer> {
  protected readonly drawer = new DrawerBase<Context>({ onLeft: ({ cause }) => cause !== 'chosen' && this.left() });
  /** What it was opened with. The drawer's own makes way for what the one above hands down. */
  protected context: Context | undefined = undefined;
  /** Where it says what could not be deleted. */
  abstract readonly messageArea: string;

  constructor(
    protected readonly state = inject(PayrollState),
    private readonly preferences = inject(PayrollPreferencesService),
    private readonly progress = inject(ProgressService),
  ) {
    makeObservable<this, 'context'>(this, { context: observableRef });
  }

  connect({ id }: Place) {
    // What the drawer above has made is chosen at once.
    const resume = (_state: unknown, answer: Answer | undefined) => void (answer && this.choose(answer));
    const init = () => {
      runInAction(() => {
        this.context = this.drawer.context;
      });
      this.opened();
    };
    void this.drawer.register(this, { id, init, resume });
  }

  /** Closes the drawer. */
  choose(answer: Answer): Promise<void> {
    return this.drawer.goBack(answer, 'chosen');
  }
  protected opened(): void {}
  /** Nothing was chosen. */
  protected left(): void {}

  protected setPreferences(changes: PayrollPreferences): Promise<void> {
    return this.send(() => this.preferences.setPayrollPreferences(this.state.key.clientId, changes));
  }

  protected async confirmAndDelete(name: string, text: Key, work: () => Promise<void>): Promise<void> {
    if (this.progress.saving.isActive(this.messageArea)) return;
    const question = new VandrelMessageConfirmDelete(undefined, text, 'payroll.arrange.deleteHeader');
    question.messageArgs = name;
    const { value } = await inject(INotificationService).displaySingleMessage({ message: question });
    if (value === VandrelMessageConfirmDelete.DELETE) await this.send(work);
  }
  /** A failure shows in the drawer. */
  private async send(work: () => Promise<void>): Promise<void> {
    const { saving } = this.progress;
    if (saving.isActive(this.messageArea)) return;
    const messages = inject(M3Service);
    messages.getRegisteredClearMessagesHandler(this.messageArea)?.();
    await saving.registerActivity(this.messageArea, work()).catch((error) => messages.tellFailure(this.messageArea, error));
  }
}
