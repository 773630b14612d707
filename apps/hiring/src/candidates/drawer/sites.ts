/**
 * True if the text from the applicant is the address of a website. Addresses like "javascript:…"
 * and texts like "I have none" get no link.
 */
export function leadsSomewhere(address: string): boolean {
  const whole = /^[a-z][a-z\d+.-]*:(?!\d)/i.test(address) ? address : `https://${address}`;
  if (/\s/.test(address.trim()) || !URL.canParse(whole)) return false;
  const { protocol, hostname } = new URL(whole);
  return /^https?:$/.test(protocol) && hostname.includes('.');
}
