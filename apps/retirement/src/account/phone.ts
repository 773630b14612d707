/** Where cards can be folded, and texts are short. */
export const phone = '(width < 600px)';
