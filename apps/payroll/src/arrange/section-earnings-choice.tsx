import './arrange.css';
import { inject } from '@vandrel/framework/injector';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { Tracker } from '@vandrel/framework/tracking';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { observer } from 'mobx-react-lite';
import { PayrollDrawerHelper } from '../services/payroll-drawer-helper';
import { EarningLayouts } from '../state/earning-layouts';
import type { Section } from '../state/pay-entry-state-manager';
import { PayrollPreferencesService } from '../state/payroll-preferences-service';
import { PayrollState } from '../state/payroll-state';
import type { Key } from './texts/en';

/**
 * Shows the earnings layout of a group of payees, and opens the list of layouts. New payees belong
 * to several groups, and vendors have no layout.
 */
export const SectionEarningsChoice = observer(function SectionEarningsChoice({
  section,
}: {
  section: Section;
}) {
  const text = useText<Key>();
  const layouts = inject(EarningLayouts);
  const state = inject(PayrollState);
  if (section === 'VENDOR' || section === 'NEWLY_ADDED_PAYEE' || !state.isOpenForEntry) return null;
  const layout = layouts.getSelectedLayout(section);
  const choose = (layoutId: string) => {
    layouts.setSelectedLayout(layoutId, section);
    const group_layouts = { ...state.payrollPreferences.group_layouts, [section]: layoutId };
    // Saved for the next visit. If that fails, the layout still applies until the page is closed.
    inject(PayrollPreferencesService)
      .setPayrollPreferences(state.key.clientId, { group_layouts })
      .catch(Tracker.errors.log);
    PayrollState.EVENTS.SECTION_LAYOUT_CHANGED.onNext(section);
  };
  const openLayouts = () =>
    void inject(PayrollDrawerHelper).openEarningsLayoutsDrawer({
      group: section,
      onChoose: choose,
    });
  return (
    <ZrtButton
      className="payroll-section-layout"
      data-variant="tertiary"
      data-size="small"
      data-vndlautoid={`vandrel.app.payroll.payrollEntry.${section}.earningsLayout`}
      aria-label={text('payroll.arrange.layouts.of', layout?.name ?? '')}
      onClick={openLayouts}
    >
      <span>{layout?.name}</span>
      <QelIcon name="arrow-solid-down" />
    </ZrtButton>
  );
});
