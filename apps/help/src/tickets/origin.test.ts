import { expect, test, vi } from 'vitest';
import { currentTicketOrigin } from './origin';

const inLink = (context: string) =>
  `#?app=TicketManagementApp&appContext=${encodeURIComponent(context)}`;

const fromElsewhere = { returnApp: undefined, isFromReportingApp: false };
const fromReports = { returnApp: undefined, isFromReportingApp: true };
const from = (returnApp: string) => ({ returnApp, isFromReportingApp: false });

test.each([
  ['#?app=HLP_CTR_ADM&mode=admin', from('HLP_CTR_ADM')],
  ['#?app=HLP_CTR_ADM&from=app=HelpCenterAdmApp', from('HelpCenterAdmApp')],
  [inLink('{"source":"helpCenter"}'), from('HelpCenterAdmApp')],
  [inLink('{"source":"50 %"}'), fromElsewhere],
  [inLink('null'), fromElsewhere],
  ['#?app=PAYROLL_HTML', fromElsewhere],
  ['#?app=ReportingApp', fromReports],
  ['#?app=TicketManagementApp&ReprintW2=true', fromReports],
])('The ticket form detects which application the user came from: %s', (hash, origin) => {
  vi.stubGlobal('location', { hash });
  expect(currentTicketOrigin()).toMatchObject(origin);
});

test('An unreadable ticket context in the address is logged and ignored', () => {
  const log = vi.spyOn(console, 'error').mockReturnValue();
  vi.stubGlobal('location', { hash: inLink('{source') });
  expect(currentTicketOrigin().returnApp).toBeUndefined();
  expect(log).toHaveBeenCalledWith('Failed to parse appContext:', expect.any(SyntaxError));
});
