export const en = {
  'vandrel.app.humanresources.components.compliance.complianceAssistanceTileCard.title':
    'Employment data reports',
  'vandrel.app.humanresources.components.compliance.complianceAssistanceTileCard.viewLink':
    'See what your EEO-1 report covers.',
  'vandrel.app.humanresources.connect.company.launchCard.label': 'Issues',
  'vandrel.app.humanresources.connect.company.launchCard.button.openIssues':
    'See what’s been reported and who’s handling it.',
  'vandrel.app.humanresources.connect.company.launchCard.button.setup':
    'No one is handling issues yet.',
  'partners.issuesFailed': 'We couldn’t find out whether there are issues.',
  'partners.compliance': 'Employment data reports',
  'partners.compliance.covers': 'Companies and locations',
  'partners.compliance.text': 'Your EEO-1 report covers them.',
  'partners.compliance.none': 'No companies in your EEO-1 report yet',
  'partners.issues': 'Issues',
  'partners.issues.none': 'No issues reported',
  'partners.issues.notSetUp': 'No one is handling issues yet',
  'partners.issues.setUpBy':
    'Your contact at the firm sets up who handles issues and what can be reported.',
  'partners.issues.contacts': 'Show your contacts',
  'partners.issues.refused': 'Only people who handle your company’s issues can see them',
  'partners.issues.nobody': 'Unassigned',
  'partners.issues.owned': 'Assigned',
  'partners.issues.attention': 'Need attention',
  'partners.issues.OPEN': 'Open',
  'partners.issues.IN_PROGRESS': 'In progress',
  'partners.issues.WAITING': 'Waiting',
  'partners.issues.RESOLVED': 'Resolved',
  'partners.formI9': 'Form I-9',
  'partners.formI9.text': 'New hires’ eligibility to work is verified on a partner’s site',
  'partners.formI9.refused': 'Your company’s administrators verify new hires’ eligibility to work',
  'partners.formI9.open': 'Open the partner’s site',
} as const;
export type Key = keyof typeof en;
