const { VITE_MIDDESK, VITE_MIDDESK_PEO } = import.meta.env;

/** Returns the address where Middesk registers companies. Clients of a PEO have another one. */
export const middeskUrlFor = (isPeo: boolean): string | undefined =>
  (isPeo ? VITE_MIDDESK_PEO : VITE_MIDDESK) || undefined;
