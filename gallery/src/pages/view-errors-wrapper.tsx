/*
 * Shows content wrapped with a list of errors, once with a failure and once with null alone, which
 * stands for no failure.
 */
import { ErrorsWrapper } from '@vandrel/quon/view/errors-wrapper';
import type { Page } from '../page';

export const page: Page = {
  states: {
    'With a failure': () => (
      <ErrorsWrapper errors={[null, new Error('No answer')]} additionalClassName="zrt-flex">
        Taxes
      </ErrorsWrapper>
    ),
    'Without one': () => (
      <ErrorsWrapper errors={[null]}>Taxes of Juniper &amp; Finch Bakery</ErrorsWrapper>
    ),
  },
};
