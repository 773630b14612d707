/** The type of the values of a constant object: `type Status = OneOf<typeof statuses>`. */
export type OneOf<Codes> = Codes[keyof Codes];
