/*
 * Shows pairs of a label and a value, first as texts and then as figures aligned at the end.
 */
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import type { Page } from '../page';

/**
 * The figures are fixed texts that agree with each other: 32.00 − 8.00 = 24.00.
 */
export const page: Page = {
  states: {
    // The last fact has no value, to show how an empty one looks.
    Texts: () => (
      <Facts className="zrt-flex">
        <Fact label="Bank">First Orchard Bank of Central Ohio, Columbus</Fact>
        <Fact label="Routing number">044000037</Fact>
        <Fact label="Reference">{undefined}</Fact>
      </Facts>
    ),
    'Figures and their sum': () => (
      <Facts className="zrt-flex" align="end">
        <Fact label="Balance on Monday">32.00h</Fact>
        <Fact label="This request">−8.00h</Fact>
        <Fact label="Left after it" isTotal>
          24.00h
        </Fact>
      </Facts>
    ),
  },
};
