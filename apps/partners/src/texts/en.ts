export const en = {
  'connectedApps.title': 'Connected apps',
  'connectedApps.description': 'Apps from other companies that work with this portal.',
  'connectedApps.open': 'Open {0}',
  'connectedApps.promotableFailed': 'We couldn’t load the apps you can connect',
  'connectedApps.marketplace.bannerCaption': 'Find more apps that work with your payroll',
  'connectedApps.marketplace.bannerDescription':
    'Connect apps in the marketplace, and they’ll show up here.',
  'connectedApps.marketplace.linkButton': 'Open marketplace',
  'connectedApps.pending.caption': 'Some apps need your attention',
  'connectedApps.pending.description': 'They won’t work until someone finishes setting them up.',
  'connectedApps.pending.cta': 'See what’s left to do',
  'connectedApps.purchaserPermissions':
    'Some apps cost money. Only people who can make purchases for the company can connect them.',

  'connectedApps.group.actionNeeded': 'Action needed',
  'connectedApps.group.connected': 'Connected',
  'connectedApps.group.others': 'Not connected',
  'connectedApps.group.promotable': 'More apps to connect',
  'connectedApps.groupEmpty.connected': 'No connected apps yet.',
  'connectedApps.groupEmpty.promotable': 'No more apps to connect.',

  'connectedApps.status.CONNECTED': 'Connected',
  'connectedApps.status.NOT_CONNECTED': 'Not connected',
  'connectedApps.status.READY': 'Coming soon',
  'connectedApps.status.PENDING': 'Finish setup',
  'connectedApps.status.EXPIRED': 'Connect again',
  'connectedApps.status.TAA_SETUP_NEEDED': 'Set up time tracking',

  'connectedApps.createdBy': 'Added by',
  'connectedApps.createdByIntegrated': 'Partner app, added by',
  'connectedApps.createdByVandrel': 'Our own app, set up by',

  'connectedApps.drawerTitle': 'Connected apps',
  'connectedApps.drawer.bannerCaption': 'Looking for something else?',
  'connectedApps.drawer.bannerDescription': 'There are more apps in the marketplace.',
  'connectedApps.noPermissions.message': 'You don’t have access to connected apps',
  'connectedApps.noPermissions.description': 'If you need them, ask your company’s administrator.',
  'connectedApps.fullDrawerEmptyState.message': 'No apps yet',
  'connectedApps.fullDrawerEmptyState.description': 'Connected apps show up here.',
  'connectedApps.fullDrawerAllDone.message': 'All done: no apps need your attention',
  'connectedApps.fullDrawerAllDone.cta': 'See all apps',

  'connectedApps.dialogTitle': 'App: {0}',
  'connectedApps.smallDeviceWarning.message': 'This page is made for a larger screen',
  'connectedApps.smallDeviceWarning.description':
    'You can continue, but it’s easier on a computer.',
  'connectedApps.smallDeviceWarning.continue': 'Continue',
  'connectedApps.onlineSupport.message': 'Only the client can open this app',
  'connectedApps.onlineSupport.description': 'If they need help with it, ask online support.',
  'connectedApps.onlineSupport.submit': 'Open online support',
  'connectedApps.comingSoon.message': 'This app can be connected soon. Please come back later.',
  'connectedApps.notConnected.message':
    'This app isn’t connected. You can connect it in the marketplace.',
  'connectedApps.urlError.message': 'This app can’t be shown now. Please try again later.',

  'connectedApps.jumpstart.title': 'Time tracking app',
  'connectedApps.jumpstart.callToAction': 'Track time in another app? Connect it',
  'connectedApps.jumpstart.text':
    'Once it’s connected, hours go to your payroll automatically, and no one has to enter them.',
  'connectedApps.jumpstart.known': 'You can connect these time tracking apps:',
  'connectedApps.jumpstart.showAll': 'See connected apps',

  'coverage.title': 'States without coverage',
  'coverage.caption': 'Some of your employees work in states without coverage',
  'coverage.description': 'Add coverage so they’re insured wherever they work.',
  'coverage.buttonLabel': 'See states',
  'coverage.addCoverageTitle': 'Add coverage',
  'coverage.missingStates': 'States without coverage',
  'coverage.viewOptions': 'View options',
  'coverage.goBack': 'Go back',

  'checkup.title': 'Annual check-up',
  'checkup.text': 'Things to review once a year',
  'checkup.TAKE_TRAINING': 'Take trainings that are due soon',
  'checkup.SEE_OFFERS': 'See partner offers',
  'checkup.other': 'Another item. Ask your HR team for details',
  'checkup.open': 'See offers',
  'checkup.ANNUAL_CHECKUP_COMPLETED_HEADER': 'You’re all set',
  'checkup.ANNUAL_CHECKUP_COMPLETED_DESCRIPTION':
    'There’s nothing left to do in your annual check-up.',
  'checkup.ANNUAL_CHECKUP_TASK_COMPLETE_HEADER': 'Nothing to do here',
  'checkup.ANNUAL_CHECKUP_TASK_COMPLETE_DESCRIPTION':
    'You don’t have a check-up this year. You can still see your offers.',
  'checkup.ANNUAL_CHECKUP_GO_TO_MY_PERKS': 'Go to my offers',
};
export type Key = keyof typeof en;
