/** What a service has told somebody: a reminder, an invitation, a passcode. */
export interface Letter {
  /** An e-mail address, or a phone's number. */
  to: string;
  /** How it went; left out, as an e-mail. */
  by?: 'email' | 'messageBoard' | 'mobilePush' | 'sms' | 'call';
  subject: string;
  text?: string;
}
export interface SentLetter extends Letter {
  sentOn: string;
}
