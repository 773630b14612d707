/** Whether what an applicant has typed leads to a page. "javascript:…" and the like are mere text, as is "I have none". */
export function leadsSomewhere(address: string): boolean {
  const whole = /^[a-z][a-z\d+.-]*:(?!\d)/i.test(address) ? address : `https://${address}`;
  if (/\s/.test(address.trim()) || !URL.canParse(whole)) return false;
  const { protocol, hostname } = new URL(whole);
  return /^https?:$/.test(protocol) && hostname.includes('.');
}
