/**
 * The pattern for email addresses: words separated by dots or a quoted text, and then a domain with
 * at least two parts or an IP address in brackets.
 */
export const emailPattern = String.raw`([^<>\(\)\[\]\\.,;:\s@"]+(\.[^<>\(\)\[\]\\.,;:\s@"]+)*|".+")@(\[\d{1,3}(\.\d{1,3}){3}\]|([a-zA-Z\d\-]+\.)+[a-zA-Z]{2,})`;
