// Real services send other formats than the sandbox, and differ from one another. With the
// condition `inOtherForms`, the sandbox sends other formats, too, so that the page is tested with
// both. Ids that consist of digits become numbers, and empty values become `null` or are left out.
// Each area can add its own changes with `reshapeAnswer`.
import { isPlainObject, mapValues, omitBy } from 'es-toolkit';
import { HTTPException } from 'hono/http-exception';

/**
 * Converts a response to another format. `address` is that of the request, such as `GET
 * /goals-rem/…/goals/7`. `undefined` means an empty response.
 */
export type AnswerReshaper = (answer: any, address: string) => unknown;

/** Applies several formats one after the other. */
export const reshapeInTurn =
  (...forms: readonly AnswerReshaper[]): AnswerReshaper =>
  (answer, address) =>
    forms.reduce((made, form) => form(made, address), answer);

const isRecord = (value: unknown): value is Record<string, unknown> => isPlainObject(value);

/** Removes an envelope that only has `content`, or adds an envelope if there is none. */
export const reshapeEnvelope: AnswerReshaper = (answer) => {
  if (!isRecord(answer) || !('content' in answer))
    return { content: answer, metadata: { status: 'OK' } };
  return Object.keys(answer).length === 1 ? answer['content'] : answer;
};

/** Removes a record around a single list, or the list around a single record. */
const reshapeSingle: AnswerReshaper = (answer) => {
  if (Array.isArray(answer)) return answer.length === 1 && isRecord(answer[0]) ? answer[0] : answer;
  if (!isRecord(answer)) return answer;
  if ('content' in answer) return { ...answer, content: reshapeSingle(answer['content'], '') };
  const names = Object.keys(answer);
  const [name = ''] = names;
  const isAroundList = names.length === 1 && name !== 'messages' && Array.isArray(answer[name]);
  return isAroundList ? answer[name] : answer;
};

/** Converts records to lists of attributes with a name and a value. */
export const reshapeToAttributeLists: AnswerReshaper = (answer, address): unknown => {
  const reshape = (value: unknown) => reshapeToAttributeLists(value, address);
  if (Array.isArray(answer)) return answer.map(reshape);
  if (!isRecord(answer) || 'ns' in answer) return answer;
  return {
    ns: 'com.vandrel.dto.Answer',
    attrs: Object.entries(answer).map(([name, value]) => ({ name, value: reshape(value) })),
  };
};

/** For areas without `reshapeAnswer`. */
export const reshapeByDefault: AnswerReshaper = reshapeInTurn(reshapeSingle, reshapeEnvelope);

/** Sets empty values to `null` or leaves them out, depending on the length of their name. */
function withoutEmpty(answer: unknown): unknown {
  if (Array.isArray(answer)) return answer.map(withoutEmpty);
  if (!isRecord(answer)) return answer;
  const isEmpty = (value: unknown) =>
    value === null || (typeof value === 'object' && Object.keys(value).length === 0);
  const kept = omitBy(answer, (value, name) => isEmpty(value) && `${name}`.length % 2 === 0);
  return mapValues(kept, (value) => (isEmpty(value) ? null : withoutEmpty(value)));
}

/**
 * Converts a response to the format of another service. `reshape` is that of the area. Remote
 * operations keep their envelope.
 */
export function inAnotherForm(
  answer: unknown,
  address: string,
  keys: NumberedKeys,
  reshape: AnswerReshaper = (same) => same,
): unknown {
  const withNumbers = keys.withNumericIds(answer, address);
  const isRemoteOperation = /\/do\/json\//.test(address);
  return isRemoteOperation ? withNumbers : reshape(withoutEmpty(withNumbers), address);
}

/**
 * Members that must stay strings. Postal codes may begin with a zero, a hash may consist of digits
 * by chance, and the id of a column may be a word.
 */
const mayBeText = /^(postalCode|zipCode|HashCode|EntityID)$/;
/** True for names of ids, keys, codes and numbers. */
const isKey = (name: string) =>
  /^(id|key|pk|code|number|extension)s?$|(I[dD]|Key|P[kK]|Code|Number|Extension)s?$/.test(name) &&
  !mayBeText.test(name);
const isId = (name: string) => /^(id|pk)s?$|(I[dD]|P[kK]|entityKey)s?$/.test(name);

/**
 * Converts ids that consist of digits to numbers in responses, and back in requests. Ids of company
 * settings with a letter, such as "P120", are converted as well.
 */
export class NumberedKeys {
  /**
   * The original ids of the numbers that were sent: by number if the id has a letter, otherwise by
   * service and number. Other numbers aren't converted back.
   */
  private readonly originalIds = new Map<string, string>();

  withNumericIds(answer: unknown, address: string): unknown {
    const service = serviceOf(address);
    return changeValues(answer, (value, name) => {
      if (typeof value !== 'string' || !isKey(name)) return value;
      // Ids of people and companies stay the same, as all services use them.
      const [, letter, digits] = /^([B-VX-Z]?)([1-9]\d{0,9})$/.exec(value) ?? [];
      if (!digits || (letter && service !== 'company-rem')) return value;
      const number = letter ? Number(`${letter.charCodeAt(0)}00${digits}`) : Number(digits);
      this.originalIds.set(letter ? `${number}` : `${service} ${number}`, value);
      return number;
    });
  }

  /**
   * Converts numbers in a request back to the original ids. Refuses a string if the response had a
   * number, as some real services do.
   */
  bodyWithOriginalIds(body: unknown, address: string): unknown {
    return changeValues(body, (value, name) => {
      const idOfService = isKey(name)
        ? this.originalIds.get(`${serviceOf(address)} ${value}`)
        : undefined;
      const originalId = this.originalIds.get(`${value}`) ?? idOfService;
      if (originalId && typeof value === 'string' && isId(name))
        throw new HTTPException(400, { message: `${name} ${value} is a number.` });
      return originalId ?? value;
    });
  }
  /**
   * Converts numbers in the parameters of an address back to the original ids. Parameters are
   * always strings.
   */
  parametersWithOriginalIds = (parameters: Record<string, string>) =>
    mapValues(parameters, (value) => this.originalIds.get(value) ?? value);
}

const serviceOf = (address: string) => address.split('/')[1];

/** Changes all values that aren't a record or a list. */
function changeValues(
  value: any,
  change: (value: unknown, name: string) => unknown,
  name = '',
): unknown {
  if (Array.isArray(value)) return value.map((one) => changeValues(one, change, name));
  if (!isRecord(value)) return change(value, name);
  return mapValues(value, (member, memberName) =>
    changeValues(member, change, memberName === 'value' ? nameOfValue(value) : memberName),
  );
}
/** Returns the name of an attribute, or of a change in the format `{ op, path, value }`. */
const nameOfValue = ({ name, path }: Record<string, unknown>) =>
  `${path ?? name ?? 'value'}`.split('/').findLast((part) => /[a-z]/i.test(part)) ?? '';
