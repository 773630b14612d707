import type { Key as FrameworkKey } from '@vandrel/framework/texts';

export const en = {
  'qel.landing.help': 'Help',
  'qel.landing.help.contacts': 'Your contacts',
  'qel.core.a11y.applications': 'Applications',
  'qel.landing.navigation.menu': 'Menu',
  'qel.landing.downtimeMessaging.working': 'We’re working on ',
  'qel.landing.downtimeMessaging.back': 'It will be back here as soon as the work is done.',
  'qel.landing.company': 'Company',
  'qel.landing.signOut': 'Sign out',
  'qel.landing.stage.failedTitle': '{0} didn’t open',
  'qel.landing.stage.failedText':
    'The connection may have been interrupted. You can try again; nothing was lost.',
  'qel.landing.stage.retry': 'Try again',
  'qel.landing.stage.dismiss': 'Stay here',
  'qel.landing.stage.opening': 'Opening {0}',
  'qel.landing.newRelease.title': 'A new version of the portal is available',
  'qel.landing.newRelease.text':
    'To open this part, reload the page. You can finish what you have open first.',
  'qel.landing.newRelease.load': 'Reload now',
  'qel.landing.newRelease.later': 'Not now',
  'qel.landing.critical.title': 'Something went wrong',
  'qel.landing.critical.text': 'Reload the page. If that doesn’t help, sign out and sign in again.',
  'qel.landing.critical.supportId': 'If you call us, give us this number: {0}',
  'qel.landing.critical.reload': 'Reload',
  'qel.landing.signingOut': 'Signing out …',
  'qel.landing.notSignedOut.title': 'You’re not signed out yet',
  'qel.landing.notSignedOut.text':
    'We couldn’t end your session yet, so the next person to use this browser could open it. We’ll keep trying. Leave this page open until it’s done.',
  'qel.landing.login.navigateAwayPrompt':
    'Do you want to leave this page? Unsaved changes will be lost.',
  'qel.landing.login.timeout.title': 'Timeout',
  'qel.landing.login.timeout.text':
    'Your session has been inactive for 30 minutes. Please refresh and log in again.',
  'qel.landing.login.timeout.button': 'Refresh',
  'qel.landing.session.warning.title': 'Are you still there?',
  'qel.landing.session.warning.text':
    'You’ve been inactive for 25 minutes. We’ll sign you out in 5 minutes, and unsaved changes will be lost.',
  'qel.landing.session.warning.unsaved':
    'You’ve been inactive for 25 minutes and have unsaved changes. We’ll sign you out in 5 minutes. Save now so you don’t lose them.',
  'qel.landing.session.warning.button': 'Stay signed in',
  'qel.landing.session.timedOut.title': 'You’ve been signed out',
  'qel.landing.session.timedOut.text':
    'This page was inactive for 30 minutes, so we signed you out to keep your information safe.',
  'qel.landing.session.timedOut.unsaved':
    'This page was inactive for 30 minutes, so we signed you out to keep your information safe. You had unsaved changes, and they’re lost.',
  'qel.landing.session.timedOut.button': 'Sign in again',
  'qel.landing.session.dayEnds.title': 'Save your changes',
  'qel.landing.session.dayEnds.text':
    'You signed in almost 8 hours ago, so we’ll sign you out within 5 minutes. Save now so you don’t lose your changes.',
  'qel.landing.session.unsavedElsewhere':
    'You have unsaved changes in another tab. Signing out here signs you out there, too.',
  'qel.landing.session.notSignedIn':
    'You’re not signed in. Nothing is loaded or saved until you sign in again.',
  'qel.landing.clientSearch.title': 'Choose a company',
  'qel.landing.clientSearch.input': 'Company name or ID',
  'qel.landing.clientSearch.hint': 'Enter a name or number.',
  'qel.landing.clientSearch.found': 'Found: {0}',
  'qel.landing.clientSearch.nothing': 'Nothing matches “{0}”.',
  'qel.landing.clientSearch.failed': 'The search didn’t work.',
  'qel.landing.clientSearch.choose': 'Choose',
  'qel.landing.clientSearch.alsoChosen': 'Also chosen',
  'qel.landing.link.header': 'About this link',
  'qel.landing.link.invalid':
    'Part of what this link opens doesn’t exist, or you don’t have access to it. We’ve opened what we could.',
  'qel.landing.link.unavailable': 'This can’t be opened',
  'qel.landing.link.unavailableText': 'It doesn’t exist, or you don’t have access to it.',
  'qel.landing.link.client':
    'You don’t have access to this link’s company here. You’re now working on {0}.',
  'qel.landing.link.chooseClient':
    'You don’t have access to this link’s company here. Choose another one to continue.',
  'qel.landing.link.clientForStaff':
    'This link may be for another client. You’re working on {0}. To open the other one, search for it.',
  'qel.landing.backButton.message':
    'Would you like to log out of the application? All unsaved changes will be lost.',
  'qel.landing.backButton.title': 'Logout',
  'qel.landing.backButton.logout': 'Logout',
  'qel.landing.backButton.cancel': 'Cancel',
  'qel.landing.watch.message': 'Do you want to see your portal on your watch?',
  'qel.landing.watch.title': 'Set up your watch',
  'qel.landing.watch.yes': 'Set up',
  'qel.landing.watch.no': 'Not now',
  'qel.core.button.clientSearch': 'Find a client',
  'qel.landing.navigation.backToClassic': 'Back to the classic portal',
  'qel.landing.navigation.newWindow': 'Opens in a new window',
  'qel.landing.navigation.skip': 'Skip to the content',
  'qel.landing.navigation.home': 'Back to dashboard',
  'qel.landing.label.leftnav.group.MAIN': 'Applications',
  'qel.landing.label.leftnav.group.COMPANY': 'Company',
  'qel.landing.label.leftnav.group.OTHER': 'More',
  'qel.landing.label.leftnav.applications.name.other.Online HR Library': 'HR library',
  'qel.landing.company.more': 'and {0} more',
  'qel.landing.inbox': 'Notifications',
  'qel.landing.inbox.unread': 'Notifications, some unread',
  'qel.landing.banner': 'Announcement',
  'qel.landing.userMenu': 'Your account, {0}',
  'qel.landing.userMenu.lastLogin': 'Last signed in {0}',
  'qel.landing.userMenu.alsoHere': 'Also working here: {0}',
  'qel.landing.userMenu.preferences': 'Preferences',
  'qel.landing.userMenu.employeeAccess': 'Employee access',
  'qel.landing.userMenu.companyVerification': 'Company verification',
  'qel.landing.accessRequest': 'Request access to a company',
  'qel.landing.userMenu.dashboard': 'Back to dashboard',
  'qel.landing.avatar.switch.from.admin': 'Switch to your personal account',
  'qel.landing.avatar.switch.from.employee': 'Switch to your administrator account',
  'qel.landing.avatar.switch.from.applications': 'Switch to your other account',
  'qel.landing.avatar.switch.from.support': 'Switch to your other account',
  'qel.landing.toast.singleUserMessage': '{0} is working on {3}, too.',
  'qel.landing.toast.multiUserMessage': '{1} others are working on {3}, too.',
  'qel.landing.toast.singleProcessMessage': 'A background task is running.',
  'qel.landing.toast.multiProcessMessage': '{2} background tasks are running.',
  'qel.landing.loggedInUsers.title': 'Working on this company now',
  'qel.landing.loggedInUsers.people': 'People',
  'qel.landing.loggedInUsers.processes': 'Running processes',
  'qel.landing.settings.language': 'Language',
};

/** With the words that all of the portal shares. */
export type Key = keyof typeof en | FrameworkKey;
