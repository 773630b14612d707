/** A message that a service has sent, such as a reminder, an invitation or a passcode. */
export interface Letter {
  to: string;
  /** How it was sent. By e-mail if missing. */
  by?: 'email' | 'messageBoard' | 'mobilePush' | 'sms' | 'call';
  subject: string;
  text?: string;
}
export interface SentLetter extends Letter {
  sentOn: string;
}
