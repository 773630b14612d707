export const en = {
  'people.copying.link': 'Copy to another company',
  'people.copying.header.backToCompanyDirectory': 'Back to people',
  'people.copying.header.mainHeader': 'Copy people to another company',
  'people.copying.newCopyContainer.title': 'Start a new copy',
  'people.copying.newCopyContainer.description':
    'If someone works for more than one of your companies, add them only once. Choose the people and the company, and we’ll copy them there.',
  'people.copying.newCopyContainer.link': 'Copy people',
  'people.copying.previousCopiesContainer.header': 'Past copies',
  'people.copying.previousCopiesContainer.subHeader': 'From this company and to it',
  'people.copying.previousCopiesContainer.empty': 'No one has been copied yet',
  'people.copying.jobName': '{0} to {1}',
  'people.copying.progress': '{0} of {1} copied',
  'people.copying.status.WAITING': 'Pending',
  'people.copying.status.IN_PROGRESS': 'In progress',
  'people.copying.status.COMPLETED': 'Done',
  'people.copying.status.COMPLETED_WITH_ERRORS': 'Some failed',
  'people.copying.status.FAILED': 'Failed',

  'people.copying.newJobHeaderView.backToOverviewButtonText': 'Back to copies',
  'people.copying.newJobHeaderView.header': 'Copy people from',
  'people.copying.companyContainer.title': 'Copy to',
  'people.copying.companySelectInput.selectCompanyText': 'Company',
  'people.copying.companySelectInput.selectPlaceholderText': 'Choose a company',
  'people.copying.companySelectInput.validation.required': 'Choose a company to copy them to.',
  'people.copying.companyContainer.pay':
    'Check their pay there before you run payroll. It’s copied, too: a salary would be paid in full by both companies.',
  'people.copying.former': 'Copy people who have left, too?',
  'people.copying.formerText':
    'No longer with this company: {0}. Once copied, they count as working in the other company and can be paid there.',
  'people.copying.formerYes': 'Copy them, too',
  'people.copying.known': 'Copy people who may already be there?',
  'people.copying.knownText':
    'People with these names already work in the other company: {0}. Copied again, they could be paid twice.',
  'people.copying.noCompany': 'No other companies',
  'people.copying.noCompanyText':
    'You can copy people only to companies where you also manage people.',
  'people.copying.peopleSelectContainer.title': 'People',
  'people.copying.peopleSelectContainer.selectPeopleButtonText': 'Choose people',
  'people.copying.peopleSelectContainer.noSelectionText': 'No people selected yet.',
  'people.copying.peopleSelectContainer.validation.required': 'Choose at least one person.',
  'people.copying.selectedPeopleList.id': 'ID:',
  'people.copying.selectedPeopleList.remove': 'Remove',
  'people.copying.peopleSelectDialog.title': 'Choose people',
  'people.copying.peopleSelectDialog.confirm': 'Use these people',
  'people.copying.peopleSelectDialog.most': 'You can copy up to {0} people at a time.',
  'people.copying.peopleSelectDialog.largeClient.caption': 'There are too many people to list',
  'people.copying.peopleSelectDialog.largeClient.description': 'Search for them by name or ID.',
  'people.copying.peopleSelectDialog.empty.caption': 'No one works here yet',
  'people.copying.peopleSelectDialog.empty.description':
    'Add people to this company before you copy them.',
  'people.copying.optionsContainer.title': 'Options',
  'people.copying.optionsContainer.sendQuonAccountInvitation.title': 'Invitation',
  'people.copying.optionsContainer.sendQuonAccountInvitation.description':
    'With an account, people can see their pay and documents.',
  'people.copying.optionsContainer.sendQuonAccountInvitation.value':
    'Invite them to create an account',
  'people.copying.optionsContainer.assignOnboardingTasks.title': 'Onboarding',
  'people.copying.optionsContainer.assignOnboardingTasks.description':
    'The company has onboarding tasks for new hires.',
  'people.copying.optionsContainer.assignOnboardingTasks.value': 'Assign these tasks',
  'people.copying.start': 'Copy',
  'people.copying.started': 'We’re copying these people. You can leave this page.',

  'people.copying.header.back': 'Back to copies',
  'people.copying.mainHeader': 'Copy from {0} to {1}',
  'people.copying.header.joblessHeader': 'Copied people',
  'people.copying.missingJobContext.caption': 'Which copy do you want to see?',
  'people.copying.missingJobContext.action': 'Show all copies',
  'people.copying.people': 'Copied people',
  'people.copying.reason.ALREADY_THERE': 'Already works there',
  'people.copying.reason.NO_TAX_ID': 'Has no tax ID. People can’t be added without one',
};
export type Key = keyof typeof en;
