import { logAndSwallow } from '@vandrel/framework/errors';
import { isOffered } from '@vandrel/framework/global-state';
import { textBy } from '@vandrel/framework/locale';
import { findScreen } from '@vandrel/framework/manifests';
import { isSwitchedOn } from '@vandrel/framework/switches';
import type { LaunchContext } from '@vandrel/payroll/launch';
import { quon } from '@vandrel/quon/quon';
import { appIds } from '../shared/app-ids';
import { insightsBeta, isEligible } from '../shared/beta';
import type { Key } from './texts/en';
import type { TilePayPeriod } from './tile-service';

const textOf = textBy<Key>();

const source = 'PayrollDashboardStandalone';

/** The page says itself why it stays as it is. */
export const open = (app: string, context?: object): void =>
  void quon.api.loadApplication(app, context).catch(logAndSwallow('The user stays on the dashboard.'));
const openPayroll = (context: LaunchContext) => open(appIds.PAYROLL_HTML, context);
/** What would go wrong with it, to be settled first. */
const openInsights = (payPeriod: TilePayPeriod) => open(appIds.PAYROLL_REMEDIATION, { isFromPayrollTile: true, payPeriod });

export const toPayrollCenter = () => openPayroll({ destination: 'Payroll Center' });
export const toPayroll = (payPeriod: TilePayPeriod) => openPayroll({ source, destination: 'Start Payroll', payPeriod });
export const toDetails = (payPeriod: TilePayPeriod) => openPayroll({ source, destination: 'Review Payroll', payPeriod });
export const toInvoice = () => open(appIds.INVOICE, { isFromPayrollTile: true });
export const toReports = () => open(appIds.REPORTS, { reportName: 'Payroll: Pay Period', reportId: '1' });

/** Whether its issues can be settled before it begins. */
export const beginsWithInsights = ({ payPeriodStatusId, hasInsights }: TilePayPeriod) =>
  payPeriodStatusId === 'INITIAL' && hasInsights === true && isOffered(appIds.PAYROLL_REMEDIATION);

function launchIntro() {
  return quon.api.dialogs.launchInfoDialog({
    title: textOf('payrollCard.intro.title'),
    body: textOf('payrollCard.intro.text'),
    primaryButtonText: textOf('payrollCard.intro.assistant'),
    secondaryButtonText: textOf('payrollCard.intro.myself'),
  });
}

/** Begins or resumes a payroll; a new one by way of its issues, or of the assistant, for those who take part in that. */
export async function startPayroll(payPeriod: TilePayPeriod, caid: string, launch = launchIntro): Promise<void> {
  const takesPart = await isEligible(caid, insightsBeta).catch(() => false);
  const begin = () => (takesPart && beginsWithInsights(payPeriod) ? openInsights(payPeriod) : toPayroll(payPeriod));
  const hasAssistant = isSwitchedOn('KVX_VORA_PAYROLL_INTRO_TOGGLE') && findScreen('components', 'QuonChat');
  if (!hasAssistant || !takesPart || payPeriod.payPeriodStatusId !== 'INITIAL') return begin();
  const answer = await launch();
  if (answer === 'primary') await quon.api.loadChatDialog({ consumer: 'PAYROLL_ASSISTANT' });
  if (answer === 'secondary') begin();
}
