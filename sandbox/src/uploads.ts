/**
 * Simulates the virus scan by the file's name. "infected.pdf" has a virus, and "unscannable.pdf"
 * can't be scanned.
 */
export function refuseInfectedFile({ name }: File, refuse = refuseFile): void {
  if (/infected/i.test(name)) refuse({ 'x-virus-id': 'SAMPLE-1' }, 422);
  if (/unscannable/i.test(name)) refuse({ 'x-virus-scan': 'failed' }, 424);
}
function refuseFile(headers: Record<string, string>, status: number): never {
  throw Response.json({ messages: [] }, { status, headers });
}

export async function jsonPartOf(form: FormData, name: string): Promise<unknown> {
  const part = form.get(name);
  return part === null
    ? undefined
    : JSON.parse(typeof part === 'string' ? part : await part.text());
}
