import './payees.css';
import { inject } from '@vandrel/framework/injector';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { PayrollApplicationConstants } from '../constants';
import { useMayImport } from '../services/import-offer';
import { PayrollDrawerHelper } from '../services/payroll-drawer-helper';
import { hasOnsiteChecks, printsBeforeProcessing } from '../services/products';
import { PayrollState } from '../state/payroll-state';
import { PayrollStage } from '../steps/payroll-stage';
import { addDisabilityPay } from './disability-pay';
import type { Key } from './texts/en';

const autoId = 'vandrel.app.payroll.drawer.moreOptions';
const { PAYROLL_ENTRY_VIEW, PAYROLL_ITT_VIEW } = PayrollApplicationConstants;

/** Tells analytics from where the user opened the delivery packages. */
const delivery = { dimension31: 'QUICK_PAYROLL' };

interface Option {
  name:
    | 'importTime'
    | 'period'
    | 'preferences'
    | 'automatic'
    | 'delivery'
    | 'printList'
    | 'printLog'
    | 'disability';
  isOffered: boolean;
  open(): unknown;
}

/** Links to options that are rarely needed during pay entry. */
export const MoreOptions = observer(function MoreOptions() {
  const text = useText<Key>();
  const drawers = inject(PayrollDrawerHelper);
  const { isOpenForEntry } = inject(PayrollState);
  const canImport = useMayImport();
  const canPrint = hasOnsiteChecks() || printsBeforeProcessing();
  const options: readonly Option[] = [
    {
      name: 'importTime',
      isOffered: isOpenForEntry && canImport,
      open: () => inject(PayrollStage).show(PAYROLL_ITT_VIEW),
    },
    { name: 'period', isOffered: isOpenForEntry, open: () => drawers.openEditPayPeriodDrawer() },
    { name: 'preferences', isOffered: true, open: () => drawers.openPreferencesDrawer() },
    {
      name: 'automatic',
      isOffered: true,
      open: () => drawers.openPayrollOptionsDrawer(PAYROLL_ENTRY_VIEW),
    },
    {
      name: 'delivery',
      isOffered: drawers.hasPackages,
      open: () => drawers.openPackagesDrawer('PAY_ENTRY', delivery),
    },
    { name: 'printList', isOffered: canPrint, open: () => drawers.openPrintListDrawer() },
    { name: 'printLog', isOffered: canPrint, open: () => drawers.openPrintLogDrawer() },
    { name: 'disability', isOffered: isOpenForEntry, open: addDisabilityPay },
  ];
  const offeredOptions = options.filter(({ isOffered }) => isOffered);
  return (
    <ul className="payroll-options">
      {offeredOptions.map(({ name, open }) => (
        <li key={name}>
          <button type="button" data-vndlautoid={`${autoId}.${name}`} onClick={() => void open()}>
            <span>
              <strong>{text(`payroll.payees.more.${name}`)}</strong>
              <small>{text(`payroll.payees.more.${name}Text`)}</small>
            </span>
            <QelIcon name="chevron-right" />
          </button>
        </li>
      ))}
    </ul>
  );
});
