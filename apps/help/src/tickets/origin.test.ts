import { expect, test, vi } from 'vitest';
import { currentTicketOrigin } from './origin';

const inLink = (context: string) =>
  `#?app=TicketManagementApp&appContext=${encodeURIComponent(context)}`;

test.each([
  ['#?app=HLP_CTR_ADM&mode=admin', 'HLP_CTR_ADM', false],
  ['#?app=HLP_CTR_ADM&from=app=HelpCenterAdmApp', 'HelpCenterAdmApp', false],
  [inLink('{"source":"helpCenter"}'), 'HelpCenterAdmApp', false],
  [inLink('{"source":"50 %"}'), undefined, false],
  [inLink('null'), undefined, false],
  ['#?app=PAYROLL_HTML', undefined, false],
  ['#?app=ReportingApp', undefined, true],
  ['#?app=TicketManagementApp&ReprintW2=true', undefined, true],
])(
  'The ticket form detects which application the user came from: %s',
  (hash, returnApp, isFromReportingApp) => {
    vi.stubGlobal('location', { hash });
    expect(currentTicketOrigin()).toMatchObject({ returnApp, isFromReportingApp });
  },
);

test('An unreadable ticket context in the address is logged and ignored', () => {
  const log = vi.spyOn(console, 'error').mockReturnValue();
  vi.stubGlobal('location', { hash: inLink('{source') });
  expect(currentTicketOrigin().returnApp).toBeUndefined();
  expect(log).toHaveBeenCalledWith('Failed to parse appContext:', expect.any(SyntaxError));
});
