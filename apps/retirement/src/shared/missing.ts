import { codeText } from '@vandrel/framework/locale';
import type { MissingInfo } from './records';

export const missingNames = (missing: readonly MissingInfo[]): string =>
  missing.map((code) => codeText('retirement.missing.', code)).join(', ');
