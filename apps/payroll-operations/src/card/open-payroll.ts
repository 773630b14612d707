import { logAndSwallow } from '@vandrel/framework/errors';
import { isAppAvailable } from '@vandrel/framework/global-state';
import { translator } from '@vandrel/framework/locale';
import { findScreen } from '@vandrel/framework/manifests';
import { isSwitchedOn } from '@vandrel/framework/switches';
import type { LaunchContext } from '@vandrel/payroll/launch';
import { quon } from '@vandrel/quon/quon';
import { appIds } from '../shared/app-ids';
import { insightsBeta, isEligible } from '../shared/beta';
import type { Key } from './texts/en';
import type { TilePayPeriod } from './tile-service';

const textOf = translator<Key>();

const source = 'PayrollDashboardStandalone';

/**
 * Opens an application. If that fails, the page shows its own message, so the error is only logged.
 */
export const tryToOpenApp = (app: string, context?: object): void =>
  void quon.api
    .loadApplication(app, context)
    .catch(logAndSwallow('The user stays on the dashboard.'));
const openPayroll = (context: LaunchContext) => tryToOpenApp(appIds.PAYROLL_HTML, context);
const openInsights = (payPeriod: TilePayPeriod) =>
  tryToOpenApp(appIds.PAYROLL_REMEDIATION, { isFromPayrollTile: true, payPeriod });

export const openPayrollCenter = () => openPayroll({ destination: 'Payroll Center' });
export const openPayrollStart = (payPeriod: TilePayPeriod) =>
  openPayroll({ source, destination: 'Start Payroll', payPeriod });
export const openPayrollReview = (payPeriod: TilePayPeriod) =>
  openPayroll({ source, destination: 'Review Payroll', payPeriod });
export const openInvoice = () => tryToOpenApp(appIds.INVOICE, { isFromPayrollTile: true });
export const openPayrollReports = () =>
  tryToOpenApp(appIds.REPORTS, { reportName: 'Payroll: Pay Period', reportId: '1' });

export const beginsWithInsights = ({ payPeriodStatusId, hasInsights }: TilePayPeriod) =>
  payPeriodStatusId === 'INITIAL' &&
  hasInsights === true &&
  isAppAvailable(appIds.PAYROLL_REMEDIATION);

function launchIntro() {
  return quon.api.dialogs.launchInfoDialog({
    title: textOf('payrollCard.intro.title'),
    body: textOf('payrollCard.intro.text'),
    primaryButtonText: textOf('payrollCard.intro.assistant'),
    secondaryButtonText: textOf('payrollCard.intro.myself'),
  });
}

/**
 * Starts or resumes a payroll. In companies that take part in the insights beta, a new payroll
 * begins with the assistant or with its issues.
 */
export async function startPayroll(
  payPeriod: TilePayPeriod,
  caid: string,
  launch = launchIntro,
): Promise<void> {
  const isInBeta = await isEligible(caid, insightsBeta).catch(() => false);
  const openWithoutAssistant = () => {
    if (isInBeta && beginsWithInsights(payPeriod)) openInsights(payPeriod);
    else openPayrollStart(payPeriod);
  };
  const hasAssistant =
    isSwitchedOn('KVX_VORA_PAYROLL_INTRO_TOGGLE') && findScreen('components', 'QuonChat');
  const isNew = payPeriod.payPeriodStatusId === 'INITIAL';
  if (!hasAssistant || !isInBeta || !isNew) {
    openWithoutAssistant();
    return;
  }
  const answer = await launch();
  if (answer === 'primary') await quon.api.loadChatDialog({ consumer: 'PAYROLL_ASSISTANT' });
  if (answer === 'secondary') openWithoutAssistant();
}
