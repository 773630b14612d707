const { VITE_TAX_NOTICE_FORM, VITE_TAX_NOTICE_EMAIL } = import.meta.env;

/** The firm's page that takes a tax office's notice, and who answers questions about one. */
export const noticeFormUrl: string | undefined = VITE_TAX_NOTICE_FORM || undefined;
export const noticeHelpEmail: string | undefined = VITE_TAX_NOTICE_EMAIL || undefined;
