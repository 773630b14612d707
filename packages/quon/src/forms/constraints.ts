/*
 * Turns the browser's validity flags for a field into one message in English or Spanish. The
 * search for form errors calls it for the fields of each name before it runs the schema's
 * validator, and a message found here keeps that validator from running. The flags are checked in
 * a fixed order and the first one set decides the text. Messages about a limit take it from the
 * field's own attributes.
 */
import { i10n } from '../i10n/i10n';
import type { Field } from './form-values';

const en = {
  missing: 'Fill in this field.',
  missingChoice: 'Choose an option.',
  missingTick: 'Check this box to continue.',
  email: 'Enter an email address, such as name@example.com.',
  url: 'Enter a web address, such as https://example.com.',
  number: 'Enter a number.',
  date: 'Enter a complete date or time.',
  short: 'Enter at least {{limit}} characters.',
  long: 'Use {{limit}} characters or fewer.',
  low: 'Enter {{limit}} or more.',
  high: 'Enter {{limit}} or less.',
  early: 'Enter {{limit}} or later.',
  late: 'Enter {{limit}} or earlier.',
  step: 'Enter a value in steps of {{limit}}.',
  pattern: 'Use the requested format.',
};
type Key = keyof typeof en;
/**
 * The type requires a Spanish text for each English key, so a key added to only one language
 * doesn't compile.
 */
const es: Record<Key, string> = {
  missing: 'Complete este campo.',
  missingChoice: 'Elija una opción.',
  missingTick: 'Marque esta casilla para continuar.',
  email: 'Ingrese una dirección de correo, como nombre@example.com.',
  url: 'Ingrese una dirección web, como https://example.com.',
  number: 'Ingrese un número.',
  date: 'Ingrese una fecha u hora completa.',
  short: 'Ingrese al menos {{limit}} caracteres.',
  long: 'Use {{limit}} caracteres como máximo.',
  low: 'Ingrese {{limit}} o más.',
  high: 'Ingrese {{limit}} o menos.',
  early: 'Ingrese {{limit}} o una fecha posterior.',
  late: 'Ingrese {{limit}} o una fecha anterior.',
  step: 'Ingrese un valor en pasos de {{limit}}.',
  pattern: 'Use el formato indicado.',
};
const text = i10n<Key>({ en, es });

const isDateOrTime = (type: string) => /^(date|datetime-local|month|week|time)$/.test(type);

function missingMessageOf(type: string): string {
  if (type === 'checkbox') return text('missingTick');
  // The `type` of a select element is `select-one` or `select-multiple`, hence the prefix check.
  const isChoice = type === 'radio' || type.startsWith('select');
  return text(isChoice ? 'missingChoice' : 'missing');
}

/**
 * Returns what is wrong with a field according to its attributes, such as `required` or `max`. The
 * message is in the language of the page. The browser's own messages may be in another one.
 */
export function constraintMessageOf(field: Field): string | undefined {
  // Disabled and read-only fields don't take part in validation, so they give no error even when
  // they are required and empty.
  if (!field.willValidate || field.validity.valid) return undefined;
  const { validity, type } = field;
  const { min, max, step, minLength, maxLength, pattern } = field as HTMLInputElement;
  const textWithLimit = (key: Key, limit: unknown) => text(key, { limit });
  if (validity.valueMissing) return missingMessageOf(type);
  // Browsers set this flag only for `url` and `email` fields, so anything but `url` is an email
  // address.
  if (validity.typeMismatch) return text(type === 'url' ? 'url' : 'email');
  if (validity.badInput) return text(isDateOrTime(type) ? 'date' : 'number');
  if (validity.tooShort) return textWithLimit('short', minLength);
  if (validity.tooLong) return textWithLimit('long', maxLength);
  // With a `min` of 2026-01-01, a date field asks for "2026-01-01 or later"; a number field with a
  // `min` of 5 asks for "5 or more".
  if (validity.rangeUnderflow) return textWithLimit(isDateOrTime(type) ? 'early' : 'low', min);
  if (validity.rangeOverflow) return textWithLimit(isDateOrTime(type) ? 'late' : 'high', max);
  // Without a `step` attribute the property is an empty string, so 1.5 in a plain number field
  // gives "in steps of 1".
  if (validity.stepMismatch) return textWithLimit('step', step || 1);
  // The `title` of a field explains its pattern.
  if (validity.patternMismatch && pattern) return field.title || text('pattern');
  // Reached, for example, when a script has set its own message with `setCustomValidity`; that
  // text is returned as it is.
  return field.validationMessage;
}
