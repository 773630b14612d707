// Written by packages/zarnet/scripts/wrappers.mjs.
import '../image-cropper/image-cropper';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtImageCropper = reactWrapper('zrt-image-cropper');
