const { VITE_ROUTING_NUMBERS } = import.meta.env;

/** The central bank's public directory of routing numbers. */
export const routingDirectoryUrl: string | undefined = VITE_ROUTING_NUMBERS || undefined;
