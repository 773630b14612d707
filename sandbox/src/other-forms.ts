// Real services answer in forms that differ from those of the sample services, and from one another. With the condition `inOtherForms` the
// sample services answer so, too: whatever reads them has to take both.
import { isPlainObject, mapValues } from 'es-toolkit';

/** Makes an answer of another form. `address` is that of the request, such as `GET /goals-rem/…/goals/7`. */
export type OtherForm = (answer: unknown, address: string) => unknown;

/** In turn. */
export const formsOf =
  (...forms: readonly OtherForm[]): OtherForm =>
  (answer, address) =>
    forms.reduce((made, form) => form(made, address), answer);

const isRecord = (value: unknown): value is Record<string, unknown> => isPlainObject(value);
const isFile = (value: unknown) => value instanceof Response || value === undefined;

/** An envelope that holds nothing but the content goes; what comes without one gets it. */
export const otherEnvelope: OtherForm = (answer) => {
  if (isFile(answer)) return answer;
  if (!isRecord(answer) || !('content' in answer)) return { content: answer, metadata: { status: 'OK' } };
  return Object.keys(answer).length === 1 ? answer['content'] : answer;
};

/** Ids that consist of digits are numbers. */
export const numberedIds: OtherForm = function numbered(value, address): unknown {
  if (Array.isArray(value)) return value.map((one) => numbered(one, address));
  if (!isRecord(value)) return value;
  const isNumber = (name: string, one: unknown) => /^id$|Id$/.test(name) && typeof one === 'string' && /^[1-9]\d{0,14}$/.test(one);
  return mapValues(value, (one, name) => (isNumber(name, one) ? Number(one) : numbered(one, address)));
};

/** Records as lists of their attributes, each with its name and value. */
export const attributeLists: OtherForm = function listed(value, address): unknown {
  if (Array.isArray(value)) return value.map((one) => listed(one, address));
  if (!isRecord(value) || 'ns' in value) return value;
  const known = Object.entries(value).filter(([, one]) => one !== undefined);
  return { ns: 'com.vandrel.dto.Answer', attrs: known.map(([name, one]) => ({ name, value: listed(one, address) })) };
};

/** Of an area that names no forms of its own. */
export const usualForms: OtherForm = formsOf(numberedIds, otherEnvelope);
