/** As all services do, by what a file is called: "infected.pdf" has a virus, and "unscannable.pdf" can't be looked into. */
export function refusedFile({ name }: File): Response | undefined {
  const refuse = (status: number, headers: Record<string, string>) => Response.json({ messages: [] }, { status, headers });
  if (/infected/i.test(name)) return refuse(422, { 'x-virus-id': 'SAMPLE-1' });
  return /unscannable/i.test(name) ? refuse(424, { 'x-virus-scan': 'failed' }) : undefined;
}

/** What a JSON part of a form holds. */
export async function partOf(form: FormData, name: string): Promise<unknown> {
  const part = form.get(name);
  return part === null ? undefined : JSON.parse(typeof part === 'string' ? part : await part.text());
}
