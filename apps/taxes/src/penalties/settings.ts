const { VITE_TAX_NOTICE_FORM, VITE_TAX_NOTICE_EMAIL } = import.meta.env;

/**
 * The firm's page for sending a tax notice. `noticeHelpEmail` is the address for questions about
 * one.
 */
export const noticeFormUrl: string | undefined = VITE_TAX_NOTICE_FORM || undefined;
export const noticeHelpEmail: string | undefined = VITE_TAX_NOTICE_EMAIL || undefined;
