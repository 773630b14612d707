// Written by packages/zarnet/scripts/wrappers.mjs.
import '../password-strength/password-strength';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtPasswordStrength = reactWrapper('zrt-password-strength');
