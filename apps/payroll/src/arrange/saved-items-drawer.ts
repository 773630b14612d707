import { Action } from '@vandrel/framework/action';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { inject } from '@vandrel/framework/injector';
import { agreedToDelete } from '@vandrel/framework/notifications';
import type { Place } from '@vandrel/framework/place';
import { PayrollPreferencesService } from '../state/payroll-preferences-service';
import { type PayrollPreferences, PayrollState } from '../state/payroll-state';
import type { Key } from './texts/en';

/** A drawer with what has been saved under names: one is chosen, changed, made the default, or deleted. */
export abstract class SavedItemsDrawer<Context, Answer> {
  protected readonly state = inject(PayrollState);
  private readonly preferences = inject(PayrollPreferencesService);
  protected readonly drawer = new DrawerBase<Context>({ onLeft: ({ cause }) => cause !== 'chosen' && this.onLeftWithoutChoice() });
  /** Where it says what could not be deleted. */
  abstract readonly messageArea: string;
  /** A failure shows in the drawer. */
  private readonly sending = new Action(
    (work: () => Promise<unknown>) => work(),
    () => this.messageArea,
  );

  connect({ id }: Place) {
    // What the drawer above has made is chosen at once.
    const resume = (_state: unknown, answer: Answer | undefined) => void (answer && this.choose(answer));
    void this.drawer.register(this, { id, init: () => this.onOpened(), resume });
  }

  protected get context(): Context | undefined {
    return this.drawer.context;
  }

  /** Closes the drawer. */
  choose(answer: Answer): Promise<void> {
    return this.drawer.goBack(answer, 'chosen');
  }
  protected onOpened(): void {}
  /** Nothing was chosen. */
  protected onLeftWithoutChoice(): void {}

  protected setPreferences(changes: PayrollPreferences): Promise<void> {
    return this.sending.run(() => this.preferences.setPayrollPreferences(this.state.key.clientId, changes));
  }

  protected confirmAndDelete(name: string, text: Key, work: () => Promise<void>): Promise<void> {
    const question = { header: 'payroll.arrange.deleteHeader', text, args: name };
    return this.sending.run(async () => void ((await agreedToDelete(question)) && (await work())));
  }
}
