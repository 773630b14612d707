import { chunk } from 'es-toolkit';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  addServiceCondition,
  button,
  countLoading,
  hoursField,
  payEntryPage,
  pressInTurn,
  signIn,
  visitorPage,
} from './walk';

/** Checks that nothing has failed to load, and that no number or date is missing. */
async function expectComplete(page: Page, path: string) {
  await page.getByRole('heading', { level: 1 }).first().waitFor();
  await expect.poll(() => countLoading(page), { timeout: 20_000 }).toBe(0);
  const failures = await page.locator('[role=alert]:has(.qel-failure-action)').allInnerTexts();
  const text = await page.locator('body').innerText();
  const missingValues = text.match(/.{0,40}\b(NaN|undefined|Invalid Date)\b.{0,40}/g) ?? [];
  expect([...failures, ...missingValues], path).toEqual([]);
}

/**
 * Each application by its id, with the paths to its tabs, drawers and dialogs. If you add an
 * application, add it here. `gaps.mjs` reads this list, too.
 */
const applications: [
  username: string,
  application: string,
  paths: readonly string[],
  caid?: string,
][] = [
  ['admin', 'DASHBOARD_ADM', ['Customize']],
  ['admin', 'PAYROLL_HTML', ['Check stubs', 'Void a check', 'Automatic checks']],
  ['admin', 'PAYROLL_REMEDIATION', []],
  [
    'admin',
    'TAA_ADMIN',
    [
      'Overview > Edit',
      'Status board > Punches',
      'Status board > Alvarez, Marisol…',
      'Time cards > Approve time cards',
      'Time cards > Columns: Standard > Manage columns > New column layout',
      'Time off > Khalil, Omar… > Schedule time off',
      'Time off > Khalil, Omar… > History',
      'Time off > Khalil, Omar… > Policies',
      'Time off > Calendar > Omar…',
      'Schedules > Day > 4:00 AM – 12:30 PM Bakery',
      'Schedules > Schedule templates > Publish',
      'Schedules > Scheduler > 4 AM – 12:30 PM…',
      'Schedules > Scheduler > By staffing need',
    ],
  ],
  ['group', 'TAA_ADMIN', ['Time cards > Æ, X…'], 'A10120'],
  ['admin', 'TAA_ADMIN_BATCHACTION', ['Adjust balances…', 'Enter accrued hours…']],
  ['admin', 'TAA_ADMIN_TASKS', ['Usmani, Noor…', 'Zhang, Xiu…', 'Bennett, Cole… > Edit']],
  [
    'admin',
    'TAA_ADMIN_TIME_CARD_DETAILS_APP',
    ['Change employee', 'Points', 'Pay adjustments > Add entry'],
  ],
  ['admin', 'TAA_ADMIN_TIMECARD_BATCHACTION', []],
  ['admin', 'TAA_ADMIN_TIMECARD_DETAILS', ['Totals', 'Pay adjustments']],
  ['admin', 'CHECK_STUBS_ADM', ['Alvarez, Marisol']],
  ['admin', 'OutstandingApprovalsRemediationApp', []],
  ['admin', 'TASKS', ['Confirm your company’s address…', 'Zhang, Xiu…', 'Personal data…']],
  ['supervisor', 'TASKS', ['Open my reviews', 'Open my documents']],
  [
    'admin',
    'TALENT_DASHBOARD_ADM&appContext={"weid":"W1000"}',
    ['All to-dos > Renew your food safety training > Edit', 'Assign'],
  ],
  [
    'admin',
    'COMPANY_DIR_ADM',
    [
      'Pending bank changes',
      'Review onboarding',
      'View new hire tasks',
      'Add person',
      "O'Keeffe, Siobhán > View the request",
      'Alvarez, Marisol > Edit',
      'Alvarez, Marisol > Pay',
      'Alvarez, Marisol > Trainings',
      'Alvarez, Marisol > 1:1 notes > Add note',
      'Alvarez, Marisol > Goals > Add goal',
    ],
  ],
  [
    'admin',
    'TaxCenterTaxChecklistApp',
    ['Review Report other pay', 'Review Check employee names…'],
  ],
  [
    'admin',
    'TaxCenterMissingSOCCodeApp',
    ['Select Zhang, Xiu > Assign occupation code > Continue'],
  ],
  ['admin', 'TaxCenterMissingSSNApp', ['Remind…']],
  ['admin', 'TaxCenterPenaltyTrackerApp', []],
  [
    'admin',
    'TaxCenterAgencyGuideApp',
    ['Ohio Department of Taxation > Replace', 'New York State Department of Labor…'],
  ],
  [
    'admin',
    'TaxCenterFiskonEligibleAgenciesApp',
    ['Ohio Department of Job…', 'Ohio Department of Taxation…'],
  ],
  [
    'group',
    'TaxCenterFiskonEligibleAgenciesApp',
    [
      'Arkansas… > Back > Change > Yes, change',
      'California…',
      'Colorado…',
      'Idaho…',
      'New York State… > Send again…',
    ],
    'A10120',
  ],
  ['admin', 'RetirementLandingPageApp', []],
  ['admin', 'RetirementDashboardApp', ['Fill in missing data']],
  [
    'admin',
    'Form5500App',
    [
      'Plan information… > Edit Plan sponsor',
      'Plan information… > Edit What the plan is like',
      'Schedule C… > Edit Quay Plan Records',
      'Schedule A…',
      'Plan finances…',
    ],
  ],
  [
    'admin',
    'RetirementEmployeeDataApp',
    [
      'Filter',
      'Actions for Marisol Alvarez',
      'Actions for Marisol Alvarez > View account > More details',
      'Actions for Marisol Alvarez > View account > Contributions and eligibility…',
      'Actions for Marisol Alvarez > View account > Investments… > Clearwater 500 Index Fund',
      'Actions for Marisol Alvarez > View account > Account activity… > Loan taken',
      'Actions for Marisol Alvarez > View account > Loans… > View details…',
      'Actions for Marisol Alvarez > View account > Rollovers and withdrawals… > Hardship withdrawal',
      'Actions for Marisol Alvarez > View account > Balance and transactions… > Statements',
    ],
  ],
  ['admin', 'LoansAndDistributionsApp', []],
  ['admin', 'PlanActivityApp', ['Choose a period']],
  [
    'admin',
    'RetirementPlanInfoApp',
    [
      'Plan summary…',
      'Documents and forms… > Filter',
      'Investment line-up… > Filter',
      'Assets by fund…',
      'Benchmarks…',
      'Default investments…',
      'Billing statements… > Edit',
    ],
  ],
  ['admin', 'ClientReportResultsApp', ['At any time > Custom dates']],
  ['admin', 'AmendmentApprovalApp', []],
  ['admin', 'PayrollApp', ['Actions for the… > View details']],
  [
    'admin',
    'ERContributionsApp',
    [
      'Make a contribution',
      'Manage… > Change debit date',
      'Actions for Profit sharing… > View details',
    ],
  ],
  ['admin', 'RetirementComplianceApp', []],
  ['admin', 'AnnualPayrollTotalsApp', ['Actions for Alvarez, Marisol > Correct']],
  ['admin', 'NewPayrollApp', ['Continue > Change check date', 'Choose who was paid… > Continue']],
  [
    'admin',
    'COMPANY_HTML',
    [
      'Organizations > Main Street… > Edit',
      'Bank accounts > Edit Net pay',
      'Organizations > Add organization',
      'Show contents',
      'Edit Checks and reports',
      'Add one-time change > Add address',
      'Profile',
      'Addresses > Harbor Market > Choose who works here',
      'Positions > Baker',
      'Tax IDs and rates > Ohio…',
      'Tax center > Federal taxes…',
    ],
  ],
  ['admin', 'PeopleMultiWorkerCopyOverviewApp', []],
  ['admin', 'PeopleMultiWorkerCopyNewJobApp', ['Choose people']],
  ['admin', 'PeopleMultiWorkerCopyDetailsApp', []],
  [
    'admin',
    'ApprovalsApp',
    ["Siobhán O'Keeffe > Deny", 'History > Dana Whitfield', 'Approval rules > Add rule'],
  ],
  ['group', 'ApprovalsApp', ['Approval rules > Any administrator…'], 'A10120'],
  [
    'group',
    'COMPANY_HTML',
    ['Organizations > 10 - Market hall > Options > View timeline'],
    'A10125',
  ],
  ['group', 'COMPANY_HTML', ['Jobs > 1001 Harbor View 1, Framing'], 'A10140'],
  ['group', 'COMPANY_HTML', ['Labor distribution > Deliveries 1'], 'A10120'],
  [
    'admin',
    'AddressImportStage',
    ['More about imports > Saved mappings', 'More about imports > Import history'],
  ],
  ['admin', 'CompanyVerificationAdmApp', []],
  ['staff', 'SystemBanks', []],
  ['admin', 'CompanyProfileEdit', ['Industry: Bread and bakery products']],
  [
    'admin',
    'StateAndLocalTaxes',
    ['Ohio Ohio Income Tax… > Edit', 'Ohio Ohio Income Tax… > Local > Add local taxes'],
  ],
  [
    'admin',
    'HRO_ADM',
    [
      'Open the calendar > Add event',
      'View all reviews > Plans for spring > Manage review',
      'View all reviews > Create a review > Continue',
      'View all reviews > Past reviews > Import',
      'View all reviews > Assigned to me',
      'Employment data reports…',
      'Issues…',
      'View all reviews > Craft and care… > Marisol Alvarez > Read',
    ],
  ],
  ['group', 'HRO_ADM', ['Connect to the job board'], 'A10150'],
  [
    'admin',
    'COMPANY_DOCS',
    [
      'Document library',
      'Add documents',
      'More options > Create form',
      'More options > Request document',
      'Actions for Food safety card > Edit',
      'Categories',
      'Confidentiality agreement PDF > View recipients',
      'Confidentiality agreement PDF > Share',
      'Food safety card > Who sent it > Larsen, Freya > Request document',
    ],
  ],
  ['admin', 'INDEED_HIRING', []],
  [
    'admin',
    'HIRING',
    [
      'Driver > Job details',
      'Driver > Promote',
      'Baker, early mornings > Sandwell, Maya… > Notes',
      'Baker, early mornings > Sandwell, Maya… > Tools',
      'Bookkeeper > Continue',
      'Pastry chef > Edit',
      'Options for Driver > Edit hiring process',
      'Preferences > Hiring processes… > Shops and bakery… > Change actions > Message to the applicant',
      'Preferences > Questionnaires… > Early shifts and weekends…',
      'Preferences > How applicants see your company… > Upload logo',
      'Baker, early mornings > Sandwell, Maya… > Send offer',
      'Add job',
    ],
  ],
  ['admin', 'I9EVERIFY', []],
  [
    'admin',
    'HLP_CTR_ADM',
    ['Running payroll > Start a payroll…', 'Your pay > Read your check stub…', 'Your contacts'],
  ],
  [
    'admin',
    'InAppCommNotificationsAdmApp',
    ['Confirm your company’s address…', 'Updates… > Dismissed'],
  ],
  ['admin', 'InAppCommMessagesAdmApp', ['Year end…', 'Delete all']],
  ['admin', 'TicketManagementApp', ['Create ticket', 'Our accountant…']],
  [
    'admin',
    'ReportingApp',
    [
      'Payroll register',
      'Live reports > Hiring and turnover',
      'Custom reports',
      'Create set',
      'Sets > Month end',
      'Sets > Payday package > Payday package…',
    ],
  ],
  ['admin', 'RPTCTR_HTML&route=reports%3Ainsights', []],
  [
    'admin',
    'IntegratedApplicationsAppV2',
    ['See what’s left to do', 'Tillpoint…', 'Clockstone…', 'Penny Jar…'],
  ],
  [
    'owner',
    'CsoDashHomeApp',
    ['Your role', 'Start Company setup > Start What to have ready'],
    'A10170',
  ],
  [
    'owner',
    'CsoFullServiceCompanyApp',
    ['Review Your company', 'Review Bank account', 'Continue Main contact'],
    'A10171',
  ],
  ['owner', 'CsoInviteAdminApp', ['Invite administrator'], 'A10170'],
  [
    'owner',
    'CsoPartyApp',
    [
      'Review What to have ready',
      'Review Pay schedule > Show the dates',
      'Review Your people > Import',
    ],
    'A10172',
  ],
  ['owner', 'CsoTaxesApp', ['Review Federal taxes', 'Review Options'], 'A10172'],
  ['owner', 'CsoPayrollApp', ['Review Earlier payrolls > Change'], 'A10172'],
  ['owner', 'CsoPriorPayrollApp', [], 'A10172'],
  ['owner', 'CsoMsaApp', ['Accept and continue'], 'A10172'],
  ['owner', 'CsoDocumentSigningApp', ['Start Sign documents'], 'A10172'],
  ['owner', 'PcdcTestApp', ['Start'], 'A10170'],
  ['employee', 'DASHBOARD_EMP', []],
  [
    'employee',
    'TAHTML_EMP',
    ['All time off', 'Change', 'Calendar > Your availability', 'Calendar > Sync calendar'],
  ],
  ['employee', 'CHECK_STUBS_EMP', []],
  [
    'employee',
    'HRO_EMP',
    [
      'Add event',
      'My reviews > All my reviews > Craft and care…',
      'My reviews > Safety in the bakery…',
    ],
  ],
  [
    'employee',
    'MY_DOCS',
    [
      'Offer letter PDF',
      'Upload A picture for your badge',
      'Fill out Emergency contacts',
      'Sign Confidentiality agreement',
    ],
  ],
  ['employee', 'MyOffers', []],
  [
    'starter',
    'ONBOARDING',
    ['Start Documents from…', 'Start Federal…', 'Start Direct…', 'Start Tax credit…'],
  ],
  ['bookkeeper', 'TAHTML_EMP', []],
  ['staff', 'PAYROLL_STATUS_MANAGER', []],
];

test.each(applications)(
  'As %s, %s shows everything without the data and calls that only the sandbox has',
  async (username, application, paths, caid = 'A10071') => {
    const firstPage = await visitorPage();
    await addServiceCondition(firstPage, { withoutSandboxOnly: true });
    await signIn(firstPage, username);
    await firstPage.getByRole('navigation').getByRole('link').first().waitFor();
    const checkPath = async (path: string) => {
      const page = await firstPage.context().newPage();
      await page.goto(`/#?app=${application}&clients=${caid}`);
      await pressInTurn(page, path);
      await expectComplete(page, `${application}: ${path}`);
      await page.close();
    };
    // Three pages are open at the same time. The first path is the application itself.
    for (const pathsAtOnce of chunk(['', ...paths], 3))
      await Promise.all(pathsAtOnce.map(checkPath));
  },
  120_000,
);

test('Employees can be paid and the payroll submitted with only the services that exist outside the sandbox', async () => {
  const page = await payEntryPage();
  await addServiceCondition(page, { withoutSandboxOnly: true });
  await page.reload();
  await hoursField(page, 'Alvarez').fill('40');
  await button(page, 'Save').click();
  await button(page, 'Saved').waitFor();
  await button(page, 'All earnings').first().click();
  await expectComplete(page, 'Pay entry');
  await button(page, 'Check details').click();
  await page.getByRole('dialog').waitFor();
  await expectComplete(page, 'Check details');
  await page.keyboard.press('Escape');
  await button(page, 'Review and submit').click();
  await button(page, 'Submit payroll').click();
  await button(page, 'Submit payroll').last().click();
  await page.getByText('Your payroll is submitted').waitFor();
  await expectComplete(page, 'Submission');
});
