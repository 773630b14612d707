const { VITE_MIDDESK, VITE_MIDDESK_PEO } = import.meta.env;

/** Where Middesk registers companies, and those of employer organizations. */
export const middeskUrlFor = (isPeo: boolean): string | undefined => (isPeo ? VITE_MIDDESK_PEO : VITE_MIDDESK) || undefined;
