export const en = {
  'companyVerification.title': 'Company verification',
  'companyVerification.text':
    'These companies have a record that may be yours. Verify it to see what is in it.',
  'companyVerification.cardTitle': 'Do you work for one of these?',
  'companyVerification.cardText':
    'They have a record with your contact details. If you verify that it’s yours, you don’t have to request access.',
  'companyVerification.none': 'Nothing to verify',
  'companyVerification.noneText': 'No company has a record that may be yours.',
  'companyVerification.company': 'A company',
  'companyVerification.clientNumber': 'Company ID',
  'companyVerification.hireDate': 'Hired',
  'companyVerification.elsewhere':
    'This record is already linked to someone else’s sign-in. If it’s yours, ask us for help.',

  'companyVerification.status': 'Status',
  'companyVerification.status.OPEN': 'Not verified',
  'companyVerification.status.VERIFIED': 'Verified',
  'companyVerification.status.DECLINED': 'Not yours',
  'companyVerification.status.ELSEWHERE': 'Linked to someone else',

  'companyVerification.verify': 'Verify',
  'companyVerification.decline': 'This isn’t me',
  'companyVerification.remove': 'Remove',
  'companyVerification.help': 'Get help',
  'companyVerification.verified': 'The record is verified.',
  'companyVerification.declined': 'This record is marked as not yours.',
  'companyVerification.removed': 'The record is removed.',
  'companyVerification.ready': 'Your company is ready',
  'companyVerification.readyText': 'Reload the page to open it.',
  'companyVerification.reload': 'Reload',

  'companyVerification.DIALOGS.DISMISS.HEADER': 'Mark this record as not yours?',
  'companyVerification.DIALOGS.DISMISS.BODY':
    '{0} won’t be linked to your sign-in. You can still verify it later.',
  'companyVerification.DIALOGS.DISMISS.FOOTER.CLOSE': 'Close',
  'companyVerification.DIALOGS.DISMISS.FOOTER.DO_NOT_VERIFY': 'Don’t verify',
  'companyVerification.DIALOGS.START_CHAT.HEADER': 'This record is linked to someone else',
  'companyVerification.DIALOGS.START_CHAT.BODY':
    'Chat with us to find out who the record at {0} belongs to.',
  'companyVerification.DIALOGS.START_CHAT.FOOTER.CLOSE_BUTTON': 'Close',
  'companyVerification.DIALOGS.START_CHAT.FOOTER.START_CHAT_BUTTON': 'Start chat',
  'companyVerification.DIALOGS.UNLINK.HEADER': 'Remove this record?',
  'companyVerification.DIALOGS.UNLINK.BODY':
    'Your sign-in will no longer be linked to {0}, and you won’t see your record there anymore.',
  'companyVerification.DIALOGS.UNLINK.CANCEL_BUTTON': 'Cancel',
  'companyVerification.DIALOGS.UNLINK.UNLINK_BUTTON': 'Remove',

  'companyVerification.OTP.NO_CONTACT_INFO.HEADER': 'We can’t send you a passcode',
  'companyVerification.OTP.NO_CONTACT_INFO.BODY':
    '{0} doesn’t have an email address or phone number for you. Ask your administrator there to add one.',
  'companyVerification.OTP.NO_CONTACT_INFO.CLOSE_BUTTON': 'Close',
  'companyVerification.OTP.HEADER': 'Verify your record at {0}',
  'companyVerification.OTP.TO': 'We’ll send a passcode to {0}.',
  'companyVerification.OTP.WHERE': 'Where should we send your passcode?',
  'companyVerification.OTP.CONTACT': 'you',
  'companyVerification.OTP.SEND': 'Send passcode',
  'companyVerification.OTP.SEND_ANOTHER': 'Send a new one',
  'companyVerification.OTP.SENT': 'We’ve sent a passcode to {0}.',
  'companyVerification.OTP.HOLDS': 'It expires at {0}.',
  'companyVerification.OTP.PASSCODE': 'Passcode',
  'companyVerification.OTP.INCOMPLETE': 'Enter the {0} digits of the passcode.',
  'companyVerification.OTP.VERIFY': 'Verify',

  'companyVerification.user': 'User',
  'companyVerification.actions': 'Action',
  'companyVerification.unverify': 'Undo verification',
  'companyVerification.unverifyHeader': 'Undo this verification?',
  'companyVerification.unverifyText':
    '{0} will no longer see the record, and will be asked to verify it again.',
  'companyVerification.unverified': 'The verification has been undone.',
  'companyVerification.staffNone': 'No records to link',
  'companyVerification.staffNoneText':
    'No one in this company has a record that may be linked to their sign-in.',
};

export type LinkKey = keyof typeof en;
