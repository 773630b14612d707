/**
 * True if the text from the applicant is the address of a website. Addresses like "javascript:…"
 * and texts like "I have none" get no link.
 */
export function isWebAddress(address: string): boolean {
  const url = /^[a-z][a-z\d+.-]*:(?!\d)/i.test(address) ? address : `https://${address}`;
  if (/\s/.test(address.trim()) || !URL.canParse(url)) return false;
  const { protocol, hostname } = new URL(url);
  return /^https?:$/.test(protocol) && hostname.includes('.');
}
