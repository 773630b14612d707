// Written by packages/zarnet/scripts/wrappers.mjs.
import '../ai-stars/ai-stars';
import { reactWrapper } from '../react-wrapper/react-wrapper';

export const ZrtAiStars = reactWrapper('zrt-ai-stars');
