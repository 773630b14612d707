import { objection, statusOf } from '@vandrel/framework/errors';

/** Where somebody else has deleted it meanwhile, `text` says so. */
export const unlessGone = <T>(answer: Promise<T>, text: string): Promise<T> =>
  answer.catch((error) => {
    throw statusOf(error) === 404 ? objection(text) : error;
  });
