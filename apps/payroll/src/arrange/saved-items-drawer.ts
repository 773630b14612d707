import { Action } from '@vandrel/framework/action';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { inject } from '@vandrel/framework/injector';
import { agreedToDelete } from '@vandrel/framework/notifications';
import type { Place } from '@vandrel/framework/place';
import { PayrollPreferencesService } from '../state/payroll-preferences-service';
import { type PayrollPreferences, PayrollState } from '../state/payroll-state';
import type { Key } from './texts/en';

/**
 * A drawer that lists saved items. The user can choose, change or delete one, or make it the
 * default.
 */
export abstract class SavedItemsDrawer<Context, Answer> {
  protected readonly state = inject(PayrollState);
  private readonly preferences = inject(PayrollPreferencesService);
  protected readonly drawer = new DrawerBase<Context>({
    onLeave: ({ cause }) => {
      if (cause !== 'chosen') this.onLeftWithoutChoice();
    },
  });
  /** The id of the message area that shows why an item couldn't be deleted. */
  abstract readonly messageArea: string;
  /** Sends a request, and shows a failure in the drawer. */
  private readonly sending = new Action(
    (work: () => Promise<unknown>) => work(),
    () => this.messageArea,
  );

  connect({ id }: Place) {
    // An item that was created in the drawer above is chosen at once.
    const resume = (_state: unknown, answer: Answer | undefined) => {
      if (answer) void this.choose(answer);
    };
    void this.drawer.register(this, { id, init: () => this.onOpened(), resume });
  }

  protected get context(): Context | undefined {
    return this.drawer.context;
  }

  choose(answer: Answer): Promise<void> {
    return this.drawer.goBack(answer, 'chosen');
  }
  protected onOpened(): void {}
  protected onLeftWithoutChoice(): void {}

  protected setPreferences(changes: PayrollPreferences): Promise<void> {
    return this.sending.run(() =>
      this.preferences.setPayrollPreferences(this.state.key.clientId, changes),
    );
  }

  protected confirmAndDelete(
    name: string,
    text: Key,
    deleteItem: () => Promise<void>,
  ): Promise<void> {
    return this.sending.run(async () => {
      const question = { header: 'payroll.arrange.deleteHeader', text, args: name };
      const isConfirmed = await agreedToDelete(question);
      if (isConfirmed) await deleteItem();
    });
  }
}
