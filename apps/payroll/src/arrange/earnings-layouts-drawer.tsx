import './arrange.css';
import { useController } from '@vandrel/framework/controller';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelFlyoutRow } from '@vandrel/framework/kit/flyout';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import type { EarningsLayoutRecord } from '@vandrel/payroll/records';
import { observer } from 'mobx-react-lite';
import { EarningLayouts, isCustom, usualEarningsLayoutId } from '../state/earning-layouts';
import { defaultLayoutKey } from '../state/payroll-preferences-service';
import type { Key as SharedKey } from '../texts/en';
import { arrangeAnalytics } from './arrange-analytics';
import type {
  EarningsLayoutContext,
  EarningsLayoutListAnswer,
  EarningsLayoutListContext,
} from './drawer-contexts';
import { SavedItemsDrawer } from './saved-items-drawer';
import { SavedRow } from './saved-row';
import type { Key } from './texts/en';

const autoId = 'vandrel.app.payroll.drawer.earningsLayouts';

class SavedLayouts extends SavedItemsDrawer<EarningsLayoutListContext, EarningsLayoutListAnswer> {
  readonly messageArea = autoId;
  readonly layouts = inject(EarningLayouts);

  /**
   * The id of the layout that is applied. It is read from the state because a new default may be
   * applied at once.
   */
  get shownId(): string | undefined {
    const { group } = this.context ?? {};
    return group ? this.layouts.getSelectedLayout(group)?.id : this.layouts.listSelectedLayout;
  }
  /** True if the user can choose to use no layout. Groups of payees always have one. */
  get offersUsual(): boolean {
    return this.context !== undefined && !this.context.group;
  }
  /** The name of the pay frequency. Undefined for payrolls outside the schedule. */
  get frequency(): string | undefined {
    return this.state.selectedPayPeriod?.frequencyType?.name;
  }
  isDefault({ id }: EarningsLayoutRecord): boolean {
    return this.layouts.getDefaultLayout(this.context?.group)?.id === id;
  }
  earningsOf(layout: EarningsLayoutRecord): string {
    const earnings = this.layouts.getEarningsOfLayout(layout).filter(this.layouts.isOffered);
    return earnings.map(({ name }) => name).join(', ');
  }

  protected override onOpened() {
    arrangeAnalytics.openLayouts();
  }
  override async choose(answer: EarningsLayoutListAnswer): Promise<void> {
    const { onChoose } = this.context ?? {};
    await super.choose(answer);
    onChoose?.(answer.layoutId);
  }
  open(context: EarningsLayoutContext): void {
    void this.drawer.open('vandrel.app.payroll.drawer.earningsLayout', context);
  }
  async toggleDefault(layout: EarningsLayoutRecord): Promise<void> {
    const { payrollPreferences: preferences, gridLayout } = this.state;
    const key = defaultLayoutKey(this.frequency, gridLayout, this.context?.group);
    const { [key]: _replaced, ...otherDefaults } = preferences.default_layouts ?? {};
    if (this.isDefault(layout)) {
      await this.setPreferences({ default_layouts: otherDefaults });
    } else {
      arrangeAnalytics.makeDefault(layout.name);
      await this.setPreferences({ default_layouts: { ...otherDefaults, [key]: layout.id } });
    }
    this.layouts.announceDefaultLayout();
  }
  delete(layout: EarningsLayoutRecord): Promise<void> {
    const text = layout.shared ? 'payroll.arrange.deleteSharedText' : 'payroll.arrange.deleteText';
    return this.confirmAndDelete(layout.name, text, () => this.layouts.deleteLayout(layout));
  }
}

/** Lists the earnings layouts. The user chooses one, or creates a new one. */
export const EarningsLayoutsDrawer = observer(function EarningsLayoutsDrawer() {
  const text = useText<Key | SharedKey>();
  const list = useController(() => new SavedLayouts());
  const { layouts } = list.layouts;
  const makeDefaultText = list.frequency
    ? 'payroll.arrange.layouts.makeDefault'
    : 'payroll.arrange.layouts.makeDefaultUnscheduled';
  return (
    <DrawerFrame
      title="payroll.arrange.layouts"
      subtitle="payroll.arrange.layouts.text"
      actions={
        <QelButton
          kind="primary"
          text="payroll.arrange.layouts.new"
          autoId={`${autoId}.new`}
          onClick={() => list.open({})}
        />
      }
    >
      <QelMessages id={list.messageArea} />
      <QelCardList className="payroll-saved">
        {list.offersUsual && (
          <SavedRow
            autoId={`${autoId}.usual`}
            name={text('payroll.usualEarnings')}
            description={text('payroll.arrange.layouts.usual')}
            isShown={list.shownId === undefined}
            onShow={() => void list.choose({ layoutId: usualEarningsLayoutId })}
          />
        )}
        {layouts.map((layout) => (
          <SavedRow
            key={layout.id}
            autoId={`${autoId}.${layout.id}`}
            name={layout.name}
            description={list.earningsOf(layout)}
            isShown={layout.id === list.shownId}
            isDefault={list.isDefault(layout)}
            onShow={() => void list.choose({ layoutId: layout.id })}
          >
            <QelFlyoutRow
              text={list.isDefault(layout) ? 'payroll.arrange.noDefault' : makeDefaultText}
              autoId={`${autoId}.${layout.id}.default`}
              onClick={() => void list.toggleDefault(layout)}
            />
            {isCustom(layout) && (
              <>
                <QelFlyoutRow
                  text="payroll.arrange.change"
                  autoId={`${autoId}.${layout.id}.change`}
                  onClick={() => list.open({ layout })}
                />
                <QelFlyoutRow
                  text="qel.core.label.delete"
                  autoId={`${autoId}.${layout.id}.delete`}
                  onClick={() => void list.delete(layout)}
                />
              </>
            )}
          </SavedRow>
        ))}
      </QelCardList>
    </DrawerFrame>
  );
});
