import type { Key as SharedKey } from '../../texts/en';

export const en = {
  'companies.title': 'Your clients',
  'companies.empty': 'No company has given you access yet.',
  'expUserSummaryApprove.title': 'Expenses',
  'expUserSummaryApprove.delinquent.header': 'Overdue reports to approve: {0}',
  'expUserSummaryApprove.delinquent.subtext': 'Employees are waiting to be reimbursed.',
  'expUserSummaryApprove.awaitingApproval.header': 'Reports to approve: {0}',
  'expUserSummaryApprove.noReports.header': 'No expense reports to approve.',
  'engage.title': 'Employee engagement',
  'engage.setup.text':
    'Ask your people how they like their work, and see what would make it better. Setting it up takes a few minutes.',
  'engage.setup.link': 'Set it up',
  'engage.launch.text': 'Find out how people like their work, and what would make it better.',
  'engage.launch.link': 'Open engagement',
  engageSetupDataTermsHeader: 'Share your company’s data?',
  engageSetupDataTermsContent:
    'To send out surveys, the engagement program needs the names, work email addresses and departments of your people. It gets them once you agree.',
  engageSetupDataTermsDisagree: 'Don’t share',
  engageSetupDataTermsAgree: 'Agree and register',
  'reportDesigner.title': 'Live reports',
  'reportDesigner.text': 'Start from one of these, and make it your own.',
  'reportDesigner.analyticsSoon': 'Your people analytics are still being prepared.',
  'reportDesigner.all': 'All reports',
  'reportDesigner.back': 'Dashboard',
  allyDeskTitle: 'AllyDesk',
  allyDeskTileDescription: 'Your clients’ payrolls in one place',
  allyDeskTileManageClients: 'See and manage all your clients',
  allyDeskTileRequestAccessShort: 'Request access to a client',
  allyDeskTileGetDetails: 'Get the details of each payroll',
  allyDeskTileWelcome: 'Welcome to AllyDesk',
  allyDeskTileLookingForClients: 'Looking for your clients?',
  allyDeskTileRequestAccessLong:
    'Request access to a company’s payroll. Once it’s approved, you’ll find the company here.',
  allyDeskLinkButtonText: 'Open AllyDesk',
  'marketing.title': 'For accountants',
};
export type Key = keyof typeof en | SharedKey;
