/*
 * Joins both languages into one `text`, checked against the same `Key`.
 */
import { i10n } from '@vandrel/quon/i10n';
import { en, type Key } from './en';
import { es } from './es';

export const text = i10n<Key>({ en, es });
