// Written by packages/zarnet/scripts/wrappers.mjs.
import '../file-picker/file-picker';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtFilePicker = reactWrapper('zrt-file-picker');
