/** Any of the values of a table of codes: `type Status = OneOf<typeof statuses>`. */
export type OneOf<Codes> = Codes[keyof Codes];
