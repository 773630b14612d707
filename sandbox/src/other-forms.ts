// Real services answer in forms that differ from those of the sample services, and from one another. With the condition `inOtherForms` the
// sample services answer so, too: whatever reads them has to take both. All that is known by figures is numbered then, and what is empty is
// null or left out; the rest each area says by its `otherForms`.
import { isPlainObject, mapValues, omitBy } from 'es-toolkit';
import { HTTPException } from 'hono/http-exception';

/** Makes an answer of another form. `address` is that of the request, such as `GET /goals-rem/…/goals/7`. Of nothing, there is no content. */
export type AnswerReshaper = (answer: any, address: string) => unknown;

/** In turn. */
export const reshapeInTurn =
  (...forms: readonly AnswerReshaper[]): AnswerReshaper =>
  (answer, address) =>
    forms.reduce((made, form) => form(made, address), answer);

const isRecord = (value: unknown): value is Record<string, unknown> => isPlainObject(value);

/** An envelope that holds nothing but the content goes; what comes without one gets it. */
export const reshapeEnvelope: AnswerReshaper = (answer) => {
  if (!isRecord(answer) || !('content' in answer)) return { content: answer, metadata: { status: 'OK' } };
  return Object.keys(answer).length === 1 ? answer['content'] : answer;
};

/** A list without the record that holds nothing else, or one record without its list. */
const alone: AnswerReshaper = (answer) => {
  if (Array.isArray(answer)) return answer.length === 1 && isRecord(answer[0]) ? answer[0] : answer;
  if (!isRecord(answer)) return answer;
  if ('content' in answer) return { ...answer, content: alone(answer['content'], '') };
  const [[name, list] = [], ...others] = Object.entries(answer);
  return Array.isArray(list) && name !== 'messages' && others.length === 0 ? list : answer;
};

/** Records as lists of their attributes, each with its name and value. */
export const reshapeToAttributeLists: AnswerReshaper = function listed(value, address): unknown {
  if (Array.isArray(value)) return value.map((one) => listed(one, address));
  if (!isRecord(value) || 'ns' in value) return value;
  return { ns: 'com.vandrel.dto.Answer', attrs: Object.entries(value).map(([name, one]) => ({ name, value: listed(one, address) })) };
};

/** Of an area that names no forms of its own. */
export const reshapeByDefault: AnswerReshaper = reshapeInTurn(alone, reshapeEnvelope);

/** What is empty is null, or left out: one or the other by the length of its name. */
function withoutEmpty(answer: unknown): unknown {
  if (Array.isArray(answer)) return answer.map(withoutEmpty);
  if (!isRecord(answer)) return answer;
  const isEmpty = (value: unknown) => value === null || (typeof value === 'object' && Object.keys(value).length === 0);
  const told = omitBy(answer, (value, name) => isEmpty(value) && `${name}`.length % 2 === 0);
  return mapValues(told, (value) => (isEmpty(value) ? null : withoutEmpty(value)));
}

/** An answer as another service may have written it. `form`: that of its area. A remote operation keeps its envelope. */
export function inAnotherForm(answer: unknown, address: string, keys: NumberedKeys, form: AnswerReshaper = (same) => same): unknown {
  const numbered = keys.numbered(answer, address);
  return /\/do\/json\//.test(address) ? numbered : form(withoutEmpty(numbered), address);
}

/** Postal codes may begin with a zero, a hash has only figures by chance, and what a column shows may also go by a word. */
const mayBeText = /^(postalCode|zipCode|HashCode|EntityID)$/;
/** Ids, keys and codes, and numbers of all kinds. */
const isKey = (name: string) =>
  /^(id|key|pk|code|number|extension)s?$|(I[dD]|Key|P[kK]|Code|Number|Extension)s?$/.test(name) && !mayBeText.test(name);
const isId = (name: string) => /^(id|pk)s?$|(I[dD]|P[kK]|entityKey)s?$/.test(name);

/**
 * The keys of one world’s services: outside, those that consist of digits are numbers. So are those of company settings that have a letter
 * before them, such as "P120".
 */
export class NumberedKeys {
  /** Those that have gone out so, by service and number. Others are numbers in here, too. */
  private readonly sent = new Map<string, string>();

  numbered(answer: unknown, address: string): unknown {
    return each(answer, (value, name) => {
      // People and companies keep theirs, by which all services know them.
      const [, letter, figures] = /^([B-VX-Z]?)([1-9]\d{0,9})$/.exec(isKey(name) ? `${value}` : '') ?? [];
      if (typeof value !== 'string' || !figures || (letter && serviceOf(address) !== 'company-rem')) return value;
      const number = letter ? Number(`${letter.charCodeAt(0)}00${figures}`) : Number(figures);
      this.sent.set(letter ? `${number}` : `${serviceOf(address)} ${number}`, value);
      return number;
    });
  }

  /** What has been sent, as the sample service knows it. Real ones may refuse a text for what they have named by a number. */
  known(body: unknown, address: string): unknown {
    return each(body, (value, name) => {
      const known = this.sent.get(`${value}`) ?? (isKey(name) ? this.sent.get(`${serviceOf(address)} ${value}`) : undefined);
      if (known && typeof value === 'string' && isId(name)) throw new HTTPException(400, { message: `${name} ${value} is a number.` });
      return known ?? value;
    });
  }
  /** The same of an address, in which all are texts. */
  knownIn = (parameters: Record<string, string>) => mapValues(parameters, (value) => this.sent.get(value) ?? value);
}

const serviceOf = (address: string) => address.split('/')[1];

/** Changes whatever is no record or list. */
function each(value: any, change: (value: unknown, name: string) => unknown, name = ''): unknown {
  if (Array.isArray(value)) return value.map((one) => each(one, change, name));
  if (!isRecord(value)) return change(value, name);
  return mapValues(value, (one, member) => each(one, change, member === 'value' ? nameOfValue(value) : member));
}
/** That of an attribute, or of a change as `{ op, path, value }`. */
const nameOfValue = ({ name, path }: Record<string, unknown>) =>
  `${path ?? name ?? 'value'}`.split('/').findLast((part) => /[a-z]/i.test(part)) ?? '';
